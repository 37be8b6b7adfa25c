/** The repair of a position, which is calculated on a contract of its own. */
import { calculate } from '../calculation/calculate.ts'
import { followPaintMethod } from '../calculation/paintLevels.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import type { Contract } from '../offlineService/contract.ts'
import { otherModelOf } from '../offlineService/followVehicle.ts'
import { lacksAmounts } from '../offlineService/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { fullRatesOf, ratesBeside } from './paidOnce.ts'
import type { Position, Report } from './report.ts'

const contractOf = (store: Store, { zav_contract_number: id }: Position): Contract | undefined =>
  store.collection<Contract>('contract').get(String(id))

/** It is priced at the rates of the case's selected calculation. What a repair pays once, the report pays once. */
export function repairRatesOf(store: Store, { calculations }: CaseRecord, report: Report, contract: Contract) {
  const selected = calculations.calculations.find(({ id }) => id === calculations.selected)
  const full = { ...contract, costRateFactors: fullRatesOf(contract) }
  const counted = report.positions.flatMap((own) => (own.isCostCalculated && contractOf(store, own)) || [])
  return ratesBeside(counted, contract, selected ? allowedCaseRates(full, selected) : full.costRateFactors)
}

/** Tells a cost that was taken over from the calculation from one that the user has typed. */
export const isCostOfRepair = (store: Store, position: Position): boolean =>
  position.repair_cost_total !== null && contractOf(store, position)?.result?.net === position.repair_cost_total

/** The model that the cost was calculated for, where the case has another by now. */
export const otherModelIn = (store: Store, record: CaseRecord, position: Position): string | undefined =>
  position.isCostCalculated ? otherModelOf(record, contractOf(store, position)) : undefined

/** The calculation comes to another amount than when the cost was taken over from there. */
export function isCostOutdated(store: Store, record: CaseRecord, report: Report, position: Position): boolean {
  const contract = position.isCostCalculated && contractOf(store, position)
  if (!contract) return false
  const rated = followPaintMethod(contract, { ...contract, ...repairRatesOf(store, record, report, contract) })
  return calculate(rated).net !== position.repair_cost_total
}

/** The cost was taken over without the price or the time of a part, which is not known. */
export function lacksRepairAmounts(store: Store, position: Position): boolean {
  const contract = position.isCostCalculated && contractOf(store, position)
  return Boolean(contract && contract.result && lacksAmounts({ ...contract, result: contract.result }))
}
