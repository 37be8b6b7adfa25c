import { dialogOf, type DialogOptions, type DialogSize } from '../../../global/dialog.ts'
import { loaded } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Maybe } from '../../model/records.ts'
import { phoneStyles } from './buttons.ts'

/** Null is as large as the window allows. */
type WantedSize = DialogSize | null

/** What has its own size to follow the dialog's. */
interface DialogOwner {
  resize?(): void
}

const page = document.documentElement

const fit = (wanted: WantedSize, room: number): DialogSize =>
  wanted === null || (wanted !== 'auto' && wanted > room) ? room - 10 : wanted

/** Fills in size and place of a dialog about to be opened; the first pair is for web pages, the second for the app. */
export function adjustDialogSize(
  options: Omit<DialogOptions, 'content'>,
  defX: WantedSize,
  defY: WantedSize,
  maxX: WantedSize,
  maxY: WantedSize,
): void {
  options.container ??= document.fullscreenElement as HTMLElement | null
  const [width, height] = browserData.mobileMode ? [maxX, maxY] : [defX, defY]
  const room = options.container ?? page
  options.width = fit(width, room.clientWidth)
  options.height = fit(height, room.clientHeight)
  // The title bars of phones have no close button.
  if (!options.buttons && phoneStyles.includes(browserData.style)) {
    options.buttons = [{ id: 'btnDlgOK', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }]
  }
  loaded('zod.view.mainLayout')?.hideTooltip()
}

/** Keeps an open dialog fitted to the window, by the sizes with which it was opened. */
export function adjustDialogSizeOnWindowResize(
  content: HTMLElement,
  dlgInstance: Maybe<DialogOwner>,
  defX: WantedSize,
  defY: WantedSize,
  maxX: WantedSize,
  maxY: WantedSize,
): void {
  content.classList.add('zidAdDialogAutoResize')
  content.addEventListener('panelResize', () => {
    const dialog = dialogOf(content)
    if (!dialog) return
    const host = dialog.frame.parentElement
    const options: Omit<DialogOptions, 'content'> = { container: host === document.body ? null : host }
    adjustDialogSize(options, defX, defY, maxX, maxY)
    dialog.setSize(options.width!, options.height!)
    dialog.center()
    dlgInstance?.resize?.()
  })
}

/** Lets a dialog of the app fill the screen. */
export function adjustDialogFrame(frame: Element): void {
  const dialog = dialogOf(frame)
  if (!dialog) return
  const isFilling = !layoutData.customForCH && !dialog.content.matches('.zidAdValidationErrorDlg')
  if (isFilling) dialog.setSize(page.clientWidth - 20, page.clientHeight - 10)
  dialog.center()
}
