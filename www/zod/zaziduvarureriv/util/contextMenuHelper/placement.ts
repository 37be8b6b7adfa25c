export interface Rectangle {
  left: number
  top: number
  width: number
  height: number
}

/**
 * Where a menu stands: beside its anchor where there is room on either side, else in the middle, and never outside the area. All
 * places are seen from the same corner.
 */
export function placeMenu(anchor: Rectangle, size: { width: number; height: number }, area: Rectangle): Rectangle {
  const along = (start: number, room: number, wanted: number, preferred: number, other: number) => {
    const length = Math.min(wanted, room)
    if (preferred + length <= start + room) return [preferred, length] as const
    const before = other - length
    return [before >= start ? before : start + (room - length) / 2, length] as const
  }
  const [left, width] = along(area.left, area.width, size.width, anchor.left + anchor.width, anchor.left)
  const [top, height] = along(area.top, area.height, size.height, anchor.top, anchor.top + anchor.height)
  return { left, top, width, height }
}
