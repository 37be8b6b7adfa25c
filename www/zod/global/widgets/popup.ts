import './widgets.css'
import { floatAt, type Side } from '../floatAt.ts'
import { floatingHost } from '../floating.ts'

interface PopupOptions {
  /** The control that it belongs to; a press there is the control's own business, and the cursor goes back there. */
  anchor: HTMLElement
  side?: Side
  /** Fills the element, which is in the page by then, before it is placed. */
  fill?(): void
  /** What it is placed at, when that is not the control. */
  place?: Element
  onClose(): void
}

/** Floats an element at a control until Escape, a press beside it, or the cursor leaving both. Gives what closes it. */
export function openPopup(
  element: HTMLElement,
  { anchor, side, fill, place = anchor, onClose }: PopupOptions,
): () => void {
  const shown = new AbortController()
  const { signal } = shown
  const close = (): void => {
    if (signal.aborted) return
    shown.abort()
    if (element.contains(document.activeElement)) anchor.focus({ preventScroll: true })
    element.remove()
    onClose()
  }
  const closeFromOutside = ({ target }: Event): void => {
    if (!element.contains(target as Node) && !anchor.contains(target as Node)) close()
  }
  const onKey = (event: KeyboardEvent): void => {
    const isLeaving = event.key === 'Tab' && isAtEnd(element, event.shiftKey)
    if (event.key === 'Escape') {
      // A dialog around the control stays.
      event.preventDefault()
      event.stopPropagation()
    }
    if (event.key === 'Escape' || isLeaving) close()
  }

  element.classList.add('webPopup')
  floatingHost().append(element)
  fill?.()
  floatAt(element, place, side)
  document.addEventListener('pointerdown', closeFromOutside, { signal, capture: true })
  document.addEventListener('focusin', closeFromOutside, { signal })
  document.addEventListener('keydown', onKey, { signal, capture: true })
  return close
}

/** The pop-up stands at the end of the page; the Tab key is to go on from its control instead. */
function isAtEnd(element: HTMLElement, backwards: boolean): boolean {
  const stops = [...element.querySelectorAll<HTMLElement>('input:enabled, button:enabled')].filter(
    ({ tabIndex }) => tabIndex >= 0,
  )
  const place = stops.indexOf(document.activeElement as HTMLElement)
  return place < 0 || place === (backwards ? 0 : stops.length - 1)
}
