/*
 * Tries the hail panel in a real browser page, from the choice of the method to the stored
 * positions. Each test starts from the same configuration and a server that answers with made-up
 * times. The usual path is to load positions, open the panel, enter values by the ids of the
 * fields, wait for the cells of the comparison, confirm, and look at what was stored. Positions
 * have to be loaded before the panel opens, since the method and the shared ticks follow from
 * them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { answeringPage } from '../../../../testing/answeringPage.ts'
import { eventCoordinator } from '../../../controller/neighbours.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import {
  enter,
  expectCells,
  field,
  hail,
  openPageForHail,
  openTab,
  showHailPanel,
  storedHail,
} from '../../../testing/hail.ts'
import { loadPositions } from '../../../testing/positions.ts'

/**
 * Choosing a method is an entry like any other, so it can be mixed with values in one call of
 * `enter`, where the order of the members matters.
 */
const choice = (key: string) => ({ zidAdHailMethod: key })
const [commission, bvat, civd, huk] = [choice('1'), choice('2'), choice('15'), choice('16')]

beforeEach(async () => {
  await openPageForHail()
  // With one step in each table, any count that is allowed gets 2.5 hours for pressing and 1.1
  // before painting.
  Object.assign(configurationData.hailDamageWorkTimes, { A: { 0: { 50: 2.5 } }, V: { 999: { 50: 1.1 } } })
  Object.assign(configurationData, {
    isHailHUKAvailable: true,
    hailHUKWages: { 20: { 10: 100, 50: 300, 100: 500 } },
    labelRustzeit: 1,
    labelFinish: 0.5,
    labelFehleruausles: 25,
    hailDamageCivdRefNumbers: { '30#20': 5 },
    hailDamageCivdEffort: { '5#4': { time: 2, material: 50 } },
  })
  // Painting takes an hour for each level.
  answeringPage(({ prepressLacquerPos = '{}' }) => ({ laquerTime: JSON.parse(prepressLacquerPos).lacquerLevel }))
})

/**
 * An error starts with the label of its field; the text after the colon is left out of the
 * comparison.
 */
const labelsOf = (errors: string[]) => errors.map((error) => error.split(':')[0])
/**
 * Also false when a parent hides the element, as with the fields of a closed tab.
 */
const isShown = (id: string) => field(id).checkVisibility()

test('a method without its tables is not offered', () => {
  const offered = () => [...field('zidAdHailMethod').querySelectorAll('option')].map(({ text }) => text)
  showHailPanel()
  expect(offered()).toEqual(['CIVD', 'BVAT', 'German Commission', 'HUK'])
  // The change of the data shows once the panel is opened again, as the entries are put together
  // while it is drawn.
  Object.assign(configurationData, { isHailHUKAvailable: false, hailDamageCivdEffort: {} })
  showHailPanel()
  expect(offered()).toEqual(['BVAT', 'German Commission'])
})

test('the Commission has a table for each tab and a hard limit, and its position opens again', async () => {
  const { confirm } = showHailPanel()
  enter({ ...commission, pressDentsCount: '300' })
  // 2.5 hours make 250. Before painting it is 110 for the dents and 300 for the three hours of
  // paint level 3.
  await expectCells({ Press: '250,00', Prepress: '410,00' })
  enter({ pressDentsCount: '301' })
  await expectCells({ Press: '-', Prepress: '-' })
  expect([field('pressPressTimeHours').value, confirm()]).toEqual(['', [expect.stringContaining('300')]])

  openTab('prepress')
  // The type for a flat price is chosen but no price entered, so the position is stored as a
  // computed one, with the 1.1 hours of the table.
  enter({ prePressDentsCount: '30', prePressWorkTimeType: '2' })
  expect([field('prePressPressWageTotal').value, confirm()]).toEqual(['110,00', []])
  expect(storedHail()).toMatchObject([
    { method: 1, costComparision: 3, dentsCount: 30, dents20Count: 30, manualWorkTime: 0, prePressTime: 1.1 },
    { method: 1, lacquerLevel: 3 },
  ])
  showHailPanel()
  await expectCells({ Press: '250,00', Prepress: '410,00' })
})

