/** A price when new that somebody has taken from the valuation, maybe rounded. It doesn't follow the vehicle, but is named once that has another. */
import { isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { priceWhenNew } from '../valuation/caseResults.ts'
import { valuate } from '../valuation/valuate.ts'
import { numberIn } from './amounts.ts'
import { forgetFigures } from './lookedUp.ts'

const entered = ({ result }: CaseRecord): number | undefined => numberIn(result.vehicle.price_original_gross)

/** With all that is fitted, and of the vehicle alone: the valuation names either. */
const pricesWhenNew = (record: CaseRecord): number[] =>
  [priceWhenNew(record), valuate(record).original_price_gross].flatMap((price) => price || [])

export function notePriceWhenNew(record: CaseRecord, before: CaseRecord): void {
  const own = entered(record)
  if (own === entered(before)) return
  forgetFigures(record, ['price_original_gross', 'price_found'])
  const prices = own ? pricesWhenNew(record) : []
  const found = prices.find((price) => price === own) ?? prices.find((price) => isSameOrRounded(own, price, 500))
  if (own && found) record.looked_up = { ...record.looked_up, price_original_gross: own, price_found: found }
}

export function isPriceOfOtherVehicle(record: CaseRecord): boolean {
  const own = entered(record)
  const then = numberIn(record.looked_up?.price_found)
  if (!own || own !== record.looked_up?.price_original_gross || then === undefined) return false
  return !pricesWhenNew(record).some((now) => now === then || isStillRounded(own, then, now))
}
