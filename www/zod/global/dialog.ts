import './dialog.css'
import { floatingHost, registerModalDialog, unregisterModalDialog } from './floating.ts'
import { attribute, createElement, Markup, markup } from './markup.ts'
import { message } from './zavInstance.ts'

/** Pixels, or as much as the content needs. */
export type DialogSize = number | 'auto'

export interface DialogButton {
  id?: string
  /** "btn_ok" and "btn_cancel" tell which button is which. */
  class?: string
  /** Says what the button does. */
  title?: string
  /** Names the action, in place of "OK" or "Cancel". */
  label?: string
  /** Something is lost for good. */
  danger?: boolean
  disabled?: boolean
  click(dialog: Dialog): void
}

export interface DialogOptions {
  /** One element, which the caller may fill anew at any time. */
  content: HTMLElement | Markup
  title?: string | Markup | null
  /** Classes of the frame. */
  class?: string
  /** Where the frame is put; when not given, into the full-screen element or the page. */
  container?: HTMLElement | null
  width?: DialogSize | null
  height?: DialogSize | null
  /** Limits for the user who resizes the dialog. */
  minWidth?: number
  minHeight?: number
  maxWidth?: number
  maxHeight?: number
  /** On unless switched off, as are `closeOnEscape`, `resizable` and `draggable`. */
  modal?: boolean
  closeOnEscape?: boolean
  resizable?: boolean
  draggable?: boolean
  buttons?: DialogButton[]
  /** The dialog is in the page and can be measured. */
  open?(content: HTMLElement, dialog: Dialog): void
  /** Asked when the user closes the dialog by its title bar or by Escape, not when the program does. */
  mayClose?(dialog: Dialog): boolean
  /** Runs once, in whichever way the dialog was closed. */
  close?(): void
  /** The frame has another size than before. */
  resize?(): void
}

/** A frame that comes closer to the size of the window fills it, and can't be moved. */
const margin = 40
const fillsWindow = (width: number, height: number): boolean =>
  innerWidth - width < margin && innerHeight - height < margin

/** The open dialogs that fill the window. The page behind them may leave out what is costly to draw. */
const covering = new Set<Dialog>()

const dialogs = new WeakMap<Element, Dialog>()

/** The dialog that an element stands in. */
export const dialogOf = (element: Element): Dialog | undefined => {
  const frame = element.closest('dialog')
  return frame ? dialogs.get(frame) : undefined
}

let count = 0

const drawFrame = ({ title, buttons = [], resizable = true, ...options }: DialogOptions): Markup => {
  const close = message('common.btn.close')
  return markup`<dialog class="zidAdDialog ${options.class}">
    <header role="none" class="zidAdDialogTitle">
      <h2>${title}</h2>
      <button type="button" class="zidAdDialogClose" title="${close}" aria-label="${close}"></button>
    </header>
    <footer role="none" class="ui-dialog-buttonpane"><div class="ui-dialog-buttonset">${buttons.map(
      (button) =>
        markup`<button type="button"${attribute('id', button.id)}${attribute('class', button.class)}${attribute(
          'title',
          button.title,
        )}${attribute('aria-label', button.label)}${attribute('data-danger', button.danger && '')}${attribute('disabled', button.disabled && '')}></button>`,
    )}</div></footer>
    ${resizable && markup`<div class="zidAdDialogCorner"></div>`}
  </dialog>`
}

/** A frame with title bar, content and buttons. It stays in the middle of the window until somebody moves it. */
export class Dialog {
  readonly frame: HTMLDialogElement
  readonly content: HTMLElement
  readonly #options: DialogOptions
  #isClosed = false
  /** Asked before `mayClose` when Escape or the back gesture is to close the dialog, which happen by mistake. */
  mayEscape?: () => boolean

  constructor(options: DialogOptions) {
    this.#options = options
    this.frame = createElement<HTMLDialogElement>(drawFrame(options))
    this.content = options.content instanceof Markup ? createElement(options.content) : options.content
    this.content.classList.add('zidAdDialogContent')
    this.content.tabIndex = -1
    this.#name()
    // Else the first input gets the cursor and a phone covers half of the dialog with its keyboard.
    this.content.autofocus = true
    this.frame.querySelector('header')!.after(this.content)
    dialogs.set(this.frame, this)
    this.#listen()
  }

