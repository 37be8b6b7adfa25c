/** The four chapters of what is taken off: two lists of discounts, the body in white, and their sums. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { asNumber, column, columns, widths, type ResultColumn } from '../columns.ts'
import { formatters } from '../formatters.ts'
import { grids } from '../grids.ts'
import { resultData } from '../page.ts'
import { gridBlock, resultGrid } from '../resultGrid.ts'
import type { DiscountListRecord } from './discounts/records.ts'
import { totalRow, totalsTable } from './totalsTable.ts'

/** Net, tax and gross. */
type Totals = [labelKey: string, value: string | undefined][]

/**
 * Indexed by the position of a row in `Totals`, so net, tax and gross must stay in that order.
 */
const looks = ['summaryTotal', 'summaryPosition', 'summaryTotalWithLine']

/**
 * `taxLook` changes the class of the tax value alone; its label keeps the usual look. The label is
 * message, separator and currency in one, such as 'Net / EUR' for the separator ' / '.
 */
function totalsOf(id: string, beforeCurrency: string, totals: Totals, taxLook = looks[1]): Markup {
  const rows = totals.map(([key, value], index) => {
    const label = message(key) + beforeCurrency + (resultData().currency ?? '')
    const valueClass = `${index === 1 ? taxLook : looks[index]} summaryValue summaryItemValueLevel0`
    return totalRow(label, `${looks[index]} summaryItemTextLevel0`, value, valueClass)
  })
  return totalsTable(id, rows)
}

/**
 * A function rather than a constant, because the decimal places come from the result that is
 * loaded when the chapter is drawn.
 */
const amount = (data: string, titleKey: string): ResultColumn =>
  column(
    data,
    titleKey,
    widths.WIDTH_COL_TOTAL,
    'right',
    asNumber(undefined, { decimalPlaces: resultData().decimalPlaces }),
  )

const percentage = (titleKey: string, more: Partial<ResultColumn>): ResultColumn =>
  column('cakpKorrPr', titleKey, widths.WIDTH_COL_DISCOUNT, 'right', more)

interface DiscountList {
  /** Stands in the ids of its elements. */
  edition: 'Quinto' | ''
  /** Stands in the keys of its net and gross labels. */
  labels: 'Quinto' | 'Nfa' | ''
  typeColumns: ResultColumn[]
}

/**
 * `edition` decides the ids: 'Quinto' gives `pnlDiscountQuintoList` and
 * `tblDiscountQuintoListPart`, the empty one `pnlDiscountList` and `tblDiscountListPart`. `labels`
 * is separate because the same chapter can appear under other wording.
 */
function renderList({ edition, labels, typeColumns }: DiscountList, record: DiscountListRecord = {}): void {
  const name = `Discount${edition}List`
  const totals = totalsOf(`discount${edition}TotalChTable`, ' / ', [
    [`vehicleRepair.lbl.calculationResultPageDiscount${labels}TotalNet`, record.discountListTotalNet],
    ['vehicleRepair.lbl.calculationResultPageDiscountTotalVat', record.discountListTotalVat],
    [`vehicleRepair.lbl.calculationResultPageDiscount${labels}TotalGross`, record.discountListTotalGross],
  ])
  const grid = gridBlock(`pnlCalculationResult${name}Part`, `tbl${name}Part`)
  // The block with the table goes into the page first; `resultGrid` is then given nothing but its
  // id to find it by.
  fillChapter(`pnl${name}`, markup`<div id="pnlCalculationResult${name}">${grid}${totals}</div>`)
  // The columns for the type stand between the name and the price. The heading of the last column
  // is the bare currency, which is no message, so the title is set over the empty key.
  const all = [
    columns.repairCode(),
    columns.processNumber({ formatoptions: {} }),
    columns.name(),
    ...typeColumns,
    amount('cakpBetrGes', 'mervalo.lbl.discountListPrice'),
    percentage('mervalo.lbl.discountListDiscount', { render: formatters.percentageWithZeroFormatter }),
    { ...amount('cakpBetrGesK', ''), title: resultData().currency },
  ]
  resultGrid(`tbl${name}Part`, all, record.discountListPartData ?? [])
}

