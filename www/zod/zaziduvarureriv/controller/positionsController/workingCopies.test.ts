/*
 * Checks what ticking and unticking work codes in a part's dialog does to its working copies, and
 * what reaches the store when the dialog is confirmed or a position is removed directly. A typical
 * test fills the store with loadPositions, gets the working copy of a part from
 * createTemporaryPartPosition, edits it with choose or deactivateTemporaryPosition, often inside
 * changeWork, and then reads the copies. Where the store matters, handleTemporaryPartPositions
 * writes the copies back, and stored or getSaveData shows the outcome. The working copies live in
 * the shared `parts`, which has to be emptied whenever a test starts a new dialog.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { inputTypes } from '../../enum/inputTypes.ts'
import { graphical, loadPositions, manual, openCalculation } from '../../testing/positions.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { levelConversion } from '../../model/commonFieldData/paintScalesFormula.ts'
import type { PartPositions, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { guaranteeGoodwillSystemController } from '../guaranteeGoodwillSystemController.ts'
import { positionsController } from '../positionsController.ts'
import { followWork } from './automaticPaint.ts'
import { changeWork } from './workingCopies.ts'

/**
 * Taken off the controller and called as plain functions, so they get no `this`. A controller
 * method that began to rely on `this` would break here.
 */
const { activateTemporaryPosition, deactivateTemporaryPosition, isTemporaryPositionSelected } = positionsController
const { createTemporaryPartPosition, handleTemporaryPartPositions } = positionsController

/**
 * The helpers below read this variable at the time of the call. A test that assigns a new object
 * therefore switches them all to the new dialog, while a `part` that was fetched earlier still
 * belongs to the old one.
 */
let parts: PartPositions
beforeEach(() => {
  openCalculation()
  parts = {}
})

/**
 * The codes are activated one after the other, so their order counts: a later choice may push out
 * an earlier one. The name of a group, such as 'hail', is passed in the same way as a code.
 */
const choose = (...codes: string[]) => codes.forEach((code) => activateTemporaryPosition(parts, 1234, code))
/**
 * Probes a fixed set of codes in a fixed order, so the result says nothing about the order of
 * ticking: 'I' followed by 'E' can read 'EI'. Codes outside the set, such as A, N, O or B, and the
 * hail group do not show up.
 */
const selected = () => [...'EI/RLMC'].filter((code) => isTemporaryPositionSelected(parts, 1234, code)).join('')
/**
 * Gives one string per current position, in the order of the store. The type is left out for
 * graphical positions and shown for others: an ordinary repair reads '1234 I', the same one for
 * hail '1234 I 7', a manual one 'Clean seats N 2'. The store appends added positions, so expected
 * lists are sensitive to order.
 */
const stored = () =>
  positionsData.currentPositions.map(({ processNumber, processName, repairCode, type }) =>
    [processNumber || processName, repairCode, type === inputTypes.GRAPHICAL ? '' : type].join(' ').trim(),
  )
/**
 * Asking again for a part that has a working copy returns that same object, so what a test sets on
 * the result is an edit in the dialog. The exclamation mark only satisfies the compiler: for a
 * code that is not there the result is undefined, which the test of lacquer with hail damage
 * relies on.
 */
const copyOf = (code: string, group?: 'hail') => {
  const part = createTemporaryPartPosition(parts, 1234)
  return ((group ? part[group] : part) as unknown as Record<string, RepairPosition>)[code]!
}
const hail = (repairCode: string, more = {}) => graphical(1234, repairCode, { type: inputTypes.HAIL_DAMAGE, ...more })

// Another kind of work displaces the one before, but E and R stand side by side. L, M and C
// exclude each other, so the last one wins. Hail damage drops the replacement and keeps the paint,
// which is why the last row leaves L.
test.each([
  [['E', 'I'], 'I'],
  [['I', 'R', 'E'], 'E'],
  [['E', 'R'], 'ER'],
  [['L', 'M', 'C'], 'C'],
  [['E', 'L', 'hail'], 'L'],
])('choosing %j leaves %s', (codes, left) => {
  choose(...codes)
  expect(selected()).toBe(left)
})

// Without the flag E would push out I, as in the second row above. With it both stay, and the copy
// of E has to carry the mark that it extends the repair.
test('a replacement may extend a repair when the calculation works that way', () => {
  configurationData.newRiskExtension = true
  choose('I', 'E')
  expect(selected()).toBe('EI')
  expect(copyOf('E').isExtensionPos).toBe(true)
})

