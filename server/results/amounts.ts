/** The results of a case as they count. */
import { calculatedAmounts, printFlags, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

export { completedBlock, numberIn } from '../../www/app/results/taxationFormula.ts'

/** With the source "ZAV" the calculation's amounts stand in for those entered by hand. */
export function resultsIn(
  { result, calculation_values_source }: CaseRecord,
  part: ResultPart,
): Record<string, unknown> {
  const values = result[part] ?? {}
  const isCalculated = part === 'calculation' && calculation_values_source === 'ZAV'
  return isCalculated ? { ...values, ...calculatedAmounts(values) } : values
}

/** A flag that was never set leaves its figure in. */
export const resultWithFlags = ({ result }: CaseRecord): CaseRecord['result'] & Record<string, unknown> => ({
  ...Object.fromEntries(printFlags.map((flag) => [flag, true])),
  ...result,
})

export function selectedContract(store: Store, { calculations }: CaseRecord): Contract | undefined {
  const selected = calculations.calculations.find(({ id }) => id === calculations.selected)
  return store.collection<Contract>('contract').get(String(selected?.zav_contract_number))
}