  /** A dialog without a title is named by what it says. */
  #name(): void {
    const named = this.#options.title ? this.frame.querySelector('h2')! : this.content
    named.id ||= `zidAdDialogName${(count += 1)}`
    this.frame.setAttribute('aria-labelledby', named.id)
  }

  #listen(): void {
    const { frame } = this
    const { buttons = [], closeOnEscape = true } = this.#options
    frame.querySelectorAll('.ui-dialog-buttonset > button').forEach((button, index) => {
      button.addEventListener('click', () => buttons[index]!.click(this))
    })
    frame.querySelector('.zidAdDialogClose')!.addEventListener('click', () => this.#closeByUser())
    const listenForPress = (selector: string, start: (event: PointerEvent) => void) =>
      frame.querySelector<HTMLElement>(selector)?.addEventListener('pointerdown', start)
    if (this.#options.draggable !== false) listenForPress('header', (event) => this.#startMoving(event))
    listenForPress('.zidAdDialogCorner', (event) => this.#startResizing(event))
    // The back gesture of a phone arrives as a cancelled dialog only, and Escape outside a modal dialog as a key only.
    if (!closeOnEscape) frame.setAttribute('closedby', 'none')
    const cancel = (event: Event): void => {
      event.preventDefault()
      if (closeOnEscape && (this.mayEscape?.() ?? true)) this.#closeByUser()
    }
    let isForced = false
    frame.addEventListener('cancel', (event) => {
      if (event.target !== frame) return
      // A browser doesn't let a page refuse the back gesture twice in a row: the dialog is shown again, and asked then.
      isForced = !event.cancelable && this.#options.mayClose !== undefined
      if (!isForced) cancel(event)
    })
    frame.addEventListener('keydown', (event) => {
      if (event.key === 'Escape' && !event.defaultPrevented) cancel(event)
    })
    frame.addEventListener('close', () => {
      if (!isForced || this.#isClosed) return this.close()
      isForced = false
      frame.showModal()
      this.#closeByUser()
    })
  }

  open(): void {
    const { frame } = this
    const { modal = true, container, width, height, minWidth, minHeight, maxWidth, maxHeight } = this.#options
    const host = container ?? (modal ? (document.fullscreenElement ?? document.body) : floatingHost())
    host.append(frame)
    this.setSize(width ?? 'auto', height ?? 'auto')
    this.setLimits(maxWidth, maxHeight)
    frame.style.setProperty('--min-width', minWidth ? `${minWidth}px` : null)
    frame.style.setProperty('--min-height', minHeight ? `${minHeight}px` : null)
    if (modal) {
      registerModalDialog(frame)
      frame.showModal()
    } else {
      frame.show()
    }
    this.#options.open?.(this.content, this)
    this.#watchSize()
  }

  get isOpen(): boolean {
    return this.frame.open
  }

  close(): void {
    if (this.#isClosed) return
    this.#isClosed = true
    unregisterModalDialog(this.frame)
    this.#cover(false)
    // Gives the cursor back to where it was.
    this.frame.close()
    this.frame.remove()
    this.#options.close?.()
  }

  setSize(width: DialogSize, height: DialogSize): void {
    const css = (size: DialogSize) => (size === 'auto' ? '' : `${size}px`)
    this.frame.style.width = css(width)
    this.frame.style.height = css(height)
    this.#cover(width !== 'auto' && height !== 'auto' && fillsWindow(width, height))
  }

  /** The window is a limit in any case. */
  setLimits(maxWidth?: number, maxHeight?: number): void {
    this.frame.style.maxWidth = maxWidth ? `min(${maxWidth}px, var(--room-x))` : ''
    this.frame.style.maxHeight = maxHeight ? `min(${maxHeight}px, var(--room-y))` : ''
  }

  #cover(isFilling: boolean): void {
    if (isFilling) covering.add(this)
    else covering.delete(this)
    document.documentElement.classList.toggle('zidAdCovered', covering.size > 0)
  }

  center(): void {
    Object.assign(this.frame.style, { inset: '', margin: '' })
  }

  /** Puts the frame's corner at a place in the window, as far as the frame stays inside. */
  moveTo(left: number, top: number): void {
    const { width, height } = this.frame.getBoundingClientRect()
    const clamp = (value: number, room: number) => Math.max(0, Math.min(value, room))
    this.frame.style.inset = `${clamp(top, innerHeight - height)}px auto auto ${clamp(left, innerWidth - width)}px`
    this.frame.style.margin = '0'
  }

  #closeByUser(): void {
    if (this.#options.mayClose?.(this) ?? true) this.close()
  }

  #watchSize(): void {
    let isFirst = true
    new ResizeObserver(() => {
      // The page may have been emptied without closing its dialogs.
      if (!this.frame.isConnected) this.#cover(false)
      else if (!isFirst && this.isOpen) this.#options.resize?.()
      isFirst = false
    }).observe(this.frame)
  }

  #startMoving(event: PointerEvent): void {
    const { left, top, width, height } = this.frame.getBoundingClientRect()
    if (fillsWindow(width, height) || (event.target as Element).closest('button, a, input, select')) return
    follow(event, (x, y) => this.moveTo(left + x, top + y))
  }

  #startResizing(event: PointerEvent): void {
    const { left, top, width, height } = this.frame.getBoundingClientRect()
    // A frame in the middle would grow to both sides, away from the corner that the user drags.
    this.moveTo(left, top)
    follow(event, (x, y) =>
      this.setSize(Math.min(width + x, innerWidth - left), Math.min(height + y, innerHeight - top)),
    )
  }
}

/** Tells how far the pointer is from where it was pressed, until it is released. */
export function follow(press: PointerEvent, move: (x: number, y: number) => void): void {
  const element = press.currentTarget as HTMLElement
  const drag = new AbortController()
  element.setPointerCapture(press.pointerId)
  element.addEventListener(
    'pointermove',
    ({ clientX, clientY }) => move(clientX - press.clientX, clientY - press.clientY),
    { signal: drag.signal },
  )
  element.addEventListener('lostpointercapture', () => drag.abort(), { once: true })
}

export function openDialog(options: DialogOptions): Dialog {
  const dialog = new Dialog(options)
  dialog.open()
  return dialog
}
