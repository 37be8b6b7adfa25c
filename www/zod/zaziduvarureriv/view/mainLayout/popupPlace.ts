import type { MenuAnchor } from '../../model/layoutData.ts'
import type { Box, Room } from './boxes.ts'

/** Distances from the edges of the main panel. */
export type PopupPlace = Partial<Record<'left' | 'right' | 'top' | 'bottom', number>>

/** The place of a popup beside the control that opens it, kept inside the main panel. */
export function placePopup(pos: MenuAnchor['pos'], control: Box, popup: Room, room: Room): PopupPlace {
  const right = control.left + control.width
  const bottom = control.top + control.height
  /** In line with the far edges of the control, unless the popup would then begin outside. */
  const fromFar = (end: number, size: number, space: number) => Math.max(0, space - Math.max(end, size))
  const across: PopupPlace =
    control.left + popup.width > room.width
      ? { right: fromFar(right, popup.width, room.width) }
      : { left: control.left }
  const down: PopupPlace =
    control.top + popup.height > room.height
      ? { bottom: fromFar(bottom, popup.height, room.height) }
      : { top: control.top }
  const places: Record<MenuAnchor['pos'], PopupPlace> = {
    below: { top: bottom, ...across },
    above: { bottom: room.height - control.top, ...across },
    left: { right: room.width - control.left, ...down },
    right: { left: right, ...down },
  }
  return places[pos]
}
