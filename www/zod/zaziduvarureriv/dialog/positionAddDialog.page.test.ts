/*
 * Checks the dialog for adding positions in a real browser page, together with the edit dialog
 * that it opens. The tests type into fields and click buttons by their ids, then compare the
 * positions stored in positionsData, the rows of the tables or the labels of the buttons. Server
 * answers are queued through answeringPage, and modules can be replaced through provide. Settings
 * are changed directly in the shared models, after beforeEach has prepared the page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import { provide } from '../../modules.ts'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { openPageForAddDialog, rowsOf } from '../testing/addDialog.ts'
import { enter, find } from '../testing/dialogs.ts'
import { graphical, loadPositions, manual } from '../testing/positions.ts'
import { positionAddDialog as dialog } from './positionAddDialog.ts'
import { codesWithOffered } from './positionAddDialog/offeredCodes.ts'
import { positionEditDialog as editDialog } from './positionEditDialog.ts'

beforeEach(async () => {
  await openPageForAddDialog()
  // The dialog asks for the hail panel before it builds its tabs, so a module without any methods
  // is provided.
  provide('zod.presenter.positionDetails.hailPosDetails', { getHailMethods: () => ({}) })
  layoutData.currentGroup = 0
})

const hail = { type: inputTypes.HAIL_DAMAGE }
/**
 * A position without a process number is named by its process name, which gives "Tow bar I" beside
 * "1234 E".
 */
const stored = () => positionsData.currentPositions.map((p) => `${p.processNumber || p.processName} ${p.repairCode}`)

test('the app has no tabs that need the server, and starts by hand when one of them is asked for', () => {
  dialog.showPositionAddDialog('manDvn', 'hail')
  expect(dialog.visibleTabs).toEqual(expect.arrayContaining(['man', 'manDvn', 'tires']))
  // Tabs are built when they are shown: opening at manDvn leaves man unbuilt.
  expect([dialog.isTabInitialized('manDvn'), dialog.isTabInitialized('man')]).toEqual([true, false])
  browserData.mobileMode = true
  // Opening again closes the dialog before it, so one dialog element remains. The code "hail" that
  // was asked for is kept, although the tab falls back to man.
  dialog.showPositionAddDialog('manDvn', 'hail')
  expect(document.querySelectorAll('dialog')).toHaveLength(1)
  expect([find('addTabHeader-manDvn'), find('addTabHeader-tires'), find('manRc').value]).toEqual([null, null, 'hail'])
})

test('data that fail close the dialog with an alert, and late ones build nothing', async () => {
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  const late = Promise.withResolvers<object>()
  // The requests take these in turn: the first opening fails, the second waits until the test
  // resolves its answer.
  const answers = [outOfOrder(), late.promise]
  answeringPage(() => answers.shift())
  addDialogData.externalPositions = null
  dialog.showPositionAddDialog()
  await expect.poll(() => dialog.$dialog).toBeNull()
  expect(alert.mock.lastCall![0]).toMatch(/^error retrieving data for new positions /)
  dialog.showPositionAddDialog()
  expect(dialog.dialogState).toBe('wait')
  dialog.closeDialog()
  late.resolve({ externalPositions: [] })
  // Waiting for the stored data proves that the late answer has arrived. Only then does the null
  // state below show that no tab was built from it.
  await expect.poll(() => addDialogData.externalPositions).toEqual([])
  expect(dialog.dialogState).toBeNull()
})

test('the conflict warning names the codes', () => {
  const warnings = Object.assign(document.createElement('div'), { hidden: true })
  // An empty list must leave the element hidden, as warnOfConflicts relies on that to add nothing
  // to the dialog.
  dialog.showConflictingRcs(warnings, [])
  expect(warnings.hidden).toBe(true)
  dialog.showConflictingRcs(warnings, ['hail', 'E'])
  expect([warnings.hidden, warnings.textContent]).toEqual([
    false,
    'OK removes the existing positions with this work: Hail damage, E',
  ])
})

/**
 * Gives undefined both when there is no warning and when it is hidden, so the tests need not tell
 * the two apart.
 */
const warning = () => editDialog.$dialog!.querySelector(':scope > [role="status"]:not([hidden])')?.textContent

test.each([
  [false, 'OK removes the existing position with this work: I', [['E', false]]],
  [
    true,
    undefined,
    [
      ['I', false],
      ['E', true],
    ],
  ],
])('by number: a new part replaces the repair with a warning, or extends it (%s)', (newRiskExtension, text, result) => {
  configurationData.newRiskExtension = newRiskExtension
  loadPositions(graphical(1234, 'I'))
  dialog.showPositionAddDialog('manDvn')
  enter('manDvn', 1234)
  find('manDvnEdit').click()
  expect(warning()).toBe(text)
  find('btnExtSelOK').click()
  expect(positionsData.currentPositions.map((p) => [p.repairCode, Boolean(p.isExtensionPos)])).toEqual(result)
})

