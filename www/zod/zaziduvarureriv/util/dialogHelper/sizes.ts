import { dialogOf, type DialogOptions, type DialogSize } from '../../../global/dialog.ts'
import { loaded } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Maybe } from '../../model/records.ts'
import { phoneStyles } from './buttons.ts'

/** Null is as large as the window allows. */
type WantedSize = DialogSize | null
/** Width and height on web pages, then width and height in the app. */
export type DialogSizes = [defX: WantedSize, defY: WantedSize, maxX: WantedSize, maxY: WantedSize]

/** What has its own size to follow the dialog's. */
export interface DialogOwner {
  resize?(): void
}

const fit = (wanted: WantedSize, room: number): DialogSize =>
  wanted === null || (wanted !== 'auto' && wanted > room) ? room - 10 : wanted

function sizeIn(container: Element | null, [defX, defY, maxX, maxY]: DialogSizes): [DialogSize, DialogSize] {
  const [width, height] = browserData.mobileMode ? [maxX, maxY] : [defX, defY]
  const { clientWidth, clientHeight } = container ?? document.documentElement
  return [fit(width, clientWidth), fit(height, clientHeight)]
}

/** Fills in size and place of a dialog about to be opened; the first pair is for web pages, the second for the app. */
export function adjustDialogSize(options: Omit<DialogOptions, 'content'>, ...sizes: DialogSizes): void {
  options.container ??= document.fullscreenElement as HTMLElement | null
  ;[options.width, options.height] = sizeIn(options.container, sizes)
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
  ...sizes: DialogSizes
): void {
  content.classList.add('zidAdDialogAutoResize')
  content.addEventListener('panelResize', () => {
    const dialog = dialogOf(content)
    if (!dialog) return
    const host = dialog.frame.parentElement
    dialog.setSize(...sizeIn(host === document.body ? null : host, sizes))
    dialog.center()
    if (browserData.mobileMode) adjustDialogFrame(dialog.frame)
    dlgInstance?.resize?.()
    // The keyboard of a device takes its room from the dialog, and must not hide what is being typed.
    const input = document.activeElement
    if (input !== content && content.contains(input)) input!.scrollIntoView({ block: 'center' })
    loaded('zod.view.mainLayout')?.hideTooltip()
  })
}

/** The size with which a dialog of the app fills the screen; null for one that keeps its own. */
export function fillingSize(content: Element): [width: number, height: number] | null {
  if (layoutData.customForCH || content.matches('.zidAdValidationErrorDlg')) return null
  const { clientWidth, clientHeight } = document.documentElement
  return [clientWidth - 20, clientHeight - 10]
}

/** Lets a dialog of the app fill the screen. */
export function adjustDialogFrame(frame: Element): void {
  const dialog = dialogOf(frame)
  if (!dialog) return
  const size = fillingSize(dialog.content)
  if (size) dialog.setSize(...size)
  dialog.center()
}
