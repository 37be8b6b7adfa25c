/** The sets of a company as its administration shows them. */
import type { ContextChoices, SetRow } from '../../www/zod/mervalo/administration/records.ts'
import type { CostRateData, HierarchyData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { additionalDataOf, chaptersOf } from './additionalData.ts'
import { criteria } from './criteria.ts'
import { parentRates, profileOfCountry, type Keeper } from './keepingSets.ts'
import { listRateSets, ratesOfSet, rateSetsIn, withMethodOfRates, type RateSet } from './rateSets.ts'

/** The sample's maker builds cars and vans. */
const typesOfMaker = ['', '1', '2']

/**
 * Without a vehicle type the manufacturers are offered as well; a type outside typesOfMaker
 * empties that list. Each of the three lists is always an array, so rowOf can search them without
 * a check.
 */
export function contextChoices(keeper: Keeper, vehicleType = ''): Required<ContextChoices> {
  const { vehicleTypes = [], manufacturer, insuranceCompanies: insurances = [] } = criteria(keeper)
  const manufacturers = Array.isArray(manufacturer) && typesOfMaker.includes(vehicleType) ? manufacturer : []
  return { vehicleTypes, manufacturers, insurances }
}

/** By the number of their position. */
export const restrictionLists = { 890: 'vehicleTypes', 891: 'manufacturers', 983: 'insurances' } as const

/** A set has one context, which shares its number. */
function rowOf(keeper: Keeper, { id, name, country, isDefault, parentId, restrictions = {} }: RateSet): SetRow {
  // The same number serves the row, the set and its context, so the id has to be numeric text.
  const lnr = Number(id)
  const choices = contextChoices(keeper)
  // Finds the display value for each restricted position. Keys are compared as text because
  // restrictions hold strings; a position without a restriction, or with a key no longer on offer,
  // gets undefined as its name.
  const names = Object.entries(restrictionLists).map(([position, list]) => [
    position,
    choices[list].find(({ key }) => String(key) === restrictions[position])?.value,
  ])
  const lkz = profileOfCountry(country).country.code.trim()
  const context = { lnr, benn: name, kzAktiv: 1, lkz, positionValues: restrictions }
  const set = { lnr, benn: name, kzDefault: Number(isDefault) }
  // A set without a parent, or whose parent is not in the store, gets a row with parent undefined.
  const above = rateSetsIn(keeper.store).get(parentId ?? '')
  const parent = above && { lnr: Number(above.id), name: above.name }
  return { lnr, set, parent, contexts: [{ ...context, positionNames: Object.fromEntries(names) }] }
}

/**
 * Ids are compared as numbers: as text, 101 would come before 12.
 */
export const setRows = (keeper: Keeper, clientId: string, country: string): SetRow[] =>
  listRateSets(keeper.store, clientId)
    .filter((set) => set.country === country)
    .toSorted((a, b) => Number(a.id) - Number(b.id))
    .map((set) => rowOf(keeper, set))

/**
 * The spread of false adds nothing, so isNew and newFactors appear only when there is at least one
 * new factor.
 */
const hierarchyOfTop = ({ newFactors = [] }: RateSet): HierarchyData => ({
  hierarchyLevel: 'TOP',
  ...(newFactors.length > 0 && { isNew: true, newFactors }),
})

/** No set is the lowest: contracts stand below each. */
function hierarchyOf({ store }: Keeper, set: RateSet): HierarchyData {
  const inheritedCostRates = parentRates(store, set)
  if (!inheritedCostRates) return hierarchyOfTop(set)
  // Lists the names of the positions a set holds itself, not their values: a factor with just
  // bodyWage1 becomes ['bodyWage1']. A position therefore counts as overridden even when its value
  // equals the parent's. An undefined factor gives an empty list.
  const own = Object.entries(withMethodOfRates(set.factors)).map(([name, factor = {}]) => [name, Object.keys(factor)])
  return { hierarchyLevel: 'MIDDLE', inheritedCostRates, overriddenPositions: Object.fromEntries(own) }
}

/**
 * Works on the rates that ratesOfSet yields, not on the set's own factors. The chapters and the
 * additional data get the same rates without GarageRulesFactor, so that they agree with the
 * costRateFactors sent along.
 */
export function setRateData(keeper: Keeper, set: RateSet): Required<CostRateData> {
  const { store, language } = keeper
  // Only a contract chooses a set.
  const { GarageRulesFactor: _choice, ...rates } = ratesOfSet(store, set)
  const scope = { store, language, clientId: set.clientId, profile: profileOfCountry(set.country), rates }
  // The hierarchy is spread last, so its fields win over any of the same name in the additional
  // data.
  return {
    costRateFactors: rates,
    chapters: chaptersOf(rates, scope.profile),
    additionalData: { ...additionalDataOf(scope), ...hierarchyOf(keeper, set) },
  }
}
