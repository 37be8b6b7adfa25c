import { discountWith } from '../../www/zod/zaziduvarureriv/model/partDiscountFormula.ts'
import { partOrigins } from '../../www/zod/zaziduvarureriv/model/partOriginsFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { partOf } from '../calculation/catalogue.ts'
import { alternativesFor } from '../calculation/chosenAlternatives.ts'
import { isListedNumber, partFor } from '../calculation/contractParts.ts'
import { typedTyrePrice } from '../calculation/tyres.ts'
import type { Contract, OrderedPart } from '../contracts/contract.ts'

/** Of a position whose number has the origin "catalogue", the form shows none and stores the catalogue's. */
export function fitOrdered(position: RepairPosition, { partNumber, price }: OrderedPart): void {
  const part = partOf(position)
  const partNumberOrigin = part && (isListedNumber(part, partNumber) ? partOrigins.catalogue : partOrigins.chosen)
  const discount = discountWith(position, partNumberOrigin === partOrigins.catalogue ? null : partNumber, price)
  Object.assign(position, { ...discount, partNumber, price, ...(part && { partNumberOrigin }) })
}

/** For the position, or for a tyre's axle since the order. */
function isPriceTyped(position: RepairPosition, contract: Contract, { formerAxlePrice }: OrderedPart): boolean {
  const ofAxle = typedTyrePrice(position, contract)
  return (position.price ?? null) !== null || (ofAxle !== undefined && ofAxle !== formerAxlePrice)
}

/**
 * A price that came with an order is that of the part which was ordered. Where other equipment or another tyre makes it the wrong one,
 * the catalogue's price counts, until the ordered part is the right one again. A part that was taken out and is replaced after all is still
 * the ordered one.
 */
export function followOrders(before: Contract, contract: Contract): void {
  const applied = contract.orders.flatMap(({ items }) => items).filter(({ isApplied }) => isApplied)
  for (const position of contract.positions) {
    const ordered = applied.filter(({ dvn }) => dvn !== undefined && dvn === Number(position.processNumber))
    const part = ordered.length > 0 && position.repairCode === 'E' ? partOf(position) : undefined
    if (!part) continue
    const [then, now] = [before, contract].map((inputs) => partFor(inputs, part).partNumber)
    if (then === now) {
      const isNew = !position.signUsedPart && !before.positions.some(({ lnr }) => lnr === position.lnr)
      const fitting = [now, ...alternativesFor(contract, part).map(({ partNumber }) => partNumber)]
      const wanted = position.partNumber ? [position.partNumber] : fitting
      const bought = isNew && ordered.findLast(({ partNumber }) => wanted.includes(partNumber))
      if (bought && !isPriceTyped(position, contract, bought)) fitOrdered(position, bought)
      continue
    }
    const wrong = ordered.findLast(
      ({ partNumber, price }) => partNumber === position.partNumber && price === position.price,
    )
    if (wrong) {
      wrong.rightFor = then
      Object.assign(position, { ...discountWith(position, null), partNumber: null, price: null })
    }
    const right = ordered.findLast(({ rightFor }) => rightFor === now)
    if (!right) continue
    delete right.rightFor
    if (!isPriceTyped(position, contract, right)) fitOrdered(position, right)
  }
}