test.each([
  ['replaced after all', ['I', 2], 'E', 4],
  ['repaired after all', ['E', 4], 'I', 2],
  ['replaced after all, being damaged on most of it', ['I', 3], 'E', 4],
  ['repaired by its damage', ['I', 2], '/', 2],
  ['given other work, with a level of its own', ['E', 2], 'A', 2],
] as const)('paint that the user ticked fits a part that is %s', (_, [former, lacquerLevel], code, fitting) => {
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  // Both ways of changing the work must end at the same level. If the former work is unticked
  // first, the paint stands alone for a moment and drops to the surface level: E with 4 goes to 1
  // and then, with I, to 2.
  for (const isUntickedFirst of [false, true]) {
    loadPositions(graphical(1234, former), graphical(1234, 'L', { lacquerLevel }))
    // The store has just been filled anew, so the copies of the previous pass must go before the
    // part is fetched again.
    parts = {}
    const part = createTemporaryPartPosition(parts, 1234)
    if (isUntickedFirst) changeWork(part, () => deactivateTemporaryPosition(parts, 1234, former))
    changeWork(part, () => choose(code))
    expect(copyOf('L').lacquerLevel).toBe(fitting)
  }
})

test.each([
  ['I', 'E', 4],
  ['E', 'I', 2],
])('paint that is taken out of work %s and ticked again for %s has the level of that', (former, code, fitting) => {
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  loadPositions(graphical(1234, former), graphical(1234, 'L', { lacquerLevel: former === 'E' ? 4 : 2 }))
  const part = createTemporaryPartPosition(parts, 1234)
  changeWork(part, () => deactivateTemporaryPosition(parts, 1234, 'L'))
  changeWork(part, () => choose(code))
  changeWork(part, () => choose('L'))
  expect([selected(), copyOf('L').lacquerLevel]).toEqual([`${code}L`, fitting])
})

// Paint that the user ticked outlives the work and falls to level 1. Paint that followed the work
// disappears with it, and when it is ticked afterwards it starts without a level instead of taking
// up the old 4 or 2.
test.each([
  ['E', 4],
  ['I', 2],
] as const)('who only paints after all, and gives up work %s, pays for the surface alone', (code, lacquerLevel) => {
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  // Reads `part` only when it is called, so it may be defined before that variable is assigned,
  // and it acts on the second dialog once `part` has been fetched again.
  const giveUp = () => changeWork(part, () => deactivateTemporaryPosition(parts, 1234, code))
  loadPositions(graphical(1234, code), graphical(1234, 'L', { lacquerLevel }))
  let part = createTemporaryPartPosition(parts, 1234)
  giveUp()
  expect([selected(), copyOf('L').lacquerLevel]).toEqual(['L', 1])

  // Paint that came by itself has gone with the work, and is chosen anew.
  const paint = positionsController.createNewDefaultPosition(selectablePartsData.partsByDvn[1234], 1234, 'L')
  Object.assign(selectablePartsData.partsByDvn[1234]!, { lacquerE: 4, lacquerI: 2 })
  followWork(paint, code)
  loadPositions(graphical(1234, code), paint)
  parts = {}
  part = createTemporaryPartPosition(parts, 1234)
  giveUp()
  expect(selected()).toBe('')
  changeWork(part, () => choose('L'))
  expect([selected(), copyOf('L').lacquerLevel]).toEqual(['L', null])
})

/** Levels are numbered the other way round there: 1 is that of a new part, 2 the surface, 3 a repair of up to half of the part. */
function openSwissCalculation(): void {
  // The reset is registered before anything is changed, so it also runs if a later line throws. It
  // can be registered only while a test is running, so this function has to be called from a test
  // body.
  onTestFinished(() => activityRelatedData.resetToDefaults())
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 1 } })
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  Object.assign(vehicleDependentData, {
    dataCountry: 'CH',
    lacquerLevelConvMetal: levelConversion({ method: 'euro', dataCountry: 'CH' }, false),
  })
}

