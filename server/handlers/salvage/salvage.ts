/**
 * A case keeps its salvage data as one flat record, in which each market's members begin with its short key. The overview reads that
 * record; the list of markets and the flags are worked out from it.
 */
import { isDeepStrictEqual } from 'node:util'
import { flawsOf, highestBeside } from '../../../www/app/salvage/bidFlawsFormula.ts'
import {
  canAsk,
  isRequestedIn,
  marketIds,
  shortKeyOf,
  type MarketId,
  type RequestStatus,
} from '../../../www/app/salvage/marketsFormula.ts'
import { membersOf, numberIn, sidesIn } from '../../../www/app/results/taxationFormula.ts'
import { mileageIn, repairCostIn } from '../../../www/app/salvage/offerFormula.ts'
import type { BidRecord, Flags, MarketRecord, OfferedVehicle, SalvageRecord } from '../../../www/app/salvage/records.ts'
import { isPostcodeOf } from '../../../www/app/salvage/postcodeFormula.ts'
import { earlierDamageIn } from '../../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import type { Option } from '../../../www/app/shell/types.ts'
import { isSameOrRounded, percentOf } from '../../calculation/money.ts'
import { vehicleName } from '../../documents/caseFacts.ts'
import { textOf } from '../../documents/wording.ts'
import { languageOf, Refusal, type Call, type Language } from '../../handler.ts'
import { addressOfOffice } from '../../company.ts'
import { dayOf, partyIn } from '../../offlineService/fromCase.ts'
import { completedBlock } from '../../results/amounts.ts'
import { noteLossNamedLater } from '../../results/claimOfLoss.ts'
import { passedBidsIn } from '../../results/estimatedSalvage.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { bodiesOf, entriesIn, titleOf } from '../../valuation/bodies.ts'
import { lastResultsOf } from '../../valuation/caseResults.ts'
import { caseOf, casesOf } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'
import { defaultMail } from './mailTexts.ts'
import { type WrittenLanguage, sayIn } from '../../language.ts'
import type { Store } from '../../store.ts'

export const marketNames: Record<MarketId, Record<WrittenLanguage, string>> = {
  cartv: { en: 'CarTV', de: 'CarTV' },
  autoonline: { en: 'AutoOnline', de: 'AutoOnline' },
  carcasion: { en: 'Carcasion', de: 'Carcasion' },
  wom: { en: 'WOM', de: 'WOM' },
  winvalue: { en: 'WinValue', de: 'WinValue' },
  carvalue: { en: 'CarValue', de: 'CarValue' },
  regional: { en: 'Regional buyers', de: 'Regionale Aufkäufer' },
}

export const mailMembers = [
  'template_code',
  'template_value',
  'mail_cc',
  'mail_bcc',
  'mail_subject',
  'mail_body',
  'selected_buyers',
] as const

/** What the record holds of one market. */
interface Held extends OfferedVehicle, Pick<MarketRecord, 'state' | 'selected' | (typeof mailMembers)[number]> {
  id_external: string | null
  valid_until: string | null
  available: boolean
  sent: boolean
  received: boolean
  error: boolean
  error_message: string | null
  /** Among the store's files: the offer as it was sent. */
  protocol_id: string | null
  has_failed_once: boolean
}

export const entriesOf = (record: CaseRecord) => record.salvage as Partial<SalvageRecord>

export const held = <Name extends keyof Held>(record: CaseRecord, id: MarketId, name: Name) =>
  (record.salvage[`${shortKeyOf[id]}_${name}`] ?? undefined) as NonNullable<Held[Name]> | undefined

export function hold(record: CaseRecord, id: MarketId, members: Partial<Held>): void {
  for (const [name, value] of Object.entries(members)) record.salvage[`${shortKeyOf[id]}_${name}`] = value
}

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

/** The vehicle is sold with a body until the first run of a valuation asks about it, and that asks only about those of the catalogue. */
export const bodiesToOffer = (record: CaseRecord) =>
  bodiesOf(record).filter((body) => entriesIn(body).valuate ?? !(body.locked && lastResultsOf(record)))

/** Nobody bids less for a few days. */
const monthOfRegistration = ({ vehicle_data }: CaseRecord): string | undefined =>
  dayOf(vehicle_data.vehicle_first_registration)?.slice(0, 'YYYY-MM'.length)

