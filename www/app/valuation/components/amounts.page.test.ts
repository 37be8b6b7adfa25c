/*
 * Mounts parts of the valuation page on small records and checks the amounts that they show, store
 * and send. The helper show gives a part a reactive valuation and a page whose actions do nothing
 * but record their calls in sent, along with the parameters of server requests; tests then compare
 * sent, the rendered text or the valuation. The amounts of a field are stored net and, unless
 * gross_values is false, shown and typed gross, which is why expectations convert with withoutTax.
 * Saving and rendering are asynchronous, so checks after typing poll.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, nextTick, provide, reactive, type Component } from 'vue'
import { cents, preciseNet } from '../../../shared/taxFormula.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { KeptDraft } from '../../fields/keptDraft.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import type { CaseValuation } from '../caseValuation.ts'
import ChangeInValueDialog from '../modals/ChangeInValueDialog.vue'
import TradeMarginDialog from '../modals/TradeMarginDialog.vue'
import ResultsSlide from '../tab/ResultsSlide.vue'
import RunBar from '../tab/RunBar.vue'
import { fieldSaving } from '../tab/saving.ts'
import { valuationPageKey } from '../tab/valuationPage.ts'
import { valuationOf } from '../testing/valuationOf.ts'
import ChangeInValue from './ChangeInValue.vue'
import { changeTaxation, inPriceType, shownAmount } from './entered.ts'
import ResultsSummary from './ResultsSummary.vue'
import ValuationCorrection from './ValuationCorrection.vue'
import ValuationOwners from './ValuationOwners.vue'

const withoutTax = (gross: number): number => preciseNet(gross, 19)

/**
 * Mounts a part below a wrapper that provides the page, since inject finds what an ancestor has
 * provided. The record is laid over a service of ZAV and can replace it.
 */
async function show(
  part: Component,
  propsOf: (valuation: CaseValuation) => object,
  record: DataRecord,
  vehicle?: DataRecord,
) {
  const valuation2 = reactive(valuationOf({ service: 'ZAV', ...record }, vehicle)) as CaseValuation
  const sent: unknown[] = []
  // The value is read when field is called, so a render that calls it again sees an update.
  // Updating changes the held valuation, while saving merely records the name and value.
  const field = (name: string) => ({
    modelValue: valuation2.getProperty(`valuation.${name}`),
    'onUpdate:modelValue': (value: unknown) => valuation2.setProperty(`valuation.${name}`, value),
    save: async (value: unknown) => void sent.push([name, value]),
  })
  const page = await showPage(
    defineComponent(() => {
      // Makes an action that records its name followed by its arguments. The entry is made before
      // the promise is returned, which lets a test look at it right after a click.
      const take =
        (name: string) =>
        async (...of: unknown[]) =>
          void sent.push([name, ...of])
      const work = {
        confirmAssessorDefinition: take('confirmed'),
        resetCorrection: take('reset'),
        setRepairCostsByCalculation: take('costs of the calculation'),
        setRepairCostsByStateAssessment: take('costs of the report'),
        canCalculateNumberOfOwners: () => true,
        case2: { getProperty: () => '1' },
      }
      provide(valuationPageKey, { valuation2, field, availableDocuments: [], ...work } as never)
      // propsOf is called while rendering, before the part is created, so a test can also use it
      // to set values that the part needs from the start, such as those outside the valuation's
      // own record.
      return () => h(part, propsOf(valuation2))
    }),
    {
      prepare: ({ server }) =>
        vi.spyOn(server, 'send').mockImplementation(async (_method, _resource, parameters) => {
          sent.push(parameters)
          return { resultCode: 'OK', data: {} } as never
        }),
    },
  )
  onTestFinished(page.close)
  return { ...page, sent }
}

