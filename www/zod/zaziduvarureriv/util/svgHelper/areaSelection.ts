import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { lastPointer } from '../lastPointer.ts'
import { compareEntriesByDvn, removeDuplicateEntries, removeHiddenEntries } from './entryLists.ts'
import { isInside, joinBoxes, middleOf, type Point } from './geometry.ts'
import { placeInContainer, pointAt } from './layout.ts'
import { enableChoice, enableOk } from './selectionWindow.ts'
import { boxInDrawing, createSvg } from './svgElements.ts'
import type { AreaSelection, Subject, SvgHelper } from './viewer.ts'

/** Drawing units within which a click counts as a click on a corner. */
const cornerSize = 5

const isNear = (a: Point, b: Point, reach: number): boolean =>
  Math.abs(a.x - b.x) <= reach && Math.abs(a.y - b.y) <= reach

/** Pixels by which a finger misses its aim. */
const fingertip = 16

/** From the first corner, where a polygon is closed. */
const reachOf = ({ svgWidth, imgWidth }: SvgHelper): number =>
  lastPointer.isFinger ? Math.max(cornerSize, (fingertip * svgWidth) / imgWidth) : cornerSize

const rectangle = (from: Point, to: Point): Point[] => [from, { x: to.x, y: from.y }, to, { x: from.x, y: to.y }, from]

/** Where a tap would meet the corner. */
const cornerBox = ({ x, y }: Point, reach: number): Point[] =>
  rectangle({ x: x - reach, y: y - reach }, { x: x + reach, y: y + reach })

const isClosed = ({ selectionPoints: points }: SvgHelper): boolean => points.length > 3 && points[0] === points.at(-1)

const rounded = (value: number): string => String(Math.round(value * 1000) / 1000)

/** A rectangle or polygon drawn over the drawing, which chooses the parts whose middle lies in it. */
export const areaSelection: Subject<AreaSelection> = {
  createSvgPoint(x, y, isPagePosition = false) {
    if (!isPagePosition) return { x, y }
    const point = pointAt(this, placeInContainer(this, x, y))
    return { x: point.x + this.svgLeft, y: point.y + this.svgTop }
  },

  addSelectionPoint(point) {
    // The area is done and its dialog on the way.
    if (isClosed(this)) return
    const [first] = this.selectionPoints
    const isOnCorner =
      first !== undefined &&
      (isNear(point, first, reachOf(this)) || isNear(point, this.selectionPoints.at(-1)!, cornerSize))
    // The second tap of a double tap: there is nothing yet that it could close.
    if (isOnCorner && this.selectionPoints.length < 3) return
    enableChoice(false)
    if (!first) {
      this.selectionPoints = [point]
      this.drawSelection()
    } else if (this.getCurrentSelectionMode() === 'square') {
      this.selectionPoints = rectangle(first, point)
      this.showSelectedParts()
    } else if (isOnCorner) {
      this.selectionPoints.push(first)
      this.showSelectedParts()
    } else {
      this.selectionPoints.push(point)
      this.drawSelection()
      if (this.selectionPoints.length > 2) enableOk(true)
    }
  },

  showCurrentSelection(pageX, pageY) {
    const corners = this.selectionPoints
    const [first] = corners
    if (!first || isClosed(this)) return
    const end = this.createSvgPoint(pageX, pageY, true)
    this.selectionPoints = this.getCurrentSelectionMode() === 'square' ? rectangle(first, end) : [...corners, end]
    this.drawSelection()
    this.selectionPoints = corners
  },

  drawSelection() {
    const [first, second] = this.selectionPoints
    // A finger leaves no line behind until its second tap, so the corner itself is shown.
    const corners = first && !second ? cornerBox(first, reachOf(this)) : this.selectionPoints
    const points = corners.map(
      ({ x, y }) =>
        `${rounded(x + this.svgWidth / 2 - this.svgLeft)},${rounded(y + this.svgHeight / 2 - this.svgTop)} `,
    )
    this.$selectionElement?.remove()
    this.$selectionElement = createSvg('polyline', {
      id: 'selectionPolygon',
      points: points.join(''),
      stroke: this.selectionColor,
      'stroke-width': '.6',
      fill: 'none',
    })
    this.element.querySelector(`[id="${this.selSvgId}"]`)?.append(this.$selectionElement)
    this.blinker()
  },

  blinker() {
    this.$selectionElement?.animate([{ opacity: 1 }, { opacity: 0.5 }], {
      duration: 300,
      direction: 'alternate',
      iterations: Infinity,
    })
  },

  showSelectedParts() {
    this.drawSelection()
    this.handOver(this.entriesInSelection())
  },

  entriesInSelection() {
    const index = selectablePartsData.entriesByGroup[this.group]
    if (!index) return []
    this.selectedElements = []
    const offered = Object.keys(index).filter((polygon) => this.selectablePositions?.includes(polygon) ?? true)
    // All at once: an outline that is added between two measurements costs a new layout of the drawing.
    this.outlineAreas(offered.flatMap((polygon) => this.areas.get(polygon) ?? []))
    const enclosed = offered.filter((polygon) => {
      const elements = this.getElementsForPositions([polygon])
      return elements?.length && this.pointInSelection(this.getMiddlePoint(elements))
    })
    const ids = enclosed.flatMap((polygon) => (this.areas.get(polygon) ?? []).map(({ id }) => id))
    for (const id of new Set(ids)) this.markElement(id)
    const entries = enclosed.flatMap((polygon) => this.getEntriesForPolygons([polygon]))
    const shown = removeHiddenEntries(selectablePartsData.partsByDvn, entries)
    return removeDuplicateEntries(shown).toSorted(compareEntriesByDvn)
  },

  pointInSelection(point) {
    return isInside(this.selectionPoints, point)
  },

  getMiddlePoint(elements) {
    return middleOf(joinBoxes(elements.map(boxInDrawing).filter((box) => box !== null)))
  },
}
