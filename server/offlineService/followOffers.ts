import { isItalian } from '../calculation/calculate.ts'
import { partOf } from '../calculation/catalogue.ts'
import { alternativesFor, takeDiscountOf, withAlternatives } from '../calculation/chosenAlternatives.ts'
import { partFor, type PartInputs } from '../calculation/contractParts.ts'
import type { Contract } from '../contracts/contract.ts'

/** By position, the number of the alternative that counts in its place. */
const countingAlternatives = (contract: Contract): (string | undefined)[] =>
  withAlternatives(contract).map((position, index) =>
    position === contract.positions[index] ? undefined : position.partNumber!,
  )

/** The part of a chosen supplier follows the price list, and the equipment, which can need another version. A typed price stays. */
export function followOffers(before: PartInputs, contract: Contract): void {
  const { equipment, costRateFactors, created, tires } = before
  const formerly = isItalian(contract)
    ? countingAlternatives({ ...contract, equipment, costRateFactors, created, tires })
    : undefined
  for (const position of contract.positions) {
    const part = position.repairCode === 'E' ? partOf(position) : undefined
    if (!part) continue
    const [keptThen, keptNow] = [before, contract].map((inputs) => partFor(inputs, part).partNumber)
    if (contract.optimisation)
      contract.optimisation.keptParts = contract.optimisation.keptParts.map((one) =>
        one === keptThen ? keptNow! : one,
      )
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
  if (!formerly) return
  // One that is no longer offered leaves its place to the maker's part, with the discount of that.
  for (const [index, partNumber] of countingAlternatives(contract).entries())
    if (Boolean(partNumber) !== Boolean(formerly[index]))
      takeDiscountOf(partNumber ?? null, contract.positions[index]!, contract)
}