test('the owners that follow from the previous ones are offered in place of another number only', async () => {
  const areOffered = async (count_owner?: number) => {
    const { root } = await show(ValuationOwners, () => ({}), {}, { count_owner })
    return root.textContent.includes('Use previous owners + 1: 2')
  }
  // The case gives 1 previous owner, so 2 is offered while the number is empty or 3, and not when
  // it is 2 already.
  expect([await areOffered(), await areOffered(3), await areOffered(2)]).toEqual([true, true, false])
})

test.each([
  ['counts in place of the sum', false, ['18,000.00', '16,500.00']],
  ['of a result that is older than it is no part of that', true, ['18,000.00']],
])('the assessor’s own value %s', async (_, outdated, sums) => {
  // The sum of the calculation is 18,000 and the price 16,500. The price joins the sums while the
  // results are current and is left out once they are outdated.
  const results = { total_gross: 18_000, sales_price_gross: 16_500 }
  const { root } = await show(ResultsSummary, (valuation) => ({ valuation }), {
    values_source: 'ASSESSOR',
    outdated,
    results,
  })
  const [, makeUp] = root.querySelectorAll('section')
  const amounts = [...makeUp!.querySelectorAll('.valuation__sum dd')].map(({ textContent }) => textContent)
  expect(amounts).toEqual(sums)
})

test('a price that the server has not told has no line, and is no zero', async () => {
  // A margin of 0 is a known amount and gets its line with 0.00, while amounts missing from the
  // results get no line.
  const results = { sales_price_gross: 16_500, margin_gross: 0 }
  const { root } = await show(ResultsSummary, (valuation) => ({ valuation }), { results })
  const lines = [...root.querySelectorAll('dl > div')].map(({ textContent }) => textContent)
  expect(lines).toEqual(['Dealer’s selling price16,500.00', 'Trade margin0.00'])
})

test('net amounts say by which rates they are only where there are several', async () => {
  const results = { total: 15_000, sales_price: 15_000, repair_costs: 500 }
  const hints = async (record: DataRecord): Promise<number> => {
    const shown = { gross_values: false, results, ...record }
    const { root } = await show(ResultsSummary, (valuation) => ({ valuation }), shown)
    return root.querySelectorAll('.field__hint').length
  }
  // Two of the shown amounts carry a hint when the taxation is differential, none when it is
  // regular. Outdated results bring both hints back under regular, because they may stem from
  // another taxation.
  expect(await hints({ tax_type_doc: 'differential' })).toBe(2)
  expect(await hints({ tax_type_doc: 'regular' })).toBe(0)
  expect(await hints({ tax_type_doc: 'regular', outdated: true }), 'values of an earlier taxation').toBe(2)
})

test('an amount with tax comes back to the cent, whatever the rate', () => {
  const valuation = valuationOf({ tax_type_doc: 'differential24' })
  // Goes through some four thousand amounts for either name: an amount is typed gross, stored net
  // and read back, and has to be the same to the cent. Net amounts rounded to cents would not do:
  // at 19 percent 0.03 would be stored as 0.03 and come back as 0.04.
  for (const name of ['base_price', 'sales_price_other'])
    for (let amount = 0.01; amount < 30_000; amount += 7.37) {
      const shown = cents(amount)
      inPriceType(valuation, name, {
        'onUpdate:modelValue': (value) => valuation.setProperty(`valuation.${name}`, value),
        save: () => {},
      })['onUpdate:modelValue'](shown)
      expect(shownAmount(valuation, name)).toBe(shown)
    }
  changeTaxation(valuation, 'regular')
  const own = shownAmount(valuation, 'sales_price_other')!
  expect(valuation.getProperty('valuation.sales_price_other')).toBeCloseTo(own / 1.19, 3)
})

