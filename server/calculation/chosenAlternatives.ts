import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../offlineService/contract.ts'
import { alternativesOf, type AlternativePart } from '../sampleCar/alternatives.ts'
import { asFitted } from '../sampleCar/windscreens.ts'
import { partOf } from './catalogue.ts'

/** What can take the place of a position's part. A price that the user has set stays, so that such a part has none. */
export function offersFor(position: RepairPosition, { equipment, italiaOverwrites }: Contract): AlternativePart[] {
  const { price, processNumber, repairCode } = position
  const hasOwnPrice =
    (price ?? null) !== null ||
    italiaOverwrites.some((own) => own.processNumber === processNumber && (own.partPrice ?? null) !== null)
  const part = repairCode === 'E' && !hasOwnPrice && partOf(position)
  return part ? alternativesOf(asFitted(part, equipment)) : []
}

/** The positions with the chosen alternatives in place of the maker's parts. */
export function withAlternatives(contract: Contract): RepairPosition[] {
  return contract.positions.map((position) => {
    const chosen = offersFor(position, contract).find(({ partNumber }) =>
      contract.chosenAlternatives?.includes(partNumber),
    )
    return chosen ? { ...position, partNumber: chosen.partNumber, price: chosen.price } : position
  })
}
