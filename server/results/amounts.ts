/** The results of a case as they count. */
import { calculatedAmounts, printFlags, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import type { Contract } from '../offlineService/contract.ts'
import { selectedCalculation } from '../offlineService/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

export { completedBlock, numberIn } from '../../www/app/results/taxationFormula.ts'

/** Whether the repair amounts that somebody has entered count, and not those of the calculation. */
export const isByHand = ({ calculation_values_source }: CaseRecord): boolean => calculation_values_source !== 'ZAV'

export function resultsIn(record: CaseRecord, part: ResultPart): Record<string, unknown> {
  const values = record.result[part] ?? {}
  return part === 'calculation' && !isByHand(record) ? { ...values, ...calculatedAmounts(values) } : values
}

/** A flag that was never set leaves its figure in. */
export const resultWithFlags = ({ result }: CaseRecord): CaseRecord['result'] & Record<string, unknown> => ({
  ...Object.fromEntries(printFlags.map((flag) => [flag, true])),
  ...result,
})

export const selectedContract = (store: Store, record: CaseRecord): Contract | undefined =>
  store.collection<Contract>('contract').get(String(selectedCalculation(record)?.zav_contract_number))

/** The one that the case's repair amounts come from. */
export const countingContract = (store: Store, record: CaseRecord): Contract | undefined =>
  isByHand(record) ? undefined : selectedContract(store, record)
