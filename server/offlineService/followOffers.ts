import { partOf } from '../calculation/catalogue.ts'
import { alternativesFor } from '../calculation/chosenAlternatives.ts'
import type { PartInputs } from '../calculation/contractParts.ts'
import type { Contract } from './contract.ts'

/** The part of a chosen supplier follows the price list, and the equipment, which can need another version. A typed price stays. */
export function followOffers(before: PartInputs, contract: Contract): void {
  for (const position of contract.positions) {
    const part = position.repairCode === 'E' ? partOf(position) : undefined
    if (!part) continue
    const now = alternativesFor(contract, part)
    for (const { partNumber, price, supplier } of alternativesFor(before, part)) {
      const offer = now.find((one) => one.supplier.name === supplier.name)
      if (!offer) continue
      if (position.partNumber === partNumber && position.price === price)
        Object.assign(position, { partNumber: offer.partNumber, price: offer.price })
      contract.chosenAlternatives = contract.chosenAlternatives?.map((one) =>
        one === partNumber ? offer.partNumber : one,
      )
    }
  }
}
