/*
 * Checks the age steps through the whole calculation, with one step that takes 10 percent off the
 * parts of a new door from three years on.
 */
import { expect, test } from 'vitest'
import { constructionTimeOf } from '../../contracts/constructionTime.ts'
import { calculate } from '../calculate.ts'
import { contractWith, newDoor } from '../testing/testContract.ts'

test.each([
  ['construction', 4],
  ['first registration', 5],
])('a discount by the years since %s goes by the day of the loss, however late the contract is opened', (_, input) => {
  const rule = { discountInputFieldName: input, discontResultFieldName: 2, discountMap: [[3, 10]] }
  const known = {
    created: '2026-01-02T12:00:00Z',
    constructionTime: constructionTimeOf('2023-01-01'),
    vehicleDetails: { firstRegistration: '2023-01-01' },
  }
  const partsAfter = (dateOfLoss?: string): number =>
    calculate(contractWith(newDoor, { DiscountRuleFactor: rule }, { ...known, insurance: { dateOfLoss } })).parts
  // On 20 December 2025 the vehicle is short of three years, so 612 stays. Without a loss the
  // opening date counts, and 612 less 61.20 is 550.80.
  expect([partsAfter(), partsAfter('2025-12-20'), partsAfter('2026-01-01')]).toEqual([550.8, 612, 550.8])
})

test('a vehicle that may be new has no discount for its age', () => {
  const rule = { discountInputFieldName: 4, discontResultFieldName: 2, discountMap: [[3, 10]] }
  // Without a construction time there is no age to compare, so no step is reached.
  expect(calculate(contractWith(newDoor, { DiscountRuleFactor: rule })).parts).toBe(612)
})
