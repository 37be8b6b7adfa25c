/**
 * A case has two lists of body shops: its parties, and the repairer database of the web. Whoever is chosen from one takes the place of
 * the shop from the other, whose rates go with it.
 */
import { mergedRates, withTaken, type RepDbData } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import { giveBackRates } from '../../costRates/bodyShops.ts'
import { allowedCaseRates, type ContractRates } from '../../costRates/caseLocks.ts'
import { setValue, shownValues, withCaseRates, type CaseRates } from '../../costRates/caseRates.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { mergeRulesFor, withRepairerRates } from '../../costRates/repairerRates.ts'
import { withSharedPaint } from '../../costRates/sharedPaint.ts'
import { changeContract, type Contract } from '../../offlineService/contracts.ts'
import { calculationIn, caseOfContract, existingContract } from '../../contracts/toCase.ts'
import type { Calculation } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'
import { replacing, type Edit } from '../cases/edits.ts'

/** By the hour, and with no entries yet. */
export const noRates = (): CaseRates => ({ repair_parameters: {}, repair_wages: {}, additional_parameters: {} })

/** Not only a painter. */
const hasShop = ({ rates }: RepDbData): boolean => Boolean(rates.REPAIRER ?? rates.BODYSHOP)

/** The rates of a form, but for those that the case has from one of its parties. */
export function withoutParty(store: Store, contract: Contract, rates: CostRates, chosen: RepDbData): CostRates {
  const calculation = calculationIn(caseOfContract(store, contract), contract)
  if (!calculation || !hasShop(chosen)) return rates
  const [set, usualVat] = [ratesOfSetBehind(store, contract), usualVatOf(contract)]
  const held = { ...noRates(), bodyshop_taken: calculation.bodyshop_taken }
  for (const [path, value] of Object.entries(shownValues(held, rates, usualVat))) setValue(held, path, value)
  giveBackRates(held, set, usualVat)
  return withSharedPaint(contract, withCaseRates(rates, held, usualVat), undefined, set)
}

/** The rates when of the repairer database only `left` is still chosen. */
export function withGaragesLeft(store: Store, contract: ContractRates, rates: CostRates, left: RepDbData): CostRates {
  const merged = mergedRates(left, mergeRulesFor(rates))
  const taken = withRepairerRates(contract, rates, merged ?? {})
  return withSharedPaint(contract, taken, undefined, ratesOfSetBehind(store, contract))
}

/** What changes in a calculation when its contract gives up the garage from the repairer database. A painter from there stays. */
export function editsWithoutGarage(store: Store, calculation: Calculation): Edit[] {
  const contract = existingContract(store, calculation)
  const chosen = contract?.repDbData
  if (!chosen?.taken || !hasShop(chosen)) return []
  const painter = { ...chosen, garages: { PAINTER: chosen.garages.PAINTER }, rates: { PAINTER: chosen.rates.PAINTER } }
  const without = (rates: CostRates): CostRates => withGaragesLeft(store, contract!, rates, painter)
  const entered = allowedCaseRates(contract!, calculation)
  const [before, after] = [entered, without(entered)].map((rates) =>
    shownValues(calculation, rates, usualVatOf(contract!)),
  )
  const change = (stored: Contract): void => {
    stored.costRateFactors = without(stored.costRateFactors)
    stored.repDbData = withTaken(painter, mergeRulesFor(entered))
  }
  changeContract(store, contract!.id, change, { hasRatesOfCase: true })
  return Object.keys({ ...before, ...after })
    .filter((path) => after![path] !== before![path])
    .map((path) => replacing([path, after![path]]))
}
