/**
 * The lists through which views find positions. A position enters and leaves all of them at once, so that none keeps an entry
 * under an old part, code, description, type or group.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData, type PositionsByCode } from '../../model/positionsData.ts'
import type { GroupKey, Lookup, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'

const HAIL_GROUP = 0

const isSamePosition = (one: RepairPosition, other: RepairPosition): boolean => one.internalId === other.internalId

export function removeFrom(list: RepairPosition[] | undefined, position: RepairPosition): boolean {
  const index = list?.findIndex((entry) => isSamePosition(entry, position)) ?? -1
  if (index >= 0) list!.splice(index, 1)
  return index >= 0
}

/** Puts the new record where the old one stood, else at the end. */
export function replaceIn(list: RepairPosition[], position: RepairPosition): void {
  const index = list.findIndex((entry) => isSamePosition(entry, position))
  if (index >= 0) list[index] = position
  else list.push(position)
}

const hasDvn = (position: RepairPosition): boolean => Number(position.processNumber ?? 0) !== 0
export const isKindWithDvn = ({ type }: RepairPosition): boolean => positionsData.typesWithDvn.includes(type)
const isHail = ({ type }: RepairPosition): boolean => type === inputTypes.HAIL_DAMAGE
const isGoodwill = ({ type }: RepairPosition): boolean => type === inputTypes.OPEL_GOODWILL
const isPress = (position: RepairPosition): boolean => isHail(position) && position.costComparision === 1

const partOf = ({ processNumber }: RepairPosition) => selectablePartsData.partsByDvn[processNumber ?? 0]

/** A new position shows up in every group that shows its part. */
export const groupsOfNewPosition = (position: RepairPosition): readonly GroupKey[] => {
  const key = position.constructionGroupKey ?? 0
  return partOf(position)?.constGrps ?? (key > 0 ? [key] : [])
}

/** A changed position stays in the group where it was chosen. */
export const groupsOfChangedPosition = (position: RepairPosition): readonly GroupKey[] => {
  const key = position.constructionGroupKey
  if (key && !vehicleDependentData.isHailGroup(key)) return [key]
  const part = partOf(position)
  const first = part && vehicleDependentData.getFirstGroupForPart(part)
  return first ? [first] : []
}

const typeLists = (position: RepairPosition) =>
  isHail(position) ? [inputTypes.HAIL_DAMAGE, inputTypes.GRAPHICAL] : [position.type]

/** The index that finds the position by its part or description, and the key there. */
function placeOf(position: RepairPosition): { index: Lookup<PositionsByCode>; key: string; code: string } | null {
  const code = position.repairCode
  if (!code) return null
  if (isKindWithDvn(position) && hasDvn(position)) {
    return { index: positionsData.positionsByProcessNumber, key: String(position.processNumber), code }
  }
  if (positionsData.typesWithManualPos.includes(position.type) && !hasDvn(position) && position.processName) {
    return { index: positionsData.manPositionsByName, key: position.processName.toUpperCase(), code }
  }
  return null
}

function leaveKeyedIndex(position: RepairPosition): void {
  const place = placeOf(position)
  const codes = place?.index[place.key]
  if (!codes?.[place!.code] || !isSamePosition(codes[place!.code]!, position)) return
  const { index, key, code } = place!
  delete codes[code]
  // A position of another kind on the same part and code was hidden behind this one.
  const hidden = positionsData.currentPositions.findLast((other) => {
    if (isSamePosition(other, position)) return false
    const otherPlace = placeOf(other)
    return otherPlace?.index === index && otherPlace.key === key && otherPlace.code === code
  })
  if (hidden) codes[code] = hidden
  if (Object.keys(codes).length === 0) delete index[key]
}

export function enterIndexes(position: RepairPosition, groups: readonly GroupKey[]): void {
  const listed = isKindWithDvn(position) || isGoodwill(position) ? groups : []
  for (const group of isHail(position) ? [...listed, HAIL_GROUP] : listed) {
    ;(positionsData.positionsByGroup[group] ??= []).push(position)
  }
  for (const type of typeLists(position)) (positionsData.positionsByInputType[type] ??= []).push(position)
  if (isGoodwill(position)) {
    ;(positionsData.goodwillPositionsByProcessNumber[position.processNumber ?? 0] ??= []).push(position)
  }
  if (isPress(position)) {
    positionsData.pressPositions.push(position)
    positionsData.pressMethod = position.method ?? positionsData.pressMethod
  }
  const place = placeOf(position)
  if (place) (place.index[place.key] ??= {})[place.code] = position
}

export function leaveIndexes(position: RepairPosition): void {
  for (const list of Object.values(positionsData.positionsByGroup)) removeFrom(list, position)
  for (const type of typeLists(position)) removeFrom(positionsData.positionsByInputType[type], position)
  if (isGoodwill(position)) {
    const goodwill = positionsData.goodwillPositionsByProcessNumber
    const dvn = position.processNumber ?? 0
    removeFrom(goodwill[dvn], position)
    if (goodwill[dvn]?.length === 0) delete goodwill[dvn]
  }
  removeFrom(positionsData.pressPositions, position)
  leaveKeyedIndex(position)
}

export function sortTypeLists(position: RepairPosition): void {
  for (const type of typeLists(position)) positionsData.positionsByInputType[type]?.sort(positionsData.comparePositions)
}

/** All press positions share one method; it is free again when the last of them is gone. */
export function releasePressMethod(former: RepairPosition): void {
  if (isPress(former) && positionsData.pressPositions.length === 0) positionsData.pressMethod = null
}
