/** Turns the documents of a job into files. */
import type { ChoiceDoubt } from '../../../www/app/calculation/doubts.ts'
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { types } from '../../calculation/resultTypes.ts'
import { assessmentReport } from '../../documents/assessmentReport.ts'
import { photoToPrint } from '../../documents/casePhotos.ts'
import { resultSayings } from '../../documents/outdatedNotice.ts'
import type { PrintOrder } from '../../documents/template.ts'
import { inOwnLanguage, wordingOf, type AboutCase } from '../../documents/wording.ts'
import type { World } from '../../handler.ts'
import { filled, sayIn, writtenIn, type Language, type Text } from '../../language.ts'
import type { Sending } from '../../outbox.ts'
import { joinChecker, joinPdfs } from '../../pdf/join.ts'
import { noticesIn } from '../../pdf/blocks.ts'
import { missingIn, writePdf, type PdfSection } from '../../pdf/document.ts'
import { doubtsAboutSent } from '../../results/doubts.ts'
import type { FileRecord } from '../../samples/caseRecord.ts'
import { saidOnce, type Saying } from '../../sayings.ts'
import { fieldsIn } from '../../textBlocks/fillCaseFields.ts'
import { casesOf } from '../cases/access.ts'
import { contentOf, thumbnailOf } from '../../media/pictures.ts'
import { isGenerated, participantIn, type Job } from './jobs.ts'
import { freeTextOf, templateOf } from './templates.ts'

/** A job that has been started, with all that belongs to it. */
export interface Run extends Omit<PrintOrder, 'document' | 'freeText'> {
  job: Job
  /**
   * The signing path, which begins with a slash, is put straight after this.
   */
  origin: string
  /** That of the user, where `language` is that of the documents. */
  userLanguage: Language
}
export type Attachment = NonNullable<Sending['attachments']>[number]

/** Nothing for a job that has never been started, or whose case or participant has gone. */
export function runOf(world: World, job: Job | undefined): Run | undefined {
  // A lookup that finds nothing hands undefined on to the next, so the check of the participant
  // below also covers a missing job or case.
  const record = job && casesOf({ world }).get(job.vehicle_id)
  const participant = record && participantIn(record, job.participant_id)
  if (!participant || !job.starter) return undefined
  // The user's language is taken out of the starter under another name, because the documents get
  // what writtenIn makes of it, while messages to the user keep the original.
  const { language: userLanguage, ...starter } = job.starter
  return { world, record, participant, job, ...starter, userLanguage, language: writtenIn(userLanguage) }
}

/**
 * Returns the error instead of throwing it, so that the callers' own throw shows the compiler that
 * a file or template exists afterwards. Its message can end up as the state text that the user
 * reads.
 */
const gone = ({ userLanguage }: Run, { display_name }: JobDocumentRecord): Error =>
  new Error(filled(sayIn(userLanguage)('"{0}" does not exist any more.', '„{0}“ gibt es nicht mehr.'), display_name))

function fileOf(run: Run, document: JobDocumentRecord): FileRecord {
  // For a document that is a file of the case, the key is the id of that file.
  const file = run.record.media.files.find(({ id }) => id === document.key)
  if (!file) throw gone(run, document)
  return file
}

/** What a generated document, or a photo, puts on paper. */
export async function sectionsOf(run: Run, document: JobDocumentRecord): Promise<PdfSection[]> {
  // Must come before the lookup of a template: the key of a photo is a file id, which fileOf
  // resolves among the media of the case.
  if (document.template_category === 'PHOTO') {
    const file = fileOf(run, document)
    const photo = await photoToPrint(run, file, file.description)
    const { photoPages } = await import('../../pdf/photos.ts')
    return [{ title: document.display_name, content: await photoPages([photo], 1) }]
  }
  const template = templateOf(document.key)
  if (!template) throw gone(run, document)
  return template.sections({ ...inOwnLanguage(run), document, freeText: freeTextOf(run.job, document, run.language) })
}

