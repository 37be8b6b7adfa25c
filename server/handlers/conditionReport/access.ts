/*
 * Holds the steps shared by the handlers of a case's condition report: finding the report and the
 * position a call names, refusing when one is missing, saving changes and keeping printed files. A
 * change runs through `changeReport`, which checks the lock, lends report and case to a callback
 * and stores both once it has returned. Printed bytes lie in the store under a random id, while
 * the report keeps the record that names this id, so the two have to be added and deleted
 * together.
 */
import type { DocumentRecord } from '../../../www/app/conditionReport/types.ts'
import { reportsIn, totalOf, type Position, type Report } from '../../conditionReport/report.ts'
import { Refusal, type Call } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'
import { lacking } from '../results/access.ts'

export function reportOf(call: Call, record: CaseRecord): Report {
  const report = reportsIn(call.world.store).get(record.id)
  if (!report) throw lacking(call, 'The case has no condition report.', 'Der Fall hat keinen Zustandsbericht.')
  return report
}

export function positionIn(call: Call, report: Report): Position {
  const position = report.positions.find(({ id }) => id === call.parameters.itemId)
  if (!position) throw new Refusal(404, { status: 'FAIL', message: 'The position does not exist any more.' })
  return position
}

export function editableCase(call: Call): CaseRecord {
  const record = caseOf(call)
  checkLock(call, record, ['state_assessment'])
  return record
}

/** A change that throws stores nothing. */
export function changeReport<Result>(call: Call, change: (report: Report, record: CaseRecord) => Result): Result {
  const record = editableCase(call)
  const report = reportOf(call, record)
  // The callback has to be synchronous: with a promise, the lines below would store report and
  // case before its work was done.
  const result = change(report, record)
  // Taken from the changed report, so that callbacks which edit amounts need not keep the case's
  // total in step.
  record.valuation.dealer_proc_price_considered = totalOf(report, 'dealer_proc_price_considered')
  reportsIn(call.world.store).set(record.id, report)
  storeCase(call, record)
  return result
}

export const invalid = (path: string | undefined): Refusal =>
  new Refusal(400, { status: 'FAIL', message: `The field ${path} cannot take this value.` })

export interface Printed {
  filename: string
  locale_key: string
  bytes: Uint8Array
}

export function storeDocument({ world }: Call, caseId: string, { bytes, ...described }: Printed): DocumentRecord {
  const id = crypto.randomUUID()
  world.store.setFile(id, 'application/pdf', bytes)
  const link = `/api/cases/${caseId}/condition-report-documents/${id}.pdf`
  return { id, ...described, link, created: new Date().toISOString() }
}

export function deleteDocuments({ world }: Call, documents: DocumentRecord[]): void {
  // The record of a failed print carries an error and no id, so there is no file to delete.
  for (const { id } of documents) if (id) world.store.deleteFile(id)
}

export const allDocumentsOf = ({ documents, valuationDocuments, positions }: Report): DocumentRecord[] => [
  ...documents,
  ...valuationDocuments,
  ...positions.flatMap((position) => position.documents),
]
