/** The columns of the paint work, by its method and by how its material is paid. */
import { message } from '../../../../../global/zavInstance.ts'
import { asNumber, column, columns, widths, type ResultColumn } from '../../columns.ts'
import { onlyIf } from '../../tables.ts'
import { goodwillPartColumn } from '../work.ts'
import type { LacquerLayout } from './records.ts'

const [measureWidth, wideWidth] = [132, 200]

/**
 * The same member can hold different things by method, so the title is given with each use:
 * `cakpAnz` is an area for CZ and a working time for Cesvimap.
 */
const measure = (data: string, titleKey: string, className?: string): ResultColumn =>
  column(data, titleKey, measureWidth, 'center', { className })

/**
 * Gives the stock of columns from which the other builders pick by name and set the order. It is
 * built anew for each layout, because the width of the level name, the wage title and the time
 * title depend on it.
 */
export function baseColumns(layout: LacquerLayout) {
  const { WIDTH_COL_LACQUER_LEVEL: levelWidth, WIDTH_COL_PARTNUMBER: numberWidth } = widths
  const describedWidth = layout.lacquerMethod === 'MANUFACTURER_SPECIFIC' ? 2 * levelWidth : numberWidth
  const wageKey = layout.isWageAndMaterialFlatPerHour
    ? 'vehicleRepair.lbl.lacquerWageAndMaterial'
    : 'vehicleRepair.lbl.lacquerWage'
  // An empty time unit name adds no title, so the one for hours stays.
  return {
    select: columns.select(),
    level: column('caplLs', 'vehicleRepair.lbl.lacquerLevelAbbr', levelWidth, 'center', { className: 'lacquerLevel' }),
    dvn: columns.processNumber(),
    levelName: column('caplLsDesc', 'vehicleRepair.lbl.lacquerLevel', describedWidth, 'center', {
      className: 'lacquerLevelDesc',
    }),
    number: column('caplAp', 'vehicleRepair.lbl.workingPositionNumber', measureWidth, 'center', { className: 'apn' }),
    name: columns.name({ className: 'description' }),
    points: column('cakpAnz', 'vehicleRepair.lbl.lacquerCountOfMaterial', widths.WIDTH_COL_LACQUERPOINTS, 'center', {
      className: 'materialPoints',
    }),
    material: column(
      'caplBetrLm',
      'vehicleRepair.lbl.lacquerMaterial',
      widths.WIDTH_COL_LACQUER_MATERIAL_PRICE,
      'right',
      {
        className: 'materialPrice',
      },
    ),
    time: column('caprAnz', 'vehicleRepair.lbl.hours', widths.WIDTH_COL_WORK_TIME, 'right', {
      className: 'workTime',
      ...(layout.lacquerTimeUnitName && { title: layout.lacquerTimeUnitName }),
    }),
    wage: column('caprBetrGes', wageKey, widths.WIDTH_COL_LACQUER_WAGE, 'right', { className: 'labourCosts' }),
    total: columns.total('cakpBetrGesK'),
  }
}

/** What follows the description with the Euro method and the manufacturer's. */
export function amountColumns(
  layout: LacquerLayout,
  pointsTitle = message('vehicleRepair.lbl.lacquerCountOfMaterial'),
) {
  const { points, material, time, wage, total } = baseColumns(layout)
  // Points rule out the percentage: with both flags set, the material stands here before the time
  // and the percent text is not used. A missing unit name from the caller falls back to the
  // default title, but an empty string would be kept as the title.
  if (layout.isLacquerMaterialRelevant) return [{ ...points, title: pointsTitle }, material, time, wage, total]
  // The empty parts are dropped before joining, so a missing percent text leaves no trailing
  // space.
  const title = [material.title, layout.lacquerMaterialFlatPercentText].filter(Boolean).join(' ')
  return [time, wage, ...onlyIf(layout.isLacquerMaterialFlatPercentRelevant, { ...material, title }), total]
}

