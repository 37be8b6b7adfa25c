/*
 * Finishes an open dialog: its title bar and buttons get the look of the device, tooltips are
 * attached, and Enter inside the frame is made to press OK. Looks are set anew on each call, while
 * the key listener is attached once per frame. Both sides share the map of times, which marks a
 * frame as prepared and also holds back repeated presses.
 */
import { message } from '../../../global/zavInstance.ts'
import { loaded } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { adjustButtonStyles, phoneStyles, visibleButton } from './buttons.ts'
import { adjustDialogFrame } from './sizes.ts'

/** When Enter last pressed OK, by frame. */
const confirmed = new WeakMap<Element, number>()

function confirmByEnter(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || event.isComposing) return
  const frame = event.currentTarget as HTMLElement
  const page = frame.ownerDocument
  if (page.querySelector('.calculator-popup, .ui-keyboard')) return
  // A focused button or text area needs Enter for itself, so the key goes on to it untouched.
  if (page.activeElement?.matches('button, textarea, .zidAdHandleReturn')) return
  event.preventDefault()
  event.stopPropagation()
  // The event is already stopped here, so a second Enter within 1000 ms is swallowed instead of
  // pressing OK twice or reaching a field.
  if (Date.now() - confirmed.get(frame)! <= 1000) return
  confirmed.set(frame, Date.now())
  for (const button of frame.querySelectorAll<HTMLElement>('.ui-dialog-buttonpane :is(.btn_ok, .btnFlatOk)')) {
    visibleButton(button).click()
  }
}

function adjustTitleBar(titleBar: HTMLElement): void {
  const closeButton = titleBar.querySelector<HTMLElement>('.zidAdDialogClose')
  if (!closeButton) return
  closeButton.hidden = phoneStyles.includes(browserData.style)
  closeButton.removeAttribute('title')
  closeButton.dataset.title = message('common.btn.close')
}

/** Gives an open dialog the look of the device and lets Enter press OK; to be called when its buttons are complete. */
export function adjustStyles(content: Element): void {
  const frame = content.closest('dialog')
  if (!frame) return
  const titleBar = frame.querySelector<HTMLElement>('.zidAdDialogTitle')
  if (titleBar) adjustTitleBar(titleBar)
  adjustButtonStyles(frame)
  for (const part of [titleBar, frame.querySelector<HTMLElement>('.ui-dialog-buttonpane')]) {
    loaded('zod.view.mainLayout')?.addTooltipEvents(part)
  }
  if (!confirmed.has(frame)) {
    // Time 0 lets the very first Enter through. Setting it again on a later call would cut short
    // the pause after a press.
    confirmed.set(frame, 0)
    frame.addEventListener('keydown', confirmByEnter, { capture: true })
  }
  if (browserData.mobileMode) adjustDialogFrame(frame)
}
