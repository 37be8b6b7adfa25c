const gap = 4

/** Places a floating element below its anchor, or above where there is more room, and always inside the window. */
export function floatAt(element: HTMLElement, anchor: Element): void {
  element.style.position = 'fixed'
  const { width, height } = element.getBoundingClientRect()
  const { left, top, bottom } = anchor.getBoundingClientRect()
  const below = innerHeight - bottom - gap
  const y = height <= below || below >= top ? bottom + gap : top - gap - height
  const clamp = (value: number, size: number, room: number) => Math.max(gap, Math.min(value, room - size - gap))
  element.style.left = `${clamp(left, width, innerWidth)}px`
  element.style.top = `${clamp(y, height, innerHeight)}px`
}
