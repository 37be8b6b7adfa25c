import type { RepairPosition } from '../../../model/records.ts'
import { numberOf } from '../hailPosDetails/wageFormula.ts'

/** The values of `manualWorkTime`. */
export const timeTypes = { computed: 0, time: 1, flat: 2 } as const

/** What the ordinary fields of painting make of a flat price. */
const flatWithMaterial = 6

/** What the user has put in place of the table's time: one of the two at most. */
interface Entered {
  time: number | null
  flatWage: number | null
}

/** Older positions don't say which of them counts. */
export function enteredOf({ manualWorkTime, time, price }: RepairPosition): Entered {
  const type = manualWorkTime ?? (numberOf(price) === null ? timeTypes.time : timeTypes.flat)
  return {
    time: type === timeTypes.time ? numberOf(time) : null,
    flatWage: type === timeTypes.flat || type === flatWithMaterial ? numberOf(price) : null,
  }
}
