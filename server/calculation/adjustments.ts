/** What the rates add to whole sums or take off them. */
import dayjs from 'dayjs'
import { discountModes, modeOf, valueOf, type CostRates } from '../costRates/rates.ts'
import { dayOfConstructionTime } from '../offlineService/constructionTime.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { Adjustment, CostLine, SumName } from './costs.ts'
import { cents, percentOf, sum, sumOfHours } from './money.ts'
import { materialModes, paintRatesOf } from './paint.ts'

interface Basis {
  contract: Contract
  rates: CostRates
  lines: readonly CostLine[]
  /** A sum with the adjustments that came before. */
  sumOf(name: SumName): number
}
type Rule = (basis: Basis) => Adjustment | undefined

export function sumOf(name: SumName, lines: readonly CostLine[], adjustments: readonly Adjustment[]): number {
  const amountIn = (line: CostLine): number =>
    name === 'total' ? line.parts + line.additional + line.labor + line.paintLabor + line.paintMaterial : line[name]
  const own = adjustments.filter((adjustment) => name === 'total' || adjustment.sum === name)
  return sum([...lines.map(amountIn), ...own.map(({ amount }) => amount)])
}

/** Never takes off more than there is. */
function share(kind: Adjustment['kind'], name: SumName, wanted: number, basis: Basis): Adjustment {
  const percent = Math.max(-100, wanted)
  return { kind, sum: name, percent, amount: percentOf(basis.sumOf(name), percent) }
}

const discount =
  (name: SumName, rateIn: (rates: CostRates) => unknown): Rule =>
  (basis) => {
    const rate = rateIn(basis.rates)
    const value = valueOf(rate) ?? 0
    if (modeOf(rate) !== discountModes.amount) return share('discount', name, -value, basis)
    return { kind: 'discount', sum: name, amount: -Math.min(cents(value), Math.max(0, basis.sumOf(name))) }
  }

const partsSurcharge: Rule = (basis) =>
  share('surcharge', 'parts', valueOf(basis.rates.SparePartFactor?.increaseDecrease) ?? 0, basis)

const isPainted = ({ lines }: Basis): boolean => lines.some(({ paintHours }) => paintHours > 0)

const flatPaintWage: Rule = (basis) => {
  const { flatWage = 0 } = paintRatesOf(basis.rates)
  return isPainted(basis) ? { kind: 'flatRate', sum: 'paintLabor', amount: cents(flatWage) } : undefined
}

const flatPaintMaterial: Rule = (basis) => {
  const { factor, flatWage = 0, materialMode } = paintRatesOf(basis.rates)
  const amounts: Record<number, number> = {
    [materialModes.byCatalogue]: cents(valueOf(factor.materialManufConstantPrice) ?? 0),
    [materialModes.flat]: cents(valueOf(factor.materialFlatRateAbsolute) ?? 0),
    // The lines have the share of their own wages.
    [materialModes.shareOfWage]: percentOf(flatWage, valueOf(factor.materialFlatRatePercent) ?? 0),
  }
  const amount = materialMode === undefined ? 0 : (amounts[materialMode] ?? 0)
  return isPainted(basis) ? { kind: 'flatRate', sum: 'paintMaterial', amount } : undefined
}

/** In percent of the paint work, for masking and spraying once more. */
const secondColourShare = 15

const secondColour: Rule = (basis) =>
  paintRatesOf(basis.rates).factor.isSurchargeForSecondColor === true
    ? share('secondColour', 'paintLabor', secondColourShare, basis)
    : undefined

const specialPaint: Rule = (basis) => {
  const amount = cents(valueOf(paintRatesOf(basis.rates).factor.materialSpecialLacquer) ?? 0)
  return isPainted(basis) ? { kind: 'specialPaint', sum: 'paintMaterial', amount } : undefined
}

const paintDisposal: Rule = (basis) =>
  share('disposal', 'paintMaterial', valueOf(paintRatesOf(basis.rates).factor.disposalCostPercent) ?? 0, basis)

const combinedOnWage = discount('paintLabor', (rates) => paintRatesOf(rates).combinedDiscount)

/** Of an amount, what the wage can't take. So it comes before the wage's part. */
const combinedOnMaterial: Rule = (basis) => {
  const rate = paintRatesOf(basis.rates).combinedDiscount
  const rest = { mode: discountModes.amount, value: Math.max(0, (valueOf(rate) ?? 0) - basis.sumOf('paintLabor')) }
  return discount('paintMaterial', () => (modeOf(rate) === discountModes.amount ? rest : rate))(basis)
}

const extraCosts =
  (kind: Adjustment['kind'], factor: string, names: string[]): Rule =>
  ({ rates }) => ({
    kind,
    sum: 'additional',
    amount: sum(names.map((name) => cents(valueOf(rates[factor]?.[name]) ?? 0))),
  })

/** By `smallSparePartCalculationModel`; model 0 is a flat amount. */
const smallPartsShares: Record<number, [rate: string, of: SumName]> = {
  1: ['smallSparePartPercentOfPart', 'parts'],
  2: ['smallSparePartPercentOfWage', 'labor'],
}

/** Work that brings its own small material is left out, with its share of the discounts. */
function baseOfSmallParts(name: SumName, basis: Basis): number {
  const others = basis.lines.filter(({ supplies }) => supplies === undefined)
  const [all, counted] = [sumOf(name, basis.lines, []), sumOf(name, others, [])]
  return all === counted ? basis.sumOf(name) : cents((basis.sumOf(name) * counted) / all)
}

