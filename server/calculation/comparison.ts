/** What one way of repairing a part would cost: the calculation of a contract that has nothing else. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { ComparisonAnswer } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/requests.ts'
import { exact, withRates, type CostRates } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { sumOf } from './adjustments/basis.ts'
import { reachedStep } from './adjustments/steps.ts'
import { calculate, isItalian, standardCostsOf } from './calculate.ts'
import type { Adjustment, Costs } from './costs.ts'
import { withoutPreparation } from './paintPreparation.ts'

/** What an Italian result adds to the hours of the painting. */
const isPaintSupplement = ({ kind }: Adjustment): boolean => kind === 'paintSupplement'

/** What changes the sums of these positions by a share. All else belongs to the whole calculation. */
const isShareOfOwnSum = (own: Adjustment): boolean =>
  isPaintSupplement(own) ||
  (own.percent !== undefined && own.kind !== 'notCharged' && own.sum !== 'total' && own.sum !== 'additional')

/** What painting costs once, however many parts there are, beside the work that goes with it. */
const isPreparation = ({ kind }: Adjustment): boolean => kind === 'flatRate' || kind === 'specialPaint'

/** Which step holds depends on the whole calculation, in which these positions stand in place of what the part has now. */
function withReachedStep(contract: Contract, positions: RepairPosition[]): CostRates {
  const { costRateFactors } = contract
  if (!costRateFactors.DiscountRuleFactor?.discountMap) return costRateFactors
  const parts = new Set(positions.map(({ processNumber }) => Number(processNumber)))
  const others = contract.positions.filter(({ processNumber }) => !parts.has(Number(processNumber)))
  const whole = { ...contract, positions: [...others, ...positions] }
  const step = reachedStep({ contract, rates: costRateFactors, lines: standardCostsOf(whole).lines })
  return withRates(costRateFactors, { DiscountRuleFactor: { discountMap: step ? [[0, step[1]]] : [] } })
}

export function comparisonOf(contract: Contract, positions: RepairPosition[]): ComparisonAnswer {
  const rates = withReachedStep(contract, positions)
  const costsAt = (costRateFactors: CostRates): Costs =>
    (isItalian(contract) ? calculate : standardCostsOf)({ ...contract, costRateFactors, positions })
  const [withPreparation, plain] = [costsAt(rates), costsAt(withoutPreparation(rates))]
  const { lines, paintHours } = plain
  const shares = plain.adjustments.filter(isShareOfOwnSum)
  const preparation = withPreparation.adjustments.filter(isPreparation)
  const unitsOf = (hours: number): number => exact(hours * profileOf(contract).timeUnitsPerHour)
  return {
    laquerTime: unitsOf(paintHours),
    laquerMaterial: sumOf('paintMaterial', lines, shares),
    laquerPrepareTime: unitsOf(withPreparation.paintHours - paintHours),
    laquerPrepareMaterial: sumOf('paintMaterial', [], preparation),
    withoutLaquerPrepTime: sumOf('total', lines, shares),
    withLaquerPrepTime: sumOf('total', withPreparation.lines, [
      ...withPreparation.adjustments.filter(isShareOfOwnSum),
      ...preparation,
    ]),
    labourStep: shares.find(({ kind, sum: name }) => kind === 'step' && name === 'labor')?.percent,
  }
}