test('HUK prices both tabs, and a flat price stands for everything', async () => {
  const { confirm } = showHailPanel()
  enter({ ...huk, pressDentsCount: '30', presshasAluminium: true })
  // 550 is 300 × 1.25 plus extras of 175. Before painting it is 225 plus the same extras, and 200
  // for the paint.
  await expectCells({ Press: '550,00', Prepress: '600,00' })
  // The table has prices for size 20 alone, so both variants lose their amount and the tab says
  // why.
  enter({ pressDentsSize: '40' })
  await expectCells({ Press: '-', Prepress: '-' })
  expect(field('pressDentsCountLimit').textContent).toContain('no price')

  openTab('prepress')
  enter({ prePressPrice: '300', prePressLacquerTimeType: '2', prePressLacquerPrice: '120' })
  // 300 for the dents and 120 for the paint, both flat.
  await expectCells({ Prepress: '420,00', PrepressLq: '-' })
  // Two wrong entries at once: both have to be reported in one go, not one after the other.
  enter({ prePressDentsCount: '', prePressPrice: '-1' })
  await expectCells({ Press: '-' })
  expect(labelsOf(confirm())).toEqual(['Number of dents', 'Lump sum, net'])
  enter({ prePressDentsCount: '30', prePressPrice: '1.234,50' })
  confirm()
  // The size of 40 has no price in the table, yet the repair is stored, because the flat price
  // stands for it.
  expect(storedHail()).toMatchObject([
    { method: 16, price: 1234.5, hasAluminium: 1, dentsSize: 40, readError: true },
    { method: 16, price: 120 },
  ])
})

test('the extras of HUK come from the other parts and go back to those in the dialog', () => {
  loadPositions(hail(55, 'I', { costComparision: 1, method: 16, dentsCount: 3, finishing: true }))
  const positions = {}
  // Both dialogs work on the same `positions` object, so the first part is among those that the
  // second one brings into line.
  const { map: lamp } = showHailPanel(55, positions)
  const { confirm } = showHailPanel(1234, positions)
  // The ticks are taken from the loaded repair, which has finishing but no setup.
  expect([field('pressIsSetupTime').checked, field('pressfinishing').checked]).toEqual([false, true])
  enter({ pressDentsCount: '3', pressfinishing: false, pressreadError: true })
  confirm()
  // Confirming the second part has changed the first: setup stays off, finishing goes off and the
  // reading of errors comes on.
  expect(lamp.I).toMatchObject({ isSetupTime: false, finishing: false, readError: true })
})

test.each([
  ['HUK', { method: 16, isSetupTime: true, finishing: true, readError: true }, '300,00'],
  ['BVAT', { method: 2, isSetupTime: true }, '200,00'],
])(
  'what is paid once by %s is not compared again on the next part, which names the one that pays',
  async (_, values, Press) => {
    vehicleDependentData.xlkoConstants = { hailSetupTime: 1 }
    const dents = { costComparision: 1, dentsCount: 30, dentsSize: 20, partPosition: 'W', finishing: false, ...values }
    loadPositions(hail(55, 'I', { ...dents, processName: 'Roof' }))
    showHailPanel()
    enter({ pressDentsCount: '30' })
    // For HUK, 300 is the bare price of 30 dents; the 175 of extras is charged with the roof.
    await expectCells({ Press })
    expect(field('pressIsSetupTimePayer').textContent).toContain('charged with: Roof')
    // On the part that pays there is nobody else to name.
    showHailPanel(55)
    expect(field('pressIsSetupTimePayer')).toBeNull()

    // The one that was entered first pays, whatever its number.
    loadPositions(hail(1234, 'I', { ...dents, processName: 'Wing' }), hail(55, 'I', { ...dents, processName: 'Roof' }))
    // The wing now comes first in the list, so the roof goes without the extras and names the
    // wing, although its own number is lower.
    showHailPanel(55)
    await expectCells({ Press })
    expect(field('pressIsSetupTimePayer').textContent).toContain('charged with: Wing')
    showHailPanel()
    expect(field('pressIsSetupTimePayer')).toBeNull()
  },
)

test('entries go along from method to method, and what does not count is not stored', () => {
  const { confirm } = showHailPanel()
  openTab('prepress')
  enter({ prePressDentsCount: '30', prePressDentsSize: '30', prePressTimeHours: '4' })
  enter(huk)
  // HUK has no size of 30, so the next one up is shown.
  expect(field('prePressDentsSize').value).toBe('40')
  // The count is entered while HUK is still in force, and the Commission follows. The count goes
  // along, and the 4 hours from before HUK are back.
  enter({ prePressDentsCount: '35', ...commission })
  expect([field('prePressDentsCount').value, field('prePressTimeHours').value]).toEqual(['35', '4,00'])
  enter(huk)
  confirm()
  // Stored by HUK, the same 4 hours are dropped, and the position counts as computed.
  expect(storedHail()[0]).toMatchObject({ dentsCount: 35, time: null, manualWorkTime: 0 })
})

test.each([
  ['BVAT', { method: 2, partPosition: 'W', isOutOfReach: true }, '290,00'],
  ['HUK', { method: 16, hasAluminium: 1, readError: true }, '400,00'],
])('a stored repair by %s opens with its amount, and is stored again as it was', async (_, values, Press) => {
  loadPositions(hail(1234, 'I', { costComparision: 1, dentsCount: 30, dentsSize: 20, ...values }))
  const { confirm } = showHailPanel()
  await expectCells({ Press })
  confirm()
  expect(storedHail()[0]).toMatchObject(values)
})

