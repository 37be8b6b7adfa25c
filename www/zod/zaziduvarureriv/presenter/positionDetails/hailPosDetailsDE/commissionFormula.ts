/** German Commission: a time by the number of dents alone, with one table for pressing and one for pulling before the paint. */
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import { isPrePress } from '../hailPosDetails/variantFormula.ts'
import { calculatePressWage, findWorkTime, round, type HailRates } from '../hailPosDetails/wageFormula.ts'
import { enteredOf } from './enteredFormula.ts'

interface CommissionData {
  hailDamageWorkTimes: Lookup<HailWorkTimes>
  maxDentsKommission: number
}

/** Where a position of this method keeps its count. */
export const countMemberOf = (position: RepairPosition) => (isPrePress(position) ? 'dents20Count' : 'dentsCount')

/** Null without dents, and for more than the method covers. */
export function commissionDefaultTime(prePress: boolean, count: Maybe<number>, data: CommissionData): number | null {
  if (!count || count > data.maxDentsKommission) return null
  const [table, size] = prePress ? ['V', 999] : ['A', 0]
  const time = findWorkTime(data.hailDamageWorkTimes, table, size, count)
  return time === null ? null : round(time, 2)
}

interface CommissionWork {
  time: number | null
  /** What is paid. A flat wage of 0 counts as none. */
  amount: number | null
}

export function commissionWork(position: RepairPosition, data: CommissionData, rates: HailRates): CommissionWork {
  const entered = enteredOf(position)
  const time = entered.time ?? commissionDefaultTime(isPrePress(position), position[countMemberOf(position)], data)
  return { time, amount: entered.flatWage || calculatePressWage(time, rates) }
}
