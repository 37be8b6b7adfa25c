/** What can be put into a job, and the documents that it holds. */
import { randomUUID } from 'node:crypto'
import type { JobDocumentRecord, ListedFile, TemplateListing } from '../../../www/app/distribution/records.ts'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import type { DocumentTemplate } from '../../documents/template.ts'
import { fail, FileAnswer, languageOf, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord, FileRecord } from '../../samples/caseRecord.ts'
import { storedDay } from '../../localTime.ts'
import { caseOf } from '../cases/access.ts'
import { fileIn, filesIn } from '../../media/caseFiles.ts'
import { contentOf } from '../../media/pictures.ts'
import {
  changeJob,
  dateOf,
  documentIn,
  isGenerated,
  jobsIn,
  linkTo,
  moveDocument,
  numberDocuments,
  shownDocuments,
  takeOut,
  type Job,
} from './jobs.ts'
import { attachmentOf, runOf } from './printing.ts'
import { goOn, unmerge } from './running.ts'
import { remarkOnFile } from './signedFigures.ts'
import { documentTemplates, templateOf } from './templates.ts'
import { textIn, type WrittenLanguage, writtenIn } from '../../language.ts'

/**
 * Photos bring a link of their own. Other files go through `download`, which takes the ending that
 * `linkTo` adds off again.
 */
const linkOf = (caseId: string, file: FileRecord): string =>
  file.category === 'PHOTO' ? file.link : linkTo(caseId, file.id)

/** For signing it lists only the templates made for that, and of the files only the signed ones. */
function listing(call: Call): TemplateListing {
  const record = caseOf(call)
  const { templateCategory, document_typefilter } = call.query
  const isForSigning = document_typefilter === 'INSIGN'
  // A template without a rule of its own in `isOfferedFor` is offered for every case.
  const offered = documentTemplates
    .filter((template) => !isForSigning || template.isForSigning)
    .filter((template) => template.isOfferedFor?.(call.world, record) ?? true)
  // The groups come in the order in which their categories first appear among the templates.
  const templates = [...Map.groupBy(offered, ({ category }) => category)].map(([name, entries]) => ({
    name,
    entries: entries.map(({ key, name: names }) => ({ key, display_name: textIn(languageOf(call), names) })),
  }))
  const listed = (category: FileRecord['category']): ListedFile[] =>
    filesIn(record, category)
      .filter((file) => !isForSigning || file.signed)
      .map((file) => ({ ...file, link: linkOf(record.id, file) }))
  const files = [
    { name: 'PHOTO', filesMetadata: listed('PHOTO') },
    { name: 'OTHER', filesMetadata: listed('MISC') },
  ]
  // Without a category in the query both lists stay whole.
  const isWanted = ({ name }: { name: string }): boolean => !templateCategory || name === templateCategory
  return { templates: templates.filter(isWanted), files: files.filter(isWanted) }
}

/**
 * Each document gets a new id, apart from the template or file it comes from, so one template can
 * stand in a job twice with different texts and dates.
 */
const placeIn = (job: Job) => ({ id: randomUUID(), participant_id: job.participant_id, job_id: job.id })

/**
 * Starts as `INITIAL`, because its PDF has yet to be generated. Its name is in the language of
 * writing and, without a date from the user, it bears today's.
 */
export const templateDocument = (
  job: Job,
  template: DocumentTemplate,
  language: WrittenLanguage,
): JobDocumentRecord => ({
  ...placeIn(job),
  template_category: template.category,
  key: template.key,
  name: template.name[language],
  display_name: template.name[language],
  file_extension: 'pdf',
  state: 'INITIAL',
  merge: true,
  copy: false,
  document_date: dateOf(''),
  includes_textblock_free: template.freeText !== undefined,
})

export function fileDocument(job: Job, file: FileRecord): JobDocumentRecord {
  // Splits at the last dot: "scan.v2.jpg" becomes "scan.v2" and "jpg". A name without a dot, or
  // with nothing before or after it, does not match and stays whole, with an empty extension.
  const [, name = file.filename, extension = ''] = /^(.+)\.([^.]+)$/.exec(file.filename) ?? []
  // `READY` from the start, as there is nothing to generate. The file's id becomes the `key`, by
  // which `addSeparatePictures` sees that a photo is already in the job.
  return {
    ...placeIn(job),
    template_category: file.category === 'PHOTO' ? 'PHOTO' : 'OTHER',
    key: file.id,
    name: file.filename,
    display_name: name,
    file_extension: extension,
    state: 'READY',
    link: linkOf(job.vehicle_id, file),
    version: file.version,
    merge: false,
    document_date: storedDay(file.lastmodified),
  }
}

const addTemplate = (call: Call) =>
  changeJob(call, (job) => {
    const { key, sort_order } = call.body as { key?: string; sort_order?: number }
    const template = templateOf(key)
    if (job.state !== 'INITIAL') return fail('job.started')
    // If both the template and the category are undefined they compare as equal, so the second
    // test is needed to refuse that case too.
    if (template?.category !== call.parameters.documentCategory || !template) return fail('template.unknown')
    const document = templateDocument(job, template, writtenIn(languageOf(call)))
    // Without `sort_order` it goes to the end. In a job with two documents, a 1 puts it between
    // them, and the numbering below then gives 0, 1 and 2.
    job.documents.splice(sort_order ?? job.documents.length, 0, document)
    numberDocuments(job.documents)
    return success(document)
  })

