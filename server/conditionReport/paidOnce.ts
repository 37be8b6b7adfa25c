/**
 * What a repair pays once, though each defect of a condition report is calculated by itself. The first defect that has use for it pays;
 * the others go without.
 */
import { isDeepStrictEqual } from 'node:util'
import { isTransferred, procured } from '../calculation/adjustments/goods.ts'
import { sizeOf } from '../calculation/adjustments/steps.ts'
import type { Costs } from '../calculation/costs.ts'
import { earlierDefectsIn } from '../calculation/earlierDefects.ts'
import { takesPaint } from '../calculation/paint.ts'
import { replacedParts } from '../calculation/relatedWork.ts'
import { lacquerFactorName, valueOf, withRates } from '../costRates/rates.ts'
import type { CostRates, Factor } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { discountsLeft } from './discountsLeft.ts'

interface PaidOnce {
  isDue(costs: Costs): boolean
  /** The rates of those who go without. */
  instead(rates: CostRates): CostRates
}

/** An empty one could leave another rate in force, such as the share of the parts in place of a flat amount for small ones. */
const without = (factor: Factor = {}, names: string, nothing: 0 | null = 0): Factor =>
  Object.fromEntries(
    names
      .split(/\s+/)
      .flatMap((name) => (valueOf(factor[name]) ? [[name, factor[name] === true ? false : nothing]] : [])),
  )

const procurements = Object.fromEntries(
  Object.entries(procured).map(([rate, needsIt]): [string, PaidOnce] => [
    rate,
    {
      isDue: ({ lines }) => lines.some(needsIt),
      instead: ({ SparePartFactor }) => ({ SparePartFactor: without(SparePartFactor, rate) }),
    },
  ]),
)

const paidOnce: Record<string, PaidOnce> = {
  ...procurements,
  transfer: {
    isDue: ({ lines }) => isTransferred(lines),
    instead: ({ CalculationFactor }) => ({ CalculationFactor: without(CalculationFactor, 'vehicleTransferCost') }),
  },
  whole: {
    isDue: ({ lines }) => lines.length > 0,
    instead: ({ CalculationFactor, SparePartFactor }) => ({
      CalculationFactor: without(CalculationFactor, 'processingPrice'),
      SparePartFactor: without(SparePartFactor, 'smallSparePartFlatRatePrice'),
    }),
  },
  // The rate stays, since Austria has it in the price of every panel whose dents are pressed.
  flatCosts: { isDue: ({ lines }) => lines.length > 0, instead: () => ({}) },
  paintMaterial: {
    isDue: ({ lines }) => lines.some(takesPaint),
    instead(rates) {
      const name = lacquerFactorName(rates)
      return {
        [name]: without(rates[name], 'materialFlatRateAbsolute materialManufConstantPrice materialSpecialLacquer'),
      }
    },
  },
  paint: {
    isDue: ({ lines }) => lines.some(({ paintHours }) => paintHours > 0),
    instead(rates) {
      const name = lacquerFactorName(rates)
      const factor = rates[name] ?? {}
      /** Mixing the colour, and matching it by sample sheets. */
      const counted: unknown[] = ['A', 'B']
      return {
        [name]: {
          ...without(
            factor,
            `wageFlatRate wageInclMaterialFlatRate maskingWorkGlassCount maskingWorkPlasticCount
            matBlackWindowFrameCount isFrameworkUse`,
          ),
          // A form takes no 0 for them.
          ...without(factor, 'exemplarySheets colourMixCounter', null),
          ...(factor.addition ? { addition: [factor.addition].flat().filter((code) => !counted.includes(code)) } : {}),
        },
      }
    },
  },
}

export type OwnRates = Pick<Contract, 'costRateFactors' | 'paidElsewhere'>
type RatesBeside = Required<OwnRates & Pick<Contract, 'replacedElsewhere'>> &
  Pick<Contract, 'earlierDefects' | 'otherDefects'>