// Level 2 is what a repair by damage gets here, so it counts as following the work and becomes 3
// for the ordinary repair. Level 4 differs from that, counts as the user's choice and stays, also
// when the former work is unticked in between.
test.each([
  ['as proposed, that of the surface', 2, 3],
  ['as chosen, that of most of the part', 4, 4],
])('in Switzerland paint of a part repaired by its damage suits another repair: %s', (_, lacquerLevel, fitting) => {
  openSwissCalculation()
  for (const isUntickedFirst of [false, true]) {
    loadPositions(graphical(1234, '/'), graphical(1234, 'L', { lacquerLevel }))
    parts = {}
    const part = createTemporaryPartPosition(parts, 1234)
    if (isUntickedFirst) changeWork(part, () => deactivateTemporaryPosition(parts, 1234, '/'))
    changeWork(part, () => choose('I'))
    expect(copyOf('L').lacquerLevel).toBe(fitting)
  }
})

test.each([
  ['is ticked first', [], 2, 2],
  ['was for another repair', ['I'], 3, 2],
  ['was for a new part', ['E'], 1, 2],
  ['has a level of its own', ['I'], 4, 4],
])(
  'in Switzerland paint of a part that is repaired by its damage is that of the surface, also where it %s',
  (_, former, lacquerLevel, fitting) => {
    openSwissCalculation()
    loadPositions(...former.map((code) => graphical(1234, code)), graphical(1234, 'L', { lacquerLevel }))
    const part = createTemporaryPartPosition(parts, 1234)
    const levels = ['/', ...former].map((code) => {
      changeWork(part, () => choose(code))
      return copyOf('L').lacquerLevel
    })
    expect(levels).toEqual([fitting, ...former.map(() => lacquerLevel)])
  },
)

test.each([
  ['E', 1, [2, 1]],
  ['I', 3, [2, 3]],
] as const)(
  'in Switzerland paint that is ticked for dents is that of the surface, and suits work %s when that is chosen again',
  (code, lacquerLevel, levels) => {
    openSwissCalculation()
    loadPositions(graphical(1234, code), graphical(1234, 'L', { lacquerLevel }))
    const part = createTemporaryPartPosition(parts, 1234)
    changeWork(part, () => deactivateTemporaryPosition(parts, 1234, 'L'))
    // The dialog leaves the work that the dents take the place of as it is until OK.
    part.group = 'hail'
    // The group is set by hand and has no codes yet. Paint does not join the hail group in
    // Switzerland, so copyOf finds it among the ordinary copies of the part.
    part.hail = {}
    // The steps build on each other: the paint is first ticked while the dents are the work and
    // gets 2, then the former work is chosen again and the same paint moves to 1 for E or 3 for I.
    const found = ['L', code].map((next) => {
      changeWork(part, () => choose(next))
      return copyOf('L').lacquerLevel
    })
    expect(found).toEqual(levels)
  },
)

test('paint by the codes of Centro Zaragoza suits the part that is repaired or replaced after all', () => {
  onTestFinished(() => activityRelatedData.resetToDefaults())
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 3 } })
  loadPositions(graphical(1234, 'E'), graphical(1234, 'L', { piezasOP: 'S' }))
  const part = createTemporaryPartPosition(parts, 1234)
  // Starts from S under a replacement, so the very first step has to change the code. Both kinds
  // of repair give R, the replacement brings S back, and A after it leaves S as it is.
  const codes = ['I', '/', 'E', 'A'].map((code) => {
    changeWork(part, () => choose(code))
    return copyOf('L').piezasOP
  })
  expect(codes).toEqual(['R', 'R', 'S', 'S'])
})

test('paint that the user ticked is that of the surface alone without other work, and has its level again on the way back', () => {
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  loadPositions(graphical(1234, 'I'), graphical(1234, 'L', { lacquerLevel: 3 }))
  const part = createTemporaryPartPosition(parts, 1234)
  const levels = ['E', '', 'E', 'I'].map((code) => {
    changeWork(part, () => (code ? choose(code) : deactivateTemporaryPosition(parts, 1234, 'E')))
    return copyOf('L').lacquerLevel
  })
  expect(levels).toEqual([4, 1, 4, 3])

  // The same holds without a dialog. Removing the replacement from the store sends the remaining
  // paint through a modification, so a loaded position turns up among the modified ones with 1 in
  // place of 4, whichever of the two codes it has.
  for (const code of ['L', 'M']) {
    loadPositions(graphical(1234, 'E'), graphical(1234, code, { lacquerLevel: 4 }))
    positionsController.removePosition(positionsData.getPosition(1234, 'E')!.internalId)
    expect(positionsController.getSaveData()).toMatchObject({ modified: [{ repairCode: code, lacquerLevel: 1 }] })
  }
})

