/** What the repair costs but the claim does not cover. */
import { discountModes, modeOf, valueOf, type CostRates } from '../costRates/rates.ts'
import type { CostLine, Deduction, SumName, Totals } from './costs.ts'
import { sumDeducted } from './lineDeductions.ts'
import { cents, percentOf, sum } from './money.ts'
import { paintRatesOf } from './paint.ts'

/** The value of `appreciationUse` for an appreciation that is stated, but not taken off. */
const onlyStated = 1

/** Of a rate in percent or as an amount; never more than the whole. */
export function shareOf(rate: unknown, whole: number): number {
  const value = valueOf(rate) ?? 0
  return Math.min(whole, modeOf(rate) === discountModes.amount ? cents(value) : percentOf(whole, value))
}

export const appreciationOf = (rates: CostRates): number =>
  Math.max(0, cents(valueOf(rates.CalculationFactor?.appreciation) ?? 0))

export function deductedTotalsOf(deductions: readonly Deduction[] = []): Totals {
  const [net, gross] = [sum(deductions.map((own) => own.net)), sum(deductions.map((own) => own.gross))]
  return { net, tax: cents(gross - net), gross }
}

/** What the rates take off beside the shares of single positions. */
export const deductedFromWhole = (lines: readonly CostLine[], { kind, net }: Deduction): number =>
  cents(net - sumDeducted(lines, kind))

/** Together they never take off more than the repair costs. */
export function deductionsOf(
  rates: CostRates,
  sumOf: (name: SumName) => number,
  lines: readonly CostLine[],
  vat: number,
): Deduction[] {
  const general = rates.CalculationFactor ?? {}
  const wanted: Record<Deduction['kind'], number> = {
    wear: sumDeducted(lines, 'wear'),
    newForOld: sum([
      sumDeducted(lines, 'newForOld'),
      shareOf(general.newForOld, sumOf('total')),
      shareOf(rates.SparePartFactor?.newForOld, sumOf('parts')),
      shareOf(paintRatesOf(rates).factor.newForOld, sum([sumOf('paintLabor'), sumOf('paintMaterial')])),
    ]),
    preDamage: sum([sumDeducted(lines, 'preDamage'), cents(valueOf(general.preDamageTotal) ?? 0)]),
    appreciation: general.appreciationUse === onlyStated ? 0 : appreciationOf(rates),
  }
  const withTax = (net: number): number => sum([net, percentOf(net, vat)])
  let left = sumOf('total')
  return (Object.keys(wanted) as Deduction['kind'][]).flatMap((kind) => {
    const [before, net] = [left, Math.min(left, wanted[kind])]
    if (net <= 0) return []
    left = cents(before - net)
    return [{ kind, net, gross: cents(withTax(before) - withTax(left)) }]
  })
}