/** One PDF on the paper of the case's company. */
export const printSections = ({ world, record, language }: AboutCase, sections: PdfSection[]): Promise<Uint8Array> =>
  writePdf({
    language,
    sender: wordingOf({ world, record, language }).company,
    reference: record.admin_data.case_no,
    sections,
  })

const otherChoiceText = {
  en: 'On the web, this repair is settled by the result “{0}”. The repair amounts here are those of “Standard”. To settle by the other result, enter its amounts in the results. Otherwise choose “Standard” on the web.',
  de: 'Im Web wird diese Reparatur nach dem Ergebnis „{0}“ abgerechnet. Die Reparaturbeträge hier sind die von „Standard“. Soll nach dem anderen Ergebnis abgerechnet werden, tragen Sie dessen Beträge in den Ergebnissen ein. Sonst wählen Sie im Web „Standard“.',
}
const choices: Record<ChoiceDoubt, Text> = { alternativeParts: types.spo.name, glassRates: types.glass.name }

/** A letter can quote results of the case; unlike the report it does not say when these no longer hold. */
function doubtsAbout({ world, record, job, language }: Run, documents: JobDocumentRecord[]): Saying[] {
  // Only free texts are searched here, and fields that carry no amount are dropped.
  const quoted = documents
    .flatMap((document) => fieldsIn(freeTextOf(job, document, language)))
    .flatMap(({ amount, en, de }) => (amount ? { amount, en, de } : []))
  // The report brings the gross repair costs with it even if no free text quotes them, so they are
  // added for the second check. A letter quoting one amount plus the report gives two entries in
  // sent, while resultSayings still gets one.
  const hasReport = documents.some(({ key }) => key === assessmentReport.key)
  const sent = [...quoted.map(({ amount }) => amount), ...(hasReport ? ['costs_repair_gross'] : [])]
  return [
    ...resultSayings({ world, record }, quoted),
    ...doubtsAboutSent(world.store, record, sent).map(({ kind }) => ({
      text: otherChoiceText,
      lists: [[choices[kind]]],
    })),
  ]
}

interface Print {
  bytes: Uint8Array
  sayings: Saying[]
  missing: string[]
  /** Some of the above stands nowhere on the paper. */
  isUnprinted: boolean
}

async function print(run: Run, documents: JobDocumentRecord[]): Promise<Print> {
  // Promise.all keeps the order of the documents whichever is ready first, so the pages follow the
  // job. One document that is gone makes the whole print fail.
  const sections = (await Promise.all(documents.map((document) => sectionsOf(run, document)))).flat()
  // Before the sheets are laid out, which changes the sections.
  const [printed, unprinted, missing] = [noticesIn(sections), doubtsAbout(run, documents), await missingIn(sections)]
  // Notices already on the paper do not count for isUnprinted: two of them alone leave it false,
  // and a single missing character makes it true.
  return {
    bytes: await printSections(run, sections),
    sayings: [...printed, ...unprinted],
    missing,
    isUnprinted: unprinted.length + missing.length > 0,
  }
}

/** What the user should know about a file before it is sent. */
function described({ userLanguage }: Run, prints: Print[]): string {
  // A character that is missing in several prints is named once.
  const missing = new Set(prints.flatMap((own) => own.missing))
  const warning = sayIn(userLanguage)('These characters cannot be printed:', 'Diese Zeichen lassen sich nicht drucken:')
  const notes = saidOnce(
    userLanguage,
    prints.flatMap(({ sayings }) => sayings),
  )
  // Gives an empty string when there is nothing to tell, which mergeDocuments filters out before
  // it joins the remarks.
  return [...notes, ...(missing.size > 0 ? [warning, ...missing] : [])].join(' ')
}

/** One file of them all. */
export async function printDocuments(run: Run, documents: JobDocumentRecord[]) {
  const printed = await print(run, documents)
  return {
    bytes: printed.bytes,
    state_description: described(run, [printed]),
    description_is_unprinted: printed.isUnprinted,
  }
}