test('a flat price of painting that was entered among the ordinary fields is shown and kept', async () => {
  const prePressed = { costComparision: 3, method: 2 }
  loadPositions(
    hail(1234, 'I', { ...prePressed, dentsCount: 30, dentsSize: 20, partPosition: 'W' }),
    hail(1234, 'L', { ...prePressed, lacquerLevel: 2, manualWorkTime: 6, price: 150 }),
  )
  const { confirm } = showHailPanel()
  // 150 of these are the flat price of the paint, the other 120 the dents.
  await expectCells({ Prepress: '270,00' })
  confirm()
  expect(storedHail()).toMatchObject([{}, { price: 150 }])
})

test('CIVD has one tab, and says what its tables make of the density', async () => {
  const { confirm } = showHailPanel()
  // The entries for pressing come before the change to CIVD. The tab is gone afterwards, and the
  // count isn't taken over, because CIVD counts by the square metre.
  enter({ pressDentsCount: '30', pressTimeHours: '4', ...civd })
  expect([isShown('hailTab-pressTab'), isShown('zidAdHailPress'), field('civdDentsCount').value]).toEqual([
    false,
    false,
    '',
  ])
  // 250 is 2 hours at 100 plus 50 for material. 79 is still fine and 80 brings the advice to
  // renew; 29 is too few for the table, while 0 and an empty field are no entry at all. 121 shows
  // an amount, but is refused on confirming because the limit is 120.
  const cases: [density: string, amount: string, invalid: boolean, renew: boolean][] = [
    ['79', '250,00', false, false],
    ['0', '-', false, false],
    ['29', '⚠', true, false],
    ['80', '⚠ 250,00', false, true],
    ['', '-', false, false],
    ['121', '⚠ 250,00', false, true],
  ]
  for (const [civdDentsCount, Prepress, ...shown] of cases) {
    enter({ civdSurface: '4', civdDentSize: '20', civdDentsCount })
    // Waiting for the cells comes first, so that the warnings are read after the calculation has
    // finished.
    await expectCells({ Prepress, PrepressLq: '-' })
    expect([isShown('civdInvalid'), isShown('civdRenewInfo')]).toEqual(shown)
  }
  expect(confirm()).toEqual([expect.stringMatching(/^Dents per m².*120/)])
  enter({ civdDentsCount: '35' })
  confirm()
  // The repair keeps its surface in millimetres, 4000 by 1000, and the painting keeps it in
  // metres, 4 by 1.
  expect(storedHail()).toMatchObject([
    { method: 15, costComparision: 3, dentsCount: 35, dentsSize: 20, length: 4000, width: 1000, time: null },
    { method: 15, lacquerLevel: 0, length: 4, width: 1 },
  ])
  showHailPanel()
  await expectCells({ Prepress: '250,00' })
})

test.each([
  ['CIVD', { costComparision: 3, method: 15 }, bvat, '50'],
  ['CIVD', { costComparision: 3, method: 15 }, huk, '60'],
  ['BVAT', { costComparision: 1, method: 2, dentsCount: 3 }, huk, '60'],
  ['BVAT before painting', { costComparision: 3, method: 2, dentsCount: 3 }, huk, '60'],
])('a stored repair by %s keeps the size of its dents when it is counted by another method', (_, values, to, size) => {
  loadPositions(hail(1234, 'I', { ...values, dentsSize: 50 }))
  showHailPanel()
  enter(to)
  // Both tabs have to agree, even if the stored repair belonged to one of them. BVAT knows the
  // size of 50, HUK goes up to 60.
  expect([field('pressDentsSize').value, field('prePressDentsSize').value]).toEqual([size, size])
})

test.each([
  ['has it again after a look at HUK', {}, '50'],
  ['has that chosen by HUK', { pressDentsSize: '40' }, '40'],
])('the size of dents by BVAT, for which HUK has none: who returns %s', (_, chosen, size) => {
  loadPositions(hail(1234, 'I', { costComparision: 1, method: 2, dentsCount: 3, dentsSize: 50 }))
  showHailPanel()
  // HUK shows 60 in between. If the user leaves it alone, the 50 comes back; a 40 chosen there
  // replaces it for good.
  for (const entry of [huk, chosen, bvat]) enter(entry)
  expect([field('pressDentsSize').value, field('prePressDentsSize').value]).toEqual([size, size])
})

