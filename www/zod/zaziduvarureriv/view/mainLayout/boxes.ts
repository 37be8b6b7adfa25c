import type { Offsets, Panel, Side } from './types.ts'

/** Pixels inside the main panel. */
export interface Box {
  left: number
  top: number
  width: number
  height: number
}
export type Room = Pick<Box, 'width' | 'height'>

export const noOffsets = (): Offsets => ({ top: 0, bottom: 0, left: 0, right: 0 })

export const freeRectangle = ({ left, top, right, bottom }: Offsets, room: Room): Box => ({
  left,
  top,
  width: room.width - left - right,
  height: room.height - top - bottom,
})

/** A band along a side of the free rectangle, which the offsets lose. */
export function takeBand(offsets: Offsets, room: Room, side: Side, thickness: number): Box {
  const free = freeRectangle(offsets, room)
  offsets[side] += thickness
  if (side === 'left' || side === 'right')
    return { ...free, left: side === 'left' ? free.left : free.left + free.width - thickness, width: thickness }
  return { ...free, top: side === 'top' ? free.top : free.top + free.height - thickness, height: thickness }
}

/** Gives an element its place and its size with the border. */
export function setBox(element: Panel, { left, top, width, height }: Box): void {
  if (!element) return
  Object.assign(element.style, {
    left: `${left}px`,
    top: `${top}px`,
    right: '',
    bottom: '',
    // The browser ignores a size below 0 and would keep the old one.
    width: `${Math.max(0, width)}px`,
    height: `${Math.max(0, height)}px`,
  })
}

/** Tells the panel's presenter; a panel around it must not hear it. */
export function raise(element: Panel, event: 'panelResize' | 'panelHide'): void {
  element?.dispatchEvent(new CustomEvent(event))
}
