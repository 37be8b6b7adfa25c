/*
 * Runs the table of manually entered positions in a real browser and checks what it shows, refuses
 * and stores. The helper open loads positions and draws the table into a fresh panel; after that
 * the tests type into fields found by the description of their row and their label. The main
 * controller is replaced by spies that lead back to the table, so a save also triggers the update
 * that follows it. Stored data and shown fields are compared separately, since typed values reach
 * positionsData later than the screen.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import '../css/fields.css'
import '../css/layout.css'
import { listenForActions } from '../../global/actions.ts'
import { provide } from '../../modules.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { loadPositions, manual } from '../testing/positions.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { manualTable } from './manualTable.ts'

let coordinator: Spies

beforeEach(async () => {
  await openPageForDialogs()
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  listenForActions()
  spyModule('zod.view.mainLayout')
  // Two spies pass the call on to the table instead of just recording it. Without the first, the
  // table would not be redrawn after a save.
  coordinator = spyModule('zod.controller.mainEventController', {
    // The tab is the one that is seen.
    positionsModified: vi.fn(() => manualTable.updatePositions()),
    submitModifications: vi.fn(() => manualTable.saveModifications()),
  })
  provide('zod.presenter.manualTable', manualTable)
})

/**
 * The positions have to be loaded before initialize draws them. Replacing the whole body removes
 * the panel and any dialog that an earlier test left there.
 */
function open(...positions: RepairPosition[]): void {
  loadPositions(...positions)
  const panel = document.createElement('div')
  panel.id = 'zidAdManualTable'
  document.body.replaceChildren(panel)
  manualTable.initialize(panel)
  manualTable.resize()
}

const all = <E extends HTMLElement = HTMLInputElement>(selector: string): E[] => [
  ...document.querySelectorAll<E>(selector),
]
/**
 * Rows that a filter or the search hides stay in the document, so they have to be sorted out here.
 */
const rows = () => all<HTMLTableRowElement>('#minimalTable tbody tr').filter(({ hidden }) => !hidden)
const nameIn = (row: Element) => row.querySelector<HTMLInputElement>('[id$="_processNameDamageScope"]')!
const names = () => rows().map((row) => nameIn(row).value)
/**
 * Goes by the text now in the name field, not by the stored name. After renaming a row the new
 * name must be used, and an empty string finds a row just created. Of several rows with one name
 * it gives the first.
 */
const rowOf = (name: string) => rows().find((row) => nameIn(row).value === name)!
const input = (name: string, label: string) => rowOf(name).querySelector<HTMLInputElement>(`[aria-label="${label}"]`)!
const button = (name: string, label: string) => rowOf(name).querySelector<HTMLElement>(`[aria-label="${label}"]`)!
const tick = (name: string) => rowOf(name).querySelector<HTMLElement>('.zidAdDamageScopeButton')!.click()
/**
 * Reads the number fields of the whole page, hidden rows included. Rows whose kind of work has no
 * such field are missing from the list.
 */
const numbers = () => all('[id$="_workNumber"]').map(({ value }) => value)
/**
 * Gives one array for each stored position, in stored order, with null for a member that is not
 * set.
 */
const stored = (...members: string[]) =>
  positionsData.currentPositions.map((position) => members.map((member) => position[member] ?? null))

function changeCode(name: string, code: string): void {
  const select = rowOf(name).querySelector<HTMLSelectElement>('.minimalSelRepairCode')!
  // Setting the value from code fires no event, so the change is sent by hand. It has to bubble to
  // reach a listener further up.
  select.value = code
  select.dispatchEvent(new Event('change', { bubbles: true }))
}

/**
 * Waits until exactly one dialog with an OK button is open, and reads the text before the click
 * closes it. A test that expects no message must not call this, as it would wait in vain.
 */
async function confirmMessage(): Promise<string> {
  await expect.poll(() => all('dialog .btn_ok').length).toBe(1)
  const text = all('.zidAdMsgDlg')[0]!.innerText
  all('dialog .btn_ok')[0]!.click()
  return text
}

/**
 * A line is complete by default, with one hour of work, so that a test can leave out what it is
 * not about. Values in more win over these.
 */
