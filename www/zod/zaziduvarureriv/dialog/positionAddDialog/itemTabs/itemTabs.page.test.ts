/*
 * Drives the item tabs of the add dialog through a real page: each test clicks buttons or rows and
 * then checks the table, the edit dialog and the stored positions. All tests share the lists that
 * are set up anew before each one. The digit that ends a button's id, as in `addPosAdd1`, is the
 * item's index in its list and not its place on the screen. Positions and flags that a test needs
 * are mostly set before the dialog is shown, because the tables are built from them.
 */
import { beforeEach, expect, test } from 'vitest'
import { loadAll } from '../../../../modules.ts'
import { answeringPage } from '../../../../testing/answeringPage.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { addDialogData } from '../../../model/addDialogData.ts'
import { browserData } from '../../../model/browserData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'
import { openPageForAddDialog } from '../../../testing/addDialog.ts'
import { enter, find } from '../../../testing/dialogs.ts'
import { graphical, loadPositions, manual } from '../../../testing/positions.ts'
import { positionAddDialog as dialog } from '../../positionAddDialog.ts'
import { positionEditDialog as editDialog } from '../../positionEditDialog.ts'

beforeEach(async () => {
  await openPageForAddDialog()
  // Awaited here because most tests click and check at once, without waiting for anything to load.
  await loadAll([
    'zod.presenter.positionDetails.additionalPosDetails',
    'zod.presenter.positionDetails.simplePosDetails',
  ])
  Object.assign(configurationData, {
    manualCategories: [1, 2].map((lnr) => ({ lnr, desc: `Category ${lnr}` })),
    manualPositions: [
      { lnr: 71, category: 1, dvn: 5, desc: 'Test drive', rc: 'A', time: 0.3, worktime: 9 },
      { lnr: 72, category: 2, desc: 'Match colour', rc: 'L', worktime: 0.5, priceLacquer: 6.5 },
    ],
  })
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  const piece = { time: 0.5, price: 8, descSupply: 'Remover' }
  // The entries cover edge cases. Process 92 has an empty list of supplies and must show no
  // symbol. `Transport` has number 0, so no part is asked for, and its blank `apn` must not become
  // a position number. The two `Wax` items differ in their code alone.
  addDialogData.initializeData({
    additionalRepairProcessGroups: [1, 2].map((number) => ({ number, name: `Group ${number}` })),
    additionalRepairProcesses: [
      { dvn: 91, rc: 'A', desc: 'Oil', group: 1, price: '+' },
      { dvn: 92, rc: 'A', desc: 'Brakes', group: 2 },
      { dvn: 93, rc: 'A', desc: 'Axles', group: 2 },
      { dvn: 94, rc: 'A', desc: 'Lamps', group: 2 },
    ],
    operatingSupplies: { '91/A': { items: [{ name: '5W' }] }, '92/A': { items: [] } },
    allUnits: [],
    fillingQuantities: [],
    iflPositions: ['E', 'N'].map((rc) => ({ ...piece, dvn: 81, stnr: 3, rc, desc: 'Wax' })),
    refurbishPositions: [{ ...piece, dvn: 82, rc: 'N', desc: 'Polish' }],
    externalPositions: [
      { dvn: 0, rc: 'A', desc: 'Transport', apn: ' ', price: 140 },
      { dvn: 701, rc: 'A', desc: 'Film', apn: 'F-1' },
      { dvn: 702, rc: 'A', desc: 'Seat' },
    ],
  })
})

/**
 * Only rows with an item carry `data-rowid`, so a row that merely says the table is empty isn't
 * counted. Column 0 holds the buttons, which puts the name at 3 in the additional tab and at 2 in
 * the manual one.
 */
const names = (tableId: string, column: number) =>
  [...find(tableId).querySelectorAll<HTMLTableRowElement>('tr[data-rowid]')].map(
    (row) => row.cells[column]!.textContent,
  )
const rowOf = (tableId: string, index: number) => find(tableId).querySelector(`tr[data-rowid="${index}"]`)!
const doubleClick = (row: Element) => row.lastElementChild!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))

/**
 * Works for the edit buttons too, as both kinds open the same dialog, which OK closes.
 */
