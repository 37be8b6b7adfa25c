/** Which group and which of its parts the component shows. */
import type { RequestData } from '../../global/requests.ts'
import { selectablePartsData } from '../../zaziduvarureriv/model/selectablePartsData.ts'
import { zodInstance } from '../../zaziduvarureriv/older/model/zodClass.ts'
import { drawFlags, markAreas, showDrawing } from './drawing.ts'
import { drawPartCards, drawPartList } from './partCards.ts'
import type { GroupGraphic, GroupRecord } from './records.ts'
import { ask, element, sideOf, sides, state } from './state.ts'

/**
 * `dvn` settles which part is meant when several share the polygon; without it the first side with
 * that polygon is taken. The state has to be set before the cards are drawn, as they are picked by
 * it.
 */
export function choosePolygon(polygon: string | null, dvn?: number): void {
  state.polygon = polygon
  const chosen = dvn ?? sides().find((side) => side.polygon === polygon)?.dvn
  element<HTMLSelectElement>('Part').value = String(chosen ?? '')
  markAreas()
  drawPartCards()
  element('Cards').querySelector(`[data-dvn="${chosen}"]`)?.scrollIntoView({ block: 'nearest' })
}

export function showGroup(drawing: string, group: GroupRecord | null): void {
  state.group = group
  zodInstance.currentConstructionGroupKey = group?.key ?? null
  // A group whose parts are already in the store is not added a second time.
  if (group && !selectablePartsData.partsByGroup[group.key]) selectablePartsData.addParts(group.parts, [group.key])
  element<HTMLSelectElement>('Group').value = String(group?.key ?? '')
  showDrawing(drawing)
  drawFlags()
  drawPartList()
  // Comes after the list is filled, because a select can only take a value that is among its
  // options.
  choosePolygon(null)
}

let wanted: RequestData | null = null

/** By `group`, or by `dvn` of one of its parts. */
export async function loadGroup(which: RequestData): Promise<void> {
  // The request object itself marks the latest wish. If B is asked for while A is under way, the
  // answer to A finds `wanted` changed and is dropped.
  wanted = which
  try {
    const { graphicArray, graphicData } = await ask<GroupGraphic>('getGroup', which)
    if (wanted === which) showGroup(graphicArray, JSON.parse(graphicData) as GroupRecord)
  } finally {
    // After a failure the list names the group that is still shown.
    if (wanted === which) element<HTMLSelectElement>('Group').value = String(state.group?.key ?? '')
  }
}

export async function showPart(dvn: number | string): Promise<void> {
  if (!sideOf(dvn)) await loadGroup({ dvn })
  // Looked up again after loading; if a later request has overtaken this one, the part may still
  // be missing and the choice stays as it is.
  const side = sideOf(dvn)
  if (side) choosePolygon(side.polygon ?? null, side.dvn)
}
