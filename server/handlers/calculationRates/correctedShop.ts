/** A body shop's rates that are corrected after calculations have taken them over. */
import { isDeepStrictEqual } from 'node:util'
import { codeOf, exchangeRates, valueAt, type TakenRate } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { ratesOfBodyShop } from '../../costRates/bodyShopRates.ts'
import { methodPath } from '../../costRates/caseBindings.ts'
import { makersUnitsIn, shownValues, unitsPerHourIn } from '../../costRates/caseRates.ts'
import { hasRatesOfFormerShop, shopOf } from '../../costRates/formerShop.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import type { Call } from '../../handler.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'
import { contractBehind, keepToLocks, restoreEmptiedWages, setBehind } from './rates.ts'

type Shop = Record<string, unknown>

const isPaint = (path: string): boolean => /lacquer/i.test(path)

/** What was typed in the calculation stays there. So does its painting when the shop paints by another method. */
function correctedRates(calculation: Calculation, then: Shop, now: Shop, usual: Shop): Edit[] {
  const ratesOf = (shop: Shop): Map<string, unknown> =>
    new Map(ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation)))
  const [old, corrected] = [ratesOf(then), ratesOf(now)]
  const methods = [old.get(methodPath), corrected.get(methodPath), valueAt(calculation, methodPath)].map(codeOf)
  const hasSameMethod = new Set(methods).size === 1
  function follows(path: string): boolean {
    if (isPaint(path) && !hasSameMethod) return false
    const held = codeOf(valueAt(calculation, path))
    return old.has(path) ? held === codeOf(old.get(path)) : held === null || held === (usual[path] ?? null)
  }
  const taken = (calculation.bodyshop_taken ?? []) as TakenRate[]
  const isBrought = ([path, rate]: [string, unknown]): boolean =>
    follows(path) && (taken.some((own) => own.path === path) || codeOf(rate) !== codeOf(old.get(path)))
  const brought = [...corrected].filter(isBrought).map(replacing)
  const following = { ...calculation, bodyshop_taken: taken.filter(({ path }) => follows(path)) }
  const edits = exchangeRates(following, applyEdits({}, brought), false).map(replacing)
  const typedOver = taken.filter(({ path }) => !follows(path))
  return [...edits, ...brought].map((edit) =>
    edit.path === 'bodyshop_taken' ? { ...edit, value: [...typedOver, ...(edit.value as TakenRate[])] } : edit,
  )
}

/** The calculations of the case have them corrected, too, and are out of date until somebody calculates again. */
export function followShopRates(call: Call, record: CaseRecord, before: CaseRecord): void {
  const { store } = call.world
  for (const calculation of record.calculations.calculations) {
    const [then, now] = [before, record].map((own) => shopOf(own, calculation))
    if (!then || !now || isDeepStrictEqual(then, now)) continue
    // Those of a shop that was typed over the former one are taken over by hand.
    if (hasRatesOfFormerShop(record, calculation, contractBehind(call, calculation))) continue
    const set = setBehind(call, record, calculation)
    const usual = shownValues(calculation, ratesOfSetBehind(store, set), usualVatOf(set))
    const { repair_wages } = structuredClone(calculation)
    applyEdits(calculation, correctedRates(calculation, then, now, usual))
    restoreEmptiedWages(call, record, { repair_wages }, calculation)
    keepToLocks(call, record, calculation)
  }
}
