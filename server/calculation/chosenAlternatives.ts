import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../offlineService/contract.ts'
import { alternativesOf } from '../sampleCar/alternatives.ts'
import { asFitted } from '../sampleCar/windscreens.ts'
import { partOf } from './catalogue.ts'

/** The positions with the chosen alternatives in place of the maker's parts. A price that the user has set stays. */
export function withAlternatives(contract: Contract): RepairPosition[] {
  const { chosenAlternatives = [], equipment, italiaOverwrites } = contract
  const hasOwnPrice = ({ price, processNumber }: RepairPosition): boolean =>
    (price ?? null) !== null ||
    italiaOverwrites.some((own) => own.processNumber === processNumber && (own.partPrice ?? null) !== null)
  return contract.positions.map((position) => {
    const part = position.repairCode === 'E' && !hasOwnPrice(position) && partOf(position)
    const offers = part ? alternativesOf(asFitted(part, equipment)) : []
    const chosen = offers.find(({ partNumber }) => chosenAlternatives.includes(partNumber))
    return chosen ? { ...position, partNumber: chosen.partNumber, price: chosen.price } : position
  })
}
