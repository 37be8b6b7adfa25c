import type { RepairPosition } from '../www/zod/zaziduvarureriv/model/records.ts'
import { furtherWork } from './sampleCar/furtherWork.ts'
import { carWork } from './sampleCar/sampleCar.ts'

/** What one position costs, and what its amounts are made of. */
export interface CostLine {
  position: RepairPosition
  parts: number
  hours: number
  wage: number
  labor: number
  paintHours: number
  paintWage: number
  paintLabor: number
  paintMaterial: number
}

/** Euros, each rounded to cents before it is added up, so that the amounts on paper give the total. */
export interface Costs {
  lines: CostLine[]
  parts: number
  smallParts: number
  labor: number
  paintLabor: number
  paintMaterial: number
  paint: number
  hours: number
  paintHours: number
  net: number
  tax: number
  gross: number
}
export type CostRates = Record<string, Record<string, unknown> | undefined>

export const taxPercentage = 19
/** Positions that say what must not be calculated. */
const uncalculated = new Set([4, 8])
/** Their time is that of one piece, like every price. */
const timedByPiece = new Set([13, 14])
const paintCodes = new Set(['L', 'M', 'C'])
const typedByHand = 2
/** A typed line keeps the price that it had as another kind of work, where nobody sees it. */
const hasPrice = ({ type, repairCode }: RepairPosition): boolean =>
  type !== typedByHand || ['E', '/', 'R', 'N'].includes(repairCode ?? '')
const wageNames: Record<number, string> = { 1: 'mechanic', 2: 'body', 3: 'electric', 60: 'dent' }

/** Half a cent counts as a whole one, also where a binary fraction is a little less than what people write. */
const cents = (value: number): number => Math.round(Number((value * 100).toPrecision(12))) / 100
const sum = (values: number[]): number => cents(values.reduce((total, value) => total + value, 0))
const rate = (factor: unknown): number => Number((factor as { value?: number } | undefined)?.value ?? 0)

/** What an hour costs. A level without a wage of its own is paid like the next lower one, level 0 not at all. */
function wageOf({ workType, workLevel }: RepairPosition, { LabourCostFactor: wages = {} }: CostRates): number {
  const name = wageNames[Number(workType)] ?? 'body'
  if (name === 'dent' && wages.dentWage) return rate(wages.dentWage)
  const wanted = Number(workLevel ?? 1)
  for (let level = wanted < 0 ? 1 : wanted; level > 0; level--) {
    const wage = wages[`${name === 'dent' ? 'body' : name}Wage${level}`]
    if (wage) return rate(wage)
  }
  return 0
}

/** The hours of the catalogue, as the user changed them. */
function hoursOf({ manualWorkTime, time, supplementDifficulty }: RepairPosition, given: number | undefined): number {
  const entered = Number(time ?? 0)
  switch (manualWorkTime) {
    case 1:
      return entered
    case 3:
      return (given ?? 0) + entered
    case 4:
      return Math.max(0, (given ?? 0) - entered)
    case 5:
      return (given ?? 0) + Number(supplementDifficulty ?? 0)
    case 6:
      return 0
    default:
      return given ?? entered
  }
}

const listedWork = new Map(furtherWork('en').additionalRepairProcesses.map((process) => [Number(process.dvn), process]))

