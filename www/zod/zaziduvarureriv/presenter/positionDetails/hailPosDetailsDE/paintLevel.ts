/** The hail panel names the levels of paint as Germany does. A position has them as the paint method in force numbers them. */
import { presentScale } from '../../../controller/positionsController/automaticPaint.ts'
import { catalogueLevelIn, levelConversion } from '../../../model/commonFieldData/paintScalesFormula.ts'
import type { RepairPosition } from '../../../model/records.ts'

export const levelInForce = (level: number, isPlastic = false): number =>
  levelConversion(presentScale(), isPlastic)[level]!

export const shownLevelOf = (paint: RepairPosition, isPlastic = false): number =>
  catalogueLevelIn(presentScale(), paint, isPlastic) ?? 0
