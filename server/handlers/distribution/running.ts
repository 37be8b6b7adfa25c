/** What the server does with a job by itself: generate, merge, send. Each step follows from the stored job, so it survives a restart. */
import { randomUUID } from 'node:crypto'
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { addressOfOffice, companyNameIn } from '../../company.ts'
import { reportsIn } from '../../conditionReport/report.ts'
import type { World } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import { selectedContract } from '../../results/amounts.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { casesOf, nameOf } from '../cases/access.ts'
import { channels } from './channels.ts'
import {
  dateOf,
  hashOf,
  isGenerated,
  jobsIn,
  linkTo,
  numberDocuments,
  recordOf,
  shownDocuments,
  type Job,
} from './jobs.ts'
import { remarkOnFile } from './signedFigures.ts'
import { attachmentOf, mergeDocuments, printDocuments, runOf, unmergeableIn, type Run } from './printing.ts'

type Step = (run: Run) => Promise<void> | void

const pause = 600
/** Ids of the jobs that have a step waiting or running. */
const busyJobs = new WeakMap<World, Set<string>>()

/** Templates give it in the language of the document, which is English where none is written in that of the user. */
function reasonOf({ userLanguage }: Run, error: unknown): string {
  const reason = error instanceof Error ? error.message : String(error)
  return sayIn(userLanguage)(reason, reason)
}
const inState = ({ documents }: Job, state: JobDocumentRecord['state']) =>
  documents.filter((own) => own.state === state)

const isMerged = (job: Job, document: JobDocumentRecord): boolean => Boolean(job.merge_pdf && document.merge)

/** Steps take time, so they change the job as it is stored by then; it may be gone. */
function finish({ world, job, userId }: Run, outcome: Partial<Job>): void {
  const finished = jobsIn(world).update(job.id, (stored) => Object.assign(stored, outcome))
  if (!finished) return
  const message = finished.state === 'READY' ? 'success' : 'error'
  world.push('participant.distribution.processed', { message, data: recordOf(finished) }, userId)
}

const fail = (run: Run, reason: string | undefined): void => finish(run, { state: 'ERROR', state_text: reason })

async function generate(run: Run): Promise<void> {
  const { world, job, userId } = run
  const wanted = inState(job, 'SCHEDULED')[0]!
  const printed = await printDocuments(run, [wanted]).catch((error: unknown) => reasonOf(run, error))
  const now = jobsIn(world).get(job.id)
  const document = now?.documents.find(({ id }) => id === wanted.id)
  if (!now || !document) return
  // With a text or a case that was changed meanwhile it stays scheduled.
  if (now.texts?.[wanted.id] !== job.texts?.[wanted.id] || now.basis !== job.basis) return
  if (typeof printed === 'string') Object.assign(document, { state: 'ERROR', state_description: printed })
  else {
    const { bytes, ...description } = printed
    world.store.setFile(document.id, 'application/pdf', bytes)
    Object.assign(document, { state: 'READY', ...description, link: linkTo(job.vehicle_id, document.id) })
  }
  world.push('participant.document.processed', { data: { ...document } }, userId)
  if (document.state === 'READY' && isMerged(now, document)) document.state = 'MERGING'
  jobsIn(world).set(now.id, now)
}

/** All that the documents are filled from. */
function basisOf({ store }: World, record: CaseRecord | undefined): string {
  if (!record) return hashOf(undefined)
  const { id, client_id, office_id } = record
  const sender = [companyNameIn(store, client_id), addressOfOffice(store, client_id, office_id)]
  return hashOf([record, selectedContract(store, record), reportsIn(store).get(id), sender])
}

/** Since its documents were ordered. */
export const isCaseChanged = (world: World, { basis, vehicle_id }: Job): boolean =>
  basis !== basisOf(world, casesOf({ world }).get(vehicle_id))

/** Has all that the job's templates make printed afresh. */
export function orderDocuments(world: World, job: Job, language = job.starter?.language ?? 'en'): void {
  const record = casesOf({ world }).get(job.vehicle_id)
  job.basis = basisOf(world, record)
  for (const document of job.documents) {
    document.merge = isMerged(job, document)
    if (isGenerated(document)) {
      document.state = 'SCHEDULED'
      document.document_date = dateOf(document.id, job)
    } else if (!record?.media.files.some(({ id }) => id === document.key)) {
      // The attempt to print it tells the user that it was deleted, while he can still take it out.
      document.state = 'SCHEDULED'
    } else {
      document.state_description = remarkOnFile(record, document, language)
      if (document.merge) document.state = 'MERGING'
    }
  }
}

function takeApart(world: World, job: Job): void {
  if (!job.merged) return
  world.store.deleteFile(job.merged.id)
  delete job.merged
  numberDocuments(job.documents)
}

/** Who changes a document may not have heard yet that it was merged. The others are merged again then. */
export function unmerge(world: World, job: Job, documentId: string | undefined): void {
  if (inState(job, 'MERGING').some(({ id }) => id === documentId)) takeApart(world, job)
}