const line = (name: string, code: string, number: string | null, more: Partial<RepairPosition> = {}) =>
  manual(name, code, { manualWorkTime: 1, time: 1, workPositionNumber: number, ...more })
/**
 * The time has three decimals on purpose: if a save rewrote untouched fields from their rounded
 * display, 0.333 would not survive.
 */
const bulb = line('Bulb', 'E', '1000', { price: 5, time: 0.333 })
const sill = line('Sill', 'I', '1001')
const roof = line('Roof', 'L', '1002', { lacquerMaterial: 50 })

test('a name that is longer than its column is seen whole unless it is being typed', async () => {
  open(line('Deformationselement rechts', 'E', '1000'))
  const [cover] = all<HTMLElement>('.minimalName')
  expect(cover!.innerText).toBe('Deformationselement rechts')
  // While the name is typed the cover has to give way to the field. On blur it returns with the
  // new text.
  await userEvent.fill(nameIn(rows()[0]!), 'Deformationselement links')
  expect(cover!.checkVisibility({ visibilityProperty: true })).toBe(false)
  nameIn(rows()[0]!).blur()
  expect(cover!.innerText).toBe('Deformationselement links')
})

test.each([1180, 1366])('quantities, prices and percentages can be read on a screen of %i pixels', async (width) => {
  await page.viewport(width, 820)
  const more = { price: 12500, amount: 12, discountPercentage: 10, nfaPercentage: 20 }
  const flat = { manualWorkTime: 6, workFlatRate: 350, lacquerMaterial: 65 }
  open(line('Deformationselement rechts', 'E', '1000', more), line('Roof', 'L', '1002', flat))
  // In German they are short, and make no room.
  for (const title of all<HTMLElement>('#minimalTable th')) title.textContent = ''
  // Content that is wider than its box gives a scrollWidth above the clientWidth, which means that
  // something is cut off.
  const isWhole = ({ scrollWidth, clientWidth }: Element) => scrollWidth <= clientWidth
  const shown = ['amount', 'price', 'discount', 'newForOld'].map((field) => all(`[id$="_${field}"]`)[0]!)
  // The panel as a whole must fit too, otherwise the fields would be readable only after scrolling
  // sideways.
  expect(isWhole(document.querySelector('#zidAdManualTable')!)).toBe(true)
  const whole = ['12,00', '12.500,00', '10,00', '20,00'].map((text) => [text, true])
  expect(shown.map((own) => [own.value, isWhole(own)])).toEqual(whole)
})

test('damage is typed line by line', async () => {
  open()
  expect(document.body.innerText).toContain('Nothing is entered yet')
  manualTable.createNewPosition()
  // Typing without a click works because a new row puts the focus into its name field.
  await userEvent.keyboard('Sliding door')
  expect([manualTable.isNewPositionPossible(), manualTable.saveModifications()]).toEqual([false, false])
  // The end of the pattern makes sure that no further line follows the reason, so the one missing
  // value is not reported twice.
  expect(await confirmMessage()).toMatch(/Line 1 \(Sliding door\)\nPlease enter a working time or a price\.(?!\n)/)

  await userEvent.fill(input('Sliding door', 'Price, net'), '480')
  await userEvent.fill(input('Sliding door', 'Working time'), '2,5')
  manualTable.createNewPosition()
  await userEvent.keyboard('Step')
  changeCode('Step', 'I')
  await userEvent.fill(input('Step', 'Working time'), '1')
  // Two complete rows are on the screen, yet nothing is stored before saveModifications.
  expect(stored()).toEqual([])
  expect(manualTable.saveModifications()).toBe(true)
  // The first number given is 1000, and the next is one higher. A row starts with the code E, and
  // 2,5 is read with a decimal comma as 2.5.
  expect(stored('type', 'processName', 'repairCode', 'price', 'time', 'workPositionNumber')).toEqual([
    [inputTypes.MANUAL, 'Sliding door', 'E', 480, 2.5, '1000'],
    [inputTypes.MANUAL, 'Step', 'I', null, 1, '1001'],
  ])
  expect([manualTable.hasModifications(), names()]).toEqual([false, ['Sliding door', 'Step']])
})

