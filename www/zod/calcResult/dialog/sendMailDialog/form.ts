/** The form of a mail about a calculation, for both result pages. */
import { cleanMarkup } from '../../../global/cleanMarkup.ts'
import { attribute, markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import type { MailStart } from './records.ts'

/** Where the forms of the two pages differ. */
export const mailLooks = {
  newer: {
    table: 'calcResultSendMailTable',
    caption: 'calcResultSendMailCaption',
    label: 'calcResultLabel',
    box: 'mailBodyBorder',
    hasCopies: true,
  },
  older: {
    table: 'dataTable',
    caption: 'captionTable',
    label: 'detailPersonSpan',
    box: 'dataTable mailBodyBorder',
    hasCopies: false,
  },
}
/**
 * Taken from the newer look alone. Without "as const" its values widen to string and boolean, so
 * the older look fits the same type.
 */
export type MailLook = (typeof mailLooks)['newer']

/**
 * The id serves as the name too: labels and the address check find a field by its id, while the
 * validation rules and the sent data go by its name. A field without a name would not be sent.
 */
const inputOf = (id: string, value?: string | null, more?: Markup): Markup =>
  markup`<input type="text" id="${id}" name="${id}" value="${value}"${more}>`

/**
 * The limit of 50 holds for what is typed; a longer preset value is not cut by it.
 */
const textInput = (id: string, value?: string | null, more?: Markup): Markup =>
  inputOf(id, value, markup` maxlength="50"${more}`)

/** Of any length, as the subject: the beginning of an address may be that of somebody else. */
const addressInput = (id: string, value?: string | null, more?: Markup): Markup =>
  inputOf(id, value, markup` inputmode="email" autocapitalize="off" spellcheck="false"${more}`)

/**
 * Only a sign for the eye. What is really required stands in the rules of initValidation, so a
 * star and its rule have to be changed together.
 */
const required = (id?: string): Markup => markup` <span${attribute('id', id)} class="required">*</span>`
const row = (head: MarkupValue, content: MarkupValue): Markup => markup`<tr><th>${head}</th><td>${content}</td></tr>`
/**
 * Spans both columns that a plain row fills with its head and its content.
 */
const wideRow = (content: MarkupValue): Markup => markup`<tr><td colspan="2">${content}</td></tr>`
const line = wideRow(markup`<hr>`)
/**
 * The id must be that of the field, so that a click on the label reaches it. The ending is for
 * text after the translated words, such as the colon after the support's recipient.
 */
const label = (id: string, key: string, className?: string, ending = ''): Markup =>
  markup`<label for="${id}"${attribute('class', className)}>${message(key)}${ending}</label>`

/**
 * The label encloses its box and so needs no "for". No value is set, because the sender reads
 * whether the box is ticked and sends true or false.
 */
const checkbox = (id: string, key: string, isTicked = false): Markup =>
  markup`<label class="mailChoice"><input type="checkbox" id="${id}" name="${id}"${isTicked && markup` checked`}>${message(key)}</label>`

/**
 * Both forms use this one field, once each: openForm takes the first textarea it finds, puts the
 * editor on it and copies the editor's text back before sending. The key changes only the spoken
 * name.
 */
const textArea = (key: string): Markup =>
  markup`<textarea id="txtMessage" name="txtMessage" rows="4" cols="72" aria-label="${message(key)}"></textarea>`

/**
 * The recipient starts empty and the user has to fill it. The subject is preset with the dossier
 * name in a Swiss process only.
 */
function plainRows(start: MailStart, look: MailLook): Markup[] {
  const { isSwitzerlandProcess, dossierName, messageIntro = '', resultNote } = start
  const area = textArea('vehicleRepair.lbl.message')
  // The opening comes as markup and goes into the page as such, hence the cleaning. It stands
  // outside the textarea, so it is shown above the message but is not among the fields read for
  // sending.
  const withIntro = markup`<div class="${look.box}"><div id="txtMailIntroMessage" class="mailIntroMessage">${cleanMarkup(messageIntro)}</div>${area}</div>`
  // An empty array adds no row. With a result note in a Swiss process there are 7 rows, with
  // neither there are 4. The output element exists only if the start had a note, and followResult
  // can renew the note only where that element is.
  return [
    ...(resultNote
      ? [
          row(
            message('vehicleRepair.lbl.calculationResultPage'),
            markup`<output name="resultNote">${resultNote}</output>`,
          ),
          line,
        ]
      : []),
    row(
      [label('txtEmail', 'vehicleRepair.lbl.email.receiver'), markup`<span id="email_label"></span>`],
      addressInput('txtEmail', '', markup` title="${message('vehicleRepair.lbl.email')}"`),
    ),
    line,
    row(
      [label('txtSubject', 'vehicleRepair.lbl.subject'), markup`<span id="subject_label"></span>`],
      inputOf('txtSubject', isSwitzerlandProcess ? dossierName : ''),
    ),
    ...(isSwitzerlandProcess ? [line] : []),
    wideRow([label('txtMessage', 'vehicleRepair.lbl.message'), isSwitzerlandProcess ? withIntro : area]),
  ]
}

/**
 * The user sees the support's name in a read-only field, while the real address travels in the
 * hidden txtEmail. The check before sending reads that same id, so it works for both kinds of
 * mail.
 */
function supportRows(start: MailStart, address: string, look: MailLook): Markup[] {
  const support = message('vehicleRepair.lbl.emailNameSupport')
  const caption = (key: string, mark?: Markup): Markup =>
    markup`<p class="${look.caption}">&#10148;&nbsp;${message(key)}${mark}</p>`
  // Adds the star to each personal detail, so an optional field must not be built with it.
  const detail = (id: string, key: string, input: Markup): Markup =>
    row([label(id, key, look.label), required()], input)
  // Optional, and therefore a plain row without a star. Where the look leaves it out, the address
  // check finds no such field, reads an empty text and has no copies to test.
  const copies = row(
    label('fromCCAddress', 'vehicleRepair.tag.email.cc', look.label),
    addressInput('fromCCAddress', start.userCC),
  )
  return [
    row(label('txtSupportEmail', 'vehicleRepair.lbl.email.receiver', look.caption, colon()), [
      textInput('txtSupportEmail', support, markup` readonly title="${support}"`),
      markup`<input type="hidden" id="txtEmail" name="txtEmail" value="${address}" title="${message('vehicleRepair.lbl.email')}">`,
    ]),
    wideRow(markup`<p class="${look.caption} mailIntro">${message('vehicleRepair.lbl.sendMailDlg.intro')}</p>`),
    line,
    wideRow([
      caption('vehicleRepair.lbl.sendMailDlg.problemType'),
      checkbox('calculation', 'vehicleRepair.tag.email.calculation'),
      checkbox('maintenance', 'vehicleRepair.tag.email.maintenance'),
      checkbox('paint', 'vehicleRepair.tag.email.paintwork'),
    ]),
    wideRow([
      caption('vehicleRepair.lbl.message.support', required('message_label')),
      textArea('vehicleRepair.lbl.message.support'),
    ]),
    wideRow(caption('vehicleRepair.lbl.sendMailDlg.personalDetails')),
    detail('fromName', 'vehicleRepair.tag.email.name', textInput('fromName', start.userName)),
    detail(
      'fromPhone',
      'vehicleRepair.tag.email.phone',
      textInput('fromPhone', start.userPhone, markup` inputmode="tel"`),
    ),
    detail('fromAddress', 'vehicleRepair.tag.email.email', addressInput('fromAddress', start.userMail)),
    ...(look.hasCopies ? [copies] : []),
    wideRow([
      caption('vehicleRepair.lbl.sendMailDlg.responseRequired'),
      checkbox('responseRequired', 'vehicleRepair.tag.email.reply', true),
    ]),
  ]
}

/** With an address it is a request to the support. */
export const renderDlgSendEmailFiles = (
  start: MailStart,
  supportAddress: string | null | undefined,
  look = mailLooks.newer,
): Markup =>
  markup`<form id="frmSendFilesByEmail" name="frmSendFilesByEmail" class="webFields">
    <div id="scrollableContentHeightStatic" class="scrollableContent">
      <table class="${look.table}" role="presentation">${supportAddress ? supportRows(start, supportAddress, look) : plainRows(start, look)}</table>
      <input type="hidden" id="az" name="az" value="${start.az}" maxlength="17">
      ${start.sendingId && markup`<input type="hidden" name="sendingId" value="${start.sendingId}">`}
    </div>
  </form>`
