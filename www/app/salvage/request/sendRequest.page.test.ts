import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import SendRequest from './SendRequest.vue'

test('a request is prepared once there is a market to send it to', async () => {
  const prepareSalvage = vi.fn(async () => {})
  const salvageData = reactive({ preparation_possible: false })
  const photos = { files: { salvage: [] }, listing: 'read' }
  const tab = { salvageData, photos, slideIndex: ref(0), missing: ref([]), prepareSalvage }
  const page = await showPage(SendRequest, { props: { tab, readOnly: false } })
  onTestFinished(page.close)
  const send = page.root.querySelector<HTMLButtonElement>('.button--main')!
  expect(send.disabled).toBe(true)
  salvageData.preparation_possible = true
  await vi.waitUntil(() => !send.disabled)
  send.click()
  expect(prepareSalvage).toHaveBeenCalledOnce()
})
