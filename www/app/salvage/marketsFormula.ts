/** The markets for damaged vehicles, and the states of a request to one. A market has several names; none follows from another. */
import type { MarketRecord } from './records.ts'

/** The short key begins the names of a market's members in the salvage record: `ct_state`, `rr_selected`. */
export const SALVAGE_PROVIDER_KEY = {
  cartv: 'ct',
  autoOnline: 'ao',
  carCasion: 'cc',
  wom: 'wom',
  winValue: 'wv',
  regionalRequest: 'rr',
  carvalue: 'cv',
} as const
export type ShortKey = (typeof SALVAGE_PROVIDER_KEY)[keyof typeof SALVAGE_PROVIDER_KEY]

export const SALVAGE_PROVIDER_KEY_LONG = {
  ct: 'cartv',
  ao: 'autoonline',
  cc: 'carcasion',
  wom: 'wom',
  wv: 'winvalue',
  rr: 'regionalrequest',
  cv: 'carvalue',
} as const satisfies Record<ShortKey, string>

export const SALVAGE_MARKET_ID = {
  CARTV: 'cartv',
  AUTOONLINE: 'autoonline',
  CARCASION: 'carcasion',
  WOM: 'wom',
  WINVALUE: 'winvalue',
  CARVALUE: 'carvalue',
  REGIONAL: 'regional',
} as const
export type MarketId = (typeof SALVAGE_MARKET_ID)[keyof typeof SALVAGE_MARKET_ID]
export const marketIds: MarketId[] = Object.values(SALVAGE_MARKET_ID)

export const shortKeyOf: Record<MarketId, ShortKey> = {
  cartv: 'ct',
  autoonline: 'ao',
  carcasion: 'cc',
  wom: 'wom',
  winvalue: 'wv',
  carvalue: 'cv',
  regional: 'rr',
}

const statuses = [
  'INITIAL',
  'PREPARING',
  'PREPARED',
  'SCHEDULING',
  'SCHEDULED',
  'TRANSFERRING',
  'TRANSFERRED',
  'ERROR_TRANSFERRING',
  'SCHEDULING_BIDS_TRANSFER',
  'BIDS_TRANSFER_SCHEDULED',
  'ERROR_TRANSFERRING_BIDS',
  'TRANSFERRING_BIDS',
  'READY',
  'CANCELLING',
  'ABORTED',
  'CANCELLED',
] as const
export type RequestStatus = (typeof statuses)[number]
export const SALVAGE_REQUEST_STATUS = Object.fromEntries(statuses.map((name) => [name, name])) as {
  [Name in RequestStatus]: Name
}

const oneOf =
  (...list: RequestStatus[]) =>
  (status: RequestStatus | undefined): boolean =>
    status !== undefined && list.includes(status)

const canPrepareIn = oneOf('INITIAL', 'PREPARING', 'PREPARED', 'CANCELLED', 'ERROR_TRANSFERRING')

/** The request was sent and still stands, also when its bids could not be fetched. */
export const isRequestedIn = oneOf(
  'TRANSFERRED',
  'SCHEDULING_BIDS_TRANSFER',
  'BIDS_TRANSFER_SCHEDULED',
  'ERROR_TRANSFERRING_BIDS',
  'TRANSFERRING_BIDS',
  'READY',
)

/** What may be other than the market was told. */
const changes = [
  'other_vehicle',
  'other_mileage',
  'other_age',
  'other_bodies',
  'other_repair_cost',
  'other_earlier_damage',
] as const

type AskedMarket = Pick<MarketRecord, 'id' | 'state' | (typeof changes)[number]>

/** Regional buyers are asked by mail. Nobody can call that back, but another one can follow once the vehicle is not as it said. */
export const canAsk = (market: AskedMarket): boolean =>
  canPrepareIn(market.state) ||
  (market.id === 'regional' && isRequestedIn(market.state) && changes.some((name) => market[name]))

/** What the server says anew with every edit of the salvage record. */
export const FLAGS = ['preparation_possible', 'getting_bids_possible', 'ct_cancellation_possible'] as const
