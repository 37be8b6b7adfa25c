/** A calculation by e-mail: to somebody that the user names, to the support, or as a draft for the user's own program. */
import { hash, randomUUID } from 'node:crypto'
import type { MailStart } from '../../../www/zod/calcResult/dialog/sendMailDialog/records.ts'
import { costsOfType } from '../../calculation/resultTypes.ts'
import { escape } from '../../escape.ts'
import { nameOf } from '../../handlers/cases/access.ts'
import { sayIn, filled } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { addToOutbox } from '../../outbox.ts'
import { writePdf } from '../../pdf/document.ts'
import type { PrintProduct } from '../../print/printProduct.ts'
import { documentOf, printProducts, productOfResult } from '../../print/products.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, type Action, type Component, type WebCall } from '../call.ts'
import { filenameOf, jobOf } from '../components/printService.ts'
import { mailDraft } from './mailDraft.ts'
import { otherThanNamed, resultNoteOf, shownResultOf } from './shownResult.ts'

const supportAddress = 'support@example.org'

/** For the data of both result pages. */
export const mailSettingsOf = (contract: Contract) => ({
  supportMail: supportAddress,
  // The users of this edition write from their own mail program.
  showEmailClient: profileOf(contract).productVariant !== 'brisklane',
})

const isAddress = (text: string): boolean => /^[^\s@,;<>]+@[^\s@,;<>.]+(\.[^\s@,;<>.]+)+$/.test(text)

const addressesIn = (text: string | null): string[] => (text ?? '').split(/[;,]/).flatMap((part) => part.trim() || [])

/** Told inside an answer that has succeeded. */
const failure = ({ language }: WebCall, english: string, german: string) => ({
  title: sayIn(language)('The e-mail was not sent', 'Die E-Mail wurde nicht gesendet'),
  error: sayIn(language)(english, german),
})

const hasResult = (call: WebCall): boolean => costsOfType(contractOf(call), 'common') !== null
const noResult = (call: WebCall) =>
  failure(call, 'There is no calculation to send yet.', 'Es gibt noch keine Kalkulation zum Senden.')

const isSwiss = (call: WebCall): boolean => profileOf(contractOf(call)).country.iso === 'CH'

function introOf(call: WebCall): string {
  if (!isSwiss(call)) return ''
  // The name goes into HTML, so it is escaped before it is filled in. The text around it keeps its
  // own tags.
  const name = escape(contractOf(call).name)
  return filled(
    sayIn(call.language)(
      '<p>Dear Sir or Madam,</p><p>Please find enclosed the calculation of dossier <b>{0}</b>.</p>',
      '<p>Sehr geehrte Damen und Herren</p><p>In der Beilage erhalten Sie die Kalkulation zum Dossier <b>{0}</b>.</p>',
    ),
    name,
  )
}

/** The chosen result. */
export async function calculationFile(call: WebCall, ...more: PrintProduct[]) {
  const job = jobOf(call)
  // The product that fits the shown result comes first, and the further ones follow in the order
  // of the arguments. All are written from the same job, so they tell of the same state of the
  // contract. A job without a result falls back to the common product.
  const bytes = await writePdf(await documentOf([productOfResult[job.result?.type ?? 'common'], ...more], job))
  return { filename: filenameOf(job), type: 'application/pdf', bytes }
}

/** Who asks, about what, and whether an answer is wanted. */
function supportDetails({ parameters, language }: WebCall): string {
  const say = sayIn(language)
  const subjects = {
    calculation: say('Calculation', 'Kalkulation'),
    maintenance: say('Maintenance', 'Wartung'),
    paint: say('Painting', 'Lackierung'),
  }
  // Up to three lines: the ticked subjects, the three sender fields, and the wish for an answer. A
  // sender field that was not sent leaves its place between the dots empty.
  const lines = [
    Object.entries(subjects)
      .flatMap(([field, name]) => (parameters.get(field) === 'true' ? name : []))
      .join(', '),
    ['fromName', 'fromPhone', 'fromAddress'].map((field) => parameters.get(field) ?? '').join(' · '),
    parameters.get('responseRequired') === 'true' ? say('An answer is requested.', 'Um Antwort wird gebeten.') : '',
  ]
  // Escaped line by line before the joining, so that a name such as <i> is read as text while the
  // <br> between the lines still works. Empty lines are dropped first and leave no gap.
  return `<hr><p>${lines.filter(Boolean).map(escape).join('<br>')}</p>`
}

