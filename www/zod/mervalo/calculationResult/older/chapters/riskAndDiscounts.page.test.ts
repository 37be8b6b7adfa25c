/*
 * Renders the result page from small records and checks the chapters on risk, deductions and
 * discounts in the real DOM. Each test calls showResult before it reads anything, then compares
 * row texts, in which the cells of a row are joined by a bar, or counts elements, or asks a grid
 * for its columns. The fixtures at the top are shared between tests, so changing one moves the
 * expectations of several.
 */
import { expect, test } from 'vitest'
import { readTicks } from '../ticks.ts'
import { resultGridOf } from '../resultGrid.ts'
import { find, rowTexts, shownChapters, showResult } from '../testing/resultPage.ts'
import type { LacqueringRecord } from './lacquering/records.ts'
import type { RiskExtensionRecord } from './riskExtension/records.ts'

const door = { cakpRc: 'E', cakpDvn: 5010, cakpBenn: 'Door', cakpBetrGes: 1234.5 }
/**
 * Differs from door by the flag alone. A row with it is expected to have a link to the drawing
 * where the table offers links, and none elsewhere.
 */
const entered = { ...door, isInCadv: true }
const count = (selector: string): number => document.querySelectorAll(selector).length
/**
 * Gives the row members behind the columns in their order on the page. The leading column is cut
 * off, so the expected strings start with the second one. The grid must already exist.
 */
const membersOf = (tableId: string): string =>
  resultGridOf(tableId)!
    .columns.map(({ data }) => data)
    .slice(1)
    .join(' ')

/**
 * Fills all three tables. The parts bring their amount as a number, the work brings texts that are
 * already formatted.
 */
const risks: RiskExtensionRecord = {
  hasRiskParts: true,
  riscExtensionData: [{ ...door, id: 'part' }, entered],
  hasRiskWork: true,
  riscExtensionWorkData: [{ ...door, id: 'work', caprAnz: '2,6', cakpBetrGes: '322,4' }],
  hasRiskLacquering: true,
  riskLacqueringData: [entered, door],
}

test('parts and work at risk are ticked for a recalculation; only paint links to the drawing', () => {
  showResult({ riskExtension: risks })
  // The selector finds the parts rows before the work rows, and slice drops the first part. What
  // is left is the part that was entered and the one work row: 1234.5 is formatted as 1.234,50,
  // while the text 322,4 stays as it came. The work row's empty cells are those of trade and
  // level.
  expect(rowTexts('#tblRiscExtension tbody tr, #tblRiskWork tbody tr').slice(1)).toEqual([
    '|E|5010|Door|1.234,50',
    '|E|5010|Door|||2,6|322,4',
  ])
  // All boxes of the chapter are clicked, yet the ticks hold just the ids of the first part and of
  // the work row.
  for (const box of document.querySelectorAll<HTMLElement>('#pnlRiskExtension input')) box.click()
  expect([readTicks().idx, find<HTMLButtonElement>('#btnActualize').disabled]).toEqual([['part', 'work'], false])
  // Both counts are 1, so the only link in the chapter is the one in the paint table. The entered
  // part has none, despite its flag.
  expect([count('#pnlRiskExtension td a'), count('#tblRiskLacquering a')]).toEqual([1, 1])

  showResult({ riskExtension: risks, isReadonly: true })
  expect(count('#pnlRiskExtension td :is(a, input)')).toBe(0)
})

const [points, percent] = [{ isLacquerMaterialRelevant: true }, { isLacquerMaterialFlatPercentRelevant: true }]
/**
 * The manufacturer's order moves caplLsDesc behind the name and adds caplAp.
 */
const [common, maker] = ['caplLs cakpDvn caplLsDesc cakpBenn', 'caplLs cakpDvn caplAp cakpBenn caplLsDesc']

// The first two rows show that the manufacturer's method takes the material flags from the risk:
// points in the painting change nothing there. With FULLY_MANUAL the painting's percent wins over
// the risk's points, and with EURO_LACQUER the risk's own percent counts because no painting is
// given. The last three methods have fixed columns.
test.each<[string, RiskExtensionRecord, LacqueringRecord | undefined, string]>([
  ['MANUFACTURER_SPECIFIC', points, percent, `${maker} cakpAnz caplBetrLm caprAnz caprBetrGes cakpBetrGesK`],
  ['MANUFACTURER_SPECIFIC', {}, points, `${maker} caprAnz caprBetrGes cakpBetrGesK`],
  ['FULLY_MANUAL', points, percent, `${common} caprAnz caprBetrGes caplBetrLm cakpBetrGesK`],
  ['EURO_LACQUER', percent, undefined, `${common} caprAnz caprBetrGes caplBetrLm cakpBetrGesK`],
  ['AZT', {}, {}, `${common} caplBetrLm caprAnz caprBetrGes cakpBetrGesK`],
  ['CZ', {}, {}, `${common} cakpMass2 cakpAnz cakpMass1`],
  ['CESVIMAP', {}, {}, 'cakpDvn caplLsDesc cakpBenn cakpMass2 cakpAnz cakpMass1'],
])('the columns of paint at risk by %s, %o, beside %o', (lacquerMethod, own, lacquering, members) => {
  // No rows are given, so the grid is built from an empty list; its columns can be read all the
  // same.
  showResult({ riskExtension: { hasRiskLacquering: true, lacquerMethod, ...own }, lacquering })
  expect(membersOf('tblRiskLacquering')).toBe(members)
})

