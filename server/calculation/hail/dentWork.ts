/** What the methods of all countries are given, and what they answer. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { isPrePress } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/variantFormula.ts'
import type { HailRates } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import {
  methodKeys,
  methodOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/methodFormula.ts'
import { lacquerFactorName, valueOf } from '../../costRates/rates.ts'
import type { Contract } from '../../contracts/contract.ts'
import type { Amounts } from '../costs.ts'
import { cents } from '../money.ts'
import type { Text } from '../../language.ts'

export const HAIL_DAMAGE = 7

export const isHailRepair = ({ type, repairCode }: RepairPosition): boolean =>
  type === HAIL_DAMAGE && repairCode === 'I'

/** On the whole part. CIVD knows only those of a square metre. */
export function countedDentsOf(position: RepairPosition): number {
  if (isPrePress(position) && methodOf(position) === methodKeys.CIVD) return 0
  return position.dentsCount || position.dents20Count || (position.dentNumberLess ?? 0) + (position.dentNumberMore ?? 0)
}

/** The line of a repair. The note stands behind its name. */
export type DentWork = Partial<Amounts> & { note?: Text }

/** No discount lowers it. */
export function agreed(amount: number): DentWork {
  const labor = cents(amount)
  return { labor, undiscounted: { labor } }
}

export interface DentMethod {
  /** Where its rows stand in the result. */
  block: 'HailPrePress' | 'HailGerComm' | 'HailBvat'
  /** Null where the tables or the rates have nothing for the position. */
  price(position: RepairPosition, contract: Contract): DentWork | null
}

/** Without the discounts, which the calculation takes off its sums. */
export function hailRatesOf({ costRateFactors: rates }: Contract): HailRates {
  const noDiscounts = { discountWage: null, discountWageInclMaterial: null, discountMaterial: null }
  const lacquer = rates[lacquerFactorName(rates)]
  return {
    labour: { ...rates.LabourCostFactor, discount: null },
    unitsPerHour: valueOf(rates.CalculationFactor?.timeUnitsPerHour),
    lacquer: lacquer && { ...lacquer, ...noDiscounts },
    currencyDecimals: 2,
  }
}

/** For what is paid once in a repair: whether the position is the first of those that have it in their amount. */
export function isFirstWith(
  position: RepairPosition,
  { earlierDefects, positions }: Contract,
  takes: (repair: RepairPosition) => boolean,
): boolean {
  const repairs = [...(earlierDefects?.dents ?? []), ...positions.filter(isHailRepair)]
  return takes(position) && (repairs.find(takes) ?? position) === position
}
