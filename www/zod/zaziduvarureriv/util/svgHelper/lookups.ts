/*
 * Translates ids of shapes in the drawing into graphic entries and parts, and dvns back into
 * elements. Ids are reduced to polygons, looked up among the entries of the current group and then
 * resolved to parts; the way back leads from the positions of a dvn to the viewer's areas. Nothing
 * is cached here, so a change of group counts from the next call.
 */
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { polygonOf, withoutSuffix } from './drawingIds.ts'
import { entriesOfPolygons, partsOfEntries, removeHiddenEntries } from './entryLists.ts'
import type { Lookups, Subject } from './viewer.ts'

/** From the areas of the drawing to graphic entries and parts, and back. */
export const lookups: Subject<Lookups> = {
  getEntriesForPolygons(polygons) {
    return entriesOfPolygons(selectablePartsData.entriesByGroup[this.group], polygons)
  },

  getEntriesForIds(ids) {
    // A mark and the area below it, or two shapes of a part, are one choice.
    const polygons = [...new Set(ids.map(polygonOf))]
    return removeHiddenEntries(selectablePartsData.partsByDvn, this.getEntriesForPolygons(polygons))
  },
  getEntriesForId(id) {
    return this.getEntriesForIds([id])
  },

  getPartsForEntries: (entries) => partsOfEntries(selectablePartsData.partsByDvn, entries),
  getPartsForIds(ids) {
    return this.getPartsForEntries(this.getEntriesForIds(ids))
  },

  // Null means that no positions were given, while positions without an area give an empty array.
  // The outer Set keeps an element that several areas share from being returned twice.
  getElementsForPositions(positions, includePaths = false) {
    if (positions.length === 0) return null
    const areas = [...new Set(positions)].flatMap((polygon) => this.areas.get(polygon) ?? [])
    this.outlineAreas(areas)
    return [...new Set(areas.map((area) => (includePaths && area.path) || area.outline || area.element))]
  },

  getElementsForDvn(dvn) {
    const polygons = selectablePartsData.positionsByGroup[this.group]?.[dvn]
    return polygons ? this.getElementsForPositions(polygons) : null
  },

  getIncludedElements(parts) {
    const polygonsByDvn = selectablePartsData.positionsByGroup[this.group]
    const dvns = parts.flatMap((part) => part.includedDvns ?? [])
    return this.getElementsForPositions(dvns.flatMap((dvn) => polygonsByDvn?.[dvn] ?? []))
  },

  getMarkedElements(id) {
    // Areas can share a polygon, so only those with the same id, apart from its suffix, are taken.
    const areas = (this.areas.get(polygonOf(id)) ?? []).filter((area) => area.id === withoutSuffix(id))
    this.outlineAreas(areas)
    return areas.map((area) => area.path ?? area.outline ?? area.element)
  },
}
