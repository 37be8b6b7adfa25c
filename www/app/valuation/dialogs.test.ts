/*
 * Calls `tradeMargin` through a mocked opener and counts how often that opener is called.
 */
import { expect, test, vi } from 'vitest'
import type { OpenDialog } from '../dialogs/messageService.ts'
import { valuationDialogs } from './dialogs.ts'
import { valuationOf } from './testing/valuationOf.ts'

test('a double tap opens one dialog, and the next tap after it another', async () => {
  const closed = Promise.withResolvers<false>()
  // Stays pending until `closed` is resolved, so both taps fall into the time in which a dialog is
  // open.
  const open = vi.fn(async (page: unknown) => (await page, closed.promise))
  const { tradeMargin } = valuationDialogs(open as OpenDialog)
  const valuation = valuationOf({})
  const taps = [tradeMargin(valuation), tradeMargin(valuation)]
  expect(open).toHaveBeenCalledOnce()
  closed.resolve(false)
  await Promise.all(taps)
  // `closed` is settled by now, so this call ends without another answer.
  await tradeMargin(valuation)
  expect(open).toHaveBeenCalledTimes(2)
})
