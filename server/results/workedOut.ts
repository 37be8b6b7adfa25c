/** What is worked out of the results, and follows its sources until somebody enters an amount of his own. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { selectedWithDepreciation } from './amounts.ts'
import { forgetEntry, isEntered } from './entries.ts'
import { workOutRepair } from './repairByHand.ts'
import { downtimeOf, lossOfUseIn, rentalClassOf, standbyIn, workingDaysIn } from './vehicleFigures.ts'

type Value = string | number | undefined
type LookUp = (store: Store, record: CaseRecord) => Value

/** Members of `result.vehicle`, which users have looked up. They follow each other as in the table: a day is paid by its class. */
export const lookedUp = {
  duration_repair: workingDaysIn,
  rental_car_group: (_store, record) => rentalClassOf(record)?.toString(),
  downtime_group: (_store, record) => downtimeOf(record)?.downtime_group,
  downtime_group_excluding_age: (_store, record) => downtimeOf(record)?.downtime_group_excluding_age,
  costs_downtime: (_store, { result }) => lossOfUseIn(result.vehicle.downtime_group),
  costs_contingency: (_store, { result }) => standbyIn(result.vehicle.downtime_group_excluding_age),
} satisfies Record<string, LookUp>

/** What somebody has asked for, in place of what was entered. */
export function lookUp(record: CaseRecord, found: Record<string, string | number>): void {
  Object.assign(record.result.vehicle, found)
  for (const name of Object.keys(found)) forgetEntry(record, name)
}

/** By the web's methods. It counts wherever nobody has entered another one. */
export const diminutionIn = (store: Store, record: CaseRecord): number | undefined =>
  selectedWithDepreciation(store, record)?.depreciation?.result

export function workOut(store: Store, record: CaseRecord): void {
  const { calculation, vehicle } = record.result
  for (const [name, lookUp] of Object.entries<LookUp>(lookedUp)) {
    // Whoever has none has asked for none.
    if ((vehicle[name] ?? null) === null || isEntered(record, name)) continue
    vehicle[name] = lookUp(store, record) ?? vehicle[name]!
  }
  const diminution = diminutionIn(store, record) ?? null
  if (!isEntered(record, 'reduced_market_value') && (calculation.reduced_market_value ?? null) !== diminution)
    calculation.reduced_market_value = diminution
  workOutRepair(store, record)
}
