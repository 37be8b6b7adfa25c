/** A body shop's rates that are corrected after calculations have taken them over. */
import { isDeepStrictEqual } from 'node:util'
import {
  codeOf,
  exchangeRates,
  takenIn,
  valueAt,
  type TakenRate,
} from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { ratesOfBodyShop } from '../../costRates/bodyShopRates.ts'
import { isPaint, isWage, methodPath } from '../../costRates/caseBindings.ts'
import { makersUnitsIn, shownValues, unitsPerHourIn, usualWages, wagesOfNewMethod } from '../../costRates/caseRates.ts'
import { hasRatesOfFormerShop, shopOf } from '../../costRates/formerShop.ts'
import { exact } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import type { Call } from '../../handler.ts'
import { existingContract } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'
import { wagesComeBack } from './bodyShopRates.ts'
import { garagesInstead } from './changeOfShop.ts'
import { losesByMethod } from './methodOfVehicle.ts'
import { keepToLocks, paintEdits, restoreEmptiedWages, setBehind } from './rates.ts'

type Shop = Record<string, unknown>

const ratesOf = (shop: Shop, calculation: Calculation): Map<string, unknown> =>
  new Map(ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation)))

const paintBesideWage = (rates: Map<string, unknown>) => [...rates].filter(([path]) => isPaint(path) && !isWage(path))

/** Whether the calculation still has what came from the shop, or what it had before there was any. Wages are noted by the hour. */
function isUntyped(path: string, calculation: Calculation, old: Map<string, unknown>, usual: Shop): boolean {
  const held = codeOf(valueAt(calculation, path))
  const taken = takenIn(calculation).find((own) => own.path === path)
  const units = isWage(path) ? unitsPerHourIn(calculation) : 1
  if (taken) return codeOf(taken.given) === (typeof held === 'number' ? exact(held * units) : held)
  return old.has(path) ? held === codeOf(old.get(path)) : held === null || held === (usual[path] ?? null)
}

interface Correction {
  old: Map<string, unknown>
  corrected: Map<string, unknown>
  /** What was typed in the calculation stays there. */
  follows(path: string): boolean
}

function correctedRates(calculation: Calculation, { old, corrected, follows }: Correction): Edit[] {
  const taken = takenIn(calculation)
  const isBrought = ([path, rate]: [string, unknown]): boolean =>
    follows(path) && (taken.some((own) => own.path === path) || codeOf(rate) !== codeOf(old.get(path)))
  const brought = [...corrected].filter(isBrought).map(replacing)
  const following = { ...calculation, bodyshop_taken: taken.filter(({ path }) => follows(path)) }
  const edits = exchangeRates(following, applyEdits({}, brought), false).map(replacing)
  const others = taken.filter(({ path }) => !follows(path))
  // Until now it had the usual wage, which is another one once the shop takes its paint method along.
  const withoutUsual = (rate: TakenRate): TakenRate =>
    isWage(rate.path) && !taken.some(({ path }) => path === rate.path) ? { ...rate, before: null } : rate
  return [...edits, ...brought].map((edit) =>
    edit.path === 'bodyshop_taken'
      ? { ...edit, value: [...others, ...(edit.value as TakenRate[]).map(withoutUsual)] }
      : edit,
  )
}

/** The calculations of the case have them corrected, too, and are out of date until somebody calculates again. */
export function followShopRates(call: Call, record: CaseRecord, before: CaseRecord): void {
  const { store } = call.world
  for (const calculation of record.calculations.calculations) {
    const [then, now] = [before, record].map((own) => shopOf(own, calculation))
    if (!then || !now || isDeepStrictEqual(then, now)) continue
    const contract = existingContract(call.world.store, calculation)
    // A rate set or a garage from the repairer database was chosen after the shop.
    if (!calculation.bodyshop_taken || garagesInstead(record, calculation, contract)) continue
    // Those of a shop that was typed over the former one are taken over by hand.
    if (hasRatesOfFormerShop(record, calculation, contract)) continue
    const set = setBehind(call, record, calculation)
    const rates = ratesOfSetBehind(store, set)
    const wages = Object.entries(usualWages(calculation, rates)).map(([name, wage]) => [`repair_wages/${name}`, wage])
    const usual = { ...shownValues(calculation, rates, usualVatOf(set)), ...Object.fromEntries(wages) }
    const [old, corrected] = [ratesOf(then, calculation), ratesOf(now, calculation)]
    const isOwn = (path: string): boolean => !isUntyped(path, calculation, old, usual)
    // One that no longer says how it paints takes its method along.
    const brought = takenIn(calculation).find(({ path }) => path === methodPath)
    const method = codeOf(corrected.get(methodPath) ?? brought?.before) ?? undefined
    const mayPaint =
      method !== undefined &&
      !isOwn(methodPath) &&
      (method === codeOf(valueAt(calculation, methodPath)) || !losesByMethod(call, calculation, method))
    // A paint wage holds for each method, so also for one that was chosen for the car.
    const hasOtherWageOnly = isDeepStrictEqual(paintBesideWage(old), paintBesideWage(corrected))
    const isPaid = (path: string): boolean => hasOtherWageOnly && isWage(path) && corrected.has(path)
    const follows = (path: string): boolean => (mayPaint || !isPaint(path) || isPaid(path)) && !isOwn(path)
    const former = structuredClone(calculation)
    applyEdits(calculation, correctedRates(calculation, { old, corrected, follows }))
    applyEdits(calculation, paintEdits(call, set, former, calculation))
    Object.assign(calculation.repair_wages, wagesOfNewMethod(former, calculation, rates))
    Object.assign(calculation.repair_wages, wagesComeBack(former, calculation, rates))
    restoreEmptiedWages(call, record, former, calculation)
    keepToLocks(call, record, calculation)
  }
}
