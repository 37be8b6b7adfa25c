/*
 * Checks how a user's offline work is fitted to positions that have changed on the server, and how
 * an upload that arrives late is taken back. `reconcile` gets the work, the positions as they were
 * stored, those of now and, where given, uploads without an answer; it returns what is still to be
 * sent and the names of parts that give way. `undoing` returns work that removes doubles and
 * restores newer values.
 */
import { expect, test } from 'vitest'
import { graphical, manual } from '../../testing/positions.ts'
import type { ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { reconcile, undoing } from './reconciling.ts'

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
/**
 * With this `zodInfo` only the second half of the name is reported, so the cases below expect
 * "Wing right".
 */
const wing = graphical(4010, 'E', { lnr: 2, processName: 'Wing left@Wing right', zodInfo: 'R|E|4011|E|' })
const before = [bonnet, wing]
const door = graphical(5010, 'E', { processName: 'Door' })
/**
 * Number 9 is not among those in `before`, so such a position counts as one that has appeared on
 * the server since.
 */
const stored = (position: RepairPosition, more: Partial<RepairPosition> = {}): RepairPosition => ({
  ...position,
  lnr: 9,
  ...more,
})

// Without a part number a position is told apart by its name. If the translated name counted as a
// change, the line would seem to be a colleague's work and the user's price of 90 would be
// dropped.
test.each<[string, Partial<RepairPosition>]>([
  ['an outside firm', { type: 11, isManualName: true }],
  ['refurbishing', { type: 14 }],
  ['optional work', { processNameTextNumber: 7 }],
])('the work of %s that has no number stays the user’s own when its name comes in another language', (_name, more) => {
  const line = manual('Vehicle transport', 'A', { lnr: 1, ...more })
  const mine = work({ modified: [{ ...line, workFlatRate: 90 }] })
  expect(reconcile(mine, [line], [{ ...line, processName: 'Fahrzeugtransport' }])).toEqual({
    work: mine,
    overruled: [],
  })
})

// Columns: the user's work, the server's positions now, what is left to send, and the names
// reported. Work that gives way is reported only if it differs from what the server has: the same
// door entered twice vanishes silently, although its `internalId` differs, while a door with price
// 5 there is named. A removal is named only while the position still exists.
test.each<[string, Partial<ModificationsRecord>, RepairPosition[], Partial<ModificationsRecord>, string[]]>([
  [
    'work on other parts',
    { added: [door], removed: [1] },
    [bonnet, { ...wing, price: 5 }],
    { added: [door], removed: [1] },
    [],
  ],
  [
    'a part that somebody has looked at in another language',
    { modified: [{ ...bonnet, price: 1 }] },
    [{ ...bonnet, processName: 'Motorhaube' }, wing],
    { modified: [{ ...bonnet, price: 1 }] },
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
  // The door has arrived as number 9 exactly as it was sent, so adding it again would double it.
  // Its newer price 3 therefore goes out as a change to number 9, after the change to the wing.
  const latest = work({ added: [{ ...door, price: 3 }], modified: [{ ...wing, price: 2 }], removed: [1] })
  expect(reconcile(latest, before, now, [lost])).toEqual({
    work: work({ modified: [{ ...wing, price: 2 }, stored(door, { price: 3 })], removed: [1] }),
    overruled: [],
  })
})

test.each<[string, Partial<ModificationsRecord>, RepairPosition[], string]>([
  ['changed a position', { modified: [{ ...wing, time: 2.5 }] }, [bonnet, { ...wing, time: 9 }], 'Wing right'],
  ['added a part', { added: [door] }, [...before, stored(door, { time: 9 })], 'Door'],
  ['changed what it removes', { removed: [1] }, [{ ...bonnet, time: 9 }, wing], 'Bonnet'],
])('an upload that failed is no reason to overwrite a colleague who has %s', (_name, mine, now, name) => {
  // The user's work was sent before, but time 9 on the server matches nothing in that upload, so
  // it counts as a colleague's and the user's work gives way.
  expect(reconcile(work(mine), before, now, [work(mine)])).toEqual({ work: work({}), overruled: [name] })
})

test('of several uploads without an answer any may be the one that the server has', () => {
  const withTime = (time: number) => work({ modified: [{ ...wing, time }] })
  // Time 1 equals the first of the two lost uploads, not the latest. It still counts as the user's
  // own, so time 3 may replace it.
  const reconciled = reconcile(withTime(3), before, [bonnet, { ...wing, time: 1 }], [withTime(1), withTime(2)])
  expect(reconciled).toEqual({ work: withTime(3), overruled: [] })
})

// A door is removed only if more new ones exist than were sent: two against one sent. Of those the
// last that still reads as sent goes, number 10 if both are alike, but number 9 once number 10 has
// time 9. The wing is set back only while it holds the sent time 2.
test.each<[string, RepairPosition[], Partial<ModificationsRecord>]>([
  ['nothing while it has not come', [{ ...wing, time: 3 }, stored(door)], {}],
  ['the part that came twice', [stored(door), stored(door, { lnr: 10 })], { removed: [10] }],
  ['the twin that nobody has worked on', [stored(door), stored(door, { lnr: 10, time: 9 })], { removed: [9] }],
  ['no twin that was there before', [stored(door, { lnr: 1 }), stored(door)], {}],
  ['the old value that it has brought back', [{ ...wing, time: 2 }], { modified: [{ ...wing, time: 3 }] }],
  ['not the value of a colleague', [{ ...wing, time: 9 }], {}],
])('of an upload that comes after its retry is taken back: %s', (_name, now, undone) => {
  const sent = work({ added: [door], modified: [{ ...wing, time: 2 }] })
  // The order matters, since the last entry for a position is its latest value: time 3 is
  // restored, not 2.
  const changedSince = [2, 3].map((time) => ({ ...wing, time }))
  expect(undoing([{ sent, known: [1, 2], changedSince }], now)).toEqual(work(undone))
})