// Paint alone at 1 rises to 2 with a repair and returns to 1 when that is unticked. If the level
// is set to 3 while the repair is ticked, the correction is the newer decision and stays at 3.
test.each([
  ['a repair that was ticked by mistake', 'I', 1, undefined, [2, 1]],
  ['a new part that was ticked by mistake', 'E', 2, undefined, [4, 2]],
  ['a repair after whose choice the level was changed', 'I', 1, 3, [3, 3]],
] as const)(
  'paint of a part without other work has its level again after %s',
  (_, code, alone, corrected, expected) => {
    selectablePartsData.partsByDvn[1234]!.lacquerE = null
    loadPositions(graphical(1234, 'L', { lacquerLevel: alone }))
    const part = createTemporaryPartPosition(parts, 1234)
    changeWork(part, () => choose(code))
    const paint = copyOf('L')
    if (corrected) paint.lacquerLevel = corrected
    // The number is read before the next change, because `paint` is the live working copy and its
    // level may be altered by that change.
    const withWork = paint.lacquerLevel
    changeWork(part, () => deactivateTemporaryPosition(parts, 1234, code))
    expect([withWork, paint.lacquerLevel]).toEqual(expected)
  },
)

// Level 0 says here that the repair needed no paint, so the paint goes when the part is replaced.
// Ticked again it must start at null, since a 0 carried over would still say that none is needed.
test('paint that a repair did not need is no longer without a level when it is chosen for the new part', () => {
  loadPositions(graphical(1234, 'I'), graphical(1234, 'L', { lacquerLevel: 0 }))
  const part = createTemporaryPartPosition(parts, 1234)
  changeWork(part, () => choose('E'))
  expect(selected()).toBe('E')
  changeWork(part, () => choose('L'))
  expect([selected(), copyOf('L').lacquerLevel]).toEqual(['EL', null])
})

// The level cannot tell the two cases apart, so the entered values decide: with a time of 2 and
// material of 40 the paint stays beside the replacement, without them it goes.
test.each([
  ['entered by hand', { time: 2, lacquerMaterial: 40 }, 'EL'],
  ['not needed', {}, 'E'],
])('by Cesvimap, where level 0 stands for both, paint of a repair that was %s leaves %o: %s', (_, entered, left) => {
  onTestFinished(() => activityRelatedData.resetToDefaults())
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 4 } })
  loadPositions(graphical(1234, 'I'), graphical(1234, 'L', { lacquerLevel: 0, ...entered }))
  changeWork(createTemporaryPartPosition(parts, 1234), () => choose('E'))
  expect(selected()).toBe(left)
})

test('protection that was chosen with a repair stays with another repair, and goes with the last one', () => {
  const protectedRepair = () => loadPositions(...['I', 'O', 'B'].map((code) => graphical(1234, code)))
  for (const [code, left] of [
    ['/', ['1234 O', '1234 B', '1234 /']],
    ['E', ['1234 E']],
  ] as const) {
    protectedRepair()
    parts = {}
    changeWork(createTemporaryPartPosition(parts, 1234), () => choose(code))
    handleTemporaryPartPositions(parts)
    expect(stored()).toEqual(left)
  }
  // Removal straight from the store must have the same consequence as giving up the repair in the
  // dialog.
  protectedRepair()
  positionsController.removePosition(positionsData.getPositionByDvnAndRc(1234, 'I')!.internalId)
  expect(stored()).toEqual([])
})

/** As the quick selection stores an Italian replacement. */
const italian = (repairCode: string, italiaTime: number, more = {}) =>
  graphical(1234, repairCode, { italiaWorkLevel: 'S', italiaTime, ...more })

/** A missing code is a replacement that is given up. */
function italianWorkAfter(chosen: readonly (string | null)[], ...work: RepairPosition[]): string[] {
  loadPositions(...work)
  const part = createTemporaryPartPosition(parts, 1234)
  // Each code is a user action of its own, so the paint and removal are adjusted after every step
  // and not just at the end.
  for (const code of chosen)
    changeWork(part, () => (code ? choose(code) : deactivateTemporaryPosition(parts, 1234, 'E')))
  handleTemporaryPartPositions(parts)
  // Joins code, work level and time, and leaves out what is missing: 'ES3' is a replacement of
  // level S with time 3, while a plain 'L' is paint that has lost both.
  return positionsData.currentPositions.map(
    ({ repairCode, italiaWorkLevel, italiaTime }) => `${repairCode}${italiaWorkLevel ?? ''}${italiaTime ?? ''}`,
  )
}

