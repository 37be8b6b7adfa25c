import { Dialog, type DialogSize } from './dialog.ts'
import { createElement, formattedText, Markup, markup, setMarkup } from './markup.ts'
import './pageDialogs.css'
import { reportFailure } from './reportFailure.ts'
import { findMessage, message } from './zavInstance.ts'

export interface PageDialogButton {
  id?: string
  /** "btn_ok", "btn_cancel", "btnPrint" and the like say what kind of button it is. */
  cssClass?: string
  /** The tooltip, and the caption unless the button has a `text`. */
  title?: string
  text?: string
  css?: Record<string, string>
  disabled?: boolean
  /** While its promise is open the button takes no second click; a failure is reported. */
  click?(dialog: Dialog): unknown
}

export interface PageDialogOptions {
  title?: string
  /** On unless switched off, as are `closeOnEscape`, `resizable` and `draggable`. */
  modal?: boolean
  closeOnEscape?: boolean
  resizable?: boolean
  draggable?: boolean
  width?: DialogSize
  height?: DialogSize
  minWidth?: number
  minHeight?: number
  /** Classes of the frame; "filterDlg" unless given. */
  dialogClass?: string
  /** In the middle of the window unless given; an element has the dialog below it. */
  position?: 'center' | 'top' | 'rightTop' | Element
  /** When not given, the full-screen element or the page. */
  appendTo?: HTMLElement | null
  /** By name, in the order in which they are shown. */
  buttons?: Record<string, PageDialogButton>
  /** Makes no difference: all buttons are drawn alike. */
  withWorkaround?: boolean
  /** The dialog is in the page; `open` follows. */
  create?(content: HTMLElement, dialog: Dialog): void
  open?(content: HTMLElement, dialog: Dialog): void
  resize?(): void
  /** Asked when the user closes the dialog by its title bar or by Escape. */
  mayClose?(): boolean
  /** Hears of the closing, in whichever way it came. */
  closed?(content: HTMLElement): void
  /** Takes the place of the removal: the content stays in the page, hidden, until this removes it. */
  close?(content: HTMLElement): void
}

export interface PageDialogs {
  /** Opens a dialog; none for empty content. A plain text is shown as text: markup from the server needs `cleanMarkup`. */
  createDlg(
    id: string | null | undefined,
    html: Markup | HTMLElement | string | null | undefined,
    getOptions?: (content: HTMLElement) => PageDialogOptions,
  ): Dialog | undefined
  /** A message by its keys; nothing when the table has no text for it. */
  showMsgBox(titleId: string, messageId: string): void
}

const captions: Record<string, string> = {
  btn_ok: 'common.btn.ok',
  btn_yes: 'common.btn.ok',
  btn_cancel: 'common.btn.abort',
  btnSaveUpload: 'common.btn.save',
  btnPrint: 'common.btn.print',
}

function captionOf(name: string, { text, title, cssClass = '' }: PageDialogButton): string {
  const kind = cssClass.split(' ').find((one) => Object.hasOwn(captions, one))
  return text || title || (kind ? message(captions[kind]!) : name)
}

function clickOf({ click }: PageDialogButton): (dialog: Dialog) => void {
  let isRunning = false
  return (dialog) => {
    const result = isRunning ? undefined : click?.(dialog)
    if (!(result instanceof Promise)) return
    isRunning = true
    result.catch(reportFailure).finally(() => (isRunning = false))
  }
}

function place(dialog: Dialog, position: PageDialogOptions['position'] = 'center'): void {
  if (typeof position === 'string') {
    dialog.frame.dataset.position = position
    return
  }
  const { left, bottom } = position.getBoundingClientRect()
  dialog.moveTo(left, bottom)
}

/** A notice that needs no scrolling: there is nothing to do but to press its button. */
const isNotice = (content: HTMLElement): boolean =>
  content.querySelector('input, select, textarea, button, a') === null && content.scrollHeight <= content.clientHeight

/** The dialog around content that exists already, such as that of an earlier opening. */
export function openPageDialog(content: HTMLElement, options: PageDialogOptions = {}): Dialog {
  const buttons = Object.entries(options.buttons ?? {})
  const dialog = new Dialog({
    ...options,
    content,
    class: `webDialog ${options.dialogClass ?? 'filterDlg'}`,
    container: options.appendTo,
    buttons: buttons.map(([name, button]) => ({
      ...button,
      class: [...new Set(['btnFooter32', ...(button.cssClass?.split(' ') ?? [])])].join(' '),
      label: captionOf(name, button),
      click: clickOf(button),
    })),
    open() {
      options.create?.(content, dialog)
      place(dialog, options.position)
      options.open?.(content, dialog)
      if (buttons.length === 1 && isNotice(content))
        dialog.frame.querySelector<HTMLElement>(':scope > footer button')?.focus()
    },
    close() {
      options.closed?.(content)
      if (!options.close) return
      document.body.append(Object.assign(content, { hidden: true }))
      options.close(content)
    },
  })
  dialog.frame.querySelectorAll<HTMLElement>(':scope > footer button').forEach((element, index) => {
    element.textContent = element.ariaLabel
    Object.assign(element.style, buttons[index]![1].css)
  })
  content.hidden = false
  dialog.open()
  return dialog
}

export const pageDialogs: PageDialogs = {
  createDlg(id, html, getOptions) {
    if (!html || (html instanceof Markup && html.isEmpty)) return undefined
    const content = createElement(markup`<div></div>`)
    if (id) content.id = id
    if (typeof html === 'string') setMarkup(content, markup`<div>${html}</div>`)
    else if (html instanceof Markup) setMarkup(content, html)
    else content.append(html)
    return openPageDialog(content, getOptions?.(content))
  },

  showMsgBox(titleId, messageId) {
    const text = findMessage(messageId)
    if (!text) return
    zavInstance.createDlg(titleId, markup`<p>${formattedText(text)}</p>`, () => ({
      title: message(titleId),
      width: 620,
    }))
  },
}
