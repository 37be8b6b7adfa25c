/** What the repair costs but the claim does not cover. */
import { appreciationModes, discountModes, modeOf, valueOf, type CostRates, type Factor } from '../costRates/rates.ts'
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

const isWithTax = (appreciation: unknown): boolean => modeOf(appreciation) === appreciationModes.gross

/** It can be entered with tax, too. */
export function netAppreciationIn({ appreciation }: Factor, vat: number): number | undefined {
  const value = valueOf(appreciation)
  return value !== undefined && isWithTax(appreciation) ? cents(value / (1 + vat / 100)) : value
}

export const appreciationOf = (rates: CostRates, vat: number): number =>
  Math.max(0, cents(netAppreciationIn(rates.CalculationFactor ?? {}, vat) ?? 0))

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
  const ofWhole = shareOf(general.newForOld, sumOf('total'))
  const ofGoods = sum([
    shareOf(rates.SparePartFactor?.newForOld, sumOf('parts')),
    shareOf(paintRatesOf(rates).factor.newForOld, sum([sumOf('paintLabor'), sumOf('paintMaterial')])),
  ])
  const isPercentage = ofWhole > 0 && ofGoods === 0 && modeOf(general.newForOld) !== discountModes.amount
  const wanted: Record<Deduction['kind'], number> = {
    wear: sumDeducted(lines, 'wear'),
    newForOld: sum([sumDeducted(lines, 'newForOld'), ofWhole, ofGoods]),
    preDamage: sum([sumDeducted(lines, 'preDamage'), cents(valueOf(general.preDamageTotal) ?? 0)]),
    appreciation: general.appreciationUse === onlyStated ? 0 : appreciationOf(rates, vat),
  }
  const withTax = (net: number): number => sum([net, percentOf(net, vat)])
  let left = sumOf('total')
  return (Object.keys(wanted) as Deduction['kind'][]).flatMap((kind) => {
    const [before, net] = [left, Math.min(left, wanted[kind])]
    if (net <= 0) return []
    left = cents(before - net)
    // What was entered with tax is taken off to the cent.
    const isEntered = kind === 'appreciation' && net === wanted[kind] && isWithTax(general.appreciation)
    const gross = isEntered ? valueOf(general.appreciation)! : withTax(before) - withTax(left)
    const percent = kind === 'newForOld' && isPercentage && net === wanted[kind] && valueOf(general.newForOld)
    return [{ kind, net, gross: cents(gross), ...(percent && { percent }) }]
  })
}
