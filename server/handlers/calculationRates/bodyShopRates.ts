/** Takes the rates of a body shop into a calculation, in place of those that it has from another. */
import { isDeepStrictEqual } from 'node:util'
import { codeOf, exchangeRates, takenIn, valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { giveBackRates, shopOf } from '../../costRates/bodyShops.ts'
import { ratesOfBodyShop } from '../../costRates/bodyShopRates.ts'
import { isPaint, methodPath } from '../../costRates/caseBindings.ts'
import { locksBrokenIn, takeBackLockedRates, type ContractRates } from '../../costRates/caseLocks.ts'
import {
  followMethod,
  makersUnitsIn,
  ratesByMethodOf,
  scaled,
  shownValues,
  unitsPerHourIn,
} from '../../costRates/caseRates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { Refusal } from '../../handler.ts'
import { ratesBehind } from '../../contracts/ratesOfCalculation.ts'
import { isRecord } from '../../records.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'
import { editsWithoutGarage } from './changeOfShop.ts'
import { losesByMethod, methodOf } from './paintMethod.ts'

/** What the shop leaves empty stays as it is in the calculation. */
export function bodyShopEdits(record: CaseRecord, calculation: Calculation): Edit[] {
  const shop = shopOf(record, calculation)
  if (!shop) throw new Refusal(404, { resultCode: 'BodyShopNotFound' })
  return ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation)).map(replacing)
}

/** A rate that the set does not allow stays as it is. */
function allowedOf(edits: Edit[], behind: ContractRates, calculation: Calculation): Edit[] {
  const edited = structuredClone(calculation)
  applyEdits(edited, edits)
  const locked = locksBrokenIn(behind, edited).flatMap(({ paths }) => paths)
  return edits.filter(({ path }) => !locked.includes(path))
}

/** The rates at the paths in `stays` are left alone. True when the rate set did not allow all others. */
function takeRates(store: Store, record: CaseRecord, calculation: Calculation, stays: ReadonlySet<string>): boolean {
  const behind = ratesBehind(store, record, calculation)
  const [set, usualVat] = [ratesOfSetBehind(store, behind), usualVatOf(behind)]
  giveBackRates(calculation, set, usualVat, stays)
  const before = structuredClone(calculation)
  const offered = bodyShopEdits(record, calculation).filter(({ path }) => !stays.has(path))
  const edits = allowedOf(offered, behind, calculation)
  const taken = Object.fromEntries(exchangeRates({ ...before, bodyshop_taken: [] }, applyEdits({}, edits)))
  applyEdits(calculation, edits)
  calculation.bodyshop_taken = [...takenIn(before), ...takenIn(taken)]
  const settled = edits.map(({ path }) => path)
  followMethod(before, calculation, set, usualVat, settled)
  return edits.length < offered.length
}

/** The shop that the calculation names has just been chosen for it. */
export function chooseShop(
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  stays: ReadonlySet<string> = new Set(),
): boolean {
  // Refuses a shop that is gone before anything changes.
  bodyShopEdits(record, calculation)
  applyEdits(calculation, editsWithoutGarage(store, calculation))
  return takeRates(store, record, calculation, stays)
}

/** Also the shop that the calculation had before can be chosen again. */
export const isShopChosen = (before: Calculation, calculation: Calculation): boolean =>
  ['bodyshop_id', 'bodyshop_taken', 'bodyshop_rates_awaited'].some(
    (name) => !isDeepStrictEqual(calculation[name], before[name]),
  )

/** What its shop names, or has named. */
const pathsOfShop = (record: CaseRecord, calculation: Calculation): string[] =>
  [...bodyShopEdits(record, calculation), ...takenIn(calculation)].map(({ path }) => path)

const inUnitsOf = (calculation: Calculation, own: Calculation): Calculation => ({
  ...own,
  repair_wages: scaled(own.repair_wages, unitsPerHourIn(own) / unitsPerHourIn(calculation)),
})

/** A device knows neither the rate set nor the garage that the shop replaces, so it is chosen anew. What was typed there since stays. */
export function chooseShopOfDevice(store: Store, record: CaseRecord, old: Calculation, calculation: Calculation): void {
  const awaited = calculation.bodyshop_rates_awaited
  calculation.bodyshop_rates_awaited = undefined
  if (!shopOf(record, calculation)) return
  const before = inUnitsOf(calculation, old)
  const atChoice = isRecord(awaited) ? inUnitsOf(calculation, { ...old, ...awaited }) : before
  const brought = exchangeRates(calculation, {}).map(([path]) => path)
  const returned = exchangeRates(before, {}).filter(([path, value]) =>
    isDeepStrictEqual(valueAt(calculation, path), value),
  )
  const untyped = new Set([...brought, ...returned.map(([path]) => path), 'bodyshop_taken'])
  const typed = pathsOfShop(record, calculation).filter(
    (path) => !untyped.has(path) && !isDeepStrictEqual(valueAt(calculation, path), valueAt(atChoice, path)),
  )
  applyEdits(
    calculation,
    [...untyped].map((path) => replacing([path, valueAt(before, path)])),
  )
  chooseShop(store, record, calculation, new Set(typed))
}

/** What somebody has typed over a rate of the shop, or before that named one. */
function typedIn(store: Store, record: CaseRecord, calculation: Calculation): string[] {
  const behind = ratesBehind(store, record, calculation)
  const set = ratesByMethodOf(calculation, ratesOfSetBehind(store, behind))
  const usual = shownValues(calculation, set, usualVatOf(behind))
  const given = new Set(takenIn(calculation).map(({ path }) => path))
  const untouched = new Set(exchangeRates(calculation, {}).map(([path]) => path))
  return pathsOfShop(record, calculation).filter((path) => {
    const held = codeOf(valueAt(calculation, path))
    return given.has(path) ? !untouched.has(path) : held !== null && held !== (usual[path] ?? null)
  })
}

/** The rates of body shops were corrected after calculations have taken them over: these go with them. */
export function followShopRates(store: Store, record: CaseRecord, before: CaseRecord): void {
  for (const calculation of record.calculations.calculations) {
    const [then, now] = [before, record].map((own) => shopOf(own, calculation))
    // Without the note, a rate set or a garage from the repairer database was chosen after the shop.
    if (!then || !now || isDeepStrictEqual(then, now) || !calculation.bodyshop_taken) continue
    const typed = typedIn(store, record, calculation)
    const isMethod = ({ path }: { path: string }): boolean => path === methodPath
    const [offered, brought] = [bodyShopEdits(record, calculation), takenIn(calculation)]
    const method = codeOf(offered.find(isMethod)?.value ?? brought.find(isMethod)?.before)
    const losesPaint = Boolean(method) && method !== methodOf(calculation) && losesByMethod(store, calculation, method)
    const ofPaint = losesPaint ? pathsOfShop(record, calculation).filter(isPaint) : []
    takeRates(store, record, calculation, new Set([...typed, ...ofPaint]))
    takeBackLockedRates(ratesBehind(store, record, calculation), calculation)
  }
}
