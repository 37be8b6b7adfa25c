import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import '../../../styles/theme.css'
import { listenForActions } from '../../global/actions.ts'
import { provide } from '../../modules.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition, SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { tiresData } from '../model/tiresData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, standIn } from '../testing/positions.ts'
import { quickSelectionDialog as dialog } from './quickSelectionDialog.ts'
import type { Mode } from './quickSelectionDialog/types.ts'

const codes = ['E', 'I', 'L', 'N']
/**
 * Two sides in one entry, so this part has two boxes, 1 and 2. The other parts have a single
 * number and one box each.
 */
const door: SelectablePart = { dvnLeft: 1, dvnRight: 2, desc: 'Door', rcsLeft: codes, rcsRight: codes }
const bumper: SelectablePart = { dvnLeft: 5, desc: '<b>Bumper', rcsLeft: codes, lacquerPartType: 'E' }
const hood: SelectablePart = { dvnLeft: 6, desc: 'Hood', rcsLeft: codes, lacquerPartType: 'B' }
const roof: SelectablePart = { dvnLeft: 7, desc: 'Roof', rcsLeft: ['I'] }
const hail = (dvn: number, code: string) => graphical(dvn, code, { type: inputTypes.HAIL_DAMAGE })

let coordinator: Record<string, Mock>
let calculation: Record<string, Mock>
let calls: Record<string, unknown>[]

beforeEach(async () => {
  await openPageForDialogs()
  listenForActions()
  provide('zod.dialog.quickSelectionDialog', dialog)
  coordinator = standIn(
    'zod.controller.mainEventController',
    'positionsModified',
    'showExtendedPartSelectionWithEntries',
    'imagesUpdated',
    'showPartInformation',
  ) as typeof coordinator
  calculation = standIn(
    'zod.controller.calculationController',
    'checkPendingSave',
    'cancelWaitForPendingSave',
    'invokeSaveAndRecalculate',
  ) as typeof calculation
  // Goes on at once, as if no save were pending. A bare mock would swallow the callback, and
  // whatever waits behind the check would not happen.
  calculation.checkPendingSave!.mockImplementation((_: number[], go: () => void) => go())
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  configurationData.showZavodiDudezDialog = false
  calls = answerDispatcher({
    rpBuildListOfEntriesToJson: '',
    rpGetAmountOfFoundRepairManuals: '"12.0"',
    updateImageAssignments: { zodImageData: { dvnsById: { 9: [2] } }, imageData: {} },
  })
  selectablePartsData.partsByDvn = {}
  // Cloned, because some tests write into the parts, such as `lacquerE` or `noDefPrice`, and the
  // constants serve the next test, too.
  selectablePartsData.addParts(structuredClone([door, bumper, hood, roof]))
})
afterEach(() => {
  dialog.closeDialog(true)
  // A message box left open would otherwise be found by the next test's `find`.
  for (const frame of document.querySelectorAll('dialog')) frame.remove()
  vi.restoreAllMocks()
})

interface Opening {
  parts?: SelectablePart[]
  stored?: RepairPosition[]
  type?: Mode
  code?: string | number
  sides?: { left?: boolean; right?: boolean; single?: boolean }
}

function open({ parts = [door, bumper], stored = [], type = 'part', code, sides }: Opening = {}): Mock {
  loadPositions(...stored)
  // The dialog takes `dvn` and `dvn2` where the model has `dvnLeft` and `dvnRight`. The polygon 3,
  // like the group 10 below, is found again in the stored position by the first test.
  const entries = parts.map(({ dvnLeft, dvnRight, ...part }) => ({ ...part, dvn: dvnLeft, dvn2: dvnRight, polygon: 3 }))
  const ended = vi.fn()
  dialog.showQuickSelection(10, entries, type, { endCallback: ended, rc: code, ...sides })
  return ended
}

/**
 * Takes the last match, since a box opened later stands further down in the page. Without a match
 * the result is undefined despite the type, and several tests expect just that.
 */
