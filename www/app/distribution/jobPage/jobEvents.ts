/** What the events of the server do to the job that they are about. */
import type { PushFrame } from '../../shell/pushSocket.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { JobDocumentRecord, JobRecord } from '../records.ts'

export function takeDocument(job: DistributionJob, processed: JobDocumentRecord): void {
  const { merge_pdf, merge_pdf_filename } = job.record
  // With `merge_pdf_filename` 'beta', a READY 'alpha' that is to be merged becomes MERGING, while
  // 'beta' itself stays READY.
  const awaitsMerge =
    merge_pdf && processed.state === 'READY' && processed.merge && processed.name !== merge_pdf_filename
  const document: JobDocumentRecord = { ...processed, state: awaitsMerge ? 'MERGING' : processed.state }
  // Replaces by id and keeps the order; a document that the job doesn't have is dropped.
  job.setDocuments(job.getDocumentRecords().map((own) => (own.id === document.id ? document : own)))
}

export function takeMerged(job: DistributionJob, merged: JobDocumentRecord): void {
  // A read may have brought it already.
  const others = job.getDocumentRecords().filter(({ id, merge }) => !merge && id !== merged.id)
  // The merged file comes first and takes the place of the documents marked `merge`; the others
  // follow in their order.
  job.setDocuments([{ ...merged }, ...others])
}

export function takeOutcome(job: DistributionJob, { message, data }: PushFrame<Partial<JobRecord>>): void {
  const { documents = [], ...outcome } = data ?? {}
  // A failure changes only the state and its text, whatever else the frame holds.
  if (message !== 'success') {
    job.setDistributionState('ERROR').setProperty('state_text', outcome.state_text)
    return
  }
  job.mergeJSON(outcome)
  // Matched by id, so the frame may hold just some of the documents.
  for (const document of documents) job.documents.getItemById(document.id)?.mergeJSON(document)
}
