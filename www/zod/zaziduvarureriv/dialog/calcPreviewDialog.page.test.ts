/*
 * Tests the preview of a calculation on a page: which blocks and tables it draws, and how marked
 * risks reach the recalculation. Result trees are put together with block and table, opened
 * through show and then read from the page by selectors. The dialog is closed after each test, so
 * that the next one finds only its own elements. The columns of calcResultHelper are checked
 * directly, without a dialog.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ResultRow, ResultTree } from '../../calcResult/model/records.ts'
import { configurationData } from '../model/configurationData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions } from '../testing/positions.ts'
import { calcResultHelper } from '../util/calcResultHelper.ts'
import { calcPreviewDialog } from './calcPreviewDialog.ts'

beforeEach(openPageForDialogs)
afterEach(calcPreviewDialog.closeDialog)

/**
 * Typed as buttons so that tests can use disabled and click; nothing checks the type at run time.
 */
const all = (selector: string) => [...document.querySelectorAll<HTMLButtonElement>(selector)]
const texts = (selector: string): string[] => all(selector).map(({ textContent }) => textContent)
/**
 * The members come last and can override _show: Wear in the first test passes the boolean true and
 * does not appear, unlike tables with the string 'true'.
 */
const block = (members: object) => ({ _show: 'true', ...members })
const table = (members: object = {}, listData: ResultRow[] = [{ description: 'Door' }]) =>
  block({ listData, ...members })

function show(common: ResultTree, recalculate = vi.fn(async (_numbers: string[]) => {})) {
  // The mock is handed back so that a test can make it fail and read its calls.
  const result = { hasCalcResult: true, defaultCalculationResult: 'common', common }
  calcPreviewDialog.showCalcPreviewDialog(result, recalculate)
  return recalculate
}

/** Main titles are written in capitals, tables by their name. */
const outline = (): string[] =>
  all('#zidAdCalcPreview > *').map(({ id, className, textContent }) =>
    className === 'zidAdSummaryMainTitle'
      ? textContent.toUpperCase()
      : id.replace('zidAdResultTable_', '#') || textContent,
  )

test('the blocks come in their order, without those that are hidden or have no rows', () => {
  // Discounts is given first and drawn last. Cesvimap keeps its title though its only table has no
  // rows, and Parts is drawn without a _show of its own.
  show({
    Discounts: table({ lblBlockTitle: 'Discounts', lblTotalNet: 'Net', totalNet: '1', totalVat: '2', totalGross: '3' }),
    Summary: block({ Totals: table({ lblSubBlockTitle: 'Totals' }), Wear: table({ _show: true }) }),
    Lacquer: block({
      lblBlockTitle: 'Paint',
      AZT: block({ lblSubBlockTitle: 'AZT', Hours: table() }),
      Cesvimap: block({ lblSubBlockTitle: 'Cesvimap', Hours: table({ lblBlockTitle: 'Empty' }, []) }),
      LacquerFlat: table({ lblSubBlockTitle: 'Flat' }),
    }),
    SurchargesAndDiscounts: table({ lblBlockTitle: 'Extra', lblSubBlockTitle: 'Of it' }),
    Parts: {
      lblBlockTitle: '<i>Parts',
      Common: table({ lblBlockTitle: 'No' }),
      Hail: table({ lblSubBlockTitle: 'Hail' }),
    },
  })
  expect(outline().join(' ')).toBe(
    '<I>PARTS #PartsCommon Hail #PartsHail PAINT AZT #LacquerAztHours Cesvimap Flat #LacquerFlat ' +
      'EXTRA Of it #SurchargesAndDiscounts TOTALS #SummaryTotals DISCOUNTS #Discounts Net123',
  )
  const fieldsOf = (name: string) => all(`#zidAdResultTable_${name} th`).map(({ dataset }) => dataset.field)
  expect(fieldsOf('LacquerAztHours').slice(-3)).toEqual(['materialCosts', 'timeHours', 'wagePerHour'])
  expect(fieldsOf('LacquerFlat')).toEqual(['description', 'total'])
})

