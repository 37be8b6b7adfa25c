import type { Contract } from '../offlineService/contract.ts'
import { alternativesOf } from '../sampleCar/alternatives.ts'
import { asFitted } from '../sampleCar/windscreens.ts'
import { calculate, type Costs } from './calculate.ts'
import { partOf } from './catalogue.ts'

/**
 * The repair with the chosen alternatives in place of the maker's parts; null when none of them applies. A price that the user has
 * set stays.
 */
export function optimisedCostsOf(contract: Contract): Costs | null {
  const { chosenAlternatives = [], equipment } = contract
  const positions = contract.positions.map((position) => {
    const part = position.repairCode === 'E' && (position.price ?? null) === null && partOf(position)
    const offers = part ? alternativesOf(asFitted(part, equipment)) : []
    const chosen = offers.find(({ partNumber }) => chosenAlternatives.includes(partNumber))
    return chosen ? { ...position, partNumber: chosen.partNumber, price: chosen.price } : position
  })
  const isChanged = positions.some((position, index) => position !== contract.positions[index])
  return isChanged ? calculate({ ...contract, positions }) : null
}