/** A second try with another text, or of a calculation that has changed meanwhile, says something new. */
function sendingIdOf({ parameters, conversation }: WebCall, costs: unknown): string | undefined {
  if (!parameters.get('sendingId')) return undefined
  // The hash covers every parameter, the message included, besides the chosen type and the costs.
  // The same request sent again gets the same id and adds no second mail; "Hello" changed to
  // "Sorry" under the same sendingId gives another id and goes out.
  return hash('sha256', JSON.stringify([...parameters, conversation.calcType, costs]))
}

export const startSendEmailFiles: Action = (call) => {
  const { id, name } = contractOf(call)
  const result = shownResultOf(call)
  if (!result) return noResult(call)
  // The dialog sends resultNote and sendingId back with the mail. The note tells sendFilesByEmail
  // which result the sender has read about, and the id, new for each opening, lets a repeated
  // request be recognised.
  return {
    dossierName: name,
    az: id,
    userName: call.user && nameOf(call, call.user.id),
    userMail: call.user?.email,
    messageIntro: introOf(call),
    isSwitzerlandProcess: isSwiss(call),
    resultNote: resultNoteOf(call, result),
    sendingId: randomUUID(),
  } satisfies MailStart
}

export const mailActions: Component = {
  async sendFilesByEmail(call) {
    const { parameters, conversation, language, store } = call
    const { name } = contractOf(call)
    // The result, the addresses and the named total are checked in turn before anything reaches
    // the outbox, so a refused mail leaves it as it was.
    if (!hasResult(call)) return noResult(call)
    const isSupport = parameters.get('emailsupport') === 'true'
    // A support request goes to the support and the copy addresses; what stands in txtEmail is not
    // looked at.
    const recipients = isSupport
      ? [supportAddress, ...addressesIn(parameters.get('fromCCAddress'))]
      : addressesIn(parameters.get('txtEmail'))
    // Without recipients this is the empty string, which counts as a wrong address too. With good
    // ones find gives undefined, hence the comparison with undefined below instead of a test for
    // truth.
    const wrong = recipients.length > 0 ? recipients.find((address) => !isAddress(address)) : ''
    if (wrong !== undefined)
      return failure(call, `"${wrong}" is no e-mail address.`, `„${wrong}“ ist keine E-Mail-Adresse.`)
    // The page stays usable behind the dialog.
    const other = otherThanNamed(call, parameters.get('resultNote'))
    // The answer carries the present note, so that a second try sending it back is let through.
    if (other) return { ...failure(call, other.text, other.text), resultNote: other.resultNote }
    const text = parameters.get('txtMessage') ?? ''
    addToOutbox(store, {
      clientId: conversation.clientId,
      sendingId: sendingIdOf(call, shownResultOf(call)?.costs),
      channel: sayIn(language)('E-mail', 'E-Mail'),
      recipients,
      subject: isSupport ? `Support: ${name}` : parameters.get('txtSubject')?.trim() || name,
      body: isSupport ? text + supportDetails(call) : introOf(call) + text,
      attachments: [await calculationFile(call, ...(isSupport ? [printProducts.CalculationProtocolReportPP] : []))],
    })
    return {}
  },

  async createEmailDraft(call) {
    if (!hasResult(call)) return noResult(call)
    // An empty subject counts as none and gives way to the name of the contract.
    const subject = call.parameters.get('txtSubject') || contractOf(call).name
    // The draft names no recipient. Outside Switzerland the intro is empty, and mailDraft puts an
    // empty paragraph in its place.
    return { emailFile: mailDraft(subject, introOf(call), await calculationFile(call)) }
  },
}
