import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import DoubtTexts from './DoubtTexts.vue'

test('results that are out of date are named once each, values of the vehicle together, and a decision, a bid and amounts by hand apart', async () => {
  const lacksText = vi.spyOn(globalThis, 'reportError').mockReturnValue()
  onTestFinished(() => lacksText.mockRestore())
  const { root, close } = await showPage(DoubtTexts, {
    props: {
      doubts: [
        { kind: 'oldValue', amounts: ['selling_price_net', 'selling_price_gross', 'price_market_nett'] },
        {
          kind: 'oldFigure',
          amounts: ['costs_downtime', 'total_loss', 'price_salvage_net', 'price_salvage_gross', 'duration_repair'],
        },
        { kind: 'oldFigure', amounts: ['costs_repair_net', 'costs_repair_gross', 'claims_amount_gross'] },
        { kind: 'oldFigure', amounts: ['repair_approval', 'reduced_market_value', 'price_original_gross'] },
        { kind: 'oldFigure', amounts: ['replacement_value_net', 'replacement_value_gross', 'actual_cash_value_gross'] },
        { kind: 'oldFigure', amounts: ['purchase_price_gross', 'selling_price_gross', 'price_market_nett'] },
        { kind: 'oldFigure', amounts: ['price_market_gross', 'appreciation_net', 'costs_appreciation'] },
        { kind: 'oldFigure', amounts: ['costs_previous_damage', 'claims_amount_gross', 'claim_follows'] },
        { kind: 'oldFigure', amounts: ['price_salvage_net', 'price_salvage_gross', 'typed_salvage'] },
      ],
    },
  })
  onTestFinished(close)
  expect([...root.querySelectorAll('.doubt')].map(({ textContent }) => textContent)).toEqual([
    'Details were changed after the valuation. Value the vehicle again.',
    'Out of date: Loss of use per day. Work this out again.',
    expect.stringMatching(/^Duration of the repair: .* To keep/),
    'Salvage value: its bid is out of date. Choose another bid, or ask for bids again.',
    expect.stringMatching(/^Total loss: .* Decide again\./),
    expect.stringMatching(/^Out of date: Repair cost, Claim amount\. .* To keep/),
    expect.stringMatching(/^Out of date: Diminution in value, Price when new\. /),
    expect.stringMatching(/^Approval: .* enter the date anew\. If it is the same day, empty the field first\.$/),
    expect.stringMatching(/^Out of date: Replacement value, Actual cash value\. /),
    expect.stringMatching(/^Out of date: Dealer’s purchase price, Dealer’s selling price\. /),
    expect.stringMatching(/^Out of date: Market value, Betterment, New-for-old deduction\. /),
    expect.stringMatching(/^Out of date: Previous damage\. /),
    expect.stringMatching(/^Out of date: Salvage value\. .* To keep/),
  ])
  expect(lacksText.mock.calls).toEqual([])
})