test('nothing is painted for its material alone because the time was left empty', async () => {
  open(roof)
  // The paint material of 50 is still there, but it is no substitute for the time.
  await userEvent.fill(input('Roof', 'Painting time'), '')
  expect(manualTable.saveModifications()).toBe(false)
  expect(await confirmMessage()).toContain('Painting time: Please enter a value.')
  const kind = input('Roof', 'Work entered as')
  // The other way of entering the work asks for a flat amount instead of a time. In the end the
  // amount is stored as price and the time is null.
  await userEvent.selectOptions(kind, '6')
  expect(manualTable.saveModifications()).toBe(false)
  expect(await confirmMessage()).toContain('Flat amount with material, net: Please enter a value.')
  await userEvent.fill(input('Roof', 'Flat amount with material, net'), '300')
  expect([manualTable.saveModifications(), stored('price', 'time')]).toEqual([true, [[300, null]]])
})

test('what dents cost is only shown, and their paint has their description', async () => {
  const dents = { type: inputTypes.HAIL_DAMAGE, costComparision: 1, method: 2, dentsCount: 60, prePressTime: 3.4 }
  // The dents and their paint are two positions of the same name, and the table shows them as one
  // row.
  open(line('Roof', 'I', '1000', { ...dents, manualWorkTime: 0, time: null }), {
    ...line('Roof', 'L', null, { type: inputTypes.HAIL_DAMAGE, lacquerLevel: 0 }),
    ...{ manualWorkTime: 0, time: null },
  })
  const [row] = rows()
  expect(row!.querySelectorAll('.col_4 :is(input, select)').length).toBe(0)
  // The 3,40 h come from prePressTime, as the position itself has no time.
  expect(row!.querySelector<HTMLElement>('.col_4')!.innerText).toBe('3,40 h')
  // Selecting the text lets the typing replace it instead of adding to it.
  nameIn(row!).select()
  await userEvent.keyboard('Roof panel')
  expect(manualTable.saveModifications()).toBe(true)
  // The one name field renames both positions, while the number of dents stays untouched.
  expect(stored('processName', 'repairCode', 'manualWorkTime', 'dentsCount')).toEqual([
    ['Roof panel', 'I', 0, 60],
    ['Roof panel', 'L', 0, null],
  ])
})

test('a phone, too, shows the paint level, without which a typed time counts nothing', async () => {
  // The size is remembered and set again at the end, because the viewport outlasts the test.
  const { innerWidth, innerHeight } = window
  await page.viewport(390, 844)
  open({ ...roof, lacquerLevel: 0 })
  expect(all('[id$="_lacquerLevel"]').map((level) => [level.value, level.checkVisibility()])).toEqual([['0', true]])
  await page.viewport(innerWidth, innerHeight)
})

test('titles tell percentages from amounts', () => {
  open(bulb)
  // Line breaks and repeated blanks in a heading depend on the layout, so they are reduced to
  // single blanks.
  const titles = all('#minimalTable th').map(({ innerText }) => innerText.replaceAll(/\s+/g, ' ').trim())
  expect(titles).toEqual(
    expect.arrayContaining(['Price, net / Paint material', 'Discount %', 'New-for-old deduction %']),
  )
  // The query gives null if no field has the label, so this proves that both labels exist.
  expect([input('Bulb', 'Price, net'), input('Bulb', 'Discount %')]).not.toContain(null)
})

test('a changed value is taken over, and only that', async () => {
  open(bulb, sill)
  expect([manualTable.isUndoPossible(), manualTable.isNewPositionPossible()]).toEqual([false, true])
  await userEvent.fill(input('Bulb', 'Price, net'), '7')
  // The change is known to the table, but the stored price is still 5.
  expect([manualTable.hasModifications(), stored('price')]).toEqual([true, [[5], [null]]])
  // Modified means different from what is stored: typing the old value again ends the
  // modification.
  await userEvent.fill(input('Bulb', 'Price, net'), '5')
  expect(manualTable.hasModifications()).toBe(false)
  await userEvent.fill(input('Bulb', 'Price, net'), '7,5')
  expect(manualTable.saveModifications()).toBe(true)
  expect(stored('price', 'time')).toEqual([
    [7.5, 0.333],
    [null, 1],
  ])
  // The unchanged Sill must not be among the modified positions, and the rest of the application
  // is told once.
  expect(positionsData.modifiedPositions).toHaveLength(1)
  expect(coordinator.positionsModified).toHaveBeenCalledExactlyOnceWith(true)
})

