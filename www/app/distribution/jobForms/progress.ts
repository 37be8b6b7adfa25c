import type { DocumentStatus, JobState } from '../codes.ts'

/** How far a job has got; `distribution.progress` has the words for it. */
export function progressOf(job: JobState, documents: DocumentStatus[]): string {
  if (job !== 'PREPARING') return job
  if (documents.length === 0) return 'NOTHING_LEFT'
  if (documents.includes('ERROR')) return 'HELD_UP'
  return documents.every((state) => state === 'READY') ? 'PREPARED' : job
}
