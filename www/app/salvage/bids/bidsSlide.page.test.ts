/*
 * Mounts the bids slide with real bid, market and salvage objects on top of a stub service, and
 * checks what the page says about the bids and what it sends when they are marked. Each test calls
 * `show`, which builds the tab by hand, renders it and gives back the page together with `sent`,
 * the list that the stub fills. The texts are read from the rendered elements, so the order of the
 * bids and the places of the remarks are tested along with the wording.
 */
import dayjs from 'dayjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { computed, reactive, ref } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import { CaseSalvage } from '../entities/caseSalvage.ts'
import { SalvageMarketBid, SalvageMarketBidsCollection } from '../entities/salvageMarketBid.ts'
import { SalvageMarket } from '../entities/salvageMarket.ts'
import type { BidRecord, MarketRecord } from '../records.ts'
import type { SalvageService } from '../salvageService.ts'
import BidsSlide from './BidsSlide.vue'

/**
 * The highest amount, 5000, has run out and so must neither lead the list nor count as a higher
 * bid. The bid of 4250 is valid through today, which makes it the best one that still counts.
 */
const bids = [
  { id: '1', amount: 900, bidder_name: 'Lorenz' },
  { id: '2', amount: 4250, bidder_name: 'Osei', date_valid_until: dayjs().format('YYYY-MM-DD') },
  { id: '4', amount: 5000, bidder_name: 'Gone', date_valid_until: '2020-03-04' },
  { id: '3', amount: 1200, bidder_name: 'Struck', print: true },
]

async function show(bids_selected: string, listed: BidRecord[] = bids, markets: object[] = []) {
  const sent: unknown[] = []
  // The case id is dropped and the other arguments are kept as one entry. A bid's change is
  // therefore noted as id and operations, a change of the salvage record as operations alone. The
  // "OK" lets the change pass as accepted.
  const note = async (_caseId: string, ...change: unknown[]) => (sent.push(change), { resultCode: 'OK' })
  const service = { patch: note, updateSalvageBid: note } as unknown as SalvageService
  const collection = new SalvageMarketBidsCollection()
  // Every bid gets the case's id as `vehicle_id`, because a bid addresses its changes by its own
  // record and not by the collection.
  for (const bid of listed)
    collection.addBid(new SalvageMarketBid(service, { ...bid, vehicle_id: 'case' } as BidRecord))
  const salvage = reactive(
    new CaseSalvage(service, 'case', { id: 'case', bids_selected }).setAttachment('bids', collection),
  )
  const tab = {
    salvage,
    askedMarkets: computed(() => markets.map((data) => new SalvageMarket(service, data as MarketRecord))),
    hasContextMenu: () => false,
    failedBidsTransfers: false,
    searchFilter: ref(''),
    searchTerms: ref([]),
    slideIndex: ref(0),
    currency: 'EUR',
    valueBeside: () => undefined,
  }
  const page = await showPage(BidsSlide, { props: { tab, readOnly: false } })
  // Registered before the page is handed out, so it is closed even when an assertion fails.
  onTestFinished(page.close)
  return { ...page, sent }
}

// With bid 2 chosen, 4250 is already the best valid amount and nothing is pointed out. With bid 3,
// 1200 stands on top and 4250 is named as higher.
test.each([
  ['2', ['4,250.00'], false],
  ['3', ['1,200.00'], true],
])('the bid that counts stands on top, and a higher one is pointed out (bid %s)', async (chosen, shown, hasHigher) => {
  const { root } = await show(chosen)
  const value = root.querySelector('.salvage-bids__value')!
  for (const amount of shown) expect(value.querySelector('strong')!.textContent).toContain(amount)
  // Without a higher bid there may be no status element at all, which counts as false.
  expect(value.querySelector('[role="status"]')?.textContent.includes('4,250.00') ?? false).toBe(hasHigher)
  const listed = [...root.querySelectorAll('.salvage-bid__bidder')].map(
    ({ textContent }) => textContent.trim().split(' ')[0],
  )
  // Falling amounts, 4250, 1200, 900, and then the expired bid in spite of its 5000.
  expect(listed).toEqual(['Osei', 'Struck', 'Lorenz', 'Gone'])
  expect(root.querySelector('.salvage-bid__other')!.textContent).toBe('No longer valid')
})

