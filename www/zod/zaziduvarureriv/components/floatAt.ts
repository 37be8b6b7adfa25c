const gap = 4

/** Places a floating element below its anchor, or above where there is more room, and always inside the window. */
export function floatAt(element: HTMLElement, anchor: Element): void {
  place(element, anchor)
  // The window changes its shape when a tablet is turned.
  const follow = () => (element.isConnected ? place(element, anchor) : removeEventListener('resize', follow))
  addEventListener('resize', follow)
}

function place(element: HTMLElement, anchor: Element): void {
  element.style.position = 'fixed'
  const { width, height } = element.getBoundingClientRect()
  const { left, top, bottom } = anchor.getBoundingClientRect()
  const below = innerHeight - bottom - gap
  const y = height <= below || below >= top ? bottom + gap : top - gap - height
  const clamp = (value: number, size: number, room: number) => Math.max(gap, Math.min(value, room - size - gap))
  element.style.left = `${clamp(left, width, innerWidth)}px`
  element.style.top = `${clamp(y, height, innerHeight)}px`
}
