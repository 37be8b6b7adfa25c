/** What goes with the case, and to whom. The server writes the fields. */
import { cleanMarkup } from '../../global/cleanMarkup.ts'
import { dialogOf } from '../../global/dialog.ts'
import { format } from '../../global/format.ts'
import { createElement, markup } from '../../global/markup.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { multipleSelect } from '../../global/widgets/multipleSelect.ts'
import { selectMenu } from '../../global/widgets/selectMenu.ts'
import { message } from '../../global/zavInstance.ts'
import { keepTexts } from '../keptInput.ts'
import { templatesList, templatesListOf } from '../widget/templatesList.ts'
import { componentName, page, type SendingMembers } from './page.ts'
import type { SendingAnswer } from './records.ts'

/**
 * Searches inside the dialog alone and gives an empty array while there is none, so callers can
 * loop without checking.
 */
const all = <E extends HTMLElement = HTMLElement>(selector: string): E[] => [
  ...document.querySelectorAll<E>(`#pnlServiceProvider ${selector}`),
]
/**
 * Takes the first match outside any hidden part, so a field that was hidden for this case adds
 * nothing to the request.
 */
const shown = <E extends HTMLElement>(selector: string): E | undefined =>
  all<E>(selector).find((element) => !element.closest('[hidden]'))

const valuesOf = (select: HTMLSelectElement): string[] => [...select.selectedOptions].map(({ value }) => value)

function startAttachmentBox(select: HTMLSelectElement): void {
  multipleSelect(select, { inline: true })
  // An empty list gets no bar, as there would be nothing to add, remove or count.
  if (select.length === 0) return
  const bar = createElement(markup`<div class="multiselectBar">
    <output></output>
    <button type="button" class="webButton" value="all">${message('vehicleRepair.lbl.addAll')}</button>
    <button type="button" class="webButton">${message('vehicleRepair.lbl.removeAll')}</button>
  </div>`)
  const count = (): void => {
    bar.querySelector('output')!.value = format(message('vehicleRepair.lbl.itemsCount'), select.selectedOptions.length)
  }
  for (const button of bar.querySelectorAll('button'))
    button.addEventListener('click', () => {
      // The second button has no value, so its value is '' and every option is deselected. Setting
      // options from script fires no event, hence the change event by hand, which also renews the
      // count.
      for (const option of select.options) option.selected = button.value === 'all'
      select.dispatchEvent(new Event('change'))
    })
  select.addEventListener('change', count)
  select.before(bar)
  count()
}

/**
 * The server names the preselection in 'defval'. For a multiple select '3,7' marks the options 3
 * and 7; for a single one the text is compared whole, commas included.
 */
function startProvider(select: HTMLSelectElement): void {
  const preset = select.getAttribute('defval') ?? ''
  select.removeAttribute('defval')
  const values = select.multiple ? preset.split(',') : [preset]
  for (const option of select.options) option.selected = values.includes(option.value)
  if (!select.multiple) selectMenu(select)
}

function startInsurerFields(hasInsurer: boolean): void {
  for (const part of all(':is(.pnlServiceProviderCbo, .serviceProviderCommentContainer)')) part.hidden = !hasInsurer
  const providers = all<HTMLSelectElement>('.cboServiceProvider')
  if (hasInsurer) {
    providers.forEach(startProvider)
    page().setTextareaMaxLength()
    return
  }
  // Without an insurer the fields are reset as well as hidden, so nothing from the server's markup
  // lingers in them.
  for (const comment of all<HTMLTextAreaElement>('#spComment')) comment.value = ''
  for (const select of providers) select.value = '-1'
}

function startTemplates(withOpen: boolean): void {
  const { claimId, networkType, productVariant } = page()
  for (const container of all('.templatesListContainer')) container.hidden = Boolean(claimId && networkType)
  const [element] = all('#templatesList')
  // The list starts only when neither a claim nor a network type is known. Otherwise chosenClaim
  // falls back on the page's network type if it finds no list.
  if (!element || claimId || networkType) return
  // A variant that begins with 'lorbeck' gets glass templates alone; any other, or a missing one,
  // gets the three calculation sources.
  const isGlass = productVariant?.startsWith('lorbeck')
  const sources = isGlass ? ['glass'] : ['mvl_calculation', 'calculation', 'mvl_fi_calculation']
  templatesList(element, { withOpen, sources })
}

/** Null while a template is to be chosen and none is. */
function chosenClaim(): { templateId?: number; networkType?: string | null } | null {
  // Three outcomes: no visible list gives the page's network type without a template, a list
  // without a selection gives null, and a selected entry gives its id and network type. The entry
  // "OPEN" has no id but is still an object, so it counts as a choice.
  const list = templatesListOf(shown('#templatesList'))
  if (!list) return { networkType: page().networkType }
  const template = list.getSelected()
  return template && { templateId: template.id, networkType: template.networkType?.name }
}

