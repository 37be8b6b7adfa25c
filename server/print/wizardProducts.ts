/** The documents of the decision wizard, made from what was stored last. */
import type { Content } from 'pdfmake'
import { answeredPages, no, reachedOutcome, yes } from '../../www/zod/mervalo/decisionWizard/progressFormula.ts'
import type { Value } from '../../www/zod/mervalo/decisionWizard/records.ts'
import { entryOf } from '../joinTables.ts'
import { sayIn, type WrittenLanguage } from '../language.ts'
import { heading, notice, paragraph, passages, type Fact } from '../pdf/blocks.ts'
import { canBeJoined, joinPdfs } from '../pdf/join.ts'
import { photoPages } from '../pdf/photos.ts'
import { wizardRunsIn } from '../web/wizard/runs.ts'
import { wizardMessages } from '../web/wizard/texts.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

const runOf = ({ store, contract }: PrintJob) => wizardRunsIn(store).get(contract.id)
const isPicture = (value: string): boolean => value.startsWith('data:image')

function translator(language: WrittenLanguage): (keys?: string | string[]) => string {
  const say = sayIn(language)
  const messages = { ...wizardMessages(language), [yes]: say('Yes', 'Ja'), [no]: say('No', 'Nein') }
  return (keys = []) =>
    [keys]
      .flat()
      .map((key) => entryOf(messages, key) ?? key)
      .join(' ')
}

const bytesOf = (dataUrl: string): Buffer => Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64')

/** The PDFs among the attached files, and whether they can be printed. */
function attachedPdfs(job: PrintJob): Promise<{ dataUrl: string; bytes: Uint8Array; isReadable: boolean }[]> {
  const files = (runOf(job)?.progress ?? []).flatMap(({ values }) =>
    values.flatMap(({ value }) => (Array.isArray(value) ? value : [])),
  )
  return Promise.all(
    files
      .filter(({ dataUrl }) => dataUrl.startsWith('data:application/pdf'))
      .map(async ({ dataUrl }) => {
        const bytes = bytesOf(dataUrl)
        return { dataUrl, bytes, isReadable: await canBeJoined(bytes) }
      }),
  )
}

/** They follow the sheets of the print as they are. */
export async function withAttachedPdfs(job: PrintJob, print: Uint8Array): Promise<Uint8Array> {
  const readable = (await attachedPdfs(job)).filter(({ isReadable }) => isReadable)
  return readable.length > 0 ? joinPdfs([print, ...readable.map(({ bytes }) => bytes)]) : print
}

async function answers(job: PrintJob): Promise<Content[]> {
  const run = runOf(job)!
  const [say, text] = [sayIn(job.language), translator(job.language)]
  const broken = (await attachedPdfs(job)).filter(({ isReadable }) => !isReadable).map(({ dataUrl }) => dataUrl)
  const stateOf = (dataUrl: string): string =>
    broken.includes(dataUrl) ? ` ${say('cannot be printed.', 'kann nicht gedruckt werden.')}` : ''
  const shown = (value: Value): string => {
    if (Array.isArray(value))
      return value.map(({ name, size, dataUrl }) => `${name} (${size})${stateOf(dataUrl)}`).join('\n')
    return isPicture(value) ? say('See the pictures', 'Siehe Bilder') : text(value)
  }
  const outcome = run.result.find(({ id }) => id === reachedOutcome(run))
  const pages = answeredPages(run).filter(({ page, values }) => page !== outcome?.id && values.length > 0)
  return [
    ...(outcome ? [notice(`${text(outcome.title)}: ${text(outcome.text)}`)] : []),
    ...pages.flatMap(({ title, values }) => [
      heading(text(title)),
      ...passages(values.map((entry): Fact => [text(entry.text), shown(entry.value)])),
    ]),
  ]
}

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