/**
 * The order matters beyond this grid, since `goodwillColumns` overwrites the entry at index 3.
 * That is the position number for the manufacturer's method, the level name for CZ and the name
 * for AZT. A list must therefore have at least four entries, or `with` throws.
 */
export function mainColumns(layout: LacquerLayout): ResultColumn[] {
  const { select, level, dvn, levelName, number, name, material, time, wage, total } = baseColumns(layout)
  const wide = { ...levelName, width: wideWidth }
  // A copy of the level name column that reads another member; it keeps the width and the class.
  const finish = { ...wide, data: 'cakpMass2', title: message('vehicleRepair.lbl.finish') }
  switch (layout.lacquerMethod) {
    case 'MANUFACTURER_SPECIFIC':
      return [select, level, dvn, number, name, levelName, ...amountColumns(layout, layout.lacquerMaterialUnitName)]
    case 'CZ': {
      const area = measure('cakpAnz', 'vehicleRepair.lbl.lacquerPaintArea', 'materialPoints')
      const scratches = measure('cakpMass1', 'vehicleRepair.lbl.lacquerPaintScratch', 'paintScratches')
      return [select, level, dvn, wide, name, finish, area, scratches]
    }
    case 'CESVIMAP':
    case 'FULLY_MANUAL': {
      const hours = measure('cakpAnz', 'vehicleRepair.lbl.workingTime', 'materialPoints')
      return [select, dvn, wide, name, finish, hours, measure('cakpMass1', 'vehicleRepair.lbl.materialCosts')]
    }
    case 'AZT':
      return [select, dvn, levelName, name, material, time, wage, total]
    default:
      // `manualMode` counts only here, for a method not named above. It puts the position number
      // in place of the process number and shows the material without asking the material flags.
      return layout.manualMode
        ? [select, level, number, levelName, name, material, time, wage, total]
        : [select, level, dvn, levelName, name, ...amountColumns(layout)]
  }
}

/**
 * The caller decides on the level name, because the flag for it differs between the manual grids.
 * In these grids `cakpMass1` is the time and `cakpMass2` the material, unlike in the main one,
 * where they are scratches or costs and the finish.
 */
export function manualColumns(layout: LacquerLayout, hasLevel: unknown): ResultColumn[] {
  const { select, dvn, levelName, name } = baseColumns(layout)
  const className = layout.lacquerMethod === 'CZ' ? 'paintScratches' : undefined
  return [
    select,
    dvn,
    ...onlyIf(hasLevel, levelName),
    name,
    measure('cakpMass1', 'vehicleRepair.lbl.lacquerTime', className),
    measure('cakpMass2', 'vehicleRepair.lbl.lacquerMaterialOnly', className),
  ]
}

export function spotRepairColumns(layout: LacquerLayout): ResultColumn[] {
  const { select, dvn, number, name, material, time, wage, total } = baseColumns(layout)
  // The material is shown here whatever the material flags say, and without its points.
  return [select, dvn, ...onlyIf(layout.hasSpotRepairItemNumber, number), name, material, time, wage, total]
}

export function flatColumns(layout: LacquerLayout): ResultColumn[] {
  const { name, total } = baseColumns(layout)
  return [name, total]
}

/**
 * Shared by the weights and the goodwill amount, where 2.6 is shown as 3.
 */
const wholeNumber = () => asNumber(undefined, { decimalPlaces: 0 })

export const weightColumns = (): ResultColumn[] => [
  columns.select(),
  column('caksBenn', 'vehicleRepair.lbl.material', undefined, 'left'),
  column('caksSum', 'vehicleRepair.lbl.weightGrams', measureWidth, 'center', wholeNumber()),
]

/** The part takes the fourth place, whatever the method has there. */
export const goodwillColumns = (layout: LacquerLayout): ResultColumn[] =>
  mainColumns(layout)
    .map((own) => (own.data === 'cakpAnz' ? { ...own, ...wholeNumber() } : own))
    .with(3, goodwillPartColumn())
