/** A contract goes to its insurer, or without one to the claims product. Both land in the outbox. */
import { hash, randomUUID } from 'node:crypto'
import type { ClaimTemplate, SendingAnswer, SendingFacts } from '../../../www/zod/mervalo/printAndSendPage/records.ts'
import { escape } from '../../escape.ts'
import { contentOf, storedContent } from '../../media/pictures.ts'
import { sayIn, textIn, writtenIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { recalculateContract } from '../../offlineService/contracts.ts'
import { imageFileId, listImages } from '../../offlineService/images.ts'
import { addToOutbox } from '../../outbox.ts'
import { writePdf } from '../../pdf/document.ts'
import { documentOf, printProducts } from '../../print/products.ts'
import { claimTemplates, serviceProviders, unreachableInsurers } from '../../samples/claims.ts'
import { changeOpenContract, contractOf, readOnlyReason, writableContractOf } from '../call.ts'
import type { Component, WebCall } from '../call.ts'
import { companyOf } from '../company.ts'
import { jobOf } from '../components/printService.ts'
import { insurerIdOf } from '../contractOpening/insurers.ts'
import { calculationFile } from '../resultPage/mail.ts'
import { otherThanNamed, resultNoteOf, shownResultOf } from '../resultPage/shownResult.ts'

/**
 * Used twice: as the limit of the text field in the dialog, and again on the server, since a
 * request need not come from that field.
 */
const longestComment = 1000

const isUnreachable = (contract: Contract): boolean => unreachableInsurers.includes(Number(insurerIdOf(contract)))

export const hasResult = (call: WebCall): boolean =>
  printProducts.CalculationResultCommonReportPP.hasContent(jobOf(call))

/** A user has asked to send. Who only finishes inside another site is asked where the administration wants that. */
export function sendingFactsOf(call: WebCall): SendingFacts {
  const contract = contractOf(call)
  // In a conversation of the app itself the question is always asked. Inside another site it
  // depends on whether the company's list contains the contract's insurer.
  const isAsked = !call.conversation.outside || companyOf(call).sendsToGdv.includes(Number(insurerIdOf(contract)))
  // 'N' appears only where sending is asked for and the insurer cannot be reached; where it is not
  // asked for, the value stays 'J'. A case also needs a result and a contract that is not
  // read-only.
  return {
    insuranceName: contract.parties.insurer?.name,
    cfvuKzVersaG: isAsked && isUnreachable(contract) ? 'N' : 'J',
    showGdvSendDialog: isAsked,
    isGdvCase: hasResult(call) && !readOnlyReason(call, contract),
    isEventList: false,
    claimId: contract.claim?.id,
    networkType: contract.claim?.networkType,
  }
}

export function templatesFor({ parameters, language }: WebCall): ClaimTemplate[] {
  // The parameter may occur several times, once for each source. Without it no template is
  // offered.
  const sources = parameters.getAll('sources')
  return claimTemplates
    .filter(({ source }) => sources.includes(source))
    .map(({ id, names, owner, networkType }) => ({ id, name: textIn(language, names), owner, networkType }))
}

/** Once somebody has filled it in. */
function damageReportOf(call: WebCall, { damageReport }: Contract) {
  // A single text or one ticked box is enough. A contract without a report gives an empty list,
  // which disappears when enclosuresOf flattens its parts.
  const { damageDesc, accidentDesc, selCheckBoxes = [] } = damageReport ?? {}
  if (!damageDesc && !accidentDesc && selCheckBoxes.length === 0) return []
  const product = printProducts.DamageOverviewReportPP
  return {
    value: 'damageReport',
    name: textIn(call.language, product.title),
    isPreset: true,
    // The PDF is written only when the enclosure is really sent; listing it in the dialog costs
    // nothing.
    load: async () => ({
      bytes: await writePdf(await documentOf([product], jobOf(call))),
      type: 'application/pdf',
      filename: `${product.title[writtenIn(call.language)]}.pdf`,
    }),
  }
}

/** All that can go with the calculation: the damage report, the attachments, and the images of the part selection. */
function enclosuresOf(call: WebCall, contract: Contract) {
  const { store } = call
  // An attachment without a total of its own takes the present one and so is preset. An archived
  // calculation of 500 beside a present result of 650 is offered, but not ticked.
  const present = shownResultOf(call)?.costs.gross
  const documents = contract.attachments.map(({ id, description, filename, total = present }) => ({
    value: id,
    name: description,
    // Beside the present calculation, an older one would tell the insurer another total.
    isPreset: total === present,
    load: async () => ({ ...storedContent(store, { id }), filename }),
  }))
  const images = listImages(store, contract.id).map(({ id, desc, options }) => ({
    value: imageFileId(id),
    name: desc,
    isPreset: options.sendToInsurance === 1,
    // The content is asked for as JPEG, so the ending of the name has to follow: 'front.PNG'
    // becomes 'front.jpg', and a name without a picture ending just gets '.jpg' added.
    load: async () => ({
      ...(await contentOf(store, { id: imageFileId(id), type: 'image/jpeg' })),
      filename: `${desc.replace(/\.(jpe?g|png|gif)$/i, '')}.jpg`,
    }),
  }))
  return [damageReportOf(call, contract), documents, images].flat()
}

const option = (value: string, name: string, isSelected = false): string =>
  `<option value="${escape(value)}"${isSelected ? ' selected' : ''}>${escape(name)}</option>`

/**
 * The hidden sending id is made once for each drawing of the dialog. Pressing send twice in one
 * dialog therefore repeats the same id, while a newly opened dialog starts a new sending.
 */
function getSpDialogHtml(call: WebCall): string {
  const say = sayIn(call.language)
  const providers = serviceProviders.map((provider) => option(provider.id, textIn(call.language, provider)))
  const enclosures = enclosuresOf(call, writableContractOf(call)).map((one) =>
    option(one.value, one.name, one.isPreset),
  )
  const result = shownResultOf(call)
  return `<div class="webFields">
    <div>
      <span class="spLabel">${say('Calculation', 'Kalkulation')}</span>
      <output id="spResultNote">${result ? escape(resultNoteOf(call, result)) : ''}</output>
    </div>
    <div class="pnlServiceProviderCbo">
      <label class="spLabel" for="spProvider">${say('Handled by', 'Bearbeitung durch')}</label>
      <select id="spProvider" class="cboServiceProvider" defval="${serviceProviders[0]!.id}">${providers.join('')}</select>
    </div>
    <div class="templatesListContainer">
      <span class="spLabel">${say('Template for the claim', 'Vorlage für den Schadenfall')}</span>
      <div id="templatesList"></div>
    </div>
    <div>
      <label class="spLabel" for="spAttachments">${say('Goes with the calculation', 'Geht mit der Kalkulation mit')}</label>
      <select id="spAttachments" class="multiselect" multiple>${enclosures.join('')}</select>
    </div>
    <div class="serviceProviderCommentContainer">
      <label class="spLabel" for="spComment">${say('Comment', 'Bemerkung')}</label>
      <textarea id="spComment" rows="3" maxlength="${longestComment}"></textarea>
    </div>
    <input type="hidden" id="spSendingId" value="${randomUUID()}">
  </div>`
}

/**
 * Looks up what was sent among what is offered now. A value that matches nothing stays in the
 * enclosures as undefined instead of being dropped, so that obstacleTo can refuse a sending whose
 * attachment has gone.
 */
function choicesIn(call: WebCall, contract: Contract) {
  const { parameters } = call
  const offered = enclosuresOf(call, contract)
  return {
    provider: serviceProviders.find(({ id }) => id === parameters.get('selectedSp')),
    template: claimTemplates.find(({ id }) => String(id) === parameters.get('templateId')),
    enclosures: parameters.getAll('selectedAt[]').map((value) => offered.find((one) => one.value === value)),
    comment: parameters.get('comment') ?? '',
    /** The insurer that the user was asked about. */
    insuranceName: parameters.get('insuranceName'),
  }
}
type Choices = ReturnType<typeof choicesIn>

/**
 * Returns the first obstacle in the user's language, or undefined when the sending may go on.
 * Later steps rely on this: completeCalculationEvent loads the enclosures without asking again
 * whether each was found.
 */
function obstacleTo(call: WebCall, contract: Contract, choices: Choices) {
  const { provider, template, enclosures, comment, insuranceName } = choices
  const say = sayIn(call.language)
  const insurer = contract.parties.insurer?.name ?? ''
  if (!hasResult(call)) return say('There is no calculation to send.', 'Es gibt keine Kalkulation zum Senden.')
  if (isUnreachable(contract))
    return say('This insurer takes no cases this way.', 'Diese Versicherung nimmt auf diesem Weg keine Fälle an.')
  // A missing parameter is null and is not compared; an empty one claims that there was no
  // insurer.
  const isOther = insuranceName !== null && insuranceName !== insurer
  // With an insurer a provider is required. Without one a provider must not be given, and a
  // template is needed unless the contract already has a claim to add to.
  if (isOther || (insurer ? !provider : provider || !(template || contract.claim)))
    return say(
      'The choices do not fit the contract’s insurer. Please open the page again.',
      'Die Auswahl passt nicht zur Versicherung des Vorgangs. Bitte öffnen Sie die Seite erneut.',
    )
  if (enclosures.includes(undefined))
    return say('A chosen attachment was deleted meanwhile.', 'Ein gewählter Anhang wurde inzwischen gelöscht.')
  return comment.length > longestComment ? say('The comment is too long.', 'Die Bemerkung ist zu lang.') : undefined
}

/** A second try with another comment or other choices says something new, and is no repetition. */
function sendingIdOf({ parameters }: WebCall): string {
  // A request without an id gets a random one, so it is never taken for a repetition.
  const dialog = parameters.get('sendingId') || randomUUID()
  // The hash covers the choices as well as the dialog's id: the same dialog with 'Front' and then
  // 'Rear' as comment gives two different ids.
  const chosen = ['selectedSp', 'templateId', 'selectedAt[]', 'comment'].map((name) => parameters.getAll(name))
  return hash('sha256', JSON.stringify([dialog, chosen]))
}

/**
 * Checks first, then writes the documents, then changes the contract and the outbox. A refusal or
 * a document that fails to load thus leaves neither a claim nor a message behind.
 */
async function completeCalculationEvent(call: WebCall): Promise<SendingAnswer> {
  const { language, store, conversation } = call
  const contract = writableContractOf(call)
  const choices = choicesIn(call, contract)
  const errorMessage = obstacleTo(call, contract, choices)
  if (errorMessage) return { errorMessage }
  // The user agreed to a certain result and total. If another one is shown by now, the answer
  // carries the new note, which a second request can send back as agreed.
  const other = otherThanNamed(call, call.parameters.get('resultNote'))
  if (other) return { errorMessage: other.text, resultNote: other.resultNote }

  const { provider, template, enclosures, comment } = choices
  // The calculation is loaded together with the enclosures but keeps the first place, because
  // Promise.all returns its results in the order of the input.
  const [calculation, ...files] = await Promise.all([calculationFile(call), ...enclosures.map((one) => one!.load())])
  const answer = { redirect: true, target: 'outboxPage' }
  const sendingId = sendingIdOf(call)
  // Asked only now: a first try may have ended while the document was written.
  if (contractOf(call).claim?.sendingId === sendingId) return answer
  // Nothing is awaited between the check above and this change, so of two simultaneous tries only
  // the first gets here and the second finds its id already stored.
  const { claim } = changeOpenContract(call, (stored) => {
    // Used only for the first sending. Later ones keep the claim's id and network type and replace
    // just the time and the sending id, so only the latest id is recognised as a repetition.
    const first = { id: `Z-${stored.id}`, networkType: template?.networkType.name ?? 'OPEN' }
    stored.claim = { ...(stored.claim ?? first), sent: new Date().toISOString(), sendingId }
  })
  // The case is to be as new as what was sent.
  recalculateContract(store, contract.id)
  const insurer = contract.parties.insurer?.name
  // Recipients that are missing or empty are dropped by flatMap, and the subject leaves out its
  // empty parts likewise. Without a claim number from the insurer the subject shows the claim's
  // own id, such as 'Z-600008'.
  addToOutbox(store, {
    clientId: conversation.clientId,
    channel: insurer ? 'GDV' : 'zelkora',
    recipients: [insurer, provider?.[writtenIn(language)], template?.owner.name].flatMap((name) => name || []),
    subject: [contract.name, contract.insurance.claimNumber ?? claim!.id, template && textIn(language, template.names)]
      .filter(Boolean)
      .join(' · '),
    body: comment && `<p>${escape(comment).replaceAll('\n', '<br>')}</p>`,
    attachments: [calculation, ...files],
  })
  return answer
}

export const sendingActions: Component = { getSpDialogHtml, completeCalculationEvent }