/** The rates as they are without any other defect. */
export const fullRatesOf = ({ costRateFactors, paidElsewhere = {} }: OwnRates): CostRates =>
  Object.values(paidElsewhere).reduceRight(withRates, costRateFactors)

/** What stood there before the others paid, but for the rates that the user has changed since: those count as he has entered them. */
export const withoutEntries = (before: CostRates, { costRateFactors: now, paidElsewhere = {} }: OwnRates) => {
  const isUnchanged = (name: string, rate: string): boolean =>
    isDeepStrictEqual(before[name]?.[rate] ?? null, now[name]?.[rate] ?? null)
  const left = (rates: CostRates): CostRates =>
    Object.fromEntries(
      Object.entries(rates).map(([name, factor = {}]) => [
        name,
        Object.fromEntries(Object.entries(factor).filter(([rate]) => isUnchanged(name, rate))),
      ]),
    )
  return Object.fromEntries(Object.entries(paidElsewhere).map(([item, rates]) => [item, left(rates)]))
}

/** The contract of a defect whose cost counts. One that the user has rounded has nothing in it that came with later rates. */
export type Counted = Contract & { isCostTyped?: boolean }

const ratesOfResult = ({ costRateFactors, resultBasis }: Contract): CostRates =>
  resultBasis?.costRateFactors ?? costRateFactors

function hasPaid(item: string, contract: Counted): boolean {
  if (!contract.isCostTyped || item === 'flatCosts') return true
  const rates = ratesOfResult(contract)
  return !isDeepStrictEqual(withRates(rates, paidOnce[item]!.instead(rates)), rates)
}

const hasTakenDiscount = (contract: Counted): boolean =>
  !contract.isCostTyped ||
  Object.keys(discountsLeft(ratesOfResult(contract), contract.result ? [contract.result] : [])).length > 0

/** `counted` is in the order of the report. */
function isPaidElsewhere(item: string, { id }: Contract, counted: Counted[]): boolean {
  const having = counted.filter((own) => own.result && paidOnce[item]!.isDue(own.result) && hasPaid(item, own))
  // Whoever pays goes on paying, so that no other cost changes with the next defect.
  const payer = having.find(({ paidElsewhere }) => !paidElsewhere?.[item]) ?? having[0]
  return payer !== undefined && payer.id !== id
}

/** Keeps what stood there. */
function exchange(own: Required<OwnRates>, item: string, instead: CostRates): void {
  const before = Object.entries(instead).map(([name, changes = {}]) => [
    name,
    Object.fromEntries(Object.keys(changes).map((rate) => [rate, own.costRateFactors[name]?.[rate] ?? null])),
  ])
  own.paidElsewhere[item] = Object.fromEntries(before) as CostRates
  own.costRateFactors = withRates(own.costRateFactors, instead)
}

/** What of these rates a defect has to pay beside the others, and which new parts of these may bring its own along. */
export function ratesBeside(counted: Counted[], contract: Contract, fullRates: CostRates): RatesBeside {
  const others = counted.filter(({ id }) => id !== contract.id)
  const replacedElsewhere = [...new Set(others.flatMap(({ positions }) => replacedParts(positions)))]
  // In the order in which they were first calculated, so that the next defect changes no other.
  const earlier = others.filter(({ id }) => Number(id) < Number(contract.id))
  const own: RatesBeside = {
    costRateFactors: fullRates,
    paidElsewhere: {},
    replacedElsewhere,
    earlierDefects: earlierDefectsIn(earlier),
    otherDefects: sizeOf(others.flatMap(({ result }) => result?.lines ?? [])),
  }
  for (const item of Object.keys(paidOnce).filter((each) => isPaidElsewhere(each, contract, counted)))
    exchange(own, item, paidOnce[item]!.instead(own.costRateFactors))
  const results = earlier.filter(hasTakenDiscount).flatMap(({ result }) => result ?? [])
  exchange(own, 'discounts', discountsLeft(own.costRateFactors, results))
  return own
}
