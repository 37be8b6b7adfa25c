/** The sets of cost rates that a company keeps. A contract has a copy of one, so that changing a set changes no contract. */
import { profiles, type ProfileName } from '../samples/profiles.ts'
import type { Collection, Store } from '../store.ts'
import { inherit } from './inheritance.ts'
import { lacquerFactorNames, withRates, type CostRates } from './rates.ts'
import { ratesFor } from './sampleSets.ts'

export interface RateSet {
  /** A number, and no other company's set has it. */
  id: string
  clientId: string
  /** ISO code. */
  country: string
  name: string
  /** New contracts of the company begin with it. */
  isDefault: boolean
  parentId: string | null
  /** The groups of rates for which nobody has said yet what the sets below may change. Its page proposes to lock them all. */
  newFactors?: string[]
  /** The vehicle type, manufacturer and insurance that it is meant for, by the number of their position. */
  restrictions?: Record<string, string>
  /** All rates; of a set with a parent only those that it does not inherit. */
  factors: CostRates
}

export const rateSetsIn = (store: Store): Collection<RateSet> => store.collection<RateSet>('costRateSet')

export const listRateSets = (store: Store, clientId: string): RateSet[] =>
  rateSetsIn(store)
    .all()
    .filter((set) => set.clientId === clientId)

/** A set that names rates of one paint method alone keeps that: under another, what was agreed would no longer count. */
export function withMethodOfRates(factors: CostRates): CostRates {
  const named = Object.entries(lacquerFactorNames).filter(([, name]) =>
    Object.keys(factors[name] ?? {}).some((rate) => rate !== 'blockedPositions'),
  )
  const [[method] = []] = named
  if (named.length !== 1 || factors.CalculationFactor?.selectedLacquerMethod !== undefined) return factors
  return withRates(factors, { CalculationFactor: { selectedLacquerMethod: Number(method) } })
}

/** The rates that hold for a set, its own and the inherited ones. */
export function ratesOfSet(store: Store, { parentId, factors }: RateSet): CostRates {
  const parent = parentId === null ? undefined : rateSetsIn(store).get(parentId)
  return parent ? inherit(ratesOfSet(store, parent), withMethodOfRates(factors)) : factors
}

interface SetBehind {
  profile: ProfileName
  rateSetId?: string
  copiedRates?: CostRates
}

/** Of the set that a contract has copied, as nobody has changed them there, nor in the set since. */
export function ratesOfSetBehind(store: Store, contract: SetBehind): CostRates {
  if (contract.copiedRates) return contract.copiedRates
  const set = rateSetsIn(store).get(contract.rateSetId ?? '')
  return set ? ratesOfSet(store, set) : ratesFor(profiles[contract.profile])
}

export const defaultSetOf = (store: Store, clientId: string, country: string): RateSet | undefined =>
  listRateSets(store, clientId).find((own) => own.isDefault && own.country === country)