function add(button: string): void {
  find(button).click()
  find('btnExtSelOK').click()
}

test.each([
  ['manSel', 'MaS0', { type: inputTypes.MANUAL, processName: 'Test drive', time: 0.3 }],
  ['manSel', 'MaS1', { repairCode: 'L', time: 0.5, lacquerMaterial: 6.5 }],
  ['add', 'Add1', { type: inputTypes.ADDITIONAL, processNumber: 92, processName: 'Brakes' }],
  ['ifl', 'Ifl0', { type: inputTypes.IFL, processNumber: 81, amount: 1, price: 8, operatingSupplyName: 'Remover' }],
  ['refurbish', 'Ref0', { type: inputTypes.TREATMENT, processNumber: 0, processName: 'Polish', time: 0.5 }],
  ['ext', 'Ext0', { type: inputTypes.EXTERNAL, processNumber: 0, processName: 'Transport', workFlatRate: 140 }],
])('%s: the item %s is added by OK only, edited in its place, and removed', (tab, row, position) => {
  dialog.showPositionAddDialog(tab)
  find(`addPos${row}`).click()
  // The position takes over chosen values of the item, and the item's own key must not slip in
  // with them.
  expect(editDialog.position).not.toHaveProperty('lnr')
  find('btnExtSelCancel').click()
  expect(positionsData.currentPositions).toEqual([])
  add(`addPos${row}`)
  add(`editPos${row}`)
  // A single position after adding and editing shows that the edit replaced the stored one instead
  // of adding a second. The null says that the dialog is closed.
  expect([editDialog.$dialog, positionsData.currentPositions]).toMatchObject([null, [position]])
  find(`removePos${row}`).click()
  expect([positionsData.currentPositions, find(`addPos${row}`)]).toEqual([[], expect.any(Element)])
})

test('the filters work together, and a filtered row still stands for its own item', () => {
  // 94 is stored as a position from the drawing. It is thus missing below once only existing
  // positions of this tab's type are shown, although its number matches.
  loadPositions(...[91, 93].map((dvn) => graphical(dvn, 'A', { type: inputTypes.ADDITIONAL })), graphical(94, 'A'))
  dialog.showPositionAddDialog('add')
  enter('addPosGroup', 2)
  expect(names('addPosTable', 3)).toEqual(['Brakes', 'Axles', 'Lamps'])
  find('addPosExisting').click()
  expect(names('addPosTable', 3)).toEqual(['Axles'])
  // The first visible row is 93, the third item of the list. Had the button used the place on the
  // screen, 91 would have been removed.
  find('addPosTable').querySelector<HTMLElement>('.removePos')!.click()
  expect(positionsData.currentPositions.map(({ processNumber }) => processNumber)).toEqual([91, 94])
  // The check box is still set, so the row disappears as soon as its position is gone.
  expect(names('addPosTable', 3)).toEqual([])
  find('addTabHeader-manSel').click()
  expect(names('manSelTable', 2)).toEqual(['Match colour', 'Test drive'])
  enter('addManGroup', 1)
  expect(names('manSelTable', 2)).toEqual(['Test drive'])
})

test('work of the maintenance plan can not be added, and work of another kind is named', () => {
  loadPositions(graphical(93, 'A'), graphical(94, 'A', { type: inputTypes.ADDITIONAL }))
  positionsData.maintenancePlanPositions = ['91A']
  dialog.showPositionAddDialog('add')
  // Rows 0 and 2 are the processes 91, which is planned, and 93, which is taken by a position from
  // the drawing.
  const [planned, taken] = [rowOf('addPosTable', 0), rowOf('addPosTable', 2)]
  expect([planned.querySelector('button'), taken.querySelector('button')]).toEqual([null, null])
  expect(taken.querySelector('img')!.alt).toContain('as a position from the drawing')
  expect([...document.querySelectorAll('.zidAdSuppliesSymbol')].map((mark) => mark.closest('tr'))).toEqual([planned])
  doubleClick(planned)
  expect(editDialog.$dialog).toBeNull()
  // Column 0 sorts by rank: 94 is in use (1), 93 is taken (2), 92 is free (3) and the planned 91
  // is locked (99). The text of the last cell includes the hint.
  dialog.builtTabs.get('add')!.table!.order([0, 'asc']).draw()
  expect(names('addPosTable', 3)).toEqual(['Lamps', 'Axles', 'Brakes', 'OilPart of the maintenance plan'])
  // A taken row has no button, yet a double click opens the position that holds its place, with
  // that position's own type.
  doubleClick(taken)
  expect(editDialog.type).toBe(inputTypes.GRAPHICAL)
})