const resultNote = () => all<HTMLOutputElement>('#spResultNote')[0]

/**
 * Reads the fields at the moment of sending. selectedSp is an array for a multiple select, a
 * string for a single one, and undefined when the provider is hidden.
 */
function choices() {
  const provider = shown<HTMLSelectElement>('.pnlServiceProviderCbo .cboServiceProvider')
  return {
    selectedSp: provider?.multiple ? valuesOf(provider) : provider?.value,
    selectedAt: all<HTMLSelectElement>('select.multiselect').flatMap(valuesOf),
    comment: shown<HTMLTextAreaElement>('#spComment')?.value,
    // By this the server knows a second try after an answer that was lost.
    sendingId: all<HTMLInputElement>('#spSendingId')[0]?.value,
    // What the dialog has named is what may go out.
    resultNote: resultNote()?.value,
  }
}

/**
 * Reached only after the case was sent, so an errorMessage is shown next to the success text and
 * the page is left all the same. externalCb goes before the server's target.
 */
function leave({ errorMessage, target }: SendingAnswer): void {
  const success = 'vehicleRepair.lbl.printAndSendGDVSuccess'
  if (errorMessage) page().showExceptions(errorMessage, message(success))
  else page().showInfo(success)
  const { externalCb } = page()
  if (externalCb) externalCb()
  else page().menuClick({ post: false, target })
}

/** Closing the dialog would not call the case back, and a failure would find the comment gone. */
let isSending = false

type Members = Pick<SendingMembers, 'openSpDialog' | 'submitSp' | 'closeSpDialog' | 'setTextareaMaxLength'>

export const serviceProviderDialog: Members = {
  async openSpDialog(name) {
    const html = await page().serverCall<string>('confirmSp', { componentName, action: 'getSpDialogHtml' })
    // The old dialog goes only once the new markup has arrived, and before the new one is created,
    // because the fields are found by ids that may exist just once.
    page().closeSpDialog()
    page().createDlg('pnlServiceProvider', cleanMarkup(html, { withFields: true }), () => ({
      title: message('vehicleRepair.ttl.serviceProvider'),
      width: 540,
      resizable: false,
      dialogClass: 'serviceProviderPage',
      buttons: {
        cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: page().closeSpDialog },
        send: {
          id: 'btnSubmitSp',
          cssClass: 'btn_ok',
          text: message('vehicleRepair.lbl.sendNow'),
          click: page().submitSp,
        },
      },
      mayClose: () => !isSending,
      open(_content, dialog) {
        guardTyped(dialog)
        all<HTMLSelectElement>('select.multiselect').forEach(startAttachmentBox)
        // Null and '' both count as no insurer. The same test decides below whether the templates
        // include the open entry.
        startInsurerFields(Boolean(name))
        keepTexts(dialog, 'sending')
        startTemplates(Boolean(name))
      },
      closed: () => void (page().target = null),
    }))
  },

  /** Comment and choices stay in the dialog until the server has taken them. */
  async submitSp() {
    // Checked before anything is sent; a missing template leaves the dialog as it is.
    const claim = chosenClaim()
    if (!claim) return page().showExceptions(message('vehicleRepair.lbl.missingTemplate'))
    const request = page().serverCall<SendingAnswer>('sendToGdv', {
      componentName,
      action: 'completeCalculationEvent',
      templateId: claim.templateId,
      networkType: claim.networkType,
      claimId: page().claimId,
      // It may have changed since the page was loaded.
      insuranceName: page().insuranceName ?? '',
      ...choices(),
    })
    // While this is set mayClose refuses to close the dialog. It is reset in finally, so a failed
    // request doesn't lock the user in.
    isSending = true
    const answer = await Promise.resolve(request).finally(() => (isSending = false))
    const note = resultNote()
    // The field takes over the calculation that the server now names, so the next try sends this
    // note and the user has seen it.
    if (note && answer.resultNote) note.value = answer.resultNote
    if (!answer.redirect) return page().showExceptions(answer.errorMessage ?? '')
    // Not before: with a network type the next dialog would offer no templates.
    page().networkType = claim.networkType
    // Closing sets page().target to null, which is why leave takes its target from the answer.
    page().closeSpDialog()
    leave(answer)
  },

  closeSpDialog() {
    const content = document.getElementById('pnlServiceProvider')
    // Does nothing when no such dialog exists, so openSpDialog can call it every time.
    if (content) dialogOf(content)?.close()
  },

  setTextareaMaxLength() {
    // Covers every such field in the document. Assigning onkeyup replaces an earlier handler, so
    // repeated calls don't pile up. With a maxlength of 500, a text of 510 characters is cut to
    // its first 500.
    for (const area of document.querySelectorAll<HTMLTextAreaElement>('textarea[maxlength]'))
      area.onkeyup = () => {
        if (area.value.length > area.maxLength) area.value = area.value.slice(0, area.maxLength)
      }
  },
}
