/*
 * Checks which English position names positionsIn turns into German and which it leaves as they
 * were entered.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { positionsIn } from './positionNames.ts'

/**
 * Has neither a process number nor a mark for a manual name. The cases override what they need,
 * and one uses it unchanged as typed text that no list knows.
 */
const line: RepairPosition = { type: 2, repairCode: 'E', processName: 'Adjust headlamps' }

// The mark isManualName alone does not decide: with type 11 'Bonnet: dents by a specialist' is
// still translated, while with type 2 the marked 'Bonnet' stays English.
test.each<[string, RepairPosition, string]>([
  ['a part', { ...line, type: 1, processNumber: 3010, processName: 'Bonnet' }, 'Motorhaube'],
  ['optional work, which has a text alone', { ...line, processNameTextNumber: 199052 }, 'Scheinwerfer einstellen'],
  ['an outside firm’s work', { type: 11, repairCode: 'A', processName: 'Vehicle transport' }, 'Fahrzeugtransport'],
  [
    'an outside firm’s work on a part, which keeps its name',
    {
      type: 11,
      processNumber: 3010,
      repairCode: 'I',
      processName: 'Bonnet: dents by a specialist',
      isManualName: true,
    },
    'Motorhaube: Dellen vom Fachbetrieb',
  ],
  ['a chosen oil', { type: 3, processNumber: 99031, processName: 'Engine oil 5W-30' }, 'Motoröl 5W-30'],
  ['a line that a user has typed', line, 'Adjust headlamps'],
  [
    'a part that a user has named',
    { ...line, processNumber: 3010, processName: 'Bonnet', isManualName: true },
    'Bonnet',
  ],
])('who reads German has the name of %s so', (_name, position, expected) => {
  expect(positionsIn('de', [position])[0]!.processName).toBe(expected)
})
