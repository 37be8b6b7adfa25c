/** What a set allows the contracts that have copied it. */
import { isDeepStrictEqual } from 'node:util'
import { wagesIn } from '../../www/zod/global/wageModesFormula.ts'
import type { Profile } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { insurerOf } from './criteria.ts'
import { brokenLocks, type Rate } from './inheritance.ts'
import { perHour, withRates, type CostRates, type Factor } from './rates.ts'
import { ratesOfSet, rateSetsIn, type RateSet } from './rateSets.ts'
import { inTimeSystem, timeSystemOf } from './timeUnits.ts'

/** The rates that are locked or bounded, with their locks and their time unit. */
export const limitsIn = (rates: CostRates): CostRates =>
  Object.fromEntries(
    Object.entries(rates).flatMap(([name, factor = {}]) => {
      const locked = Object.keys(factor.blockedPositions ?? {})
      const kept = [...locked, 'blockedPositions', 'timeUnit', 'timeUnitsPerHour'].filter((member) => member in factor)
      return locked.length > 0 ? [[name, Object.fromEntries(kept.map((member) => [member, factor[member]]))]] : []
    }),
  )

/** A bound is the value of the set that has laid it down, not that of a set below it. */
function limitsOfSet(store: Store, set: RateSet): CostRates {
  const limits = limitsIn(ratesOfSet(store, set))
  const parent = rateSetsIn(store).get(set.parentId ?? '')
  if (!parent) return limits
  const inherited = limitsOfSet(store, parent)
  for (const factor of Object.values(inherited)) delete factor?.blockedPositions
  return withRates(limits, inherited)
}

/** What a contract keeps of a set. */
export interface CopiedSet {
  costRateFactors: CostRates
  rateSetId?: string
  /** Kept apart from the rates: else a wage that is raised above its minimum would become the minimum. */
  rateLimits?: CostRates
  /** As they were when the set was copied: it may change later, and what differs from them was entered for this repair. */
  copiedRates?: CostRates
  /** Whose claims it is meant for, where it is for one insurer alone. */
  rateSetInsurer?: string
}

/** Of a contract: all that it keeps of its set beside the rates. */
export const setOf = ({
  rateSetId,
  rateLimits,
  copiedRates,
  rateSetInsurer,
}: CopiedSet): Omit<CopiedSet, 'costRateFactors'> => ({
  rateSetId,
  rateLimits,
  copiedRates,
  rateSetInsurer,
})

/** Wages by the unit become those for the units of the vehicle; an hour costs what the set says. */
export function copyOfSet(store: Store, set: RateSet, { timeUnitsPerHour }: Profile): CopiedSet {
  const rates = ratesOfSet(store, set)
  return {
    costRateFactors: timeSystemOf(rates) === 'M' ? inTimeSystem(rates, 'M', timeUnitsPerHour) : rates,
    rateSetId: set.id,
    rateLimits: limitsOfSet(store, set),
    copiedRates: rates,
    rateSetInsurer: insurerOf(set),
  }
}

/** A wage is what it makes in an hour, whatever is said of its unit. */
function isSameRate(before: Factor = {}, after: Factor = {}, name: string): boolean {
  return wagesIn(after).includes(name)
    ? perHour(before, name) === perHour(after, name)
    : isDeepStrictEqual(before[name], after[name])
}

/** Only a change can break a lock: a rate that came in another way must not keep all others from being saved. */
export const forbiddenChanges = ({ costRateFactors: before, rateLimits = {} }: CopiedSet, after: CostRates): Rate[] =>
  brokenLocks(rateLimits, after).filter(({ factor, name }) => !isSameRate(before[factor], after[factor], name))

export const breaksLimits = (contract: CopiedSet, after: CostRates): boolean =>
  forbiddenChanges(contract, after).length > 0

/** `after`, in which these rates are the contract's again. */
export function takenBack({ costRateFactors: before }: CopiedSet, after: CostRates, rates: Rate[]): CostRates {
  const result = structuredClone(after)
  for (const { factor, name } of rates) {
    if (name in (before[factor] ?? {})) result[factor]![name] = before[factor]![name]
    else delete result[factor]![name]
  }
  return result
}

export const withinLimits = (contract: CopiedSet, after: CostRates): CostRates =>
  takenBack(contract, after, forbiddenChanges(contract, after))
