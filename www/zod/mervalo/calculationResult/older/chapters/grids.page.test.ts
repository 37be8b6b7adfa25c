/*
 * Checks in a real browser which columns, rows and amounts the work, paint, cost and surcharge
 * tables show, and what their ticks send. Most tests give the page a row whose cells print their
 * own member names, so the text of a table reads as its column order. The later tests use real
 * values to check number formats, foreign markup, the request behind the button and the layout on
 * narrow screens. A test begins with `showResult`, which puts its data on the page; the helpers
 * then read the document.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import '../../../../../styles/theme.css'
import { find, rowTexts, sentList, showResult, watchRequests } from '../testing/resultPage.ts'
import type { LacqueringRecord } from './lacquering/records.ts'
import type { WorkRecord } from './work/records.ts'

/** Each cell shows the name of its member. */
const named = (members: string) => [Object.fromEntries(members.split(' ').map((name) => [name, name]))]
/**
 * Cells are separated by a space in place of the bar, and trimming drops what the empty tick
 * column leaves in front. An empty cell in the middle stays visible as a double space.
 */
const cellsOf = (tableId: string): string => rowTexts(`#${tableId} tbody tr`).join().replaceAll('|', ' ').trim()
const tablesIn = (panel: string): string[] => [...document.querySelectorAll(`#${panel} table`)].map(({ id }) => id)

/**
 * One row serves all lists, and it holds more members than any one grid prints, so a column that
 * wrongly appears shows up as an extra name.
 */
const work = named('cakpRc cakpDvn capwAp cakpBenn caprKzArbaString caprLnrStufe caprAnz cakpAnz cakpMass1 cakpBetrGes')
const allWork: WorkRecord = {
  workingDataJson: work,
  workingDataSubgrid: {},
  hailDamageWorkingData: work,
  hailDamageDtCommWorkingData: work,
  hailDamageDtCommSummWorkingData: work,
  hailDamageBvatWorkingData: work,
  hasGuaranteeGoodwillData: true,
  guaranteeGoodwillData: work,
}
/**
 * An explicit false brings in the `cakpMass1` column; with the flag left out, as in the first hail
 * damage case, that column is absent.
 */
const dents = { isDentsCountInProtocol: false }

// `hideEtn` takes `capwAp` out of the hail damage grid but leaves it in the goodwill grid. In the
// two hail grids with an item number flag of their own, the defaults differ: `HailDamageDtComm`
// shows `capwAp` until its flag is false, `HailDamageBvat` only once its flag is true.
test.each<[string, WorkRecord, string]>([
  ['Main', {}, 'cakpRc cakpDvn capwAp cakpBenn caprKzArbaString caprLnrStufe caprAnz cakpBetrGes'],
  ['HailDamage', { hideEtn: true }, 'cakpRc cakpDvn cakpBenn caprAnz cakpBetrGes'],
  ['HailDamage', dents, 'cakpRc cakpDvn capwAp cakpBenn cakpMass1 caprAnz cakpBetrGes'],
  ['HailDamageDtComm', {}, 'cakpRc cakpDvn capwAp cakpBenn'],
  [
    'HailDamageDtComm',
    { ...dents, hasDamageDtCommItemNumber: false, hasHailDamageFlat: true },
    'cakpRc cakpDvn cakpBenn cakpMass1 cakpBetrGes',
  ],
  ['HailDamageDtCommSumm', dents, 'cakpBenn cakpMass1 caprAnz cakpBetrGes'],
  ['HailDamageBvat', { isDentsCountInProtocol: true }, 'cakpRc cakpDvn cakpBenn cakpAnz cakpBetrGes'],
  [
    'HailDamageBvat',
    { ...dents, hasHailDamageBvatItemNumber: true },
    'cakpRc cakpDvn capwAp cakpBenn cakpMass1 cakpAnz cakpBetrGes',
  ],
  [
    'GoodwillSystem',
    { hideEtn: true },
    'cakpRc cakpDvn capwAp cakpBenn caprKzArbaString caprLnrStufe caprAnz cakpBetrGes',
  ],
])('the work grid %s with %j', (name, flags, cells) => {
  // The lists are the same in all cases, so a difference in the cells comes from the flags alone.
  showResult({ work: { ...allWork, ...flags } })
  expect(cellsOf(`tblWorking${name}`)).toBe(cells)
})

