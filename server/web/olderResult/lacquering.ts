/*
 * Builds the painting chapter of the older result page. The paint method is found first, because
 * it decides both the layout and what some columns of a row mean. The painted lines are then
 * sorted into main, manual, hail and spot groups, and each line becomes a row by the same steps.
 * Flat amounts for paint are listed apart from these groups.
 */
import type {
  LacqueringRecord,
  LacquerLayout,
  LacquerRow,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/lacquering/records.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { inputTypes } from '../../inputTypes.ts'
import { materialModes, paintRatesOf } from '../../calculation/paint.ts'
import { discountNote, isPaintWork, lacquerRow } from '../../calculation/result/positions.ts'
import { lacquerFactorName, valueOf } from '../../costRates/rates.ts'
import { positionRowOf, timeOf, type Written } from './rows.ts'
import { flatAmountsOn } from './surcharges.ts'
import type { ResultView } from './view.ts'

/**
 * The keys are the names that lacquerFactorName returns. A name not listed here is shown as EURO
 * by lacquerLayoutOf.
 */
const methods: Record<string, string | undefined> = {
  ManufacturerLacquerFactor: 'MANUFACTURER_SPECIFIC',
  CzLacquerFactor: 'CZ',
  CesvimapLacquerFactor: 'CESVIMAP',
  AztLacquerFactor: 'AZT',
  FullyManualLacquerFactor: 'FULLY_MANUAL',
}

/** The methods that list apart what the user has timed. */
const manualGrids = {
  CZ: ['hasCzManualLacquering', 'czManualLacqueringData'],
  CESVIMAP: ['hasCesvimapManualLacquering', 'cesvimapManualLacqueringData'],
  FULLY_MANUAL: ['hasFullyManualLacquering', 'fullyManualLacqueringData'],
} as const

export function lacquerLayoutOf({ contract, number, say, timeSystem }: ResultView, lines: CostLine[]): LacquerLayout {
  const { factor, materialMode } = paintRatesOf(contract.costRateFactors)
  // Gives false unless material is charged as a share of the wage. A percentage of 0 also leaves
  // the text empty.
  const percent = materialMode === materialModes.shareOfWage && valueOf(factor.materialFlatRatePercent)
  return {
    lacquerMethod: methods[lacquerFactorName(contract.costRateFactors)] ?? 'EURO',
    isWageAndMaterialFlatPerHour: materialMode === undefined,
    // The catalogue counts no points of material, so all material stands in the form that has no column for them.
    isLacquerMaterialFlatPercentRelevant: lines.some(({ paintMaterial }) => paintMaterial),
    lacquerMaterialFlatPercentText: percent ? `${number(percent)} %` : undefined,
    lacquerTimeUnitName: timeSystem === 'Units' ? say('Units', 'AW') : say('Hours', 'Stunden'),
  }
}

/** What a method shows in the members whose meaning depends on it. */
function ownMembers({ position }: CostLine, row: LacquerRow, method: string | undefined, view: ResultView): LacquerRow {
  // A measure of 0 is treated like a missing one, so its cell stays empty instead of showing a
  // zero.
  const measure = (value: number | null | undefined) => (value ? view.number(value) : undefined)
  const { piezasOP, inputSPD, inputSDI, inputSDE, inputLP, inputL } = position
  // The first finish that is set counts, in the order replace, overhaul, Cesvi.
  const finish = position.lacquerFinishCzReplace || position.lacquerFinishCzOverhaul || position.lacquerFinishCesvi
  const cakpMass2 = finish ? String(finish) : undefined
  // For these two methods the time is repeated in cakpAnz and the material amount in cakpMass1.
  if (method === 'CESVIMAP' || method === 'FULLY_MANUAL')
    return { cakpAnz: row.caprAnz, cakpMass1: row.caplBetrLm, cakpMass2 }
  if (method !== 'CZ') return {}
  const measures = { cakpAnz: measure(inputSPD || inputSDI || inputSDE), cakpMass1: measure(inputLP || inputL) }
  // For CZ a value in piezasOP takes precedence over the paint level. The measures replace the
  // row's own cakpAnz and cakpMass1 even when they are undefined.
  return { caplLs: piezasOP || row.caplLs, ...measures, cakpMass2 }
}

export function lacquerRowOf(line: CostLine, method: string | undefined, view: ResultView): LacquerRow {
  const { lacquerLevel, lacquerLevelDesc, materialCosts, wageCosts, total } = lacquerRow(line, view) as Written
  const position = positionRowOf(line, view, 'paint')
  const row = {
    ...position,
    cakpBenn: position.cakpBenn + discountNote(line, view),
    caplLs: lacquerLevel,
    caplLsDesc: lacquerLevelDesc,
    caplAp: line.position.workPositionNumber ?? undefined,
    caplBetrLm: materialCosts,
    caprAnz: timeOf(line.paintHours, view),
    caprBetrGes: wageCosts,
    cakpBetrGesK: total,
  }
  // The method's members come last because they must win over the common ones. They are worked out
  // from the finished row, so row has to be complete before.
  return { ...row, ...ownMembers(line, row, method, view) }
}

export function lacqueringOf(view: ResultView): LacqueringRecord | undefined {
  const lines = view.costs.lines.filter(isPaintWork)
  if (lines.length === 0) return undefined
  const layout = lacquerLayoutOf(view, lines)
  const method = layout.lacquerMethod
  // Yields the names of the flag and the list for a method with a manual grid, and undefined for
  // the others, such as AZT or EURO.
  const manualGrid = Object.entries(manualGrids).find(([name]) => name === method)?.[1]
  // The order of the tests matters, as a line goes into the first group that fits: a hail line
  // with repair code C stays with hail. Work timed by the user is set apart only if the method has
  // a manual grid, and otherwise goes into main.
  const byGrid = Object.groupBy(lines, ({ block, position: { type, repairCode, manualWorkTime } }) => {
    if (block === 'hail') return block
    if (repairCode === 'C') return 'spot'
    return manualGrid && (manualWorkTime || type === inputTypes.MANUAL) ? 'manual' : 'main'
  })
  // A group that does not occur gives undefined, so its list is left out of the chapter.
  const rowsOf = (name: keyof typeof byGrid) => byGrid[name]?.map((line) => lacquerRowOf(line, method, view))
  // In the manual grid cakpMass1 holds the time and cakpMass2 the material amount, in place of
  // what ownMembers put there.
  const manual = rowsOf('manual')?.map((row) => ({ ...row, cakpMass1: row.caprAnz, cakpMass2: row.caplBetrLm }))
  const flat = flatAmountsOn(view, 'paintLabor', 'paintMaterial')
  // groupBy creates a key only for a group with at least one line, so testing for the key tells
  // whether the grid has rows.
  return {
    ...layout,
    hasLacquering: 'main' in byGrid,
    lacqueringData: rowsOf('main'),
    ...(manualGrid && manual && { [manualGrid[0]]: true, [manualGrid[1]]: manual }),
    hasHailDamageLacquering: 'hail' in byGrid,
    hailDamageLacqueringData: rowsOf('hail'),
    hasSpotRepair: 'spot' in byGrid,
    spotRepairData: rowsOf('spot'),
    hasLacquerFlatList: flat.length > 0,
    lacquerFlatListData: flat.map(({ name, amount }) => ({ cakpBenn: name, cakpBetrGesK: amount })),
    disclaimerCZ:
      method === 'CZ'
        ? view.say(
            'The amounts of this method stand in the summary.',
            'Die Beträge dieses Verfahrens stehen in der Zusammenfassung.',
          )
        : null,
  }
}
