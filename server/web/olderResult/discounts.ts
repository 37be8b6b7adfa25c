/** What is taken off: from single positions, from whole sums, and from the claim. */
import type {
  DiscountListRecord,
  DiscountRow,
  DiscountSumRow,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/discounts/records.ts'
import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { isOptional } from '../../calculation/adjustments.ts'
import { isWelded } from '../../calculation/adjustments/basis.ts'
import { totalsOf } from '../../calculation/calculate.ts'
import type { Costs, Totals } from '../../calculation/costs.ts'
import { deductedTotalsOf } from '../../calculation/deductions.ts'
import { cents, sum } from '../../calculation/money.ts'
import { ownDiscountOf } from '../../calculation/pricing.ts'
import { adjustmentLabel, deductionNames, deductionsFrom } from '../../calculation/reportTables.ts'
import { discountOf } from '../../calculation/work.ts'
import { positionRowOf } from './rows.ts'
import type { ResultView } from './view.ts'
import { textIn } from '../../language.ts'

/**
 * The share is rounded by cents, so 30 out of 240 gives 12.5.
 */
const percentageOf = (amount: number, whole: number): number => cents((100 * amount) / whole)

/**
 * The totals are taken as the caller worked them out and are not added up from the rows. Whoever
 * changes which rows are listed must change the totals in the same way, or the two drift apart.
 */
const listOf = (rows: DiscountRow[], { net, tax, gross }: Totals, { money }: ResultView): DiscountListRecord => ({
  discountListPartData: rows,
  discountListTotalNet: money(net),
  discountListTotalVat: money(tax),
  discountListTotalGross: money(gross),
})

/**
 * The rows of the list and its totals both start from this filter, so they cover the same lines. A
 * line whose own discount is 0 or less is in neither.
 */
const discountedLines = ({ lines }: Costs) => lines.filter((line) => ownDiscountOf(line) > 0)
/**
 * The discounts are added up first and the tax is worked out once on their sum. discountSumOf uses
 * the same totals, so the list and the summary row agree.
 */
const positionDiscounts = (costs: Costs): Totals => totalsOf(sum(discountedLines(costs).map(ownDiscountOf)), costs.vat)

/** The discounts of single positions. The prices in the other chapters are those that remain. */
export function discountListOf(view: ResultView): ChapterRecords['discount'] {
  // cakpBetrGes is the amount before the discount. A painted line holds labor and material after
  // the discount, so the discount is added back: 80 labor, 40 material and 30 discount give 150.
  // The members after the spread replace those of the same name from positionRowOf.
  const rows = discountedLines(view.costs).map((line) => ({
    ...positionRowOf(line, view, 'discount'),
    cakpBetrGes:
      line.paintDiscount === undefined
        ? cents(line.unitPrice * line.quantity)
        : sum([line.paintLabor, line.paintMaterial, line.paintDiscount]),
    cakpKorrPr: discountOf(line.position),
    cakpBetrGesK: ownDiscountOf(line),
  }))
  // Without a discounted line the chapter is left out instead of showing a list with totals of
  // zero.
  return rows.length > 0 ? listOf(rows, positionDiscounts(view.costs), view) : undefined
}

/** The deductions from the claim: those of positions, and the others as shares of what they were entered for. */
export function expertListOf(view: ResultView): ChapterRecords['discountQuinto'] {
  const { costs, language } = view
  // A deduction tied to a line takes over that position's row, while one without a line has only
  // its translated name. The percentage is derived from the two amounts: 50 taken off 400 shows as
  // 12.5.
  const rows = deductionsFrom(costs).map(({ kind, name, line, of, amount }) => ({
    ...(line ? positionRowOf(line, view, 'deduction') : { cakpBenn: textIn(language, name) }),
    cakpKzArt: textIn(language, deductionNames[kind]),
    cakpBetrGes: of,
    cakpKorrPr: percentageOf(amount, of),
    cakpBetrGesK: amount,
  }))
  // Whether the chapter exists depends on costs.deductions being set, not on the number of rows.
  return costs.deductions && listOf(rows, deductedTotalsOf(costs.deductions), view)
}

/** How the discount on a body in white is shared by its parts. */
export function bodyInWhiteOf(view: ResultView): ChapterRecords['deductibleBIW'] {
  const { costs, money } = view
  const discount = costs.adjustments.find((own) => own.sum === 'parts' && own.only === 'welded')
  // Lines without a price for parts are left out. Once the empty case has returned, whole is
  // therefore above 0 and can be divided by.
  const welded = costs.lines.filter((line) => line.parts > 0 && isWelded(line))
  if (!discount || welded.length === 0) return undefined
  const whole = sum(welded.map(({ parts }) => parts))
  // An adjustment that takes something off has a negative amount, so -50 becomes a net of 50 here.
  const { net, tax, gross } = totalsOf(-discount.amount, costs.vat)
  // Each row has the growth of the rounded sum, so that no cent is lost.
  const upTo = (count: number): number => cents((net * sum(welded.slice(0, count).map(({ parts }) => parts))) / whole)
  // With a net of 10 shared by three parts of 100 each, upTo gives 3.33, 6.67 and 10, so the rows
  // show 3.33, 3.34 and 3.33. Rounding each share by itself would add up to 9.99. The percentage
  // is the same in each row, as the discount is spread evenly over the prices.
  return {
    deductibleBIWData: welded.map((line, index) => ({
      ...positionRowOf(line, view, 'body'),
      capmEt: line.partNumber,
      cakpBetrGes: line.parts,
      cakpKorrPr: percentageOf(net, whole),
      cakpBetrGesK: money(upTo(index + 1) - upTo(index)),
    })),
    deductibleBIWTotalNet: money(net),
    deductibleBIWTotalVat: money(tax),
    deductibleBIWTotalGross: money(gross),
  }
}

/**
 * Brings together the discounts on positions, the optional adjustments and the deductions, in this
 * order. Each row has its own net, tax and gross, and no total is formed over them.
 */
export function discountSumOf({ costs, language, say }: ResultView): ChapterRecords['discountSum'] {
  // The columns change their meaning here: cakpBetrEinh holds the net, cakpBetrGes the tax and
  // cakpBetrGesK the gross amount.
  const row = (cakpBenn: string, { net, tax, gross }: Totals): DiscountSumRow => ({
    cakpBenn,
    cakpBetrEinh: net,
    cakpBetrGes: tax,
    cakpBetrGesK: gross,
  })
  const fromClaim = say('taken off after the total', 'nach der Endsumme abgezogen')
  // The sign decides what stays. An adjustment of -20 becomes a net of 20 and is listed, while a
  // surcharge of 15 becomes -15 and is dropped by the filter, as is a row of zero.
  const discountSumData = [
    row(say('Discounts on positions', 'Rabatte auf Positionen'), positionDiscounts(costs)),
    ...costs.adjustments
      .filter(isOptional)
      .map((own) => row(adjustmentLabel(own, language, costs.currency), totalsOf(-own.amount, costs.vat))),
    ...(costs.deductions ?? []).map((own) =>
      row(`${textIn(language, deductionNames[own.kind])} (${fromClaim})`, deductedTotalsOf([own])),
    ),
  ].filter(({ cakpBetrEinh = 0 }) => cakpBetrEinh > 0)
  return discountSumData.length > 0 ? { discountSumData } : undefined
}
