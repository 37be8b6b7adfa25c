/*
 * Writes the work chapter: its lines are grouped by block, and each block fills its own grid, with
 * the optional lines behind the common ones. Hail lines are divided once more by the method of
 * dent repair, because their grids want amounts and times in different forms. All rows start from
 * the same work row, which the chapter of risks and extensions uses too. Grids without rows are
 * left undefined, as the page would draw an empty list.
 */
import type { WorkRecord, WorkRow } from '../../../www/zod/mervalo/calculationResult/older/chapters/work/records.ts'
import { isPrePress } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/variantFormula.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { dentMethodOf } from '../../calculation/hail.ts'
import { isHailRepair } from '../../calculation/hail/dentWork.ts'
import { sum, sumOfHours } from '../../calculation/money.ts'
import { dentsOf, hailRow, isWork, optionalRow } from '../../calculation/result/positions.ts'
import { positionRowOf, timeOf, unlessEmpty, type Written } from './rows.ts'
import type { ResultView } from './view.ts'

export function workRowOf(line: CostLine, view: ResultView): WorkRow {
  // Both writers fill cells of the same names, so the rest of the row need not know which one was
  // used.
  const write = line.block === 'optional' ? optionalRow : hailRow
  const { workType, workLevel, dentsCount, total } = write(line, view) as Written
  // For goodwill the number in this column is the part number, for other lines that of the work
  // position.
  return {
    ...positionRowOf(line, view, 'work'),
    capwAp: (line.block === 'goodwill' ? line.partNumber : line.position.workPositionNumber) ?? undefined,
    caprKzArbaString: workType,
    caprLnrStufe: workLevel,
    caprAnz: timeOf(line.hours, view),
    cakpMass1: dentsCount,
    cakpBetrGes: total,
  }
}

/** For the grids that write the amount themselves. A repair that has no price says so. */
function withPlainAmount(line: CostLine, view: ResultView): WorkRow {
  const row = workRowOf(line, view)
  // The comparison is between written texts. If the cell holds just the labour as money, the bare
  // number replaces it; any other text, such as a note on a missing price, is kept.
  return { ...row, cakpBetrGes: row.cakpBetrGes === view.money(line.labor) ? line.labor : row.cakpBetrGes }
}

/** The Commission pays times by the kind of work, below its rows. Only a flat wage stands in its row. */
function commission(lines: CostLine[], view: ResultView): WorkRecord {
  const { money, say } = view
  // A map keeps the keys as they are. As keys of an object they would turn into text, and "false"
  // would then count as pulling.
  const timed = Map.groupBy(
    lines.filter(({ hours }) => hours),
    ({ position }) => isPrePress(position),
  )
  // A count of 0 dents leaves the cell empty.
  const sums = [...timed].map(([isPulled, own]) => ({
    cakpBenn: isPulled ? say('Pulling', 'Vorziehen') : say('Pressing', 'Drücken'),
    cakpMass1: sum(own.map(dentsOf)) || undefined,
    caprAnz: timeOf(sumOfHours(own.map(({ hours }) => hours)), view),
    cakpBetrGes: money(sum(own.map(({ labor }) => labor))),
  }))
  // A line with hours loses its amount here because the sums contain it: 1.5 hours for 90 show 90
  // under the kind of work. A flat wage of 90 without hours keeps it in the row and enters no sum.
  const rows = lines.map((line) => ({ ...withPlainAmount(line, view), ...(line.hours && { cakpBetrGes: undefined }) }))
  return {
    hailDamageDtCommWorkingData: unlessEmpty(rows),
    hailDamageDtCommSummWorkingData: unlessEmpty(sums),
    hasHailDamageFlat: lines.some(({ hours }) => !hours),
  }
}

/** The BVAT grid has a title of our choice, so it also takes the methods that have no grid. */
function hail(lines: CostLine[], view: ResultView): WorkRecord {
  // False for work that is no hail repair, which therefore ends among the others.
  const methodOf = ({ position }: CostLine) => isHailRepair(position) && dentMethodOf(position, view.contract).block
  const byGrid = Object.groupBy(lines, (line) => {
    if (methodOf(line) === 'HailGerComm') return 'byCommission'
    // Pressing under the same method does not belong in the grid for pulling and goes to the
    // others.
    return methodOf(line) === 'HailPrePress' && isPrePress(line.position) ? 'pulled' : 'others'
  })
  const { byCommission = [], pulled, others } = byGrid
  // Undefined when there are no others, so the title then has no addition; a single line of
  // another method also removes it.
  const isBvat = others?.every((line) => methodOf(line) === 'HailBvat')
  return {
    isDentsCountInProtocol: !lines.some(dentsOf),
    hailDamageWorkingData: pulled?.map((line) => workRowOf(line, view)),
    ...commission(byCommission, view),
    hailDamageBvatWorkingData: others?.map((line) => ({
      ...withPlainAmount(line, view),
      cakpAnz: timeOf(line.hours, view),
    })),
    methodName: view.say('Hail damage', 'Hagelschaden') + (isBvat ? ', BVAT' : ''),
  }
}

export function workOf(view: ResultView): WorkRecord | undefined {
  const { costs, say, timeSystem } = view
  // Optional work is not among the counted lines and has to be fetched from the possible ones.
  const lines = [...costs.lines.filter(isWork), ...costs.possibleLines.filter(({ block }) => block === 'optional')]
  if (lines.length === 0) return undefined
  // Blocks without a variable of their own gather in the rest, from which only the hail lines are
  // read.
  const { common = [], optional = [], maintenance, goodwill, ...others } = Object.groupBy(lines, ({ block }) => block)
  const rowsOf = (own: CostLine[] | undefined) => unlessEmpty(own?.map((line) => workRowOf(line, view)) ?? [])
  return {
    workingDataJson: rowsOf([...common, ...optional]),
    workingDataSubgrid: {},
    maintenanceWorkingData: rowsOf(maintenance),
    ...hail(others.hail ?? [], view),
    hasGuaranteeGoodwillData: goodwill !== undefined,
    guaranteeGoodwillData: rowsOf(goodwill),
    hideEtn: !lines.some(({ position }) => position.workPositionNumber),
    isUseWorkTimeUnitsOfManufacturer: timeSystem === 'Units',
    workTimeUnitName: say('Units', 'AW'),
  }
}
