/** Takes the rates of a body shop into a calculation. */
import { isDeepStrictEqual } from 'node:util'
import { exchangeRates, takenIn, valueAt, type TakenRate } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { ratesOfBodyShop } from '../../costRates/bodyShopRates.ts'
import { isWage, methodPath, type Values } from '../../costRates/caseBindings.ts'
import { makersUnitsIn, scaled, unitsPerHourIn, wagesOfNewMethod, type CaseRates } from '../../costRates/caseRates.ts'
import { shopOf } from '../../costRates/formerShop.ts'
import { exact, type CostRates } from '../../costRates/rates.ts'
import { Refusal } from '../../handler.ts'
import { isRecord } from '../../records.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'

/** What the shop leaves empty stays as it is in the calculation. */
export function bodyShopEdits(record: CaseRecord, calculation: Calculation): Edit[] {
  const shop = shopOf(record, calculation)
  if (!shop) throw new Refusal(404, { resultCode: 'BodyShopNotFound' })
  const rates = ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation))
  return rates.map(replacing)
}

/** What the calculation has taken over from its shop, also where somebody has typed others since. */
export const givenByShop = (calculation: CaseRates): [path: string, given: unknown][] =>
  takenIn(calculation).map(({ path, given }) => [
    path,
    isWage(path) && typeof given === 'number' ? exact(given / unitsPerHourIn(calculation)) : given,
  ])

/** With what the shop chosen before takes along when it goes, also for one that names no rates. */
export const withExchangedRates = (calculation: Calculation, edits: Edit[]): Edit[] => [
  ...exchangeRates(calculation, applyEdits({}, edits), true).map(replacing),
  ...edits,
]

/**
 * The wages that have come back since a shop went, or no longer names them, are those of the paint method from before it. By now another
 * may be chosen, or still that of the shop.
 */
export function wagesComeBack(before: Calculation, calculation: CaseRates, usual: CostRates): Values {
  const [old, now] = [before, calculation].map(takenIn)
  const former = old!.find(({ path }) => path === methodPath)?.before
  if (!former) return {}
  const underFormer = structuredClone(calculation)
  applyEdits(underFormer, [replacing([methodPath, former])])
  const isFrom = (taken: TakenRate[], name: string) => taken.some(({ path }) => path === `repair_wages/${name}`)
  const wages = Object.entries(wagesOfNewMethod(underFormer, calculation, usual))
  return Object.fromEntries(wages.filter(([name]) => isFrom(old!, name) && !isFrom(now!, name)))
}

/** Under the paint method that a shop brings or takes along. What the shop names itself stays. */
export function wagesOfShopsMethod(before: Calculation, calculation: Calculation, usual: CostRates): Values {
  const taken = takenIn(calculation)
  const wages = Object.entries(wagesOfNewMethod(before, calculation, usual))
  return Object.fromEntries(wages.filter(([name]) => !taken.some(({ path }) => path === `repair_wages/${name}`)))
}

/** Those of fields in which nothing was typed since `before`. */
export const untypedOf = (edits: Edit[], before: Calculation, calculation: Calculation): Edit[] =>
  edits.filter(({ path }) => isDeepStrictEqual(valueAt(calculation, path), valueAt(before, path)))

/** What the calculation was when a shop was chosen on a device which had no rates of it. The shop counts over what was typed before. */
export const atChoiceOfShop = (before: Calculation, { bodyshop_rates_awaited: atChoice }: Calculation): Calculation =>
  isRecord(atChoice) ? { ...before, ...atChoice } : before

/** For a shop that was chosen on a device which had no rates of it. What was typed there since stays. */
export function bringAwaitedRates(record: CaseRecord, before: Calculation, calculation: Calculation): void {
  const isAwaited = Boolean(calculation.bodyshop_rates_awaited)
  delete calculation.bodyshop_rates_awaited
  if (!isAwaited || !shopOf(record, calculation)) return
  const edits = withExchangedRates(calculation, bodyShopEdits(record, calculation))
  // A change of the time system alone types no wage.
  const repair_wages = scaled(before.repair_wages, unitsPerHourIn(before) / unitsPerHourIn(calculation))
  applyEdits(calculation, untypedOf(edits, { ...before, repair_wages }, calculation))
}
