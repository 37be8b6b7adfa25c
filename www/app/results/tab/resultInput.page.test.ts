import { expect, test, vi } from 'vitest'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { slides, type ResultField } from './layout.ts'
import ResultInput from './ResultInput.vue'
import type { ResultsTab } from './resultsTab.ts'

const field: ResultField = { part: 'vehicle', name: 'price_salvage_gross', kind: 'amount', label: 'Gross' }

async function showInput(disabled: boolean) {
  const patch = vi.fn().mockResolvedValue({ resultCode: 'OK' })
  const tab = { currency: 'EUR', patch, results: { vehicle: { price_salvage_gross: -5 } } }
  const page = await showPage(ResultInput, { props: { tab: tab as unknown as ResultsTab, field, disabled } })
  return { page, patch }
}

test('a negative amount is not stored; one of the calculation is shown as it is', async () => {
  const { page, patch } = await showInput(false)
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

test('additional costs that are less than the discount on the total can be entered and corrected by hand', async () => {
  const patch = vi.fn().mockResolvedValue({ resultCode: 'OK' })
  const tab = { currency: 'EUR', patch, results: { calculation: { costs_additional: -176.68 } } }
  const additional = slides.repair.groups[0]!.fields.find(({ name }) => name === 'costs_additional')!
  const props = { tab: tab as unknown as ResultsTab, field: { ...additional, label: 'Additional' }, disabled: false }
  const page = await showPage(ResultInput, { props })
  expect(page.root.querySelector('.field__fault')).toBeNull()
  await type(page.field('Additional'), '-150')
  await leave(page.field('Additional'))
  expect(patch.mock.calls).toEqual([['result/calculation/costs_additional', -150]])
  page.close()
})
