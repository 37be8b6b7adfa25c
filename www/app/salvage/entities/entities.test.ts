/*
 * Checks the salvage entities against the real service and request classes, with `send` replaced
 * wherever a test would reach the server. Some tests compare what an entity derives from its
 * record, others the patch operations it sends and what its data holds after the answer.
 */
import { expect, test, vi } from 'vitest'
import { ServerRequests } from '../../shell/serverRequests.ts'
import type { DeviceStorage } from '../../shell/storageService.ts'
import type { RequestStatus } from '../marketsFormula.ts'
import type { MarketRecord } from '../records.ts'
import { createSalvageService } from '../salvageService.ts'
import { CaseSalvage } from './caseSalvage.ts'
import { SalvageMarket } from './salvageMarket.ts'
import { SalvageMarketBid, SalvageMarketBidsCollection } from './salvageMarketBid.ts'
import { SalvageMarketsCollection } from './salvageMarketsCollection.ts'

const server = new ServerRequests({ selectedApiDomain: 'claims.example', token: 'secret' } as DeviceStorage)
/**
 * Links are left as they are, which is why the preview address below still begins with its
 * placeholder.
 */
const service = createSalvageService(server, (link) => link)
const marketWith = (members: Partial<MarketRecord>) =>
  new SalvageMarket(service, { id: 'cartv', id_short: 'ct', state: 'INITIAL', ...members }, '7')
/**
 * Spying again on the same method gives back the existing spy, so its earlier calls are cleared.
 * Otherwise a test that looks at the first call could see one from the test before.
 */
const answering = (answer: object) => vi.spyOn(server, 'send').mockClear().mockResolvedValue(answer)

// Failed bids count both as requested and as an error: the market has the request, so it may not
// be prepared again. A failed request can be prepared anew, and so can a cancelled one, but not an
// aborted one.
test.each<[RequestStatus, canPrepare: boolean, isRequested: boolean, hasError: boolean]>([
  ['INITIAL', true, false, false],
  ['SCHEDULED', false, false, false],
  ['ERROR_TRANSFERRING', true, false, true],
  ['ERROR_TRANSFERRING_BIDS', false, true, true],
  ['READY', false, true, false],
  ['CANCELLED', true, false, false],
  ['ABORTED', false, false, false],
])('a market in %s', (state, ...expected) => {
  const market = marketWith({ state })
  expect([market.canPrepare(), market.isRequested(), market.hasError()]).toEqual(expected)
})

test('failed requests and failed bids are listed apart, and only with a reason', () => {
  const salvage = new CaseSalvage(service, '7', { id: '7' })
  // Nothing is attached yet, and the answers are still false and an empty list, not a failure.
  expect([salvage.hasFailedBids(), salvage.getMarketsWithFailedBids()]).toEqual([false, []])
  const unsent = marketWith({ state: 'ERROR_TRANSFERRING', message: 'Down' })
  // The first market has failed with an empty message and is missing from both lists below. The
  // third has a reason but failed over its bids, so it appears among the bid errors alone.
  const markets = new SalvageMarketsCollection()
    .addMarket(marketWith({ id: 'wom', state: 'ERROR_TRANSFERRING', message: '' }))
    .addMarket(unsent)
    .addMarket(marketWith({ id: 'winvalue', state: 'ERROR_TRANSFERRING_BIDS', message: 'Slow' }))
  salvage.setAttachment('markets', markets)
  expect(markets.getErrors()).toEqual([{ state: 'ERROR_TRANSFERRING', error: 'Down' }])
  expect(salvage.getBidsErrors()).toEqual([{ state: 'ERROR_TRANSFERRING_BIDS', error: 'Slow' }])
  expect(salvage.getMarketsWithFailedBids()).toEqual([unsent])
  expect(markets.getRegionalMarket()).toBeUndefined()
})

// The relative address is completed with our domain and gets the token. The one at the other host
// is returned unchanged, so the token does not leave with it.
test('a document gets the access token only at our own server; an empty address counts but gives none', () => {
  const market = marketWith({
    send_protocol: '',
    datasheet: 'https://exchange.example/a.pdf',
    bids_protocol: '/d/b.pdf',
  })
  expect(market.hasSendProtocol()).toBe(true)
  expect(market.getDocuments()).toEqual([
    { id: 'ct_bids_protocol', fileName: 'b.pdf', url: 'https://claims.example/d/b.pdf?access-token=secret' },
  ])
  expect(market.getProtocolDocuments().map((document) => document.getURL())).toEqual(['https://exchange.example/a.pdf'])
})

test('a bid removes what is empty, and goes by its own case', async () => {
  // The answer's content brings the new amount only, so the missing fax in the result comes from
  // the remove operation.
  const send = answering({ resultCode: 'OK', content: { amount: 0 } })
  const bid = new SalvageMarketBid(service, {
    id: 'b',
    vehicle_id: '7',
    amount: 5,
    bidder_fax: '1',
    bidder_city: 'Kiel',
  })
  // Zero is a value and is replaced; the empty text and NaN count as empty and are removed. The
  // case id in the request comes from the bid's `vehicle_id`, as the bid is in no collection yet.
  await bid.patchProperties({ amount: 0, bidder_fax: '', 'a.b': Number.NaN })
  expect(send).toHaveBeenCalledWith('PATCH', 'caseSalvageBids', { id: '7', bid: 'b' }, [
    { op: 'replace', path: 'amount', value: 0 },
    { op: 'remove', path: 'bidder_fax' },
    { op: 'remove', path: 'a.b' },
  ])
  expect(bid.data).toEqual({ id: 'b', vehicle_id: '7', amount: 0, bidder_city: 'Kiel' })
  const bids = new SalvageMarketBidsCollection().addBid(bid)
  // A number is taken as a position and a text as an id, so 0 finds the first bid and "0" finds
  // none.
  expect([bids.getBid('b'), bids.getBid(0), bids.getBid('0')]).toEqual([bid, bid, undefined])
})

test('a market replaces also with null; a refusal with status 200 rejects and changes nothing', async () => {
  // The refused answer carries content too, and taking it over would clear the address. The last
  // check proves that this does not happen.
  const send = answering({ resultCode: 'PermissionDenied', content: { mail_cc: null } })
  const market = marketWith({ mail_cc: 'a@example.org' })
  await expect(market.patchProperty('mail_cc', null)).rejects.toMatchObject({
    data: { resultCode: 'PermissionDenied' },
  })
  expect(send.mock.calls[0]![3]).toEqual([{ op: 'replace', path: 'mail_cc', value: null }])
  expect(market.data.mail_cc).toBe('a@example.org')
})

test('the service names failed transfers in its own order, and keeps a key from changing the address', () => {
  const failed = 'ERROR_TRANSFERRING_BIDS'
  // The record names cv before rr, but the result has rr first, so the order does not depend on
  // the keys. The market in READY is left out.
  expect(service.lookupFailedBidsTransfers({ cv_state: failed, rr_state: failed, ct_state: 'READY' })).toEqual([
    'rr',
    'cv',
  ])
  expect(service.lookupFailedBidsTransfers(undefined)).toEqual([])
  // The slash in the key is encoded, so "../x" stays a single path segment and cannot climb to
  // another folder.
  expect(service.getDocumentPreviewUrl('7', 'CORRESPONDENCE', '../x')).toBe(
    '[ws_domain]/api/cases/7/salvage/documents/CORRESPONDENCE/..%2Fx.pdf',
  )
})