const addFiles = (call: Call) =>
  changeJob(call, (job) => {
    if (job.state !== 'INITIAL') return fail('job.started')
    const record = caseOf(call)
    const added = (call.body as ListedFile[]).map(({ id }) => {
      const document = fileDocument(job, fileIn(record, id))
      return { ...document, state_description: remarkOnFile(record, document, languageOf(call)) }
    })
    job.documents.push(...added)
    numberDocuments(job.documents)
    return success(added)
  })

const editable = new Set(['merge', 'copy', 'document_date'])

const changeDocument = (call: Call) =>
  changeJob(call, (job) => {
    const document = documentIn(job, call.parameters.documentId)
    const operations = call.body as PatchOperation[]
    // The order may change until the job is `READY`, the other fields only while it is `INITIAL`.
    // In `PREPARING` a patch with `sort_order` alone passes, but one that also has `merge` is
    // refused as a whole, before anything is changed.
    const fields = operations.filter(({ path }) => path !== 'sort_order')
    if (fields.some(({ path = '' }) => !editable.has(path))) return fail('field.unknown')
    if (job.state === 'READY' || (fields.length > 0 && job.state !== 'INITIAL')) return fail('job.started')
    for (const { path = '', value } of operations) {
      // The date is also kept by the job, since `recordOf` shows today's date for a generated
      // document of an `INITIAL` job that has no entry there. The `else` below belongs to the
      // second condition, so the date reaches the document as well.
      if (path === 'document_date') job.dates = { ...job.dates, [document.id]: value as string | null }
      // The neighbours have to be renumbered too, hence no plain assignment.
      if (path === 'sort_order') moveDocument(job, document, Number(value))
      else Object.assign(document, { [path]: value })
    }
    return success(document)
  })

function removeDocument(call: Call) {
  const answer = changeJob(call, (job) => {
    if (job.state === 'READY' || job.state === 'PROCESSING') return fail('job.started')
    unmerge(call.world, job, call.parameters.documentId)
    // Looked up after `unmerge`, because `documentIn` searches what the job shows, and the parts
    // of a merged PDF are not among that.
    const document = documentIn(job, call.parameters.documentId)
    takeOut(job, document)
    // This is the generated PDF under the document's own id. A file of the case has another id,
    // held in `key`, and stays.
    call.world.store.deleteFile(document.id)
    return success()
  })
  // Gets only the id, so it has to wait until `changeJob` has stored the job.
  goOn(call.world, call.parameters.jobId!)
  return answer
}

/** Keeps the free text of the document that the address names. One that is generated already is generated again. */
export function storeFreeText(call: Call, text: string) {
  const answer = changeJob(call, (job) => {
    if (job.state === 'READY' || job.state === 'PROCESSING') return fail('job.started')
    unmerge(call.world, job, call.parameters.documentId)
    const document = documentIn(job, call.parameters.documentId)
    job.texts = { ...job.texts, [document.id]: text }
    // Back to `SCHEDULED`, so that `goOn` below takes it up with the new text. In an `INITIAL` job
    // nothing is generated yet, and keeping the text is enough.
    if (job.state === 'PREPARING' && document.includes_textblock_free) document.state = 'SCHEDULED'
    return success({ content: text })
  })
  goOn(call.world, call.parameters.jobId!)
  return answer
}

/**
 * The address names a case and a file but no job, so the jobs of the case are searched for one
 * that shows a generated document with this id.
 */
function generatedIn(call: Call, record: CaseRecord, id: string) {
  const holds = (document: JobDocumentRecord): boolean => document.id === id && isGenerated(document)
  const job = jobsIn(call.world)
    .all()
    .find((own) => own.vehicle_id === record.id && shownDocuments(own).some(holds))
  const run = runOf(call.world, job)
  return run && attachmentOf(run, documentIn(run.job, id))
}

async function download(call: Call): Promise<FileAnswer> {
  const record = caseOf(call)
  const id = (call.parameters.fileId ?? '').replace(/\.pdf$/, '')
  // Generated documents and files of the case share one kind of address. The id is looked for
  // among the documents first, then among the files.
  const generated = await generatedIn(call, record, id)
  if (generated) return new FileAnswer(generated.bytes, generated.type, generated.filename)
  const file = fileIn(record, id)
  const { bytes, type } = await contentOf(call.world.store, file)
  return new FileAnswer(bytes, type, file.filename)
}

export const jobDocumentHandlers: Handlers = {
  caseDistributionTemplates: { GET: listing },
  caseDistributionJobDocsAdd: { POST: addTemplate },
  caseDistributionJobFile: { POST: addFiles },
  caseDistributionJobDocs: { PATCH: changeDocument, DELETE: removeDocument },
  caseDistributionFile: { GET: download },
}
