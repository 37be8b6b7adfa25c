/** The columns of paint work at risk. They go by the risk's own method, which need not be that of the repair. */
import { message } from '../../../../../global/zavInstance.ts'
import { asNumber, column, type ResultColumn } from '../../columns.ts'
import { formatters } from '../../formatters.ts'
import { amountColumns, baseColumns } from '../lacquering/columns.ts'
import type { LacquerLayout } from '../lacquering/records.ts'
import type { RiskExtensionRecord } from './records.ts'

const [measureWidth, wideWidth] = [90, 250]

/**
 * The measures share width, alignment and class; a caller chooses just the member and the title.
 */
const measure = (data: string, titleKey: string): ResultColumn =>
  column(data, titleKey, measureWidth, 'center', { className: 'lacquerMeasure' })

/**
 * The number format is spread last so that it wins over what the plain measure brings. The same
 * member holds scratches for CZ and material costs for CESVIMAP, hence the title as a parameter.
 */
const markedMeasure = (titleKey: string): ResultColumn => ({
  ...measure('cakpMass1', titleKey),
  ...asNumber(formatters.numberWithManualFlagFormatter),
})

/** Only the manufacturer's method has the risk say how its material is paid, unless nothing else is painted. */
function layoutOf(risk: RiskExtensionRecord, lacquering: LacquerLayout | undefined): LacquerLayout {
  // With AZT and a painting beside it the flags come from the painting, without one from the risk.
  // With the manufacturer's method a risk without flags stays without them, whatever the painting
  // says.
  const material = risk.lacquerMethod === 'MANUFACTURER_SPECIFIC' ? risk : (lacquering ?? risk)
  return {
    lacquerMethod: risk.lacquerMethod,
    lacquerTimeUnitName: lacquering?.lacquerTimeUnitName ?? message('vehicleRepair.lbl.workingTime'),
    isWageAndMaterialFlatPerHour:
      risk.hasSummaryLacquerWorkAndMaterial || lacquering?.isLacquerWorkMaterialFlatAmountRelevant,
    isLacquerMaterialRelevant: material.isLacquerMaterialRelevant,
    isLacquerMaterialFlatPercentRelevant: material.isLacquerMaterialFlatPercentRelevant,
  }
}

export function riskLacquerColumns(risk: RiskExtensionRecord, lacquering: LacquerLayout | undefined): ResultColumn[] {
  // Both baseColumns and amountColumns must get this layout and not the painting's, or the columns
  // would follow the method of the repair.
  const layout = layoutOf(risk, lacquering)
  const { select: box, level, dvn, levelName, number, name, material, time, wage, total } = baseColumns(layout)
  // Without its render the first column keeps its place but offers no box to tick.
  const select = { ...box, render: undefined }
  const wide = { ...levelName, width: wideWidth }
  const finish = column('cakpMass2', 'vehicleRepair.lbl.finish', wideWidth, 'center')
  switch (risk.lacquerMethod) {
    // The name of the level comes after the part's name here, and only this method passes on the
    // material unit of the painting.
    case 'MANUFACTURER_SPECIFIC':
      return [
        select,
        level,
        dvn,
        number,
        name,
        levelName,
        ...amountColumns(layout, lacquering?.lacquerMaterialUnitName),
      ]
    // cakpAnz is the painted area here and a time for CESVIMAP. Neither method has columns for
    // wage or total.
    case 'CZ': {
      const area = measure('cakpAnz', 'vehicleRepair.lbl.lacquerPaintArea')
      return [select, level, dvn, wide, name, finish, area, markedMeasure('vehicleRepair.lbl.lacquerPaintScratch')]
    }
    // The one method without the level column.
    case 'CESVIMAP': {
      const hours = measure('cakpAnz', 'vehicleRepair.lbl.time')
      return [select, dvn, wide, name, finish, hours, markedMeasure('vehicleRepair.lbl.materialCosts')]
    }
    // Material stands before time in a fixed order, whatever the material flags say.
    case 'AZT':
      return [select, level, dvn, levelName, name, material, time, wage, total]
    // Also taken when the risk names no method. The amount columns then depend on the material
    // flags in the layout.
    default:
      return [select, level, dvn, levelName, name, ...amountColumns(layout)]
  }
}
