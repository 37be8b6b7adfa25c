import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { carWork, type PartWork } from '../sampleCar/sampleCar.ts'

interface Sums {
  parts: number
  hours: number
  wage: number
  lacquerHours: number
  lacquerWage: number
  lacquerMaterial: number
}
type CostRates = Record<string, Record<string, unknown> | undefined>

const lacquerCodes = new Set(['L', 'M', 'C'])
const wages = ['mechanic', 'body', 'electric']
const taxRate = 0.19

const amount = (factor: unknown): number => Number((factor as { value?: number } | undefined)?.value ?? 0)
const cents = (value: number): number => Math.round(value * 100) / 100

/** Hours as the user changed them, from those that the car's maker gives. */
function hoursOf({ manualWorkTime, time }: RepairPosition, given: number): number {
  const entered = Number(time ?? 0)
  if (manualWorkTime === 1) return entered
  if (manualWorkTime === 3 || manualWorkTime === 5) return given + entered
  if (manualWorkTime === 4) return Math.max(0, given - entered)
  return given
}

function calculatePosition(position: RepairPosition, work: PartWork | undefined, costRates: CostRates): Sums {
  const { repairCode, manualWorkTime, workFlatRate, workType, workLevel, lacquerLevel } = position
  const isLacquer = lacquerCodes.has(repairCode ?? '')
  const lacquer = isLacquer ? work?.lacquer?.[Number(lacquerLevel) || 4] : undefined
  const given = (isLacquer ? lacquer?.hours : work?.hours[repairCode ?? '']) ?? 0
  const hours = hoursOf(position, given)
  const labour = costRates.LabourCostFactor ?? {}
  const kind = wages[Number(workType) - 1] ?? 'body'
  const perHour = isLacquer
    ? amount(costRates.EuroLacquerFactor?.wage)
    : amount(labour[`${kind}Wage${Math.max(1, Number(workLevel) || 1)}`] ?? labour[`${kind}Wage1`])
  const wage = manualWorkTime === 2 ? Number(workFlatRate ?? 0) : hours * perHour
  const partPrice = repairCode === 'E' ? (work?.price ?? 0) : 0
  const price = Number(position.price ?? partPrice) * Math.max(1, Number(position.amount) || 1)
  return isLacquer
    ? {
        parts: 0,
        hours: 0,
        wage: 0,
        lacquerHours: hours,
        lacquerWage: wage,
        lacquerMaterial: lacquer?.material ?? price,
      }
    : { parts: price, hours, wage, lacquerHours: 0, lacquerWage: 0, lacquerMaterial: 0 }
}

/** Adds up parts, work and paint. Discounts, overlaps and supplements are left out. */
export function calculate(positions: readonly RepairPosition[], costRates: CostRates) {
  const sums: Sums = { parts: 0, hours: 0, wage: 0, lacquerHours: 0, lacquerWage: 0, lacquerMaterial: 0 }
  for (const position of positions) {
    const single = calculatePosition(position, carWork.get(Number(position.processNumber)), costRates)
    for (const name of Object.keys(sums) as (keyof Sums)[]) sums[name] += single[name]
  }
  const smallParts = (sums.parts * Number(costRates.SparePartFactor?.smallSparePartPercentOfWage ?? 0)) / 100
  const paint = sums.lacquerWage + sums.lacquerMaterial
  const net = sums.parts + smallParts + sums.wage + paint
  const totals = { Net: cents(net), Gross: cents(net * (1 + taxRate)) }
  return {
    hasCalcResult: true,
    calcResultObsolete: false,
    stickyParts: cents(sums.parts),
    stickyAdditional: cents(smallParts),
    stickyWorkWage: cents(sums.wage),
    stickyWorkTime: cents(sums.hours),
    stickyLacquerWage: cents(sums.lacquerWage),
    stickyLacquerTime: cents(sums.lacquerHours),
    stickyLacquerMaterial: cents(sums.lacquerMaterial),
    stickyLacquerTotal: cents(paint),
    stickyTotalNet: totals.Net,
    stickyTotalGross: totals.Gross,
    stickyTotalNetCorr: totals.Net,
    stickyTotalGrossCorr: totals.Gross,
    dataCurrency: 'EUR',
  }
}