const find = <E extends HTMLElement = HTMLButtonElement>(selector: string): E =>
  [...document.querySelectorAll<E>(selector)].at(-1)!
const texts = (selector: string) => [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)
const box = (dvn: number) => find(`[id^="zidAdQuickSelBox"][id$="_${dvn}"]`)
const input = (dvn: number) => find<HTMLInputElement>(`:is(input, select)[id$="_${dvn}"]`)
/**
 * Looks at these five numbers alone; a test with another part cannot read its tick here.
 */
const ticked = () => [1, 2, 5, 6, 7].filter((dvn) => box(dvn)?.ariaChecked === 'true')
/**
 * Gives texts such as "2E", sorted, so that the order of storing does not matter to a comparison.
 */
const stored = () =>
  positionsData.currentPositions.map(({ processNumber, repairCode }) => `${processNumber}${repairCode}`).toSorted()
/**
 * Saving may go on after the click, so the end is waited for and not expected at once.
 */
const closed = () => vi.waitFor(() => expect(dialog.$dialog).toBeNull())
const ctrlClick = (element: Element) => element.dispatchEvent(new MouseEvent('click', { bubbles: true, ctrlKey: true }))

function enter(element: HTMLInputElement, value: string): void {
  element.value = value
  // A value set by script fires no events, so both are sent as they would come from typing and
  // leaving the field.
  for (const type of ['input', 'change']) element.dispatchEvent(new Event(type, { bubbles: true }))
}
const chooseCode = (code: string) => enter(find<HTMLInputElement>('#zidAdQuickSelRc'), code)
async function confirm(): Promise<void> {
  find('#btnQuickSelOK').click()
  await closed()
}
/** Reads the box of errors and closes it. */
function takeErrors(): (string | null)[] {
  const errors = texts('.zidAdValidationErrorDlg li')
  find('#btnExtSelOK').click()
  return errors
}

test('one tick saves and closes, and takes conflicting work away', async () => {
  // The right door has a repair and paint. Its tick for replacing puts 2E in the place of 2I,
  // while 2L stays.
  open({ stored: [graphical(2, 'I'), graphical(2, 'L')] })
  expect(texts('.zidAdQuickSelLabel')).toEqual(['Door', '<b>Bumper'])
  expect(box(2).ariaLabel).toBe('Replace: Door right: select or deselect')
  box(2).click()
  await closed()
  expect(stored()).toEqual(['2E', '2L'])
  expect(positionsData.getPositionByDvnAndRc(2, 'E')).toMatchObject({
    constructionGroupKey: 10,
    polygon: 3,
    zodInfo: 'R|EILN|1|EILN|',
  })
  expect(coordinator.positionsModified).toHaveBeenCalledExactlyOnceWith(false)
})

test('a tick that takes a new tyre out tells that its balancing stays', async () => {
  open({ stored: [graphical(2, 'E'), graphical(2, 'W')] })
  // 2E is stored, so this click takes the tick away. The W stays behind, and the message has to
  // say so.
  box(2).click()
  await expect.poll(() => texts('.zidAdMsgDlg').join()).toContain('Balancing')
  expect(stored()).toEqual(['2W'])
})

test('with Ctrl the dialog stays open from then on, and cancelling changes nothing', () => {
  const ended = open({ stored: [graphical(1, 'E')] })
  expect(find('#zidAdQuickSelTip').textContent).toContain('Ctrl')
  // The click with Ctrl removes the tick of 1 and keeps the dialog open. The plain click on 5 then
  // adds a tick instead of saving, which leaves 5 alone ticked, while the store still has 1E after
  // Escape.
  ctrlClick(box(1))
  box(5).click()
  expect([ticked(), texts('.zidAdQuickSelMarks'), find('#zidAdQuickSelTip')]).toEqual([[5], ['', 'E'], undefined])
  dialog.$dialog!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  expect([dialog.$dialog, stored()]).toEqual([null, ['1E']])
  expect(ended).toHaveBeenCalledOnce()
})

