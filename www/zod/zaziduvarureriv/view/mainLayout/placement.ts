/*
 * Turns offsets, which say how much is taken at each edge of the main panel, into boxes of
 * elements, and measures elements back into such offsets. The `remove...Offset` methods add the
 * room of toolbar, result or gallery to the object they are given; `positionElement` then places a
 * panel in what is left. Floating panels and divider handles are placed from positions kept in
 * `layoutData` instead. Sizes come from the window size stored in `mainLayout`, so that has to be
 * current before any of this runs.
 */
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { freeRectangle, noOffsets, raise, setBox, takeBand, type Box, type Room } from './boxes.ts'
import { byId } from './panels.ts'
import { placeAlong, splitKey } from './positionKeys.ts'
import { mainLayout, type MainLayout, type Offsets } from './types.ts'

/** Length of a touch handle along its bar, and its width across. */
const handleLength = 30
const handleWidth = 27

const room = (): Room => ({ width: mainLayout.windowWidth, height: mainLayout.windowHeight })

/**
 * An empty string removes the inline style, whereas 0 gives "0px" and pins the edge.
 */
export const pixels = (distance: number | undefined): string => (distance === undefined ? '' : `${distance}px`)

export interface Point {
  x: number
  y: number
}

/** A place in the window, seen from the first content pixel of the main panel. */
export function pointInMainPanel(clientX: number, clientY: number): Point {
  // The main panel must be in the page; there is no fallback.
  const { left, top } = byId('zidAdMainPanel')!.getBoundingClientRect()
  return { x: clientX - left - mainLayout.borderSize, y: clientY - top - mainLayout.borderSize }
}

/** The element with its border. */
export function boxInMainPanel(element: Element): Box {
  const { left, top, width, height } = element.getBoundingClientRect()
  const { x, y } = pointInMainPanel(left, top)
  return { left: x, top: y, width, height }
}

export const placement = {
  // Without a side the element fills the free rectangle, with one it gets a band of the given
  // thickness there. A side that is not a key of `offsets` leaves the box alone, but the event is
  // raised all the same.
  positionElement(element, offsets, side, thickness) {
    if (!side) setBox(element, freeRectangle(offsets, room()))
    else if (side in offsets) setBox(element, takeBand(offsets, room(), side, thickness ?? 0))
    raise(element, 'panelResize')
  },

  positionFloatElement(element, area, { width, height }, positionField, padding) {
    if (!element) return
    mainLayout.preparePanel(element)
    const key = layoutData[positionField]
    // The key has a part across and one down, such as "r,t" for right and top.
    const [x, y] = splitKey(key)
    const { width: roomAcross, height: roomDown } = room()
    const across = placeAlong(
      x,
      { edges: ['l', 'r'], before: area.left, after: area.right, room: roomAcross, size: width },
      padding,
    )
    const down = placeAlong(
      y,
      { edges: ['t', 'b'], before: area.top, after: area.bottom, room: roomDown, size: height },
      padding,
    )
    // Written back only if another part was chosen, so the next call starts from the place really
    // used.
    if (across.part !== x || down.part !== y) layoutData[positionField] = `${across.part},${down.part}`
    // Near and far edges are both set, so that an undefined one clears what an earlier position
    // left behind.
    Object.assign(element.style, {
      width: pixels(width),
      height: pixels(height),
      left: pixels(across.near),
      right: pixels(across.far),
      top: pixels(down.near),
      bottom: pixels(down.far),
    })
    mainLayout.showPanel(element)
  },

  // The reverse of filling a free rectangle: an element at 100 with width 300 in a window of 1000
  // has 600 to its right.
  calcOffsetsInMainPanel(element): Offsets {
    if (!element) return noOffsets()
    const { left, top, width, height } = boxInMainPanel(element)
    return { left, top, right: mainLayout.windowWidth - width - left, bottom: mainLayout.windowHeight - height - top }
  },

  calcDragContainment(data) {
    // If the containment is gone from the page, the bounds in `data` stay as they were, as a
    // detached element would measure as zero.
    if (!data.$containment?.isConnected) return
    const { left, top, width, height } = boxInMainPanel(data.$containment)
    Object.assign(data, {
      containmentLeft: left,
      containmentTop: top,
      containmentRight: left + width,
      containmentBottom: top + height,
    })
  },

  removeToolbarOffset(offsets) {
    const rows = layoutData.hideTitleBar ? 1 : 2
    offsets.top += rows * (mainLayout.getToolbarButtonSize() + mainLayout.borderSize)
  },

  removeCalcResultOffset(offsets) {
    if (!layoutData.calcResultDisplayed) return
    // With a result of 300 and a divider of 7 this takes 308.
    offsets[layoutData.calcResultPos === 'right' ? 'right' : 'left'] +=
      layoutData.calcResultWidth + mainLayout.dividerSize + 1
  },

  removeImageGalleryOffset(offsets) {
    const { imageGalleryVisible, imageGalleryPos, imageGalleryWidth } = layoutData
    if (!imageGalleryVisible || (imageGalleryPos !== 'left' && imageGalleryPos !== 'right')) return
    offsets[imageGalleryPos] += imageGalleryWidth + mainLayout.dividerSize + 1
  },

  // Half of what the handle is wider than the divider: (27 - 7) / 2 = 10.
  getDividerOffset: (): number => (handleWidth - mainLayout.dividerSize) / 2,

  positionDividerHandle(align, name, bar, handle) {
    if (!browserData.touch) return mainLayout.hidePanel(handle)
    if (!bar || !handle) return
    mainLayout.showPanel(handle)
    // The bar has to be visible and placed by now, since a hidden one measures 0.
    const length = align === 'horizontal' ? bar.offsetHeight : bar.offsetWidth
    const room = length - handleLength
    // The bar may have become shorter since the handle was slid along it.
    const along = Math.min(layoutData.dividerHandlePositions[name] ?? Math.round(room / 2), room)
    // Negative, so the handle sticks out equally on both sides of the thin bar.
    const across = -mainLayout.getDividerOffset()
    setBox(
      handle,
      align === 'horizontal'
        ? { left: bar.offsetLeft + across, top: bar.offsetTop + along, width: handleWidth, height: handleLength }
        : { left: bar.offsetLeft + along, top: bar.offsetTop + across, width: handleLength, height: handleWidth },
    )
  },
} satisfies Partial<MainLayout>