test('times name their unit, hail amounts are written by the page, and the main grid needs both its members', () => {
  const hail = [{ cakpBetrGes: 1234.5, cakpMass1: 1200, manHailPrice: true }]
  const lists = {
    hailDamageDtCommWorkingData: hail,
    hailDamageDtCommSummWorkingData: hail,
    hailDamageBvatWorkingData: hail,
  }
  // The angle brackets check that a unit name arrives as text and not as an element; the method
  // name below does the same for a heading.
  const units = { isUseWorkTimeUnitsOfManufacturer: true, workTimeUnitName: '<AW>' }
  showResult({
    work: { workingDataJson: work, ...lists, ...dents, ...units, hasHailDamageFlat: true, methodName: '<b>M' },
  })
  // The main grid is missing because `workingDataSubgrid` is not given. The same 1234.5 is written
  // in three ways: rounded as 1.235, untouched as 1234.5, and with two decimals as 1.234,50.
  expect(tablesIn('pnlWork').map(cellsOf)).toEqual(['1200 * 1.235', '* 1.200  1234.5', '1200  * 1.234,50'])
  expect(rowTexts('#pnlWork thead tr').slice(1)).toEqual([
    'Name|Dents|Working time⁄<AW>|Amount/EUR',
    'Work|Position no.|Name|Dents|<AW>|Amount/EUR',
  ])
  expect(find('#pnlCalculationResultWorkingHailDamageBvat h3').textContent).toBe('<b>M')
})

/**
 * The names stand in another order than in any expected result, so the order seen on the page must
 * come from the columns and not from the row.
 */
const paint = named(
  'caplLs cakpDvn caplAp caplLsDesc cakpBenn cakpAnz caplBetrLm caprAnz caprBetrGes cakpBetrGesK cakpMass1 cakpMass2 capwAp',
)
const [maker, points] = [{ lacquerMethod: 'MANUFACTURER_SPECIFIC' }, { isLacquerMaterialRelevant: true }]
const percent = { isLacquerMaterialFlatPercentRelevant: true }

// The first case sets both material flags, and the points win: the material stands before the
// time. The second shows that `manualMode` changes nothing for a named method. In the last, only
// the percent flag is set, so the material moves behind the wage.
test.each<[LacqueringRecord, string]>([
  [
    { ...maker, ...points, ...percent },
    'caplLs cakpDvn caplAp cakpBenn caplLsDesc cakpAnz caplBetrLm caprAnz caprBetrGes cakpBetrGesK',
  ],
  [{ ...maker, manualMode: true }, 'caplLs cakpDvn caplAp cakpBenn caplLsDesc caprAnz caprBetrGes cakpBetrGesK'],
  [{ lacquerMethod: 'CZ' }, 'caplLs cakpDvn caplLsDesc cakpBenn cakpMass2 cakpAnz cakpMass1'],
  [{ lacquerMethod: 'FULLY_MANUAL' }, 'cakpDvn caplLsDesc cakpBenn cakpMass2 cakpAnz cakpMass1'],
  [{ lacquerMethod: 'AZT', ...points }, 'cakpDvn caplLsDesc cakpBenn caplBetrLm caprAnz caprBetrGes cakpBetrGesK'],
  [{ manualMode: true, ...points }, 'caplLs caplAp caplLsDesc cakpBenn caplBetrLm caprAnz caprBetrGes cakpBetrGesK'],
  [
    { lacquerMethod: 'other', ...percent },
    'caplLs cakpDvn caplLsDesc cakpBenn caprAnz caprBetrGes caplBetrLm cakpBetrGesK',
  ],
])('the paint grid with %j', (layout, cells) => {
  showResult({ lacquering: { ...layout, hasLacquering: true, lacqueringData: paint } })
  expect(cellsOf('tblLacquering')).toBe(cells)
})

// `hasLacquering` without rows must give a table with the text for no records, while
// `lacquerFlatListData` without its flag must give no table. The level name in the manual grid
// comes from `hasFullyManualItemNumber`, although the grid is the Cesvimap one. Whole numbers are
// expected for the weight, 1250.4 as 1.250, and for the goodwill amount, 2.6 as 3.
test('the further paint grids follow their flags, and goodwill names the part in the fourth column', () => {
  const lacquering: LacqueringRecord = {
    lacquerMethod: 'CESVIMAP',
    hasLacquering: true,
    hasCesvimapManualLacquering: true,
    cesvimapManualLacqueringData: paint,
    hasFullyManualItemNumber: true,
    cesvimapLacquerAmounts: [{ caksBenn: 'Filler', caksSum: 1250.4 }],
    hasSpotRepair: true,
    spotRepairData: paint,
    lacquerFlatListData: paint,
    hasGuaranteeGoodwillData: true,
    guaranteeGoodwillData: [{ ...paint[0], cakpAnz: 2.6 }],
    disclaimerCZ: '<i>Own risk',
  }
  showResult({ lacquering })
  expect(tablesIn('pnlLacquering').map(cellsOf)).toEqual([
    zavInstance.messages['common.lbl.emptyrecords'],
    'cakpDvn caplLsDesc cakpBenn cakpMass1 cakpMass2',
    'Filler 1.250',
    'cakpDvn cakpBenn caplBetrLm caprAnz caprBetrGes cakpBetrGesK',
    'cakpDvn caplLsDesc capwAp cakpMass2 3 cakpMass1',
  ])
  expect(find('#pnlLacquering .lblSpan')).toBeNull()
  // The same record with another method loses the weights and gains the disclaimer, which stands
  // last and keeps its angle brackets as text.
  showResult({ lacquering: { ...lacquering, lacquerMethod: 'CZ' } })
  expect(find('#tblLacquerCesvimapAmounts')).toBeNull()
  expect(find('#pnlCalculationResultLacquering > :last-child').textContent).toBe('<i>Own risk')
})