test('risk work asks for its time where it does not include the part', async () => {
  const parts = [door, bumper].map((part) => ({ ...part, rcsLeft: ['E', 'I', 'R'], rcsRight: [] }))
  selectablePartsData.partsByDvn = {}
  selectablePartsData.addParts(structuredClone(parts))
  // The left door has a repair of its own and so needs a time for R. The bumper has none, gets no
  // input and causes no error.
  open({ parts, stored: [graphical(1, 'I', { time: 2 })], code: 'R' })
  ctrlClick(box(1))
  ctrlClick(box(5))
  expect(input(5)).toBeUndefined()
  find('#btnQuickSelOK').click()
  expect(takeErrors()).toEqual([expect.stringMatching(/^Door/)])
  enter(input(1), '1,5')
  await confirm()
  expect(stored()).toEqual(['1I', '1R', '5R'])
  // A position without `withPart` shows its time instead: 2 for 1I, then false for 1R, which has
  // its own time, and true for 5R.
  expect(positionsData.currentPositions.map(({ withPart, time }) => withPart ?? time)).toEqual([2, false, true])
})

test('a stone chip costs in Austria what it does when it is entered in the details, which begin with the highest wage', async () => {
  Object.assign(vehicleDependentData, { dataCountry: 'A', workLevelsList: [1, 2, 3] })
  const windscreen: SelectablePart = { dvnLeft: 44910, desc: 'Windscreen', rcsLeft: ['E', '/'] }
  selectablePartsData.addParts([windscreen])
  open({ parts: [windscreen], code: '/' })
  ctrlClick(box(44910))
  // Typed with a decimal comma, stored as the number 0.6. The expected level 3 is the highest in
  // `workLevelsList`.
  enter(input(44910), '0,6')
  await confirm()
  expect(positionsData.currentPositions).toEqual([
    expect.objectContaining({ repairCode: '/', time: 0.6, workLevel: 3 }),
  ])
})

test('errors are told together in the order of the table, and hold back saving, another code and the details', async () => {
  open()
  chooseCode('I')
  // Ticked against the order of the table, as the errors must come in the table's order and not in
  // that of the clicks. Number 2 stays empty, 1 gets a text and 5 a negative number, so three
  // kinds of wrong input are covered.
  for (const dvn of [5, 2, 1]) box(dvn).click()
  enter(input(1), 'x')
  enter(input(5), '-1')
  // Three ways out of the table. Each must show the same three errors and change nothing, so the
  // next one starts from the same state.
  for (const leave of [
    () => find('#btnQuickSelOK').click(),
    () => chooseCode('E'),
    () => find('.zidAdQuickSelLabel').click(),
  ]) {
    leave()
    expect(takeErrors().map((text) => text!.split(':')[0])).toEqual([
      'Door left - Time',
      'Door right - Time',
      '<b>Bumper - Time',
    ])
  }
  expect([find('#zidAdQuickSelRc').value, input(1).value, stored()]).toEqual(['I', 'x', []])
  // Without their ticks 2 and 5 are no longer checked, and correcting 1 is enough for saving.
  box(2).click()
  box(5).click()
  enter(input(1), '2')
  await confirm()
  expect(positionsData.currentPositions).toMatchObject([
    { processNumber: 1, repairCode: 'I', time: 2, manualWorkTime: 1 },
  ])
})

test.each([
  ['N', '12', { price: 12 }],
  ['C', '3', { countSpotRepair: 3 }],
  ['L', '2', { lacquerLevel: 2 }],
])('code %s needs its value, also where the dialog would close by itself', async (code, text, position) => {
  open({ parts: [hood], code })
  // The single tick would save and close at once. With the value missing it brings the error
  // instead, without a click on OK.
  box(6).click()
  expect(takeErrors()).toHaveLength(1)
  expect(find('.zidAdValidationErrorDlg')).toBeUndefined()
  // The paint level is left out of the check for negative numbers.
  if (code !== 'L') {
    enter(input(6), '-1')
    find('#btnQuickSelOK').click()
    expect(takeErrors()).toEqual([expect.stringContaining('must not be negative')])
  }
  enter(input(6), text)
  await confirm()
  expect(positionsData.currentPositions).toMatchObject([position])
})

