/*
 * Checks the order of salvage bids and how the flat keys of a summary become one record for each
 * market.
 */
import { expect, test } from 'vitest'
import { highestSalvageBids, salvageMarkets } from './salvageMarkets.ts'

test('the highest bid comes first, and of equal ones the latest', () => {
  // The index tells the two bids of 500 apart: reversing gives 2, 1, 0, and the stable sort then
  // keeps 2 before 1.
  const bids = [300, 500, 500].map((amount, index) => ({ amount, index }))
  expect(highestSalvageBids(bids).map(({ index }) => index)).toEqual([2, 1, 0])
  expect(highestSalvageBids(undefined)).toEqual([])
})

test('a market has got the offer only when the summary says exactly so', () => {
  // Only true and 1 count as set, so the string 'true' gives false, and the empty error message
  // becomes undefined.
  const summary = { ct_sent: true, cc_sent: 1, wom_sent: 'true', wv_error_message: '', rr_valid_until: '2026-05-01' }
  const markets = salvageMarkets(summary)
  expect(markets.map(({ name, sent }) => [name, sent])).toEqual([
    ['ct', true],
    ['cc', true],
    ['wom', false],
    ['wv', false],
    ['rr', false],
  ])
  expect(markets[3]!.error_message).toBeUndefined()
  expect(markets[4]!.valid_until).toBe('2026-05-01')
})
