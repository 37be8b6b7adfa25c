/** Takes the rates of repairer, body shop and painter from the repairer database. Nothing reaches the page before "Save". */
import type { Dialog } from '../global/dialog.ts'
import { format } from '../global/format.ts'
import { createElement, markup } from '../global/markup.ts'
import { openPageDialog } from '../global/pageDialogs.ts'
import { message } from '../global/zavInstance.ts'
import { postToPage } from './costrates/base/page/setActions.ts'
import type { CostRateFactors } from './costrates/base/records.ts'
import { blockedPositionsOf } from './costrates/base/values.ts'
import { page } from './mvlActivityRelatedData/types.ts'
import { createMainView, type MainView } from './repDb/mainView.ts'
import { text } from './repDb/ratesTable.ts'
import './repDb/repDb.css'
import { garagesThatCount, withTaken, type RepDbData, type RepDbReply } from './repDb/repDbFormula.ts'
import { openSearchView, type SearchView } from './repDb/searchView.ts'

/**
 * The factors go to the server with each request; repDbData is the record to start from and may be
 * absent.
 */
interface RepDbOptions {
  contextLnr?: number
  factors: CostRateFactors
  repDbData?: RepDbData | null
}

/** Milliseconds for the notice of whose rates were taken. */
const readingTime = 6000

/**
 * Shared by all instances. It covers the time in which the first request runs and no dialog is in
 * the document yet, so a second click cannot open another one.
 */
let isOpening = false

/**
 * Holds one dialog with two views, of which one is hidden at a time. The dialog and the main view
 * exist only once open has got its answer, and the methods that switch views or take a choice rely
 * on that.
 */
class RepDb {
  readonly #options: RepDbOptions
  readonly #searchContainer = createElement(markup`<div id="repDbSearchContainer" hidden></div>`)
  #record: RepDbData | null | undefined
  #dialog?: Dialog
  #main?: MainView
  #search?: SearchView

  constructor(options: RepDbOptions) {
    this.#options = options
    this.#record = options.repDbData
  }

  /**
   * Sends the record as it stands at the time of the call. The main view changes that same object,
   * so the choices made on the cards go along when saving.
   */
  #ask<Reply>(action: string): Promise<Reply> {
    const { contextLnr, factors } = this.#options
    const repDbData = this.#record ? JSON.stringify(this.#record) : ''
    return postToPage<Reply>(action, { contextLnr, factors: JSON.stringify(factors), repDbData })
  }

  #button(id: string): HTMLButtonElement {
    return this.#dialog!.frame.querySelector(`#${id}`)!
  }

  async open(): Promise<void> {
    if (isOpening || document.getElementById('repDbDialog')) return
    isOpening = true
    // The flag is also cleared when the request fails; otherwise the dialog could not be opened
    // again until the page is reloaded.
    const reply = await this.#ask<RepDbReply>('getRepDbData').finally(() => (isOpening = false))
    // From here on the server's record replaces the one from the options. It is the object that
    // createMainView works on, so it must not be exchanged for a copy.
    this.#record = reply.repDbData
    this.#main = createMainView(reply, () => this._openSearchDialog())
    // One blocked position in one set of factors is enough for the hint; empty sets are skipped.
    const hasLocks = Object.values(this.#options.factors).some(
      (factor) => factor && Object.keys(blockedPositionsOf(factor)).length > 0,
    )
    const content = createElement(
      markup`<div id="repDbDialog">${hasLocks && markup`<p class="repDbHint">${text('locksHold')}</p>`}</div>`,
    )
    content.append(this.#main.element, this.#searchContainer)
    this.#dialog = openPageDialog(content, {
      title: message('vehicleRepair.lbl.repDb'),
      width: 1075,
      resizable: false,
      buttons: {
        Cancel: { id: 'btnCancelRepDb', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
        Save: {
          id: 'btnSaveRepDb',
          cssClass: 'btn_ok',
          text: text('save'),
          // Closing waits for save. If a request fails, close is not called here and the choices
          // remain on the cards.
          click: (dialog) => this.save().then(() => dialog.close()),
        },
        Back: { id: 'btnCancelSearchSelection', text: text('back'), click: () => this.#leaveSearch() },
        Take: {
          id: 'btnSaveSearchSelection',
          cssClass: 'btn_ok',
          text: text('take'),
          click: () => this.saveSearchSelecion(),
        },
      },
      // The dialog can go while a search is still open, and its grid has to be taken down then
      // too.
      closed: () => this.#search?.destroy(),
    })
    // Has to follow openPageDialog, because the four buttons are looked up in the frame of the
    // dialog.
    this.toggleSearchButtons(false)
  }

  toggleSearchButtons(isSearchMode: boolean): void {
    for (const id of ['btnCancelRepDb', 'btnSaveRepDb']) this.#button(id).hidden = isSearchMode
    for (const id of ['btnCancelSearchSelection', 'btnSaveSearchSelection']) this.#button(id).hidden = !isSearchMode
    this.#main!.element.hidden = isSearchMode
    this.#searchContainer.hidden = !isSearchMode
  }

  _openSearchDialog(): void {
    this.toggleSearchButtons(true)
    // Calling this again keeps a search that is already open. The view reports "no choice" while
    // it is being built, which disables the button for taking over, so that button must exist by
    // now.
    this.#search ??= openSearchView(this.#searchContainer, {
      choiceChanged: (hasChoice) => (this.#button('btnSaveSearchSelection').disabled = !hasChoice),
      firstSearchFailed: () => this.#leaveSearch(),
    })
  }

  #leaveSearch(): void {
    this.#search?.destroy()
    // Without this, the next opening would keep the destroyed view instead of building a new one.
    this.#search = undefined
    this.toggleSearchButtons(false)
  }

  saveSearchSelecion(): void {
    // The choice is read before #leaveSearch, which discards the view that knows it.
    const choice = this.#search?.choice()
    if (choice) this.#main!.take(choice.garage, choice.rates)
    this.#leaveSearch()
  }

  /** Resolves once the page shows the new rates. They are stored with the page. */
  async save(): Promise<void> {
    // What stands there without the shop that goes depends on the one that has been chosen.
    const rules = await this.#ask<RepDbReply>('getRepDbData')
    const costRateFactors = await this.#ask<CostRateFactors>('saveRepDbData')
    // Records which rates were taken and what stood there before, so that a later choice can give
    // those back.
    page().data.repDbDataJSON = JSON.stringify(this.#record && withTaken(this.#record, rules))
    await page().refreshChapters({ costRateFactors })
    page().doGarageRuleChangeReady()
    // Names the garage that gives the rates and, if there is one, the painter: "A, B". A body shop
    // beside a repairer with rates is left out, and without names there is no notice.
    const garages = this.#record ? garagesThatCount(this.#record, rules) : []
    const names = garages.map(({ companyName }) => companyName).join(', ')
    if (names) page().showInfo(format(text('taken'), names), false, readingTime)
  }
}

export const repDb = (options: RepDbOptions): RepDb => new RepDb(options)

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.repDb': typeof repDb
  }
}