test('the paint of a repaired part starts with the level for its repair, which is stored', async () => {
  open({ parts: [hood], stored: [graphical(6, 'I')], code: 'L' })
  expect(input(6).value).not.toBe('')
  // Read from the input and not written down as a number, so the test holds for whatever level the
  // rules propose. It must be kept before the tick, which may close the dialog.
  const proposed = Number(input(6).value)
  box(6).click()
  await confirm()
  expect(positionsData.getPositionByDvnAndRc(6, 'L')).toMatchObject({ lacquerLevel: proposed })
})

test('paint that comes by itself is seen and can be taken out, before and after the work is sent', async () => {
  configurationData.lacquerAutomatics = true
  // With the automatics on, the tick for E brings paint of this level 4 along, marked with its
  // parent code E.
  selectablePartsData.partsByDvn[6]!.lacquerE = 4
  open({ parts: [hood] })
  box(6).click()
  await closed()
  expect(positionsData.getPositionByDvnAndRc(6, 'L')).toMatchObject({ lacquerLevel: 4, parentRepairCode: 'E' })

  const entry = { ...hood, dvn: 6 }
  // Called directly, because `open` would load an empty list and so wipe out the positions that
  // the first part has saved.
  dialog.showQuickSelection(10, [entry], 'part', { rc: 'L' })
  box(6).click()
  await confirm()
  // The paint that was taken out stays on record as removed as long as its E is there. Removing
  // the E in the third round clears both.
  expect(positionsData.currentPositions).toMatchObject([
    { type: inputTypes.GRAPHICAL, repairCode: 'E' },
    { type: inputTypes.REMOVED, repairCode: 'L', parentRepairCode: 'E' },
  ])
  dialog.showQuickSelection(10, [entry], 'part', {})
  box(6).click()
  await closed()
  expect(positionsData.currentPositions).toEqual([])
})

test('a stored value is edited in its own position, also when a save has numbered all anew', async () => {
  const repair = graphical(6, 'I', { lnr: 7, time: 1, manualWorkTime: 1 })
  const flat = graphical(5, 'I', { lnr: 8, manualWorkTime: 2, workFlatRate: 80 })
  open({ parts: [hood, bumper], stored: [flat, repair], code: 'I' })
  // The repair with a flat rate shows its amount as text and offers no input, so its time must
  // still be missing at the end.
  expect(texts('td.zidAdQuickSelValue > span')).toEqual([expect.stringMatching(/^⚒ 80.00/)])
  enter(input(6), '3')
  // The same two positions in reverse order, while the dialog is open. A value written by the old
  // place in the list would land in the flat-rate position; expected is the 3 at part 6.
  loadPositions(repair, flat)
  await confirm()
  expect([6, 5].map((dvn) => positionsData.getPositionByDvnAndRc(dvn, 'I')!.time ?? null)).toEqual([3, null])
})

test('while costs are compared nothing can be saved twice, and a warning stops no save', async () => {
  // Held back, so that the test can act while the comparison is under way.
  const answer = Promise.withResolvers()
  calls = answerDispatcher({ costCompareMulti: answer.promise, rpBuildListOfEntriesToJson: '' })
  selectablePartsData.partsByDvn[5]!.noDefPrice = true
  const ended = open({ type: 'multi' })
  box(5).click()
  chooseCode('I')
  box(1).click()
  enter(input(1), '2')
  // The second call and the click on the close button come during the first save. Both must do
  // nothing, which the single `costCompareMulti` and the single end callback prove further down.
  dialog.saveAndClose()
  dialog.saveAndClose()
  find('.zidAdDialogClose').click()
  expect([dialog.isSaving, stored()]).toEqual([true, []])
  // The failed comparison must not hold up the save: both works are stored, though they were
  // ticked under different codes.
  answer.reject(new Error('No connection'))
  await closed()
  expect(stored()).toEqual(['1I', '5E'])
  expect(find('.zidAdMsgDlg').textContent).toContain('5')
  expect(calls.map(({ action }) => action)).toEqual(['costCompareMulti', 'rpBuildListOfEntriesToJson'])
  expect(ended).toHaveBeenCalledOnce()
})

