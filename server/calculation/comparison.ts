/** What one way of repairing a part would cost: the calculation of a contract that has nothing else. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { ComparisonAnswer } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/requests.ts'
import { exact } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { sumOf } from './adjustments/basis.ts'
import { standardCostsOf } from './calculate.ts'
import type { Adjustment, Costs } from './costs.ts'
import { withoutPreparation } from './paintPreparation.ts'

/** As on the dents that it is compared with. A fixed discount belongs to the whole calculation. */
const isShareOfOwnSum = ({ kind, sum: name, percent }: Adjustment): boolean =>
  percent !== undefined && name !== 'total' && (kind === 'discount' || kind === 'surcharge')

/** The amount that these panels show for pressing is before all discounts, so the others must be too. */
const pressesWithoutDiscount = (contract: Contract): boolean => ['AT', 'CH'].includes(profileOf(contract).country.iso)

/** What painting costs once, however many parts there are, beside the work that goes with it. */
const isPreparation = ({ kind }: Adjustment): boolean => kind === 'flatRate' || kind === 'specialPaint'

export function comparisonOf(contract: Contract, positions: RepairPosition[]): ComparisonAnswer {
  const withPreparation = standardCostsOf({ ...contract, positions })
  const costRateFactors = withoutPreparation(contract.costRateFactors)
  const { lines, paintHours, ...plain } = standardCostsOf({ ...contract, costRateFactors, positions })
  const sharesIn = ({ adjustments }: Pick<Costs, 'adjustments'>): Adjustment[] =>
    pressesWithoutDiscount(contract) ? [] : adjustments.filter(isShareOfOwnSum)
  const preparation = withPreparation.adjustments.filter(isPreparation)
  const unitsOf = (hours: number): number => exact(hours * profileOf(contract).timeUnitsPerHour)
  return {
    laquerTime: unitsOf(paintHours),
    laquerMaterial: sumOf('paintMaterial', lines, sharesIn(plain)),
    laquerPrepareTime: unitsOf(withPreparation.paintHours - paintHours),
    laquerPrepareMaterial: sumOf('paintMaterial', [], preparation),
    withoutLaquerPrepTime: sumOf('total', lines, sharesIn(plain)),
    withLaquerPrepTime: sumOf('total', withPreparation.lines, [...sharesIn(withPreparation), ...preparation]),
  }
}
