/*
 * Runs the wizard from opening to closing: it holds the record, the current page and the dialog,
 * and turns each click into a step. A step reads the page, derives a new record, saves it if an
 * outcome was chosen and loads the next page. All steps pass through #step, which lets one run at
 * a time and locks the dialog meanwhile. The rules for the record are in progressFormula.ts; here
 * they are tied to the page and the server.
 */
import { reportFailure } from '../../global/reportFailure.ts'
import { drawPage } from './pageMarkup.ts'
import {
  findPage,
  firstPageId,
  noProgress,
  recordPage,
  resultPageId,
  startPageId,
  stepBack,
  valuesOf,
} from './progressFormula.ts'
import type { ProgressAndResult, ValueEntry, WizardAction, WizardPage } from './records.ts'
import { resetProgress, saveProgress } from './requests.ts'
import { drawResultPage } from './resultPage.ts'
import { ShownPage } from './shownPage.ts'
import { WizardDialog } from './wizardDialog.ts'

/**
 * These actions belong to the dialog's own Next button, not to an element of the page.
 */
const nextActions = ({ actions = [] }: WizardPage): WizardAction[] => actions.filter(({ id }) => id === 'btnNextPage')

/** One opening of the wizard. */
export class WizardRun {
  readonly #pages: readonly WizardPage[]
  readonly #vin: string | null | undefined
  /**
   * The commands are closures that run only on a click, so they may use fields that are
   * initialised further down.
   */
  readonly #dialog = new WizardDialog({
    saveAndExit: () => this.#step(() => this.#saveAndExit()),
    next: () => this.#step(() => this.#next()),
    back: () => this.#step(() => this.#back()),
    restart: () => this.#step(() => this.#restart()),
  })
  #state: ProgressAndResult
  /** What stood on the pages from which the user went back. It is there again when the way leads to them again. */
  readonly #left = new Map<number, ValueEntry[]>()
  #current: { page: WizardPage; shown: ShownPage } | undefined
  #isStepping = false
  /** Of a contract that may only be viewed nothing is stored, and so a new outcome can't be printed. */
  readonly #isReadOnly = Boolean(zavInstance.data?.isReadOnly)
  #isStored = true

  constructor(pages: readonly WizardPage[], state: ProgressAndResult, vin: string | null | undefined) {
    this.#pages = pages
    this.#state = state
    this.#vin = vin
  }

  /** The template may have lost the page on which the user stopped. */
  start(): void {
    const id = startPageId(this.#state)
    // If the page isn't found, not even by position, the wizard begins with the first page instead
    // of failing.
    this.#step(() => this.#loadPage(findPage(this.#pages, id) ? id : firstPageId))
  }

  /** One step at a time, and none before the chosen files are read. After a failure the page stays as it is. */
  #step(work: () => Promise<void>): void {
    // A click during a running step is dropped, not queued.
    if (this.#isStepping) return
    const setStepping = (isStepping: boolean): void => this.#dialog.setLocked((this.#isStepping = isStepping))
    setStepping(true)
    // Before the first page is loaded there are no files to wait for, and the work starts at once.
    Promise.resolve(this.#current?.shown.filesRead)
      .then(work)
      .catch(reportFailure)
      .finally(() => setStepping(false))
  }

  async #loadPage(id: number): Promise<void> {
    const page = findPage(this.#pages, id)
    if (!page) throw new Error(`The wizard has no page ${id}`)
    // The result page is drawn from the state at this moment, so a step must set the new state
    // before it loads the page.
    const element = await this.#dialog.replacePage(drawPage(page, () => drawResultPage(this.#state, this.#pages)))
    const shown = new ShownPage(element, page.id)
    this.#current = { page, shown }
    this.#dialog.enable({
      btnPrevPage: page.id !== firstPageId,
      btnNextPage: page.type === 'formPage' || nextActions(page).length > 0,
      btnPrintDW: page.id === resultPageId && this.#isStored,
      btnSaveAndExit: !this.#isReadOnly,
      btnRestart: !this.#isReadOnly,
    })
    // An action whose id isn't found in the page, such as that of the footer's Next button, gets
    // no listener here; #next handles it.
    for (const action of page.actions ?? [])
      shown.find(action.id)?.addEventListener('click', (event) => {
        // A link would otherwise also open its address.
        if (event.currentTarget instanceof HTMLAnchorElement) event.preventDefault()
        this.#step(() => this.#execute(action))
      })
    const stored = valuesOf(this.#state, page.id)
    // What is recorded takes precedence. Values kept from going back are used only if the record
    // has none for this page.
    shown.fillPage(stored.length > 0 ? stored : (this.#left.get(page.id) ?? []))
    // Comes last, so the vehicle's number replaces a stored one. On a page without this field it
    // does nothing.
    if (this.#vin) shown.fillPage([{ id: 'finNumber', value: this.#vin }])
  }

  #recorded(action?: WizardAction): ProgressAndResult {
    const { page, shown } = this.#current!
    return recordPage(this.#state, this.#pages, page, (id) => shown.read(id), action)
  }

  async #execute(action: WizardAction): Promise<void> {
    // The new state is adopted only after saving has succeeded. If saving fails, the state, the
    // page and the kept values stay as they were, and the user can try again.
    const state = this.#recorded(action)
    if (this.#isReadOnly) this.#isStored = false
    else if (this.#current!.page.type === 'lastPage') await saveProgress(state)
    this.#state = state
    this.#left.delete(this.#current!.page.id)
    if (action.goToPage) await this.#loadPage(action.goToPage)
  }

  async #next(): Promise<void> {
    const [action, another] = nextActions(this.#current!.page)
    // Runs only if exactly one action belongs to the button; with none or several nothing happens.
    if (action && !another) await this.#execute(action)
  }

  async #back(): Promise<void> {
    const { id } = this.#current!.page
    // The recording serves only to collect the page's present values, typed ones included; the
    // record itself doesn't take them over.
    this.#left.set(id, valuesOf(this.#recorded(), id))
    // If the current page is the last one recorded, its entry goes: from 1, 2 on page 2 the way
    // leads to 1. A page not yet recorded removes nothing: from 1, 2 on page 3 it leads to 2.
    this.#state = stepBack(this.#state, id)
    const last = this.#state.progress.at(-1)
    if (last) await this.#loadPage(last.page)
  }

  async #restart(): Promise<void> {
    // The server comes first; if the reset fails, the local record and the page remain.
    await resetProgress()
    this.#state = noProgress()
    this.#left.clear()
    await this.#loadPage(firstPageId)
  }

  async #saveAndExit(): Promise<void> {
    // Includes the current page without an action, so an answer given to it earlier stays. The
    // dialog closes only once the record has been saved.
    await saveProgress(this.#recorded())
    this.#dialog.close()
  }
}