test('what was missing all along is asked for only in a row that is changed', async () => {
  // Neither time nor price is set, so this line would be refused if it were new.
  open(line('Old', 'E', '1000', { time: null, manualWorkTime: 0 }))
  await userEvent.click(nameIn(rows()[0]!))
  // Going through the field without changing it is no modification and raises no demand.
  await userEvent.keyboard('{Tab}')
  expect(manualTable.isUndoPossible()).toBe(false)
  await userEvent.fill(nameIn(rows()[0]!), 'New')
  expect(manualTable.hasInputErrors()).toBe(true)
  // With the old name back, the row counts as unchanged again and its mark disappears.
  await userEvent.fill(nameIn(rows()[0]!), 'Old')
  expect([manualTable.isUndoPossible(), all('.zidAdInputInvalid')]).toEqual([false, []])
})

test('the work number orders the rows, and whoever has none gets one', async () => {
  // Compared as text, 1010 would come before 5; the rows are ordered by value. The two without a
  // number follow and continue from the highest, with 1011 and 1012.
  open(line('Late', 'I', '1010'), line('First new', 'I', null), line('Early', 'I', '5'), line('Second new', 'I', null))
  expect([names(), numbers()]).toEqual([
    ['Early', 'Late', 'First new', 'Second new'],
    ['5', '1010', '1011', '1012'],
  ])
  // A number given on opening is a modification that is not stored yet, so the position still has
  // null.
  expect([manualTable.hasModifications(), stored('workPositionNumber')[1]]).toEqual([true, [null]])
  manualTable.undoModifications()
  // Undoing leaves the given numbers on the screen but no longer counts them as something to undo.
  expect([manualTable.isUndoPossible(), numbers()]).toEqual([false, ['5', '1010', '1011', '1012']])

  positionsData.resetToDefaults()
  open(line('Removed', 'I', '1004'), line('Alone', 'I', null))
  tick('Removed')
  manualTable.deleteSelected()
  // The row got 1005 as the successor of 1004 when the table was opened, and keeps it when 1004 is
  // deleted.
  expect(numbers()).toEqual(['1005'])
})

// Each case names the code, the fields in the order of the columns and the paint method. The code
// L comes twice, since method 3 has no paint level.
test.each<[string, string[], number]>([
  [
    'E',
    ['processName', 'workTime', 'workType', 'amount', 'partNumber', 'price', 'discount', 'newForOld', 'workNumber'],
    1,
  ],
  ['I', ['processName', 'workTime', 'workType', 'workNumber'], 1],
  ['R', ['processName', 'workTime', 'workType', 'price'], 1],
  ['K', ['processName', 'discount'], 1],
  ['L', ['processName', 'lacquerTime', 'lacquerLevel', 'lacquerMaterial', 'discount', 'newForOld', 'workNumber'], 1],
  ['L', ['processName', 'lacquerTime', 'lacquerMaterial', 'discount', 'newForOld', 'workNumber'], 3],
  ['P', ['processName', 'workTime', 'workNumber'], 1],
])('work of the kind %s shows the fields %s', (code, fields, selectedLacquerMethod) => {
  // The method has to be set before open, because it decides which fields are drawn.
  activityRelatedData.CalculationFactor = { selectedLacquerMethod }
  open(line('Work', code, '1'))
  const cells = all('tbody td:nth-child(n + 3) > div')
  // The third part of the id, split at underscores, names the field. Rows for the type of time lie
  // in the same cell and are left out.
  const shown = cells.map((cell) => cell.querySelector('[id$="Row"]:not([id*="TimeType"])')!.id.split('_')[2])
  // The name has an id of its own form and is translated here, which keeps the table of cases
  // short.
  expect(shown).toEqual(fields.map((field) => (field === 'processName' ? 'processNameDamageScopeRow' : `${field}Row`)))
  expect(rowOf('Work').querySelector<HTMLSelectElement>('.minimalSelRepairCode')!.value).toBe(code)
})