test('in Italy CIVD is compared at what the result charges, which has time for the layers of the paint', async () => {
  configurationData.productVariant = 'solvenra'
  answeringPage(({ prepressWorkPos }) => {
    const { method, dentsCount, dentsSize, length } = JSON.parse(prepressWorkPos ?? '{}')
    // The answer adds up what was sent, so the amount proves that density, size and length arrive:
    // 35 + 20 + 4000 = 4055.
    return { withoutLaquerPrepTime: method === 15 ? dentsCount + dentsSize + length : 0 }
  })
  showHailPanel()
  enter({ ...civd, civdSurface: '4', civdDentSize: '20', civdDentsCount: '35' })
  await expectCells({ Prepress: '4.055,00' })
  enter({ civdDentsCount: '' })
  await expectCells({ Prepress: '-' })
})

test('the surface of CIVD starts from the measures of the part, and leaves them alone', () => {
  selectablePartsData.partsByDvn[1234]!.lacquerManSize = true
  const { confirm } = showHailPanel()
  enter(civd)
  openTab('replace')
  enter({ replacelength: '2', replacewidth: '1,25' })
  openTab('prepress')
  // 2 by 1.25 metres are 2.5 square metres, rounded to 3.
  expect(field('civdSurface').value).toBe('3')
  enter({ civdSurface: '1', ...bvat, prePressDentsCount: '3' })
  confirm()
  // The surface of 1 was meant for CIVD. Back at BVAT, the repair has the measures of the part
  // again.
  expect(storedHail()[0]).toMatchObject({ length: 2, width: 1.25 })
})

test('a change of method with the cursor still in the count leaves the surface at the smallest', async () => {
  showHailPanel()
  // `fill` leaves the cursor in the field, so the change of method arrives while the count is
  // still being edited.
  await userEvent.fill(field('pressDentsCount'), '30')
  enter(civd)
  // 1 is the smallest surface, and the 30 from the count must not end up here.
  expect(field('civdSurface').value).toBe('1')
})

test('CIVD with a flat paint wage shows warnings only', async () => {
  // CIVD needs an hourly wage for painting; with this mode `hasCivdRates` refuses the rates.
  activityRelatedData.EuroLacquerFactor!.wageMode = 1
  showHailPanel()
  enter({ ...civd, civdSurface: '4', civdDentsCount: '30' })
  await expectCells({ Prepress: '⚠', PrepressLq: '⚠' })
  expect(isShown('civdLacquerWarning')).toBe(true)
})

/**
 * Pressing by BVAT beside pre-pressing with the key 3 is what makes the mixed mode. The lists of
 * methods expected further down follow the order in which the positions are loaded here; the
 * second is a replacement and has no method.
 */
function loadMixed(): void {
  const pulled = { costComparision: 3, method: 3 }
  loadPositions(
    hail(55, 'I', { costComparision: 1, method: 2, dentsCount: 5, time: 2 }),
    hail(77, 'E', { costComparision: 2, time: 3 }),
    hail(66, 'L', pulled),
    hail(66, 'I', { ...pulled, dents20Count: 40, prePressTime: 9 }),
    hail(44, 'I', { ...pulled, dents20Count: 20 }),
  )
}

test('in the mixed mode each tab counts by its own method', async () => {
  loadMixed()
  showHailPanel()
  enter({ pressDentsCount: '5', prePressDentsCount: '30' })
  // Pressing goes by BVAT. Before painting it is the Commission's 1.1 hours and 3 hours of paint,
  // so 410.
  await expectCells({ Press: '150,00', Prepress: '410,00' })
})

test.each([
  ['BVAT', 2, 'by BVAT', 1.2],
  ['GerComm', 1, 'by the German Commission', 1.1],
  ['HUK', 16, 'by HUK', null],
])('the change to %s converts all but replacements, and closes the dialog', (name, method, done, tableTime) => {
  loadMixed()
  // Forgets the calls of earlier cases, so that the count below belongs to this one.
  const announced = vi.spyOn(eventCoordinator(), 'positionsModified').mockClear()
  const closeDialog = vi.fn<() => void>()
  showHailPanel(1234, {}, { closeDialog })
  const methods = () => storedHail().map((position) => position.method ?? null)
  field('migrateFromLegacy').click()
  field('btnExtSelCancel').click()
  // Cancelling leaves the methods as they were and the dialog open.
  expect([methods(), closeDialog.mock.calls]).toEqual([[2, null, 3, 3, 3], []])

  field('migrateFromLegacy').click()
  field(`zidAdMigrateTo${name}`).click()
  expect(methods()).toEqual([method, null, method, method, method])
  // This pre-pressing repair was loaded with a time of 9. It gets the one from the table of the
  // new method, and none by HUK, which has no times.
  expect(storedHail()[3]!.prePressTime ?? null).toBe(tableTime)
  // However many positions were converted, the change is announced once and the dialog closed
  // once.
  expect([announced.mock.calls, closeDialog.mock.calls]).toEqual([[[false]], [[]]])
  expect(document.querySelector('.zidAdMigrateHailDlg')).toBeNull()
  expect(document.querySelector('.zidAdMsgDlg')!.textContent).toContain(done)
})
