/** The parts basket of both result pages: one order, which is sent, fetched back and taken into the calculation. */
import { shownResult } from '../../calcResult/util/shownResult.ts'
import { dialogOf, type Dialog } from '../../global/dialog.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { openPageDialog } from '../../global/pageDialogs.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { askAction } from '../../global/tools/askAction.ts'
import { findMessage, message } from '../../global/zavInstance.ts'
import { actionModes } from '../orderBridge2/orderFormula.ts'
import { basketContent, createPartnerContent, fillParts } from './content.ts'
import { linkPartsOf } from './linkItems.ts'
import { tickedIn, type DvnCell } from './partColumns.ts'
import type { Basket, BasketPart, StageReply } from './records.ts'

/**
 * The message key of each button. The names also end the buttons' ids and pick the step that a
 * click runs.
 */
const buttons = {
  Cancel: 'vehicleRepair.button.cancel',
  Send: 'vehicleRepair.button.send',
  Fetch: 'vehicleRepair.lbl.button.fetch',
  Delete: 'vehicleRepair.lbl.button.delete',
  Calculate: 'vehicleRepair.lbl.calculation',
}
type Stage = Exclude<keyof typeof buttons, 'Cancel'>

/** In what the two pages differ. */
interface BasketHost {
  /** What the dialog is put into. */
  element: HTMLElement | null
  /** The buttons after Cancel at the opening, by mode. */
  stages: Stage[][]
  /** Sending and fetching tell the server the mode. */
  namesMode: boolean
  /** After sending, Fetch is offered without another opening. */
  goesOnToFetch: boolean
  /** It says so when the ticks are no longer the partner's. */
  warnsOfChange: boolean
  /** A message key. */
  sentText: string
  dvnCell: DvnCell
  /**
   * Awaited after the dialog has closed; a note from the server is shown only when it is done.
   */
  recalculate(): unknown
}

const componentName = 'vehicleRepair.calculationResultPage'
const dialogId = 'orderBridgePartsKorb'
/**
 * Compared with the error as the server sends it, before errorOf turns the key into its text.
 */
const customerService = 'vehicleRepair.message.error.cutomerService'

const pageData = () => zavInstance.data as { partLinkMode?: number }

/**
 * Gives the text for the user, or an empty string if there is no error. A string is tried as a
 * message key and otherwise shown as it is. An object gives its values joined: two values "x" and
 * "y" become "x y", and an empty object counts as no error.
 */
function errorOf({ error }: Pick<StageReply, 'error'>): string {
  if (typeof error === 'string') return findMessage(error) ?? error
  return Object.values(error ?? {}).join(' ')
}

/**
 * One opened basket. The constructor shows either the error or the filled basket. Sending,
 * fetching and calculating each run their request through #run, note the order's mode in the
 * page's record and then offer the next buttons or close. The mode thus outlasts the dialog, while
 * the parts and ticks last only as long as this object.
 */
class BasketDialog {
  readonly #dialog: Dialog
  #linkParts: readonly BasketPart[] = []
  /**
   * The ticked row numbers as one text, such as "0,2", so that two states can be compared as
   * strings.
   */
  #tickedAtFirst = ''

