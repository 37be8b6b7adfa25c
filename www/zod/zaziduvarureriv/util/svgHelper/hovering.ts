/*
 * Reacts to the mouse resting on or leaving an area of the drawing. onMouseEnter finds the area,
 * ends the previous hover and starts the new one, which fills the two overlay masks and sets a
 * timer for the tooltip. The id, place, text, timer and visibility are kept on the viewer, and
 * endHover with cancelTooltip resets them. A new hover therefore has to end the old one first.
 */
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { layoutData } from '../../model/layoutData.ts'
import { lastPointer } from '../lastPointer.ts'
import { polygonOf, withoutSuffix } from './drawingIds.ts'
import { eventCoordinator } from './neighbours.ts'
import { touchModes, type Hovering, type Subject, type SvgHelper } from './viewer.ts'

const tooltipDelay = 500
/** Pixels right of and below the pointer. */
const tooltipOffset = 5

/**
 * Reads the place when the timer fires, so movements made during the wait are included.
 */
function showTooltip(viewer: SvgHelper): void {
  if (!viewer.mouseOverTooltip) return
  const { x, y } = viewer.mouseOverPlace
  eventCoordinator().showTooltip(x + tooltipOffset, y + tooltipOffset, viewer.mouseOverTooltip, 'graphics')
  viewer.isTooltipShown = true
}

function startTooltip(viewer: SvgHelper, x: number, y: number): void {
  // At most one timer is pending, and each restart begins the full wait again.
  if (viewer.mouseOverTimeout) clearTimeout(viewer.mouseOverTimeout)
  viewer.mouseOverPlace = { x, y }
  viewer.mouseOverTimeout = setTimeout(() => showTooltip(viewer), tooltipDelay)
}

/** Area selections keep the crosshair, so hovering shows nothing in them. */
function isHoverActive(viewer: SvgHelper): boolean {
  const mode = viewer.getCurrentSelectionMode()
  return !layoutData.dragging && viewer.touchMode === touchModes.NONE && mode !== 'square' && mode !== 'poly'
}

/** Tints the part under the mouse with all that belongs to it, and shows its tooltip. */
export const hovering: Subject<Hovering> = {
  onMouseEnter(event) {
    if (lastPointer.isFinger || this.wheelScroll || !isHoverActive(this)) return
    const { clientX: x, clientY: y } = event
    const isChoosing = this.getCurrentSelectionMode() !== null
    const found = this.getElementFromPos(x, y)
    if (found && found.id === this.mouseOverElemId) {
      // The tooltip moves to where the pointer now is.
      if (this.mouseOverTimeout) startTooltip(this, x, y)
      return
    }
    const isOffered =
      !isChoosing || !this.selectablePositions || this.selectablePositions.includes(polygonOf(found?.id ?? ''))
    // Has to come before the new element is stored, because it sets both hover fields to null.
    this.endHover()
    this.mouseOverElem = isOffered ? found : null
    if (!this.mouseOverElem) {
      this.element.style.cursor = 'default'
      return
    }
    this.mouseOverElemId = this.mouseOverElem.id
    // While areas are being chosen, a flag acts like the part it belongs to. Otherwise it gets a
    // fixed tooltip and no tint.
    if (isChoosing || !this.mouseOverElemId.includes('_flag')) {
      this.onMouseOver(this.mouseOverElemId, x, y)
      return
    }
    this.mouseOverTooltip = markup`${message('zozavarudu.lbl.imageEditorBtn')}`
    startTooltip(this, x, y)
  },

  onMouseLeave(event) {
    if (!isHoverActive(this) || !this.mouseOverElemId) return
    // Crossing between shapes of one area also reports a leave, so the id under the pointer
    // decides.
    if (this.getElementIdFromPos(event.clientX, event.clientY) !== this.mouseOverElemId) this.endHover()
  },

  moveTooltip(x, y) {
    if (!isHoverActive(this)) return
    this.mouseOverPlace = { x, y }
    // Before the tooltip is shown just the place is remembered; afterwards it follows at once.
    if (this.isTooltipShown) showTooltip(this)
  },

  endHover() {
    if (this.mouseOverElemId) this.onMouseOut(this.mouseOverElemId)
    this.mouseOverElemId = null
    this.mouseOverElem = null
  },

  onMouseOver(id, x, y) {
    const entries = this.getEntriesForId(id)
    const drawing = this.$svgElement
    if (!drawing) return
    if (entries.length === 0) {
      drawing.style.cursor = this.getCurrentSelectionMode() ? 'crosshair' : 'default'
      return
    }
    drawing.style.cursor = 'pointer'
    const parts = this.getPartsForEntries(entries)
    const areas = this.areas.get(polygonOf(id)) ?? []
    const shown = new Set(areas.filter((area) => area.id === withoutSuffix(id)).map(({ element }) => element))
    this.createOverlay('mouseOver', [...shown], null, false)
    // Areas whose ids share the first nine characters are left out: for ZAVID_001101 that is the
    // beginning ZAVID_001, so ZAVID_001102 gets no second tint.
    const included = this.getIncludedElements(parts)?.filter((element) => !element.id.startsWith(id.slice(0, 9)))
    if (included?.length) this.createOverlay('included', included, null, false)
    this.mouseOverTooltip = this.mouseOverFunction(parts, entries)
    if (this.mouseOverTooltip) startTooltip(this, x, y)
  },

  onMouseOut() {
    if (layoutData.dragging) return
    for (const type of ['mouseOver', 'included']) {
      const mask = this.$svgElement?.querySelector(`[id="${type}Mask${this.group}"]`)
      if (mask) this.clearMask(mask)
    }
    this.cancelTooltip()
  },

  // Stopping the timer matters as much as hiding, or a tooltip could appear after the mouse has
  // gone.
  cancelTooltip() {
    eventCoordinator().hideTooltip()
    if (this.mouseOverTimeout) clearTimeout(this.mouseOverTimeout)
    this.mouseOverTimeout = null
    this.mouseOverTooltip = null
    this.isTooltipShown = false
  },
}
