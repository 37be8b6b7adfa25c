import { createHash } from 'node:crypto'
import type { Language, WrittenLanguage } from '../../language.ts'
import type { JobDocumentRecord, JobRecord } from '../../../www/app/distribution/records.ts'
import { Refusal, type Call, type World } from '../../handler.ts'
import type { CaseRecord, Participant } from '../../samples/caseRecord.ts'
import { storedDay } from '../../localTime.ts'
import { caseOf } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'

/** Who has started the last step of a job. Late work has no request to ask. */
interface Starter {
  userId: string
  /** In which he reads what the server says about the job. */
  language: Language
  /** Under which he reaches the server, for links that lead out of the app. */
  origin: string
}

/** What it adds to the record stays on the server. */
export interface Job extends JobRecord {
  starter?: Starter
  /** The free texts of its letters as markup, by the ids of their documents. */
  texts?: Record<string, string>
  /** The dates that a user has given to its documents, by their ids. The others bear the day on which they are generated. */
  dates?: Record<string, string | null>
  /** The text of a mail that has gone out as its user wrote it. Its `email_body` then has the amounts that were sent. */
  body_with_fields?: string
  /** The PDF that its documents in the state "MERGING" have become. It takes their place wherever the job is shown or sent. */
  merged?: JobDocumentRecord
  /** What it was filled with from the case and its participant. */
  prefilled?: { language: WrittenLanguage; fields: Partial<JobRecord> }
  /** Tells whether the case still is what its generated documents say. */
  basis?: string
  /** Stands for what the documents said that somebody is to sign. */
  contents?: string
  /** Stands for the main figures of the case that somebody is to sign. */
  figures?: string
}

/** Two values with one hash are alike. */
export const hashOf = (value: unknown): string =>
  createHash('sha256')
    .update(JSON.stringify(value ?? ''))
    .digest('hex')

export const jobsIn = ({ store }: Pick<World, 'store'>) => store.collection<Job>('distributionJob')

const isPart = ({ state }: JobDocumentRecord): boolean => state === 'MERGING'

/** What is to be seen of its documents, and sent, in this order. */
export const shownDocuments = ({ documents, merged }: Pick<Job, 'documents' | 'merged'>): JobDocumentRecord[] =>
  merged
    ? [merged, ...documents.filter((document) => !isPart(document))].toSorted((a, b) => placeOf(a) - placeOf(b))
    : documents

const placeOf = ({ sort_order }: JobDocumentRecord): number => sort_order ?? 0

export const recordOf = ({
  starter: _starter,
  texts: _texts,
  dates,
  body_with_fields: _bodyWithFields,
  merged,
  prefilled: _prefilled,
  basis: _basis,
  contents: _contents,
  figures: _figures,
  documents,
  ...record
}: Job): JobRecord => ({
  ...record,
  documents: shownDocuments({ documents, merged }).map((document) =>
    // Somebody may go on with it days after he has begun.
    record.state === 'INITIAL' && isGenerated(document)
      ? { ...document, document_date: dateOf(document.id, { dates }) }
      : document,
  ),
})

/** Ends in ".pdf", which the app would append. `id` is that of a generated document, or of a file of the case. */
export const linkTo = (caseId: string, id: string): string => `/api/cases/${caseId}/distribution/files/${id}.pdf`

/** Of a generated document. */
export const dateOf = (id: string, { dates = {} }: Pick<Job, 'dates'> = {}): string | null | undefined =>
  id in dates ? dates[id] : storedDay(Date.now())

/** Made from a template, as opposed to a file of the case. Its PDF lies among the store's files, under its id. */
export const isGenerated = ({ template_category }: JobDocumentRecord): boolean =>
  template_category !== 'PHOTO' && template_category !== 'OTHER'

export function numberDocuments(shown: JobDocumentRecord[]): void {
  for (const [index, document] of shown.entries()) document.sort_order = index
}

export function moveDocument(job: Job, document: JobDocumentRecord, place: number): void {
  const shown = shownDocuments(job)
    .filter((other) => other !== document)
    .toSpliced(place, 0, document)
  if (!job.merged) job.documents = shown
  numberDocuments(shown)
}

/** With the merged PDF go its parts. */
export function takeOut(job: Job, document: JobDocumentRecord): void {
  const isOut = document === job.merged ? isPart : (other: JobDocumentRecord): boolean => other === document
  job.documents = job.documents.filter((other) => !isOut(other))
  if (document === job.merged) delete job.merged
  numberDocuments(shownDocuments(job))
}

const missing = (resultCode: string, what: string): Refusal =>
  new Refusal(404, { resultCode, message: `The ${what} does not exist any more.` })

export const participantIn = (record: CaseRecord, id: string | undefined): Participant | undefined =>
  record.participants.participants.find((participant) => participant.id === id)

export function participantOf(call: Call): Participant {
  const participant = participantIn(caseOf(call), call.parameters.participantId)
  if (!participant) throw missing('ParticipantNotFound', 'participant')
  return participant
}

/** The job that the address names, if it is one of that case and participant. */
export function jobOf(call: Call, jobId = call.parameters.jobId): Job {
  const { id } = participantOf(call)
  const job = jobsIn(call.world).get(jobId ?? '')
  if (job?.vehicle_id !== caseOf(call).id || job.participant_id !== id) throw missing('JobNotFound', 'job')
  return job
}

export function documentIn(job: Job, id: string | undefined): JobDocumentRecord {
  const document = shownDocuments(job).find((own) => own.id === id)
  if (!document) throw missing('DocumentNotFound', 'document')
  return document
}

export const checkMayEdit = (call: Call): void => checkLock(call, caseOf(call), ['documents'])

/** Changes the job that the address names, if the user may edit its case now. A change that throws leaves it as it was. */
export function changeJob<Answer>(call: Call, change: (job: Job) => Answer): Answer {
  const job = jobOf(call)
  checkMayEdit(call)
  const answer = change(job)
  jobsIn(call.world).set(job.id, job)
  return answer
}
