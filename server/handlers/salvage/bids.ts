/*
 * Serves the bids for a damaged vehicle: searching them, fetching those of a market, and adding,
 * editing or deleting them by hand. Changes run inside changeSalvage and put a new array into
 * record.salvage.bids. That array is built from storedBids, while answers take their bids from
 * bidsIn, whose print tick can differ from the stored one. Bids entered by hand are marked
 * local_bid, and this mark decides what a user may change.
 */
import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { BidRecord } from '../../../www/app/salvage/records.ts'
import { joined, textOf } from '../../joined.ts'
import { languageOf, ok, unreadable, type Call, type Handlers, type Language } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { announce, takeBids } from './running.ts'
import { bidsIn, hold, marketNames, offeredMembers, offeredTo, storedBids } from '../../results/bids.ts'
import { canFetchBids, changeSalvage, marketIdIn, refused, stateOf, withoutNulls } from './salvage.ts'
import { textIn } from '../../language.ts'

const bidder = ['name', 'street', 'number', 'postalcode', 'city', 'phone', 'fax', 'email'].map(
  (name) => `bidder_${name}`,
)
/**
 * The members a user may set on a bid of his own; whatever else a request sends is dropped by
 * only, without a refusal.
 */
const entered = ['amount', 'print', 'date_of_bid', 'date_valid_until', ...bidder]

const only = (members: string[], values: object): Record<string, unknown> =>
  Object.fromEntries(Object.entries(values).filter(([name]) => members.includes(name)))

/**
 * flatMap flattens the empty array that stands for a missing or empty word, so such words vanish
 * from the list.
 */
const wordsOf = ({ bidder_name, bidder_city, bidder_postalcode, provider }: BidRecord, language: Language): string[] =>
  [bidder_name, bidder_city, bidder_postalcode, provider && textIn(language, marketNames[provider])].flatMap(
    (word) => word || [],
  )

const has = (text: string, part: string): boolean => text.toLowerCase().includes(part.toLowerCase())

/** Every word of the search must be found. */
function listBids(call: Call): BidRecord[] {
  // An empty search splits into one empty word, which every text includes, so all bids are listed.
  // "bremen kfz" finds a bid whose name has Kfz and whose city is Bremen, in whatever order.
  const wanted = (call.query.search ?? '').split(' ')
  return bidsIn(caseOf(call)).filter((bid) => wanted.every((word) => has(joined(wordsOf(bid, languageOf(call))), word)))
}

function fetchBids(call: Call) {
  // On this route the parameter named bid holds the id of a market, not that of a bid.
  const id = marketIdIn(call.parameters.bid)
  changeSalvage(call, (record) => {
    if (!canFetchBids(record, id))
      throw refused(call, 'No request stands at this market.', 'Bei dieser Börse läuft keine Anfrage.')
    takeBids(record, id)
  })
  // Comes after changeSalvage, so nothing is announced if the request was refused.
  announce(call.world, 'salvageBidsTransferred', caseOf(call))
  return ok({})
}

function checked(call: Call, bid: BidRecord): BidRecord {
  // Missing and null texts count as empty and pass; a number or an object in their place is
  // refused.
  if (Object.values(only(bidder, bid)).some((text) => typeof (text ?? '') !== 'string')) throw unreadable(call)
  const amount = Number(bid.amount)
  // Number turns null and an empty text into 0 and a word into NaN, so this refuses them all. An
  // amount of "1200" passes and is kept as the number 1200.
  if (!textOf(bid.bidder_name) || !Number.isFinite(amount) || amount <= 0)
    throw refused(call, 'A bid needs a bidder and an amount.', 'Ein Gebot braucht einen Bieter und einen Betrag.')
  return { ...withoutNulls(bid), amount }
}

const bidIn = (record: CaseRecord, bidId: string | undefined) => bidsIn(record).find(({ id }) => id === bidId)

