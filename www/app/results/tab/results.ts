import type { CaseRecord } from '../../case/caseRecord.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { ResultPart } from '../resultsFormula.ts'

/** The blocks of amounts, with the print flags beside them. */
export type Results = Record<ResultPart, DataRecord> & DataRecord

/** Runs a request that the user has asked for, and tells him when it fails; it gives nothing then. */
export type Asking = <Result>(work: () => Promise<Result>) => Promise<Result | undefined>

/** The results of the record itself, with every block. */
export function resultsOf(record: CaseRecord): Results {
  record.result ??= {}
  for (const part of ['calculation', 'valuation', 'vehicle'] as const) record.result[part] ??= {}
  return record.result as Results
}

export function copyMembers(into: DataRecord, from: DataRecord | undefined, names: readonly string[]): void {
  if (from) for (const name of names) into[name] = from[name]
}

/** Zero is an amount, too. */
export const isFilled = (value: unknown): boolean => Boolean(value) || value === 0
