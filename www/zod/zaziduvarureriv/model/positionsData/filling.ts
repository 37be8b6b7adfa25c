/*
 * Rebuilds the lists and indexes of the position store from `allPositions`. A run empties them,
 * numbers each position by its place, files it, and then merges hail into the graphical list and
 * sorts the lists by kind. The indexes hold the positions themselves, not copies: a changed state
 * shows at once, but a changed part or code does not move a position to another key.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import type { GroupKey, RepairPosition } from '../records.ts'
import { selectablePartsData } from '../selectablePartsData.ts'
import { comparePositions } from './order.ts'
import { store } from './store.ts'

/** Without prototype, since descriptions and codes from outside are the keys. */
const emptyMap = <Value>(): Record<string, Value> => Object.create(null) as Record<string, Value>

/**
 * `allPositions` and the Italian overwrites stay, since the filling reads them right after this.
 */
export function resetData(): void {
  store.currentPositions = []
  store.newPositions = []
  store.modifiedPositions = []
  store.removedPositions = []
  store.pressPositions = []
  store.positionsByGroup = emptyMap()
  store.positionsByInputType = emptyMap()
  store.positionsByProcessNumber = emptyMap()
  store.goodwillPositionsByProcessNumber = emptyMap()
  store.manPositionsByName = emptyMap()
}

/**
 * Undefined keeps a position out of the group index. A positive group key of its own comes before
 * the first group of its part.
 */
function groupOf({ type, constructionGroupKey, processNumber }: RepairPosition): GroupKey | undefined {
  if (!store.typesWithDvn.includes(type) && type !== inputTypes.OPEL_GOODWILL) return undefined
  if (Number(constructionGroupKey) > 0) return constructionGroupKey!
  return selectablePartsData.partsByDvn[String(processNumber)]?.constGrps?.[0]
}

function addToIndexes(position: RepairPosition): void {
  const { type, processNumber, repairCode, processName } = position
  const group = groupOf(position)
  if (group !== undefined) (store.positionsByGroup[group] ??= []).push(position)
  if (type === inputTypes.HAIL_DAMAGE) {
    store.positionsByGroup[0]!.push(position)
    if (position.costComparision === 1) {
      store.pressPositions.push(position)
      store.pressMethod = position.method
    }
  }
  if (type === inputTypes.OPEL_GOODWILL && processNumber) {
    ;(store.goodwillPositionsByProcessNumber[processNumber] ??= []).push(position)
  }
  ;(store.positionsByInputType[type] ??= []).push(position)

  // Without a code a position is found only through the lists above.
  if (!repairCode) return
  if (processNumber && store.typesWithDvn.includes(type)) {
    const positions = (store.positionsByProcessNumber[processNumber] ??= emptyMap())
    // A later position with the same part and code takes the place of the earlier one.
    positions[repairCode] = position
  } else if (!processNumber && processName && store.typesWithManualPos.includes(type)) {
    const positions = (store.manPositionsByName[processName.toUpperCase()] ??= emptyMap())
    positions[repairCode] = position
  }
}

/** Numbers the positions anew and rebuilds everything that is made from them. */
export function initializePositions(): void {
  resetData()
  store.allPositions ??= []
  // Hail positions are pushed here without a check, so the list has to exist before the loop.
  store.positionsByGroup[0] = []
  for (const [index, position] of store.allPositions.entries()) {
    position.internalId = index
    position.internalState = store.STATE_ORIGINAL
    store.currentPositions.push(position)
    addToIndexes(position)
  }
  const hail = store.positionsByInputType[inputTypes.HAIL_DAMAGE]
  if (hail) {
    const graphical = store.positionsByInputType[inputTypes.GRAPHICAL] ?? []
    // A new array, so that the hail list itself stays as it is; joined before the sorting below,
    // which mixes both by part.
    store.positionsByInputType[inputTypes.GRAPHICAL] = [...graphical, ...hail]
  }
  for (const positions of Object.values(store.positionsByInputType)) positions!.sort(comparePositions)
  for (const [index, overwrite] of (store.italiaOverwrites ?? []).entries()) {
    overwrite.internalId = index
    overwrite.internalState = store.STATE_ORIGINAL
  }
}
