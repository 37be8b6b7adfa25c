/** The hail panel names the levels of paint as Germany does. A position has them as the paint method in force numbers them. */
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import {
  catalogueLevelIn,
  levelConversion,
  type PaintScale,
} from '../../../model/commonFieldData/paintScalesFormula.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'

const presentScale = (): PaintScale => ({
  method: activityRelatedData.getLacquerMethod(),
  dataCountry: vehicleDependentData.dataCountry,
})

export const levelInForce = (level: number, isPlastic = false): number =>
  levelConversion(presentScale(), isPlastic)[level]!

export const shownLevelOf = (paint: RepairPosition, isPlastic = false): number =>
  catalogueLevelIn(presentScale(), paint, isPlastic) ?? 0
