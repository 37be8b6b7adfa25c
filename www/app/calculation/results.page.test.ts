/*
 * Shows the parts of a calculation's results on a page and checks the texts and amounts that a
 * user would read there. Most tests go through `show`, which turns the table rows into a map from
 * label to number, so that they compare sums and not markup. They start from one `result` whose
 * amounts agree with each other, and override what a case needs. The test of the documents works
 * on buttons instead, and replaces the service call behind them with a mock. Each page is closed
 * when its test ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Component } from 'vue'
import { showPage } from '../testing/showPage.ts'
import CalculationBar from './CalculationBar.vue'
import CalculationClaim from './CalculationClaim.vue'
import CalculationDocuments from './CalculationDocuments.vue'
import CalculationTotal from './CalculationTotal.vue'

/**
 * The amounts must go on agreeing: 400 + 300 + 200 - 50 = 850 net, and with 161.5 tax 1011.5
 * gross. The claim is 850 - 10 = 840, and with 159.6 tax 999.6. Whoever changes one of them has to
 * change the sums that the tests expect, too.
 */
const result = {
  result_costs_parts: 400,
  result_costs_labor: 300,
  result_costs_paint: 200,
  // 50, and the discount.
  result_costs_additional: -50,
  total_discount: -100,
  result_costs_repair_net: 850,
  result_costs_repair_tax: 161.5,
  result_costs_repair_gross: 1011.5,
  result_costs_previous_damage: 10,
  result_claims_amount_net: 840,
  result_claims_amount_tax: 159.6,
  result_claims_amount_gross: 999.6,
}

/**
 * `props` is spread last, so a test can pass a `result` of its own in place of the shared one. A
 * row needs at least two cells, since the second is read as its amount. Two rows with the same
 * label would leave only the later amount in the map.
 */
async function show(component: Component, props: object = {}) {
  const { root, close } = await showPage(component, { props: { currency: 'EUR', result, ...props } })
  onTestFinished(close)
  const cells = [...root.querySelectorAll('tr')].map((row) => [...row.cells].map(({ innerText }) => innerText))
  // Drops all but digits, points and minus signs: "1,011.50 EUR" becomes "1011.50" and then
  // 1011.5. This fits the English format, where the comma only groups thousands. A cell without
  // any digit, point or minus gives 0, not NaN.
  const amounts = cells.map(([label, amount]) => [label, Number(amount!.replace(/[^\d.-]/g, ''))])
  return { text: root.innerText, amounts: Object.fromEntries(amounts) as Record<string, number> }
}

test('the costs add up, with a discount on the whole in a row of its own; both places show the same total', async () => {
  const total = await show(CalculationTotal, { isOutdated: true, advice: 'calculation.outdated' })
  // Compares the values in the order of the rows, so a row that moves fails as well. The fourth is
  // 50 because the discount is taken out of the extras, -50 - (-100), and stands in the next row
  // as -100. The total of 850 is the same either way.
  expect(Object.values(total.amounts)).toEqual([400, 300, 200, 50, -100, 850, 161.5, 0, 1011.5])
  expect(total.text).toContain('1,011.50 EUR')
  expect(total.text).toContain('Calculate again.')
  // The bar has the same total in both states, and says "Before" only when the amounts are
  // outdated. Comparing both answers as a pair shows in a failure which of them was wrong.
  for (const isOutdated of [false, true]) {
    const { text } = await show(CalculationBar, { isOutdated })
    expect([text.includes('1,011.50 EUR'), text.includes('Before')]).toEqual([true, isOutdated])
  }
})

test('the claim is what is left of the costs', async () => {
  // With these deductions the net claim is 850 - 5 - 10 - 15 - 20 = 800. The gross claim stays at
  // 999.6 from `result`, which is not 800 plus tax, so the row has to show the field as it is and
  // not a sum worked out on the page.
  const deductions = { result_costs_appreciation: 5, result_appreciation_net: 15, result_discount_net: 20 }
  const claim = { ...result, ...deductions, result_claims_amount_net: 800 }
  expect((await show(CalculationClaim, { result: claim })).amounts).toMatchObject({
    'New-for-old deduction': 5,
    'Previous damage': 10,
    Betterment: 15,
    'Discounts, counted above': 20,
    'Claim without tax': 800,
    'Claim with tax': 999.6,
  })
  const ofLost = await show(CalculationClaim, { result: claim, isLost: true })
  expect(Object.keys(ofLost.amounts), 'its claim goes by its value').not.toContain('Claim with tax')
})

test('the claim says by which excess it is less, if the server tells one', async () => {
  // Without an argument the field is there but undefined, which stands for a server that tells no
  // excess.
  const isSaid = async (result_deductible?: number) =>
    (await show(CalculationClaim, { result: { ...result, result_deductible } })).text.includes(
      'after the excess of 300',
    )
  expect([await isSaid(300), await isSaid(0), await isSaid()]).toEqual([true, false, false])
})

test.each([
  [0, 'Deductions without tax'],
  [1, 'Only stated'],
])('betterment with the choice %i stands below "%s"', async (selValueImprovement, caption) => {
  // The choice travels inside `additional_parameters`, not beside the amounts. The page is opened
  // here without `show`, because the caption of the table matters and `show` returns only text and
  // amounts.
  const stated = { ...result, additional_parameters: { selValueImprovement }, result_appreciation_net: 15 }
  const { root, close } = await showPage(CalculationClaim, { props: { currency: 'EUR', result: stated } })
  onTestFinished(close)
  const having = [...root.querySelectorAll('table')].filter(({ innerText }) => innerText.includes('Betterment'))
  // Comparing the whole list also proves that betterment stands in one table only, and is not both
  // deducted and merely stated.
  expect(having.map((table) => table.caption!.innerText)).toEqual([caption])
})

test('each paper opens its own document; one that is missing can be asked for again', async () => {
  const opened = vi.fn(async () => {})
  const refreshFn = vi.fn()
  // Both calls of `showPapers` read this one object, so changing it between them is enough to show
  // another state of the documents.
  const page = {
    caseId: 'C',
    calculationId: '1',
    calculationReport: { state: 'AVAILABLE', filename: 'report.pdf' },
    calculationProtocol: { state: 'AVAILABLE', filename: 'protocol.pdf' },
  }
  const showPapers = async () => {
    const { root, close } = await showPage(CalculationDocuments, {
      props: { page },
      // The service is spied on for each page, but the calls all end in the one `opened`, whose
      // record outlives the page.
      prepare: ({ caseCalculationsService }) =>
        vi.spyOn(caseCalculationsService, 'openCalculationDocument').mockImplementation(opened),
    })
    onTestFinished(close)
    return [...root.querySelectorAll('button')]
  }
  for (const button of await showPapers()) button.click()
  // One call for each click, in the order of the buttons. The last argument tells the documents
  // apart: false for the report, true for the protocol.
  expect(opened.mock.calls).toEqual([
    ['C', '1', false],
    ['C', '1', true],
  ])
  // Only the protocol goes missing and gets a `refreshFn`; the report stays available, so its
  // button must stay enabled.
  Object.assign(page.calculationProtocol, { state: 'NOT_AVAILABLE', refreshFn })
  const buttons = await showPapers()
  // There are three buttons now: the report, the protocol, which can't be opened, and after them
  // the one that asks for the protocol again. That is why the last one is clicked below.
  expect(buttons.map(({ disabled }) => disabled)).toEqual([false, true, false])
  buttons.at(-1)!.click()
  expect(refreshFn).toHaveBeenCalledOnce()
})
