/*
 * Takes a job from its creation to its sending. `prepare` leads it from `INITIAL` to `PREPARING`
 * and orders its documents, `process` from there to `PROCESSING`; work that outlasts the request
 * is left to `goOn`, which gets the job's id once the change is stored. The stored job is the
 * state that all handlers share. Reading and each step first let it follow the case, so that
 * corrected data arrive before anything is checked or sent.
 */
import { writtenIn } from '../../language.ts'
import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { NewJob } from '../../../www/app/distribution/records.ts'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import { reportPhotosOf } from '../../documents/casePhotos.ts'
import { fail, languageOf, success, type Call, type Handlers } from '../../handler.ts'
import { networkRecipients } from '../../samples/recipients.ts'
import { caseOf } from '../cases/access.ts'
import { channels } from './channels.ts'
import { fileDocument } from './documents.ts'
import {
  changeJob,
  checkMayEdit,
  dateOf,
  isGenerated,
  jobOf,
  jobsIn,
  numberDocuments,
  participantOf,
  recordOf,
  shownDocuments,
  type Job,
} from './jobs.ts'
import { mailDoubts } from './mailDoubts.ts'
import { goesByItself, goOn, orderDocuments, renewOutdated } from './running.ts'
import { recordWithSigning } from './signedData.ts'
import { expireOverdueSignings, signedCopyOf } from './signing.ts'

/** Those who sign see only the jobs that still wait for something. */
function list(call: Call): Job[] {
  const [caseId, participant] = [caseOf(call).id, participantOf(call)]
  const filter = call.query.document_typefilter
  // Matters only with a filter. The plain list keeps signings that are finished or expired.
  const isOver = ({ insign_state }: Job): boolean => insign_state === 'EXPIRED' || insign_state === 'FINISHED'
  return jobsIn(call.world)
    .all()
    .filter((job) => job.vehicle_id === caseId && job.participant_id === participant.id)
    .filter((job) => !filter || (channels[job.channel].filter === filter && !isOver(job)))
    .toReversed()
}

/** A corrected address, number or plate reaches the jobs that are not sent yet; what the user has typed there stays. */
function followCase(call: Call): void {
  const [record, participant] = [caseOf(call), participantOf(call)]
  for (const { id, channel, state, prefilled } of list(call)) {
    if (!prefilled || (state !== 'INITIAL' && state !== 'PREPARING')) continue
    const { language, fields: before } = prefilled
    // Filled in the language of the first time, whoever asks now. Otherwise a reader with another
    // language would turn the greeting into his own.
    const fields = channels[channel].defaults?.({ record, participant, language }) ?? {}
    if (isDeepStrictEqual(fields, before)) continue
    jobsIn(call.world).update(id, (job) => {
      const names = Object.keys(fields) as (keyof typeof fields)[]
      // A field that still equals what it was filled with is renewed, any other counts as typed.
      // If the user has changed the subject but not the address, a corrected address comes in and
      // his subject stays.
      for (const name of names.filter((own) => job[own] === before[own])) Object.assign(job, { [name]: fields[name] })
      // The next comparison goes by these values. With the old ones, the fields just renewed would
      // look like typed ones and never follow the case again.
      job.prefilled = { language, fields }
    })
  }
}

async function read(call: Call) {
  expireOverdueSignings(call.world)
  followCase(call)
  const { jobId } = call.parameters
  if (jobId) renewOutdated(call.world, jobOf(call).id)
  // Fetched after the steps above, so that the answer has what they changed.
  const jobs = jobId ? [jobOf(call)] : list(call)
  // A restart of the server may have interrupted them.
  for (const { id } of jobs) goOn(call.world, id)
  const records = await Promise.all(jobs.map((job) => recordWithSigning(call.world, job)))
  return success(jobId ? records[0] : records)
}

