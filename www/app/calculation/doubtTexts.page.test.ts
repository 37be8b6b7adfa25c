/*
 * Shows the doubts component with five doubts and compares the sentences a reader sees, in the
 * order of the doubts.
 */
import { expect, onTestFinished, test } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import DoubtTexts from './DoubtTexts.vue'

test('what has changed since an entry is said in its unit, and what is out of date by its names', async () => {
  const since = (amount: string, figure: string, before: unknown, now: unknown) => ({
    kind: 'changedSince',
    since: { amount, figure, before, now },
  })
  // The first doubt names two amounts, yet its sentence names neither; the second has its amount
  // spelled out.
  const { root, close } = await showPage(DoubtTexts, {
    props: {
      doubts: [
        { kind: 'oldValue', amounts: ['selling_price_net', 'selling_price_gross'] },
        { kind: 'oldFigure', amounts: ['reduced_market_value'] },
        since('costs_repair_gross', 'calculation', 3516.19, 3111.78),
        since('replacement_value_gross', 'mileage', 41_280, 190_000),
        since('total_loss_code', 'isDearer', true, false),
      ],
    },
  })
  onTestFinished(close)
  // Figures get their unit and grouping, so 41_280 becomes 41,280 km. The change from true to
  // false is told in words, without either value.
  expect([...root.querySelectorAll('.doubt')].map(({ textContent }) => textContent)).toEqual([
    'Details were changed after the valuation. Value the vehicle again.',
    'Out of date: Diminution in value. Work this out again.',
    'Repair cost: entered at a calculated amount of 3,516.19; now 3,111.78.',
    'Replacement value: entered for 41,280 km; now 190,000 km.',
    'Total loss: the repair no longer costs more than the vehicle is worth.',
  ])
})
