import { follow } from '../../../global/dialog.ts'

/** Puts the window at a place of its panel, or as near to it as fits. */
export function placeWindow(window: HTMLElement, left: number, top: number): void {
  const { clientWidth, clientHeight } = window.parentElement!
  const within = (place: number, room: number) => `${Math.max(0, Math.min(place, room))}px`
  window.style.left = within(left, clientWidth - window.offsetWidth)
  window.style.top = within(top, clientHeight - window.offsetHeight)
}

export function makeDraggable(window: HTMLElement, handle: HTMLElement, onMoved: () => void): void {
  handle.addEventListener('pointerdown', (press) => {
    const { offsetLeft, offsetTop } = window
    follow(press, (x, y) => {
      placeWindow(window, offsetLeft + x, offsetTop + y)
      onMoved()
    })
  })
}
