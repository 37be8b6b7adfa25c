import './statusPanel.css'
import { action, defineActions } from './actions.ts'
import { setChapterOpen } from './chapters.ts'
import { floatingHost } from './floating.ts'
import { createElement, formattedText, markup, setMarkup, type Markup } from './markup.ts'
import { findMessage, message } from './zavInstance.ts'

/** Plain text, or markup of the program's own. */
type Notice = string | Markup
interface FieldError {
  message: string
  element?: Element
}

/** The strip at the bottom of a web page that shows failures, input errors and short notices. Each display replaces the last. */
export interface StatusPanel {
  makeValidationInfoPanel(title?: Notice | null): void
  showAnimateValidationPanel(): void
  hideAnimateValidationPanel(): void
  hideValidationPanel(): void
  formatErrorMessage(error: Notice | readonly Notice[]): void
  formatErrorMessages(errorMap: unknown, errorList: readonly (FieldError | string)[]): void
  /** Without errors it closes the panel. */
  showValidationErrors(errorMap: unknown, errorList: readonly (FieldError | string)[]): void
  showSavePostInfo(key?: string): void
  showInfo(headerTitleKey: string, dontHide?: boolean, timeDelay?: number): void
  showExceptions(error: Notice | readonly Notice[] | null | undefined, title?: Notice): void
  showAdaptedExceptions(errors: readonly Notice[] | Record<string, Notice> | null | undefined, title?: Notice): void
}

type Look = 'btn_sb_cancel' | 'btn_sb_ok'

const slide = 600
let closing: ReturnType<typeof setTimeout> | undefined

const element = (id: string): HTMLElement | null => document.getElementById(id)

function build(): HTMLElement {
  const panel = createElement(markup`
    <section id="summaryValidation" class="quentaStyles" role="status" hidden>
      <header>
        <span id="svTitleLabel" class="captionTable"></span>
        <button type="button" id="svCloseBtn" class="btnIcon24 btn_sb_cancel" aria-label="${message('common.btn.close')}"></button>
      </header>
      <div class="statusMessages"><ul id="sumValidMessageBox"></ul></div>
      <ul id="statusWaysOut"></ul>
    </section>`)
  panel.querySelector('#svCloseBtn')!.addEventListener('click', () => zavInstance.hideValidationPanel())
  const footer = element('footer')
  if (footer) (footerSize ??= new ResizeObserver(standOnFooter)).observe(footer)
  return panel
}

/** The footer grows when the page fills it, and when a device is turned. One observer serves each panel that takes the place of a lost one. */
let footerSize: ResizeObserver | undefined

function standOnFooter(): void {
  const panel = element('summaryValidation')
  const isOnPage = panel?.parentElement === document.body
  if (panel) panel.style.bottom = `${(isOnPage && element('footer')?.offsetHeight) || 0}px`
}

/** A modal dialog lets nothing outside it be read or closed. What the panel says outlives the dialog, but for its input errors. */
function place(panel: HTMLElement): void {
  const host = floatingHost()
  if (panel.parentElement === host) return
  host.insertBefore(panel, host.querySelector(':scope > .ui-dialog-buttonpane'))
  standOnFooter()
  const leave = (): void => {
    const isReplaced = (element('summaryValidation') ?? panel) !== panel
    if (!isReplaced && !panel.classList.contains('inputErrors')) place(panel)
  }
  if (host instanceof HTMLDialogElement) host.addEventListener('close', leave, { once: true })
}

/** For a dialog that is not modal: at the bottom of the page the panel would cover its fields and buttons. */
export function bringNoticeInto(dialogContent: HTMLElement): void {
  const panel = element('summaryValidation')
  if (panel) dialogContent.after(panel)
}

function show(title: Notice, look: Look, closeAfter?: number): void {
  // A menu step that waits for the page to be saved must not be taken up later, with the page unsaved.
  if (look === 'btn_sb_cancel') zavInstance.menuCallback = null
  zavInstance.makeValidationInfoPanel(title)
  element('svCloseBtn')!.classList.remove('btn_sb_cancel', 'btn_sb_ok')
  element('svCloseBtn')!.classList.add(look)
  zavInstance.showAnimateValidationPanel()
  if (closeAfter) closing = setTimeout(() => zavInstance.hideAnimateValidationPanel(), closeAfter)
}