export const vehicleToOffer = (record: CaseRecord): OfferedVehicle => ({
  vehicle: vehicleName(record),
  vehicle_code: textOf(record.vehicle_data.vehicle_zav_e_code),
  mileage: mileageIn(record.vehicle_data),
  registered_in: monthOfRegistration(record),
  bodies: bodiesToOffer(record).flatMap((body) => (titleOf(body) ? body.id : [])),
  repair_cost: repairCostIn(record),
  earlier_damage: earlierDamageIn(record.vehicle_data),
})

export const offeredMembers = [
  'vehicle',
  'vehicle_code',
  'mileage',
  'registered_in',
  'bodies',
  'repair_cost',
  'earlier_damage',
] as const

/** What was offered to the market last; before that, what would be offered now. */
export const offeredTo = (record: CaseRecord, id: MarketId): OfferedVehicle =>
  held(record, id, 'vehicle')
    ? Object.fromEntries(offeredMembers.map((name) => [name, held(record, id, name)]))
    : vehicleToOffer(record)

/** The name of the vehicle that was offered, where the case has another by now. One offered by a typed name may be the same. */
export function otherVehicleOf(record: CaseRecord, { vehicle, vehicle_code }: OfferedVehicle): string | undefined {
  const now = vehicleName(record)
  const isOther = Boolean(vehicle_code) && vehicle_code !== textOf(record.vehicle_data.vehicle_zav_e_code)
  return vehicle && now && vehicle !== now && isOther ? vehicle : undefined
}

/** Nobody bids less for the kilometres by which a mileage is mostly estimated, nor for one more clip. */
const isNear = (now: number, offered: number, percent: number): boolean =>
  Math.abs(now - offered) <= percentOf(offered, percent)

/** Where one of the two is not known, nobody can say. */
function isOtherMileage(record: CaseRecord, { mileage }: OfferedVehicle): boolean {
  const now = mileageIn(record.vehicle_data)
  return (
    mileage !== undefined && now !== undefined && !(mileage.unit === now.unit && isNear(now.value, mileage.value, 3))
  )
}

function isOtherAge(record: CaseRecord, { registered_in }: OfferedVehicle): boolean {
  const now = monthOfRegistration(record)
  return registered_in !== undefined && now !== undefined && registered_in !== now
}

/** A bid that pays for a body is no salvage value beside the value of the vehicle alone, nor the other way round. */
const hasOtherBodies = (record: CaseRecord, { bodies }: OfferedVehicle): boolean =>
  bodies !== undefined && !isDeepStrictEqual(new Set(bodies), new Set(vehicleToOffer(record).bodies))

function isOtherRepairCost(record: CaseRecord, { repair_cost }: OfferedVehicle): boolean {
  const now = repairCostIn(record)
  return repair_cost !== undefined && now !== undefined && !isNear(now, repair_cost, 1)
}

const hasOtherEarlierDamage = (record: CaseRecord, { earlier_damage }: OfferedVehicle): boolean =>
  earlier_damage !== undefined && !isDeepStrictEqual(earlier_damage, earlierDamageIn(record.vehicle_data))

const changesSince = (record: CaseRecord, offered: OfferedVehicle) => ({
  other_vehicle: otherVehicleOf(record, offered),
  other_mileage: isOtherMileage(record, offered),
  other_age: isOtherAge(record, offered),
  other_bodies: hasOtherBodies(record, offered),
  other_repair_cost: isOtherRepairCost(record, offered),
  other_earlier_damage: hasOtherEarlierDamage(record, offered),
})

/** How it stands, and what speaks against it. */
function requestOf(record: CaseRecord, id: MarketId) {
  const state = stateOf(record, id)
  return state === 'INITIAL' ? { state } : { state, ...changesSince(record, offeredTo(record, id)) }
}

export const storedBids = (record: CaseRecord): BidRecord[] => entriesOf(record).bids ?? []

/** With all that speaks against them. Unless somebody has decided it, those that hold are printed, and the favourite. */
export const bidsIn = (record: CaseRecord): BidRecord[] =>
  storedBids(record).map((stored) => {
    const bid = { ...stored, ...changesSince(record, stored) }
    return { print: flawsOf(bid).length === 0 || bid.id === record.salvage.bids_selected, ...bid }
  })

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
 * Until somebody says otherwise, the vehicle is in its owner's country, or in that of the office when only there the postcode can belong.
 * A lorry often breaks down far from home.
 */