test('by hand: under another description the new work replaces nothing', () => {
  loadPositions(manual('Tow bar', 'I'))
  dialog.showPositionAddDialog()
  enter('manDesc', 'Tow bar')
  find('manPosAdd').click()
  expect(warning()).toMatch(/: I$/)
  enter('editDesc', 'Ball head')
  expect(warning()).toBeUndefined()
  enter('editprice', 20)
  find('btnExtSelOK').click()
  expect(stored()).toEqual(['Tow bar I', 'Ball head E'])
})

test('by hand: Enter edits what exists, the button adds a second one', async () => {
  // The angle brackets show that a name is treated as text and not as markup, in the field as well
  // as in the table.
  loadPositions(manual('Tow <bar>', 'E', { price: 10 }))
  dialog.showPositionAddDialog()
  expect([find('manPosAdd').disabled, find('manPosEdit').hidden]).toEqual([true, true])
  // The keys go to whatever has the focus, so this also needs the dialog to open with the cursor
  // in the description. Upper and lower case make no difference to the match.
  await userEvent.keyboard('tow <BAR>{Enter}')
  expect([editDialog.newPosition, find('editprice').value]).toEqual([false, '10,00'])
  editDialog.closeDialog()
  // The button adds in spite of the equal name, and the new position is told apart by " (2)".
  find('manPosAdd').click()
  enter('editprice', 20)
  find('btnExtSelOK').click()
  expect(rowsOf('manPosExistingTable')).toEqual(['E Tow <bar>', 'E tow <BAR> (2)'])
  find('removePosMan0').click()
  // The field still holds "tow <BAR>", which no longer matches once the first position is gone, so
  // the edit button hides again.
  expect([stored(), find('manPosEdit').hidden]).toEqual([['tow <BAR> (2) E'], true])
})

test.each([
  ['E', { price: 12 }],
  ['L', { lacquerMaterial: 7 }],
])('by hand: a template of code %s fills the position, which is not listed here', (rc, values) => {
  // The template has two prices: code E takes 12 as price, code L takes 7 as lacquerMaterial.
  configurationData.manualPositions = [{ lnr: 1, desc: 'Wax', rc, time: 0.5, price: 12, priceLacquer: 7 }]
  const showDialog = vi.fn()
  // With the edit dialog replaced, the test can read the position handed over and call the
  // callback for OK itself. There is no $dialog on it, so no conflict warning is tried.
  provide('zod.dialog.positionEditDialog', { showDialog })
  dialog.showPositionAddDialog('man', rc)
  // Spaces and case are ignored in finding the template, and the position gets the template's own
  // spelling "Wax".
  enter('manDesc', ' wAX ')
  find('manPosAdd').click()
  const [position, afterOk] = showDialog.mock.lastCall!
  const { processName, time, price, lacquerMaterial } = position
  expect({ processName, time, price, lacquerMaterial }).toEqual({ processName: 'Wax', time: 0.5, ...values })
  loadPositions(position)
  afterOk()
  expect([rowsOf('manPosExistingTable'), find('manPosEdit').textContent]).toEqual([[], 'Edit predefined position'])
})

test('OK with something typed opens its fields, once', () => {
  dialog.showPositionAddDialog()
  // Presses OK and gives whether the add dialog is still open, and the name in the edit dialog if
  // that has opened.
  const confirm = () => (find('btnAddPosOK').click(), [dialog.$dialog !== null, editDialog.position?.processName])
  enter('manDesc', 'Roof box')
  expect(confirm()).toEqual([true, 'Roof box'])
  editDialog.closeDialog()
  enter('manDesc', 'Roof rack')
  expect(confirm()).toEqual([true, 'Roof rack'])
  enter('editprice', 20)
  find('btnExtSelOK').click()
  find('manPosReset').click()
  enter('manDesc', 'Roof box')
  // "Roof box" opens its fields again, because the button was last pressed for "Roof rack" and
  // just the last text is remembered.
  expect(confirm()).toEqual([true, 'Roof box'])
  find('btnExtSelCancel').click()
  // The fields for this same text were cancelled, so the second OK closes the dialog without
  // storing it.
  expect([confirm(), stored()]).toEqual([[false, undefined], ['Roof rack E']])

  // Having the part in the current group lets the number resolve while it is typed, so OK presses
  // the edit button and not the search.
  layoutData.currentGroup = 10
  selectablePartsData.partsByGroup[10] = [selectablePartsData.partsByDvn[1234]!]
  dialog.showPositionAddDialog('manDvn')
  enter('manDvn', 1234)
  confirm()
  find('btnExtSelOK').click()
  // The position is stored by now, so nothing new is typed and OK closes the dialog.
  expect([confirm(), stored()]).toEqual([
    [false, undefined],
    ['Roof rack E', '1234 E'],
  ])
})