test('an amount of a body is shown and entered like those of its vehicle, and stored without tax', () => {
  const valuation = valuationOf({ base_price: 500 })
  let stored: unknown
  // The body's amount comes in as modelValue, and the vehicle's base_price of 500 must not stand
  // in for it: 1000 is shown as 1190, and a missing amount stays undefined. Typing 2380 passes
  // 2000 to the update.
  const fieldOf = (modelValue?: number) =>
    inPriceType(valuation, 'base_price', {
      modelValue,
      'onUpdate:modelValue': (value) => (stored = value),
      save: () => {},
    })
  fieldOf()['onUpdate:modelValue'](2380)
  expect([fieldOf(1000).modelValue, fieldOf().modelValue, stored]).toEqual([1190, undefined, 2000])
})

test.each([
  ['catalogue’s correction is only shown', 'ZAV', '-300.00', true],
  ['assessor’s own correction can be changed', 'ASSESSOR', '-500.00', false],
])('the %s', async (_, source, amount, isFixed) => {
  // Both corrections are in the record and the selection picks one: ZAV shows the original of
  // -300, ASSESSOR the own one of -500. They are held net, so that the gross input shows these
  // round figures.
  const record = {
    mileage_correction_sel: source,
    mileage_correction: withoutTax(-500),
    original_mileage_correction: withoutTax(-300),
  }
  const { root, sent } = await show(ValuationCorrection, () => ({ type: 'mileage_correction' }), record)
  const input = root.querySelector('input')!
  expect([input.value, input.readOnly]).toEqual([amount, isFixed])
  if (isFixed) return
  await type(input, '-450')
  await leave(input)
  await expect.poll(() => sent).toEqual([['mileage_correction', withoutTax(-450)]])
})

test.each<[string, unknown[], (root: HTMLElement, valuation: CaseValuation) => unknown]>([
  [
    'catalogue’s correction',
    [{ 'valuation/mileage_correction': -300, 'valuation/mileage_correction_sel': 'ZAV' }],
    (root) => root.querySelector('button')!.click(),
  ],
  [
    'amount without tax',
    ['valuation/mileage_correction', -380],
    async (root, valuation) => {
      // Prices are net from here on, so -380 is sent as typed; the tick lets the input render in
      // net before it is filled.
      valuation.setProperty('valuation.gross_values', false)
      await nextTick()
      await type(root.querySelector('input')!, '-380')
      await leave(root.querySelector('input')!)
    },
  ],
])('the %s also replaces an amount that still waits to be stored', async (_, last, replace) => {
  const record = {
    mileage_correction_sel: 'ASSESSOR',
    mileage_correction: withoutTax(-500),
    original_mileage_correction: -300,
  }
  const valuation2 = reactive(valuationOf({ service: 'ZAV', ...record })) as CaseValuation
  // Unresolved until the end, so the first edit stays under way while the later ones are made.
  const answer = Promise.withResolvers<void>()
  const sent: unknown[] = []
  const page = {
    valuation2,
    async patch(...edit: unknown[]) {
      sent.push(edit)
      await answer.promise
    },
  }
  const saving = fieldSaving(page as never, {} as never)
  const Page = defineComponent(() => {
    provide(valuationPageKey, { ...saving, ...page } as never)
    return () => h(ValuationCorrection, { type: 'mileage_correction' })
  })
  const { root, close } = await showPage(Page)
  onTestFinished(close)
  for (const typed of ['-450', '-400']) {
    await type(root.querySelector('input')!, typed)
    await leave(root.querySelector('input')!)
  }
  await replace(root, valuation2)
  answer.resolve()
  // Edits go out in the order in which they were made, and the replacement comes last; if it
  // overtook the waiting -400, that older amount would end up stored.
  await expect
    .poll(() => sent)
    .toEqual([
      ['valuation/mileage_correction', withoutTax(-450)],
      ['valuation/mileage_correction', withoutTax(-400)],
      last,
    ])
})