test('work that was taken along with a new part is not offered once more, unless the part stays after all', () => {
  // The position has no process number, so it can be matched only by the number of its name, 7,
  // and by its parent 9020.
  const calibration = { processNameTextNumber: 7, parentProcessNumber: 9020, parentRepairCode: 'E' }
  const offersWith = (repairCode: string): boolean => {
    loadPositions(graphical(9020, repairCode), manual('Calibrate', 'E', calibration))
    dialog.showPositionAddDialog('add')
    return rowOf('addPosTable', 2).querySelector('button') !== null
  }
  // Item 2 is process 93. It needs the same name number as the manual position, or it would be
  // offered in both cases.
  addDialogData.additionalRepairProcesses![2]!.stnr = 7
  expect(offersWith('E')).toBe(false)
  expect(rowOf('addPosTable', 2).querySelector('img')!.alt).toContain('a position entered by hand')
  // With code A the part 9020 is no longer replaced, so the manual position stops holding the
  // item's place.
  expect(offersWith('A')).toBe(true)
})

test('an item with two codes makes two positions', () => {
  dialog.showPositionAddDialog('ifl')
  // Both items have number 81. The code belongs to the lookup, so the second still has its add
  // button after the first is stored.
  add('addPosIfl0')
  add('addPosIfl1')
  expect(positionsData.currentPositions.map(({ repairCode }) => repairCode)).toEqual(['E', 'N'])
})

test('of two services whose parts are on the way only the last is opened', async () => {
  const answers = [Promise.withResolvers<object>(), Promise.withResolvers<object>()]
  const waiting = answers.map(({ promise }) => promise)
  // Answers are handed out in the order of the requests: `answers[0]` belongs to 702, which is
  // clicked first, and `answers[1]` to 701.
  answeringPage(() => waiting.shift())
  const groupWith = (dvnLeft: number) => ({ selectablePartsData: [{ dvnLeft, desc: 'Part', rcsLeft: ['A'] }] })
  dialog.showPositionAddDialog('ext')
  find('addPosExt2').click()
  find('addPosExt1').click()
  answers[1]!.resolve(groupWith(701))
  await expect.poll(() => editDialog.position).toMatchObject({ processNumber: 701, processName: 'Film' })
  answers[0]!.resolve(groupWith(702))
  // Waits until the late answer has really arrived. Without this the test could end before 702 had
  // a chance to push `Film` aside.
  await expect.poll(() => selectablePartsData.partsByDvn[702]).toBeTruthy()
  find('btnExtSelOK').click()
  expect(positionsData.currentPositions).toMatchObject([
    { type: inputTypes.EXTERNAL, processName: 'Film', workPositionNumberOrigin: 2, workPositionNumber: 'F-1' },
  ])
})

test('a service whose part is unknown says so', () => {
  browserData.mobileMode = true
  dialog.showPositionAddDialog('ext')
  find('addPosExt2').click()
  expect([editDialog.$dialog, document.querySelector('.zidAdMsgDlg')!.textContent]).toEqual([
    null,
    expect.stringContaining('was not found'),
  ])
})

test('in a calculation that may only be viewed positions are only opened', () => {
  loadPositions(graphical(92, 'A', { type: inputTypes.ADDITIONAL }))
  configurationData.readOnly = true
  dialog.showPositionAddDialog('add')
  // Only 92 has a stored position, so its edit button is the only one left; add and remove buttons
  // are missing everywhere.
  expect([...find('addPosTable').querySelectorAll('td button')].map(({ id }) => id)).toEqual(['editPosAdd1'])
  // Process 91 has no position, and opening it would mean creating one, which `edit` refuses in
  // read-only mode.
  doubleClick(rowOf('addPosTable', 0))
  expect(editDialog.$dialog).toBeNull()
})
