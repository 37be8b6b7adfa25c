import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { page } from 'vitest/browser'
import '../../../styles/theme.css'
import '../css/fields.css'
import { listenForActions } from '../../global/actions.ts'
import { provide, type ModuleId } from '../../modules.ts'
import { positionsController } from '../controller/positionsController.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { agreeToLoss, errors, openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, standIn } from '../testing/positions.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { levelConversion } from '../model/commonFieldData/paintScalesFormula.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { processCommentData } from '../model/processCommentData.ts'
import type { GraphicEntry, RepairPosition, SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { tiresData } from '../model/tiresData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import type { SelectableDetailPanel } from '../presenter/positionDetails/detailPanel.ts'
import { hailPosDetails } from '../presenter/positionDetails/hailPosDetails.ts'
import { extendedSelectionDialog as dialog } from './extendedSelectionDialog.ts'

const codes = ['E', 'I', 'L', 'A']
/**
 * A part with two sides: number 1 is left and number 2 is right, and the `@` in the description
 * separates their names. The dialog shows them as "Door left / Door right", which many title
 * checks below rely on.
 */
const door: SelectablePart = {
  dvnLeft: 1,
  dvnRight: 2,
  desc: 'Door left@Door right',
  descId: 7,
  rcsLeft: codes,
  rcsRight: codes,
  constGrps: [10],
  constGrp: 10,
  lacquerE: 5,
  partNoLeft: 'L1',
  partNoRight: 'R1',
}
/**
 * It has no `dvnRight`, so the dialog has just one column for it. Its paint type also makes it the
 * counterpart of the metal door: hail is not offered for it.
 */
const bumper: SelectablePart = { dvnLeft: 5, desc: 'Bumper', descId: 8, rcsLeft: codes, lacquerPartType: 'E' }

/**
 * An entry carries numbers, description and codes but drops the paint levels, part numbers and
 * construction groups. Those reach the dialog through `selectablePartsData`, so a test that varies
 * `lacquerE` has to change the store, not just the part it opens.
 */
const entryOf = ({ dvnLeft, dvnRight, desc, descId, rcsLeft, rcsRight }: SelectablePart): GraphicEntry => ({
  dvn: dvnLeft,
  dvn2: dvnRight,
  desc,
  descId,
  rcsLeft,
  rcsRight,
})

const standInCoordinator = () =>
  standIn(
    'zod.controller.mainEventController',
    ...(['positionsModified', 'constructionGroupSelected', 'activityRelatedDataModified'] as const),
  )
const standInCalculation = () =>
  standIn(
    'zod.controller.calculationController',
    ...(['checkPendingSave', 'cancelWaitForPendingSave', 'invokeSaveAndRecalculate'] as const),
  )
/**
 * These are filled anew before a test, so counts such as "called once" refer to that test alone.
 */
let coordinator: ReturnType<typeof standInCoordinator>
let calculation: ReturnType<typeof standInCalculation>
let calls: Record<string, unknown>[]

beforeEach(async () => {
  await page.viewport(1180, 820)
  await openPageForDialogs()
  listenForActions()
  coordinator = standInCoordinator()
  calculation = standInCalculation()
  // Going on at once makes opening synchronous: most tests can look at the buttons right after
  // `open()`. The test about a pending save replaces this with one that holds the continuation
  // back.
  calculation.checkPendingSave.mockImplementation((_: number[], go: () => void) => go())
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  Object.assign(configurationData, { showZavodiDudezDialog: false, lacquerExtWorkNumber: '' })
  // Collects the requests that were sent, so that a test can also prove that none were.
  calls = answerDispatcher({ rpBuildListOfEntriesToJson: '', getWorkInformation: { workState: 'noTime' } })
  selectablePartsData.partsByDvn = {}
  // The store gets clones because tests edit its parts in place, for example the `rcsLeft` of
  // number 5. Without the copy such an edit would leak into `door` and `bumper` for the tests that
  // follow.
  selectablePartsData.addParts(structuredClone([door, bumper]))
})
afterEach(() => {
  Object.assign(layoutData, { isMobile: false, currentSide: null, namedSide: null })
  for (const frame of document.querySelectorAll<HTMLElement>('dialog')) frame.remove()
  // The callback is dropped before closing, so that `closeDialog` finds nothing to report to from
  // the finished test.
  Object.assign(dialog, { endCallback: null })
  dialog.closeDialog()
  vi.restoreAllMocks()
})

/**
 * What a test varies when it opens the dialog. Left out, `parts` is the door, `stored` is empty
 * and `group` is 10; a `group` of null is passed on as null, since defaults replace undefined
 * only.
 */
interface Opening {
  parts?: SelectablePart[]
  stored?: RepairPosition[]
  type?: 'hail'
  group?: number | null
  dvn?: number
  code?: string
}

/**
 * Loads the stored positions and opens the dialog on top of them, returning the mock that hears of
 * its closing. Loading happens even with an empty list, so a test that wants to go on from what OK
 * stored must pass those positions in again or call `showExtendedSelection` directly.
 */
function open({ parts = [door], stored = [], type, group = 10, dvn, code }: Opening = {}): Mock {
  loadPositions(...stored)
  const closed = vi.fn()
  dialog.showExtendedSelection(type, group, parts.map(entryOf), {
    dvn,
    repairCode: code,
    onClose: closed,
  })
  return closed
}

/**
 * Takes the last match, so that with the same id in the page more than once the element added
 * later in the document wins. The `!` only quiets the type checker: a missing element comes back
 * as undefined, and some tests expect exactly that.
 */
const find = <E extends HTMLElement = HTMLInputElement>(id: string): E =>
  [...document.querySelectorAll<E>(`#${CSS.escape(id)}`)].at(-1)!
/**
 * A click toggles, so ticking the same code twice takes it back. Merely looking at the fields of a
 * code is `showTab`, which leaves the selection alone.
 */
const tick = (dvn: number, code: string) => dialog.getRcBtnElem(dvn, code)!.click()
const showTab = (dvn: number, code: string) => dialog.getTabElem(dvn, code)!.click()
/**
 * Gives "0", "1" or "+" from the button, with " locked" appended when it is disabled. `ticked`
 * below tests for a leading "1", so locked work counts as ticked while "+" does not. It asks for
 * eight codes, and a missing button would throw here.
 */
const stateOf = (dvn: number, code: string) => {
  const { dataset, disabled } = dialog.getRcBtnElem(dvn, code)!
  return `${dataset.checked}${disabled ? ' locked' : ''}`
}
/** The codes that are ticked, of the left and of the right part. */
const ticked = (dvn = 1) =>
  ['E', 'I', '/', 'R', 'L', 'M', 'C', 'A'].filter((code) => stateOf(dvn, code).startsWith('1')).join('')
const title = () => dialog.$dialog!.querySelector('.zidAdExtSelMainTitle')?.textContent
/**
 * Closes the first message box in the document. With several open, it has to be called once per
 * box.
 */
const closeErrors = () =>
  document.querySelector('.zidAdValidationErrorDlg')!.closest('dialog')!.querySelector<HTMLElement>('.btn_ok')!.click()
/**
 * Setting `value` from a script fires no event, so the change event is sent by hand; it bubbles to
 * reach listeners on enclosing elements.
 */
function enter(name: string, text: string | number): void {
  find(`extSel${name}`).value = String(text)
  find(`extSel${name}`).dispatchEvent(new Event('change', { bubbles: true }))
}
/**
 * Joins part number and code and sorts them as text, so a repair and paint of part 1 read "1I 1L"
 * whatever order they were stored in. The type is left out, which means a position marked as
 * removed would be listed like an ordinary one.
 */
const storedCodes = () =>
  positionsData.currentPositions
    .map(({ processNumber, repairCode }) => `${processNumber}${repairCode}`)
    .toSorted()
    .join(' ')

test('a repair takes the place of a replacement, and OK stores what is selected', () => {
  const closed = open()
  // Kept in a variable because the dialog lets go of its element on closing, and the last check
  // needs the frame to see that it left the page.
  const frame = dialog.$dialog!.closest('dialog')!
  expect(frame.querySelector('h2')!.textContent).toBe('Door left/Door right')
  expect([frame.offsetWidth, frame.offsetHeight]).toEqual([722, 650])
  expect(find('zidAdExtSelRcsLeft').innerText).toMatch(/^left/)
  expect(find('zidAdExtSelRcsRight').innerText).toMatch(/^right/)

  tick(1, 'E')
  expect([title(), ticked()]).toEqual(['Door left / Door right - Replace', 'E'])
  tick(1, 'I')
  expect([title(), ticked()]).toEqual(['Door left / Door right - Repair', 'I'])
  // A repair without working time is refused: the message appears, nothing is stored and the
  // dialog stays open for the correction below.
  find('btnExtSelOK').click()
  expect(errors()).toEqual(['Working time: Please enter a value.'])
  expect(storedCodes()).toBe('')
  closeErrors()

  enter('workTimeHours', 2)
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('1I')
  expect(coordinator.positionsModified.mock.calls).toEqual([[false]])
  expect(closed).toHaveBeenCalledOnce()
  expect(frame.isConnected).toBe(false)

  const [stored] = positionsData.currentPositions
  expect(stored).toMatchObject({ time: 2, constructionGroupKey: 10, zodInfo: 'L|EILA|2|EILA|' })
  // Feeding the stored position back in proves the round trip: the time 2 comes back in the field
  // as "2,00".
  open({ stored: [stored!] })
  expect([title(), ticked(), find('extSelworkTimeHours').value]).toEqual([
    'Door left / Door right - Repair',
    'I',
    '2,00',
  ])
})

test('previous damage of a new part is also that of paint that was ticked; a repair instead asks for it again', () => {
  open()
  tick(1, 'E')
  tick(1, 'L')
  showTab(1, 'E')
  // Entered on the tab of the replacement, yet the paint tab shows it too. Both stored positions
  // then hold the boolean true, although the field's value is "1".
  enter('preDamage', 1)
  showTab(1, 'L')
  expect(find('extSelpreDamage').value).toBe('1')
  enter('lacquerLevel', 4)
  find('btnExtSelOK').click()
  expect(positionsData.currentPositions.map(({ preDamage }) => preDamage)).toEqual([true, true])

  // Called directly instead of through `open`, which would load an empty list and lose the two
  // positions just stored.
  dialog.showExtendedSelection(undefined, 10, [entryOf(door)], { dvn: 1, repairCode: 'E' })
  const hint = () => dialog.$dialog!.innerText.includes('entered for the former work only')
  expect(hint()).toBe(false)
  // The previous damage was entered for the replacement, so changing to a repair brings the hint.
  // Answering with "remove only" settles it, and the paint tab does not ask again.
  tick(1, 'I')
  expect(hint()).toBe(true)
  find('extSelpreDamageRemoveOnly').click()
  expect(hint()).toBe(false)
  showTab(1, 'L')
  expect(hint()).toBe(false)
})

test('cancelling keeps everything as it was, also what a tab only showed', () => {
  const closed = open({ stored: [graphical(1, 'E', { price: 100 })] })
  // The new price reaches the working copy only; after cancelling, the stored position must still
  // cost 100.
  enter('price', 5)
  showTab(1, 'L')
  expect(stateOf(1, 'L')).toBe('0')
  tick(1, 'A')
  find('btnExtSelCancel').click()
  // Declining the question about losing the changes keeps the dialog as it was: A is still ticked
  // and the closing callback has not run. The second Cancel is then agreed to.
  find('btnDelConfCancel').click()
  expect([stateOf(1, 'A'), closed.mock.calls]).toEqual(['1', []])
  find('btnExtSelCancel').click()
  agreeToLoss()
  expect([storedCodes(), positionsData.currentPositions[0]!.price]).toEqual(['1E', 100])
  expect(coordinator.positionsModified).not.toHaveBeenCalled()
  expect(closed).toHaveBeenCalledOnce()
})

test('invalid input keeps the user where it is, unless it is about to go', () => {
  open()
  tick(1, 'I')
  // Three ways to leave a repair that lacks its time: ticking work on the other side, ticking
  // paint, and just opening the paint tab. Each must give one message and leave title and ticks
  // untouched.
  for (const leave of [() => tick(2, 'E'), () => tick(1, 'L'), () => showTab(1, 'L')]) {
    leave()
    expect(errors()).toHaveLength(1)
    closeErrors()
    expect([title(), ticked(1), ticked(2)]).toEqual(['Door left / Door right - Repair', 'I', ''])
  }
  // A replacement drops the repair altogether, so its missing time no longer matters and no
  // message appears.
  tick(1, 'E')
  expect([errors(), ticked()]).toEqual([[], 'E'])
})

test('the checkbox of the title and the tabs tell each other what is selected', () => {
  open({ stored: [graphical(1, 'E')] })
  // Opening a tab does not select its work: E stays ticked until the checkbox in the title is
  // used, and that one then swaps E for I.
  showTab(1, 'I')
  expect(ticked()).toBe('E')
  find('extSelselected').click()
  expect([ticked(), dialog.detailPanel!.isSelected()]).toEqual(['I', true])
  tick(1, 'I')
  expect([ticked(), find('extSelselected').checked]).toEqual(['', false])
})

// The last column is the level of a stored L, undefined where no L is stored. Paint joins a
// replacement only with the automatics on, and M that is there already keeps L from being added.
// The door's `lacquerE` is 5 but the level expected in the first row is 4, so don't read the one
// as the other.
test.each([
  [true, [], 'EL', 4],
  [true, ['M'], 'EM', undefined],
  [false, [], 'E', undefined],
])(
  'paint comes with a replacement: automatics %s, already %o, then %s',
  (lacquerAutomatics, already, result, level) => {
    configurationData.lacquerAutomatics = lacquerAutomatics
    const stored = already.map((code) => graphical(1, code, { lacquerLevel: 1 }))
    const tickTitle = () => {
      showTab(1, 'E')
      find('extSelselected').click()
    }
    // Selecting through the button and through the checkbox in the title must lead to the same
    // result, so both run against a freshly opened dialog.
    for (const select of [() => tick(1, 'E'), tickTitle]) {
      open({ stored })
      select()
      expect([ticked(), title()]).toEqual([result, 'Door left / Door right - Replace'])
      find('btnExtSelOK').click()
      expect(positionsData.getPosition(1, 'L')?.lacquerLevel).toBe(level)
    }
  },
)

const paintStored = () => [storedCodes(), positionsData.getPosition(1, 'L')?.lacquerLevel]

test('paint that came by itself goes and changes with its work, also when both were stored, until somebody touches it', () => {
  // Two different values, 4 for a new part and 2 for a repair, so that the level alone shows which
  // work the paint currently follows.
  selectablePartsData.partsByDvn = { 1: { ...door, lacquerE: 4, lacquerI: 2 } }
  configurationData.lacquerAutomatics = true
  function confirm(change: () => void) {
    // Reopens with clones of what the previous step stored, so the calls below form one continuing
    // story rather than separate cases.
    open({ stored: structuredClone(positionsData.currentPositions) })
    change()
    find('btnExtSelOK').click()
    return paintStored()
  }
  expect(confirm(() => [tick(1, 'E'), showTab(1, 'L'), tick(1, 'E')])).toEqual(['', undefined])
  expect(confirm(() => tick(1, 'E'))).toEqual(['1E 1L', 4])
  expect(confirm(() => [tick(1, 'I'), enter('workTimeHours', 1)])).toEqual(['1I 1L', 2])
  expect(confirm(() => tick(1, 'I'))).toEqual(['', undefined])

  confirm(() => tick(1, 'E'))
  open({ stored: structuredClone(positionsData.currentPositions) })
  // With the paint's own fields open, giving up the replacement must also clear the checkbox in
  // the title, not just the button.
  showTab(1, 'L')
  tick(1, 'E')
  expect([ticked(), find('extSelselected').checked]).toEqual(['', false])

  // Entering a level makes the paint the user's own. Unticking E now leaves L behind with the 1
  // that was typed, where untouched paint would have gone.
  const byHand = () => [showTab(1, 'L'), enter('lacquerLevel', 1), tick(1, 'E')]
  expect(confirm(byHand)).toEqual(['1L', 1])
})

test.each(['L', 'M'])(
  'paint %s whose fields are open takes the level that suits it when its new part is given up',
  (code) => {
    const part = { ...door, lacquerE: 4, lacquerI: 2, rcsLeft: [...codes, 'M'] }
    selectablePartsData.partsByDvn = { 1: part }
    const stored = { E: graphical(1, 'E'), paint: graphical(1, code, { lacquerLevel: 4 }) }
    // Paint stored earlier is merely shown, while paint that is new gets ticked; in both cases its
    // fields are open when E is given up. The open fields must change to 1 as well, because OK
    // stores what they hold.
    for (const isStored of [true, false]) {
      open({ parts: [part], stored: isStored ? [stored.E, stored.paint] : [stored.E] })
      if (isStored) showTab(1, code)
      else tick(1, code)
      tick(1, 'E')
      expect([ticked(), find('extSellacquerLevel').value]).toEqual([code, '1'])
      find('btnExtSelOK').click()
      expect(positionsData.getPosition(1, code)).toMatchObject({ lacquerLevel: 1 })
    }
  },
)

test.each([
  ['a spot repair', () => [tick(1, 'C'), tick(1, 'E')], '1C 1E'],
  ['paint that is unticked', () => [tick(1, 'E'), tick(1, 'L')], '1E 1L-'],
])('no paint comes beside %s, nor from the calculation', (_, change, stored) => {
  configurationData.lacquerAutomatics = true
  open({})
  change()
  find('btnExtSelOK').click()
  const codes = positionsData.currentPositions.map(
    ({ type, processNumber, repairCode }) => `${processNumber}${repairCode}${type === inputTypes.REMOVED ? '-' : ''}`,
  )
  expect(codes.join(' ')).toBe(stored)
})

test('paint that was confirmed and is unticked before anything was sent does not come back from the calculation', () => {
  configurationData.lacquerAutomatics = true
  open({})
  tick(1, 'E')
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('1E 1L')
  // The positions that OK has just stored must stay, hence no `open` here. Unticking L now does
  // not simply delete it: a REMOVED position remains that names E as its parent.
  dialog.showExtendedSelection(null, 10, [entryOf(door)], {})
  tick(1, 'L')
  find('btnExtSelOK').click()
  expect(positionsData.currentPositions).toMatchObject([
    { type: inputTypes.GRAPHICAL, repairCode: 'E' },
    { type: inputTypes.REMOVED, repairCode: 'L', parentRepairCode: 'E' },
  ])
})

test('the empty paint of a plastic repair does not pass for the paint of a new part', () => {
  // The store and the opened part must agree: "/" is added to the codes, and `lacquerE` 4 is the
  // level expected once a new part brings real paint.
  const part = { ...bumper, rcsLeft: [...codes, '/'], lacquerE: 4 }
  selectablePartsData.partsByDvn = { 5: part }
  const tickTitle = () => {
    showTab(5, 'E')
    find('extSelselected').click()
  }
  for (const replace of [() => tick(5, 'E'), tickTitle]) {
    configurationData.lacquerAutomatics = false
    open({ parts: [part] })
    tick(5, '/')
    enter('workTimeHours', 1)
    // Repair by damage brings L with it, but without a level yet. Replacing the part must not keep
    // that empty paint: with the automatics off it disappears, with them on it gets level 4.
    expect(ticked(5)).toBe('/L')
    replace()
    expect(ticked(5)).toBe('E')

    // The dialog stays open with E ticked; ticking "/" goes back to the repair by damage, so the
    // second half starts from the same state as the first.
    configurationData.lacquerAutomatics = true
    tick(5, '/')
    enter('workTimeHours', 1)
    replace()
    find('btnExtSelOK').click()
    expect([storedCodes(), positionsData.getPosition(5, 'L')?.lacquerLevel]).toEqual(['5E 5L', 4])
  }
})

test('the paint of a repair by damage goes with it, also when both were stored, until somebody touches it', () => {
  const part = { ...bumper, rcsLeft: [...codes, '/'], lacquerE: 4 }
  selectablePartsData.partsByDvn = { 5: part }
  // Takes several changes and runs them in order between opening and OK, starting from what the
  // former call stored.
  const confirm = (...changes: (() => void)[]) => {
    open({ parts: [part], stored: structuredClone(positionsData.currentPositions) })
    for (const change of changes) change()
    find('btnExtSelOK').click()
    return [storedCodes(), positionsData.getPosition(5, 'L')?.lacquerLevel]
  }
  const repair = () => {
    tick(5, '/')
    enter('workTimeHours', 1)
    enter('lacquerLevel', 2)
  }
  const giveUp = () => tick(5, '/')
  // Traced step by step: the repair stores L with the level 2 entered; adding A leaves both alone;
  // giving up "/" takes L along although both were stored before; exchanging "/" for E gives the
  // paint level 4.
  expect(confirm(repair)).toEqual(['5/ 5L', 2])
  expect(confirm(() => tick(5, 'A'))).toEqual(['5/ 5A 5L', 2])
  expect(confirm(giveUp, () => tick(5, 'A'))).toEqual(['', undefined])
  expect(confirm(repair)).toEqual(['5/ 5L', 2])
  expect(confirm(() => tick(5, 'E'))).toEqual(['5E 5L', 4])
  expect(confirm(() => tick(5, 'E'))).toEqual(['', undefined])

  confirm(repair)
  expect(
    confirm(
      () => showTab(5, 'L'),
      () => enter('discount', 10),
      giveUp,
    ),
  ).toEqual(['5L', 1])
  confirm(() => tick(5, 'L'))
  confirm(repair)
  // The link also holds outside the dialog: removing the stored repair through the controller
  // takes its paint with it.
  positionsController.removePosition(positionsData.getPosition(5, '/')!.internalId)
  expect(storedCodes()).toBe('')
})

test('a part that the calculation can not paint can only be given up', () => {
  // With "h" as its only method the part can't be calculated here, while "eh" further down is
  // accepted. New work is locked, but A, which was stored before, stays clickable so that it can
  // be removed.
  const part = { ...door, lacquerMethods: 'h' }
  selectablePartsData.partsByDvn = { 1: part, 2: part }
  open({ stored: [graphical(2, 'A')] })
  expect([stateOf(1, 'E'), stateOf(2, 'A')]).toEqual(['0 locked', '1'])
  tick(2, 'A')
  dialog.noTabActive()
  expect(find('zidAdExtSelDetail').querySelector('.zidAdWarning')!.textContent).toMatch(/^This part has no paint data/)
  expect(dialog.isInvalidLacquerMethod({ ...entryOf(door), lacquerMethods: 'eh' })).toBe(false)
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('')
})

test('a calculation that may only be viewed stays as it is', () => {
  configurationData.readOnly = true
  open({ stored: [graphical(1, 'I')], dvn: 1, code: 'L' })
  expect([stateOf(1, 'I'), stateOf(1, 'L'), title()]).toEqual([
    '1 locked',
    '0 locked',
    'Door left / Door right - Paint',
  ])
  // OK just closes: nothing is stored, no request is sent and the dialog's element is gone.
  find('btnExtSelOK').click()
  expect([storedCodes(), dialog.$dialog, calls]).toEqual(['1I', null, []])
})

// The work asked for by the caller is ticked if the part is still free. It does not toggle work
// that is there already, does not push out a stored repair, and a number not among the opened
// parts has no effect.
test.each<[string, Opening, string, string]>([
  ['is selected', { dvn: 2, code: 'E' }, '', 'E'],
  ['stays selected', { dvn: 2, code: 'E', stored: [graphical(2, 'E')] }, '', 'E'],
  ['takes nothing away', { dvn: 2, code: 'E', stored: [graphical(2, 'I', { time: 1 })] }, '', 'I'],
  ['of another part is left alone', { dvn: 77, code: 'E' }, '', ''],
])('the work that the caller wants %s', (_, opening, left, right) => {
  open(opening)
  expect([ticked(1), ticked(2)]).toEqual([left, right])
})

test('with the new extensions a replacement stands beside a repair, and risk work is explained', () => {
  configurationData.newRiskExtension = true
  // The codes are changed both in the store and in the opened part, since the entry is built from
  // the latter.
  selectablePartsData.partsByDvn[5]!.rcsLeft = ['R']
  open({ parts: [{ ...bumper, rcsLeft: ['R'] }] })
  tick(5, 'R')
  expect(dialog.$dialog!.innerText).toContain('Risk work is not entered here.')
  // Clicking R only shows the explanation; no position may appear in the working copy, or OK could
  // store it.
  expect([stateOf(5, 'R'), stateOf(5, '/'), dialog.positions[5]!.R]).toEqual(['0', '0', undefined])
  open({ stored: [graphical(1, 'I', { time: 1 })] })
  tick(1, 'E')
  expect([stateOf(1, 'E'), stateOf(1, 'I')]).toEqual(['+', '1'])
})

/** A panel of a group, which only knows whether it is selected. */
function standInPanel(name: string, more: object = {}) {
  // The mock records its arguments, which lets a test check what the dialog hands to a panel. Each
  // instance keeps its own `selected` flag and submits no positions, so a test that needs stored
  // hail work must put it into the working copy itself.
  const getInstance = vi.fn<(element: HTMLElement, ...more: unknown[]) => SelectableDetailPanel>((element) => {
    element.textContent = name
    let selected = false
    return {
      isSelected: () => selected,
      setSelected: (value: boolean) => (selected = value),
      submitRcData: () => [],
      resize: () => {},
    }
  })
  provide(`zod.presenter.positionDetails.${name}` as ModuleId, { getInstance, ...more } as never)
  return getInstance
}

test('a hail repair takes the place of other repairs and brings one of two ways to paint', () => {
  const panel = standInPanel('hailPosDetails', { getHailMethods: () => ({}) })
  open({ stored: [graphical(1, 'E'), graphical(2, 'E')] })
  const toggleHail = () => find('vorAzUveGroup1_hail').click()
  toggleHail()
  // The first argument, the element to fill, is cut off; what remains is the part number, the hail
  // methods, the part data and the dialog itself.
  expect(panel.mock.lastCall!.slice(1)).toEqual([1, {}, dialog.partLeft, dialog.entries, 0, true, dialog])
  expect([dialog.detailPanel!.isSelected(), ticked()]).toEqual([true, 'L'])
  // Paint that hail brings can't be unticked, as its button is locked. It can only be exchanged:
  // ticking M frees L and locks M instead.
  expect([stateOf(1, 'L'), stateOf(1, 'M')]).toEqual(['1 locked', '0'])
  expect(dialog.getTabLabelElem(1, 'E')!.className).toContain('zidAdRcStateConflicting')
  tick(1, 'M')
  expect([stateOf(1, 'L'), stateOf(1, 'M')]).toEqual(['0', '1 locked'])
  enter('lacquerLevel', 2)
  // Giving up hail restores the replacement from before and drops the paint chosen for hail,
  // together with the level entered for it.
  toggleHail()
  expect([ticked(), stateOf(1, 'L')]).toEqual(['E', '0'])

  toggleHail()
  Object.assign(dialog.positions[1]!.hail!, {
    I: { type: inputTypes.HAIL_DAMAGE, processNumber: 1, repairCode: 'I', internalState: positionsData.STATE_NEW },
  })
  find('btnExtSelOK').click()
  expect(positionsData.getPosition(1, 'E')).toBeNull()
  expect(storedCodes()).toContain('1I')
  expect(storedCodes()).toContain('2E')
})

function replaceForHailIn(country: string) {
  vehicleDependentData.dataCountry = country
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  open()
  find('vorAzUveGroup1_hail').click()
  find('hailTab-replaceTab').click()
}

test('who replaces a part for hail in Austria, where that is without paint, can add it at once', () => {
  replaceForHailIn('A')
  expect(stateOf(1, 'L')).toBe('0')
  tick(1, 'L')
  enter('lacquerLevel', 1)
  find('btnExtSelOK').click()
  // The two positions differ in type: the replacement belongs to hail, whereas the paint added by
  // hand is an ordinary graphical one.
  expect(positionsData.currentPositions.map(({ repairCode, type }) => [repairCode, type])).toEqual([
    ['E', inputTypes.HAIL_DAMAGE],
    ['L', inputTypes.GRAPHICAL],
  ])
})

test('a part that is replaced for hail in Germany looks painted, as it is, also when it is opened again', () => {
  replaceForHailIn('D')
  const before = stateOf(1, 'L')
  find('btnExtSelOK').click()
  // After reopening, the locked tick has to be worked out again from the stored positions, so this
  // checks that it is not just a leftover of the clicks.
  open({ stored: [...positionsData.currentPositions] })
  expect([before, stateOf(1, 'L')]).toEqual(['1 locked', '1 locked'])
})

test.each<[before: string, ways: string[], left: string]>([
  ['E', ['press'], '1I'],
  ['I', ['press'], '1I'],
  ['', ['press'], '1I 1L'],
  ['E', ['press', 'L'], '1I 1L'],
  ['E', ['press', 'L', 'replace', 'press'], '1I 1L'],
  ['E', ['press', 'replace'], '1E 1L'],
  ['', ['replace', 'press'], '1I 1L'],
  ['E', ['press', 'replace', 'press'], '1I'],
  ['I', ['press', 'replace', 'press'], '1I'],
  ['E', ['press', 'hail'], '1E 1L'],
  ['E', ['press', 'E'], '1E 1L'],
])('in Switzerland painted work %s and then %j for hail leaves %s', (before, ways, left) => {
  vehicleDependentData.dataCountry = 'CH'
  configurationData.pressMethodsSwitzerland = { 11: 'VFFS' }
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  // The level fits the former work: 1 beside a replacement, 2 beside a repair or on its own.
  const paint = graphical(1, 'L', { lacquerLevel: before === 'E' ? 1 : 2 })
  open({ stored: before ? [graphical(1, before, { manualWorkTime: 1, time: 2 }), paint] : [paint] })
  find('vorAzUveGroup1_hail').click()
  // One letter is a click on that code, "hail" toggles the whole group, and a longer word picks a
  // tab inside the hail panel.
  for (const way of ways) {
    if (way === 'hail') find('vorAzUveGroup1_hail').click()
    else if (way.length === 1) tick(1, way)
    else {
      // Ticking L has put the paint fields in place of the hail panel, so its tabs must be brought
      // back before one can be clicked.
      if (dialog.selRc !== 'hail') dialog._activateGroupTab('hail', 1)
      find(`hailTab-${way}Tab`).click()
      if (way === 'press') find('blockWageFlatPrice').value = '200'
    }
  }
  // Read before OK closes the dialog, so that the tick the user saw is compared with what was
  // really stored.
  const isPainted = ticked().includes('L')
  find('btnExtSelOK').click()
  expect([storedCodes(), isPainted]).toEqual([left, left.includes('L')])
})

// The level must follow what the paint is for at the end. A stored level 3 beside a repair becomes
// 1 once the part is replaced, and is 3 again when hail is given up. Paint ticked during hail has
// no former level: beside the returning repair it gets 4, and in the last row, where that repair
// is unticked as well, 2.
test.each([
  ['CH', 'I', ['replace'], 1],
  ['CH', 'I', ['replace', 'hail'], 3],
  ['CH', '', ['replace'], 1],
  ['CH', '', ['replace', 'press'], 2],
  ['CH', 'E', ['press', 'L', 'hail'], 1],
  ['A', 'I', ['replace'], 1],
  ['A', 'I', ['replace', 'press', 'hail'], 3],
  ['A', 'I', ['replace', 'L', 'hail'], 4],
  ['A', 'E', ['replace', 'L', 'hail'], 1],
  ['A', '', ['replace', 'L', 'hail'], 2],
  ['CH', 'I', ['replace', 'L', 'hail'], 4],
  ['CH', '', ['replace', 'L', 'hail'], 2],
  ['CH', 'I', ['replace', 'L', 'hail', 'I'], 2],
])('in %s the paint of work %s has after %j for hail the level %i', (country, before, ways, level) => {
  vehicleDependentData.dataCountry = country
  vehicleDependentData.lacquerLevelConvMetal = levelConversion({ method: 'euro', dataCountry: country }, false)
  selectablePartsData.partsByDvn = { 1: { ...door, lacquerE: 4, lacquerI: 3 } }
  configurationData.pressMethodsSwitzerland = { 11: 'VFFS' }
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  const work = before && graphical(1, before, { manualWorkTime: 1, time: 2 })
  // Paint is stored beforehand only if the steps do not tick it themselves, as that click would
  // otherwise take it away. Both expressions may yield an empty string or false, which the filter
  // below removes.
  const paint = !ways.includes('L') && graphical(1, 'L', { lacquerLevel: before ? 3 : 2 })
  open({ stored: [work, paint].filter((position) => !!position) })
  find('vorAzUveGroup1_hail').click()
  for (const way of ways) {
    if (way.length === 1) {
      if (ways.includes('press')) find('blockWageFlatPrice').value = '200'
      tick(1, way)
    } else find(way === 'hail' ? 'vorAzUveGroup1_hail' : `hailTab-${way}Tab`).click()
  }
  expect(dialog.positions[1]!.L).toMatchObject({ lacquerLevel: level })
})

test.each(['A', 'CH'])(
  'in %s the paint of a part that was replaced for hail is for the old one once that is given up',
  (country) => {
    vehicleDependentData.dataCountry = country
    vehicleDependentData.lacquerLevelConvMetal = levelConversion({ method: 'euro', dataCountry: country }, false)
    provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
    // The replacement is itself the hail work here, so there is no former work to return to. After
    // giving it up just the paint remains, raised from level 1 to 2.
    const replacement = graphical(1, 'E', { type: inputTypes.HAIL_DAMAGE, costComparision: 2 })
    open({ stored: [replacement, graphical(1, 'L', { lacquerLevel: 1 })] })
    find('vorAzUveGroup1_hail').click()
    find('btnExtSelOK').click()
    expect(positionsData.currentPositions).toMatchObject([{ repairCode: 'L', lacquerLevel: 2 }])
  },
)

test.each([
  ['A', 'L', 'choose “Press out, then paint”'],
  ['D  ', 'L', 'choose “Press out, then paint”'],
  ['A', 'I', ''],
  ['CH', 'L', ''],
])('in %s who presses dents out of a part that has %s reads what becomes of its paint: %s', (country, before, text) => {
  vehicleDependentData.dataCountry = country
  configurationData.pressMethodsSwitzerland = { 11: 'VFFS' }
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  const work = before === 'L' ? [] : [graphical(1, before, { manualWorkTime: 1, time: 2 })]
  open({ stored: [...work, graphical(1, 'L', { lacquerLevel: 2 })] })
  const warning = () => find('hailLosesPaint').textContent
  find('vorAzUveGroup1_hail').click()
  expect(warning()).toContain(text)
  // Needed beside the line above, because every string contains the empty one: for rows without a
  // text this is the check that can fail.
  expect(warning() === '').toBe(text === '')
  if (country === 'CH') return
  find('hailTab-prepressTab').click()
  expect(warning()).toBe('')
})

test('who looks at hail in Germany, gives that up and only paints pays for the surface alone', () => {
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  open({ stored: [graphical(1, 'E'), graphical(1, 'L', { lacquerLevel: 4 })] })
  // Hail is switched on and off again, which must leave no trace. Unticking E afterwards makes the
  // paint stand alone, and its level drops from 4 to 1.
  for (const _ of ['on', 'off']) find('vorAzUveGroup1_hail').click()
  tick(1, 'E')
  expect([ticked(), dialog.positions[1]!.L]).toMatchObject(['L', { lacquerLevel: 1 }])
})

test('removal that an Italian replacement brought stands back with it for hail, and comes again', () => {
  provide('zod.presenter.positionDetails.hailPosDetails', hailPosDetails)
  // Both positions carry the same Italian data, which ties the removal A to the replacement E.
  // That is why A steps aside with E when hail is chosen and returns with it.
  const ofReplacement = { italiaWorkLevel: 'S', italiaTime: 1 }
  open({ stored: ['E', 'A'].map((code) => graphical(1, code, ofReplacement)) })
  const states = ['on', 'off'].map(() => {
    find('vorAzUveGroup1_hail').click()
    return ticked()
  })
  expect(states).toEqual(['', 'EA'])
})

test('hail is offered only for metal that can be repaired and painted', () => {
  standInPanel('hailPosDetails', { getHailMethods: () => ({}) })
  open({ parts: [bumper], type: 'hail', dvn: 5 })
  // Although hail was requested, the bumper has no such button, so `find` gives undefined; the
  // dialog opens on the repair by damage with its paint instead.
  expect([find('vorAzUveGroup5_hail'), title(), ticked(5)]).toEqual([
    undefined,
    'Bumper - Repair by type of damage',
    '/L',
  ])
  // Calling the toggle directly, past the missing button, must not switch the part's group either.
  dialog._toggleGroupSelection('hail', 5)
  expect(dialog.positions[5]!.group).toBe('default')
  open({ type: 'hail', dvn: 2 })
  expect([find('vorAzUveGroup2_hail').dataset.checked, dialog.selRc]).toEqual(['1', 'hail'])
  expect(coordinator.constructionGroupSelected).toHaveBeenCalledWith(10)
})

test('cancelling gives back the cost rates that a goodwill action has changed', () => {
  // The test keeps a reference to this object and reads the result from it, so cancelling has to
  // restore the values in the very object that was changed.
  const factor = { materialMode: 1, calculationType: 1 }
  Object.assign(activityRelatedData, {
    ManufacturerLacquerFactor: factor,
    CalculationFactor: { selectedLacquerMethod: 2 },
  })
  // The list has commas at both ends, so that a number can be found whole.
  configurationData.goodwillDVNs = ',1,'
  standInPanel('opelGoodwillPosDetails')
  // Cancel comes first and must bring the mode back to 1, which is the starting point for the OK
  // run that keeps 4. Only the latter reports a change, hence the single call checked at the end.
  for (const [button, mode] of [
    ['btnExtSelCancel', 1],
    ['btnExtSelOK', 4],
  ] as const) {
    open()
    find('vorAzUveGroup1_goodwill').click()
    factor.materialMode = 4
    find(button).click()
    agreeToLoss()
    expect(factor.materialMode).toBe(mode)
  }
  expect(coordinator.activityRelatedDataModified).toHaveBeenCalledOnce()
})

// The number lives in the configuration, not in a position. It must still wait for OK like the
// rest of the working copy.
test.each([
  ['btnExtSelCancel', ''],
  ['btnExtSelOK', '900'],
])('after %s the number of the paint shop, which all paint work shares, is "%s"', (button, number) => {
  open()
  tick(1, 'L')
  enter('lacquerLevel', 4)
  find('extSelworkExternal').click()
  enter('workNumber', '900')
  // The panel is stored in the working copy when another one takes its place.
  tick(1, 'A')
  find(button).click()
  agreeToLoss()
  expect(configurationData.lacquerExtWorkNumber).toBe(number)
})

/**
 * The select holds the index within the opened parts, not the part number. The event does not
 * bubble, so it reaches a listener on the select itself.
 */
const choosePart = (index: number) => {
  find('zidAdExtSelPartSelection').value = String(index)
  find('zidAdExtSelPartSelection').dispatchEvent(new Event('change'))
}

test('several parts are edited one after the other and stored together', () => {
  // The markup in the name must appear as plain text in the list instead of being rendered.
  open({ parts: [door, { ...bumper, desc: '<b>Bumper</b>' }] })
  expect(find<HTMLSelectElement>('zidAdExtSelPartSelection').innerText).toBe('Door left / Door right\n<b>Bumper</b>')
  tick(1, 'I')
  choosePart(1)
  // The repair lacks its time, so the change of part is refused and the select jumps back to index
  // 0.
  expect([errors().length, find('zidAdExtSelPartSelection').value, title()]).toEqual([
    1,
    '0',
    'Door left / Door right - Repair',
  ])
  closeErrors()
  enter('workTimeHours', 1)
  choosePart(1)
  expect(find('zidAdExtSelRcsRight').hidden).toBe(true)
  tick(5, 'E')
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('1I 5E')
})

test('a part that is still on its way can not be mistaken for the former one', async () => {
  // Taken out of the store so that choosing the bumper has to fetch it.
  delete selectablePartsData.partsByDvn[5]
  const answers: ((parts?: SelectablePart[]) => void)[] = []
  // Requests stay open until the test answers them by position. Answering without an argument
  // stands for a reply that contains no parts.
  zavInstance.ajaxCall = (() => new Promise((resolve) => answers.push((parts) => resolve({ parts })))) as never
  open({ parts: [door, bumper] })
  tick(1, 'E')
  choosePart(1)
  // While waiting, the buttons of the door are gone, so nothing can be entered for the wrong part.
  expect([find('zidAdActRc1E'), find('zidAdDlgWaiting').isConnected]).toEqual([undefined, true])
  // No part came back, so the dialog returns to the door and must still know that E was ticked.
  answers[0]!()
  await vi.waitFor(() => expect(find('zidAdExtSelPartSelection').value).toBe('0'))
  expect([ticked(), title()]).toEqual(['E', 'Door left / Door right - Replace'])

  choosePart(1)
  // The user goes back before the answer arrives. The late part is put in the store but must not
  // displace the door on screen; choosing it again then works at once, without another answer.
  choosePart(0)
  answers[1]!([bumper])
  await vi.waitFor(() => expect(selectablePartsData.partsByDvn[5]).toBeDefined())
  expect(ticked()).toBe('E')
  choosePart(1)
  expect(stateOf(5, 'E')).toBe('0')
})

test('the dialog waits while its part is being saved', () => {
  let saved = () => {}
  calculation.checkPendingSave.mockImplementation((dvns: number[], go: () => void, wait: () => void) => {
    // A save of either side blocks the dialog, so both numbers are asked for.
    expect(dvns).toEqual([1, 2])
    saved = go
    wait()
  })
  open()
  expect(find('zidAdDlgWaiting').isConnected).toBe(true)
  saved()
  expect(ticked()).toBe('')
  const first = open()
  // Opening again while the first is still waiting ends that one, and its caller hears of it
  // exactly once.
  open()
  expect(first).toHaveBeenCalledOnce()
  find('btnExtSelCancel').click()
  expect(calculation.cancelWaitForPendingSave).toHaveBeenCalledTimes(3)
  // The save finishes after the user has cancelled; this late continuation must not bring a dialog
  // back.
  saved()
  expect(document.querySelector('dialog')).toBeNull()
})

test('a new tyre leads to the choice of tyres where the page has one', () => {
  tiresData.tireDvnsWithNoData = [5] as never
  const closed = open({ parts: [bumper] })
  // Without `showTireDialog` on the page the dialog just closes. Once it exists, leaving with a
  // new tyre selected opens the choice of tyres, even through Cancel, as the replacement was
  // stored before.
  tick(5, 'E')
  find('btnExtSelCancel').click()
  agreeToLoss()
  expect(closed).toHaveBeenCalledOnce()
  zavInstance.showTireDialog = vi.fn()
  open({ parts: [bumper], stored: [graphical(5, 'E')] })
  find('btnExtSelCancel').click()
  expect(zavInstance.showTireDialog).toHaveBeenCalledOnce()
  // Removed again because other tests expect a page without it.
  delete zavInstance.showTireDialog
  tiresData.resetToDefaults()
})

/**
 * Must run before `open`, since it sets the size, the touch flags and the side that was touched in
 * the drawing. A null side means that nobody has named one yet.
 */
async function takePhone(side: 'L' | 'R' | null): Promise<void> {
  await page.viewport(390, 844)
  Object.assign(browserData, { mobileMode: true, touch: true })
  Object.assign(layoutData, { isMobile: true, currentSide: side })
}
/**
 * Looks a button up by its label, or by its text if it has none, and skips hidden ones. It gives
 * undefined if nothing matches, which the tests turn into "not offered" with `Boolean`.
 */
const work = (name: string) =>
  [...dialog.$dialog!.querySelectorAll<HTMLElement>('.zidAdExtSelWorks button, .zidAdExtSelSides button')].find(
    (button) => (button.ariaLabel ?? button.innerText) === name && button.checkVisibility(),
  )!

test.each([
  { why: 'where the drawing was touched', side: 'R', stored: '2E 2L' },
  { why: 'which the user names when nobody knows it', side: null, stored: '2E 2L' },
  { why: 'not the one with older work', side: 'R', older: [graphical(1, 'A')], stored: '1A 2E 2L' },
] as const)('on a phone several works are ticked for one side, $why', async ({ side, older, stored }) => {
  await takePhone(side)
  open({ stored: [...(older ?? [])] })
  if (!side) work('right').click()
  expect(find('zidAdOpenCommentPopup').checkVisibility()).toBe(true)
  // "Remove and refit" occurs twice on purpose: it is ticked and unticked again, so no A may be
  // stored for the right side.
  for (const name of ['Replace', 'Remove and refit', 'Remove and refit', 'Paint']) work(name).click()
  expect(work('Replace').ariaChecked).toBe('true')
  work('Replace: show details').click()
  expect(title()).toBe('Door left / Door right - Replace')
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe(stored)
})

test('on a phone the side that was named last is proposed for the next part of the same drawing', async () => {
  await takePhone(null)
  const proposed = (group: number, ...stored: RepairPosition[]) => {
    open({ group, stored })
    // The state of the side switch is "" for no side, "0" for left and "1" for right; the works
    // appear only once a side is known.
    return [find('zidAdExtSelSide').dataset.checked, Boolean(work('Replace')), dialog.selRc]
  }
  expect(proposed(10)).toEqual(['', false, null])
  work('right').click()
  // The named side is remembered for group 10 but not for group 11. Stored work on the left
  // outweighs it, and the dialog then opens on that work.
  expect([proposed(10), proposed(11), proposed(10, graphical(1, 'A'))]).toEqual([
    ['1', true, null],
    ['', false, null],
    ['0', false, 'A'],
  ])
  open()
  // Clicking the side that is already chosen must keep it, not flip the switch to the other one.
  find('zidAdExtSelSide').querySelector<HTMLElement>(':last-child')!.click()
  expect(proposed(10), 'is chosen already').toEqual(['1', true, null])
  open()
  find('zidAdExtSelSide').querySelector('span')!.click()
  expect(proposed(10)).toEqual(['0', true, null])
})

test.each([
  ['left', ':first-child', 1],
  ['right', ':last-child', 2],
])('on a phone whoever touches %s while no side is chosen yet gets that one', async (_, name, dvn) => {
  await takePhone(null)
  open()
  expect(find('zidAdExtSelSide').dataset.checked).toBe('')
  // With no side chosen there is nothing to flip, so the click must count for the half that was
  // touched.
  find('zidAdExtSelSide').querySelector<HTMLElement>(name)!.click()
  expect([dialog.getPopupDvn(), Boolean(work('Replace'))]).toEqual([dvn, true])
})

test('on a phone hail is entered for the side that the user names, wherever the car was touched before', async () => {
  standInPanel('hailPosDetails', { getHailMethods: () => ({}) })
  await takePhone('L')
  // The drawing was touched on the left, but naming the right must move the requested hail repair
  // to part 2.
  open({ type: 'hail' })
  work('right').click()
  expect([dialog.selDvn, dialog.selRc, dialog.positions[2]!.group]).toEqual([2, 'hail', 'hail'])
  // The other way to paint could be chosen, but isn't.
  const ticks = [...find<HTMLSelectElement>('zidAdExtSelRcDropdown').options].filter(({ text }) => text.startsWith('✓'))
  expect(ticks.map(({ value }) => value)).toEqual(['L', 'hail'])
})

test('on a phone work that needs an entry opens its fields', async () => {
  await takePhone('L')
  open()
  const list = () => find<HTMLSelectElement>('zidAdExtSelRcDropdown')
  const offered = () => [...list().options].map(({ text }) => text)
  const choose = (code: string) => {
    list().value = code
    list().dispatchEvent(new Event('change', { bubbles: true }))
  }
  // The column of buttons used on large screens is hidden, and the phone has its own list of works
  // instead.
  expect([find('zidAdExtSelRcsLeft').hidden, work('Replace').checkVisibility()]).toEqual([true, true])
  work('Repair').click()
  expect([list().value, title()]).toEqual(['I', 'Door left / Door right - Repair'])
  expect(offered()).toContain('✓ Repair')

  choose('L')
  // Both attempts to leave, by choosing paint and by changing sides, fail over the missing time.
  // Each opens its own message, so there are two, and the repair on the left stays in view.
  find('zidAdExtSelSide').click()
  expect(errors()).toHaveLength(2)
  expect([list().value, find('zidAdExtSelSide').dataset.checked]).toEqual(['I', '0'])
  for (const _ of errors()) closeErrors()
  enter('workTimeHours', 1)
  find('zidAdExtSelSide').click()
  // The same code stays open for the other side, but it is not ticked there: the right part has
  // its own selection.
  expect([dialog.selDvn, list().value, ticked(2)]).toEqual([2, 'I', ''])
  expect(offered()).not.toContain('✓ Repair')
  choose('')
  expect(list().value).toBe('')
  work('Remove and refit').click()
  expect(find('zidAdExtSelectedRcs1').textContent + find('zidAdExtSelectedRcs2').textContent).toBe('IA')
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('1I 2A')
  expect(calls).toEqual([])
})

test('on a phone the fields that matter are in view, and the keyboard waits until it is asked for', async () => {
  // The low window leaves the time field out of view at first, which the checks on scrolling
  // depend on.
  await page.viewport(390, 620)
  Object.assign(browserData, { mobileMode: true, touch: true })
  open({ stored: [graphical(1, 'I')] })
  const detail = find('zidAdExtSelDetail')
  const isInView = (id: string) => {
    const [{ top, bottom }, area] = [find(id).getBoundingClientRect(), detail.getBoundingClientRect()]
    return top >= area.top && bottom <= area.bottom
  }
  expect(document.activeElement!.matches('input, select')).toBe(false)
  expect(isInView('extSelworkTimeHours')).toBe(false)
  find('btnExtSelOK').click()
  closeErrors()
  expect(isInView('extSelworkTimeHours')).toBe(true)

  find('extSelworkTimeHours').focus()
  // Shrinking the window stands in for the keyboard taking up space. The focused field has to be
  // scrolled back into view when the panel is told of its new size.
  await page.viewport(390, 420)
  dialog.$dialog!.dispatchEvent(new Event('panelResize'))
  expect(isInView('extSelworkTimeHours')).toBe(true)

  enter('workTimeHours', 1)
  dialog._activateRcTab(1, 'L')
  // Another tab starts at the top rather than at the scroll position of the former one.
  expect([detail.scrollTop, isInView('extSelselected')]).toEqual([0, true])
})

test('the portal for repair manuals hears of the parts, and is searched only with valid input', async () => {
  configurationData.showZavodiDudezDialog = true
  // The number arrives as a quoted string with a decimal, "12.0", and has to be shown as 12.
  calls = answerDispatcher({ rpGetAmountOfFoundRepairManuals: '"12.0"', rpBuildListOfEntriesToJson: '' })
  open()
  await vi.waitFor(() =>
    expect(find('btnQuickSelZavodiDudez').dataset.title).toBe('Repair manuals found on ZavodiDudez: 12'),
  )
  tick(1, 'I')
  // The repair still lacks its time, so the click gives a message and neither saves nor marks the
  // portal as opened.
  find('btnQuickSelZavodiDudez').click()
  expect([errors().length, calculation.invokeSaveAndRecalculate.mock.calls.length]).toEqual([1, 0])
  expect(zavInstance.zavodiDudezClickedExtendedSelection).toBe(false)
  closeErrors()
  enter('workTimeHours', 1)
  find('btnQuickSelZavodiDudez').click()
  expect(calculation.invokeSaveAndRecalculate).toHaveBeenCalledOnce()
  // The list can be sent more than once, so the last request that has one is read.
  expect(JSON.parse(String(calls.findLast((call) => call.rpListOfEntries)?.rpListOfEntries))).toMatchObject([
    { partNoLeft: 'L1', partNoRight: 'R1' },
  ])
  expect([ticked(), title()]).toEqual(['I', 'Door left / Door right - Repair'])
  find('btnExtSelOK').click()
  expect(storedCodes()).toBe('1I')

  configurationData.readOnly = true
  open({ parts: [bumper] })
  // In a calculation that may only be viewed, the portal still receives the part.
  find('btnQuickSelZavodiDudez').click()
  expect(zavInstance.zavodidudezSelectedData).toMatchObject([{ dvn: 5 }])
})

test.each([
  ['BVAT', 2, 'isSetupTime'],
  ['HUK', 16, 'readError'],
])('all hail repairs by %s share what is paid once', (_, method, flag) => {
  vehicleDependentData.dataCountry = 'D'
  standInPanel('hailPosDetails', { getHailMethods: () => ({}) })
  const hail = (dvn: number, isTicked: boolean) =>
    graphical(dvn, 'I', { type: inputTypes.HAIL_DAMAGE, method, [flag]: isTicked })
  // Part 5 is stored but not opened in the dialog. It must receive the flag as well, so sharing
  // covers the stored hail repairs and not just the parts being edited.
  open({ stored: [hail(1, false), hail(2, false), hail(5, false)] })
  const copy = (dialog.positions[2]!.hail as Record<string, RepairPosition>).I!
  copy[flag] = true
  find('btnExtSelOK').click()
  expect(positionsData.currentPositions.map((repair) => repair[flag])).toEqual([true, true, true])
})

test('without parts nothing opens', () => {
  const alert = vi.spyOn(window, 'alert').mockReturnValue()
  open({ parts: [] })
  expect(alert).toHaveBeenCalledWith('Internal error: No entries or parts passed to dialog!')
  expect(document.querySelector('dialog')).toBeNull()
})

test('a comment follows the side of the tab, is sent also when it is taken back, and outlasts a failed save', async () => {
  const { saveProcessComment: save } = standIn('vehicleRepair.commentWidget', 'saveProcessComment')
  // Keeps the first argument, the part number, and the fourth, the text, of each save.
  const sent = () => save!.mock.calls.map(([dvn, , , text]) => `${dvn}: ${text}`)
  const text = () => find<HTMLTextAreaElement>('zidAdExtSelCommentText')
  // `dispatchEvent` returns false when a listener prevents the event, so false means that unsaved
  // text would hold the user back.
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  processCommentData.comments = { 1: 'Dent' }
  open()
  expect(find('zidAdOpenCommentLeft').dataset.status).toBe('highlight')
  find('zidAdOpenCommentLeft').click()
  showTab(1, 'E')
  expect(mayLeave()).toBe(true)
  text().value = 'Scratch'
  expect(mayLeave()).toBe(false)
  showTab(1, 'I')
  // Back to the text that was there at first. It still has to be sent, because "Scratch" has been
  // sent in the meantime and would otherwise remain.
  text().value = 'Dent'
  showTab(2, 'I')
  expect([text().value, find('zidAdOpenCommentRight').dataset.status]).toEqual(['', 'active'])
  // The set drops repeated sends of the same text; what counts is that both texts went out in this
  // order.
  await expect.poll(() => [...new Set(sent())]).toEqual(['1: Scratch', '1: Dent'])

  vi.spyOn(console, 'error').mockImplementation(() => {})
  // One save fails. The dialog closes all the same, but the text is kept: leaving the page is
  // still held back, and the next opening shows "Rust" and sends it again.
  save!.mockRejectedValueOnce(new Error('Refused'))
  text().value = 'Rust'
  find('btnExtSelOK').click()
  await expect.poll(() => sent().at(-1)).toBe('2: Rust')
  expect(mayLeave()).toBe(false)
  open()
  find('zidAdOpenCommentRight').click()
  expect(text().value).toBe('Rust')
  find('btnExtSelOK').click()
  await expect.poll(() => sent().slice(-2)).toEqual(['2: Rust', '2: Rust'])
  await expect.poll(mayLeave).toBe(true)
})