test.each([
  [0, []],
  [1, [5, 6, 7]],
  [2, [5, 7]],
  [3, [5]],
])('select-all asks when it could mean several things: answer %i ticks %j', async (answer, dvns) => {
  const parts = [bumper, hood, { ...roof, rcsLeft: codes }]
  // Number 5 has the work already, 6 has another one and 7 is free, so there is more than one
  // sensible meaning of "all".
  open({ type: 'multi', parts, stored: [graphical(5, 'E'), graphical(6, 'I')] })
  expect([find('#zidAdQuickSelAllSingle').ariaPressed, find('#zidAdQuickSelAllLeft').checkVisibility()]).toEqual([
    'mixed',
    false,
  ])
  // Not awaited yet, since the promise settles only after the question has been answered below.
  const done = dialog.selectAll('Single')
  // The close button comes after the question's own buttons. The highest index thus means leaving
  // without an answer, and the ticks stay as they were.
  const answers = [
    ...document.querySelectorAll<HTMLElement>('.zidAdQuickSelQuestion > button'),
    find('.zidAdDialogClose'),
  ]
  answers[answer]!.click()
  await done
  expect(ticked()).toEqual(dvns)
})

test.each([
  ['Door left@Door right', 'Door', [1]],
  ['Tank flap@Charging flap', 'Tank flap / Charging flap', []],
])('"%s" is shown as "%s", and all left parts are %j', (desc, name, dvns) => {
  // What both names share is shown once, "Door". Names that differ are joined by a slash, and as
  // neither says "left", the wish for the left parts ticks nothing.
  open({ type: 'multi', parts: [{ ...door, desc }], sides: { left: true } })
  expect([texts('.zidAdQuickSelLabel'), ticked()]).toEqual([[name], dvns])
})

test('the sides of the selection are ticked at once, but not over a hail damage without asking', async () => {
  open({ type: 'multi', sides: { right: true, single: true }, stored: [hail(5, 'I')] })
  // The hail damage on 5 raises the question. Number 2 is ticked without waiting for the answer,
  // and 5 is not.
  await vi.waitFor(() => expect(texts('.zidAdQuickSelQuestion > button')).toHaveLength(2))
  expect([ticked(), find('#zidAdQuickSelAllRight').ariaPressed]).toEqual([[2], 'true'])
})

test('the sides of the selection take no tick from parts that have the work already', async () => {
  open({ type: 'multi', parts: [bumper, hood], sides: { single: true }, stored: [graphical(5, 'E')] })
  // Number 5 comes with a tick from its stored work. Selecting must add 6 and not switch 5 off.
  await vi.waitFor(() => expect(ticked()).toEqual([5, 6]))
  dialog.closeDialog(false)
  open({ type: 'multi', parts: [bumper], sides: { single: true }, stored: [graphical(5, 'E')] })
  await confirm()
  expect(stored()).toEqual(['5E'])
})

test('select-all asks before it takes the place of goodwill', async () => {
  const goodwill = graphical(6, 'I', { type: inputTypes.OPEL_GOODWILL, processName: 'Rust' })
  open({ type: 'multi', parts: [bumper, hood], sides: { single: true }, stored: [goodwill, graphical(6, 'L')] })
  await vi.waitFor(() => expect(texts('.zidAdQuickSelQuestion > button')).toHaveLength(2))
  // The first answer leaves the goodwill alone: 5 gets its tick, and both positions of 6 stay in
  // the store.
  find('.zidAdQuickSelQuestion > button').click()
  await vi.waitFor(() => expect(ticked()).toEqual([5]))
  await confirm()
  expect(stored()).toEqual(['5E', '6I', '6L'])
})