export function countryOf(store: Store, record: CaseRecord, language: Language = 'en'): Option | null | undefined {
  const { location_country: chosen, location_postalcode: postcode } = entriesOf(record)
  if ('location_country' in record.salvage) return chosen
  const home = partyIn(record, 'VO')?.address?.country
  const code = addressOfOffice(store, record.client_id, record.office_id).country
  if (!code || isPostcodeOf(home?.code, postcode) || !isPostcodeOf(code, postcode)) return home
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

export const favouriteOf = (record: CaseRecord): BidRecord | undefined =>
  bidsIn(record).find(({ id }) => id === record.salvage.bids_selected)

/** Whether the salvage value is this bid, or was rounded from it. */
const isFromBid = ({ result }: CaseRecord, { amount }: BidRecord): boolean =>
  isSameOrRounded(numberIn(result.vehicle.price_salvage_gross), amount, 100)

/** Where no bid is chosen, somebody may have typed the amount of one into the results. */
const bidsBehindValue = (record: CaseRecord): BidRecord[] => {
  const favourite = favouriteOf(record)
  return (favourite ? [favourite] : bidsIn(record)).filter((bid) => isFromBid(record, bid))
}

/** Any other was estimated, or is that of a buyer whom the case doesn't know. */
export const isOfBid = (record: CaseRecord): boolean => bidsBehindValue(record).length > 0

/** The salvage value is still that of a bid which may not be had any more. */
export function isSalvageValueOutdated(record: CaseRecord): boolean {
  const bids = bidsBehindValue(record)
  const value = numberIn(record.result.vehicle.price_salvage_gross)
  if (bids.length === 0) return value !== undefined && value === record.value_of_former_bid
  return bids.every((bid) => flawsOf(bid).length > 0)
}

/** The salvage value is that of a bid that holds, and since it was chosen or entered there is a higher one. */
export function hasHigherBidCome(record: CaseRecord): boolean {
  const holding = bidsBehindValue(record).filter((bid) => flawsOf(bid).length === 0)
  const behind = holding.toSorted((one, other) => Number(other.amount) - Number(one.amount))[0]
  const passed = passedBidsIn(record)
  if (!behind || !passed) return false
  const others = bidsIn(record).filter(({ id = '' }) => !passed.includes(id))
  return highestBeside(behind, others) !== undefined
}

function takeAmount(record: CaseRecord, { amount }: BidRecord): void {
  Object.assign(record.result.vehicle, membersOf('price_salvage', { gross: amount }))
  Object.assign(record.result.vehicle, completedBlock(record, 'price_salvage', 'net'))
}

/**
 * The favourite's amount is the salvage value. One that somebody has typed into the results before returns when the favourite goes, and one
 * that was typed there since stays.
 */
export function followFavourite(record: CaseRecord, before: BidRecord | undefined): void {
  const [now, { vehicle }] = [favouriteOf(record), record.result]
  if (now?.id === before?.id && now?.amount === before?.amount) return
  const isTyped = !before || !isFromBid(record, before)
  // Only the bid was corrected, and another amount was entered beside it.
  if (now?.id === before?.id && isTyped && numberIn(vehicle.price_salvage_gross) !== undefined) return
  if (now) {
    if (isTyped) record.typed_salvage_value = membersOf('price_salvage', sidesIn(record.result, 'price_salvage'))
    takeAmount(record, now)
  } else if (!isTyped) Object.assign(vehicle, membersOf('price_salvage', {}), record.typed_salvage_value)
}

/**
 * The salvage value that somebody has typed after a bid is corrected with it. One that no bid stands behind any more is remembered as such.
 * `behind`: the bids that it could be.
 */
function followTypedBid(record: CaseRecord, [bid, ...others]: BidRecord[]): void {
  const now = storedBids(record).find(({ id }) => id === bid?.id)
  const isExact = bid?.amount === numberIn(record.result.vehicle.price_salvage_gross)
  if (now && isExact && others.length === 0 && now.amount !== bid?.amount) takeAmount(record, now)
  if (bid && bidsBehindValue(record).length === 0)
    record.value_of_former_bid = numberIn(record.result.vehicle.price_salvage_gross)
}

/** Changes the salvage data of the case that the address names, if the user may edit it now. A change that throws leaves the case as it was. */
export function changeSalvage<Answer>(call: Call, change: (record: CaseRecord) => Answer): Answer {
  const record = caseOf(call)
  checkLock(call, record, ['salvage'])
  const [before, favourite, behind] = [structuredClone(record), favouriteOf(record), bidsBehindValue(record)]
  const answer = change(record)
  followFavourite(record, favourite)
  noteLossNamedLater(call.world.store, record, before)
  if (!favourite && !favouriteOf(record)) followTypedBid(record, behind)
  storeSalvage(call, record)
  return answer
}