// Beside bid 3, made without the remark, 6000 is passed over and 4250 is named. Beside the 3000
// that carries the remark, 6000 is comparable and wins.
test('a higher bid that was made for another repair cost is pointed out only beside one that was, too', async () => {
  const unaware = [6000, 3000].map((amount) => ({ id: String(amount), amount, other_repair_cost: true }))
  const pointedOut = async (chosen: string) =>
    (await show(chosen, [...bids, ...unaware])).root
      .querySelector('.salvage-bids__higher')
      ?.textContent.match(/[\d,.]{4,}/)?.[0]
  expect([await pointedOut('3'), await pointedOut('3000')]).toEqual(['4,250.00', '6,000.00'])
})

const unaware = { other_repair_cost: true }
const atEach = 'For another repair cost'
const atAll = `All bids: ${atEach}`
// Two bids of 50 and 40 and the first request always carry the remark; the rows vary a further bid
// and the second request. An unmarked bid of 20 breaks up the common sentence, so two bids and two
// requests each say it, which makes four. A withdrawn bid without the remark does not break it up.
test.each<[string, BidRecord[], object, string[]]>([
  ['once', [], unaware, [atAll]],
  ['at each bid and request, if there is one that knows it', [{ amount: 20 }], unaware, Array(4).fill(atEach)],
  ['at the first request, if the other was sent anew', [], {}, [atAll, atEach]],
  ['once beside a cancelled bid', [{ amount: 90, withdrawn: true }], unaware, [atAll, 'Request cancelled']],
])('that bidders knew of another repair cost is said %s', async (_, more, regional, said) => {
  const listed = [{ amount: 50, ...unaware }, { amount: 40, ...unaware }, ...more]
  const markets = [
    { id: 'cartv', id_short: 'ct', state: 'READY', ...unaware },
    { id: 'regional', id_short: 'rr', state: 'TRANSFERRED', ...regional },
  ]
  const { root } = await show(
    '',
    listed.map((bid, index) => ({ id: String(index), ...bid })),
    markets,
  )
  // Gathers remarks from the bids and the requests in page order. Elements without text are
  // filtered out, so just what is really said gets compared.
  const remarks = root.querySelectorAll('[role="status"], .salvage-bid__other, .salvage-market__message')
  expect([...remarks].map(({ textContent }) => textContent.trim()).filter(Boolean)).toEqual(said)
})

// The 700 bid lacks the remark and stands first despite its lower amount; the heading then covers
// the 900 and 800 below it. That the 800 has also expired concerns it alone, so this is still said
// at that bid.
test('what is wrong with all older bids is said once, above them', async () => {
  const older = { other_mileage: true }
  const { root } = await show('', [
    { id: '1', amount: 900, ...older },
    { id: '2', amount: 800, ...older, date_valid_until: '2020-03-04' },
    { id: '3', amount: 700 },
  ] as BidRecord[])
  const said = root.querySelectorAll(
    '.salvage-bid .item-title button > span:not(.salvage-bid__bidder), .salvage-bid__other',
  )
  expect([...said].map(({ textContent }) => textContent.replaceAll(/\s+/g, ' ').trim())).toEqual([
    '700.00 EUR',
    'The following bids: For another mileage',
    '900.00 EUR',
    '800.00 EUR',
    'No longer valid',
  ])
})

test('each mark of a bid is stored for that bid', async () => {
  const { root, sent } = await show('2')
  root.querySelectorAll<HTMLElement>('.salvage-bid button')[1]!.click()
  // The two inputs are there only after the click has opened the bid, so the wait returns them
  // once both are found. The second entry in the list is bid 3, as the list is sorted by amount
  // and not by id.
  const [favourite, print] = await vi.waitUntil(() => {
    const found = root.querySelectorAll('.salvage-bid')[1]!.querySelectorAll('input')
    return found.length === 2 && found
  })
  // Bid 3 starts with `print` set, so the click must send false.
  print!.click()
  await expect.poll(() => sent).toEqual([['3', [{ op: 'replace', path: 'print', value: false }]]])
  // A click on a disabled input does nothing, so the second mark has to wait until the first
  // change has let go of it.
  await vi.waitUntil(() => !favourite!.disabled)
  favourite!.click()
  await expect.poll(() => sent.at(-1)).toEqual([[{ op: 'replace', path: 'bids_selected', value: '3' }]])
})