test.each([
  [0, ['6E']],
  [2, ['6E', '6L']],
])('replacing a repair with paint of level %i leaves %j', async (lacquerLevel, left) => {
  // Paint of level 0 goes together with the repair that is replaced, and paint of level 2 stays.
  open({ parts: [hood], stored: [graphical(6, 'I'), graphical(6, 'L', { lacquerLevel })] })
  box(6).click()
  await closed()
  expect(stored()).toEqual(left)
})

test.each([
  ['D', true, ['6I', '6L']],
  ['CH', false, ['6I']],
])('in country %s the paint of a hail repair is locked: %s', async (dataCountry, isLocked, left) => {
  vehicleDependentData.dataCountry = dataCountry
  open({ type: 'multi', parts: [hood], code: 'L', stored: [hail(6, 'I'), hail(6, 'L')] })
  expect([ticked(), box(6).disabled]).toEqual([[6], isLocked])
  // A disabled button fires no click, so in the first country both positions remain. In the second
  // the tick goes and takes 6L with it.
  box(6).click()
  await confirm()
  expect(stored()).toEqual(left)
})

test('a position of another kind is not deleted by a tick', () => {
  // Number 5 has the same code, but its position is of another input type. Its box is locked,
  // while the door stays free.
  open({ stored: [graphical(5, 'E', { type: inputTypes.ADDITIONAL })] })
  expect([box(5).disabled, box(1).disabled]).toEqual([true, false])
})

test('under the hail mark a box leads to the hail input, and takes nothing away', async () => {
  open({ stored: [hail(1, 'I'), graphical(2, 'E')] })
  find('.zidAdTooltipRcHail').click()
  // Here the box opens the hail input for 2. Its tick for E must survive, so the store is compared
  // at the end. `selectedIndex` counts entries and not boxes, hence 0 for the right door.
  box(2).click()
  await vi.waitFor(() =>
    expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalledWith(
      null,
      10,
      expect.anything(),
      expect.objectContaining({ selectedIndex: 0, dvn: 2, repairCode: 'hail' }),
    ),
  )
  expect(stored()).toEqual(['1I', '2E'])
})

test('the hail drawing offers hail for metal, and a repair by damage for plastic', async () => {
  open({ type: 'hail', stored: [hail(2, 'I')] })
  const buttons = [...document.querySelectorAll<HTMLElement>('.zidAdQuickSelHail')]
  expect(buttons.map(({ ariaLabel, ariaPressed }) => [ariaLabel, ariaPressed])).toEqual([
    ['Hail damage: Door left', 'false'],
    ['Hail damage: Door right', 'true'],
    ['Repair by type of damage: <b>Bumper', 'false'],
  ])
  // The third button belongs to the second entry, because the door has two buttons of its own.
  // That is why index 1 goes with number 5.
  buttons[2]!.click()
  await vi.waitFor(() =>
    expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalledWith(
      'hail',
      10,
      expect.anything(),
      expect.objectContaining({ selectedIndex: 1, dvn: 5, repairCode: 'hail' }),
    ),
  )
})

test('the extended selection of the row menu finds the ticks, and what it adds or removes shows in the table', async () => {
  open({ type: 'multi', parts: [bumper, hood, door] })
  for (const dvn of [5, 6, 1]) box(dvn).click()
  find('.zidAdQuickSelOptions').click()
  find('#zidAdContextMenuItem_0_0').click()
  await vi.waitFor(() => expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalled())
  // The ticks were stored before the other selection opened; it could not find them otherwise.
  expect(stored()).toEqual(['1E', '5E', '6E'])
  // Plays what the user does in the other selection: 5 gets paint and 6 is removed. `onClose` then
  // makes the table read the positions again, which gives the marks "EL", none and "E" in the
  // order of the parts.
  loadPositions(graphical(5, 'E'), graphical(5, 'L'), graphical(1, 'E'))
  coordinator.showExtendedPartSelectionWithEntries!.mock.lastCall![3].onClose()
  expect([ticked(), texts('.zidAdQuickSelMarks')]).toEqual([
    [1, 5],
    ['EL', '', 'E'],
  ])
  // Unticking must still work on the positions read anew: 1E goes, and the paint from the other
  // selection stays.
  box(1).click()
  await confirm()
  expect(stored()).toEqual(['5E', '5L'])
})

