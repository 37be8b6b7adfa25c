/** How an assessor changes the sets of his company. No contract is touched by that: each has a copy. */
import { sayIn } from '../language.ts'
import { isDeepStrictEqual } from 'node:util'
import { Refusal, type Language } from '../handler.ts'
import { profileFor, profiles, type Profile } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { brokenLocks, inherit } from './inheritance.ts'
import { withRates, type CostRates, type Factor } from './rates.ts'
import { defaultSetOf, listRateSets, ratesOfSet, rateSetsIn, type RateSet } from './rateSets.ts'
import { ratesFor } from './sampleSets.ts'
import { fromForm } from './timeUnits.ts'

export interface Keeper {
  store: Store
  language: Language
}

const reasons = {
  name: ['The set needs a name that no other has', 'Die Vorlage braucht eine Bezeichnung, die keine andere hat'],
  isDefault: ['The default set cannot be deleted', 'Die Standardvorlage kann nicht gelöscht werden'],
  locked: [
    'The set above does not allow one of the rates. Nothing was saved',
    'Die übergeordnete Vorlage lässt einen der Sätze nicht zu. Es wurde nichts gespeichert',
  ],
} as const

function refused({ language }: Keeper, reason: keyof typeof reasons): Refusal {
  const [english, german] = reasons[reason]
  return new Refusal(422, sayIn(language)(english, german))
}

export const profileOfCountry = (country: string): Profile => profiles[profileFor({ locale: { country } })]

export function parentRates(store: Store, { parentId }: RateSet): CostRates | undefined {
  const parent = rateSetsIn(store).get(parentId ?? '')
  return parent && ratesOfSet(store, parent)
}

/** Never that of a deleted set, which contracts may still name. */
function nextNumber(store: Store): string {
  const counters = store.collection<{ last: number }>('counter')
  const taken = rateSetsIn(store)
    .all()
    .map(({ id }) => Number(id))
  const last = Math.max(counters.get('rateSet')?.last ?? 0, ...taken) + 1
  counters.set('rateSet', { last })
  return String(last)
}

/** Not stored yet. It stands below the country's default; one that is to be the default itself begins with a copy of its rates. */
export function newSet(store: Store, clientId: string, country: string, isDefault: boolean): RateSet {
  const usual = defaultSetOf(store, clientId, country)
  const set = { id: nextNumber(store), clientId, country, name: '', isDefault }
  if (usual && !isDefault) return { ...set, parentId: usual.id, factors: {} }
  const rates = usual ? ratesOfSet(store, usual) : ratesFor(profileOfCountry(country))
  const factors = mapFactors(rates, ({ blockedPositions: _locks, ...factor }) => factor)
  return { ...set, parentId: null, newFactors: Object.keys(factors), factors }
}

/** A country always has one default, and that one holds for every vehicle and insurance. */
export function storeSet(keeper: Keeper, set: RateSet): void {
  const sets = rateSetsIn(keeper.store)
  const name = set.name.trim()
  const others = listRateSets(keeper.store, set.clientId).filter(
    ({ id, country }) => country === set.country && id !== set.id,
  )
  if (name === '' || name.length > 100 || others.some((other) => other.name === name)) throw refused(keeper, 'name')
  const isDefault = set.isDefault || !others.some((other) => other.isDefault)
  if (isDefault) for (const { id } of others) sets.update(id, (other) => void (other.isDefault = false))
  const factors = withRates(set.factors, { MetadataFactor: { name } })
  sets.set(set.id, { ...set, name, isDefault, factors, restrictions: isDefault ? {} : set.restrictions })
}

/** The sets below it keep the rates that they had from it. */
export function deleteSet(keeper: Keeper, set: RateSet): void {
  if (set.isDefault) throw refused(keeper, 'isDefault')
  const sets = rateSetsIn(keeper.store)
  for (const child of sets.all().filter(({ parentId }) => parentId === set.id))
    sets.set(child.id, { ...child, parentId: set.parentId, factors: inherit(set.factors, child.factors) })
  sets.delete(set.id)
}

const membersOf = (factor: Factor, isKept: (name: string, value: unknown) => boolean): Factor =>
  Object.fromEntries(Object.entries(factor).filter(([name, value]) => isKept(name, value)))

const mapFactors = (rates: CostRates, change: (factor: Factor, name: string) => Factor): CostRates =>
  Object.fromEntries(Object.entries(rates).map(([name, factor = {}]) => [name, change(factor, name)]))

/** Of a form's rates, those that the set has, with their wages in its time unit. That unit can't be changed here. */
function readForm(store: Store, set: RateSet, sent: CostRates): CostRates {
  const rates = ratesOfSet(store, set)
  const known = mapFactors(membersOf(sent, (name) => Object.hasOwn(rates, name)) as CostRates, (factor) =>
    membersOf(factor, (name) => !name.startsWith('timeUnit')),
  )
  const read = fromForm(withRates(rates, known))
  return mapFactors(known, (factor, name) => membersOf(read[name]!, (member) => member in factor))
}

/** The locks that come from above are not the set's own: they go when the parent lifts them. */
function withOwnLocks(own: CostRates, parent: CostRates | undefined): CostRates {
  if (!parent) return own
  return mapFactors(own, ({ blockedPositions, ...rates }, name) => {
    const above = (parent[name]?.blockedPositions ?? {}) as Factor
    return { ...rates, blockedPositions: membersOf((blockedPositions ?? {}) as Factor, (rate) => !(rate in above)) }
  })
}

function storeRates(keeper: Keeper, set: RateSet, factors: CostRates, changed: CostRates): void {
  const parent = parentRates(keeper.store, set)
  if (parent && brokenLocks(parent, changed).length > 0) throw refused(keeper, 'locked')
  const name = String(changed.MetadataFactor?.name ?? set.name)
  storeSet(keeper, { ...set, name, factors: withOwnLocks(factors, parent) })
}

/** Below a parent, what a factor of the form lacks is inherited from now on. */
const withForm = (set: RateSet, own: CostRates): CostRates =>
  set.parentId === null ? withRates(set.factors, own) : { ...set.factors, ...own }

export function saveSetRates(keeper: Keeper, set: RateSet, sent: CostRates): void {
  const own = readForm(keeper.store, set, sent)
  // The form leaves out the locks of a paint method that was not looked at.
  const newFactors = set.newFactors?.filter((name) => !own[name]?.blockedPositions)
  storeRates(keeper, { ...set, ...(newFactors && { newFactors }) }, withForm(set, own), own)
}

/** Whether the set does not hold yet what the form would save. */
export function changesSet({ store }: Keeper, set: RateSet, sent: CostRates): boolean {
  const factors = withForm(set, readForm(store, set, sent))
  return !isDeepStrictEqual(withOwnLocks(factors, parentRates(store, set)), set.factors)
}

/** For a form that knows nothing of inheriting: only what differs from the present rates becomes the set's own. */
export function changeSetRates(keeper: Keeper, set: RateSet, sent: CostRates): void {
  const present = ratesOfSet(keeper.store, set)
  const changed = mapFactors(readForm(keeper.store, set, sent), (factor, name) =>
    membersOf(factor, (rate, value) => rate !== 'blockedPositions' && !isDeepStrictEqual(value, present[name]![rate])),
  )
  storeRates(keeper, set, withRates(set.factors, changed), changed)
}
