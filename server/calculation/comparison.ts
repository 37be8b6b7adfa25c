/** What one way of repairing a part would cost: the calculation of a contract that has nothing else. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { ComparisonAnswer } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/requests.ts'
import { exact } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { sumOf } from './adjustments/basis.ts'
import { standardCostsOf } from './calculate.ts'
import type { Adjustment } from './costs.ts'
import { sum } from './money.ts'

/** As on the dents that it is compared with. A fixed discount belongs to the whole calculation. */
const isShareOfOwnSum = ({ kind, sum: name, percent }: Adjustment): boolean =>
  percent !== undefined && name !== 'total' && (kind === 'discount' || kind === 'surcharge')

/** The amount that these panels show for pressing is before all discounts, so the others must be too. */
const pressesWithoutDiscount = (contract: Contract): boolean => ['AT', 'CH'].includes(profileOf(contract).country.iso)

/** What painting costs once, however many parts there are. The calculation has amounts for that, but no time. */
const isPreparation = ({ kind }: Adjustment): boolean => kind === 'flatRate' || kind === 'specialPaint'

export function comparisonOf(contract: Contract, positions: RepairPosition[]): ComparisonAnswer {
  const { lines, adjustments, paintHours } = standardCostsOf({ ...contract, positions })
  const shares = pressesWithoutDiscount(contract) ? [] : adjustments.filter(isShareOfOwnSum)
  const preparation = adjustments.filter(isPreparation)
  const without = sumOf('total', lines, shares)
  return {
    laquerTime: exact(paintHours * profileOf(contract).timeUnitsPerHour),
    laquerMaterial: sumOf('paintMaterial', lines, shares),
    laquerPrepareTime: 0,
    laquerPrepareMaterial: sumOf('paintMaterial', [], preparation),
    withoutLaquerPrepTime: without,
    withLaquerPrepTime: sum([without, sumOf('total', [], preparation)]),
  }
}