// The removal and the times of the paint depend on the replacement. Going E, I, E restores all
// three with their former values. A typed manualWorkTime keeps the removal, together with its time
// of 2, when a repair is chosen. Paint of code C gets none of what belonged to L.
test.each<[string, (string | null)[], string[], object?]>([
  ['repaired instead', ['I'], ['L', 'I']],
  ['not worked on at all', [null], []],
  ['only painted instead', [null, 'L'], ['L']],
  ['replaced after all', ['I', 'E'], ['ES3', 'AS2', 'LS1']],
  ['replaced after all, without other work meanwhile', [null, 'E'], ['ES3', 'AS2', 'LS1']],
  ['replaced after all, but painted in a spot', [null, 'C', 'E'], ['ES3', 'AS2', 'C']],
  ['repaired instead, with a time that was typed for its removal', ['I'], ['AS2', 'L', 'I'], { manualWorkTime: 1 }],
])('what an Italian replacement brought is for it alone when the part is %s', (_, chosen, left, typed) => {
  expect(italianWorkAfter(chosen, italian('E', 3), italian('A', 2, typed), italian('L', 1))).toEqual(left)
})

// The mirror image: here the repair carries the times. The last row shows that the removal goes
// with the repair even if its own level is null and differs from the repair's.
test.each<[string, (string | null)[], string[], object?]>([
  ['replaced', ['E'], ['L', 'E']],
  ['repaired after all', ['E', 'I'], ['I3avg4', 'A3avg2', 'L3avg1']],
  ['replaced, with a time that was typed for its removal', ['E'], ['A3avg2', 'L', 'E'], { manualWorkTime: 1 }],
  ['replaced, with a removal of average difficulty', ['E'], ['L', 'E'], { italiaWorkLevel: null }],
])('the times of a hard Italian repair are for it alone when the part is %s', (_, chosen, left, removal) => {
  // The values of `removal` are spread after these, so the null of the last row replaces '3avg'
  // for the removal alone.
  const hard = { italiaWorkLevel: '3avg' }
  const work = [italian('I', 4, hard), italian('A', 2, { ...hard, ...removal }), italian('L', 1, hard)]
  expect(italianWorkAfter(chosen, ...work)).toEqual(left)
})

// Both kinds of work are in the store for a moment, so adding the new part cannot be what settles
// the matter alone; removing the repair must clear up too. In the stored paint the member has to
// be absent altogether, not merely null.
test('they end, too, where the new part is there before the repair goes', () => {
  loadPositions(...['I', 'A', 'L'].map((code) => italian(code, 2, { italiaWorkLevel: '3avg' })))
  positionsController.addPosition(graphical(1234, 'E'))
  positionsController.removePosition(positionsData.getPositionByDvnAndRc(1234, 'I')!.internalId)
  expect(stored()).toEqual(['1234 L', '1234 E'])
  expect(positionsData.getPositionByDvnAndRc(1234, 'L')).not.toHaveProperty('italiaTime')
})

// The paint was unticked with a time of 1 that belonged to the repair. Under the replacement its
// working copy must show null, or that time would be stored with the new work.
test('paint that is ticked again with an Italian replacement has none of the times of the repair', () => {
  const hard = { italiaWorkLevel: '3avg' }
  loadPositions(italian('I', 4, hard), italian('L', 1, hard))
  const part = createTemporaryPartPosition(parts, 1234)
  changeWork(part, () => deactivateTemporaryPosition(parts, 1234, 'L'))
  for (const code of ['E', 'L']) changeWork(part, () => choose(code))
  expect(copyOf('L').italiaTime).toBeNull()
})

// Paint without entries of its own leaves together with the removal. Material of 80 makes it the
// user's, so it stays.
test.each([
  [{}, []],
  [{ lacquerMaterial: 80 }, ['1234 L']],
])('when an Italian replacement is deleted, removal and paint with %o leave %j', (entered, left) => {
  loadPositions(italian('E', 3), italian('A', 2), italian('L', 1, entered))
  positionsController.removePosition(positionsData.getPositionByDvnAndRc(1234, 'E')!.internalId)
  expect(stored()).toEqual(left)
})

