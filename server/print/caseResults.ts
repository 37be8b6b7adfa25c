/** What the case of a calculation holds, for the papers of that. */
import type { Content } from 'pdfmake'
import { resultsOf } from '../calculation/resultTypes.ts'
import { resultRows } from '../documents/results.ts'
import { caseOfContract } from '../offlineService/toCase.ts'
import type { SumRow } from '../pdf/blocks.ts'
import { countingContract, selectedContract, withExcessOfResults } from '../results/amounts.ts'
import type { PrintJob } from './printProduct.ts'

export interface Told {
  rows: SumRow[]
  /** What speaks against them. */
  notices: Content[]
}

/** Results of the case under the names that they have in its report. */
export function toldResults({ store, contract, language }: PrintJob, members: string[]): Told {
  const record = caseOfContract(store, contract)
  if (!record) return { rows: [], notices: [] }
  const { rows, notices } = resultRows({ world: { store }, record, language }, members)
  return { rows: rows.map(([name, amount]) => ({ name, amount })), notices }
}

export function isSelected({ store, contract }: PrintJob): boolean {
  const record = caseOfContract(store, contract)
  return record !== undefined && selectedContract(store, record)?.id === contract.id
}

/** Whether the case goes by amounts that somebody has entered in place of those of this calculation. */
export function hasEnteredAmounts(job: PrintJob): boolean {
  const record = caseOfContract(job.store, job.contract)
  return record !== undefined && isSelected(job) && !countingContract(job.store, record)
}

/** With the excess that only the results of the case name. */
export function withDueExcess(job: PrintJob): PrintJob {
  const record = caseOfContract(job.store, job.contract)
  const contract = record ? withExcessOfResults(record, job.contract) : job.contract
  if (contract === job.contract) return job
  const results = resultsOf(contract)
  const result = results.find(({ type }) => type === job.result?.type)
  return { ...job, contract, results, result, costs: results[0]?.costs ?? job.costs }
}
