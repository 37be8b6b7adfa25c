/*
 * Translates window coordinates into the selectable areas of the drawing and decides what a click
 * there means. The browser reports the shapes under the point, and areaAround climbs from each to
 * its selectable ancestor. click then follows the selection mode first: area modes collect a
 * point, other modes toggle areas, and without a mode the flag, the right press, Ctrl and the
 * plain click are tried in that order.
 */
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn } from '../../model/records.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { isSelectableId, polygonOf, withoutSuffix } from './drawingIds.ts'
import { eventCoordinator } from './neighbours.ts'
import { touchModes, type HitTesting, type Subject } from './viewer.ts'

/** The nearest selectable area around a shape; nothing for the background and for a drawing inside the drawing. */
function areaAround(drawing: SVGSVGElement, shape: Element | null): SVGElement | null {
  if (!shape || !drawing.contains(shape)) return null
  // The root of the drawing is an SVGSVGElement as well, so the climb ends there at the latest.
  for (let element: Element | null = shape; element; element = element.parentElement) {
    if (element instanceof SVGSVGElement) return null
    if (element instanceof SVGElement && isSelectableId(element.id)) return element
  }
  return null
}

/** Finds what lies under a window position, and acts on a click there. */
export const hitTesting: Subject<HitTesting> = {
  getElementFromPos(x, y) {
    return this.$svgElement && areaAround(this.$svgElement, document.elementFromPoint(x, y))
  },

  getElementsFromPos(x, y) {
    const found = new Set<SVGElement>()
    for (const shape of document.elementsFromPoint(x, y)) {
      const area = this.$svgElement && areaAround(this.$svgElement, shape)
      // What lies below a shape that can't be chosen is covered by it.
      if (!area) break
      // The set keeps the order of insertion, so the areas stay sorted from the top down.
      found.add(area)
    }
    return [...found]
  },

  getElementIdFromPos(x, y) {
    return this.getElementFromPos(x, y)?.id ?? null
  },
  getElementIdsFromPos(x, y) {
    return [...new Set(this.getElementsFromPos(x, y).map(({ id }) => id))]
  },

  click(x, y, ctrl = false, shift) {
    const mode = this.getCurrentSelectionMode()
    if (mode === 'square' || mode === 'poly') {
      this.addSelectionPoint(this.createSvgPoint(x, y, true))
      return
    }
    const ids = this.getElementIdsFromPos(x, y)
    if (mode) {
      const isOffered = (id: string) => !this.selectablePositions || this.selectablePositions.includes(polygonOf(id))
      // Ids that differ just in their suffix mean one area, which must be toggled once per click.
      for (const id of new Set(ids.map(withoutSuffix))) if (isOffered(id)) this.toggleElement(id)
      return
    }
    const top = ids[0]
    if (!top) return
    const parts = this.getPartsForIds(ids)
    if (top.includes('_flag')) {
      const dvns = parts.flatMap((part) => [part.dvnLeft, part.dvnRight])
      // The left number of a part is tried before the right one. If 11 has no images and 12 has
      // two, 12 is opened.
      const withImages = dvns.find((dvn): dvn is Dvn => Boolean(dvn && zodImageData.idsByDvn[dvn]?.length))
      eventCoordinator().openImageManagement(withImages ?? null)
      return
    }
    const entries = this.getEntriesForIds(ids)
    if (this.touchMode === touchModes.RIGHT_PRESS) this.rightClickFunction(x, y, parts, entries)
    else if (ctrl && this.group < configurationData.firstHailGroup) this.startMultipleSelection()
    else this.clickFunction(x, y, parts, entries, shift)
  },
}