const typeWidth = 180

/**
 * New for old changes the heading of the type column and the labels of net and gross. The ids stay
 * those of the 'Quinto' edition in both cases.
 */
export function renderDiscountQuintoListChapter(): void {
  const { discountQuinto, discountNfaInCalculate: hasNewForOld } = resultData()
  const typeKey = hasNewForOld
    ? 'vehicleRepair.lbl.calculationResultPage.discounttype.label'
    : 'vehicleRepair.lbl.discountQuintoList.discounttype.label'
  const typeColumns = [column('cakpKzArt', typeKey, typeWidth, 'left')]
  renderList({ edition: 'Quinto', labels: hasNewForOld ? 'Nfa' : 'Quinto', typeColumns }, discountQuinto)
}

export function renderDiscountListChapter(): void {
  renderList({ edition: '', labels: '', typeColumns: [] }, resultData().discount)
}

/**
 * The price and the percentage are formatted as numbers here. The last column gets no number
 * format, because its value is already prepared for display; it just gets a title with the
 * currency.
 */
function getCalculationResultDeductibleBIWGridData(): { columns: ResultColumn[] } {
  const title = `${message('vehicleRepair.lbl.processPriceSumK')}/${resultData().currency ?? ''}`
  return {
    columns: [
      columns.processNumber(),
      columns.partNumber(),
      columns.name(),
      columns.total('cakpBetrGes', asNumber()),
      percentage('mervalo.lbl.Discount', asNumber()),
      columns.total('cakpBetrGesK', { title }),
    ],
  }
}

/**
 * Differs from the two lists in its totals: the separator has no spaces, and the tax value has the
 * same look as the net value.
 */
export function renderDeductibleBIWChapter(): void {
  const { deductibleBIW: record = {} } = resultData()
  const amounts: Totals = [
    ['vehicleRepair.lbl.calculationResultPageDeductibleTotalNet', record.deductibleBIWTotalNet],
    ['vehicleRepair.lbl.calculationResultPageDeductibleTotalVat', record.deductibleBIWTotalVat],
    ['vehicleRepair.lbl.calculationResultPageDeductibleTotalGross', record.deductibleBIWTotalGross],
  ]
  const totals = totalsOf('tblDeductibleBIWTotals', '/', amounts, 'summaryTotal')
  const grid = gridBlock('pnlCalculationResultDeductibleBIW', 'tblDeductibleBIW')
  fillChapter('pnlDeductibleBIW', markup`<div id="pnlCalculationDeductibleBIW">${grid}${totals}</div>`)
  const options = getCalculationResultDeductibleBIWGridData()
  // This grid is filled through `reloadTable` with selectors for the table and its block, so both
  // must already be in the page.
  grids.reloadTable('#tblDeductibleBIW', '#pnlCalculationResultDeductibleBIW', record.deductibleBIWData, options)
}

/**
 * The row members mean something else here than in the lists: `cakpBetrEinh` is the net sum,
 * `cakpBetrGes` the tax and `cakpBetrGesK` the gross sum. There is no block of totals, as the rows
 * are sums themselves.
 */
export function renderDiscountSumChapter(): void {
  fillChapter('pnlDiscountSum', gridBlock('pnlCalculationResultDiscountSum', 'tblDiscountSumPart'))
  const all = [
    columns.name(),
    amount('cakpBetrEinh', 'vehicleRepair.lbl.DiscountSumNet'),
    amount('cakpBetrGes', 'vehicleRepair.lbl.DiscountSumVat'),
    amount('cakpBetrGesK', 'vehicleRepair.lbl.DiscountSumGross'),
  ]
  resultGrid('tblDiscountSumPart', all, resultData().discountSum?.discountSumData ?? [])
}
