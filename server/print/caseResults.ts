/** What the case of a calculation holds, for the papers of that. */
import type { Content } from 'pdfmake'
import { resultRows } from '../documents/results.ts'
import { caseOfContract } from '../contracts/toCase.ts'
import type { SumRow } from '../pdf/blocks.ts'
import { countingContract, selectedContract } from '../results/amounts.ts'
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
