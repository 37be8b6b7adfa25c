import type { Contract } from '../offlineService/contract.ts'
import { isItalian, standardCostsOf, type Costs } from './calculate.ts'
import { withAlternatives } from './chosenAlternatives.ts'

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
  return isChanged ? standardCostsOf({ ...contract, positions }) : null
}