const smallParts: Rule = (basis) => {
  const factor = basis.rates.SparePartFactor ?? {}
  const model = smallPartsShares[Number(factor.smallSparePartCalculationModel)]
  const adjustment = { kind: 'smallParts', sum: 'additional' } as const
  if (!model) return { ...adjustment, amount: cents(valueOf(factor.smallSparePartFlatRatePrice) ?? 0) }
  const [rate, name] = model
  const base = baseOfSmallParts(name, basis)
  if (base === 0) return undefined
  const percent = valueOf(factor[rate]) ?? 0
  const byShare = percentOf(base, percent)
  const [least, most] = [valueOf(factor[`${rate}Min`]) ?? 0, valueOf(factor[`${rate}Max`]) || Infinity]
  const amount = cents(Math.min(Math.max(byShare, least), most))
  return { ...adjustment, amount, ...(amount === byShare && { percent }) }
}

/** Counted to the day on which the contract was made, so that its total does not change by waiting. */
const yearsSince = (day: dayjs.ConfigType, { created }: Contract): number => dayjs(created).diff(day, 'year', true)

/** What the thresholds of the steps are compared with, by `discountInputFieldName`. */
const stepInputs: Record<number, (basis: Basis) => number | undefined> = {
  1: ({ lines }) => sumOfHours(lines.map(({ hours }) => hours)),
  2: ({ lines }) => sumOf('labor', lines, []),
  3: ({ lines }) => sumOf('parts', lines, []),
  4: ({ contract }) => yearsSince(dayOfConstructionTime(contract.constructionTime), contract),
  5: ({ contract }) => {
    const { firstRegistration } = contract.vehicleDetails
    return firstRegistration ? yearsSince(firstRegistration, contract) : undefined
  },
}

/** By `discontResultFieldName`. */
const stepResults: Record<number, [SumName, sign: number]> = {
  1: ['total', -1],
  2: ['parts', -1],
  3: ['labor', -1],
  4: ['parts', 1],
}

/** The percentage of the highest threshold that is reached. */
const step =
  (name: SumName): Rule =>
  (basis) => {
    const { discountInputFieldName, discontResultFieldName, discountMap } = basis.rates.DiscountRuleFactor ?? {}
    const [target, sign = 0] = stepResults[Number(discontResultFieldName)] ?? []
    const input = stepInputs[Number(discountInputFieldName)]?.(basis)
    if (target !== name || input === undefined || !Array.isArray(discountMap)) return undefined
    const steps = (discountMap as [threshold: number, percent: number][]).toSorted(([a], [b]) => a - b)
    const [, percent] = steps.findLast(([threshold]) => threshold <= input) ?? []
    return share('step', name, sign * (valueOf(percent) ?? 0), basis)
  }

/** Each rule sees what those before it have left. */
const rules: Rule[] = [
  partsSurcharge,
  discount('parts', (rates) => rates.SparePartFactor?.discount),
  step('parts'),
  discount('labor', (rates) => rates.LabourCostFactor?.discount),
  step('labor'),
  flatPaintWage,
  flatPaintMaterial,
  secondColour,
  specialPaint,
  paintDisposal,
  discount('paintLabor', (rates) => paintRatesOf(rates).wageDiscount),
  discount('paintMaterial', (rates) => paintRatesOf(rates).materialDiscount),
  combinedOnMaterial,
  combinedOnWage,
  smallParts,
  extraCosts('procurement', 'SparePartFactor', [
    'procurementCost',
    'bodyInWhiteProcurementCost',
    'bracketSetProcurementCost',
    'bracketSetRentCost',
  ]),
  extraCosts('transfer', 'CalculationFactor', ['vehicleTransferCost']),
  discount('total', (rates) => rates.CalculationFactor?.discount),
  step('total'),
]

/** The user can leave these out of one calculation without changing its rates. */
export const isOptional = ({ kind }: Adjustment): boolean => ['surcharge', 'discount', 'step'].includes(kind)

/** With its value, so that one that was left out counts again when it is given another. */
export const adjustmentKey = ({ kind, sum: name, percent, amount }: Adjustment): string =>
  `${kind} ${name} ${percent === undefined ? amount : `${percent}%`}`

export interface OfferedAdjustment {
  /** Tells it from the others of a calculation. */
  rule: number
  adjustment: Adjustment
  counts: boolean
}

/** With those that the user has left out; the later rules don't see them. */
export function offeredAdjustmentsOf(contract: Contract, lines: readonly CostLine[]): OfferedAdjustment[] {
  if (lines.length === 0) return []
  const offered: OfferedAdjustment[] = []
  const basis: Basis = {
    contract,
    rates: contract.costRateFactors,
    lines,
    sumOf: (name) => sumOf(name, lines, countedOf(offered)),
  }
  for (const [rule, apply] of rules.entries()) {
    const adjustment = apply(basis)
    if (!adjustment?.amount) continue
    offered.push({ rule, adjustment, counts: !contract.omittedAdjustments?.includes(adjustmentKey(adjustment)) })
  }
  return offered
}

const countedOf = (offered: OfferedAdjustment[]): Adjustment[] =>
  offered.filter(({ counts }) => counts).map(({ adjustment }) => adjustment)

export const adjustmentsOf = (contract: Contract, lines: readonly CostLine[]): Adjustment[] =>
  countedOf(offeredAdjustmentsOf(contract, lines))
