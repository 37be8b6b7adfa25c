/** HUK: a price by the size and the number of the dents, with no time in between. */
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import { isPrePress } from '../hailPosDetails/variantFormula.ts'
import { calculateLacquerWage, findByCount, numberOf, round, type HailRates } from '../hailPosDetails/wageFormula.ts'
import { methodKeys, methodOf } from './methodFormula.ts'

export const hukSizes = [20, 40, 60] as const

/** What is paid once for the whole vehicle. */
export const hukExtras = ['isSetupTime', 'finishing', 'readError'] as const
export type HukExtra = (typeof hukExtras)[number]

const aluminiumFactor = 1.25
const prePressShare = 0.6

interface HukData {
  hailHUKWages: Lookup<Lookup<number>>
  /** Hours, hours, and an amount. */
  labelRustzeit: string | number
  labelFinish: string | number
  labelFehleruausles: string | number
}

export const findHUKWage = (data: HukData, dentsSize: Maybe<number>, dentsCount: Maybe<number>): number | null =>
  findByCount(data.hailHUKWages[dentsSize ?? ''], dentsCount)

/** With the extras. Null without dents, and where the table has no price for their size. */
export function hukTablePrice(position: RepairPosition, data: HukData, rates: HailRates): number | null {
  const base = position.dentsCount ? findHUKWage(data, position.dentsSize, position.dentsCount) : null
  if (base === null) return null
  const hourlyWage = calculateLacquerWage(1, rates) ?? 0
  const extras: Record<HukExtra, number> = {
    isSetupTime: hourlyWage * (numberOf(data.labelRustzeit) ?? 0),
    finishing: hourlyWage * (numberOf(data.labelFinish) ?? 0),
    readError: numberOf(data.labelFehleruausles) ?? 0,
  }
  const price = base * (position.hasAluminium ? aluminiumFactor : 1) * (isPrePress(position) ? prePressShare : 1)
  const total = hukExtras.reduce((sum, extra) => sum + (position[extra] ? extras[extra] : 0), price)
  return round(total, rates.currencyDecimals)
}

/** A flat price stands for everything, also one of 0. */
export const hukPrice = (position: RepairPosition, data: HukData, rates: HailRates): number | null =>
  numberOf(position.price) ?? hukTablePrice(position, data, rates)

/** Whether the amount of a repair has the extra in it, unless another part pays for it. */
export const takesHukExtra = (repair: RepairPosition, extra: HukExtra, data: HukData, rates: HailRates): boolean =>
  methodOf(repair) === methodKeys.HUK &&
  Boolean(repair[extra]) &&
  numberOf(repair.price) === null &&
  hukTablePrice(repair, data, rates) !== null
