/*
 * Checks how names and previous damage are shown, stored and hinted at, by calling the
 * descriptions with a context made of a position, its part and the related positions. The store
 * helper changes the position that it is given and returns the outcome, so cases that need the
 * original again pass a copy. In the cases about paint, the position being stored is also the one
 * among the related positions, so that a change of the part can reach it.
 */
import { beforeEach, expect, test } from 'vitest'
import { contextOf, openFields, store } from '../../testing/fields.ts'
import { graphical, manual } from '../../testing/positions.ts'
import { commonFieldData } from '../commonFieldData.ts'
import type { RepairPosition, SelectablePart } from '../records.ts'

beforeEach(openFields)

/**
 * One name for both sides: what stands before the @ is the left one, what follows it the right
 * one.
 */
const door: SelectablePart = { dvnLeft: 1, dvnRight: 2, desc: 'door left @ door right', descId: 7 }
/**
 * Both occurrences have polygon 3, once as a number and once as a string, so only the group tells
 * them apart and the comparison has to ignore the type.
 */
const bonnet: SelectablePart = {
  dvnLeft: 5,
  desc: 'bonnet',
  descId: 8,
  occ: [
    { group: 10, poly: 3, desc: 'bonnet, front view', descId: 81, side: 'B', dvn: 5, rcs: [] },
    { group: 20, poly: '3', desc: 'bonnet, side view', descId: 82, side: 'B', dvn: 5, rcs: [] },
  ],
}

// The side comes from the first section of zodInfo: L gives "door left", R gives "door right", and
// an empty section keeps both names with a slash between them. A blank name by hand falls back to
// the catalogue, a predefined position keeps its own name, and a position with a part number but
// no part data has no text at all.
test.each<[RepairPosition, SelectablePart | null, string | null]>([
  [graphical(5, 'E'), bonnet, 'bonnet: replace'],
  [graphical(5, '/'), bonnet, 'bonnet'],
  [graphical(5, 'C'), bonnet, 'bonnet'],
  [graphical(5, 'Q'), bonnet, 'bonnet'],
  [graphical(1, '/', { zodInfo: 'L|EI|2|E|' }), door, 'door left'],
  [graphical(2, '/', { zodInfo: 'R|EI|1|E|' }), door, 'door right'],
  [graphical(2, '/', { zodInfo: '||||' }), door, 'door left / door right'],
  [graphical(5, 'E', { isManualName: true, processName: 'hood' }), bonnet, 'hood'],
  [graphical(5, 'E', { isManualName: true, processName: ' ' }), bonnet, 'bonnet: replace'],
  [graphical(5, 'E', { predefined: true, processName: 'bonnet by Smith' }), bonnet, 'bonnet by Smith'],
  [graphical(6, 'E', { processName: 'lamp' }), null, null],
  [manual('towing', 'N'), null, 'towing'],
])('%o is described as "%s"', (pos, part, text) => {
  expect(commonFieldData.processName.getValue!(contextOf('processName', pos, part))).toBe(text)
})

// Groups 10 and 20 each match one occurrence together with polygon 3. Group 30 matches none, so
// the name and number of the part itself are stored.
test.each([
  [10, 'bonnet, front view', 81],
  [20, 'bonnet, side view', 82],
  [30, 'bonnet', 8],
])(
  'a part clicked in group %i gets back the name that it has there',
  (constructionGroupKey, processName, textNumber) => {
    const pos = graphical(5, 'E', {
      isManualName: false,
      processName: 'hood',
      constructionGroupKey,
      polygon: 3,
      price: 9,
    })
    // The typed "hood" is ignored because the name is not by hand. Comparing the whole position
    // also proves that other members, such as the price of 9, stay as they were.
    expect(store('processName', 'hood', { ...pos }, bonnet)).toEqual({
      ...pos,
      processName,
      processNameTextNumber: textNumber,
    })
    // This variant doesn't look at occurrences, so even a position clicked in group 10 gets the
    // general name.
    expect(store('processNameDamageScope', 'hood', pos, bonnet).processName).toBe('bonnet')
  },
)

test('a name by hand is kept, also that of a line without part', () => {
  const named = { processName: 'hood', isManualName: true, processNameTextNumber: null }
  const onPart = graphical(5, 'E', { isManualName: true })
  expect(store('processName', 'hood', onPart, bonnet)).toMatchObject(named)
  // The text number 7 shows whether anything was written: a new name resets it to null, while
  // storing the unchanged "old" must leave it alone.
  const work = manual('old', 'E', { processNameTextNumber: 7 })
  expect(store('processNameDamageScope', 'hood', { ...work })).toMatchObject(named)
  expect(store('processNameDamageScope', 'old', { ...work })).toEqual(work)
  // Here the position has a part number but no part data and no name by hand, so there is nothing
  // to store and "lamp" remains.
  expect(store('processName', 'hood', graphical(5, 'E', { processName: 'lamp' })).processName).toBe('lamp')
})