// Without a unit name the time column falls back to the general title, while AW is taken over. The
// flat amount flag turns the wage title into one for labour and material.
test.each<[LacqueringRecord, string]>([
  [{}, 'Working time|Labour|'],
  [{ lacquerTimeUnitName: '' }, 'hours|Labour|'],
  [{ lacquerTimeUnitName: 'AW', isLacquerWorkMaterialFlatAmountRelevant: true }, 'AW|Labour and material|'],
])('the titles of paint at risk follow the painting %o, which keeps its own method', (own, titles) => {
  // The risk names no method here while the painting has CESVIMAP. Finding cakpMass2 in the
  // painting's table shows that the risk's method does not spill over into it.
  showResult({ riskExtension: risks, lacquering: { ...own, lacquerMethod: 'CESVIMAP', hasLacquering: true } })
  expect(rowTexts('#tblRiskLacquering thead tr')[0]).toContain(titles)
  expect(membersOf('tblLacquering')).toContain('cakpMass2')
})

/**
 * These rows close every table of sums. VAT and gross have no value because the record gives only
 * the net sum.
 */
const totals = ['Not in the total, net/EUR|9', 'VAT/EUR|', 'Not in the total, gross/EUR|']

// In the second case the entered price 4 appears nowhere, as neither way of showing paint is
// switched on. The third switches on both ways at once, so 4 and 7 appear twice. Its label with a
// less-than sign must come out as plain text.
test.each<[RiskExtensionRecord, string[]]>([
  [{}, []],
  [{ summaryRiskParts: '1', summaryRiskWork: '2', lacquerManualPriceRisk: '4' }, ['Parts/EUR|1', 'Labour/EUR|2']],
  [
    {
      wageAndMaterialSeparately: true,
      lacquerWorkRisk: '1',
      hasLacquerMaterialRiskPercentage: true,
      summaryLacquerMaterialRiskPercentLabel: '<40 %',
      summaryLacquerMaterialRiskFlatAmount: '2',
      lacquerWorkMaterialRisk: '3',
      lacquerManualPriceRisk: '4',
      lacquerCostsTotalRisk: '7',
    },
    [
      ...['Painting/EUR', 'Labour|1', '<40 %|2', 'Entered prices|4', '|7'],
      ...['Paint with material/EUR|3', 'Entered prices|4', 'Painting (with entered prices)|7'],
    ],
  ],
])('the sums of the risk, which is hidden without a grid (%#)', (own, rows) => {
  // None of the three flags for parts, work and paint is set, so the chapter is hidden although
  // its totals are still written.
  showResult({ riskExtension: { riskTotalNet: '9', ...own } })
  expect(rowTexts('#riskExtensionTotalsTable tr')).toEqual([...rows, ...totals])
  expect(shownChapters()).not.toContain('pnlRiskExtension')
})

test.each([
  [false, 'Kind of deduction', 'Deductions, net / EUR|5'],
  [true, 'New-for-old deduction or other', 'Deductions with new for old, net / EUR|5'],
])('only the assessor’s list names the kind; with new for old: %s', (discountNfaInCalculate, title, net) => {
  // The same list goes to both chapters, so any difference between the tables comes from the
  // chapters themselves. The amount 0 has to show as 0,00 and not as an empty cell.
  const list = { discountListPartData: [{ ...entered, cakpKzArt: 'Wear', cakpBetrGesK: 0 }], discountListTotalNet: '5' }
  showResult({ discountQuinto: list, discount: list, discountNfaInCalculate })
  expect(rowTexts('#tblDiscountQuintoListPart tr')).toEqual([
    `Work|Position no.|Name|${title}|Price|Share|EUR`,
    'E|5010|Door|Wear|1.234,50|0,00 %|0,00',
  ])
  expect(rowTexts('#tblDiscountListPart tbody tr')).toEqual(['E|5010|Door|1.234,50|0,00 %|0,00'])
  expect(rowTexts('#discountQuintoTotalChTable tr')[0]).toBe(net)
  expect(rowTexts('#discountTotalChTable tr')).toEqual([
    'Discounts, net / EUR|5',
    'VAT / EUR|',
    'Discounts, gross / EUR|',
  ])
  // The row carries the flag that gives links elsewhere, but these lists have none.
  expect(count('#chapters td a')).toBe(0)
})

test('the body in white has two decimals and links, the sums have the page’s decimals', () => {
  // With no decimals for the page, 1000 becomes 1.000 in the sums, whereas the body in white still
  // shows 8 as 8,00. The text 98.8 is not formatted at all.
  showResult({
    decimalPlaces: 0,
    deductibleBIW: { deductibleBIWData: [{ ...entered, capmEt: 'X 1', cakpKorrPr: 8, cakpBetrGesK: '98.8' }] },
    discountSum: { discountSumData: [{ cakpBenn: 'Parts', cakpBetrEinh: 1000, cakpBetrGes: 190, cakpBetrGesK: 1190 }] },
  })
  expect(rowTexts('#tblDeductibleBIW tbody tr')).toEqual(['5010|X 1|Door|1.234,50|8,00|98.8'])
  expect(count('#tblDeductibleBIW a')).toBe(1)
  expect(rowTexts('#tblDiscountSumPart tr')).toEqual(['Name|Net|VAT|Gross', 'Parts|1.000|190|1.190'])
})

test('a body in white without rows shows only its totals', () => {
  showResult({ deductibleBIW: { deductibleBIWTotalGross: '12' } })
  // The block of the grid is hidden, but the table of totals stands apart from it and still gets
  // its rows.
  expect(find('#pnlCalculationResultDeductibleBIW').hidden).toBe(true)
  expect(rowTexts('#tblDeductibleBIWTotals tr').at(-1)).toBe('Possible deduction, gross/EUR|12')
})
