/*
 * Draws the work chapter as a series of grids: main work, maintenance, four for hail damage and
 * one for goodwill. renderWorkChapter reads the page's data, workColumnsOf makes one set of column
 * definitions from the work record, and each grid picks from that set in its own order. All grids
 * go to drawGrids in one call, in the order in which they are listed.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { asNumber, column, columns, widths, type ResultColumn } from '../columns.ts'
import { formatters } from '../formatters.ts'
import { resultData } from '../page.ts'
import { drawGrids, onlyIf, type ChapterGrid } from '../tables.ts'
import type { WorkRecord } from './work/records.ts'

/** Goodwill work and goodwill paint name the part that they are for. */
export const goodwillPartColumn = (): ResultColumn =>
  column('capwAp', 'vehicleRepair.lbl.guaranteeGoodwillSystem.part', widths.WIDTH_COL_PARTNUMBER, 'center')

/**
 * The given places override the 2 that asNumber starts from.
 */
const marked = (decimalPlaces: number) => asNumber(formatters.numberWithManualFlagFormatter, { decimalPlaces })

export function workColumnsOf({ hideEtn, isUseWorkTimeUnitsOfManufacturer, workTimeUnitName }: WorkRecord) {
  // Falsy unless the manufacturer's units are in use and have a name; both time titles below
  // depend on it.
  const unit = isUseWorkTimeUnitsOfManufacturer && workTimeUnitName
  // The base of two columns. `time` adds the unit to the title, as in "Time⁄unit", whereas
  // `bvatTime` reads cakpAnz and shows the unit alone. Being spread from this base, `bvatTime`
  // does not get the labourTime class.
  const time = column('caprAnz', 'vehicleRepair.lbl.workingTime', widths.WIDTH_COL_WORK_TIME, 'right')
  return {
    select: columns.select(),
    code: columns.repairCode(),
    dvn: columns.processNumber(),
    number: column('capwAp', 'vehicleRepair.lbl.workingPositionNumber', widths.WIDTH_COL_PARTNUMBER, 'center', {
      visible: !hideEtn,
    }),
    name: columns.name(),
    trade: column('caprKzArbaString', 'vehicleRepair.lbl.workingType', widths.WIDTH_COL_WORK_TYPE, 'center', {
      className: 'workType',
    }),
    level: column('caprLnrStufe', 'vehicleRepair.lbl.workingLevel', widths.WIDTH_COL_WORK_LEVEL, 'center', {
      className: 'workLevel',
    }),
    time: { ...time, className: 'labourTime', title: unit ? `${time.title}⁄${unit}` : time.title },
    total: columns.total('cakpBetrGes'),
    dents: column('cakpMass1', 'vehicleRepair.lbl.dentsCount', widths.WIDTH_COL_DENTS_COUNT, 'right'),
    bvatTime: { ...time, data: 'cakpAnz', title: unit || time.title },
  }
}

/** `name` ends the ids of block and table. */
const grid = (name: string, rows: ChapterGrid['rows'], own: ResultColumn[], title?: string | Markup): ChapterGrid => ({
  blockId: `pnlCalculationResultWorking${name}`,
  tableId: `tblWorking${name}`,
  title,
  rows,
  columns: own,
})

/**
 * The four hail grids differ in their columns: the first alone has boxes to tick, and the one of
 * sums has neither codes nor numbers. Titles are passed as message keys or as markup; methodName
 * is ready text, so it goes in as markup.
 */
function hailGrids(work: WorkRecord, decimalPlaces: number | undefined): ChapterGrid[] {
  const { select, code, dvn, number, name, time, total, dents, bvatTime } = workColumnsOf(work)
  const hasDents = work.isDentsCountInProtocol === false
  // The page's decimalPlaces win over the usual ones, even when they are 0. Without them the
  // Commission's grid shows 0 places and the BVAT grid 2. The undefined className must follow the
  // spread to take totalAmount away.
  const hailTotal = (usualPlaces: number) => ({
    ...total,
    className: undefined,
    ...marked(decimalPlaces ?? usualPlaces),
  })
  const described = (hasNumber: unknown) => [code, dvn, ...onlyIf(hasNumber, number), name, ...onlyIf(hasDents, dents)]
  return [
    grid(
      'HailDamage',
      work.hailDamageWorkingData,
      [select, ...described(true), time, total],
      'zozavarudu.lbl.hailDamageCostComparePrePull',
    ),
    grid(
      'HailDamageDtComm',
      work.hailDamageDtCommWorkingData,
      [...described(work.hasDamageDtCommItemNumber !== false), ...onlyIf(work.hasHailDamageFlat, hailTotal(0))],
      markup`${message('vehicleRepair.lbl.hailDamageMethod')}&nbsp;${message('vehicleRepair.lbl.hailDamageDtCommision')}`,
    ),
    grid('HailDamageDtCommSumm', work.hailDamageDtCommSummWorkingData, [
      name,
      ...onlyIf(hasDents, { ...dents, ...marked(0) }),
      time,
      total,
    ]),
    grid(
      'HailDamageBvat',
      work.hailDamageBvatWorkingData,
      [...described(work.hasHailDamageBvatItemNumber), bvatTime, hailTotal(2)],
      work.methodName && markup`${work.methodName}`,
    ),
  ]
}

export function renderWorkChapter(): void {
  // The default lets the chapter run without a work record: the grids then get no rows.
  const { work = {}, decimalPlaces } = resultData()
  const { select, code, dvn, number, name, trade, level, time, total } = workColumnsOf(work)
  // The common tail of the main, maintenance and goodwill grids.
  const priced = [name, trade, level, time, total]
  const all = [select, code, dvn, number, ...priced]
  // The main grid's rows depend on workingDataSubgrid being there. For goodwill the flag decides:
  // if it is set without data, the grid gets an empty list and not undefined.
  drawGrids('pnlWork', 'pnlCalculationResultWorking', [
    grid('Main', work.workingDataSubgrid && work.workingDataJson, all),
    grid('Maintenance', work.maintenanceWorkingData, all, 'vehicleRepair.lbl.maintenance'),
    ...hailGrids(work, decimalPlaces),
    grid(
      'GoodwillSystem',
      work.hasGuaranteeGoodwillData && (work.guaranteeGoodwillData ?? []),
      [code, dvn, goodwillPartColumn(), ...priced],
      'vehicleRepair.lbl.guaranteeGoodwillSystem',
    ),
  ])
}
