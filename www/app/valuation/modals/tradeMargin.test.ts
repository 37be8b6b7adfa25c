/*
 * Drives the trade-margin controller without a page. `open` builds it on a service whose answers
 * the test releases by hand, which lets answers overtake each other or fail, and on an update
 * function that records what would be stored.
 */
import { expect, test, vi } from 'vitest'
import type { DataRecord } from '../../entities/paths.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { valuationOf } from '../testing/valuationOf.ts'
import type { TradeMargin } from '../types.ts'
import { ValuationTradeMarginModalController } from './tradeMargin.ts'

function open(section: DataRecord = {}) {
  const asked: { values: object; answer(percentage: number): void; fail(): void }[] = []
  const calculateValuationResultsTradeMargin = (_id: string, values: object) =>
    new Promise<{ resultCode: string; data: TradeMargin }>((resolve, reject) => {
      // The amounts follow from the percentage, so a result shows which answer it came from: 12
      // gives 1200 net and 1428 gross.
      const dataOf = (share: number) => ({
        margin_percentage: share,
        margin_assessor: share * 100,
        margin_assessor_gross: share * 119,
      })
      asked.push({
        values,
        answer: (share) => resolve({ resultCode: 'OK', data: dataOf(share) }),
        fail: () => reject(new Error('Down')),
      })
    })
  const update = vi.fn(async (_operations: PatchOperation[]) => ({}))
  const valuation = valuationOf({ results: { margin: 1000, margin_gross: 1190 }, ...section }).setUpdateFn(update)
  const dialog = ValuationTradeMarginModalController({ calculateValuationResultsTradeMargin }, valuation)
  function enter(percentage: number | undefined): void {
    dialog.marginPercentage = percentage
    dialog.calculateTradeMarginValue()
  }
  // The values of the last update in the order of its operations, with "remove" for a removed
  // property; undefined when nothing was stored.
  const stored = () => update.mock.lastCall?.[0].map(({ op, value }) => (op === 'remove' ? op : value))
  return { dialog, asked, enter, stored }
}

test.each([
  [true, 1190, 595],
  [false, 1000, 500],
])('gross values %s: it opens with both margins and asks for the percentage', (gross_values, maker, own) => {
  const { dialog, asked } = open({ gross_values, margin_assessor: 500, margin_assessor_gross: 595 })
  expect(dialog).toMatchObject({ marginValue: maker, marginValueUser: own, tradeMarginType: 'ZAV' })
  // Opening alone sends one request, with the own margin in the same price type as the one
  // displayed.
  expect(asked.map(({ values }) => values)).toEqual([{ margin: own }])
})

test('OK waits for the figure that was typed last, whichever answer comes last', async () => {
  const { dialog, asked, enter, stored } = open({ margin_sel: 'ASSESSOR' })
  enter(1)
  enter(12)
  const closing = dialog.ok()
  // The newer request is answered first. The late answer for 1 must then be ignored, or 1, 100 and
  // 119 would be stored.
  asked[1]!.answer(12)
  asked[0]!.answer(1)
  await closing
  expect(stored()).toEqual([12, 1200, 1428, 'ASSESSOR'])
})

test('a percentage of 0 is worked out, an emptied one is not, and both are removed', async () => {
  const { dialog, asked, enter, stored } = open()
  enter(0)
  asked[0]!.answer(0)
  await dialog.ok()
  // 0 is sent to the server for calculation, yet storing treats it like no figure and removes the
  // three properties.
  expect([asked[0]!.values, stored()]).toEqual([{ margin_percentage: 0 }, ['remove', 'remove', 'remove', 'ZAV']])
  enter(5)
  enter(undefined)
  // This answer belongs to a figure that has been emptied since, so it must not bring the 5 back.
  asked[1]!.answer(5)
  await dialog.ok()
  // Still two requests: emptying the figure sends none.
  expect([asked.length, stored()]).toEqual([2, ['remove', 'remove', 'remove', 'ZAV']])
})

test('an own margin needs a figure, which may be 0', () => {
  const { dialog, enter } = open()
  const lacks = [dialog.lacksOwnMargin()]
  dialog.tradeMarginType = 'ASSESSOR'
  for (const percentage of [undefined, 0, 5, undefined]) {
    enter(percentage)
    lacks.push(dialog.lacksOwnMargin())
  }
  // The first result is for "ZAV", which needs no figure. The others follow the list above, and no
  // request is answered, so the typed figure alone decides.
  expect(lacks).toEqual([false, true, false, false, true])
})

test('after a failed calculation OK tries it again, and stores nothing without it', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { dialog, asked, enter, stored } = open()
  enter(7)
  asked[0]!.fail()
  // OK waits for the failed calculation and then sends a second request, which has to appear
  // before it can fail as well.
  const closing = dialog.ok()
  ;(await vi.waitUntil(() => asked[1])).fail()
  await expect(closing).rejects.toThrow('Down')
  expect(stored()).toBeUndefined()
})
