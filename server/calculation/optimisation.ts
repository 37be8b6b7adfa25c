import type { Contract } from '../contracts/contract.ts'
import { isItalian, standardCostsOf, type Costs } from './calculate.ts'
import { withAlternatives } from './chosenAlternatives.ts'
import { glassCostsOf, isSettledAsGlass } from './glass.ts'

/** Another pane is fitted at the same rates as the maker's. */
const countingFor = (contract: Contract) => (isSettledAsGlass(contract) ? glassCostsOf : standardCostsOf)

/** What the chosen alternatives are compared with: the same repair with the maker's parts. */
export const makersCostsOf = (contract: Contract): Costs => countingFor(contract)(contract)

/**
 * The repair with the chosen alternatives in place of the maker's parts; null when none of them applies, and in an Italian contract,
 * whose own result has them already.
 */
export function optimisedCostsOf(contract: Contract): Costs | null {
  if (isItalian(contract)) return null
  // The discount of a position is that of the maker's part.
  const positions = withAlternatives(contract).map((position, index) =>
    position === contract.positions[index] ? position : { ...position, discountPercentage: null },
  )
  const isChanged = positions.some((position, index) => position !== contract.positions[index])
  if (!isChanged) return null
  return countingFor(contract)({ ...contract, positions })
}