const textOf = (key: string): Markup => formattedText(message(key))
const textOrKey = (key: string): Notice => (findMessage(key) === null ? key : textOf(key))
const exceptionTitle = (title: Notice | undefined): Notice => title || textOf('common.lbl.statusBarHeaderException')

/** The field may be far up the page, in a chapter that is folded away, or have a button in its place. */
function goToField(id: string): void {
  const field = element(id)
  setChapterOpen(field)
  const shown = element(`${id}-button`) ?? field
  shown?.scrollIntoView({ block: 'center' })
  shown?.focus({ preventScroll: true })
}

defineActions({ 'statusPanel.goToField': ([id]) => goToField(String(id)) })

function entryOf(error: FieldError | string): Notice {
  if (typeof error === 'string') return error
  const { message: text, element: field } = error
  if (!field?.id) return text
  return markup`<button type="button" class="wayToField"${action('statusPanel.goToField', field.id)}>${text}</button>`
}

function clearEntries(): void {
  for (const id of ['sumValidMessageBox', 'statusWaysOut']) element(id)?.replaceChildren()
}

let displays = 0

/** Gives what takes the present notice away later, unless another has taken its place by then. */
export function noticeRemover(): () => void {
  const own = displays
  return () => {
    if (own > 0 && own === displays) zavInstance.hideValidationPanel()
  }
}

/** For what the user may ask for again: each request takes away the failure notice of the one before. */
export function repeatable<Parameters extends unknown[], Reply>(
  request: (...parameters: Parameters) => PromiseLike<Reply>,
): (...parameters: Parameters) => Promise<Reply> {
  let removeFailure = (): void => {}
  return async (...parameters) => {
    removeFailure()
    try {
      return await request(...parameters)
    } catch (error) {
      removeFailure = noticeRemover()
      throw error
    }
  }
}

export const statusPanel: StatusPanel = {
  makeValidationInfoPanel(title) {
    displays += 1
    // What was to close the notice before must not close this one.
    clearTimeout(closing)
    const panel = element('summaryValidation') ?? build()
    panel.classList.remove('closing', 'inputErrors')
    place(panel)
    clearEntries()
    setMarkup(element('svTitleLabel')!, markup`${title}`)
  },

  showAnimateValidationPanel() {
    const panel = element('summaryValidation')
    if (panel) panel.hidden = false
  },

  hideAnimateValidationPanel() {
    const panel = element('summaryValidation')
    if (!panel || panel.hidden) return
    panel.classList.add('closing')
    closing = setTimeout(() => zavInstance.hideValidationPanel(), slide)
  },

  hideValidationPanel() {
    const panel = element('summaryValidation')
    if (!panel || panel.hidden) return
    clearTimeout(closing)
    panel.hidden = true
    clearEntries()
  },

  formatErrorMessage(error) {
    for (const notice of [error].flat() as Notice[]) {
      const entry = createElement(markup`<li>${notice}</li>`)
      // A button must not be lost below a long list that is scrolled.
      const isWayOut = entry.querySelector(':scope > .webButton') !== null
      element(isWayOut ? 'statusWaysOut' : 'sumValidMessageBox')?.append(entry)
    }
  },

  formatErrorMessages(_errorMap, errorList) {
    zavInstance.formatErrorMessage(errorList.map(entryOf))
  },

  showValidationErrors(errorMap, errorList) {
    if (errorList.length === 0) return zavInstance.hideValidationPanel()
    show(textOf('common.lbl.statusBarHeaderValidationError'), 'btn_sb_cancel')
    element('summaryValidation')!.classList.add('inputErrors')
    zavInstance.formatErrorMessages(errorMap, errorList)
    for (const error of errorList) if (typeof error !== 'string') setChapterOpen(error.element)
  },

  showSavePostInfo(key = 'common.lbl.statusBarHeaderPostSave') {
    show(textOrKey(key), 'btn_sb_ok', 1500)
  },

  showInfo(headerTitleKey, dontHide, timeDelay) {
    show(textOrKey(headerTitleKey), 'btn_sb_ok', dontHide ? undefined : timeDelay || 3000)
  },

  showExceptions(error, title) {
    if (error === null || error === undefined) return
    show(exceptionTitle(title), 'btn_sb_cancel')
    zavInstance.formatErrorMessage(error)
  },

  showAdaptedExceptions(errors, title) {
    if (errors === null || errors === undefined) return
    show(exceptionTitle(title), 'btn_sb_cancel')
    for (const error of Object.values(errors)) zavInstance.formatErrorMessage(error)
  },
}
