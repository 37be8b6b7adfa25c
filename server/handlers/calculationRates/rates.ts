/** What follows from an edit of the rates in a case's calculation. */
import { takenIn } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { shopOf } from '../../costRates/bodyShops.ts'
import { methodPath, type Values } from '../../costRates/caseBindings.ts'
import { refuseLockedEdits, takeBackLockedRates } from '../../costRates/caseLocks.ts'
import {
  followMethod,
  ratesByMethodOf,
  scaled,
  unitsPerHourIn,
  usualWages,
  type CaseRates,
} from '../../costRates/caseRates.ts'
import { isLevelGivenUp } from '../../costRates/caseWages.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { withRepairerRates } from '../../costRates/repairerRates.ts'
import { languageOf, type Call } from '../../handler.ts'
import { changesBetween } from '../../contracts/changesBetween.ts'
import { editShown, isFollowing, ratesBehind, sections, showRates } from '../../contracts/ratesOfCalculation.ts'
import { existingContract } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { bodyShopEdits, chooseShop, chooseShopOfDevice, isShopChosen } from './bodyShopRates.ts'

/** Those of the garage that was taken over from the repairer database, or of the party. */
function wagesOfShop(store: Store, record: CaseRecord, calculation: Calculation, set: CostRates): Values {
  const contract = existingContract(store, calculation)
  const taken = contract?.repDbData?.taken
  if (contract && taken) {
    const usual = usualWages(calculation, set)
    const ofGarage = usualWages(calculation, withRepairerRates(contract, ratesByMethodOf(calculation, set), taken))
    return Object.fromEntries(Object.entries(ofGarage).filter(([name, wage]) => wage !== usual[name]))
  }
  const hasShop = takenIn(calculation).length > 0 && shopOf(record, calculation) !== undefined
  const { repair_wages = {} } = hasShop ? applyEdits({}, bodyShopEdits(record, calculation)) : {}
  return repair_wages as Values
}

/**
 * Where a wage was emptied, that of the set counts, if it has one. Whoever takes out what he has typed over the wage of a body shop has that
 * again, and in a further calculation that of the one before.
 */
function restoreEmptiedWages(store: Store, record: CaseRecord, before: CaseRates, calculation: Calculation): void {
  const wages = calculation.repair_wages
  const names = Object.keys(wages).filter(
    (name) => wages[name] === null && before.repair_wages[name] !== null && !isLevelGivenUp(name, wages),
  )
  if (names.length === 0) return
  if (isFollowing(record, calculation)) return names.forEach((name) => delete wages[name])
  const set = ratesOfSetBehind(store, ratesBehind(store, record, calculation))
  const [usual, ofShop] = [usualWages(calculation, set), wagesOfShop(store, record, calculation, set)]
  for (const name of names)
    wages[name] = (ofShop[name] === before.repair_wages[name] ? undefined : ofShop[name]) ?? usual[name] ?? null
}

/** What follows from edits of wages and paint method. */
function settleWages(store: Store, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  const behind = ratesBehind(store, record, calculation)
  followMethod(before, calculation, ratesOfSetBehind(store, behind), usualVatOf(behind))
  restoreEmptiedWages(store, record, before, calculation)
}

/** For rates that were typed without the server. True when the set did not allow all of them. */
export function settleOfDevice(store: Store, record: CaseRecord, old: Calculation, calculation: Calculation): boolean {
  const before = showRates(store, record, structuredClone(old))
  return editShown(store, record, calculation, (shown) => {
    if (isShopChosen(before, shown)) chooseShopOfDevice(store, record, before, shown)
    settleWages(store, record, before, shown)
    return takeBackLockedRates(ratesBehind(store, record, shown), shown)
  })
}

const pathsThatMoveWages = new Set([methodPath, 'repair_parameters/timeUnitsOfManufacturer'])

interface Edited {
  content: Record<string, unknown>
  /** Some of a body shop's rates were left out. */
  hasLockedRates?: boolean
}

export function editCalculation(call: Call, record: CaseRecord, calculation: Calculation): Edited {
  const { store } = call.world
  const edits = call.body as Edit[]
  return editShown(store, record, calculation, (shown) => {
    const before = structuredClone(shown)
    const asked = applyEdits(shown, edits)
    if ('bodyshop_detail_id' in asked) {
      const hasLockedRates = chooseShop(store, record, shown)
      const { repair_wages, repair_parameters, additional_parameters, vehicle_transfer_costs = null } = shown
      const rates = { repair_wages, repair_parameters, additional_parameters, vehicle_transfer_costs }
      return { content: { ...asked, ...rates, bodyshop_taken: shown.bodyshop_taken }, hasLockedRates }
    }
    refuseLockedEdits(ratesBehind(store, record, before), shown, edits, languageOf(call))
    if (call.query.recalculateWages === 'false') return { content: asked }

    const factor = unitsPerHourIn(before) / unitsPerHourIn(shown)
    if (factor === 1) settleWages(store, record, before, shown)
    else Object.assign(shown.repair_wages, scaled(shown.repair_wages, factor))
    // The wages also after a lost answer, when the edit comes again and changes nothing.
    if (edits.some(({ path }) => pathsThatMoveWages.has(path))) before.repair_wages = {}
    const content = { ...asked }
    // Another paint method has rates of its own.
    const now = showRates(store, record, structuredClone(shown))
    for (const section of sections) {
      const rates = { ...changesBetween(before[section], now[section]), ...(asked[section] as object | undefined) }
      if (Object.keys(rates).length > 0) content[section] = rates
    }
    return { content }
  })
}
