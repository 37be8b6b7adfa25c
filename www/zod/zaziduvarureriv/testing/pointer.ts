/*
 * Plays a mouse drag for tests as a press, one move and a release, the last two sent to the
 * document.
 */
import { element } from '../../testing/partSelectionPage.ts'

/** Drags the element with the mouse by so many pixels. */
export function drag(id: string, x: number, y: number): void {
  const { left, top } = element(id).getBoundingClientRect()
  const send = (type: string, target: EventTarget, clientX: number, clientY: number): boolean =>
    target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, clientX, clientY }))
  // Start and end share the offset, so the distance stays x and y.
  send('mousedown', element(id), left + 2, top + 2)
  send('mousemove', document, left + 2 + x, top + 2 + y)
  send('mouseup', document, left + 2 + x, top + 2 + y)
}