const photoSizes = new Map([
  ['LARGE', '2048x2048'],
  ['MEDIUM', '1280x1280'],
  ['SMALL', '640x640'],
])

export async function attachmentOf(run: Run, document: JobDocumentRecord): Promise<Attachment> {
  const { store } = run.world
  const named = (extension: string): string => `${document.display_name}.${extension}`
  // The file of a generated document is stored under the document's own id, whereas other
  // documents lead through their key to a file of the case.
  if (isGenerated(document)) {
    // The documents of sample jobs are not printed before somebody wants them.
    const bytes = store.getFile(document.id)?.bytes ?? (await printDocuments(run, [document])).bytes
    return { filename: named('pdf'), type: 'application/pdf', bytes }
  }
  const file = fileOf(run, document)
  const content = await contentOf(store, file)
  // Without a resolution in the job, or with one that is not in the map, the photo goes out as it
  // is. With MEDIUM it is scaled to 1280x1280. Files other than photos are never scaled.
  const size = file.category === 'PHOTO' && photoSizes.get(run.job.image_resolution ?? '')
  const { type, bytes } = size ? await thumbnailOf(content, size) : content
  // If scaling has changed the type, the extension of the old file name would no longer fit, so
  // the name is built anew.
  return { filename: type === content.type ? file.filename : named('jpg'), type, bytes }
}

/**
 * Photos do not count as finished here: they are laid out on pages together with the generated
 * documents.
 */
const isFinished = ({ template_category }: JobDocumentRecord): boolean => template_category === 'OTHER'

/** The files of the case that can't become part of a PDF. */
export async function unmergeableIn(run: Run, documents: JobDocumentRecord[]): Promise<JobDocumentRecord[]> {
  const found: JobDocumentRecord[] = []
  const canBeJoined = joinChecker()
  // Files are tried one after another. One that is gone throws, which ends the whole merge step
  // instead of adding to the list.
  for (const document of documents.filter(isFinished))
    if (!(await canBeJoined((await attachmentOf(run, document)).bytes))) found.push(document)
  // The merge goes ahead only if this is empty. Otherwise those found are marked to be sent on
  // their own, and the remaining ones are merged in a later step.
  return found
}

/** One PDF of all in their order: the finished ones as they are, those between them printed. */
export async function mergeDocuments(run: Run, documents: JobDocumentRecord[]) {
  const files: Uint8Array[] = []
  const prints: Print[] = []
  const remarks = new Set<string>()
  // Documents to be printed gather here until a finished file or the end comes, so neighbours
  // share one print. With letters A and B, a finished file X and a letter C, the files become A
  // with B, X, C, from two prints.
  let waiting: JobDocumentRecord[] = []
  async function printWaiting(): Promise<void> {
    // Without this, two finished files in a row would put an empty print between them.
    if (waiting.length === 0) return
    const printed = await print(run, waiting)
    files.push(printed.bytes)
    prints.push(printed)
    // Emptied only after the print, which still needs the list. Otherwise the next run would print
    // the same documents again.
    waiting = []
  }
  for (const document of documents) {
    if (isFinished(document)) {
      // What was gathered before this file has to be printed first, or it would land behind it.
      await printWaiting()
      files.push((await attachmentOf(run, document)).bytes)
      // Finished files are not printed here, so their remarks come from the stored document. The
      // set keeps a remark shared by several files from being repeated.
      if (document.state_description) remarks.add(document.state_description)
    } else waiting.push(document)
  }
  // Prints what follows the last finished file, or everything if there was none.
  await printWaiting()
  const state_description = [described(run, prints), ...remarks].filter(Boolean).join(' ')
  // A single file needs no joining and is returned unchanged.
  return { bytes: files.length === 1 ? files[0]! : await joinPdfs(files), state_description }
}