test('an extension outlives the change to another kind of repair, and stands for itself when that is given up', () => {
  configurationData.newRiskExtension = true
  loadPositions(graphical(1234, 'I'), graphical(1234, 'E', { isExtensionPos: true }))
  // Looks the position up at every call, because a modification puts a new record into the store
  // and a reference kept from before would show the old state.
  const isExtension = () => positionsData.getPositionByDvnAndRc(1234, 'E')?.isExtensionPos
  choose('/')
  handleTemporaryPartPositions(parts)
  expect([stored(), isExtension()]).toEqual([['1234 E', '1234 /'], true])
  // With the last repair gone there is nothing left to extend. The replacement takes its place,
  // and the mark must become false.
  positionsController.removePosition(positionsData.getPositionByDvnAndRc(1234, '/')!.internalId)
  expect([stored(), isExtension()]).toEqual([['1234 E'], false])
})

// Paint goes only with the work that brought it: removing A leaves it, removing E takes it along.
// Material of 20 turns it into the user's own, and paint that never followed the part stays as
// well.
test.each([
  ['E', true, {}, ['1234 A']],
  ['A', true, {}, ['1234 E', '1234 L']],
  ['E', true, { lacquerMaterial: 20 }, ['1234 A', '1234 L']],
  ['E', false, {}, ['1234 A', '1234 L']],
])('%s is removed, paint came with a new part: %s, changed: %j; %j stay', (code, cameWithPart, changed, left) => {
  const paint = positionsController.createNewDefaultPosition(selectablePartsData.partsByDvn[1234], 1234, 'L')
  // This call is what ties the paint to the replacement. The changes are applied afterwards, so
  // they count as made to paint that had already come with the part.
  if (cameWithPart) followWork(paint, 'E')
  loadPositions(graphical(1234, 'E'), graphical(1234, 'A'), Object.assign(paint, changed))
  positionsController.removePosition(positionsData.getPositionByDvnAndRc(1234, code)!.internalId)
  expect(stored()).toEqual(left)
})

// The level of 3 moves from M to L. The lnr does not: it belongs to the stored M, and the L is a
// position of its own.
test('lacquer data go over to the other way of lacquering, the identity stays', () => {
  loadPositions(graphical(1234, 'M', { lacquerLevel: 3 }))
  choose('L')
  expect(selected()).toBe('L')
  expect(copyOf('L')).toMatchObject({ lacquerLevel: 3, repairCode: 'L' })
  expect(copyOf('L').lnr).toBeUndefined()
})

// Paint joins the hail group in the first case only. It stays outside in Switzerland, and also
// when the hail damage itself is settled by a replacement.
test.each([
  ['D', undefined, true],
  ['CH', undefined, false],
  ['D', 'E', false],
])('lacquer in %s with hail replacement %s belongs to the hail damage: %s', (country, code, inGroup) => {
  vehicleDependentData.dataCountry = country
  choose('hail')
  if (code) createTemporaryPartPosition(parts, 1234).hail![code] = hail(code)
  choose('L')
  expect(Boolean(copyOf('L', 'hail'))).toBe(inGroup)
})

// The two loaded positions have the numbers 100 and 101. E displaces I, so 100 is removed, and the
// changed paint is modified under 101. The star and outer blanks of the manual name are not
// stored. The second call must recognise the added positions as already stored.
test('confirming adds, changes and removes; a second confirmation doubles nothing', () => {
  loadPositions(graphical(1234, 'I'), graphical(1234, 'L'))
  choose('E')
  copyOf('L').lacquerLevel = 2
  activateTemporaryPosition(parts, '* Clean seats ', 'N')
  expect(handleTemporaryPartPositions(parts)).toBe(true)
  expect(stored()).toEqual(['1234 L', '1234 E', 'Clean seats N 2'])
  expect(positionsController.getSaveData()).toMatchObject({ removed: [100], modified: [{ lnr: 101, lacquerLevel: 2 }] })
  handleTemporaryPartPositions(parts)
  expect(stored()).toHaveLength(3)
})

// Three things must not count as a change: paint dropped before confirming, an identifier with
// blanks around it, and a part that was opened without choosing anything.
test('what was chosen and dropped again, or only looked at, is no change', () => {
  loadPositions(graphical(1234, 'I'))
  choose('L')
  deactivateTemporaryPosition(parts, ' 1234 ', 'L')
  createTemporaryPartPosition(parts, 55)
  expect(handleTemporaryPartPositions(parts)).toBe(false)
  expect(stored()).toEqual(['1234 I'])
})

