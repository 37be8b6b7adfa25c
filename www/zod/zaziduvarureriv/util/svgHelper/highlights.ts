/*
 * Colours the polygons of a vehicle drawing according to the repair positions of their parts.
 * updateHighlights compares the process numbers selected now with those of its last run, collects
 * the polygons of both, and passes each to updatePolygonHighlight. That asks highlightStateOf for
 * a short state, remembers it in highlightedPositions and turns it into attributes through the
 * table of looks. The result depends on the group shown, because hail drawings use other indexes,
 * rules and line widths.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { formattingData, type SvgAttributes } from '../../model/formattingData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { inHailRange, vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { svgFormatter } from '../svgFormatter.ts'
import { indexDvn } from './entryLists.ts'
import { highlightStateOf } from './highlightState.ts'
import type { Highlights, Subject } from './viewer.ts'

/**
 * Keyed by the state of a polygon. The empty state has no entry, as updatePolygonHighlight handles
 * it apart.
 */
const looks: Record<string, SvgAttributes | undefined> = {
  S: formattingData.svgAttribsSelSingle,
  L: formattingData.svgAttribsSelLeft,
  R: formattingData.svgAttribsSelRight,
  B: formattingData.svgAttribsSelBoth,
  H: formattingData.svgAttribsSelHail,
  HL: formattingData.svgAttribsSelHailLeft,
  HR: formattingData.svgAttribsSelHailRight,
}

/** Marks the polygons of parts with repair positions. */
export const highlights: Subject<Highlights> = {
  updateHighlights() {
    // All hail drawings share the index of the first one.
    const group = inHailRange(this.group) ? configurationData.firstHailGroup : this.group
    // Without an index for the group the method ends here and highlightedDvns stays as it was, so
    // the next successful run still knows what to take back.
    const polygonsByDvn = selectablePartsData.positionsByGroup[group]
    if (!polygonsByDvn) return
    const selected = positionsData.getSelectedProcessNumbers()
    // Parts that lost their selection must be visited too, or they would keep their colour. With
    // 11 and 21 highlighted before and 21 and 31 selected now, 11 is removed and the polygons of
    // all three are redone.
    const removed = this.highlightedDvns.filter((dvn) => !selected.includes(dvn))
    const polygons = new Set([...removed, ...selected].flatMap((dvn) => polygonsByDvn[dvn] ?? []))
    // In one go, which spares the browser from laying out the drawing for each of them.
    this.outlineAreas([...polygons].flatMap((polygon) => this.areas.get(polygon) ?? []))
    for (const polygon of polygons) this.updatePolygonHighlight(polygon, selected)
    this.highlightedDvns = [...selected]
  },

  updatePolygonHighlight(polygon, selectedDvns) {
    if (this.group === -1) return
    const hail = positionsData.getHailProcessNumbers(false)
    const state = highlightStateOf(this.getEntriesForPolygons([polygon]), {
      // Being selected is not enough: a position may be tied to another polygon of the same part.
      isMarked: (dvn) => selectedDvns.includes(dvn) && this.checkPolygonForDvnPositions(dvn, polygon),
      isHail: (dvn) => hail.includes(dvn),
      isHailDrawing: inHailRange(this.group),
    })
    const elements = this.getElementsForPositions([polygon], true) ?? []
    if (state === '') {
      delete this.highlightedPositions[polygon]
      svgFormatter.changeSvgAttributes(elements, formattingData.svgAttribsSelNone, true)
      svgFormatter.setSvgAttribute(elements, { 'stroke-opacity': '0' })
    } else {
      this.highlightedPositions[polygon] = state
      const look = this.getAttributesForState(state)
      // Narrower, so that the dashed hail outlines stand out.
      const isNarrow = inHailRange(this.group) && !state.startsWith('H')
      // The look is copied before the width is changed, because the table entry is shared by all
      // polygons with that state.
      if (look) svgFormatter.changeSvgAttributes(elements, isNarrow ? { ...look, 'stroke-width': '0.15' } : look, true)
    }
    for (const element of elements) element.setAttribute('data-selection', state)
  },

  // Besides answering, this clears outdated polygons in the stored positions, so the loop runs on
  // after a match. A position without a polygon marks each polygon of its part. One made in
  // another group is passed over, unless that group is a hail group.
  checkPolygonForDvnPositions(dvn, polygon) {
    if (vehicleDependentData.isHailGroup(this.group)) return true
    // Compared as numbers, so that leading zeros make no difference.
    const valid = (selectablePartsData.positionsByGroup[this.group]?.[dvn] ?? []).map(Number)
    let isMarked = false
    for (const position of Object.values(positionsData.positionsByProcessNumber[dvn] ?? {})) {
      if (!position) continue
      const home = position.constructionGroupKey
      if (home && home !== this.group && !vehicleDependentData.isHailGroup(home)) continue
      // A polygon that the drawing no longer has for the part says nothing.
      if (position.polygon && !valid.includes(Number(position.polygon))) position.polygon = null
      if (!position.polygon || Number(position.polygon) === Number(polygon)) isMarked = true
    }
    return isMarked
  },

  getAttributesForState: (state) => looks[state] ?? null,

  filterHailDvns: (dvns) =>
    dvns.filter((dvn) => positionsData.positionsByProcessNumber[dvn]?.I?.type === inputTypes.HAIL_DAMAGE),

  indexPositionInfo(polygon, metadata, entriesByPolygon, polygonsByDvn) {
    // A missing or unreadable number becomes NaN, which is skipped like 0.
    const dvn = Number.parseInt(metadata.getElementsByTagName('zav:dvn')[0]?.textContent ?? '', 10)
    if (dvn) indexDvn(polygon, dvn, selectablePartsData.partsByDvn, entriesByPolygon, polygonsByDvn)
  },
}