function newJob(call: Call): Job | undefined {
  const { channel, channel_value, insign_send_now } = call.body as NewJob
  // The name comes from the request. `hasOwn` also refuses names like "toString", which every
  // object inherits.
  if (!Object.hasOwn(channels, channel)) return undefined
  const [record, participant] = [caseOf(call), participantOf(call)]
  const language = writtenIn(languageOf(call))
  const fields = channels[channel].defaults?.({ record, participant, language }) ?? {}
  // The channel's fields are spread after the general ones and kept a second time in `prefilled`,
  // where `followCase` later looks up what was filled in and what was typed.
  return {
    id: randomUUID(),
    vehicle_id: record.id,
    participant_id: participant.id,
    channel,
    channel_value: channel_value ?? channel,
    insign_send_now,
    state: 'INITIAL',
    documents: [],
    merge_pdf: false,
    merge_pdf_filename: record.admin_data.case_no,
    merge_document_name_modification_allowed: true,
    exclude_calculation: false,
    print_remove_pictures: false,
    image_resolution: 'MEDIUM',
    ...fields,
    prefilled: { language, fields },
  }
}

/** The same order, as it was before anything was generated or sent. */
function copyOf(original: Job): Job {
  // `prefilled` stays in the copy, so it goes on following the case. The merged PDF is left out,
  // while its parts are still among the original's documents and come along one by one.
  const { starter: _starter, merged: _merged, texts = {}, dates = {}, body_with_fields, ...source } = original
  const job: Job = { ...source, id: randomUUID(), state: 'INITIAL', documents: [], texts: {}, dates: {} }
  // The original's body may have the amounts of the day it was sent. The copy starts from the text
  // with its fields, which are filled anew.
  if (body_with_fields !== undefined) job.email_body = body_with_fields
  const results = [
    'state_text',
    'finished_by',
    'distribution_date',
    'insign_link',
    'insign_session_valid_until',
  ] as const
  for (const result of results) delete job[result]
  if (job.insign_state) job.insign_state = 'NONE'
  // Texts and dates are kept by document id, so they have to move to the new ids. Generated
  // documents begin again without a link, with the user's date or else today's, whereas files are
  // ready at once.
  for (const document of original.documents) {
    const id = randomUUID()
    const fresh = isGenerated(document)
      ? ({ state: 'INITIAL', link: undefined, document_date: dateOf(document.id, { dates }) } as const)
      : ({ state: 'READY' } as const)
    job.documents.push({ ...document, id, job_id: job.id, state_description: undefined, ...fresh })
    if (document.id in texts) job.texts![id] = texts[document.id]!
    // Asks for the key, not the value, so a date that was emptied to null is copied too.
    if (document.id in dates) job.dates![id] = dates[document.id]!
  }
  numberDocuments(job.documents)
  return job
}

function create(call: Call) {
  checkMayEdit(call)
  const { copy_from } = call.query
  const job = copy_from ? copyOf(jobOf(call, copy_from)) : newJob(call)
  // `recordOf` keeps back what is meant for the server alone, such as the texts and `prefilled`.
  return job ? success(recordOf(jobsIn(call.world).set(job.id, job))) : fail('channel.unknown')
}

/** These shape the documents, and are settled once those are generated. */
const printFields = [
  'merge_pdf',
  'merge_pdf_filename',
  'exclude_calculation',
  'print_remove_pictures',
  'image_resolution',
]
const sendFields = [
  'email_to',
  'email_cc',
  'email_bcc',
  'email_subject',
  'email_body',
  'insign_language',
  'insign_language_value',
]

const change = (call: Call) =>
  changeJob(call, (job) => {
    const operations = call.body as PatchOperation[]
    // A removed field becomes undefined. Of several operations on one path the last one counts.
    const changed = Object.fromEntries(
      operations.map(({ path = '', op, value }) => [path, op === 'remove' ? undefined : value]),
    )
    const paths = Object.keys(changed)
    if (paths.some((path) => !printFields.includes(path) && !sendFields.includes(path))) return fail('field.unknown')
    // While a job is `PREPARING`, a new `email_subject` passes and a new `merge_pdf` does not. One
    // settled field refuses the whole patch.
    const isSettled = paths.some((path) => printFields.includes(path)) && job.state !== 'INITIAL'
    if (isSettled || job.state === 'PROCESSING' || job.state === 'READY') return fail('job.started')
    Object.assign(job, changed)
    return success({ ...changed, ...mailDoubts(call.world, job) })
  })

function remove(call: Call) {
  const job = jobOf(call)
  checkMayEdit(call)
  // The files go before the job, since their ids are read from it. A signed copy lies under an id
  // of its own and is deleted as well.
  for (const id of shownDocuments(job).flatMap((own) => [own.id, signedCopyOf(own)])) call.world.store.deleteFile(id)
  jobsIn(call.world).delete(job.id)
  return success()
}

