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

/** A used part without a price has its discount on the new one for it. */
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
  const isOther = partNumber !== null && compact(partNumber) !== compact(position.partNumber)
  if (!isOther && price !== null && isPricedByDiscount(position))
    return { discountPercentage: null, discountType: null }
  if (partNumber === null) return former ? { ...former, formerDiscount: null } : {}
  if (!isOther) return {}
  return {
    discountPercentage: null,
    discountType: null,
    formerDiscount: former ?? { discountPercentage, discountType },
  }
}
