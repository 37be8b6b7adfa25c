/*
 * Mounts result inputs on a page with a hand-made tab, types into them and leaves them, then
 * judges by what reached the tab's patch and by what the page shows. The tab has just the members
 * that a test needs, and the cast through unknown keeps the compiler from naming further ones that
 * the input comes to read. Where values change after mounting, they are reactive, so that the
 * inputs follow.
 */
import { expect, test, vi } from 'vitest'
import { defineComponent, h, reactive, ref, shallowReactive } from 'vue'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { slides, type ResultField } from './layout.ts'
import ResultInput from './ResultInput.vue'
import type { ResultsTab } from './resultsTab.ts'

/**
 * Has no mayBeNegative, so a minus is refused here. Later tests spread it and replace name and
 * label.
 */
const field: ResultField = { part: 'vehicle', name: 'price_salvage_gross', kind: 'amount', label: 'Gross' }

async function showInput(disabled: boolean) {
  const patch = vi.fn().mockResolvedValue({ resultCode: 'OK' })
  const tab = {
    currency: 'EUR',
    isTyped: () => false,
    awaited: new Map(),
    patch,
    results: { vehicle: { price_salvage_gross: -5 } },
  }
  const page = await showPage(ResultInput, { props: { tab: tab as unknown as ResultsTab, field, disabled } })
  return { page, patch }
}

test('a negative amount is not stored; one of the calculation is shown as it is', async () => {
  const { page, patch } = await showInput(false)
  // The refused text comes first, so that the single call proves two things: the minus was held
  // back, and the next valid entry still gets through.
  for (const text of ['-18900', '18900']) {
    await type(page.field('Gross'), text)
    await leave(page.field('Gross'))
  }
  expect(patch.mock.calls).toEqual([['result/vehicle/price_salvage_gross', 18900]])
  page.close()

  const { page: calculated } = await showInput(true)
  expect(calculated.root.querySelector('.field__fault')).toBeNull()
  calculated.close()
})

test.each([
  ['additional costs that are less than the discount on the total', 'costs_additional'],
  ['the tax in the claim for a vehicle that has less in its value than in its salvage value', 'claims_amount_tax'],
])('by hand, no fault is found with %s, and they can be corrected', async (_, name) => {
  const patch = vi.fn().mockResolvedValue({ resultCode: 'OK' })
  const tab = {
    currency: 'EUR',
    isTyped: () => false,
    awaited: new Map(),
    patch,
    deductsTax: ref(false),
    results: { calculation: { [name]: -176.68 } },
  }
  // Taken from the slides so that the real mayBeNegative counts; only the label is replaced, for
  // page.field to find the input.
  const field = slides.repair.groups.flatMap(({ fields }) => fields).find((own) => own.name === name)!
  const props = { tab: tab as unknown as ResultsTab, field: { ...field, label: 'Amount' }, disabled: false }
  const page = await showPage(ResultInput, { props })
  expect(page.root.querySelector('.field__fault')).toBeNull()
  await type(page.field('Amount'), '-150')
  await leave(page.field('Amount'))
  expect(patch.mock.calls).toEqual([[`result/calculation/${name}`, -150]])
  page.close()
})

test('of who deducts tax a rent is asked for with it, since a settlement takes it off; others need not be told', async () => {
  const rent = slides.further.groups.flatMap(({ fields }) => fields).find(({ name }) => name === 'costs_rental_car')!
  // A ref, because the answer changes after mounting and the hint has to go without a new page.
  const deductsTax = ref(true)
  const tab = {
    currency: 'EUR',
    isTyped: () => false,
    awaited: new Map(),
    deductsTax,
    results: { vehicle: { costs_rental_car: 83.35 } },
  }
  const page = await showPage(ResultInput, {
    props: { tab: tab as unknown as ResultsTab, field: rent, disabled: false },
  })
  expect(page.root.querySelector('.field__hint')?.textContent).toContain('With tax')
  deductsTax.value = false
  await expect.poll(() => page.root.querySelector('.field__hint')).toBeNull()
  page.close()
})

