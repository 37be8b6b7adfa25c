import { dialogOf } from '../../../global/dialog.ts'
import '../../../global/pageDialogs.css'
import { message } from '../../../global/zavInstance.ts'
import { fitIntoContainer } from './sizes.ts'

/** In the order in which they stand, behind all other buttons. */
const standardButtons = [
  ['.btn_ok, .btnSaveUpload', 'common.btn.ok'],
  ['.btn_cancel', 'common.btn.abort'],
] as const

/** Gives the buttons of a frame their words and their order. They stay the same elements: one that is disabled takes no click. */
export function adjustButtonStyles(frame: Element): void {
  const set = frame.querySelector(':scope > .ui-dialog-buttonpane > .ui-dialog-buttonset')
  const buttons = [...(set?.parentElement!.querySelectorAll<HTMLElement>('.btn32px, .btnFooter32') ?? [])]
  if (!set || buttons.length === 0) return
  frame.classList.add('webDialog')
  set.classList.add('calcResultTextButtons')
  const rankOf = (button: Element): number => standardButtons.findIndex(([selector]) => button.matches(selector))
  for (const button of buttons.toSorted((one, other) => rankOf(one) - rankOf(other))) {
    const key = standardButtons[rankOf(button)]?.[1]
    const additional = button.getAttribute('additionalClass')?.match(/\S+/g) ?? []
    button.textContent = button.ariaLabel ?? (key ? message(key) : button.title)
    button.classList.add('calcResultDlgBtn', 'btnFooter32', ...additional)
    set.append(button)
  }
}

const okButtonOf = (frame: Element): HTMLElement | null =>
  frame.querySelector(':scope > .ui-dialog-buttonpane :is(.btn_ok, .btnFlatOk)')

/** When Return last pressed OK, by frame. Some web views deliver one press several times, with one time stamp. */
const confirmed = new WeakMap<Element, number>()

function confirmByReturn(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || event.isComposing || document.querySelector('.calculator-popup, .ui-keyboard')) return
  if (document.activeElement?.matches('button, [type="checkbox"], textarea, .calcResultHandleReturn')) return
  event.preventDefault()
  event.stopPropagation()
  const frame = event.currentTarget as Element
  if (event.timeStamp - (confirmed.get(frame) ?? 0) <= 1) return
  confirmed.set(frame, event.timeStamp)
  okButtonOf(frame)?.click()
}

/** For a dialog's `open`: fits it in, labels its buttons and lets Return press OK. */
export function adjustStyles(content: Element): void {
  const dialog = dialogOf(content)
  if (!dialog) return
  const { frame } = dialog
  adjustButtonStyles(frame)
  fitIntoContainer(frame)
  dialog.center()
  frame.addEventListener('keydown', confirmByReturn, { capture: true })
  okButtonOf(frame)?.focus()
}
