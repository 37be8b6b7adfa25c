import { typedOver } from '../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../offlineService/contract.ts'
import { alternativesOf, type AlternativePart } from '../sampleCar/alternatives.ts'
import type { PartWork } from '../sampleCar/partWork.ts'
import { partOf } from './catalogue.ts'
import { partFor, type PartInputs } from './contractParts.ts'
import { isTyre } from './tyres.ts'

/** Tyres are chosen by their size and make. */
export const alternativesFor = (contract: PartInputs, part: PartWork): AlternativePart[] =>
  isTyre({ processNumber: part.dvn }) ? [] : alternativesOf(partFor(contract, part))

/** What can take the place of a position's part. A price that the user has set stays, so that such a part has none. */
export function offersFor(position: RepairPosition, contract: Contract): AlternativePart[] {
  const price = typedOver(position, contract).price ?? position.price ?? null
  const part = position.repairCode === 'E' && price === null && partOf(position)
  return part ? alternativesFor(contract, part) : []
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
