/** A position has either a discount or, from the Italian result, a surcharge; both stand in one member. */
import { enumItaliaDiscountType } from '../enum/italiaDiscountType.ts'
import type { Maybe, RepairPosition } from './records.ts'

const isSurcharge = ({ discountType }: RepairPosition): boolean => discountType === enumItaliaDiscountType.M

export const ownDiscountOf = (position: RepairPosition): Maybe<number> =>
  isSurcharge(position) ? null : position.discountPercentage

/** Takes the place of a surcharge, which stays where nothing is entered. */
export function enterDiscount(position: RepairPosition, discount: number | null): void {
  if (isSurcharge(position)) {
    if (discount === null) return
    position.discountType = enumItaliaDiscountType.S
  }
  position.discountPercentage = discount
}
