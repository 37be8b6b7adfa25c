/*
 * Mounts the SendRequest page on a hand-made tab and checks it from the outside, through its text
 * and buttons. The tab holds just what these tests need, so the page's own logic runs without a
 * server, and each test varies the markets and then looks at the spy or the slide index.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import { SalvageMarket } from '../entities/salvageMarket.ts'
import type { MarketRecord } from '../records.ts'
import type { SalvageService } from '../salvageService.ts'
import { slideIndexes } from '../tab/salvageTab.ts'
import SendRequest from './SendRequest.vue'

async function show(...markets: Partial<MarketRecord>[]) {
  const prepareSalvage = vi.fn(async () => {})
  // Reactive, since the first test changes the flag after mounting and the page has to follow.
  const salvageData = reactive({ preparation_possible: false })
  const photos = { files: { salvage: [] }, listing: 'read' }
  const tab = {
    salvageData,
    photos,
    markets: ref(markets.map((data) => new SalvageMarket({} as SalvageService, data as MarketRecord))),
    slideIndex: ref<number>(slideIndexes.request),
    missing: ref([]),
    prepareSalvage,
  }
  const page = await showPage(SendRequest, { props: { tab, readOnly: false } })
  onTestFinished(page.close)
  return { ...page, prepareSalvage, salvageData, tab }
}

test('a request is prepared once there is a market to send it to', async () => {
  const { root, prepareSalvage, salvageData } = await show({ id: 'cartv', state: 'INITIAL' })
  expect(root.textContent).not.toContain('Requests')
  const send = root.querySelector<HTMLButtonElement>('.button--main')!
  expect(send.disabled).toBe(true)
  salvageData.preparation_possible = true
  // Vue updates the DOM in a later tick, so a click right after the change would still meet a
  // disabled button and do nothing.
  await vi.waitUntil(() => !send.disabled)
  send.click()
  expect(prepareSalvage).toHaveBeenCalledOnce()
})

test('whoever wants to ask an exchange again is led to its old request, which has to be cancelled first', async () => {
  const { root, tab } = await show({ id: 'cartv', state: 'READY', cancellation_possible: true })
  expect(root.textContent).toContain('cancel its old request first')
  const toRequests = [...root.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Requests'))!
  toRequests.click()
  // The ref starts at the request slide, so this value can only come from the click.
  expect(tab.slideIndex.value).toBe(slideIndexes.bids)
})
