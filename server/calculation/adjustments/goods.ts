/** What the rates change in the sum of the parts, and the costs that they add beside the parts and the work. */
import { valueOf, type Factor } from '../../costRates/rates.ts'
import { profileOf } from '../../samples/profiles.ts'
import { vehicleTransport } from '../../sampleCar/furtherWork.ts'
import { isBesideRepair } from '../accidentCosts.ts'
import { isNamed } from '../catalogue.ts'
import type { Adjustment, CostLine, SumName } from '../costs.ts'
import { inputTypes } from '../../inputTypes.ts'
import { cents, percentOf, sum } from '../money.ts'
import { isByOutsideFirm } from '../work.ts'
import {
  isWelded,
  limitedBeside,
  lumpSum,
  share,
  sumOf,
  weldedRate,
  withoutSupplies,
  type Basis,
  type Rule,
  type Sums,
} from './basis.ts'

/** Also by a part of which no price is known. Supplies, such as the resin for a stone chip, replace nothing. */
const isReplaced = ({ position }: CostLine): boolean => position.repairCode === 'E'

const partsSurcharge: Rule = (basis) => {
  const { increaseDecrease, isOfListPrice } = basis.rates.SparePartFactor ?? {}
  const typed = isOfListPrice ? basis.lines.filter(({ position }) => valueOf(position.price) !== undefined) : []
  const base = cents(basis.sumOf('parts') - sumOf('parts', typed, []))
  const adjustment = share('surcharge', 'parts', valueOf(increaseDecrease) ?? 0, basis, base)
  const most = basis.rates.CalculationFactor?.increaseDecreaseMax
  const [percent, wanted] = [adjustment.percent ?? 0, Math.abs(adjustment.amount)]
  const earlier = percentOf(basis.contract.earlierDefects?.listed.parts ?? 0, Math.abs(percent))
  const amount = limitedBeside(earlier, wanted, 0, most)
  if (amount === wanted) return adjustment
  return {
    kind: 'surcharge',
    sum: 'parts',
    entered: `${percent}%`,
    amount: cents(Math.sign(adjustment.amount) * amount),
  }
}

const partsLumpSum: Rule = (basis) =>
  basis.lines.some((line) => line.parts !== 0 || isReplaced(line))
    ? lumpSum('parts', basis.rates.SparePartFactor?.sparePartLumpSum, basis)
    : undefined

export const partsRules: Rule[] = [partsSurcharge, partsLumpSum]

/** By `smallSparePartCalculationModel`; model 0 is a flat amount. */
const smallPartsShares: Record<number, [rate: string, of: SumName]> = {
  1: ['smallSparePartPercentOfPart', 'parts'],
  2: ['smallSparePartPercentOfWage', 'labor'],
}

/** A flat amount that nobody has entered leaves the share in force. */
export function smallPartsShareIn(factor: Factor): [rate: string, of: SumName] | undefined {
  const chosen = smallPartsShares[Number(factor.smallSparePartCalculationModel)]
  if (chosen || valueOf(factor.smallSparePartFlatRatePrice) !== undefined) return chosen
  return Object.values(smallPartsShares).find(([rate]) => valueOf(factor[rate]) !== undefined)
}

const smallParts: Rule = (basis) => {
  const factor = basis.rates.SparePartFactor ?? {}
  const model = smallPartsShareIn(factor)
  const adjustment = { kind: 'smallParts', sum: 'additional' } as const
  if (!model) return { ...adjustment, amount: cents(valueOf(factor.smallSparePartFlatRatePrice) ?? 0) }
  const [rate, name] = model
  const base = withoutSupplies(name, basis.lines, basis.sumOf(name), basis.undiscountedIn(name))
  if (base === 0) return undefined
  const others = valueOf(factor[rate]) ?? 0
  const welded = valueOf(weldedRate(basis.rates, factor[`${rate}Biw`])) ?? others
  const shareOf = (all: number, ofWelded: number): number =>
    welded === others ? percentOf(all, others) : sum([percentOf(all - ofWelded, others), percentOf(ofWelded, welded)])
  const wanted = shareOf(base, basis.weldedIn(name))
  const earlier = basis.earlier?.sumOf(name)
    ? shareOf(basis.earlier.sumOf(name), basis.earlier.weldedIn(name))
    : undefined
  const amount = limitedBeside(earlier, wanted, factor[`${rate}Min`], factor[`${rate}Max`])
  if (amount !== wanted) return { ...adjustment, amount }
  const isMixed = welded !== others && basis.weldedIn(name) !== 0
  return { ...adjustment, amount, ...(isMixed ? { percents: { welded, others } } : { percent: others }) }
}

const shareOfParts =
  (kind: Adjustment['kind'], rate: string, most: string, baseIn = ({ sumOf: sumIn }: Sums) => sumIn('parts')): Rule =>
  (basis) => {
    const { SparePartFactor: factor = {} } = basis.rates
    const percent = valueOf(factor[rate]) ?? 0
    const shareIn = (sums: Sums): number => percentOf(Math.max(0, baseIn(sums)), percent)
    const wanted = shareIn(basis)
    const amount = limitedBeside(basis.earlier && shareIn(basis.earlier), wanted, 0, factor[most])
    return { kind, sum: 'additional', amount, ...(amount === wanted && { percent }) }
  }

