/*
 * Checks the loading of chapters where it fails or overlaps: a module that rejects, two choices of
 * a set under way at once, and answers that bring no set. `showRates` draws a page and gives back
 * the list of its requests; the tests then compare fields, frames and the record behind
 * `ratePage()`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { forgetModules, provide, type ModuleId } from '../../../../modules.ts'
import { outOfOrder } from '../../../../testing/answeringPage.ts'
import { field, setOf, showRates } from '../../testing/ratesPage.ts'
import { ratePage } from './types.ts'

afterEach(forgetModules)

const paying = (value: number) => ({ LabourCostFactor: { mechanicWage1: { value, mode: 1 } } })
const wage = () => field('LabourCostFactor_mechanicWage1').value
/**
 * The context gets ten times the set's number, so 20 in `contextLnr` can only come from the
 * context of set 2.
 */
const choose = (lnr: number) => ratePage().onSelectCostRate('D', { set: { lnr }, contexts: [{ lnr: lnr * 10 }] }, 'EUR')

test('a chapter that fails stops neither the others nor the callback, and an unknown one has no frame', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  provide('vehicleRepair.costRates.brokenFactor' as ModuleId, { renderChapter: () => Promise.reject(new Error('No')) })
  await showRates({})
  const data = setOf({ BrokenFactor: {}, ...paying(100), UnknownFactor: {} })
  // The callback reads the field itself: its result shows that the wage was already drawn when it
  // was called.
  const callback = vi.fn(wage)
  await ratePage().renderChapterWithContent(data.chapters, data, callback)
  expect(callback.mock.results).toEqual([{ type: 'return', value: '100,00' }])
  expect(field('BrokenFactorChapter').textContent).toContain('could not be shown')
  expect(field('UnknownFactorChapter')).toBeNull()
})

test('of two chosen sets the later one counts, whichever is answered last', async () => {
  const first = Promise.withResolvers<void>()
  const requests = await showRates(paying(100), {
    async answer({ costRateId }) {
      if (costRateId === '1') await first.promise
      return setOf(paying(100 + Number(costRateId)), { dataCurrency: 'CHF' })
    },
  })
  // Not awaited, so the second choice starts while the answer to the first is still held back.
  const late = choose(1)
  await choose(2)
  first.resolve()
  await late
  expect(requests[1]).toMatchObject({ action: 'onSelectCostRate', costRateId: '2', lkz: 'D', currency: 'EUR' })
  // Set 2 pays 100 + 2. A late drawing of set 1 would show 101,00.
  expect([wage(), ratePage().data.contextLnr, document.querySelectorAll('.chapter').length]).toEqual(['102,00', 20, 1])
  expect(field('LabourCostFactor_mechanicWage1_label').textContent).toContain('CHF/h')
})

test.each([outOfOrder, () => ({ exception: 'Set locked' }), () => ({})])(
  'a set that does not come leaves the page with the one it has',
  async (answer) => {
    const requests = await showRates(paying(100), { answer, data: { contextLnr: 7 } })
    // Number 0 sends nothing, which is why one request is counted below.
    expect(choose(0)).toBeUndefined()
    await expect(choose(2)).rejects.toBeInstanceOf(Error)
    expect([wage(), ratePage().data.contextLnr, requests.length]).toEqual(['100,00', 7, 1])
    expect(ratePage().fulfillFactors()).toEqual(paying(100))
  },
)