  constructor(
    private readonly host: BasketHost,
    private readonly basket: Basket,
    mode: number,
  ) {
    this.#dialog = openPageDialog(createElement(markup`<div id="${dialogId}" class="webFields orderTables"></div>`), {
      title: message('vehicleRepair.lbl.partsKorb'),
      dialogClass: 'orderBrige-dialog-title orderBrige-dialog-titlebar',
      width: 825,
      resizable: false,
      appendTo: host.element,
    })
    if (basket.error) this.#showOnly(errorOf(basket))
    else this.#fill(mode)
  }

  #find<Found extends HTMLElement = HTMLElement>(selector: string): Found {
    // Searches the whole frame, because the footer buttons lie outside the content. The caller
    // must know that the element is there, as a miss is not checked.
    return this.#dialog.frame.querySelector<Found>(selector)!
  }

  #fill(mode: number): void {
    const { partners = [], partsItems, linkPartsData } = this.basket
    // Has to come first, since the steps below look up the elements it creates.
    setMarkup(this.#dialog.content, basketContent(this.basket))
    this.#showPartner(Boolean(this.basket.accessToken))
    this.#find('#cboPartners').addEventListener('change', () => this.#showPartner(false))
    this.#find('#tblThirdPartner').addEventListener('change', () => this.#showWarning())
    if (partsItems) this.#fillTable('#tblPartsToOrder', partsItems, false)
    // Comes after the partner has been drawn, because an answer takes away the note that the order
    // is out.
    if (linkPartsData) this.#showAnswer(linkPartsData)
    // Without partners only Cancel is left, whatever the mode, and the same goes for a mode that
    // the host lists no buttons for.
    this.#offer(partners.length > 0 ? (this.host.stages[mode] ?? []) : [])
  }

  #fillTable(selector: string, parts: readonly BasketPart[], canChoose: boolean): void {
    const isReadonly = this.basket.isReadonly || this.basket.isReadOnly
    fillParts(this.#find(selector), parts, { canChoose, dvnCell: this.host.dvnCell, isReadonly })
  }

  #showPartner(isOrderOut: boolean): void {
    // An empty list has the selected index -1, which finds no partner, and the content then says
    // so.
    const partner = this.basket.partners?.[this.#find<HTMLSelectElement>('#cboPartners').selectedIndex]
    setMarkup(this.#find('#partnerContent'), createPartnerContent(partner, isOrderOut))
  }

  #showAnswer(parts: readonly BasketPart[]): void {
    this.#linkParts = parts
    this.#showPartner(false)
    this.#find('h4').hidden = false
    this.#fillTable('#tblThirdPartner', parts, true)
    // Read back from the drawn boxes, so it must follow the filling of the table. Later states are
    // read the same way.
    this.#tickedAtFirst = this.#ticked().join()
    this.#showWarning()
  }

  #ticked(): number[] {
    return tickedIn(this.#find('#tblThirdPartner'))
  }

  #showWarning(): void {
    // Undoing a change hides the warning again: "0,1" becomes "1" and shows it, and back at "0,1"
    // it goes.
    this.#find('#orderBridgeWarning').hidden = !this.host.warnsOfChange || this.#ticked().join() === this.#tickedAtFirst
  }

  #showOnly(text: string): void {
    setMarkup(this.#dialog.content, markup`<p>${text}</p>`)
    this.#offer([], 'vehicleRepair.lbl.button.ok')
  }

  /**
   * Replaces the whole row of buttons, which is how the dialog moves from one step to the next.
   * Cancel stays in each row, and only its label varies.
   */
  #offer(stages: readonly Stage[], cancelKey = buttons.Cancel): void {
    const steps = {
      Cancel: () => this.#dialog.close(),
      Send: () => this.#send(),
      Fetch: () => this.#fetch(),
      Delete: () => this.#untickAll(),
      Calculate: () => this.#calculate(),
    }
    const elements = (['Cancel', ...stages] as const).map((name) => {
      const look = name !== 'Cancel' && name !== 'Delete' && 'btn_ok'
      const button = createElement(
        markup`<button type="button" id="orderBrigeBtn${name}" class="btnFooter32 ${look}">${message(name === 'Cancel' ? cancelKey : buttons[name])}</button>`,
      )
      // A click by keyboard or script has a detail of 0 and a first tap has 1, so both pass.
      button.addEventListener('click', ({ detail }) => {
        // The second half of a double tap would find the button of the next step in the same place.
        if (detail < 2) Promise.resolve(steps[name]()).catch(reportFailure)
      })
      return button
    })
    this.#find('.ui-dialog-buttonset').replaceChildren(...elements)
  }

  #showProgress(text: string, state: 'running' | 'done' | 'failed'): void {
    // It was closed while the request ran.
    if (!this.#dialog.isOpen)
      return state === 'failed' ? zavInstance.showExceptions(text) : zavInstance.showInfo(text, true)
    const look = { running: '', done: 'ui-progressbar-overlay-sucess', failed: 'isFailed' }[state]
    const bar = markup`<div id="progressbar" class="${look}" role="status"><div class="progress-label">${text}</div>${
      state === 'running' && markup`<progress></progress>`
    }</div>`
    // The old bar goes first, so there is one at most and #run can find it by its id.
    this.#dialog.content.querySelector('#progressbar')?.remove()
    this.#dialog.content.append(createElement(bar))
  }

  #showFailure(reply: StageReply): void {
    this.#showProgress(errorOf(reply) || message('vehicleRepair.lbl.partsKorb.unconfirmed'), 'failed')
  }

  /** No button takes a click meanwhile, but Cancel. */
  async #run(textKey: string, fields: RequestData): Promise<StageReply | null> {
    const locked = this.#dialog.frame.querySelectorAll<HTMLButtonElement>('footer button:not(#orderBrigeBtnCancel)')
    for (const button of locked) button.disabled = true
    this.#showProgress(message(textKey), 'running')
    try {
      return await askAction({ componentName, action: 'handleOrderBridgeAction', ...fields }, 'POST')
    } finally {
      // Done after a failed request too, so that the step can be tried again. The error itself
      // travels on to the catch of the click.
      for (const button of locked) button.disabled = false
      this.#find('#progressbar').remove()
    }
  }

  #modeField(mode: number): RequestData {
    return this.host.namesMode ? { mode } : {}
  }

  async #send(): Promise<void> {
    const choice = this.#find<HTMLSelectElement>('#cboPartners')
    // Noted before the request, because the list can still be changed while it runs. The partner
    // that was really sent is put back afterwards.
    const partner = choice.value
    const reply = await this.#run('vehicleRepair.lbl.partsKorb.sending', {
      ...this.#modeField(actionModes.send),
      partner,
      ...shownResult(),
    })
    if (!reply) return
    // A reply can carry an error and a token together. The failure is shown then, but the order
    // counts as out and the dialog moves on. Without a token nothing has changed, and Send can be
    // used again.
    if (errorOf(reply) || !reply.accessToken) this.#showFailure(reply)
    else this.#showProgress(message(this.host.sentText), 'done')
    if (!reply.accessToken) return
    pageData().partLinkMode = reply.mode
    // Setting the value from code fires no change event, so the partner is drawn by an explicit
    // call next.
    Object.assign(choice, { value: partner, disabled: true })
    this.#showPartner(true)
    if (this.host.goesOnToFetch) return this.#offer(['Fetch'])
    // Where fetching needs another opening, Send stays visible but disabled, and Cancel reads as
    // closing.
    this.#offer(['Send'], 'vehicleRepair.lbl.button.close')
    this.#find<HTMLButtonElement>('#orderBrigeBtnSend').disabled = true
  }

  async #fetch(): Promise<void> {
    const reply = await this.#run('vehicleRepair.lbl.partsKorb.fetching', this.#modeField(actionModes.takeBack))
    if (!reply) return
    // Taken over before the error is looked at, since a refusal can bring a mode as well. A reply
    // without one leaves the old mode standing.
    pageData().partLinkMode = reply.mode ?? pageData().partLinkMode
    const parts = reply.completedOrder?.partsItems
    // Missing parts count as a failure even without an error text. The Fetch button stays for
    // another try.
    if (errorOf(reply) || !parts) return this.#showFailure(reply)
    this.#showProgress(message('vehicleRepair.lbl.partsKorb.fetched'), 'done')
    this.#showAnswer(parts.map((part) => ({ ...part, workPosition: undefined })))
    this.#offer(['Calculate'])
  }

  /** The order itself ends with the calculation, also when that takes none of its prices. */
  #untickAll(): void {
    // Boxes changed from code fire no change event, so the warning is updated by hand below.
    for (const box of this.#find('#tblThirdPartner').querySelectorAll('input')) box.checked = false
    this.#showWarning()
  }

  async #calculate(): Promise<void> {
    // The ticks are row numbers in #linkParts, so that list and the drawn table must come from the
    // same answer.
    const fields = { mode: pageData().partLinkMode, linkParts: linkPartsOf(this.#linkParts, this.#ticked()) }
    const reply = await this.#run('vehicleRepair.lbl.partsKorb.calculating', fields)
    if (!reply) return
    // In a closed dialog nobody would see this text, so the reply then goes on to the check below.
    if (reply.error === customerService && this.#dialog.isOpen) return this.#showOnly(errorOf(reply))
    if (!reply.canCalculate) return this.#showFailure(reply)
    // The next opening begins a new order.
    pageData().partLinkMode = actionModes.send
    this.#dialog.close()
    await this.host.recalculate()
    if (reply.note) zavInstance.showInfo(reply.note, true)
  }
}

/** `mode` counts while the page knows of no order that is on its way. */
export async function showBasket(host: BasketHost, mode: number): Promise<void> {
  // A stored 0 counts as no mode: with 0 stored and 2 given, 2 is taken, while a stored 1 stays
  // whatever is given.
  const own = (pageData().partLinkMode ||= mode)
  const basket = await askAction<Basket>({ componentName, action: 'showOrderBridge', mode: own, ...shownResult() })
  // Looked up only once the answer is there, so a basket opened in the meantime is closed as well.
  // Two of them would share one id.
  const earlier = document.getElementById(dialogId)
  if (earlier) dialogOf(earlier)?.close()
  if (!basket) return
  // The page has missed a step if its answer was lost, or if it was taken in another window.
  pageData().partLinkMode = basket.mode ?? own
  void new BasketDialog(host, basket, basket.mode ?? own)
}