test('other work keeps its name and number, and needs new values', async () => {
  open(bulb, sill)
  changeCode('Bulb', '/')
  // The price of 5 belonged to the former work and is gone, so the row has an error until new
  // values are typed.
  expect([input('Bulb', 'Price, net').value, manualTable.hasInputErrors()]).toEqual(['', true])
  await userEvent.fill(input('Bulb', 'Price, net'), '5')
  await userEvent.fill(input('Bulb', 'Working time'), '2')
  changeCode('Sill', 'N')
  await userEvent.fill(input('Sill', 'Price, net'), '30')
  expect(manualTable.saveModifications()).toBe(true)
  // The lnr stays at 100 and 101, so the positions are changed in place and not replaced. The time
  // of Sill, which was 1, is cleared, as the new work has none.
  expect(stored('processName', 'repairCode', 'price', 'time', 'workPositionNumber', 'lnr')).toEqual([
    ['Bulb', '/', 5, 2, '1000', 100],
    ['Sill', 'N', 30, null, '1001', 101],
  ])
})

test.each(['E', 'N'])('nothing of the former work %s counts unseen', async (code) => {
  const former = { amount: 3, discountPercentage: 10, nfaPercentage: 50, partNumber: 'X', price: 100 }
  // These values have no field in the row after the change, so a remainder would take effect
  // without anyone seeing it.
  const deducted = { preDamagePercentage: 40, preDamageFlatValue: 90, wearAdditional: 5, wearAge: 8, wearMileage: 9000 }
  open(line('Part', code, '1000', { ...former, ...deducted }))
  changeCode('Part', '/')
  await userEvent.fill(input('Part', 'Price, net'), '40')
  await userEvent.fill(input('Part', 'Working time'), '1')
  expect(manualTable.saveModifications()).toBe(true)
  // The 40 is the newly typed price, not the former 100. The keys of both objects serve as the
  // list of members to check.
  expect(stored(...Object.keys(former))).toEqual([[null, null, null, null, 40]])
  expect(stored(...Object.keys(deducted))).toEqual([[null, null, null, null, null]])
})

test('no two positions have the same description', async () => {
  open(bulb, sill, roof)
  await userEvent.fill(nameIn(rowOf('Sill')), 'Bulb')
  // This change is valid in itself, but one faulty row holds back the save of all.
  await userEvent.fill(input('Roof', 'Painting time'), '3')
  expect(manualTable.saveModifications()).toBe(false)
  expect(await confirmMessage()).toContain('Line 2 (Bulb)\nDescription: Another position has this description')
  // Either of the two can give way.
  await userEvent.fill(nameIn(rows()[0]!), 'bulb')
  // With the codes E and I, a difference in case is enough here for both names to be accepted.
  expect([manualTable.hasInputErrors(), manualTable.saveModifications()]).toEqual([false, true])
  // Both renamed positions come after Roof, since they are removed and entered again under the new
  // name. That accounts for the two removed positions below.
  expect(stored('processName', 'workPositionNumber')).toEqual([
    ['Roof', '1002'],
    ['bulb', '1000'],
    ['Bulb', '1001'],
  ])
  expect(positionsData.removedPositions).toHaveLength(2)
})

test('a row says what is wrong in it, but asks for nothing that its user has yet to type', async () => {
  open(bulb, sill, roof)
  // A row without a reason gives an empty text, so the array shows at once which row complains.
  const said = () => rows().map((row) => row.querySelector<HTMLElement>('.minimalReasons')?.innerText ?? '')
  const taken = expect.stringContaining('Another position has this description')
  await userEvent.fill(nameIn(rowOf('Sill')), 'Bulb')
  // The complaint stands in the row that was changed, not in the one that had the name first.
  expect([manualTable.isNewPositionPossible(), said()]).toEqual([false, ['', taken, '']])
  await userEvent.fill(nameIn(rows()[0]!), 'Lamp')
  // Changing the other row also clears the reason, so a new name has to be checked against more
  // than its own row.
  expect([manualTable.isNewPositionPossible(), said()]).toEqual([true, ['', '', '']])
  await userEvent.fill(input('Lamp', 'Discount %'), '120')
  expect(said()).toEqual([expect.stringMatching(/^Discount.*: .*100/), '', ''])
  await userEvent.fill(input('Lamp', 'Discount %'), '')
  expect(said()).toEqual(['', '', ''])

  manualTable.createNewPosition()
  // The new row is incomplete, but says nothing as long as nobody has tried to save it.
  expect(said()).toEqual(['', '', '', ''])
  await userEvent.keyboard('Roof')
  // A name already taken is reported during typing, as more input in other fields would not cure
  // it. Two words later it is free again.
  expect(said()).toEqual(['', '', '', taken])
  await userEvent.keyboard(' lining')
  expect(said()).toEqual(['', '', '', ''])
  manualTable.saveModifications()
  await confirmMessage()
  // The missing time or price is named only after the attempt to save.
  expect(said()).toEqual(['', '', '', 'Please enter a working time or a price.'])
})

