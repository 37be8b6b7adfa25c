/*
 * Checks the numbers of the valuation chart: heights, labels, the claim's share of the repair, and
 * what becomes of amounts beside the repair, an excess and a claim nobody has named. Most cases
 * hand amounts straight to `valuationChart`; the one on the excess goes through `chartedRepair`
 * first, as the overview does.
 */
import { expect, test } from 'vitest'
import { chartedRepair, valuationChart } from './valuationChart.ts'

/** Claim amount, reduced value, replacement and salvage value; then heights and labels of repair, replacement and salvage, and the share. */
test.each([
  [3000, 500, 10000, 2000, [35, 100, 20], [35, 100, 20], 85.71428571428571],
  [1200, 0, 800, 100, [100, 67, 8.375], [150, 100, 13], 100],
  [2000, 1000, 3000, 1500, [100, 100, 50], [100, 100, 50], 66.66666666666666],
  [5000, 0, 0, 1000, [100, 0, 20], [100, 0, 20], 100],
  [undefined, null, '', undefined, [0, 0, 0], [0, 0, 0], 0],
  [0, 0, 0, 500, [0, 0, 100], [0, 0, 100], 0],
  ['3000,99', ' 500.0 EUR', '1e4', 'none', [35, 100, 0], [35, 100, 0], 85.71428571428571],
  // A correction larger than the claim, and no value yet to compare it with.
  [100, -400, 0, 500, [0, 0, 100], [0, 0, 100], -33.33333333333333],
])(
  'claim %s, reduced %s, replacement %s, salvage %s',
  (claim, reduced, replacement, salvage, heights, labels, ratio) => {
    const { repair, ...others } = valuationChart({ claim, reduced, replacement, salvage })
    const columns = [repair, others.replacement, others.salvage]
    expect(columns.map(({ height }) => height)).toEqual(heights)
    // Labels are rounded on their own, heights build on each other: in the second row salvage
    // stands at 67 * 100 / 800 = 8.375, but its label is 12.5 rounded to 13.
    expect(columns.map(({ label }) => label)).toEqual(labels)
    expect(repair.ratio).toBe(ratio)
  },
)

test('what was paid beside the repair, such as towing, is in no column', () => {
  const amounts = { claim: 10_300, reduced: 0, replacement: 10_000, salvage: 0 }
  const charted = (beside: number) => {
    const chart = valuationChart({ ...amounts, beside })
    return [chart.repair.label, chart.beside]
  }
  // 10,300 less 500 leaves 9,800, which is 98 percent of 10,000.
  expect([charted(0), charted(500)]).toEqual([
    [103, 0],
    [98, 500],
  ])
})

test('an excess makes no repair worth it', () => {
  const charted = (amounts: Record<string, number>) => {
    const { repair, excess } = valuationChart({
      ...chartedRepair(amounts, 'claims_amount_gross'),
      ...{ replacement: 3000, salvage: 0 },
    })
    return [repair.label, excess]
  }
  expect(charted({ claims_amount_gross: 2700 })).toEqual([90, 0])
  // The excess is added back to the claim: 2,700 + 500 = 3,200, or 107 percent of 3,000.
  expect(charted({ claims_amount_gross: 2700, deductible: 500 })).toEqual([107, 500])
})

test('a loss of value alone is no repair cost', () => {
  const amounts = { reduced: 300, replacement: 10_000, salvage: null }
  const isKnown = (claim: unknown): boolean => valuationChart({ ...amounts, claim }).repair.isKnown
  // A claim of 0 is a known amount, null is not, although the total is 300 in both cases.
  expect([null, 0, 5000].map(isKnown)).toEqual([false, true, true])
})
