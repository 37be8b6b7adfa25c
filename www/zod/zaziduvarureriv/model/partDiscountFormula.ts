/**
 * A discount is that of the part for which it was entered. Another supplier's part comes at its own price, and the maker's part has its
 * discount again when it returns.
 */
import type { Maybe, RepairPosition } from './records.ts'

export interface PartDiscount {
  discountPercentage: Maybe<number>
  discountType: unknown
}

const compact = (partNumber: Maybe<string>): string => (partNumber ?? '').replaceAll(' ', '')

/** A used part without a price has its discount on the new one for it, which returns once its price is taken out again. */
export const isPricedByDiscount = ({ signUsedPart, price, ...discount }: RepairPosition): boolean =>
  signUsedPart === true &&
  (price ?? null) === null &&
  Number(discount.discountPercentage ?? 0) > 0 &&
  discount.discountType !== 'M'

/** What changes in a position with its part, and the price that it gets. Null stands for the maker's. */
export function discountWith(
  position: RepairPosition,
  partNumber: string | null,
  price: number | null = null,
): Partial<RepairPosition> {
  const { formerDiscount: former, discountPercentage = null, discountType = null } = position
  const own = { discountPercentage, discountType }
  const none = { discountPercentage: null, discountType: null }
  if (partNumber !== null && compact(partNumber) !== compact(position.partNumber))
    return { ...none, formerDiscount: former ?? own }
  if (price !== null && isPricedByDiscount(position)) return { ...none, formerDiscount: own }
  if (partNumber !== null || !former) return {}
  const isPriced = price !== null && isPricedByDiscount({ ...position, ...former, price: null })
  return isPriced ? {} : { ...former, formerDiscount: null }
}