test('neither a new description nor a new code makes a twin of another line, whatever the case', async () => {
  open(bulb, line('Clip', 'E', '1001', { price: 1 }), line('Bulb', 'I', '1002'))
  // The fields themselves are kept, because two rows are called Bulb and a search by name would
  // find just the first.
  const [first, second] = rows().map(nameIn)
  const rename = (field: HTMLInputElement, name: string): void => {
    field.value = name
    field.dispatchEvent(new Event('change', { bubbles: true }))
  }
  rename(second!, 'BULB')
  // The row at index 1 is blamed, since BULB and Bulb have the same code E. The third row is no
  // twin, as its code is I.
  expect(manualTable.errorPositions).toEqual([1])
  rename(first!, 'Lamp')
  expect(manualTable.errorPositions).toEqual([])
  rename(first!, 'Bulb')
  // Although the first row was changed last, the second is the one reported.
  expect(manualTable.errorPositions).toEqual([1])
  rename(second!, 'Clip')
  expect(manualTable.errorPositions).toEqual([])

  // The first row now has both the name and the code of the third, so this time the changed code
  // makes the twin.
  changeCode('Bulb', 'I')
  await userEvent.fill(input('Bulb', 'Working time'), '2')
  expect(manualTable.saveModifications()).toBe(false)
  expect(await confirmMessage()).toContain('Line 1 (Bulb)\nDescription: Another position has this description')
})

test('chosen rows are deleted, and what is typed in the others stays', async () => {
  open(bulb, sill, roof)
  await userEvent.fill(input('Roof', 'Paint material'), '60')
  tick('Bulb')
  expect(manualTable.isDeletePossible()).toBe(true)
  expect(manualTable.deleteSelected()).toBe(true)
  expect([names(), manualTable.isDeletePossible()]).toEqual([['Sill', 'Roof'], false])
  // Deleting takes effect at once, without storing the rest: the paint material is 50 in the data
  // and still 60 in its field.
  expect([stored('lacquerMaterial'), input('Roof', 'Paint material').value]).toEqual([[[null], [50]], '60'])

  manualTable.createNewPosition()
  // The new row has no name yet, so the empty string finds it.
  tick('')
  manualTable.deleteSelected()
  // By now the 60 is stored as well, although saveModifications was not called directly.
  expect([stored('lacquerMaterial'), names()]).toEqual([
    [[null], [60]],
    ['Sill', 'Roof'],
  ])

  document.getElementById('minimal_selectAll')!.click()
  manualTable.deleteSelected()
  expect([names(), document.body.innerText]).toEqual([[], expect.stringContaining('Nothing is entered yet')])
})

