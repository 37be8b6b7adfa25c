/** The figures that follow from what is typed. They are only shown; the server computes them again by the same formula. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { localizationData } from '../../model/localizationData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { discountOf, editing, wageOf } from './state.ts'
import { rowIds, summarise, type Discount, type SummaryFigures, type TotalLine } from './summaryFormula.ts'
import { splitDiscount, tableIds, textOf, type Blocks } from './tables.ts'

const rowsOf = (table: keyof Blocks): ResultRow[] => editing.blocks[table]?.listData ?? []
const idOf = (row: ResultRow | undefined): string => textOf(row?.identifier)
/**
 * Text without a number counts as 0, so a missing cell adds nothing.
 */
const numberIn = (value: unknown): number => formattingHelper.parseFloat(textOf(value)) ?? 0

/** The last row of each table is its sum. */
const itemsOf = (table: keyof Blocks): ResultRow[] =>
  rowsOf(table)
    .slice(0, -1)
    .filter((row) => idOf(row) !== rowIds.subtotal)

/**
 * A discount that the rates take off by themselves, after the one in the field: "10,00 %" becomes
 * 10 with the type %. Without text there is none.
 */
function furtherIn({ further }: ResultRow): Discount | undefined {
  const { text, type } = splitDiscount(further)
  return text ? { disc: numberIn(text), type } : undefined
}

const lastTotal = (): ResultRow => rowsOf('totals').at(-1) ?? {}

/**
 * Hours and net amounts come from the delivered rows, wages and discounts from the fields, with an
 * edit before the drawn value. A flat amount is passed on just where the row has one, so that its
 * absence is not taken for 0.
 */
const figuresNow = (): SummaryFigures =>
  summarise({
    lacquer: itemsOf('lacquer').map((row) => ({
      identifier: idOf(row),
      hours: numberIn(row.hours),
      percentage: discountOf(idOf(row)).disc,
    })),
    work: itemsOf('work').map((row) => ({
      identifier: idOf(row),
      hours: numberIn(row.hours),
      wage: wageOf(idOf(row)),
      ...(row.flat !== undefined && { flat: numberIn(row.flat) }),
      discount: discountOf(idOf(row)),
      further: furtherIn(row),
    })),
    totals: itemsOf('totals').map((row) => ({
      identifier: idOf(row),
      net: numberIn(row.net),
      discount: discountOf(idOf(row)),
      further: furtherIn(row),
    })),
    discount: discountOf(idOf(lastTotal())),
    further: furtherIn(lastTotal()),
    vat: Number(editing.blocks.totals?.vatRate ?? localizationData.vat),
  })

/** What the discount in a row of the work table or the totals is taken from. */
export function baseOf(tableId: string, index: number): number {
  // An index behind the items means the total: with parts, work, subtotal and total, row 3 finds
  // no item and yields the net of the total. An unknown work row yields 0.
  const { work, totals, total } = figuresNow()
  return tableId === tableIds.work ? (work[index]?.undiscounted ?? 0) : (totals[index] ?? total).net
}

function show(id: string, value: number | null): void {
  const cell = document.getElementById(id)
  // Not all figures have a cell in the drawn tables; those without one are skipped.
  if (cell) cell.textContent = formattingHelper.formatCurrency(value)
}

export function recalculate(): void {
  // The indexes have to match the drawn rows, since the ids are built from them. The sum of a
  // table takes the index after its items.
  const { lacquer, lacquerTotal, work, workTotal, totals, subtotal, total } = figuresNow()
  for (const [index, hours] of [...lacquer, lacquerTotal].entries()) show(`${tableIds.lacquer}_hours_${index}`, hours)
  for (const [index, line] of work.entries()) {
    show(`${tableIds.work}_hours_${index}`, line.hours)
    show(`${tableIds.work}_total_${index}`, line.total)
  }
  show(`${tableIds.work}_total_${work.length}`, workTotal)
  // itemsOf leaves the subtotal out, so it is put back here. Otherwise the total would land one
  // row too high, in 2 instead of 3.
  const hasSubtotal = idOf(rowsOf('totals').at(-2)) === rowIds.subtotal
  const lines: TotalLine[] = [...totals, ...(hasSubtotal ? [subtotal] : []), total]
  // The names of the members are part of the ids, as in sumTotalsTable_vat_3. Renaming one in the
  // figures alone would leave its cell unchanged.
  for (const [index, line] of lines.entries())
    for (const [member, value] of Object.entries(line)) show(`${tableIds.totals}_${member}_${index}`, value)
  // The gross amount is shown a second time outside the tables.
  show('zidAdItaliaGross', total.gross)
}
