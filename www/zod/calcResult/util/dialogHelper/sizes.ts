import { dialogOf, type DialogOptions, type DialogSize } from '../../../global/dialog.ts'

/** Null is as large as the window allows, and so is a maximum that is no number. */
type WantedSize = DialogSize | null
type DialogSizes = [defX: WantedSize, defY: WantedSize, maxX: WantedSize, maxY: WantedSize]

const margin = 10

const sizeIn = (room: number, wanted: WantedSize): DialogSize =>
  wanted === null || (wanted !== 'auto' && wanted > room) ? room - margin : wanted

const limitIn = (room: number, wanted: WantedSize): number =>
  Math.min(typeof wanted === 'number' ? wanted : Infinity, room - margin)

const fitted = (...[defX, defY, maxX, maxY]: DialogSizes) => ({
  width: sizeIn(innerWidth, defX),
  height: sizeIn(innerHeight, defY),
  maxWidth: limitIn(innerWidth, maxX),
  maxHeight: limitIn(innerHeight, maxY),
})

/** Fills in size and place of a dialog about to be opened. */
export function adjustDialogSize(options: Omit<DialogOptions, 'content'>, ...sizes: DialogSizes): void {
  Object.assign(options, fitted(...sizes))
  options.container ??= document.fullscreenElement as HTMLElement | null
}

/** Fits an open dialog anew whenever `panelResize` is raised on its content. */
export function adjustDialogSizeOnWindowResize(
  content: HTMLElement,
  dlgInstance: { resize?(): void } | null | undefined,
  ...sizes: DialogSizes
): void {
  content.classList.add('calcResultDialogAutoResize')
  content.addEventListener('panelResize', () => {
    const dialog = dialogOf(content)
    if (!dialog) return
    const { width, height, maxWidth, maxHeight } = fitted(...sizes)
    dialog.setSize(width, height)
    dialog.setLimits(maxWidth, maxHeight)
    dialog.center()
    dlgInstance?.resize?.()
  })
}

/** Narrows a frame that is larger than what it stands in. The style sheet keeps it inside the window. */
export function fitIntoContainer(frame: HTMLElement): void {
  const container = frame.parentElement
  if (!container || container === document.body) return
  const [width, height] = [container.clientWidth - margin, container.clientHeight - margin]
  if (frame.offsetWidth > width) frame.style.width = `${width}px`
  if (frame.offsetHeight > height) frame.style.height = `${height}px`
}

/** Lets a dialog fill the window, after a phone or a tablet was turned. */
export function adjustDialogFrame(frame: Element): void {
  const dialog = dialogOf(frame)
  dialog?.setSize(innerWidth - 2 * margin, innerHeight - margin)
  dialog?.center()
}