test('nobody deletes what a filter or a search hides', async () => {
  open(bulb, sill, { ...line('Waste', 'A', '1003', { price: 3 }), type: inputTypes.ADDITIONAL })
  // Gives the counts on the visible filter buttons: two manual positions and one additional.
  const shown = () => all('.zidAdFilterItem').flatMap((item) => (item.hidden ? [] : item.textContent.trim()))
  expect(shown()).toEqual(['2', '1'])
  tick('Bulb')
  document.getElementById('showAdditional')!.click()
  // Bulb is still ticked, but hidden by the filter, and so does not count for deletion.
  expect([names(), manualTable.isDeletePossible()]).toEqual([['Waste'], false])
  document.getElementById('showAdditional')!.click()
  // The search ignores case and looks inside the word: IL finds Sill.
  await userEvent.fill(document.getElementById('zidAdMinimalSearchInput')!, 'IL')
  expect(names()).toEqual(['Sill'])
  await userEvent.fill(input('Sill', 'Working time'), '3')
  // The search stays in force after the save and the redrawing that follows it.
  expect([manualTable.saveModifications(), names()]).toEqual([true, ['Sill']])
  document.getElementById('minimal_selectAll')!.click()
  manualTable.deleteSelected()
  // Choosing all rows took just Sill, the one in view. Bulb and Waste were hidden by the search
  // and are still there.
  expect(names()).toEqual(['Bulb', 'Waste'])

  // A row that is to be filled in is always seen.
  document.getElementById('showAdditional')!.click()
  manualTable.createNewPosition()
  // With the filter on, the new row would not fit it and could not be filled in, so all rows are
  // shown again.
  expect(names()).toEqual(['Bulb', 'Waste', ''])
})

test('rows change their places with their numbers', async () => {
  open(bulb, line('Far', 'I', '1010'), line('Risk', 'R', '1011', { price: 1 }), line('Last', 'I', '1012'))
  // The argument stands for a row and not for its current place: the second call finds Far at the
  // top already and changes nothing. The last call puts Last above Risk.
  manualTable.moveUp(1)
  manualTable.moveUp(1)
  manualTable.moveUp(3)
  // The numbers stay in their places and the rows trade them: Far now has 1000 and Bulb 1010. Risk
  // has no number field, which is why three numbers face four rows.
  expect([names(), numbers()]).toEqual([
    ['Far', 'Bulb', 'Last', 'Risk'],
    ['1000', '1010', '1011'],
  ])
  expect(rowOf('Risk').querySelector('.minimal_moveBtns')).toBeNull()
  manualTable.saveModifications()
  expect(names()).toEqual(['Far', 'Bulb', 'Last', 'Risk'])

  // The drop lands two pixels below the upper edge of Far, which puts the dragged row before it.
  await userEvent.dragAndDrop(rowOf('Last').cells[0]!, rowOf('Far').cells[0]!, { targetPosition: { x: 5, y: 2 } })
  // Unlike moveUp, dragging numbers the rows without gaps from 1000 on.
  expect([names(), numbers()]).toEqual([
    ['Last', 'Far', 'Bulb', 'Risk'],
    ['1000', '1001', '1002'],
  ])
  manualTable.saveModifications()
  // Risk is numbered along although its row does not show it.
  expect(stored('processName', 'workPositionNumber')).toContainEqual(['Risk', '1003'])
})

test('a new order leaves the numbers of a maker’s list alone', async () => {
  // The last number contains blanks and is not part of the running count, so the two others share
  // 1000 and 1001 among themselves.
  open(line('First', 'I', '1000'), line('Second', 'I', '1001'), line('Listed', 'I', '51 01 00'))
  await userEvent.dragAndDrop(rowOf('Second').cells[0]!, rowOf('First').cells[0]!, { targetPosition: { x: 5, y: 2 } })
  expect([names(), numbers()]).toEqual([
    ['Second', 'First', 'Listed'],
    ['1000', '1001', '51 01 00'],
  ])
})

test('input survives when the server answers to an earlier save', async () => {
  open(bulb, sill, roof)
  // This text is no number. It cannot be stored anywhere, so it survives the update only if the
  // field itself is kept.
  await userEvent.fill(input('Sill', 'Working time'), 'x')
  await userEvent.fill(nameIn(rowOf('Roof')), 'Roof rail')
  await userEvent.fill(input('Bulb', 'Price, net'), '20')
  // The answer brings an additional position and another order, but the three known ones keep
  // their lnr of 100 to 102. Nothing that was typed is contained in it.
  loadPositions(
    { ...line('New', 'I', '1'), lnr: 7 },
    ...[roof, bulb, sill].map((each, index) => ({ ...each, lnr: [102, 100, 101][index] })),
  )
  manualTable.updatePositions()
  expect(names()).toEqual(['New', 'Bulb', 'Sill', 'Roof rail'])
  // Typing goes on in the price of Bulb, where 20 becomes 205. The focus and the place of the
  // cursor must therefore outlast the update.
  await userEvent.keyboard('5')
  expect([input('Sill', 'Working time').value, input('Bulb', 'Price, net').value]).toEqual(['x', '205'])
  expect(manualTable.saveModifications()).toBe(false)
  await confirmMessage()
  await userEvent.fill(input('Sill', 'Working time'), '4')
  expect(manualTable.saveModifications()).toBe(true)
  // Sorted, because the order in which the positions are stored is of no interest here.
  expect(stored('processName', 'price', 'time').toSorted()).toEqual([
    ['Bulb', 205, 0.333],
    ['New', null, 1],
    ['Roof rail', null, 1],
    ['Sill', null, 4],
  ])
})