test('passing through the fields beside an amount that is on its way sends none of their former values after it', async () => {
  const vehicle = reactive({ costs_disposal_net: 100, costs_disposal_tax: 19, costs_disposal_gross: 119 })
  const answer = Promise.withResolvers<void>()
  const patch = vi.fn(async (path: string, value: number) => {
    // The answer to the gross is held back until the test releases it. It then brings what 19
    // percent gives: 238 / 1.19 = 200, and 38 of tax.
    if (path.endsWith('gross') && value === 238) {
      await answer.promise
      Object.assign(vehicle, { costs_disposal_net: 200, costs_disposal_tax: 38 })
    }
    return { resultCode: 'OK' }
  })
  const tab = {
    currency: 'EUR',
    isTyped: () => false,
    awaited: new Map(),
    patch,
    results: { vehicle },
  } as unknown as ResultsTab
  const labels = ['Gross', 'Tax', 'Net']
  const fields = labels.map((label) => ({ ...field, label, name: `costs_disposal_${label.toLowerCase()}` }))
  const page = await showPage(
    defineComponent(() => () => fields.map((own) => h(ResultInput, { tab, field: own, disabled: false }))),
  )
  await type(page.field('Gross'), '238')
  // Tax and Net still hold 19 and 100 at this point. Sent after the gross, either would undo it.
  for (const label of labels) await leave(page.field(label))
  answer.resolve()
  await vi.waitFor(() => expect(page.field('Net').value).toBe('200.00'))
  expect(patch.mock.calls).toEqual([['result/vehicle/costs_disposal_gross', 238]])
  // With nothing on its way any more, leaving the field sends what it shows, the new 200 and not
  // the former 100.
  await leave(page.field('Net'))
  expect(patch.mock.lastCall).toEqual(['result/vehicle/costs_disposal_net', 200])
  page.close()
})

test('without a connection an amount is shown as an entry beside it makes it, and passing through it sends nothing older', async () => {
  const awaited = shallowReactive(new Map<string, unknown>())
  const vehicle = reactive({ costs_disposal_net: 100, costs_disposal_gross: 119 })
  // Fills `awaited` before it fails and leaves `vehicle` at 100 and 119, so the amounts expected
  // below can come from `awaited` alone: 238 / 1.19 = 200, and 300 × 1.19 = 357.
  const patch = vi.fn(async (path: string, value: number) => {
    const isNet = path.endsWith('net')
    awaited.set('costs_disposal_net', isNet ? value : value / 1.19)
    awaited.set('costs_disposal_gross', isNet ? value * 1.19 : value)
    return Promise.reject(new FailedRequest(0, ''))
  })
  const tab = { currency: 'EUR', isTyped: () => false, awaited, patch, results: { vehicle } } as unknown as ResultsTab
  const fields = ['Gross', 'Net'].map((label) => ({ ...field, label, name: `costs_disposal_${label.toLowerCase()}` }))
  const page = await showPage(
    defineComponent(() => () => fields.map((own) => h(ResultInput, { tab, field: own, disabled: false }))),
  )
  const shown = () => ['Net', 'Gross'].map((label) => page.field(label).value)
  const enter = async (label: string, text: string) => {
    await type(page.field(label), text)
    await leave(page.field(label))
  }
  await enter('Gross', '238')
  await expect.poll(shown).toEqual(['200.00', '238.00'])
  await leave(page.field('Net'))
  expect(patch).toHaveBeenCalledTimes(1)
  await enter('Net', '300')
  await expect.poll(shown).toEqual(['300.00', '357.00'])
  await enter('Gross', '238')
  await expect.poll(shown).toEqual(['200.00', '238.00'])
  // The older entry is not offered to be sent once more.
  expect(page.root.innerText.match(/Not saved/g)).toHaveLength(1)
  page.close()
})

test('passing through a repair amount that may have followed its calculation meanwhile sends no former one as typed', async () => {
  const patch = vi.fn().mockResolvedValue({ resultCode: 'OK' })
  const tab = {
    currency: 'EUR',
    isTyped: () => false,
    awaited: new Map(),
    patch,
    results: { calculation: { claims_amount_net: 840 } },
  }
  const claim: ResultField = { part: 'calculation', name: 'claims_amount_net', kind: 'amount', label: 'Net' }
  const page = await showPage(ResultInput, {
    props: { tab: tab as unknown as ResultsTab, field: claim, disabled: false },
  })
  // Unlike the disposal costs above, this amount is not sent by merely leaving it: 840 would then
  // count as typed and no longer follow its calculation.
  await leave(page.field('Net'))
  expect(patch).not.toHaveBeenCalled()
  await type(page.field('Net'), '900')
  await leave(page.field('Net'))
  expect(patch.mock.calls).toEqual([['result/calculation/claims_amount_net', 900]])
  page.close()
})