/**
 * Who looks at the documents before he sends them may find a fault, and mends it in the case. They are generated anew then. Gives
 * whether that was necessary.
 */
export function renewOutdated(world: World, jobId: string): boolean {
  const run = runOf(world, jobsIn(world).get(jobId))
  if (run?.job.state !== 'PREPARING' || !isCaseChanged(world, run.job)) return false
  takeApart(world, run.job)
  orderDocuments(world, run.job)
  jobsIn(world).set(jobId, run.job)
  return true
}

/** They stay attachments, and say so. */
function leaveUnmerged(run: Run, documents: JobDocumentRecord[]): void {
  const { world, job, userId } = run
  const state_description = sayIn(run.userLanguage)(
    'This file cannot be merged and is sent on its own.',
    'Diese Datei lässt sich nicht zusammenführen und wird einzeln gesendet.',
  )
  jobsIn(world).update(job.id, (now) => {
    for (const document of now.documents.filter(({ id }) => documents.some((own) => own.id === id))) {
      Object.assign(document, { state: 'READY', merge: false, state_description })
      world.push('participant.document.processed', { data: { ...document } }, userId)
    }
  })
}

async function merge(run: Run): Promise<void> {
  const { world, job, userId } = run
  const parts = inState(job, 'MERGING')
  const unmergeable = await unmergeableIn(run, parts)
  if (unmergeable.length > 0) return leaveUnmerged(run, unmergeable)
  const { bytes, state_description } = await mergeDocuments(run, parts)
  const now = jobsIn(world).get(job.id)
  if (!now || JSON.stringify(inState(now, 'MERGING')) !== JSON.stringify(parts)) return
  const id = randomUUID()
  const name = job.merge_pdf_filename?.trim() || run.record.admin_data.case_no
  const merged: JobDocumentRecord = {
    id,
    participant_id: job.participant_id,
    job_id: job.id,
    template_category: 'ASSESSMENT',
    key: 'merged',
    name,
    display_name: name.replace(/\.pdf$/i, ''),
    file_extension: 'pdf',
    state: 'READY',
    state_description,
    link: linkTo(job.vehicle_id, id),
    document_date: parts.find((part) => part.document_date)?.document_date,
  }
  world.store.setFile(id, 'application/pdf', bytes)
  for (const part of parts) world.store.deleteFile(part.id)
  now.merged = merged
  numberDocuments(shownDocuments(now))
  jobsIn(world).set(now.id, now)
  world.push('participant.documents.merged', { data: merged }, userId)
}

async function deliver(run: Run): Promise<void> {
  const { world, job } = run
  // Only a signing that goes on by itself is not sent yet. Its documents may have been printed before a change of the case.
  if (renewOutdated(world, job.id)) return
  // From here on nobody takes a document out.
  jobsIn(world).update(job.id, (stored) => void (stored.state = 'PROCESSING'))
  const [failed] = inState(job, 'ERROR')
  if (failed) return fail(run, failed.state_description)
  const attachments = await Promise.all(shownDocuments(job).map((document) => attachmentOf(run, document)))
  if (!jobsIn(world).get(job.id)) return
  finish(run, {
    state: 'READY',
    finished_by: nameOf(run, run.userId),
    distribution_date: new Date().toISOString(),
    ...(await channels[job.channel].deliver(run, attachments)),
  })
}

/** The documents are signed as soon as they are there. */
export const goesByItself = ({ channel, insign_send_now, documents }: Job): boolean =>
  channel === 'inSign' && insign_send_now === true && documents.length > 0

function nextStep(job: Job): Step | undefined {
  if (job.state !== 'PREPARING' && job.state !== 'PROCESSING') return undefined
  if (inState(job, 'SCHEDULED').length > 0) return generate
  // The merge waits until a part that has failed is taken out.
  const isHeldUp = inState(job, 'ERROR').some((document) => isMerged(job, document))
  if (inState(job, 'MERGING').length > 0 && !job.merged && !isHeldUp) return merge
  return job.state === 'PROCESSING' || goesByItself(job) ? deliver : undefined
}

/** Works on the job for as long as there is something to do. May be called at any time. */
export function goOn(world: World, jobId: string): void {
  const busy = busyJobs.get(world) ?? new Set()
  busyJobs.set(world, busy)
  const waiting = runOf(world, jobsIn(world).get(jobId))
  if (busy.has(jobId) || !waiting || !nextStep(waiting.job)) return
  busy.add(jobId)
  world.lateWork.after(pause, async () => {
    const run = runOf(world, jobsIn(world).get(jobId))
    try {
      if (run) await nextStep(run.job)?.(run)
    } catch (error) {
      if (run) fail(run, reasonOf(run, error))
    }
    busy.delete(jobId)
    goOn(world, jobId)
  })
}
