/** Wages and surcharges that somebody reads off the notice in a body shop are typed into the calculation. They are those of this shop only. */
import { isDeepStrictEqual } from 'node:util'
import { shopOptions, valueAt } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Contract } from '../contracts/contract.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { usualVatOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { ratesByMethodOf, shownValues, usualWages, type CaseRates } from './caseRates.ts'
import { bodyShopsIn, isOtherShop, presentShop, type Shop } from './formerShop.ts'
import { ratesOfSetBehind } from './rateSets.ts'

const ratesIn = (calculation: CaseRates): unknown[] => [
  calculation.repair_wages,
  ...Object.keys(shopOptions).map((path) => valueAt({ ...calculation }, path)),
]

export const haveSameRates = (one: Calculation, other: Calculation): boolean =>
  isDeepStrictEqual(ratesIn(one), ratesIn(other))

/** Another paint method, or the unit of time, changes wages that nobody has typed. */
const choices = ['lacquerMethod', 'timeUnitsOfManufacturer']

export function rememberTypedRates(
  record: CaseRecord,
  before: Calculation,
  calculation: Calculation,
  contract?: Contract,
): void {
  const isTyped =
    !isDeepStrictEqual(ratesIn(calculation), ratesIn(before)) &&
    choices.every((name) => isDeepStrictEqual(calculation.repair_parameters[name], before.repair_parameters[name]))
  if (!isTyped) return
  const [party] = bodyShopsIn(record)
  calculation.rates_typed_for = party && presentShop(record, party, contract)
}

function hasTypedRates(store: Store, calculation: Calculation, contract: Contract): boolean {
  const set = ratesByMethodOf(calculation, ratesOfSetBehind(store, contract))
  const wages = usualWages(calculation, set)
  const options = shownValues(calculation, set, usualVatOf(contract))
  return (
    Object.entries(calculation.repair_wages).some(([name, wage]) => wage !== wages[name]) ||
    Object.keys(shopOptions).some((path) => {
      const value = valueAt(calculation, path)
      return value !== null && Number(value) !== Number(options[path] ?? 0)
    })
  )
}

/** Somebody has typed them although the case had this body shop, whose own rates he did not want. */
export function areTypedForPresentShop(record: CaseRecord, calculation: Calculation, contract?: Contract): boolean {
  const typedFor = calculation.rates_typed_for as Shop | undefined
  const [party] = bodyShopsIn(record)
  if (!typedFor || !party) return false
  return !isOtherShop(typedFor, presentShop(record, party, contract))
}

/** Those that were taken over from a body shop or garage are known by their owner. */
export function hasTypedRatesOfFormerShop(
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  contract: Contract,
): boolean {
  const typedFor = calculation.rates_typed_for as Shop | undefined
  const [party] = bodyShopsIn(record)
  if (!typedFor || !party || calculation.bodyshop_id || contract.repDbData?.taken) return false
  return isOtherShop(typedFor, presentShop(record, party, contract)) && hasTypedRates(store, calculation, contract)
}
