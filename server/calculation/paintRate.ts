/** Who has the paint material included in the paint rate needs another rate than before. Until it is entered, painting costs nothing. */
import { lacquerFactorName, perHour, valueOf, type CostRates } from '../costRates/rates.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { Costs } from './costs.ts'

function lacksPaintRate(rates: CostRates): boolean {
  const factor = rates[lacquerFactorName(rates)] ?? {}
  const wage = factor.calculationType === 1 ? 'wageInclMaterial' : 'wage'
  return (factor[`${wage}Mode`] === 1 ? valueOf(factor[`${wage}FlatRate`]) : perHour(factor, wage)) === undefined
}

/** The parts whose painting is left out of the total for want of a rate. */
export function paintedForNothing(
  { lines }: Pick<Costs, 'lines'>,
  { costRateFactors }: Contract,
  language: Language,
): string[] {
  if (!lacksPaintRate(costRateFactors)) return []
  const unpaid = lines.filter(({ paintHours, paintLabor }) => paintHours > 0 && paintLabor === 0)
  return [...new Set(unpaid.map(({ name }) => textIn(language, name)))]
}