test('cells are text; sums are bold, and optional work says that it does not count', () => {
  const rows = [
    { description: '<img>', optional: 1 },
    { description: 'Sum', row_bold: 'true' },
  ]
  // Work and Common have no _show; that of the table is enough.
  show({ Work: { Common: { Hours: table({}, rows) } } })
  expect(texts('td[data-field="description"]')).toEqual(['<img> (optional, not included)', 'Sum'])
  expect(texts('td[data-field="description"] b')).toEqual(['Sum'])
})

// A percentage of 12 stands in brackets after the title and widens the column from 50 to 60.
// lblTimeUnits goes before lblWageUnit, and dentsCount without a label gets an empty title.
test.each([
  ['timeHours', { lblHours: 'h' }, 'h', 40],
  ['timeUnits', { lblWageUnit: 'AW', lblTimeUnits: 'Units' }, 'Units', 40],
  ['materialCosts', { lblMaterialCosts: 'Material', materialCostPerc: 12 }, 'Material (12)', 60],
  ['materialCosts', { lblMaterialCosts: 'Material' }, 'Material', 50],
  ['dentsCount', {}, '', undefined],
])('the column %s of %o', (field, labels, title, width) => {
  expect(calcResultHelper.createColumnsForFields(labels, [field])).toMatchObject([{ title, width }])
})

// The third result names 'gone' as its default but has no such member, so it counts as not
// calculated.
test.each([
  [null, /^Nothing calculated yet/],
  [{ hasCalcResult: false, messages: 'No <b>rates' }, /^No <b>rates$/],
  [{ hasCalcResult: true, defaultCalculationResult: 'gone' }, /^Nothing calculated yet/],
])('without a result (%o) there is only a message', (result, text) => {
  calcPreviewDialog.showCalcPreviewDialog(result, vi.fn())
  expect(outline()).toEqual([expect.stringMatching(text)])
  // Holds whether the button is absent or disabled.
  expect(all('#btnCalcPreviewRecalculate:enabled')).toEqual([])
})

const risk = (dvn: number): ResultRow => ({
  processNo: String(dvn),
  processNoInternal: dvn,
  repairCodeInternal: 'R',
  total: '1',
})
const risks = {
  RiskExtension: block({ Parts: table({}, [risk(1), { description: 'Typed' }, risk(2), risk(3), risk(4)]) }),
}
/**
 * A click toggles a mark. A number without a mark on the page makes the test fail here, as there
 * is no element to click.
 */
const mark = (...numbers: number[]): void => numbers.forEach((dvn) => all(`[data-dvn="${dvn}"]`)[0]!.click())

test('the marked risks are handed over in their order; a failure keeps them, and says that the amounts are old', async () => {
  // With this position loaded, row 4 offers no mark. The typed row, which carries no
  // processNoInternal, has none either.
  loadPositions(graphical(4, 'E'))
  const recalculate = show({ ...risks, messages: ['A price is missing'] })
  // Only the first call fails; later ones resolve as set up in show.
  recalculate.mockRejectedValueOnce(new Error('Out of order'))
  const button = all('#btnCalcPreviewRecalculate')[0]!
  expect(all('[data-dvn]').map(({ dataset }) => dataset.dvn)).toEqual(['1', '2', '3'])
  // Two clicks on each row leave nothing marked, so the button is off.
  mark(1, 2, 1, 2)
  expect(button.disabled).toBe(true)
  mark(3, 1)
  // The second click comes while the first call is pending and must not start another: the mock
  // ends with two calls, one from here and one from the retry.
  button.click()
  button.click()
  await vi.waitFor(() => expect(button.disabled).toBe(false))
  expect(texts('[data-outdated] [role="alert"]')).toEqual([
    'A price is missing',
    expect.stringContaining('new amounts are missing'),
  ])
  // The marks outlived the failure, so the retry sends ['1', '3'] again, in the order of the rows
  // and not of the clicks 3, 1. Success closes the dialog.
  button.click()
  await vi.waitFor(() => expect(all('dialog')).toEqual([]))
  expect(recalculate.mock.calls).toEqual([[['1', '3']], [['1', '3']]])
})

test('a calculation that is only viewed offers no marks', () => {
  // The same rows offer marks in the test before, so their absence here comes from readOnly.
  configurationData.readOnly = true
  show(risks)
  expect(all('[data-dvn]')).toEqual([])
})
