/** A position has either a discount or, from the Italian result, a surcharge; both stand in one member. */
import { enumItaliaDiscountType } from '../enum/italiaDiscountType.ts'
import type { Maybe, RepairPosition } from './records.ts'

const isSurcharge = ({ discountType }: RepairPosition): boolean => discountType === enumItaliaDiscountType.M

export const ownDiscountOf = (position: RepairPosition): Maybe<number> =>
  isSurcharge(position) ? null : position.discountPercentage

/** Those in whose place a discount was entered. */
const replaced = new WeakMap<RepairPosition, Maybe<number>>()

/** Takes the place of a surcharge, which stays where nothing is entered, or no longer. */
export function enterDiscount(position: RepairPosition, discount: number | null): void {
  if (isSurcharge(position)) replaced.set(position, position.discountPercentage)
  const { M, S } = enumItaliaDiscountType
  if (!replaced.has(position)) position.discountPercentage = discount
  else if (discount === null) Object.assign(position, { discountPercentage: replaced.get(position), discountType: M })
  else Object.assign(position, { discountPercentage: discount, discountType: S })
}