test('a repair takes the place of the hail damage, also of what the hail panel gave up', () => {
  loadPositions(hail('I', { costComparision: 1 }), hail('E'), graphical(1234, 'L'))
  const part = createTemporaryPartPosition(parts, 1234)
  expect(part.group).toBe('hail')
  const group = part.hail!
  // Moves the replacement to the list of given-up positions, as the hail panel would. It is still
  // in the store at this point, so ending the group must take out this one as well as the hail
  // repair.
  group.removed = [group.E as RepairPosition]
  delete group.E
  choose('I')
  expect(part.group).toBe('default')
  expect(handleTemporaryPartPositions(parts)).toBe(true)
  expect(stored()).toEqual(['1234 L', '1234 I'])
})

// Paint of the hail damage replaces the ordinary paint instead of merging with it: the stored
// material of 90 must not reappear, and level 0 must survive as a real value and not be taken for
// a missing one.
test.each<[string, RepairPosition[], string[]]>([
  ['chosen in the same dialog', [], ['E', 'L']],
  ['stored', [graphical(1234, 'L', { lacquerLevel: 4, lacquerMaterial: 90 })], []],
  ['stored under the other code', [graphical(1234, 'M', { lacquerLevel: 4 })], []],
])('the paint of hail damage takes the place of paint that was %s', (_, before, codes) => {
  loadPositions(...before)
  choose(...codes, 'hail')
  Object.assign(createTemporaryPartPosition(parts, 1234).hail!, { I: hail('I'), L: hail('L', { lacquerLevel: 0 }) })
  handleTemporaryPartPositions(parts)
  expect(stored()).toEqual(['1234 I 7', '1234 L 7'])
  const { lacquerLevel, lacquerMaterial = null } = positionsData.getPositionByDvnAndRc(1234, 'L')!
  expect([lacquerLevel, lacquerMaterial]).toEqual([0, null])
})

// There are two sources for the new M: the hail paint with 2 and the ordinary M with 4. The level
// has to come from the hail paint, and the ordinary copy gives way.
test('the paint of hail damage changes its code within the damage, also beside an ordinary copy of that code', () => {
  loadPositions(hail('I'), hail('L', { lacquerLevel: 2 }), graphical(1234, 'M', { lacquerLevel: 4 }))
  choose('M')
  handleTemporaryPartPositions(parts)
  expect(stored()).toEqual(['1234 I 7', '1234 M 7'])
  expect(positionsData.getPositionByDvnAndRc(1234, 'M')?.lacquerLevel).toBe(2)
})

// Old and new share part and code, yet they are two positions. The save must name 100 as removed
// and the other as added, and a lookup must find the new one with 1.
test('a new hail position stands where an old one was given up', () => {
  loadPositions(hail('I', { costComparision: 3 }))
  const group = createTemporaryPartPosition(parts, 1234).hail!
  group.removed = [group.I as RepairPosition]
  group.I = hail('I', { costComparision: 1, internalState: positionsData.STATE_NEW })
  handleTemporaryPartPositions(parts)
  expect(positionsController.getSaveData()).toMatchObject({ removed: [100], added: [{ costComparision: 1 }] })
  expect(positionsData.getPositionByDvnAndRc(1234, 'I')?.costComparision).toBe(1)
})

// Without paint the goodwill group ends at once in the dialog, and confirming then removes both
// stored positions.
test('goodwill needs lacquering and goes with the last of it', () => {
  loadPositions(graphical(1234, 'L'), graphical(1234, 'I', { type: inputTypes.OPEL_GOODWILL, processName: 'Polish' }))
  expect(createTemporaryPartPosition(parts, 1234).group).toBe('goodwill')
  deactivateTemporaryPosition(parts, 1234, 'L')
  expect(createTemporaryPartPosition(parts, 1234).group).toBe('default')
  handleTemporaryPartPositions(parts)
  expect(stored()).toEqual([])
})

test('the goodwill choice is confirmed with the dialog that made it', () => {
  const rows = [{ APN: 1 }]
  guaranteeGoodwillSystemController.setTempGoodwillData({
    DVN: 1234,
    ruleset: '20.40',
    rulesetId: '2L',
    selection: rows,
  })
  // No position was touched, so the pending goodwill choice alone makes this a change. Confirming
  // uses it up, and the same call afterwards answers false.
  expect(handleTemporaryPartPositions(parts)).toBe(true)
  expect(guaranteeGoodwillSystemController.getSelection()).toEqual({
    paintMaterial: '20.40',
    rulesetId: '2L',
    dvnMap: { 1234: rows },
  })
  expect(handleTemporaryPartPositions(parts)).toBe(false)
})