test('of what the server puts before an additional cost only the box is taken, and all ticks are sent', async () => {
  // The image and the `onclick` must be gone from the page, while the box itself has to stay
  // usable.
  const deselect = '<img src="x"><input type="checkbox" id="box" onclick="alert(1)">'
  // For this row that is not a root node, the values `E` and 1 must not appear in its cells.
  const surcharge = { isRootNode: false, cakpRc: 'E', cakpDvn: 1, cakpBenn: 'Discount', cakpBetrGes: -1234.5 }
  const requests = showResult(
    {
      addCosts: { maintenanceAdditionalCostsData: [{ id: 'oil', deselect }, { deselect: '<b>x</b>' }] },
      work: {
        workingDataSubgrid: {},
        workingDataJson: [
          { id: 'rail', isOptional: false },
          { id: 'own', isInCadv: true },
        ],
      },
      surchargeDiscount: {
        surchargeDiscountData: [{ id: 1, hideCheckbox: true }, { ...surcharge, id: 2, isInCalc: true }, { id: 3 }],
      },
    },
    () => ({ updData: {} }),
  )
  watchRequests()
  expect(tablesIn('pnlAdditionalCosts')).toEqual(['tblAdditionalCostsMaintenance'])
  expect(find('#pnlAdditionalCosts td :is(img, b, [onclick])')).toBeNull()
  expect(rowTexts('#tblSurchargeDiscountMain_2')).toEqual(['||Discount|-1.234,50|'])
  // The click turns each box over. Row 2 is already in the calculation, so its click unticks it
  // and it goes to the unchecked list, while row 3 goes to the checked one. Row 1 has no box, and
  // `own` is not sent.
  for (const box of document.querySelectorAll<HTMLElement>('#chapters [type="checkbox"]')) box.click()
  find('#btnActualize').click()
  // The reply carries empty data, so the vanished work panel tells that the answer has been taken
  // in.
  await expect.poll(() => find('#pnlWork')).toBeNull()
  expect(requests).toHaveLength(1)
  expect(['idx', 'idxSDChecked', 'idxSDUnchecked'].map(sentList)).toEqual([['oil', 'rail'], ['3'], ['2']])
})

test.each([820, 390])('at %d px every amount is in sight, and a long name stays whole', async (width) => {
  const before = [innerWidth, innerHeight] as const
  // The size is put back even when an expectation fails, otherwise later tests would run in the
  // narrow window.
  onTestFinished(() => page.viewport(...before))
  await page.viewport(width, 800)
  const rows = [{ cakpBenn: 'Stoßfängerverkleidung', capmEt: '501 101 00', cakpBetrGesK: '1.234,50' }]
  showResult({
    sparePart: { hasSparePart: true, hasSparePartForSubgrid: true, sparePartData: rows },
    lacquering: { hasLacquering: true, isLacquerMaterialRelevant: true, lacqueringData: rows },
    summary: {
      hasSummaryWageCosts: true,
      timeUnitName: 'Arbeitswerte',
      summaryWages: [{ title: 'Karosseriearbeiten', hours: '43,20', pricePerHour: '124,00', totalPrice: '5.356,80' }],
      summaryTotalGross: '12.021,39',
    },
  })
  // The right edge of an amount has to lie within the window width; the selector is passed as the
  // message to tell which one failed.
  for (const amount of ['#tblSparePartMain td.totalAmount', '#tblLacquering td.totalAmount', '#summaryTotalGross'])
    expect(find(amount).getBoundingClientRect().right, amount).toBeLessThanOrEqual(width)
  // A range around the contents gives one rectangle per line of text, so exactly one means that
  // the name was not broken. Measuring the cell would give a single box even for a broken name.
  const name = new Range()
  name.selectNodeContents(find('#tblSparePartMain td.fillsRow'))
  expect(name.getClientRects()).toHaveLength(1)
})
