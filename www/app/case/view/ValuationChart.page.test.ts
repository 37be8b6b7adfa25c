/*
 * Mounts the valuation chart through `showPage` with amounts prepared by `valuationChart`, and
 * reads the result from the DOM: column heights, the text of each column, the `dl` below them and
 * the notes. The cases cover amounts beyond the scale, unknown or zero amounts, and notes that
 * explain a changed claim or an older amount. Each page is closed through `onTestFinished`, so
 * that it goes even when an expectation fails.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h } from 'vue'
import { isClaimUntaxed } from '../../results/resultsFormula.ts'
import { showPage } from '../../testing/showPage.ts'
import { valuationChart } from './valuationChart.ts'
import ValuationChart from './ValuationChart.vue'

test('a salvage value above both other amounts stays within the chart', async () => {
  const chart = valuationChart({ claim: 1000, reduced: 0, replacement: 500, salvage: 2000 })
  const { root, close } = await showPage({ render: () => h(ValuationChart, { chart, currency: 'EUR' }) })
  onTestFinished(close)
  const heights = () => [...root.querySelectorAll<HTMLElement>('.fill')].map(({ style }) => style.height)
  // The larger of claim and replacement, here 1000, fills the chart: 500 gives 50%, and 2000 is
  // held at 100% instead of 200%. The heights may take a while to arrive, hence the waiting.
  await vi.waitFor(() => expect(heights()).toEqual(['100%', '50%', '100%']), { timeout: 10_000 })
  // The share is not capped like the height: 2000 of 500 is 400 %.
  expect(root.querySelector('.column-salvage')?.textContent).toContain('400 %')
})

test('without a replacement value no car looks worthless, and no repair like a total loss', async () => {
  const chart = valuationChart({ claim: 1000, reduced: null, replacement: null, salvage: 0 })
  const { root, close } = await showPage({ render: () => h(ValuationChart, { chart, currency: 'EUR' }) })
  onTestFinished(close)
  const textOf = (name: string) => root.querySelector(`.column-${name}`)!.textContent
  expect(textOf('replacement')).toContain('–')
  expect(textOf('replacement')).not.toContain('0')
  // The dash stands where the share would be, as there is nothing to divide by; the amount itself
  // still follows. Either separator is accepted.
  expect(textOf('repair')).toMatch(/^–.*1[.,]000/)
  expect(textOf('salvage')).toMatch(/^–.*0[.,]00/)
})

test('below the columns stands what decides, once both amounts are known', async () => {
  const show = async (salvage: unknown, decision?: string) => {
    const chart = valuationChart({ claim: 9115, reduced: 0, replacement: 10200, salvage })
    const { root, close } = await showPage({ render: () => h(ValuationChart, { chart, currency: 'EUR', decision }) })
    onTestFinished(close)
    return root.querySelector('dl')?.textContent ?? ''
  }
  // What decides is replacement less salvage: 10200 − 2790 = 7410. An unknown salvage value,
  // unlike one of 0, leaves the whole list out.
  expect(await show(2790, 'Economic total loss')).toMatch(/7[.,\s]?410.*Economic total loss/)
  expect(await show(null)).toBe('')
})

// The pairs are gross amount and tax, first of the repair, then of the claim. In the second row
// the claim of 2000 is just 2380 less 380 tax, so the tax explains the difference. In the third
// there was no tax to leave out, so 1500 against 2000 is a real deduction.
test.each([
  ['something was taken off', [2380, 380], [2000, 319.33], 'Repair: Claim amount'],
  ['it is without tax', [2380, 380], [2000, 0], 'Repair: Claim without tax'],
  ['something was taken off where nothing is taxed', [2000, 0], [1500, 0], 'Repair: Claim amount'],
  ['nothing about the whole repair cost', [2380, 380], [2380, 380], undefined],
  ['nothing while the repair cost is unknown', [undefined, undefined], [2380, 380], undefined],
  ['nothing was taken off where only towing is left out', [2380, 380], [2380, 380], undefined, 300],
])(
  'a repair column says that %s',
  async (_, [repairCost, costs_repair_tax], [claim, claims_amount_tax], note, beside = 0) => {
    const chart = valuationChart({ claim, reduced: 200, replacement: 14450, salvage: 0, beside })
    const isUntaxed = isClaimUntaxed({ claims_amount_gross: claim, claims_amount_tax, costs_repair_tax })
    const props = { chart, currency: 'EUR', repairCost, isUntaxed }
    const { root, close } = await showPage({ render: () => h(ValuationChart, props) })
    onTestFinished(close)
    const notes = [...root.querySelectorAll('.chart-container__note')].map(({ textContent }) => textContent.trim())
    // `find` gives undefined when no such note is shown, which is what the rows without a note
    // expect.
    expect(notes.find((text) => text.startsWith('Repair:'))).toBe(note)
    expect(notes.some((text) => text.startsWith('Not in the repair:'))).toBe(beside > 0)
  },
)

test.each([
  ['isRepairOutdated', 'Repair: Out of date'],
  ['isLossOutdated', 'Diminution in value: Out of date'],
  ['isValueOutdated', 'Replacement: Entries have changed since'],
  ['isSalvageOutdated', 'Salvage: Entries have changed since'],
])('with %s it says which amount is older', async (flag, note) => {
  const chart = valuationChart({ claim: 5000, reduced: 0, replacement: 10_000, salvage: 2000 })
  const { root, close } = await showPage({ render: () => h(ValuationChart, { chart, currency: 'EUR', [flag]: true }) })
  onTestFinished(close)
  // The whole list is compared, so a flag that also marked another amount would fail here.
  expect([...root.querySelectorAll('.chart-container__note')].map(({ textContent }) => textContent.trim())).toEqual([
    note,
  ])
})
