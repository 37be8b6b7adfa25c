/** The parts of a calculation as they are ordered. */
import { isPricedByDiscount } from '../../../www/zod/zaziduvarureriv/model/partDiscountFormula.ts'
import { partOf } from '../../calculation/catalogue.ts'
import { alternativesFor } from '../../calculation/chosenAlternatives.ts'
import { partFor } from '../../calculation/contractParts.ts'
import type { CostLine, Costs } from '../../calculation/costs.ts'
import { cents, sum } from '../../calculation/money.ts'
import { ownDiscountOf } from '../../calculation/pricing.ts'
import { withNote } from '../../language.ts'
import type { Contract, OrderedPart } from '../../contracts/contract.ts'

/**
 * The list price, so that one which was taken over is not lowered again by the next order. Another supplier's part is named as such, and so
 * is a used one, which has no list price.
 */
function offerFor(line: CostLine, contract: Contract) {
  const { position, partNumber, name, unitPrice, quantity } = line
  const known = partOf(position)
  const other = known && alternativesFor(contract, known).find((offer) => offer.partNumber === partNumber)
  if (other) return { name: withNote(name, other.origin), price: other.price }
  if (position.signUsedPart) {
    // An Italian line has a price in any case.
    const { price } = contract.positions.find(({ lnr }) => lnr === position.lnr) ?? position
    const discount = isPricedByDiscount({ ...position, price }) ? ownDiscountOf(line) / quantity : 0
    const used = withNote(name, { en: 'used', de: 'gebraucht' })
    return { name: used, price: cents(unitPrice - discount) }
  }
  const own = known && partFor(contract, known)
  return { name, price: own?.partNumber === partNumber ? (own?.price ?? unitPrice) : unitPrice }
}

/** A part is needed also when the customer gets it for nothing. */
export const isNeeded = ({ position, parts, unitPrice, quantity }: CostLine): boolean =>
  parts > 0 || (position.repairCode === 'E' && unitPrice * quantity > 0)

export const orderablePartsIn = (contract: Contract, { lines }: Costs): OrderedPart[] =>
  lines.flatMap((line) => {
    const { position, partNumber, quantity } = line
    if (!partNumber || !position.lnr || !isNeeded(line)) return []
    const dvn = Number(position.processNumber) || undefined
    return { lnr: position.lnr, dvn, partNumber, quantity, ...offerFor(line, contract) }
  })

export const isSamePart = (one: OrderedPart, other: OrderedPart): boolean =>
  one.dvn === other.dvn && one.partNumber === other.partNumber

export const quantityIn = (parts: readonly OrderedPart[], part: OrderedPart): number =>
  sum(parts.filter((own) => isSamePart(own, part)).map(({ quantity }) => quantity))

/** For the same place on the car: two would arrive. */
export const isOtherChoice = (one: OrderedPart, other: OrderedPart): boolean =>
  one.dvn !== undefined && one.dvn === other.dvn && one.partNumber !== other.partNumber

/** Whether the user took over the partner's answer without it, mostly since he cannot deliver it. */
export const isPassedOver = ({ isApplied }: OrderedPart, items: readonly OrderedPart[]): boolean =>
  isApplied === undefined && items.some((item) => item.isApplied)
