/** BVAT: a time by the number and size of the dents and by how the part lies, with supplements. */
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, RepairPosition } from '../../../model/records.ts'
import { isPrePress } from '../hailPosDetails/variantFormula.ts'
import { calculatePressWage, findWorkTime, numberOf, round, type HailRates } from '../hailPosDetails/wageFormula.ts'
import { enteredOf } from './enteredFormula.ts'
import { methodKeys, methodOf } from './methodFormula.ts'

const prePressShare = 0.6
export const adhesive = { shareOfTime: 0.3, material: 10 }
const outOfReachHours = 0.9

export interface BvatData {
  hailDamageWorkTimes: Lookup<HailWorkTimes>
  xlkoConstants: Partial<Record<'hailSupplementLA' | 'hailFinishing' | 'hailSetupTime', string | number>>
}

/** Null without dents, and where the table has no time for them. */
export function bvatDefaultTime(
  position: RepairPosition,
  { hailDamageWorkTimes }: Pick<BvatData, 'hailDamageWorkTimes'>,
): number | null {
  const { partPosition, dentsSize, dentsCount } = position
  const time = dentsCount ? findWorkTime(hailDamageWorkTimes, partPosition, dentsSize, dentsCount) : null
  return time === null ? null : round(isPrePress(position) ? time * prePressShare : time, 2)
}

function withSupplements(base: number, position: RepairPosition, { xlkoConstants }: BvatData): number {
  const constant = (name: keyof typeof xlkoConstants): number => numberOf(xlkoConstants[name]) ?? 0
  const prePress = isPrePress(position)
  const supplements: [isWanted: unknown, hours: number][] = [
    [position.isAdditionLM, round(base * constant('hailSupplementLA'), 2)],
    // Gluing takes as long whether the part is painted afterwards or not.
    [position.adhesiveMethod, round((base * adhesive.shareOfTime) / (prePress ? prePressShare : 1), 2)],
    [position.isOutOfReach, outOfReachHours],
    [position.finishing && !prePress, constant('hailFinishing')],
    [position.isSetupTime, constant('hailSetupTime')],
  ]
  const total = supplements.reduce((sum, [isWanted, hours]) => sum + (isWanted ? hours : 0), base)
  return round(total, 6)
}

interface BvatWork {
  totalTime: number | null
  /** What the time costs, also where a flat wage stands in its place. */
  totalWage: number | null
  /** What is paid. A flat wage of 0 counts as none. */
  amount: number | null
}

export function bvatWork(position: RepairPosition, data: BvatData, rates: HailRates): BvatWork {
  const { time, flatWage } = enteredOf(position)
  const base = time ?? bvatDefaultTime(position, data)
  const totalTime = base === null ? null : withSupplements(base, position, data)
  const wage = calculatePressWage(totalTime, rates)
  if (wage === null) return { totalTime: null, totalWage: null, amount: flatWage || null }
  const totalWage = round(wage + (position.adhesiveMethod ? adhesive.material : 0), rates.currencyDecimals)
  return { totalTime, totalWage, amount: flatWage || totalWage }
}

/** Whether the amount of a repair has the set-up time in it, unless another part pays for it. A flat wage has no time to add it to. */
export const takesBvatSetup = (repair: RepairPosition, data: BvatData, rates: HailRates): boolean =>
  methodOf(repair) === methodKeys.BVAT &&
  Boolean(repair.isSetupTime) &&
  !enteredOf(repair).flatWage &&
  bvatWork(repair, data, rates).amount !== null
