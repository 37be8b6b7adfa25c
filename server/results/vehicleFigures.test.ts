import { expect, test } from 'vitest'
import { sumOfHours } from '../calculation/money.ts'
import { exact } from '../costRates/rates.ts'
import { workingDaysOf } from './vehicleFigures.ts'

const hoursOf = (units: number[]): number => sumOfHours(units.map((own) => exact(own / 12)))

test.each([
  [[126], [20, 20, 26], 3],
  [[126], [20, 20, 27], 4],
  [[96], [], 1],
])('work of %j and paint of %j units of five minutes takes %i days', (work, paint, days) => {
  expect(workingDaysOf({ hours: hoursOf(work), paintHours: hoursOf(paint) })).toBe(days)
})
