/** How dents are pressed, and priced, follows the paint of their part, wherever that is changed. */
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { changeForPaint } from '../../presenter/positionDetails/hailPosDetails/underPaintFormula.ts'
import { copyForEditing, toRecord } from './copies.ts'
import { modifyPosition } from './store.ts'

/**
 * Null and undefined give false, so the empty slots of a lookup by code can be tested directly.
 */
const isHail = (position: Maybe<RepairPosition>): position is RepairPosition =>
  position?.type === inputTypes.HAIL_DAMAGE

/**
 * Changes the given objects in place and stores nothing; that is left to the caller. When
 * `changeForPaint` finds nothing to change, both stay as they are.
 */
export function fitDents(repair: RepairPosition, paint: Maybe<RepairPosition>): void {
  const { dataCountry } = vehicleDependentData
  const part = selectablePartsData.partsByDvn[Number(repair.processNumber)]
  const surroundings = { dataCountry, part, tables: configurationData }
  const change = changeForPaint(toRecord(repair), paint && toRecord(paint), surroundings)
  if (!change) return
  Object.assign(repair, change)
  // Must follow the assignment to the repair, or the paint would receive the former method and
  // `costComparision`.
  if (paint) Object.assign(paint, { costComparision: repair.costComparision, method: repair.method })
}

/** Of the parts whose paint was chosen, changed or taken out since the last save. */
export function fitStoredDents(): void {
  const { allPositions, STATE_ORIGINAL } = positionsData
  // Paint marked as removed passes the state test too. The filtered list is a separate array, so
  // storing positions in the loop does not disturb it.
  const changedPaints = allPositions.filter(
    (own) => isHail(own) && ['L', 'M'].includes(own.repairCode!) && own.internalState !== STATE_ORIGINAL,
  )
  for (const changed of changedPaints) {
    const { I: repair, L, M } = positionsData.getPositionsAt(changed)
    if (!isHail(repair)) continue
    // L goes before M if both are hail paint; with neither, `paint` is undefined and the dents are
    // fitted without it.
    const [dents, paint] = [copyForEditing(repair), [L, M].filter(isHail).map(copyForEditing)[0]]
    fitDents(dents, paint)
    modifyPosition(dents, true)
    if (paint) modifyPosition(paint, true)
  }
}
