/** What a set allows the contracts that have copied it. */
import { isDeepStrictEqual } from 'node:util'
import type { Store } from '../store.ts'
import { brokenLocks } from './inheritance.ts'
import { perHour, withRates, type CostRates } from './rates.ts'
import { ratesOfSet, rateSetsIn, type RateSet } from './rateSets.ts'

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
}

export const copyOfSet = (store: Store, set: RateSet): CopiedSet => ({
  costRateFactors: ratesOfSet(store, set),
  rateSetId: set.id,
  rateLimits: limitsOfSet(store, set),
})

/** Only a change can break a lock: a rate that came in another way must not keep all others from being saved. */
export function breaksLimits({ costRateFactors: before, rateLimits = {} }: CopiedSet, after: CostRates): boolean {
  return brokenLocks(rateLimits, after).some(({ factor, name }) => {
    const [old, changed] = [before[factor], after[factor]]
    const isSameWage =
      /Wage\d?$|^wage/.test(name) && !/discount/.test(name) && perHour(old, name) === perHour(changed, name)
    return !isSameWage && !isDeepStrictEqual(old?.[name], changed?.[name])
  })
}
