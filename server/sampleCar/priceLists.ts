/** The sample car has a new price list with every quarter, one percent dearer than the one before. */
import dayjs from 'dayjs'
import { cents } from '../../www/shared/taxFormula.ts'

const rise = 1.01
const quarterOf = (day: dayjs.Dayjs): number => day.year() * 4 + Math.floor(day.month() / 3)

/** The first days of the present list and of those that can still be asked for. */
export function priceLists(): dayjs.Dayjs[] {
  const month = dayjs().startOf('month')
  return [0, 1, 2, 3, 4].map((quarters) => month.subtract((month.month() % 3) + 3 * quarters, 'month'))
}

export const earlierPrice = (price: number, quarters: number): number => cents(price / rise ** quarters)

/** For somebody who calculates on the day `asked`, so that the price does not change by waiting. */
export const priceOn = (day: string, price: number, asked: string): number =>
  earlierPrice(price, Math.max(1, quarterOf(dayjs(asked)) - quarterOf(dayjs(day))))