function addBid(call: Call, record: CaseRecord) {
  const bid = checked(call, {
    ...only(entered, call.body as object),
    id: randomUUID(),
    vehicle_id: record.id,
    client_id: record.client_id,
    provider: 'regional',
    ...offeredTo(record, 'regional'),
    local_bid: true,
  })
  // A browser may repeat this request by itself, and nobody bids the same twice.
  const told = [...entered, ...offeredMembers]
  // The comparison leaves out the id, which is new for each request and would make every bid
  // differ. It includes the offer members, so the same bid after a changed offer is a new one.
  const earlier = storedBids(record).find(
    (other) => other.local_bid && isDeepStrictEqual(only(told, other), only(told, bid)),
  )
  if (earlier) return ok({ content: bidIn(record, earlier.id) })
  record.salvage.bids = [...storedBids(record), bid]
  // Only a request still waiting in TRANSFERRED moves on to READY; in other states a bid leaves
  // the market as it is.
  if (stateOf(record, 'regional') === 'TRANSFERRED') hold(record, 'regional', { state: 'READY', received: true })
  return ok({ content: bidIn(record, bid.id) })
}

/** Of an exchange's bid the user only decides whether it is printed. */
function patchBid(call: Call, record: CaseRecord) {
  const before = storedBids(record).find(({ id }) => id === call.parameters.bid)
  if (!before) throw refused(call, 'This bid does not exist any more.', 'Dieses Gebot gibt es nicht mehr.')
  // The edits are applied to an empty object, which leaves just the members that the request sets.
  const edited = only(before.local_bid ? entered : ['print'], applyEdits({}, call.body as Edit[]))
  // Who edits a bid sends its tick along, and decides nothing by that.
  const isDecided = edited.print !== bidIn(record, before.id)?.print
  // If the tick sent equals the one shown, the stored print stays, even when it is undefined.
  // Spreading false adds nothing, so a real decision keeps the edited value.
  const changed = checked(call, { ...before, ...edited, ...(!isDecided && { print: before.print }) })
  // Whoever bids anew goes by what the buyers were told last.
  const isNewOffer = changed.amount !== before.amount || changed.date_of_bid !== before.date_of_bid
  const bid = isNewOffer ? { ...changed, ...offeredTo(record, 'regional') } : changed
  record.salvage.bids = storedBids(record).map((other) => (other.id === bid.id ? bid : other))
  // The answer repeats only the edited members, but as bidsIn shows them after the change.
  return ok({ content: only(Object.keys(edited), bidIn(record, bid.id)!) })
}

function deleteBid(call: Call, record: CaseRecord) {
  const { bid: bidId } = call.parameters
  // Only an exchange's bid is refused. An id that is already gone matches nothing, so deleting it
  // again succeeds.
  if (bidsIn(record).some(({ id, local_bid }) => id === bidId && !local_bid))
    throw refused(call, 'The bid of an exchange can’t be deleted.', 'Das Gebot einer Börse lässt sich nicht löschen.')
  record.salvage.bids = storedBids(record).filter(({ id }) => id !== bidId)
  // Keeps the selection from pointing at a bid that no longer exists.
  if (record.salvage.bids_selected === bidId) record.salvage.bids_selected = null
  return ok({})
}

export const salvageBidHandlers: Handlers = {
  caseSalvageBids: {
    GET: (call) => (call.parameters.bid ? fetchBids(call) : ok({ content: listBids(call) })),
    POST: (call) => changeSalvage(call, (record) => addBid(call, record)),
    PATCH: (call) => changeSalvage(call, (record) => patchBid(call, record)),
    DELETE: (call) => changeSalvage(call, (record) => deleteBid(call, record)),
  },
  caseSalvageBidsSuggestions: {
    GET(call) {
      // The set drops repeated words, so several bids from one city suggest it once.
      const words = new Set(bidsIn(caseOf(call)).flatMap((bid) => wordsOf(bid, languageOf(call))))
      return ok({ content: [...words].filter((word) => has(word, call.query.search ?? '')).toSorted() })
    },
  },
}
