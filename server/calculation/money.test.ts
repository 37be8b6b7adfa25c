import { expect, test } from 'vitest'
import { isSameOrRounded } from './money.ts'

test.each<[number, number, coarsest: number | undefined, boolean]>([
  [1450, 1433.2, undefined, true],
  [1400, 1433.2, undefined, true],
  [150, 142, undefined, true],
  [45, 44.63, undefined, true],
  [400, 387.99, undefined, true],
  // To five centimes, as the Swiss pay.
  [371.6, 371.59, undefined, true],
  [1901.75, 1901.77, 1, true],
  [371.6, 371.65, undefined, false],
  [371.62, 371.59, undefined, false],
  // Each is an amount of its own, though it is round and not far away.
  [8000, 8433.2, undefined, false],
  [50, 23.8, undefined, false],
  [100, 149, undefined, false],
  [0, 0.6, undefined, false],
  [18_000, 18_350, 500, true],
  [500, 180, 500, false],
])('%d was rounded from %d, of what is rounded to %s at most: %s', (amount, from, coarsest, isRounded) => {
  expect(isSameOrRounded(amount, from, coarsest)).toBe(isRounded)
})