// More than one member can be set at a time. The percentage goes before the amount, and the amount
// before the plain flag, so an amount of 50 with the flag gives 3, and an amount of 50 with 10
// percent gives 2.
test.each([
  [{}, 0],
  [{ preDamage: true }, 1],
  [{ preDamageFlatValue: 50, preDamage: true }, 3],
  [{ preDamageFlatValue: 50, preDamagePercentage: 10 }, 2],
])('previous damage %o is shown as deduction %i', (members, deduction) => {
  expect(commonFieldData.preDamage.getValue!(contextOf('preDamage', graphical(5, 'E', members)))).toBe(deduction)
})

// Storing what the part already has must leave the paint's own members empty and its link to the
// part intact. A share of 30 is kept at the paint, still linked. Only the choice of 0 cuts the
// link, as the damage of the part would otherwise show again.
test.each<[string, Partial<RepairPosition>, number, number | null, Partial<RepairPosition>]>([
  ['is looked at', { preDamage: true }, 1, null, { preDamage: false, parentRepairCode: 'E' }],
  ['is looked at', { preDamagePercentage: 50 }, 2, 50, { preDamagePercentage: null, parentRepairCode: 'E' }],
  ['gets a share of its own', { preDamage: true }, 2, 30, { preDamagePercentage: 30, parentRepairCode: 'E' }],
  ['was not needed before', { preDamage: true }, 0, null, { preDamage: false, parentRepairCode: null }],
])('previous damage of paint that came with a new part and %s', (_name, ofPart, deduction, share, stored) => {
  const paint = graphical(5, 'L', { parentProcessNumber: 5, parentRepairCode: 'E', preDamage: false })
  const related = { E: graphical(5, 'E', ofPart), L: paint }
  const shown = commonFieldData.preDamage.getValue!(contextOf('preDamage', paint, bonnet, related))
  // Before anything is stored, the paint shows the deduction of its part: 1 for the flag, 2 for a
  // percentage.
  expect(shown).toBe(ofPart.preDamage ? 1 : 2)
  store('preDamage', deduction, paint, bonnet, related)
  store('preDamagePercentage', share, paint, bonnet, related)
  expect(paint).toMatchObject(stored)
})

// This paint has no parent, so the values are copied into its own members whenever those of the
// part change, as long as both agreed before the change.
test('paint that was ticked has the previous damage of its part, until another is entered for it', () => {
  const [part, paint] = [graphical(5, 'E'), graphical(5, 'L')]
  const related = { E: part, L: paint }
  const enter = (own: RepairPosition, deduction: number, share: number | null = null): unknown => {
    store('preDamage', deduction, own, bonnet, related)
    store('preDamagePercentage', share, own, bonnet, related)
    return [paint.preDamage, paint.preDamagePercentage ?? null]
  }
  expect(enter(part, 1)).toEqual([true, null])
  expect(enter(part, 2, 40)).toEqual([false, 40])
  expect(enter(part, 0)).toEqual([false, null])
  enter(part, 1)
  // From here on paint and part differ, which ends the copying: entering 1 at the part once more
  // no longer reaches the paint.
  expect(enter(paint, 0), 'the scratch is new').toEqual([false, null])
  expect(enter(part, 1)).toEqual([false, null])
})

test('lines without a part share no previous damage', () => {
  const [part, paint] = [manual('door', 'E'), manual('door', 'L')]
  store('preDamage', 1, part, null, { E: part, L: paint })
  expect(paint.preDamage).toBeFalsy()
})

// The replacement is no longer selected but still holds previous damage. The hint appears only if
// the repair that brought the paint has none, since the paint would otherwise show the damage of
// that repair.
test.each([
  [true, false],
  [false, true],
])(
  'whether other work on a part has previous damage: %s; whether its paint still asks for that: %s',
  (preDamage, isAsked) => {
    const paint = graphical(5, 'L', { parentProcessNumber: 5, parentRepairCode: 'I' })
    const former = graphical(5, 'E', { preDamage: true, internalState: 1 })
    const related = { E: former, I: graphical(5, 'I', { preDamage }), L: paint }
    const hint = commonFieldData.preDamage.getHint!(contextOf('preDamage', paint, bonnet, related))
    expect(hint !== null).toBe(isAsked)
  },
)

test.each(['preDamagePercentage', 'newForOld'] as const)(
  '%s that is entered for the paint of a new part alone says so',
  (name) => {
    const [part, paint] = [graphical(5, 'E'), graphical(5, 'L')]
    // The default for the related positions is built at each call from the same part, so the
    // deductions assigned to it further down count for the later calls. Passing undefined selects
    // that default.
    const hintAt = (own: RepairPosition, related = { E: part, L: paint }, more = {}): unknown =>
      commonFieldData[name].getHint!({ ...contextOf(name, own, bonnet, related), ...more })
    expect(hintAt(paint)).toContain('painting')
    expect(hintAt(paint, undefined, { isInTable: true }), 'no room').toBeNull()
    expect(hintAt(part)).toBeNull()
    Object.assign(part, { preDamagePercentage: 30, nfaPercentage: 10 })
    expect(hintAt(paint)).toBeNull()
    expect(hintAt(paint, { E: graphical(5, 'E', { internalState: 1 }), L: paint }), 'only painted').toBeNull()
  },
)