test('of the trade margin the server gets the figure that was typed', async () => {
  const propsOf = (valuationInstance: CaseValuation) => ({ valuationInstance, close: () => {} })
  const record = { margin_sel: 'ASSESSOR', results: { margin_gross: 1234.5 } }
  const { field, root, sent } = await show(TradeMarginDialog, propsOf, record)
  expect(root.innerText).toContain('1,234.50')
  // The dialog sends its request through the server, so sent holds parameters here. The margin
  // goes out as the typed 1500 and not as its net amount of about 1,260.50.
  await type(field('Own margin'), '1500')
  await leave(field('Own margin'))
  await expect.poll(() => sent).toMatchObject([{ margin: 1500 }])
  await type(field('Share of the selling price'), '12')
  await leave(field('Share of the selling price'))
  await expect.poll(() => sent.at(-1)).toMatchObject({ margin_percentage: 12 })
})

test('reasons that were changed while the first ones were being stored stay, on the device too, until they are stored', async () => {
  const property = 'valuation.increase_in_details'
  const answers: (() => void)[] = []
  const { root, dialogs } = await show(
    ChangeInValue,
    (valuation) => {
      // The answer to each edit holds the lines that it has stored.
      valuation.storeProperty = async (_path, lines) => {
        // Waits before it sets the lines, as an answer would, so the older Smoke can arrive when
        // Rust is already shown.
        await new Promise<void>((resolve) => answers.push(resolve))
        valuation.setProperty(property, lines)
        return { resultCode: 'OK' } as never
      }
      return { change: 'increase' }
    },
    {},
  )
  const shown = () => [...root.querySelectorAll('dt')].map(({ textContent }) => textContent)
  let kept: KeptDraft<unknown>
  for (const description of ['Smoke', 'Rust']) {
    root.querySelector<HTMLElement>('.valuation__beside')!.click()
    const { parameters } = await vi.waitUntil(() => dialogs.shown.at(-1))
    kept = (parameters.modalOptions as { kept: typeof kept }).kept
    kept.note([description], description)
    await dialogs.answer({ property, data: [{ description, net: 100, gross: 119 }] })
    await expect.poll(shown).toEqual([description])
  }
  // The first answer sets Smoke on the valuation, yet Rust has to stay in view and in the draft.
  // Rust is stored after that, and the draft is gone once its answer is there.
  answers[0]!()
  await vi.waitUntil(() => answers[1])
  expect([shown(), kept!.read()]).toEqual([['Rust'], ['Rust']])
  answers[1]!()
  await expect.poll(() => kept.read()).toBeUndefined()
})

test('the reasons for a change in value keep their own amounts when one of them goes', async () => {
  const reasons = ['Smoke', 'Dog', 'Rust'].map((description, index) => ({
    description,
    net: 100,
    gross: 119,
    sort_order: index + 1,
  }))
  const close = vi.fn()
  const kept = { read: () => undefined, note: () => {}, drop: () => {} }
  const modalOptions = { property: 'valuation.decrease_in_details', priceType: 'gross', title: 'Decrease', kept }
  const propsOf = (valuationInstance: CaseValuation) => ({ valuationInstance, modalOptions, close })
  const { root } = await show(ChangeInValueDialog, propsOf, { decrease_in_details: reasons })
  // Removes Dog, the second line. The amount at index 1 then belongs to Rust, so the wait for two
  // lines has to come before it is picked.
  root.querySelectorAll<HTMLElement>('[aria-label="Remove the line"]')[1]!.click()
  await expect.poll(() => root.querySelectorAll('.detail-line').length).toBe(2)
  const amount = root.querySelectorAll<HTMLInputElement>('.field__input--number')[1]!
  await type(amount, '250')
  root.querySelector<HTMLElement>('.button--main')!.click()
  // Rust keeps its sort_order of 3, and its net becomes null because the typed gross amount now
  // leads; Smoke stays as it was.
  const data = [reasons[0], { ...reasons[2], net: null, gross: 250 }]
  await expect.poll(() => close.mock.lastCall).toEqual([{ property: modalOptions.property, data }])
})

