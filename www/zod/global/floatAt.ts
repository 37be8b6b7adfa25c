const gap = 4

/** An element, or anything else that knows its place in the window. */
export type Anchor = Pick<Element, 'getBoundingClientRect'>
export type Side = 'below' | 'above'

/** Places a floating element on one side of its anchor, or on the other where there is more room, else beside it, and always inside the window. */
export function floatAt(element: HTMLElement, anchor: Anchor, side: Side = 'below'): void {
  place(element, anchor, side)
  const shown = new AbortController()
  const follow = () => (element.isConnected ? place(element, anchor, side) : shown.abort())
  // The window changes its shape when a tablet is turned.
  addEventListener('resize', follow, { signal: shown.signal })
  addEventListener('scroll', follow, { signal: shown.signal, capture: true, passive: true })
}

function place(element: HTMLElement, anchor: Anchor, side: Side): void {
  element.style.position = 'fixed'
  const { width, height } = element.getBoundingClientRect()
  const { left, right, top, bottom } = anchor.getBoundingClientRect()
  const below = innerHeight - bottom - gap
  const fits = height <= (side === 'below' ? below : top - gap)
  const y = (fits ? side === 'below' : below >= top) ? bottom + gap : top - gap - height
  const clamp = (value: number, size: number, room: number) => Math.max(gap, Math.min(value, room - size - gap))
  // In a low window it would cover what it belongs to.
  const isCovering = height > Math.max(below, top - gap)
  const beside = [left - gap - width, right + gap].find((x) => x >= 0 && x + width <= innerWidth)
  element.style.left = `${isCovering && beside !== undefined ? beside : clamp(left, width, innerWidth)}px`
  element.style.top = `${clamp(y, height, innerHeight)}px`
}