const chooseRecipient = (call: Call) =>
  changeJob(call, (job) => {
    const option = networkRecipients.find(({ id }) => id === call.parameters.optionId)
    if (!option) return fail('recipient.invalid')
    if (job.state !== 'INITIAL') return fail('job.started')
    // A recipient brings its own print settings. Where it has none for pictures, false is written,
    // so that a true from the recipient chosen before does not remain.
    const { id, recipient_id, recipient_name, merge_pdf, print_remove_pictures = false } = option
    const chosen = { distribution_option: id, distribution_option_value: recipient_name, recipient_id }
    Object.assign(job, chosen, { merge_pdf, print_remove_pictures })
    return success({ ...chosen, merge_pdf, print_remove_pictures })
  })

/**
 * `start` changes the job, or gives the code of what is in the way. In the states `done` there is nothing left to start, and nothing
 * to refuse: a browser repeats a request by itself when its connection breaks.
 */
const step = (done: Job['state'][], start: (job: Job, call: Call) => string | undefined) => (call: Call) => {
  // Before the check for obstacles, so that an address added to the case in the meantime counts.
  followCase(call)
  const answer = changeJob(call, (job) => {
    if (done.includes(job.state)) return success(recordOf(job))
    // The order matters, because `start` already changes the job: it runs only if the channel has
    // no objection and there is at least one document.
    const obstacle =
      channels[job.channel].obstacle?.(job) ?? (job.documents.length > 0 ? start(job, call) : 'documents.missing')
    if (obstacle) return { ...fail(obstacle), data: { state: job.state } }
    job.starter = {
      userId: call.session.userId,
      language: languageOf(call),
      origin: `http://${call.headers.host}`,
    }
    return success({ ...recordOf(job), ...mailDoubts(call.world, job) })
  })
  // Runs after a refusal or a repeated request too, so a job whose work was interrupted is taken
  // up again.
  goOn(call.world, call.parameters.jobId!)
  return answer
}

/** Pictures that are left out of the report go along as files. */
function addSeparatePictures(job: Job, call: Call): void {
  // Photos that the user has already added by hand are skipped, or they would go out twice.
  const photos = reportPhotosOf(caseOf(call)).filter(({ id }) => !job.documents.some(({ key }) => key === id))
  job.documents.push(...photos.map((photo) => fileDocument(job, photo)))
  numberDocuments(job.documents)
}

/**
 * A repeated request is answered with the job as it is. One that is being sent, or has been, gets
 * `job.started` instead.
 */
const prepare = step(['PREPARING'], (job, call) => {
  if (job.state !== 'INITIAL') return 'job.started'
  job.state = 'PREPARING'
  if (job.print_remove_pictures) addSeparatePictures(job, call)
  orderDocuments(call.world, job, languageOf(call))
  return undefined
})

/**
 * Demands a prepared job without a failed document: a single one in the state `ERROR` holds back
 * all the others.
 */
const send = step(['PROCESSING', 'READY'], (job) => {
  if (job.state !== 'PREPARING') return job.state === 'INITIAL' ? 'job.unprepared' : 'job.started'
  if (job.documents.some(({ state }) => state === 'ERROR')) return 'validate.error.document.state.error'
  job.state = 'PROCESSING'
  return undefined
})

/** What nobody has looked at is not sent. Only a signing goes on by itself. */
function process(call: Call) {
  const { id } = jobOf(call)
  // Needed here, because `renewOutdated` works outside `changeJob`, which would otherwise check
  // this.
  checkMayEdit(call)
  followCase(call)
  // If nothing had to be renewed, the job is sent. Otherwise this request sends nothing by way of
  // `send`: the renewal is set going, and the user is told to look at the documents again, unless
  // the job goes on by itself. The record comes along in both cases.
  if (!renewOutdated(call.world, id)) return send(call)
  goOn(call.world, id)
  const job = jobOf(call)
  return { ...(goesByItself(job) ? success() : fail('documents.renewed')), data: recordOf(job) }
}

export const jobHandlers: Handlers = {
  caseDistributionJobs: { GET: read, POST: create, PATCH: change, DELETE: remove },
  caseDistributionJobOptions: { PUT: chooseRecipient },
  caseDistributionOptions: { GET: () => success(networkRecipients) },
  caseDistributionPrepare: { PUT: prepare },
  caseDistributionProcess: { PUT: process },
}
