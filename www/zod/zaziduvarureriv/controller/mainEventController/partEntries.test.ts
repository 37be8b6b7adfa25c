/*
 * Checks how parts and stored positions become the lines of a selection dialog, and how a part is
 * turned into the structure for older pages. The functions are called directly with plain records
 * and need no page or modules.
 */
import { expect, test, vi } from 'vitest'
import type { PartOccurrence, SelectablePart } from '../../model/records.ts'
import { convertPartToOldStructure, entriesOfPart, entryOfPosition } from './partEntries.ts'

const occurrence = (more: Partial<PartOccurrence>): PartOccurrence => ({
  group: 12,
  side: 'B',
  dvn: 1,
  rcs: ['E'],
  desc: 'Lamp',
  poly: 1,
  ...more,
})
const lamp: SelectablePart = { desc: 'Lamp', descId: 7, dvnLeft: 1, rcsLeft: ['E', 'I'], dvnRight: 2, rcsRight: ['E'] }

test('a part offers one line for each name that it has in the group', () => {
  // The second 'Lamp' adds no line because its name is already taken, and 'Elsewhere' belongs to
  // another group. The lines come sorted by name, not in this order.
  const occ = [
    occurrence({ desc: 'Rear lamp', side: 'R', dvn: 2, rcs: ['I'], otherDvn: 1, otherRcs: ['E'] }),
    occurrence({ descId: 7 }),
    occurrence({ side: 'L', descId: 8 }),
    occurrence({ desc: 'Bulb', side: 'L', dvn: 1, rcs: ['I'] }),
    occurrence({ desc: 'Elsewhere', group: 13 }),
  ]
  const lines = entriesOfPart({ ...lamp, occ }, 12)
  expect(lines.map(({ desc, dvn, rcsLeft, dvn2, rcsRight }) => [desc, dvn, rcsLeft, dvn2, rcsRight])).toEqual([
    ['Bulb', 1, ['I'], undefined, undefined],
    ['Lamp', 1, ['E', 'I'], 2, ['E']],
    ['Rear lamp', 1, ['E'], 2, ['I']],
  ])
  // Without a group 'Elsewhere' joins the three other names.
  expect(entriesOfPart({ ...lamp, occ }, null)).toHaveLength(4)
  expect(entriesOfPart(lamp, 12)).toEqual([
    { desc: 'Lamp', descId: 7, dvn: 1, rcsLeft: ['E', 'I'], dvn2: 2, rcsRight: ['E'] },
  ])
})

test('an occurrence without a known side offers nothing', () => {
  // The warning is expected here, so it is kept out of the test output.
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
  expect(entriesOfPart({ ...lamp, occ: [occurrence({ side: 'X' as 'L' })] }, 12)).toEqual([])
})

// The fields are side, own codes, other part and its codes. With R, position 55 goes to the right
// and 100 to the left. A '0' is kept as the number 0, while an empty field becomes undefined.
test.each([
  ['R|EI|100|E|', { dvn: 100, rcsLeft: ['E'], dvn2: 55, rcsRight: ['E', 'I'] }],
  ['L|EI|100|E|', { dvn: 55, rcsLeft: ['E', 'I'], dvn2: 100, rcsRight: ['E'] }],
  ['L||0||', { dvn: 55, rcsLeft: undefined, dvn2: 0, rcsRight: undefined }],
  ['||||', { dvn: 55, rcsLeft: undefined, dvn2: undefined, rcsRight: undefined }],
])('a position chosen as %s offers its sides again', (zodInfo, sides) => {
  const position = { type: 1, processNumber: 55, processName: 'Lamp', polygon: 9, zodInfo } as const
  expect(entryOfPosition(position)).toEqual({ desc: 'Lamp', descId: undefined, polygon: 9, ...sides })
})

test('older pages get only the sides that a part has', () => {
  // A right side with the number 0 counts as absent, so the result has no dvnright key at all.
  const part = { ...lamp, textNumber: 3, lacquerMethods: 'eh', lacquerPartType: 'E', dvnRight: 0 }
  expect(convertPartToOldStructure(part)).toEqual({
    stnr: 3,
    kzite: 'eh',
    tooltiptext: 'Lamp',
    desc: 'Lamp',
    dvnleft: { dvn: 1, repairCodes: ['E', 'I'], etBauart: 'E', etBauartOptKz: undefined },
  })
})