test('who itemises a change in value that he has entered as a whole begins with its amount', async () => {
  const entered = { increase_in_value: withoutTax(500) }
  const { root: page, dialogs } = await show(ChangeInValue, () => ({ change: 'increase' }), entered)
  page.querySelector<HTMLElement>('.valuation__beside')!.click()
  // The options that the page hands to the dialog are carried over to a dialog mounted by itself.
  // Its own valuation has no amount, so the 500 can come from these options alone.
  const { parameters } = await vi.waitUntil(() => dialogs.shown.at(-1))
  const { modalOptions } = parameters

  const close = vi.fn()
  const { root } = await show(
    ChangeInValueDialog,
    (valuationInstance) => ({ valuationInstance, modalOptions, close }),
    {},
  )
  await type(root.querySelector<HTMLInputElement>('input')!, 'New engine')
  root.querySelector<HTMLElement>('.button--main')!.click()
  await expect.poll(() => close.mock.lastCall).toMatchObject([{ data: [{ description: 'New engine', gross: 500 }] }])
})

test('the catalogue’s correction returns for the one whose button was tapped', async () => {
  const type = 'initial_registration_correction'
  const record = { [`${type}_sel`]: 'ASSESSOR', [`original_${type}`]: -300 }
  const { root, sent } = await show(ValuationCorrection, () => ({ type }), record)
  root.querySelector('button')!.click()
  expect(sent).toEqual([['reset', type]])
})

test('the repair costs are taken from where the button says', async () => {
  const { root, sent } = await show(
    ResultsSlide,
    (valuation) => {
      valuation.setProperty('calculation_result.repair_costs', 900)
      valuation.setProperty('state_assessment_result.dealer_proc_price_considered', 400)
      return {}
    },
    { valuated: '2026-01-05T10:00:00Z', results: {} },
  )
  const buttons = [...root.querySelectorAll('button')].filter(({ innerText }) => innerText.startsWith('Take from'))
  for (const button of buttons) button.click()
  expect(buttons.map(({ innerText }) => innerText)).toEqual([
    'Take from the calculation',
    'Take from the condition report',
  ])
  expect(sent).toEqual([['costs of the calculation'], ['costs of the report']])
})

const purchase = { purchase_price_gross: 7000 }
test.each([
  ['while nobody has taken them over', {}, true],
  ['not once he has entered that nothing is deducted', { repair_costs: 0 }, false],
  ['not beside a decrease in value, which may be for them', { decrease_in_value: 400 }, false],
  ['not beside a selling price of his own', { values_source: 'ASSESSOR' }, false],
  ['not before he values it again without them', { results: { ...purchase, repair_costs_gross: 476 } }, false],
])(
  'who values a vehicle is told that the defects of its condition report are not deducted: %s',
  async (_, record, isTold) => {
    const { root } = await show(
      ResultsSlide,
      (valuation) => {
        // The defects cost 400. An entered 0 silences the message, too, since 0 is a decision
        // while a missing amount is none. The last case has them in its results already: 476 is
        // 400 with 19 percent tax.
        valuation.setProperty('state_assessment_result.dealer_proc_price_considered', 400)
        return {}
      },
      { valuated: '2026-01-05T10:00:00Z', results: purchase, ...record },
    )
    expect(root.innerText.includes('not deducted yet')).toBe(isTold)
  },
)

test.each([
  [[], undefined],
  [['oldRepair', 'wornTyres'], 'See the remarks beside the result'],
])('the price in the bar points to what speaks against it: %s', async (kinds, warning) => {
  // The kinds become the doubts of the record. With none there is no element, so the text is
  // undefined instead of empty.
  const { root } = await show(RunBar, () => ({}), {
    valuated: '2026-01-05T10:00:00Z',
    zav_valueindication: 'ValuesDealerProcurementPrice',
    results: { purchase_price_gross: 7000 },
    doubts: kinds.map((kind) => ({ kind })),
  })
  expect(root.querySelector('.run-bar__outdated')?.textContent).toBe(warning)
})
