/*
 * Checks in the rendered dialog that it stays open while the date cannot be stored, and closes
 * once storing works.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showPage, type } from '../../testing/showPage.ts'
import { valuationOf } from '../testing/valuationOf.ts'
import EquipmentRequestCheckDialog from './EquipmentRequestCheckDialog.vue'

test('the values of equipment are asked for only once the server has the date that they follow from', async () => {
  const valuationInstance = reactive(valuationOf())
  let isDown = true
  const store = vi.fn(async (..._edit: unknown[]) => {
    if (isDown) throw new Error('down')
    return { resultCode: 'OK' } as never
  })
  // Replaces the real storing, so the test decides through `isDown` when it fails.
  valuationInstance.storeProperty = store
  const close = vi.fn()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const page = await showPage(EquipmentRequestCheckDialog, { props: { valuationInstance, close } })
  onTestFinished(page.close)
  const ok = () => page.root.querySelector<HTMLElement>('.button--main')!.click()
  await type(page.field('First registration'), '02/03/2020')
  ok()
  // Waits for the second attempt, so that `close` is checked after storing has been tried again
  // and not merely before anything happened.
  await expect.poll(() => store.mock.calls.length).toBe(2)
  expect(close).not.toHaveBeenCalled()
  isDown = false
  ok()
  await expect.poll(() => close.mock.calls.length).toBe(1)
  // The entry is read day first: 02/03/2020 is stored as 2 March.
  expect(store).toHaveBeenLastCalledWith('vehicle.first_registration', '2020-03-02')
})
