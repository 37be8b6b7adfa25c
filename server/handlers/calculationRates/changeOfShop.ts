/**
 * A case has two lists of body shops: its parties, and the repairer database of the web. Whoever is chosen from one takes the place of
 * the shop from the other, whose rates go with it.
 */
import { isDeepStrictEqual } from 'node:util'
import { exchangeRates, valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { mergedRates, withTaken, type RepDbData } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import { allowedCaseRates, type ContractRates } from '../../costRates/caseLocks.ts'
import { shownValues, usualWages, withCaseRates, type CaseRates } from '../../costRates/caseRates.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { mergeRulesFor, withRepairerRates } from '../../costRates/repairerRates.ts'
import { withSharedPaint } from '../../costRates/sharedPaint.ts'
import { changeContract, type Contract } from '../../offlineService/contracts.ts'
import { calculationIn, caseOfContract, existingContract } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'
import { untypedOf, wagesComeBack } from './bodyShopRates.ts'

/** By the hour, and with no entries yet. */
export const noRates = (): CaseRates => ({ repair_parameters: {}, repair_wages: {}, additional_parameters: {} })

/** One and the same shop goes on with what it has named in the other list. */
function areTwoShops(
  { participants }: CaseRecord,
  { bodyshop_id }: Calculation,
  { garages, rates }: RepDbData,
): boolean {
  const party = participants.participants.find(({ id }) => id === bodyshop_id)
  const garage = (rates.REPAIRER && garages.REPAIRER) ?? (rates.BODYSHOP && garages.BODYSHOP)
  return Boolean(garage) && garage?.companyName?.trim() !== party?.name1.trim()
}

/** What was taken over from the repairer database since, in place of the rates of the calculation's party. */
export const garagesInstead = (
  record: CaseRecord,
  calculation: Calculation,
  contract: Contract | undefined,
): RepDbData | undefined => {
  const chosen = contract?.repDbData
  return chosen?.taken && areTwoShops(record, calculation, chosen) ? chosen : undefined
}

/** The rates of a form, but for those that the case has from one of its parties. */
export function withoutParty(store: Store, contract: Contract, rates: CostRates, chosen: RepDbData): CostRates {
  const record = caseOfContract(store, contract)
  const calculation = calculationIn(record, contract)
  if (!record || !calculation || !areTwoShops(record, calculation, chosen)) return rates
  const usualVat = usualVatOf(contract)
  const { bodyshop_taken } = calculation
  const held = { ...noRates(), bodyshop_taken }
  applyEdits(held, Object.entries(shownValues(held, rates, usualVat)).map(replacing))
  const without = noRates()
  const returned = exchangeRates(held, {}, true).map(replacing)
  for (const own of [without, held]) applyEdits(own, returned)
  const { repair_wages: wages } = without
  const set = ratesOfSetBehind(store, contract)
  const [usual, ofOtherMethod] = [usualWages(held, set), wagesComeBack(calculation, held, set)]
  for (const name of Object.keys(wages)) wages[name] = ofOtherMethod[name] ?? wages[name] ?? usual[name] ?? null
  return withSharedPaint(contract, withCaseRates(rates, without, usualVat), undefined, set)
}

/** The rates when of the repairer database only `left` is still chosen. */
export function withGaragesLeft(
  store: Store,
  contract: ContractRates,
  rates: CostRates,
  left: RepDbData,
  isReplaced = false,
): CostRates {
  const merged = mergedRates(left, { ...mergeRulesFor(rates), isReplaced })
  const taken = withRepairerRates(contract, rates, merged ?? {})
  return withSharedPaint(contract, taken, undefined, ratesOfSetBehind(store, contract))
}

/** What changes in a calculation when its contract gives up the garage from the repairer database. A painter from there stays. */
export function editsWithoutGarage(store: Store, record: CaseRecord, calculation: Calculation): Edit[] {
  const contract = existingContract(store, calculation)
  const chosen = garagesInstead(record, calculation, contract)
  if (!chosen) return []
  const painter = { ...chosen, garages: { PAINTER: chosen.garages.PAINTER }, rates: { PAINTER: chosen.rates.PAINTER } }
  const without = (rates: CostRates): CostRates => withGaragesLeft(store, contract!, rates, painter, true)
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

/** Also the shop that the calculation had before can be chosen again. */
export const isShopChosen = (before: Calculation, calculation: Calculation): boolean =>
  ['bodyshop_id', 'bodyshop_taken', 'bodyshop_rates_awaited'].some(
    (name) => !isDeepStrictEqual(calculation[name], before[name]),
  )

/**
 * A device does not know the garage that the body shop chosen there replaces: the shop's rates are awaited anew once that is gone. Gives
 * what the calculation was before without the garage.
 */
export function replaceGarage(
  store: Store,
  record: CaseRecord,
  before: Calculation,
  calculation: Calculation,
): Calculation {
  const { bodyshop_id } = calculation
  const left = { ...structuredClone(before), bodyshop_id }
  const returned = isShopChosen(before, calculation) ? editsWithoutGarage(store, record, left) : []
  if (returned.length === 0) return before
  const brought = calculation.bodyshop_rates_awaited ? [] : exchangeRates(calculation, {})
  applyEdits(
    calculation,
    brought.map(([path]) => replacing([path, valueAt(before, path)])),
  )
  const untyped = untypedOf(returned, before, calculation)
  applyEdits(calculation, untyped)
  applyEdits(left, untyped)
  calculation.bodyshop_rates_awaited = true
  return left
}
