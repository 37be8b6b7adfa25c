import { expect, test } from 'vitest'
import { graphical } from '../../fixtures/positions.ts'
import type { ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { reconcile } from './reconciling.ts'

const work = (lists: Partial<ModificationsRecord>): ModificationsRecord => ({
  removed: [],
  modified: [],
  added: [],
  italiaOverwritesRemoved: [],
  italiaOverwritesModified: [],
  italiaOverwritesAdded: [],
  ...lists,
})
const bonnet = graphical(3010, 'E', { lnr: 1, processName: 'Bonnet' })
const wing = graphical(4010, 'E', { lnr: 2, processName: 'Wing left@Wing right', zodInfo: 'R|E|4011|E|' })
const before = [bonnet, wing]
const door = graphical(5010, 'E', { processName: 'Door' })
const stored = (position: RepairPosition, more: Partial<RepairPosition> = {}): RepairPosition => ({
  ...position,
  lnr: 9,
  ...more,
})

test.each<[string, Partial<ModificationsRecord>, RepairPosition[], Partial<ModificationsRecord>, string[]]>([
  [
    'work on other parts',
    { added: [door], removed: [1] },
    [bonnet, { ...wing, price: 5 }],
    { added: [door], removed: [1] },
    [],
  ],
  ['the same new part', { added: [{ ...door, internalId: 7 }] }, [...before, stored(door)], {}, []],
  ['a part that both have added', { added: [door] }, [...before, stored(door, { price: 5 })], {}, ['Door']],
  [
    'a part replaced here and repaired there',
    { added: [door] },
    [...before, stored(door, { repairCode: 'I' })],
    {},
    ['Door'],
  ],
  [
    'a position that both have changed',
    { modified: [{ ...wing, price: 1 }] },
    [bonnet, { ...wing, price: 5 }],
    {},
    ['Wing right'],
  ],
  ['a position that the other one has removed', { modified: [{ ...wing, price: 1 }] }, [bonnet], {}, ['Wing right']],
  ['a position removed here and changed there', { removed: [1] }, [{ ...bonnet, price: 5 }, wing], {}, ['Bonnet']],
  ['a position that both have removed', { removed: [1] }, [wing], {}, []],
])('%s', (_name, mine, now, sent, overruled) => {
  expect(reconcile(work(mine), before, now)).toEqual({ work: work(sent), overruled })
})

test('what an upload without an answer has changed is not the work of others', () => {
  const lost = work({ added: [door], modified: [{ ...wing, price: 1 }], removed: [1] })
  const now = [{ ...wing, price: 1 }, stored(door)]
  const latest = work({ added: [{ ...door, price: 3 }], modified: [{ ...wing, price: 2 }], removed: [1] })
  expect(reconcile(latest, before, now, lost)).toEqual({
    work: work({ modified: [{ ...wing, price: 2 }, stored(door, { price: 3 })], removed: [1] }),
    overruled: [],
  })
})
