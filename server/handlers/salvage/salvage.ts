/**
 * A case keeps its salvage data as one flat record, in which each market's members begin with its short key. The overview reads that
 * record; the list of markets and the flags are worked out from it.
 */
import {
  canAsk,
  isRequestedIn,
  marketIds,
  shortKeyOf,
  type MarketId,
  type RequestStatus,
} from '../../../www/app/salvage/marketsFormula.ts'
import { membersOf, sidesIn } from '../../../www/app/results/taxationFormula.ts'
import type { Flags, MarketRecord, SalvageRecord } from '../../../www/app/salvage/records.ts'
import { isPostcodeOf } from '../../../www/app/salvage/postcodeFormula.ts'
import type { Option } from '../../../www/app/shell/types.ts'
import { languageOf, Refusal, type Call, type Language } from '../../handler.ts'
import { addressOfOffice } from '../../company.ts'
import { partyIn } from '../../contracts/fromCase.ts'
import {
  bidBehindValue,
  bidsIn,
  changesSince,
  entriesOf,
  favouriteOf,
  held,
  mailMembers,
  offeredTo,
  storedBids,
} from '../../results/bids.ts'
import { followResults } from '../../results/follow.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf, casesOf } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'
import { defaultMail } from './mailTexts.ts'
import { sayIn } from '../../language.ts'
import type { Store } from '../../store.ts'

/** Records from before there were states only say whether bids have come. */
export const stateOf = (record: CaseRecord, id: MarketId): RequestStatus =>
  held(record, id, 'state') ?? (held(record, id, 'received') ? 'READY' : 'INITIAL')

/** Those that the next request goes to. */
export const chosenMarkets = (record: CaseRecord): MarketId[] =>
  marketIds.filter((id) => held(record, id, 'selected') && canAsk({ id, ...requestOf(record, id) }))

/** A mail can't be called back. */
export const isCancellable = (record: CaseRecord, id: MarketId): boolean =>
  id !== 'regional' && ['TRANSFERRED', 'READY'].includes(stateOf(record, id))

export const canFetchBids = (record: CaseRecord, id: MarketId): boolean =>
  id !== 'regional' && isRequestedIn(stateOf(record, id))

/** How it stands, and what speaks against it. */
function requestOf(record: CaseRecord, id: MarketId) {
  const state = stateOf(record, id)
  return state === 'INITIAL' ? { state } : { state, ...changesSince(record, offeredTo(record, id)) }
}

export function marketOf(record: CaseRecord, id: MarketId, language: Language): MarketRecord {
  const link = (name: string): string => `/api/cases/${record.id}/salvage/markets/${id}/documents/${name}.pdf`
  const bids_count = storedBids(record).filter(({ provider }) => provider === id).length
  const bidsProtocol = id === 'regional' ? 'bids_protocol_regional' : 'bids_protocol'
  const mail = mailMembers.map((name) => [name, held(record, id, name)]).filter(([, value]) => value !== undefined)
  return {
    id,
    id_short: shortKeyOf[id],
    ...requestOf(record, id),
    available: true,
    selected: held(record, id, 'selected') ?? false,
    cancellation_possible: isCancellable(record, id),
    getting_bids_possible: canFetchBids(record, id),
    id_external: held(record, id, 'id_external'),
    valid_until: held(record, id, 'valid_until'),
    message: held(record, id, 'error_message'),
    bids_count,
    ...(held(record, id, 'protocol_id') && { send_protocol: link('send_protocol') }),
    ...(bids_count > 0 && { [bidsProtocol]: link(bidsProtocol) }),
    ...(id === 'regional' && { ...defaultMail(record, language), ...(Object.fromEntries(mail) as object) }),
  }
}

export const flagsOf = (record: CaseRecord): Required<Flags> => ({
  preparation_possible: chosenMarkets(record).length > 0,
  getting_bids_possible: marketIds.some((id) => canFetchBids(record, id)),
  ct_cancellation_possible: isCancellable(record, 'cartv'),
})

/**
 * Until somebody says otherwise, the vehicle stands in the country of the office, as an owner from abroad has his accident here. It is in
 * that of its owner when the postcode can't belong to the office's.
 */
export function countryOf(store: Store, record: CaseRecord, language: Language = 'en'): Option | null | undefined {
  const { location_country: chosen, location_postalcode: postcode } = entriesOf(record)
  if ('location_country' in record.salvage) return chosen
  const code = addressOfOffice(store, record.client_id, record.office_id).country
  if (!code || !isPostcodeOf(code, postcode)) return partyIn(record, 'VO')?.address?.country
  return { code, value: new Intl.DisplayNames(language, { type: 'region' }).of(code) ?? code }
}

export const withoutNulls = (members: object): Record<string, unknown> =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => (value ?? null) !== null))

export const salvageOf = (store: Store, record: CaseRecord, language: Language): SalvageRecord => ({
  ...withoutNulls({ ...record.salvage, location_country: countryOf(store, record, language) }),
  ...Object.fromEntries(marketIds.map((id) => [`${shortKeyOf[id]}_state`, stateOf(record, id)])),
  ...flagsOf(record),
  id: record.id,
  admin_data: { case_no: record.admin_data.case_no },
  markets: marketIds.map((id) => marketOf(record, id, language)),
  bids: bidsIn(record),
})

export function marketIdIn(text: string | undefined): MarketId {
  const id = marketIds.find((known) => known === text)
  if (!id) throw new Refusal(404, { resultCode: 'SalvageMarketNotFound' })
  return id
}

export const refused = (call: Call, english: string, german: string): Refusal =>
  new Refusal(422, { resultCode: 'SalvageRefused', message: sayIn(languageOf(call))(english, german) })

export function storeSalvage(call: Pick<Call, 'world'>, record: CaseRecord): void {
  record.salvage.salvage_last_modification_date = new Date().toISOString()
  casesOf(call).set(record.id, record)
}

/**
 * The favourite's amount is the salvage value, and is corrected with it. What somebody has typed before returns when the favourite goes, and what
 * he has typed since stays.
 */
export function followFavourite(store: Store, record: CaseRecord, before: CaseRecord): void {
  const [now, then, behind] = [favouriteOf(record), favouriteOf(before), bidBehindValue(before)]
  const isChosen = now?.id !== then?.id
  if (!isChosen && (now?.amount === then?.amount || !behind)) return
  const typed = membersOf('price_salvage', sidesIn(record.result, 'price_salvage'))
  const edited = structuredClone(record)
  if (now) {
    if (!behind) record.typed_salvage_value = typed
    Object.assign(record.result.vehicle, membersOf('price_salvage', { gross: now.amount }))
  } else if (behind) Object.assign(record.result.vehicle, membersOf('price_salvage', {}), record.typed_salvage_value)
  // A corrected bid is no new choice.
  followResults(store, record, edited, isChosen ? ['price_salvage_gross'] : [])
  // Who chooses one takes it for one that holds. If it doesn't, he is told.
  const entry = record.entered?.price_salvage
  if (now && isChosen && entry) entry.bidHolds = true
}

/** Changes the salvage data of the case that the address names, if the user may edit it now. A change that throws leaves the case as it was. */
export function changeSalvage<Answer>(call: Call, change: (record: CaseRecord) => Answer): Answer {
  const record = caseOf(call)
  checkLock(call, record, ['salvage'])
  const before = structuredClone(record)
  const answer = change(record)
  followFavourite(call.world.store, record, before)
  storeSalvage(call, record)
  return answer
}