test('a dialog that was open while a save was answered changes its own positions and doubles none', () => {
  loadPositions(graphical(55, 'E'), graphical(1234, 'E'))
  positionsController.addPosition(graphical(1234, 'L'))
  createTemporaryPartPosition(parts, 1234)
  choose('I')
  copyOf('L').lacquerLevel = 4
  loadPositions(
    graphical(1234, 'L', { lnr: 102 }),
    graphical(1234, 'I', { lnr: 103, workLevel: 2 }),
    graphical(1234, 'E', { lnr: 101 }),
    graphical(55, 'E', { lnr: 100 }),
  )
  handleTemporaryPartPositions(parts)
  expect(stored()).toEqual(['1234 L', '1234 I', '55 E'])
  expect(positionsController.getSaveData()).toMatchObject({
    removed: [101],
    modified: [{ lnr: 102, lacquerLevel: 4 }, { lnr: 103 }],
    added: [],
  })
})

// The existing paint is no obstacle to a replacement, but the hail group is, because E would end
// it. M clashes with L, N with nothing, and a part without a working copy has no conflicts.
test('a code conflicts with selected codes and with the group that it would end', () => {
  loadPositions(hail('I'), graphical(1234, 'L'))
  const part = createTemporaryPartPosition(parts, 1234)
  expect(positionsController.getConflictingPositionRcs(part, 'E')).toEqual(['hail'])
  expect(positionsController.getConflictingPositionRcs(part, 'M')).toEqual(['L'])
  expect(positionsController.hasConflictingPositions(part, 'N')).toBe(false)
  expect(positionsController.hasConflictingPositions(undefined, 'E')).toBe(false)
})

test('one part has one working copy, however its identifier is written', () => {
  loadPositions(manual('Clean', 'N'))
  // Compares object identity: two equal copies of one part would not do, since edits to one of
  // them would be missing in the other. Blanks do not matter for a number, nor does case for a
  // name after the star.
  expect(createTemporaryPartPosition(parts, 1234)).toBe(createTemporaryPartPosition(parts, ' 1234 '))
  expect(createTemporaryPartPosition(parts, '*clean')).toBe(createTemporaryPartPosition(parts, '*CLEAN'))
  expect(isTemporaryPositionSelected(parts, '*Clean', 'N')).toBe(true)
})

// Each pair is the state of E and then of L. Ticked paint takes over the damage mark of the
// replacement and loses it when that is unticked or gives way to a repair. A minus sign before a
// code unticks it.
test.each([
  ['ticked later', ['L'], [true, true]],
  ['ticked again', ['L', '-L', 'L'], [true, true]],
  ['left alone', ['L', '-E'], [undefined, false]],
  ['of a repair instead', ['L', 'I'], [undefined, false]],
])('paint of a part that was damaged before, %s, is as damaged as its work', (_, steps, damaged) => {
  loadPositions(graphical(1234, 'E', { preDamage: true }))
  const part = createTemporaryPartPosition(parts, 1234)
  for (const step of steps)
    changeWork(part, () =>
      step.startsWith('-') ? deactivateTemporaryPosition(parts, 1234, step.slice(1)) : choose(step),
    )
  // Undefined means that the code is not selected, as opposed to selected and undamaged. The check
  // comes first because there may be no copy to read.
  const isDamaged = (code: string) => (selected().includes(code) ? Boolean(copyOf(code).preDamage) : undefined)
  expect([isDamaged('E'), isDamaged('L')]).toEqual(damaged)
})

test('what comes with a new part is painted as new as well, until that is not replaced after all', () => {
  selectablePartsData.partsByDvn[1234]!.lacquerE = null
  selectablePartsData.partsByDvn[55]!.includedDvns = [1234]
  loadPositions(graphical(1234, 'L', { lacquerLevel: 1 }))
  // The second pass builds on the store that the first one left: replacing part 55 lifts the paint
  // of 1234 from 1 to 4, and giving that up brings back 1. Only the dialog is started afresh, so
  // the positions must not be loaded again in between.
  for (const [change, level] of [
    [activateTemporaryPosition, 4],
    [deactivateTemporaryPosition, 1],
  ] as const) {
    parts = {}
    changeWork(createTemporaryPartPosition(parts, 55), () => change(parts, 55, 'E'))
    handleTemporaryPartPositions(parts)
    expect(positionsData.getPositionByDvnAndRc(1234, 'L')?.lacquerLevel).toBe(level)
  }
})
