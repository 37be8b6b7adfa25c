/** Who has the paint material included in the paint rate needs another rate than before. Until it is entered, painting costs nothing. */
import { lacquerFactorName, perHour, valueOf, type CostRates } from '../costRates/rates.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import type { Saying } from '../sayings.ts'
import type { Costs } from './costs.ts'

function lacksPaintRate(rates: CostRates): boolean {
  const factor = rates[lacquerFactorName(rates)] ?? {}
  const wage = factor.calculationType === 1 ? 'wageInclMaterial' : 'wage'
  return (factor[`${wage}Mode`] === 1 ? valueOf(factor[`${wage}FlatRate`]) : perHour(factor, wage)) === undefined
}

const unpaidPainting = {
  en: 'Painting is not charged, since its rate is missing: {0}',
  de: 'Die Lackierung ist nicht berechnet, da ihr Satz fehlt: {0}',
}

/** Names the parts whose painting is left out of the total for want of a rate. */
export function lackOfPaintRate({ lines }: Pick<Costs, 'lines'>, { costRateFactors }: Contract): Saying | undefined {
  const unpaid = lines.filter(({ paintHours, paintLabor }) => paintHours > 0 && paintLabor === 0)
  return unpaid.length > 0 && lacksPaintRate(costRateFactors)
    ? { text: unpaidPainting, lists: [unpaid.map(({ name }) => name)] }
    : undefined
}

export const paintedForNothing = (costs: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] => [
  ...new Set(lackOfPaintRate(costs, contract)?.lists?.[0]?.map((name) => textIn(language, name))),
]
