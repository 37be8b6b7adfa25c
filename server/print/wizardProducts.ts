/** The documents of the decision wizard, made from what was stored last. */
import type { Content } from 'pdfmake'
import { answeredPages, no, reachedOutcome, yes } from '../../www/zod/mervalo/decisionWizard/progressFormula.ts'
import type { Value } from '../../www/zod/mervalo/decisionWizard/records.ts'
import { entryOf } from '../joinTables.ts'
import { sayIn, type WrittenLanguage } from '../language.ts'
import { heading, notice, paragraph, passages, type Fact } from '../pdf/blocks.ts'
import { joinChecker, joinPdfs } from '../pdf/join.ts'
import { photoPages } from '../pdf/photos.ts'
import { wizardRunsIn } from './wizardRuns.ts'
import { wizardMessages } from '../samples/wizardTexts.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

/**
 * Undefined as long as no run is stored for the contract.
 */
const runOf = ({ store, contract }: PrintJob) => wizardRunsIn(store).get(contract.id)
const isPicture = (value: string): boolean => value.startsWith('data:image')

/**
 * The result takes one key, a list of keys or nothing. A key without a message is printed as it
 * is, so that an answer typed by hand passes through unchanged. Several texts are joined by
 * spaces, and nothing gives an empty text.
 */
function translator(language: WrittenLanguage): (keys?: string | string[]) => string {
  const say = sayIn(language)
  const messages = { ...wizardMessages(language), [yes]: say('Yes', 'Ja'), [no]: say('No', 'Nein') }
  return (keys = []) =>
    [keys]
      .flat()
      .map((key) => entryOf(messages, key) ?? key)
      .join(' ')
}

/**
 * The base64 data begins after the first comma of a data URL.
 */
const bytesOf = (dataUrl: string): Buffer => Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64')

interface AttachedPdf {
  dataUrl: string
  bytes: Uint8Array
  /** It stays what it is when it is joined with the print. */
  isPrinted: boolean
}

/**
 * Answers hold either a text or a list of files, and only the lists are searched. A PDF is
 * recognised by the type its data URL states, and whether it can be joined is found out from its
 * bytes.
 */
async function attachedPdfs(job: PrintJob): Promise<AttachedPdf[]> {
  const files = (runOf(job)?.progress ?? []).flatMap(({ values }) =>
    values.flatMap(({ value }) => (Array.isArray(value) ? value : [])),
  )
  // One checker judges all the files, one after the other in the order of the answers.
  const canBeJoined = joinChecker()
  const found: AttachedPdf[] = []
  for (const { dataUrl } of files.filter((file) => file.dataUrl.startsWith('data:application/pdf'))) {
    const bytes = bytesOf(dataUrl)
    found.push({ dataUrl, bytes, isPrinted: await canBeJoined(bytes) })
  }
  return found
}

/** They follow the sheets of the print as they are. */
export async function withAttachedPdfs(job: PrintJob, print: Uint8Array): Promise<Uint8Array> {
  // Files that cannot be joined are left out here, and answers puts a note beside their names.
  // Both go by attachedPdfs, so a file is either joined or noted. With none to join, the print is
  // returned untouched.
  const printed = (await attachedPdfs(job)).filter(({ isPrinted }) => isPrinted)
  return printed.length > 0 ? joinPdfs([print, ...printed.map(({ bytes }) => bytes)]) : print
}

async function answers(job: PrintJob): Promise<Content[]> {
  // There has to be a run, which hasContent of the product makes sure of.
  const run = runOf(job)!
  const [say, text] = [sayIn(job.language), translator(job.language)]
  const missing = (await attachedPdfs(job)).filter(({ isPrinted }) => !isPrinted).map(({ dataUrl }) => dataUrl)
  const note = say('is not in this print. Please add it yourself.', 'fehlt in diesem Druck. Bitte selbst beilegen.')
  const stateOf = (dataUrl: string): string => (missing.includes(dataUrl) ? ` ${note}` : '')
  // A list of files gives one line for each, with name and size. A picture stored directly as the
  // answer is only referred to, since its data URL would otherwise be printed as text.
  const shown = (value: Value): string => {
    if (Array.isArray(value))
      return value.map(({ name, size, dataUrl }) => `${name} (${size})${stateOf(dataUrl)}`).join('\n')
    return isPicture(value) ? say('See the pictures', 'Siehe Bilder') : text(value)
  }
  // Stays undefined if no result has the id that was reached, and then the print starts with the
  // pages.
  const outcome = run.result.find(({ id }) => id === reachedOutcome(run))
  // The page of the outcome is left out because the notice above already states it, and pages
  // without values would be bare headings.
  const pages = answeredPages(run).filter(({ page, values }) => page !== outcome?.id && values.length > 0)
  return [
    ...(outcome ? [notice(`${text(outcome.title)}: ${text(outcome.text)}`)] : []),
    ...pages.flatMap(({ title, values }) => [
      heading(text(title)),
      ...passages(values.map((entry): Fact => [text(entry.text), shown(entry.value)])),
    ]),
  ]
}

/**
 * Pictures come from two places: files in a list, which have their own name, and answers that are
 * a data URL themselves, which are named after their question. Ordinary text answers are turned
 * into the same shape first and then fall out at the filter.
 */
function picturesOf(job: PrintJob): { name: string; dataUrl: string }[] {
  const text = translator(job.language)
  return (runOf(job)?.progress ?? [])
    .flatMap(({ values }) => values)
    .flatMap((entry) => (Array.isArray(entry.value) ? entry.value : [{ name: text(entry.text), dataUrl: entry.value }]))
    .filter(({ dataUrl }) => isPicture(dataUrl))
}

/** A file that only claims to be a picture doesn't keep the others from being printed. */
async function pictures(job: PrintJob): Promise<Content[]> {
  const broken = sayIn(job.language)('cannot be printed.', 'kann nicht gedruckt werden.')
  // Each picture gets its own call, so that a failure replaces just that one with a sentence.
  // Promise.all keeps the order of the answers, whichever is finished first.
  const blocks = picturesOf(job).map(({ name, dataUrl }) =>
    photoPages([{ bytes: bytesOf(dataUrl), caption: name }], 1).catch(() => [paragraph(`${name} ${broken}`)]),
  )
  return (await Promise.all(blocks)).flat()
}

export const wizardProducts = {
  DecisionWizardPP: {
    lnr: 70,
    title: { en: 'Decision wizard', de: 'Entscheidungsassistent' },
    acts: ['DecisionWizardPrintAct'],
    hasContent: (job) => runOf(job) !== undefined,
    content: answers,
  },
  DecisionWizardAttachmentPP: {
    lnr: 71,
    title: { en: 'Pictures', de: 'Bilder' },
    acts: ['DecisionWizardAttachmentPrintAct'],
    hasContent: (job) => picturesOf(job).length > 0,
    content: pictures,
  },
} satisfies Record<string, PrintProduct>
