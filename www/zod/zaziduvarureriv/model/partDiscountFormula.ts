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

/** What changes in a position with its part. Null stands for the maker's. */
export function discountWith(position: RepairPosition, partNumber: string | null): Partial<RepairPosition> {
  const { formerDiscount: former, discountPercentage = null, discountType = null } = position
  if (partNumber === null) return former ? { ...former, formerDiscount: null } : {}
  if (compact(partNumber) === compact(position.partNumber)) return {}
  return {
    discountPercentage: null,
    discountType: null,
    formerDiscount: former ?? { discountPercentage, discountType },
  }
}
