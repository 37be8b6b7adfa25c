/*
 * Checks that an amount rounding to zero loses its minus, while -0.5 keeps it.
 */
import { expect, test } from 'vitest'
import { formatted } from './reportTables.ts'

test('what comes to nothing is written without a sign, such as a dealer who takes no margin off', () => {
  expect([-0, -0.004, -0.5].map((amount) => formatted(amount, 'de'))).toEqual(['0,00', '0,00', '-0,50'])
})
