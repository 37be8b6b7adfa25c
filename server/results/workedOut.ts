/** What is worked out of the results, and follows its sources until somebody enters an amount of his own. */
import { twinFields, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { selectedWithDepreciation } from './amounts.ts'
import { entryOf, forgetEntry, isEntered } from './entries.ts'
import { workOutRepair } from './repairByHand.ts'
import { downtimeOf, lossOfUseIn, rentalClassOf, standbyIn, workingDaysIn } from './vehicleFigures.ts'

type Find = (store: Store, record: CaseRecord) => CaseRecord['result'][ResultPart][string] | undefined

interface WorkedOut {
  part: ResultPart
  find: Find
  /** Whoever has none has asked for none. */
  isLookedUp?: true
}

const lookedUp = (find: Find): WorkedOut => ({ part: 'vehicle', find, isLookedUp: true })
const calculated = (name: string): WorkedOut => ({
  part: 'calculation',
  find: (_store, { result }) => result.calculation[`${name}_zav`],
})

/** They follow each other as in the table: a day is paid by its class. Repair cost and claim come last, with their tax. */
export const workedOut: Partial<Record<string, WorkedOut>> = {
  duration_repair: lookedUp(workingDaysIn),
  rental_car_group: lookedUp((_store, record) => rentalClassOf(record)?.toString()),
  downtime_group: lookedUp((_store, record) => downtimeOf(record)?.downtime_group),
  downtime_group_excluding_age: lookedUp((_store, record) => downtimeOf(record)?.downtime_group_excluding_age),
  costs_downtime: lookedUp((_store, { result }) => lossOfUseIn(result.vehicle.downtime_group)),
  costs_contingency: lookedUp((_store, { result }) => standbyIn(result.vehicle.downtime_group_excluding_age)),
  // By the web's methods.
  reduced_market_value: {
    part: 'calculation',
    find: (store, record) => selectedWithDepreciation(store, record)?.depreciation?.result,
  },
  ...Object.fromEntries(twinFields.filter((name) => entryOf(name) === name).map((name) => [name, calculated(name)])),
}

/** What somebody has asked for, in place of what was entered. */
export function lookUp(record: CaseRecord, found: Record<string, string | number>): void {
  Object.assign(record.result.vehicle, found)
  for (const name of Object.keys(found)) forgetEntry(record, name)
}

export function workOut(store: Store, record: CaseRecord): void {
  for (const [name, { part, find, isLookedUp }] of Object.entries(workedOut as Record<string, WorkedOut>)) {
    const values = record.result[part]
    const held = values[name] ?? null
    if (isEntered(record, name) || (isLookedUp && held === null)) continue
    const found = find(store, record) ?? (isLookedUp ? held : null)
    if (found !== held) values[name] = found
  }
  workOutRepair(store, record)
}
