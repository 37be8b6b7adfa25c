/** How dents are pressed, and priced, follows the paint of their part, wherever that is changed. */
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { changeForPaint } from '../../presenter/positionDetails/hailPosDetails/underPaintFormula.ts'
import { copyForEditing, toRecord } from './copies.ts'
import { modifyPosition } from './store.ts'

const isHail = ({ type }: RepairPosition): boolean => type === inputTypes.HAIL_DAMAGE

export function fitDents(repair: RepairPosition, paint: RepairPosition): void {
  const { dataCountry } = vehicleDependentData
  const part = selectablePartsData.partsByDvn[Number(repair.processNumber)]
  const change = changeForPaint(toRecord(repair), toRecord(paint), { dataCountry, part, tables: configurationData })
  if (!change) return
  Object.assign(repair, change)
  Object.assign(paint, { costComparision: repair.costComparision, method: repair.method })
}

/** Of the parts whose paint is about to be saved. */
export function fitStoredDents(): void {
  const { newPositions, modifiedPositions } = positionsData
  const paints = [...newPositions, ...modifiedPositions].filter(
    (own) => isHail(own) && ['L', 'M'].includes(own.repairCode!),
  )
  for (const paint of paints) {
    const { I: repair } = positionsData.getPositionsAt(paint)
    if (!repair || !isHail(repair)) continue
    const copies = [copyForEditing(repair), copyForEditing(paint)] as const
    fitDents(...copies)
    for (const copy of copies) modifyPosition(copy, true)
  }
}
