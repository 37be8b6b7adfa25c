/** What the repair costs but the claim does not cover. */
import { discountModes, isWithTax, modeOf, netAppreciationIn, valueOf, type CostRates } from '../costRates/rates.ts'
import { isBesideRepair } from './accidentCosts.ts'
import type { CostLine, Deduction, RateDeduction, SumName, Totals } from './costs.ts'
import { settledPartIn, sumDeducted, wholeLeft } from './lineDeductions.ts'
import { cents, percentOf, sum } from './money.ts'
import { paintRatesOf } from './paint.ts'

/** The value of `appreciationUse` for an appreciation that is stated, but not taken off. */
const onlyStated = 1

export const isBettermentStated = ({ CalculationFactor }: CostRates): boolean =>
  CalculationFactor?.appreciationUse === onlyStated

/** Of a rate in percent or as an amount; never more than the whole. */
export function shareOf(rate: unknown, whole: number): number {
  const value = valueOf(rate) ?? 0
  return Math.min(whole, modeOf(rate) === discountModes.amount ? cents(value) : percentOf(whole, value))
}

export const appreciationOf = (rates: CostRates, vat: number): number =>
  Math.max(0, cents(netAppreciationIn(rates.CalculationFactor ?? {}, vat) ?? 0))

export function deductedTotalsOf(deductions: readonly Deduction[] = []): Totals {
  const [net, gross] = [sum(deductions.map((own) => own.net)), sum(deductions.map((own) => own.gross))]
  return { net, tax: cents(gross - net), gross }
}

/**
 * What of a sum is new to the owner, after discounts on the whole repair: neither previous damage nor a used part is, nor towing, nor what the
 * own share of a worn part has taken off. `damaged` is previous damage that was entered for the whole repair, of which each sum has its share.
 */
function renewedIn(lines: readonly CostLine[], sumOf: (name: SumName) => number, damaged: number) {
  const whole = wholeLeft(sumOf)
  const undamaged = sumOf('total') - sumDeducted(lines, 'preDamage')
  const left = 1 - Math.min(1, damaged / (undamaged || 1))
  const worth = (name: Exclude<SumName, 'total'>, partOf: (line: CostLine) => number): number =>
    (sumOf(name) * whole * sum(lines.map((line) => line[name] * partOf(line)))) /
    (sum(lines.map((line) => line[name])) || 1)
  const isOld = (line: CostLine): boolean => Boolean(line.position.signUsedPart) || isBesideRepair(line)
  const used = worth('parts', (line) => (isOld(line) ? 1 - settledPartIn(line) : 0))
  const beside = whole * sum(lines.filter(isBesideRepair).map(({ additional, labor }) => additional + labor))
  const worn = sumDeducted(lines, 'newForOld')
  return (name: SumName): number => {
    if (name === 'total') return cents(Math.max(0, undamaged - used - beside - worn) * left)
    return cents((sumOf(name) * whole - worth(name, settledPartIn) - (name === 'parts' ? used : 0)) * left)
  }
}

/** Together they never take off more than the repair costs. */
export function deductionsOf(
  rates: CostRates,
  sumOf: (name: SumName) => number,
  lines: readonly CostLine[],
  vat: number,
): Deduction[] {
  const general = rates.CalculationFactor ?? {}
  const share = (of: RateDeduction['of'], rate: unknown, whole: number): RateDeduction => {
    const percent = modeOf(rate) === discountModes.amount ? undefined : valueOf(rate)
    return { of, whole, percent, amount: shareOf(rate, whole) }
  }
  const damaged = cents(valueOf(general.preDamageTotal) ?? 0)
  const renewed = renewedIn(lines, sumOf, damaged)
  const fixed = (amount: number): RateDeduction[] => [{ of: 'total', whole: sumOf('total'), amount }]
  const wanted: Record<Deduction['kind'], RateDeduction[]> = {
    wear: [],
    newForOld: [
      share('total', general.newForOld, renewed('total')),
      share('parts', rates.SparePartFactor?.newForOld, renewed('parts')),
      share('paint', paintRatesOf(rates).factor.newForOld, sum([renewed('paintLabor'), renewed('paintMaterial')])),
    ],
    preDamage: fixed(damaged),
    appreciation: fixed(isBettermentStated(rates) ? 0 : appreciationOf(rates, vat)),
  }
  const withTax = (net: number): number => sum([net, percentOf(net, vat)])
  let left = sumOf('total')
  return (Object.keys(wanted) as Deduction['kind'][]).flatMap((kind) => {
    const before = left
    left = cents(left - Math.min(left, sumDeducted(lines, kind)))
    const byRates = wanted[kind].flatMap((own) => {
      const amount = Math.min(left, own.amount)
      if (amount <= 0) return []
      left = cents(left - amount)
      return { ...own, amount, percent: amount === own.amount ? own.percent : undefined }
    })
    const net = cents(before - left)
    if (net <= 0) return []
    // What was entered with tax is taken off to the cent.
    const isEntered = kind === 'appreciation' && net === wanted[kind][0]!.amount && isWithTax(general.appreciation)
    const gross = isEntered ? valueOf(general.appreciation)! : withTax(before) - withTax(left)
    return [{ kind, net, gross: cents(gross), byRates }]
  })
}
