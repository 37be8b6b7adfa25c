import { follow } from '../../../global/dialog.ts'

/** A finger that taps moves a little, too. */
const leastDrag = 5

/** Lets the bar below an area be dragged to show a part of it, and tapped to show all or nothing. Gives what opens the area. */
export function bindDivider(tab: HTMLElement, area: HTMLElement, bar: HTMLElement): () => void {
  /** Without a height: all of it, however the window changes. */
  const show = (height?: number): void => {
    area.hidden = height === 0
    area.style.maxHeight = height ? `${height}px` : ''
    bar.ariaExpanded = String(!area.hidden)
  }
  show(0)

  let isDragged = false
  bar.addEventListener('pointerdown', (press) => {
    const start = area.offsetHeight
    isDragged = false
    follow(press, (_, down) => {
      isDragged ||= Math.abs(down) >= leastDrag
      if (isDragged) show(Math.max(0, start + down))
    })
  })

  let wasBar = false
  tab.addEventListener(
    'click',
    (event) => {
      // The bar has moved away under a double click, whose second half would hit a time.
      if (wasBar && event.detail > 1) return event.stopPropagation()
      wasBar = bar.contains(event.target as Node)
      if (wasBar && !isDragged) show(area.hidden ? undefined : 0)
      isDragged = false
    },
    { capture: true },
  )
  return () => show()
}