test('the row menu leads to the price of its own part', async () => {
  open({ parts: [bumper, hood] })
  // The first button on purpose: `find` would take the last one, that of the hood, and the
  // expected number is 5.
  document.querySelector<HTMLElement>('.zidAdQuickSelOptions')!.click()
  find('#zidAdContextMenuItem_0_1').click()
  await vi.waitFor(() => expect(coordinator.showPartInformation).toHaveBeenCalledExactlyOnceWith(5))
})

test('leaving asks only before an entry is lost: not after another code was shown, nor once all is saved', async () => {
  const leave = () => find('#btnQuickSelCancel').click()
  open()
  // Another code alone is no entry, so leaving closes without a question.
  chooseCode('I')
  leave()
  expect(dialog.$dialog).toBeNull()
  open({ type: 'multi', code: 'I' })
  box(5).click()
  enter(input(5), '2')
  leave()
  // Cancelling the question keeps the dialog with its entry. Opening the extended selection then
  // saves that entry, and the second leaving needs no question.
  find('#btnDelConfCancel').click()
  expect(dialog.$dialog).not.toBeNull()
  find('.zidAdQuickSelOptions').click()
  find('#zidAdContextMenuItem_0_0').click()
  await vi.waitFor(() => expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalled())
  leave()
  expect([dialog.$dialog, stored()]).toEqual([null, ['5I']])
})

test('a read-only calculation stays as it is, whatever was preselected', async () => {
  configurationData.readOnly = true
  // All three sides are asked for, yet the stored 5 remains the only tick. Boxes and inputs are
  // locked and the buttons for selecting all are missing, while OK still closes.
  open({
    type: 'multi',
    code: 'L',
    sides: { left: true, right: true, single: true },
    stored: [graphical(5, 'L', { lacquerLevel: 1 })],
  })
  expect([box(1).disabled, input(5).disabled, find('.zidAdQuickSelAll'), ticked()]).toEqual([
    true,
    true,
    undefined,
    [5],
  ])
  await confirm()
  expect(stored()).toEqual(['5L'])
})

test('an Italian replacement comes and goes with its removal and its paint', async () => {
  Object.assign(configurationData, { productVariant: 'solvenra' })
  // The three times belong to the three positions that one tick creates: "ES1" is code E with
  // level S and time 1, followed by A with 2 and L with 3.
  Object.assign(selectablePartsData.partsByDvn[5]!, { etCodeItalia: 4, timesItaliaReplace: [1, 2, 3] })
  open({ stored: [] })
  box(5).click()
  await closed()
  const positions = positionsData.currentPositions
  expect(
    positions.map(({ repairCode, italiaWorkLevel, italiaTime }) => `${repairCode}${italiaWorkLevel}${italiaTime}`),
  ).toEqual(['ES1', 'AS2', 'LS3'])
  open({ stored: [...positions] })
  // One click on the ticked box takes away the whole group and not just the E.
  box(5).click()
  await closed()
  expect(stored()).toEqual([])
})

test('the parts information switches a single part without a dialog', () => {
  Object.assign(configurationData, { productVariant: 'revudade' })
  // The switch is made while opening: no dialog is left, 6E is stored, and the caller has been
  // told once.
  const ended = open({ parts: [hood] })
  expect([dialog.$dialog, stored(), ended.mock.calls.length]).toEqual([null, ['6E'], 1])
})

test.each([
  ['E', 1],
  ['R', 0],
])('a new tyre with code %s leads to the tyre selection %i times', async (code, times) => {
  tiresData.tireDvnsWithNoData = { 5: true }
  zavInstance.showTireDialog = vi.fn()
  open({ code })
  box(5).click()
  await closed()
  expect(zavInstance.showTireDialog).toHaveBeenCalledTimes(times)
  // Set by plain assignment, which `vi.restoreAllMocks` does not take back, so it is removed by
  // hand.
  delete zavInstance.showTireDialog
})

