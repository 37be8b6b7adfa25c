/*
 * Checks in the rendered dialog that the send button works at first and is disabled once another
 * user holds the lock of the case.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../../testing/showPage.ts'
import SalvagePreviewDialog from './SalvagePreviewDialog.vue'

test('nobody sends an offer that a colleague who took the case over may have changed', async () => {
  const page = await showPage(SalvagePreviewDialog, {
    props: { parameters: { protocolData: {}, salvageData: {}, salvage: {} }, close: vi.fn() },
  })
  onTestFinished(page.close)
  const send = page.root.querySelector<HTMLButtonElement>('.button--main')!
  expect(send.disabled).toBe(false)
  page.services.caseService.populateLockData({ is_locked: true, lock_user_id: 'ben' })
  // Polled, because Vue updates the button only after the lock data have changed.
  await expect.poll(() => send.disabled).toBe(true)
})
