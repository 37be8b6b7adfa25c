/*
 * Checks that only rates differing from the saved ones are kept and laid over newer values.
 */
import { expect, test } from 'vitest'
import { typedRatesIn, withTypedRates } from './typedRates.ts'

const rates = (bodyWage: number, discount: number | null, timeUnit = 'STD') => ({
  CalculationFactor: { timeUnit, discount: { value: discount, mode: 1 } },
  LabourCostFactor: { bodyWage1: { value: bodyWage, mode: 1 } },
})

test('typed rates come back over what others have changed, but not in another time unit', () => {
  const typed = typedRatesIn(rates(150, null), rates(124, null))
  // Only the wage differs, 150 against 124, so the discount of 5 set meanwhile survives.
  expect(withTypedRates(rates(124, 5), typed)).toEqual(rates(150, 5))
  expect(withTypedRates(rates(12.4, null, 'AW'), typed)).toBeUndefined()
  expect(typedRatesIn(rates(124, 5), rates(124, 5))).toBeNull()
})