test('by number: hail is one row whose bin takes I and L, and other kinds are not listed', () => {
  const others = [graphical(55, 'E', { processName: 'Lamp' }), graphical(99, 'N', { type: inputTypes.ADDITIONAL })]
  loadPositions(...['I', 'L', 'E'].map((code) => graphical(1234, code, { ...hail, processName: 'Door' })), ...others)
  dialog.showPositionAddDialog('manDvn')
  expect(rowsOf('manDvnExistingTable')).toEqual(['55 E Lamp', '1234 Door'])
  find('removePosManDvn1').click()
  expect(stored()).toEqual(['1234 E', '55 E', '99 N'])
  // Without I, the same bin removes E together with L.
  loadPositions(...['E', 'L'].map((code) => graphical(1234, code, { ...hail, processName: 'Door' })), ...others)
  dialog.showPositionAddDialog('manDvn')
  find('removePosManDvn1').click()
  expect(stored()).toEqual(['55 E', '99 N'])
})

test('by number: parts of the group and additional processes are found while typing', () => {
  addDialogData.additionalRepairProcesses = [{ dvn: 990, rc: 'N', desc: 'Disposal' }]
  // The plan holds part 1234 with code I, which is why that code is refused below while E is
  // accepted.
  positionsData.maintenancePlanPositions = ['1234I']
  dialog.showPositionAddDialog('manDvn')
  // Gives the label of the edit button if it can be pressed, "search" if just the search can, and
  // false if neither can.
  const offer = () =>
    find('manDvnEdit').disabled ? !find('manDvnSearch').disabled && 'search' : find('manDvnEdit').textContent
  const type = (text: string) => (enter('manDvn', text), offer())
  expect(['1234', '1.5', '990', ''].map(type)).toEqual(['search', false, 'Add additional work', false])
  layoutData.currentGroup = 10
  selectablePartsData.partsByGroup[10] = [selectablePartsData.partsByDvn[1234]!]
  // Typing one more digit must drop the part that was found, and removing it must find the part
  // again.
  expect(['1234', '12345', '1234'].map(type)).toEqual(['Add position', 'search', 'Add position'])
  enter('manDvnRc', 'I')
  expect(offer()).toBe(false)
  enter('manDvnRc', 'E')
  find('manDvnEdit').click()
  find('btnExtSelOK').click()
  expect([rowsOf('manDvnExistingTable'), offer()]).toEqual([['1234 E Door left'], 'Edit position'])
})

test('by number: a search loads the group, drops an outdated answer, and can be repeated after a failure', async () => {
  const sill = { dvnLeft: 70, desc: 'Sill', rcsLeft: ['E'], constGrps: [20] }
  const outdated = Promise.withResolvers<object>()
  // The answers in order of the requests: one held back for 7, a failure for 70, the group with
  // 70, and an empty one for 71.
  const answers = [
    outdated.promise,
    outOfOrder(),
    { group: 20, selectablePartsData: [sill], groupGraphic: '<svg/>' },
    {},
  ]
  answeringPage(() => answers.shift())
  const search = (dvn: number) => (enter('manDvn', dvn), find('manDvnSearch').click())
  dialog.showPositionAddDialog('manDvn')
  search(7)
  search(70)
  // After the failure the search button comes back, so the same number can be searched again
  // without being retyped.
  await expect.poll(() => find('manDvnSearch').disabled).toBe(false)
  // The field holds 70 when the answer for 7 arrives, so part 7 must not be added to the shared
  // parts.
  outdated.resolve({ group: 10, selectablePartsData: [{ dvnLeft: 7, desc: 'Clip' }] })
  search(70)
  await expect.poll(() => find('manDvnDesc').textContent).toBe('Sill')
  expect([graphicsData.groups[20], selectablePartsData.partsByDvn[7]]).toEqual(['<svg/>', undefined])
  search(71)
  await expect.poll(() => find('manDvnDesc').textContent).toContain('no part')
  expect(find('manDvnEdit').disabled).toBe(true)
})

test("a part's own codes come first, without risk work where that is an extension", () => {
  configurationData.newRiskExtension = true
  // The closing pattern allows capital letters except R, so R must be missing although it is among
  // the codes passed in.
  expect(codesWithOffered(['hail', 'L', 'R', 'E']).join('')).toMatch(/^E-L-hail-I\/-MC-AN[A-QS-Z]+$/)
})

test('a read-only calculation offers neither adding nor removing', () => {
  loadPositions(manual('Tow bar', 'E'))
  configurationData.readOnly = true
  dialog.showPositionAddDialog()
  enter('manDesc', 'Tow bar')
  // What exists can still be opened for reading, so the edit button shows while adding and the bin
  // are gone.
  expect([find('manPosAdd').disabled, find('removePosMan0'), find('manPosEdit').hidden]).toEqual([true, null, false])
  find('editPosMan0').click()
  expect(find('editDesc').readOnly).toBe(true)
})