function lineOf(position: RepairPosition, costRates: CostRates): CostLine {
  const { processNumber, repairCode, manualWorkTime, workFlatRate, lacquerLevel, lacquerMaterial } = position
  const work = carWork.get(Number(processNumber))
  const listed = listedWork.get(Number(processNumber))
  const amount = Number(position.amount) || 1
  const line = { position, parts: 0, hours: 0, wage: 0, labor: 0 }
  const paint = { paintHours: 0, paintWage: 0, paintLabor: 0, paintMaterial: 0 }

  if (paintCodes.has(repairCode ?? '')) {
    // Level 0 stands for no paint.
    const given = work?.lacquer?.[Number(lacquerLevel ?? 4)]
    const isFlat = manualWorkTime === 6
    paint.paintHours = hoursOf(position, given?.hours)
    paint.paintWage = rate(costRates.EuroLacquerFactor?.wage)
    paint.paintLabor = cents(paint.paintHours * paint.paintWage)
    // A spot repair keeps a kind of material there, not an amount.
    const material = (repairCode === 'C' ? null : lacquerMaterial) ?? given?.material
    paint.paintMaterial = cents(Number(position.price ?? (isFlat ? 0 : (material ?? 0))))
    return { ...line, ...paint }
  }
  const partPrice = repairCode === 'E' ? work?.price : listed?.price
  line.parts = hasPrice(position) ? cents(Number(position.price ?? partPrice ?? 0) * amount) : 0
  line.hours = hoursOf(position, work?.hours[repairCode ?? ''] ?? listed?.time ?? undefined)
  if (timedByPiece.has(position.type)) line.hours *= amount
  line.wage = wageOf(position, costRates)
  line.labor = cents(manualWorkTime === 2 ? Number(workFlatRate ?? 0) : line.hours * line.wage)
  return { ...line, ...paint }
}

/**
 * Adds up parts, work and paint, a percentage of the parts for small parts, and the tax. Discounts, overlaps of work and supplements
 * are left out, so that everybody can check the sums by hand.
 */
export function calculate(positions: readonly RepairPosition[], costRates: CostRates): Costs {
  const lines = positions.filter(({ type }) => !uncalculated.has(type)).map((position) => lineOf(position, costRates))
  const total = (name: Exclude<keyof CostLine, 'position'>): number => sum(lines.map((line) => line[name]))
  const parts = total('parts')
  const smallParts = cents((parts * Number(costRates.SparePartFactor?.smallSparePartPercentOfWage ?? 0)) / 100)
  const labor = total('labor')
  const paint = sum([total('paintLabor'), total('paintMaterial')])
  const net = sum([parts, smallParts, labor, paint])
  const tax = cents((net * taxPercentage) / 100)
  return {
    lines,
    parts,
    smallParts,
    labor,
    paintLabor: total('paintLabor'),
    paintMaterial: total('paintMaterial'),
    paint,
    hours: total('hours'),
    paintHours: total('paintHours'),
    net,
    tax,
    gross: sum([net, tax]),
  }
}

/** A case's calculation has its amounts under these names. */
export const resultFields = ({ parts, labor, paint, smallParts, net, tax, gross }: Costs) => ({
  result_costs_parts: parts,
  result_costs_labor: labor,
  result_costs_paint: paint,
  result_costs_additional: smallParts,
  result_costs_repair_net: net,
  result_costs_repair_tax: tax,
  result_costs_repair_gross: gross,
  result_claims_amount_net: net,
  result_claims_amount_tax: tax,
  result_claims_amount_gross: gross,
})

/** Where the wages of a case's calculation stand in the cost rates of its contract. */
const wageFields = [
  ...[1, 2, 3].flatMap((level) => [
    [`mechanic${level}`, 'LabourCostFactor', `mechanicWage${level}`],
    [`carBody${level}`, 'LabourCostFactor', `bodyWage${level}`],
    [`electric${level}`, 'LabourCostFactor', `electricWage${level}`],
  ]),
  ['dents', 'LabourCostFactor', 'dentWage'],
  ['lacquer', 'EuroLacquerFactor', 'wage'],
] as [field: string, factor: string, wage: string][]

export const repairWages = (costRates: CostRates): Record<string, number> =>
  Object.fromEntries(
    wageFields.flatMap(([field, factor, wage]) => {
      const value = rate(costRates[factor]?.[wage])
      return value > 0 ? [[field, value]] : []
    }),
  )

/** The cost rates with the wages that were entered in the case. */
export function withWages(costRates: CostRates, wages: Record<string, unknown>): CostRates {
  const rates = structuredClone(costRates)
  for (const [field, factor, wage] of wageFields) {
    const value = Number(wages[field] ?? 0)
    if (value > 0) rates[factor] = { ...rates[factor], [wage]: { value, mode: 1 } }
  }
  return rates
}
