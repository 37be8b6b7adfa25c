/** What a region of the dialog needs, in pixels. */
const heights = { parts: 32, partsTouch: 38, top: 94, note: 25, info: 120 }
/** The fields of a position get more than this, or the tabs give way. */
const detailWidth = 450

export interface Room {
  width: number
  height: number
  /** The sides whose tabs are wanted; one at least. */
  left: boolean
  right: boolean
  tabWidthDef: number
  tabWidthSmall: number
  touch: boolean
  hasParts: boolean
  hasNote: boolean
  /** Images or a comment are shown below the fields. */
  hasInfo: boolean
}

export interface Box {
  left: number
  top: number
  width: number
  height: number
}

export type Region = 'parts' | 'top' | 'left' | 'right' | 'detail' | 'info' | 'note'

/** Places the regions; one without a box is not shown. */
export function layOut(room: Room): { tabWidth: number; boxes: Partial<Record<Region, Box>> } {
  const { width, height, left, right, tabWidthDef, tabWidthSmall, hasNote, hasInfo } = room
  const columns = left && right ? 2 : 1
  const tabWidth = [tabWidthDef, tabWidthSmall].find((tab) => width - tab * columns > detailWidth) ?? 0
  const partsHeight = room.hasParts ? (room.touch ? heights.partsTouch : heights.parts) : 0
  const top = partsHeight + (tabWidth === 0 ? heights.top : 0)
  const bottom = height - (hasNote ? heights.note : 0)
  const start = left ? tabWidth : 0
  const middle = { left: start, width: width - tabWidth * columns }
  const infoTop = bottom - (hasInfo ? heights.info : 0)
  const column = { top, width: tabWidth, height: bottom - top }
  const full = { left: 0, width }
  return {
    tabWidth,
    boxes: {
      ...(room.hasParts && { parts: { ...full, top: 0, height: partsHeight } }),
      ...(tabWidth === 0 && { top: { ...full, top: partsHeight, height: heights.top } }),
      ...(tabWidth > 0 && left && { left: { ...column, left: 0 } }),
      ...(tabWidth > 0 && right && { right: { ...column, left: width - tabWidth } }),
      detail: { ...middle, top, height: infoTop - top },
      ...(hasInfo && { info: { ...middle, top: infoTop, height: heights.info } }),
      ...(hasNote && { note: { ...full, top: bottom, height: heights.note } }),
    },
  }
}