test('the portal waits for good input, and the table is filled anew from what was saved', async () => {
  configurationData.showZavodiDudezDialog = true
  // Stays open until the test has exchanged the positions, so the waiting box can be seen.
  const saved = Promise.withResolvers<void>()
  calculation.invokeSaveAndRecalculate!.mockReturnValue(saved.promise)
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  open({ type: 'multi', code: 'N', sides: { left: true } })
  const portal = find('#btnQuickSelZavodiDudez')
  // The server's text "12.0" has to appear as 12 at the end of the title.
  await vi.waitFor(() => expect(portal.dataset.title).toMatch(/: 12$/))
  portal.click()
  // The left door is ticked but its price is missing. One error is told, and no window opens.
  expect([takeErrors().length, opened.mock.calls.length]).toEqual([1, 0])
  enter(input(1), '5')
  portal.click()
  await vi.waitFor(() => expect(find('#zidAdDlgWaiting')).toBeDefined())
  // Stands for what the save brings back. The tick expected below must come from these positions.
  loadPositions(graphical(1, 'N', { price: 5 }))
  saved.resolve()
  await vi.waitFor(() => expect(ticked()).toEqual([1]))
  await confirm()
  expect([stored(), coordinator.positionsModified!.mock.calls.length]).toEqual([['1N'], 1])
  // A flag on the global object outlives the test and would reach the next one.
  zavInstance.zavodiDudezClickedExtendedSelection = false
})

// The columns are the mode, the boxes switched, the arguments of each call to the caller, and the
// number of requests. In mode `img` the dialog saves by itself and calls back without arguments.
// In `imgMgmt` it sends nothing and hands over the added and the removed numbers, here 2 and 1, or
// makes no call when nothing was switched.
test.each([
  ['img', [], [[]], 0],
  ['img', [1, 2], [[]], 1],
  ['imgMgmt', [], [], 0],
  ['imgMgmt', [1, 2], [[[2], [1]]], 0],
] as const)('mode %s with %j switched tells its caller %j and sends %i assignments', async (type, dvns, told, sent) => {
  // Image 9 begins with part 1, so switching both boxes swaps 1 for 2.
  zodImageData.dvnsById = { 9: [1] }
  Object.assign(configurationData, { useRepairManuals: true, showZavodiDudezDialog: true })
  const ended = open({ type, code: 9, parts: [{ ...door, rcsLeft: ['img'], rcsRight: ['img'] }] })
  expect([ticked(), find('#btnQuickSelZavodiDudez, #btnQuickSelRepairManuals')]).toEqual([[1], undefined])
  for (const dvn of dvns) box(dvn).click()
  await confirm()
  expect(ended.mock.calls).toEqual(told)
  expect(calls).toMatchObject(sent ? [{ id: 9, assignedDvns: [2], unassignedDvns: [1] }] : [])
  expect(coordinator.imagesUpdated).toHaveBeenCalledTimes(sent)
  expect(zodImageData.dvnsById[9]).toEqual(sent ? [2] : [1])
})

test('the ticks of an image outlast a failed save', async () => {
  zodImageData.dvnsById = { 9: [1] }
  calls = answerDispatcher({ updateImageAssignments: { error: 'Busy' } })
  const ended = open({ type: 'img', code: 9, parts: [{ ...door, rcsLeft: ['img'], rcsRight: ['img'] }] })
  box(2).click()
  find('#btnQuickSelOK').click()
  // After the error `isSaving` must be false again, or the next click on OK would be ignored. The
  // caller has not been told yet.
  await vi.waitFor(() => expect([calls.length, dialog.isSaving]).toEqual([1, false]))
  expect([ticked(), ended.mock.calls]).toEqual([[1, 2], []])
  // A new dispatcher brings a new list of calls, so the length 1 below counts the second attempt
  // alone.
  calls = answerDispatcher({ updateImageAssignments: { zodImageData: { dvnsById: { 9: [1, 2] } }, imageData: {} } })
  await confirm()
  expect([calls.length, ended.mock.calls]).toEqual([1, [[]]])
})