const [procurementOfWelded, mostForWelded] = ['bodyInWhiteProcurementCostProc', 'bodyInWhiteProcurementCostMax']

/** Whether welded parts are procured at a share of their own. */
const isProcuredApart = ({ rates }: Basis): boolean =>
  weldedRate(rates, rates.SparePartFactor?.[procurementOfWelded]) !== undefined

const procurementOfOthers: Rule = (basis) => {
  const isApart = isProcuredApart(basis)
  const baseIn = (sums: Sums): number => cents(sums.sumOf('parts') - (isApart ? sums.weldedIn('parts') : 0))
  const adjustment = shareOfParts('procurement', 'procurementCostProc', 'procurementCostMax', baseIn)(basis)
  return adjustment && { ...adjustment, ...(isApart && { only: 'others' }) }
}

const procurementOfShell: Rule = (basis) => {
  const baseIn = (sums: Sums): number => (isProcuredApart(basis) ? sums.weldedIn('parts') : 0)
  const adjustment = shareOfParts('procurement', procurementOfWelded, mostForWelded, baseIn)(basis)
  return adjustment && { ...adjustment, only: 'welded' }
}

/** Only the catalogue knows what is welded. Who types the work types what it needs, too. */
const isOnBodyShell = (line: CostLine): boolean => /^[EI]$/.test(line.position.repairCode ?? '') && isWelded(line)

/** By their rates: what a repair has to procure once, and the work that needs it. A body shop has them in its list for all its repairs. */
export const procured: Record<string, (line: CostLine) => boolean> = {
  procurementCost: isReplaced,
  bodyInWhiteProcurementCost: (line) => isReplaced(line) && isOnBodyShell(line),
  bracketSetProcurementCost: isOnBodyShell,
  bracketSetRentCost: isOnBodyShell,
}

const procurementOf =
  (kind: Adjustment['kind'], ...rates: string[]): Rule =>
  ({ lines, rates: { SparePartFactor: factor = {} } }) => ({
    kind,
    sum: 'additional',
    amount: sum(rates.filter((rate) => lines.some(procured[rate]!)).map((rate) => cents(valueOf(factor[rate]) ?? 0))),
  })

const extraCosts =
  (kind: Adjustment['kind'], rate: string): Rule =>
  ({ rates }) => ({ kind, sum: 'additional', amount: cents(valueOf(rates.CalculationFactor?.[rate]) ?? 0) })

const atOtherFirms = new Set<unknown>([inputTypes.EXTERNAL, inputTypes.EXTERNAL_PAINT])

/** A transport or towing is the way itself. */
const isAtOtherFirm = (line: CostLine): boolean =>
  atOtherFirms.has(line.position.type) && !isNamed(line.position, vehicleTransport) && !isBesideRepair(line)

/** The vehicle is taken to a paint shop or another firm. A part that the user leaves without paint doesn't need that. */
export const needsTransfer = (line: CostLine): boolean =>
  Boolean(line.paintHours || line.paintLabor || line.paintMaterial) ||
  isAtOtherFirm(line) ||
  isByOutsideFirm(line.position)
export const isTransferred = (lines: readonly CostLine[]): boolean => lines.some(needsTransfer)

const transfer: Rule = (basis) =>
  isTransferred(basis.lines) ? extraCosts('transfer', 'vehicleTransferCost')(basis) : undefined

/** Of the flat amount, a rate set may charge a share. Austria has it in the price of every panel whose dents are pressed. */
const flatAdditionalCosts: Rule = ({ contract, lines, rates: { CalculationFactor: factor = {} } }) => {
  const isPressed = lines.some(({ supplies }) => supplies !== undefined) || Boolean(contract.otherDefects?.supplies)
  const isInLines = profileOf(contract).country.iso === 'AT' && isPressed
  if (isInLines || contract.paidElsewhere?.flatCosts) return undefined
  const percent = valueOf(factor.additionalCostsPercent) ?? 100
  const amount = percentOf(valueOf(factor.additionalCostsFlatAmount) ?? 0, percent)
  return { kind: 'flatCosts', sum: 'additional', amount, ...(percent !== 100 && { percent }) }
}

export const additionalRules: Rule[] = [
  smallParts,
  shareOfParts('disposal', 'sparePartsDisposalCosts', 'sparePartsDisposalCostsMax'),
  procurementOfOthers,
  procurementOfShell,
  procurementOf('procurement', 'procurementCost', 'bodyInWhiteProcurementCost'),
  procurementOf('jigBrackets', 'bracketSetProcurementCost', 'bracketSetRentCost'),
  transfer,
  extraCosts('fee', 'processingPrice'),
  flatAdditionalCosts,
]
