/** The rates and options of a case's calculation: what it starts with, and what follows from an edit. */
import { takenIn, valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { withoutTaken, type RepDbData } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import { isWage, methodPath, type Values } from '../../costRates/caseBindings.ts'
import { locksBrokenIn, refuseLockedEdits, takeBackLockedRates, type ContractRates } from '../../costRates/caseLocks.ts'
import {
  fillParameters,
  followSet,
  movedToNewMethod,
  paintOfNewMethod,
  ratesByMethodOf,
  scaled,
  takePaintType,
  takeTimeUnits,
  unitsPerHourIn,
  usualWages,
  wagesOfNewMethod,
  type CaseRates,
} from '../../costRates/caseRates.ts'
import { isLevelGivenUp } from '../../costRates/caseWages.ts'
import {
  bodyShopsIn,
  formerNameIn,
  hasRatesOfFormerShop,
  isPaidAsFormerShop,
  offeredRatesIn,
  presentShop,
  rememberTaken,
  shopOf,
} from '../../costRates/formerShop.ts'
import { hasRatesToOffer, methodOf, placeOf, sharesForFurther, withoutLumpSums } from '../../costRates/furtherRates.ts'
import { withLastingChanges } from '../../costRates/lastingRates.ts'
import { withinLimits } from '../../costRates/limits.ts'
import { exact, type CostRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { garageOfFormerShop, withRepairerRates } from '../../costRates/repairerRates.ts'
import { areTypedForPresentShop } from '../../costRates/typedRates.ts'
import { withOwnVat } from '../../customerSettings.ts'
import { languageOf, type Call } from '../../handler.ts'
import { contractOfCompany, type Contract } from '../../offlineService/contracts.ts'
import { startOfContract } from '../../contracts/startOfContract.ts'
import { existingContract, selectedCalculation } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { profileOf, usualVatOf } from '../../samples/profiles.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'
import {
  atChoiceOfShop,
  bodyShopEdits,
  bringAwaitedRates,
  givenByShop,
  wagesComeBack,
  wagesOfShopsMethod,
  withExchangedRates,
} from './bodyShopRates.ts'
import { editsWithoutGarage, isShopChosen, noRates, replaceGarage, withGaragesLeft } from './changeOfShop.ts'
import { ownOptions } from './ownOptions.ts'

/** The contract of the calculation before, also once that is deleted, and for a copy, which no longer goes with it. */
export function contractBefore(
  call: Call,
  record: CaseRecord,
  { begun_with, begun_in }: CaseRates,
): Contract | undefined {
  const former = record.calculations.calculations.find(({ id }) => id === begun_with)
  return former
    ? existingContract(call.world.store, former)
    : contractOfCompany(call.world.store, record.client_id, begun_in)
}

/** From the repairer database: the next repair is done there, too, unless the case has another body shop by now. */
const garagesOfNext = (former: Contract | undefined): RepDbData | undefined =>
  former?.repDbData?.taken && !garageOfFormerShop(former) ? withoutTaken(former.repDbData) : undefined

/** What was typed there is not for the next repair. */
const isOfOtherGarage = (former: Calculation, behind: Contract | undefined): boolean =>
  behind?.repDbData?.taken !== undefined && (Boolean(former.bodyshop_detail_id) || !garagesOfNext(behind))

type RatesWithGarage = ContractRates & Pick<Contract, 'repDbData'>

/**
 * With what its contract begins, beside the rates that the case has: those of a set and of a garage, and what was entered for the calculation
 * before.
 */
export function startOfCalculation(call: Call, record: CaseRecord, calculation: CaseRates): RatesWithGarage {
  const { store } = call.world
  const former = contractBefore(call, record, calculation)
  const known = { clientId: record.client_id, caseId: record.id, rateSetId: calculation.rate_set as string | undefined }
  const start = startOfContract(store, known, former)
  if (!former) return start
  // Another shop of the case may have been chosen for it.
  const garages = calculation.bodyshop_detail_id ? undefined : garagesOfNext(former)
  if (former.repDbData?.taken && !garages) return start
  const atGarage = (rates: CostRates): CostRates => (garages ? withGaragesLeft(store, start, rates, garages) : rates)
  const usual = withOwnVat(store, record.client_id, profileOf(former).country, ratesOfSetBehind(store, former))
  const begun = atGarage(start.costRateFactors)
  const rates = withLastingChanges(atGarage(usual), former.costRateFactors, begun, usualVatOf(former))
  // What was typed before the garage was chosen comes back here, too, once that is given up.
  const repDbData = garages && structuredClone(former.repDbData)
  return { ...start, costRateFactors: withinLimits(start, rates), ...(repDbData && { repDbData }) }
}

/** That of its contract, or the one that the contract will start with. */
export const setBehind = (call: Call, record: CaseRecord, calculation: CaseRates): ContractRates =>
  existingContract(call.world.store, calculation) ?? startOfCalculation(call, record, calculation)

/** The same car is repaired in the same place, so the set chosen for the calculation that counts holds for the next one. */
function rateSetOfNext(call: Call, record: CaseRecord): unknown {
  const former = selectedCalculation(record)
  return former && (existingContract(call.world.store, former)?.rateSetId ?? former.rate_set)
}

/** Like `setBehind`, for a calculation that goes with the set until it has a contract. */
function setFollowed(call: Call, record: CaseRecord, calculation: CaseRates): RatesWithGarage {
  const contract = existingContract(call.world.store, calculation)
  if (contract) return contract
  const start = startOfCalculation(call, record, calculation)
  followSet(calculation, start.costRateFactors, usualVatOf(start))
  return start
}

export function withParameters<Filled extends CaseRates>(call: Call, record: CaseRecord, calculation: Filled): Filled {
  const set = setFollowed(call, record, calculation)
  takeTimeUnits(calculation, set)
  return fillParameters(calculation, set.costRateFactors, usualVatOf(set))
}

/** Those that differ from the usual ones. A level that was given up has none. */
function typedWages(former: CaseRates, usual: CaseRates): [string, unknown][] {
  const ofShop = takenIn(former).flatMap(({ path }) => (isWage(path) ? placeOf(path)[1] : []))
  const names = [...new Set([...ofShop, ...Object.keys(former.repair_wages)])]
  return names
    .map((name): [string, unknown] => [name, former.repair_wages[name] ?? null])
    .filter(([name, wage]) => wage !== (usual.repair_wages[name] ?? null))
}

function takeTypedWages(former: CaseRates, usual: CaseRates, calculation: CaseRates): void {
  const isSameMethod = methodOf(former) === methodOf(calculation)
  const typed = typedWages(former, usual).filter(([name]) => isSameMethod || !name.startsWith('lacquer'))
  const factor = unitsPerHourIn(former) / unitsPerHourIn(calculation)
  for (const [name, wage] of typed)
    calculation.repair_wages[name] = typeof wage === 'number' ? exact(wage * factor) : null
}

function takeTypedShares(former: CaseRates, usual: CaseRates, calculation: CaseRates, hasShop: boolean): void {
  const lasting = withoutLumpSums(former, (path) => valueAt({ ...usual }, path))
  for (const path of sharesForFurther(former, calculation, hasShop)) {
    const [section, name] = placeOf(path)
    const share = lasting[section][name] ?? null
    // One that was imported has none.
    if (name in former[section] && share !== (usual[section][name] ?? null)) calculation[section][name] = share
  }
}

/** What the calculation would have if nobody had typed anything: the rates of its set, and those taken over from a body shop. */
function usualRates(call: Call, calculation: CaseRates, contract: RatesWithGarage): CaseRates {
  const set = withRepairerRates(
    contract,
    ratesByMethodOf(calculation, ratesOfSetBehind(call.world.store, contract)),
    contract.repDbData?.taken ?? {},
  )
  const { lacquerMethod } = calculation.repair_parameters
  const own = ownOptions(call)
  const begun = { ...noRates(), ...own, repair_parameters: { ...own.repair_parameters, lacquerMethod } }
  const usual = fillParameters(begun, set, usualVatOf(contract))
  usual.repair_wages = usualWages(calculation, set)
  applyEdits(usual, givenByShop(calculation).map(replacing))
  return usual
}

/** Whether its body shop is still that of the case, with the rates that the calculation has taken over. */
const hasShopOfCase = (record: CaseRecord, calculation: Calculation, contract: Contract | undefined): boolean =>
  takenIn(calculation).length > 0 &&
  offeredRatesIn(record).some(({ shop }) => shop === shopOf(record, calculation)) &&
  !hasRatesOfFormerShop(record, calculation, contract)

/** Whoever has typed over all that the former shop was paid has done so for the one that the case has now, unless that has rates of its own. */
function areTypedForShopOfCase(record: CaseRecord, calculation: Calculation, contract: Contract | undefined): boolean {
  if (areTypedForPresentShop(record, calculation, contract)) return true
  const hasOwnRates = offeredRatesIn(record).some(({ party, shop }) => !formerNameIn(party, shop))
  if (!calculation.bodyshop_detail_id || hasOwnRates || bodyShopsIn(record).length === 0) return false
  return !isPaidAsFormerShop(record, calculation, contract)
}

/** With the wages that go with the method. */
export function takeMethodOf(call: Call, record: CaseRecord, former: Calculation, calculation: Calculation): void {
  if (methodOf(calculation) === methodOf(former)) return
  const before = structuredClone(calculation)
  applyEdits(calculation, [replacing([methodPath, valueAt(former, methodPath)])])
  settleWages(call, record, before, calculation)
}

/** What was typed over the rates of the former shop is for the one that the case has now, and so is the paint method. */
function goOnAtOtherShop(call: Call, record: CaseRecord, former: Calculation, calculation: Calculation): void {
  const [party] = bodyShopsIn(record)
  if (party) calculation.rates_typed_for = presentShop(record, party, existingContract(call.world.store, former))
  takeMethodOf(call, record, former, calculation)
}

/** With the paint method that was chosen since. */
export function takeShopOf(call: Call, record: CaseRecord, former: Calculation, calculation: Calculation): void {
  const { bodyshop_id, bodyshop_detail_id } = former
  const choice = Object.entries({ bodyshop_id, bodyshop_detail_id }).map(replacing)
  editCalculation({ ...call, body: choice }, record, calculation)
  takeMethodOf(call, record, former, calculation)
}

/**
 * From the calculation that counts: the same car is repaired in the same place, so its body shop is that of the next one, too. Where another
 * shop of the case has rates, these are offered instead, unless wages were typed in spite of them.
 */
function takeTypedRates(call: Call, record: CaseRecord, calculation: CaseRates): void {
  const former = selectedCalculation(record)
  const behind = former && existingContract(call.world.store, former)
  if (!former || isOfOtherGarage(former, behind)) return
  const usual = usualRates(call, former, setFollowed(call, record, former))
  const hasSameShop = hasShopOfCase(record, former, behind)
  if (hasSameShop) takeShopOf(call, record, former, calculation as Calculation)
  const hasWages = areTypedForShopOfCase(record, former, behind) && typedWages(former, usual).some(([, wage]) => wage)
  const hasOtherShop = !hasSameShop && !hasWages && (Boolean(former.bodyshop_detail_id) || hasRatesToOffer(record))
  if (hasWages && !hasSameShop && former.bodyshop_detail_id)
    goOnAtOtherShop(call, record, former, calculation as Calculation)
  takeTypedShares(former, usual, calculation, hasOtherShop)
  if (!hasOtherShop) takeTypedWages(former, usual, calculation)
}

/** That of the calculation before. One that a body shop has named is taken over from that. */
function methodOfFormer(call: Call, record: CaseRecord): unknown {
  const former = selectedCalculation(record)
  if (!former || former.bodyshop_detail_id) return undefined
  return isOfOtherGarage(former, existingContract(call.world.store, former)) ? undefined : methodOf(former)
}

/** It has no wages yet, so that the app offers those of the body shop. The paint method is that of the vehicle, if it has one. */
function emptyCalculation(call: Call, record: CaseRecord, usualMethod: unknown): CaseRates {
  const former = selectedCalculation(record)
  const calculation: CaseRates = {
    ...ownOptions(call),
    repair_wages: {},
    rate_set: rateSetOfNext(call, record),
    begun_with: former?.id,
    // What it takes over of the typed rates is for the same body shop.
    rates_typed_for: former?.rates_typed_for,
  }
  const { vehicle_paint_method_code, vehicle_vin: vin } = record.vehicle_data
  const code = vehicle_paint_method_code || usualMethod
  if (code) applyEdits(calculation, [replacing([methodPath, { code }])])
  // What the VIN names may have been corrected. Without one the app asks.
  const paintType = vin && former?.repair_parameters.lacquerType
  if (paintType) calculation.repair_parameters.lacquerType = structuredClone(paintType)
  takePaintType(calculation, vin)
  takeBackLockedRates(setBehind(call, record, calculation), calculation)
  return withParameters(call, record, calculation)
}

/** Goes on with the rates that were typed for the one before, or taken over from a body shop. */
export function newCalculation(call: Call, record: CaseRecord): CaseRates {
  const calculation = emptyCalculation(call, record, methodOfFormer(call, record))
  takeTypedRates(call, record, calculation)
  return calculation
}

/** By what the next calculation of the case paints, unless another method was chosen for the one before. */
export const paintMethodOfNew = (call: Call, record: CaseRecord): unknown =>
  methodOf(emptyCalculation(call, record, null))

/** For rates that were typed without the server. True when the set did not allow all of them. */
export function keepToLocks(call: Call, record: CaseRecord, calculation: Calculation): boolean {
  const set = setBehind(call, record, calculation)
  if (locksBrokenIn(set, calculation).length === 0) return false
  takeBackLockedRates(set, calculation)
  return true
}

/** A rate that the set does not allow stays as it is. */
export function allowedOf(edits: Edit[], set: ContractRates, calculation: Calculation): Edit[] {
  const edited = structuredClone(calculation)
  applyEdits(edited, edits)
  const locked = locksBrokenIn(set, edited).flatMap(({ paths }) => paths)
  return edits.filter(({ path }) => !locked.includes(path))
}

/** Those that the calculation has taken over, from a party or from the repairer database. */
function wagesOfShop(call: Call, record: CaseRecord, calculation: Calculation, set: CostRates): Values {
  const contract = existingContract(call.world.store, calculation)
  const hasShop = takenIn(calculation).length > 0 && shopOf(record, calculation) !== undefined
  const { repair_wages: ofParty }: Partial<CaseRates> =
    hasShop && !hasRatesOfFormerShop(record, calculation, contract)
      ? applyEdits({}, bodyShopEdits(record, calculation))
      : {}
  const taken = contract?.repDbData?.taken
  if (!contract || !taken) return { ...ofParty }
  const usual = usualWages(calculation, set)
  const ofGarage = usualWages(calculation, withRepairerRates(contract, ratesByMethodOf(calculation, set), taken))
  return { ...ofParty, ...Object.fromEntries(Object.entries(ofGarage).filter(([name, wage]) => wage !== usual[name])) }
}

/**
 * Where a wage was emptied, that of the set counts, if it has one. Whoever takes out what he has typed over the wage of a body shop has that
 * again. The app shows it after the next calculation.
 */
export function restoreEmptiedWages(
  call: Call,
  record: CaseRecord,
  { repair_wages: before }: Pick<CaseRates, 'repair_wages'>,
  calculation: Calculation,
): void {
  const wages = calculation.repair_wages
  const names = Object.keys(wages).filter(
    (name) => wages[name] === null && before[name] !== null && !isLevelGivenUp(name, wages),
  )
  if (names.length === 0) return
  const set = ratesOfSetBehind(call.world.store, setBehind(call, record, calculation))
  const [usual, ofShop] = [usualWages(calculation, set), wagesOfShop(call, record, calculation, set)]
  for (const name of names)
    wages[name] = (ofShop[name] === before[name] ? undefined : ofShop[name]) ?? usual[name] ?? null
}

/** Those of the rate set for another paint method, where nothing else was entered. */
export const paintEdits = (call: Call, set: ContractRates, before: CaseRates, after: CaseRates): Edit[] =>
  Object.entries(paintOfNewMethod(before, after, ratesOfSetBehind(call.world.store, set), usualVatOf(set))).map(
    replacing,
  )

/** New wages, and what another paint method has under other names. */
const editsThatFollow = (before: CaseRates, after: CaseRates, wages: CaseRates['repair_wages']): Edit[] => [
  ...Object.entries(wages).map(([name, value]) => replacing([`repair_wages/${name}`, value])),
  ...Object.entries(movedToNewMethod(before, after)).map(replacing),
]

/** What a change of wages, paint method or body shop on a device would have brought with it here. */
export function settleWages(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  if (isShopChosen(before, calculation)) rememberTaken(record, calculation)
  const atChoice = atChoiceOfShop(before, calculation)
  bringAwaitedRates(record, replaceGarage(call.world.store, record, atChoice, calculation), calculation)
  const set = setBehind(call, record, calculation)
  const usual = ratesOfSetBehind(call.world.store, set)
  const paint = paintEdits(call, set, before, calculation)
  const following = editsThatFollow(before, calculation, wagesOfNewMethod(before, calculation, usual))
  applyEdits(calculation, [...following, ...paint])
  Object.assign(calculation.repair_wages, wagesComeBack(before, calculation, usual))
  restoreEmptiedWages(call, record, before, calculation)
}

const pathsThatMoveWages = new Set([methodPath, 'repair_parameters/timeUnitsOfManufacturer'])

interface Edited {
  /** All that has changed. */
  content: Record<string, unknown>
  /** Some of a body shop's rates were left out. */
  hasLockedRates?: boolean
}

export function editCalculation(call: Call, record: CaseRecord, calculation: Calculation): Edited {
  const edits = call.body as Edit[]
  const set = setBehind(call, record, calculation)
  takeTimeUnits(calculation, set)
  const before = structuredClone(calculation)
  const asked = applyEdits(calculation, edits)
  if ('bodyshop_detail_id' in asked) {
    // Refuses a shop that is gone before anything changes.
    const offered = bodyShopEdits(record, calculation)
    const returned = editsWithoutGarage(call.world.store, record, calculation)
    applyEdits(calculation, returned)
    const allowed = allowedOf(offered, setBehind(call, record, calculation), calculation)
    const changed = applyEdits(calculation, [...edits, ...returned, ...withExchangedRates(calculation, allowed)])
    // The page has said for whom they were entered.
    delete shopOf(record, calculation)!.entered_for
    rememberTaken(record, calculation, existingContract(call.world.store, calculation))
    applyEdits(calculation, paintEdits(call, set, before, calculation))
    const usual = ratesOfSetBehind(call.world.store, set)
    Object.assign(calculation.repair_wages, wagesOfShopsMethod(before, calculation, usual))
    Object.assign(calculation.repair_wages, wagesComeBack(before, calculation, usual))
    restoreEmptiedWages(call, record, before, calculation)
    // Also what has followed a correction of the shop's rates since the page was opened.
    const { repair_wages, repair_parameters, additional_parameters, vehicle_transfer_costs = null } = calculation
    const content = { ...changed, repair_wages, repair_parameters, additional_parameters, vehicle_transfer_costs }
    return { content, hasLockedRates: allowed.length < offered.length }
  }
  refuseLockedEdits(set, calculation, edits, languageOf(call))
  if (call.query.recalculateWages === 'false') return { content: asked }

  const factor = unitsPerHourIn(before) / unitsPerHourIn(calculation)
  const wages =
    factor === 1
      ? wagesOfNewMethod(before, calculation, ratesOfSetBehind(call.world.store, set))
      : scaled(calculation.repair_wages, factor)
  const following = [...editsThatFollow(before, calculation, wages), ...paintEdits(call, set, before, calculation)]
  const changed = applyEdits(calculation, [...edits, ...following])
  restoreEmptiedWages(call, record, before, calculation)
  // After a lost answer the edit comes again and changes nothing, but the device has yet to learn its wages.
  const movesWages = edits.some(({ path }) => pathsThatMoveWages.has(path))
  return { content: movesWages ? { ...changed, repair_wages: calculation.repair_wages } : changed }
}
