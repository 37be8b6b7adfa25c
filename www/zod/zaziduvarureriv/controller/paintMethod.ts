/** Each paint method numbers its levels in its own way, so work that was entered under one goes on the scale of the next. */
import { activityRelatedData, type LacquerMethod } from '../model/activityRelatedData.ts'
import { isPlastic } from '../model/commonFieldData/lacquerScales.ts'
import { levelConversion, withMovedLevel, type PaintScale } from '../model/commonFieldData/paintScalesFormula.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { ModificationsRecord, RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'

const scaleOf = (method: LacquerMethod): PaintScale => ({ method, dataCountry: vehicleDependentData.dataCountry })

function moved(position: RepairPosition, from: PaintScale, to: PaintScale): RepairPosition {
  const part = selectablePartsData.partsByDvn[Number(position.processNumber)]
  return withMovedLevel(position, { from, to, isPlastic: isPlastic(part?.lacquerPartType) })
}

function followMethod(from: PaintScale, to: PaintScale): void {
  // Those that the server has come from there, as it numbers them now.
  for (const position of [...positionsData.newPositions, ...positionsData.modifiedPositions]) {
    const { lacquerLevel = null, piezasOP = null, formerPaintLevel = null } = moved(position, from, to)
    Object.assign(position, { lacquerLevel, piezasOP, formerPaintLevel })
  }
  Object.assign(vehicleDependentData, {
    lacquerLevelConvMetal: levelConversion(to, false),
    lacquerLevelConvPlastic: levelConversion(to, true),
  })
  configurationData.plasticRepairFactors = configurationData.plasticRepairFactors.map((factor) => {
    if (!factor) return factor
    const { lacquerLevel } = withMovedLevel(
      { type: 1, lacquerLevel: factor.lacquerLevel },
      { from, to, isPlastic: true },
    )
    return { ...factor, lacquerLevel: lacquerLevel ?? factor.lacquerLevel }
  })
}

/** Takes over the cost rates that the server has got. */
export function takeCostRates(rates: object): void {
  const from = scaleOf(activityRelatedData.getLacquerMethod())
  activityRelatedData.initializeData(rates)
  const to = scaleOf(activityRelatedData.getLacquerMethod())
  if (from.method !== to.method) followMethod(from, to)
}

/** Work that has waited on the device while the calculation got another paint method. */
export function onPresentScale(work: ModificationsRecord, method: LacquerMethod): ModificationsRecord {
  const [from, to] = [scaleOf(method), scaleOf(activityRelatedData.getLacquerMethod())]
  if (from.method === to.method) return work
  const move = (position: RepairPosition): RepairPosition => moved(position, from, to)
  return { ...work, added: work.added.map(move), modified: work.modified.map(move) }
}