test('positions are opened once nothing typed can be lost', async () => {
  open(bulb, sill)
  await userEvent.fill(input('Bulb', 'Price, net'), '6')
  button('Sill', 'Edit position').click()
  // The dialog stays closed, as the price of 6 exists only in the table so far.
  expect(await confirmMessage()).toContain('not saved yet')
  expect(coordinator.showEditDialog).not.toHaveBeenCalled()
  browserData.mobileMode = true
  button('Bulb', 'Edit position').click()
  expect(coordinator.showEditDialog).toHaveBeenCalledExactlyOnceWith(positionsData.currentPositions[0])
  // In the mobile mode the dialog opens, and the typed price has been stored by then.
  expect(stored('price')).toEqual([[6], [null]])
  manualTable.createNewPosition()
  all('[id$="_workNumber"]').at(-1)!.focus()
  button('', 'Edit position').click()
  // A row without any input has nothing to edit. The button leads to its name field instead and
  // adds no further row.
  expect([names(), document.activeElement]).toEqual([['Bulb', 'Sill', ''], nameIn(rows().at(-1)!)])
})

test('Tab in the last row begins another one', async () => {
  open(bulb, sill)
  // The number is the last field of the row, so leaving it with Tab goes past the end of the
  // table.
  await userEvent.click(all('[id$="_workNumber"]').at(-1)!)
  await userEvent.keyboard('{Tab}Lamp')
  expect(names()).toEqual(['Bulb', 'Sill', 'Lamp'])
  all('[id$="_workNumber"]').at(-1)!.focus()
  // Lamp has neither time nor price yet, so Tab brings a message and no fourth row.
  await userEvent.keyboard('{Tab}')
  await confirmMessage()
  expect(names()).toHaveLength(3)
})

test('a new row that stays empty keeps nobody from saving, and goes', async () => {
  open(bulb, sill)
  await userEvent.fill(input('Bulb', 'Price, net'), '6')
  await userEvent.click(all('[id$="_workNumber"]').at(-1)!)
  await userEvent.keyboard('{Tab}')
  // While one row is empty a second cannot be added, although the empty one is not an error.
  expect([names(), manualTable.isNewPositionPossible()]).toEqual([['Bulb', 'Sill', ''], false])
  expect([manualTable.hasInputErrors(), manualTable.saveModifications()]).toEqual([false, true])
  // The save stores the price of Bulb and takes the empty row away without a message.
  expect([names(), stored('price')]).toEqual([
    ['Bulb', 'Sill'],
    [[6], [null]],
  ])
  manualTable.createNewPosition()
  // A name is enough to make the row count as begun, and from then on it must be complete.
  await userEvent.keyboard('Lamp')
  expect([manualTable.hasInputErrors(), manualTable.saveModifications()]).toEqual([true, false])
  await confirmMessage()
})

test('a calculation for viewing is only shown', () => {
  // Has to be set before open, because the fields are drawn as disabled or read-only.
  configurationData.readOnly = true
  open(bulb, line('No number', 'I', null))
  expect(all('tbody :is(input, select):not(:disabled, :read-only)')).toEqual([])
  manualTable.createNewPosition()
  tick('Bulb')
  // Creating and ticking have no effect. The line without a number also gives nothing to undo,
  // unlike in a table that can be edited.
  expect([names(), manualTable.isUndoPossible(), manualTable.isDeletePossible()]).toEqual([
    ['Bulb', 'No number'],
    false,
    false,
  ])
})
