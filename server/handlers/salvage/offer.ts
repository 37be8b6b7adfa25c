/** What a request would tell the markets, and what it still lacks. */
import dayjs from 'dayjs'
import type { MarketId } from '../../../www/app/salvage/marketsFormula.ts'
import { offerFrom } from '../../../www/app/salvage/offerFormula.ts'
import type { MarketCheck, Offer, OfferDoubt, RequestCheck } from '../../../www/app/salvage/records.ts'
import { isDeducted } from '../../../www/app/valuation/conditionFormula.ts'
import { earlierDamageIn } from '../../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import { addressOfOffice } from '../../company.ts'
import { type AboutCase } from '../../documents/wording.ts'
import { joined } from '../../joined.ts'
import { ownerDeductsTax } from '../../contracts/fromCase.ts'
import { countingContract, numberIn } from '../../results/amounts.ts'
import { doubtsAboutCalculation } from '../../results/doubts.ts'
import { changedSince } from '../../results/changedSince.ts'
import { addressesOf } from '../../samples/addressBook.ts'
import type { CaseRecord, FileRecord } from '../../samples/caseRecord.ts'
import type { ServerClient } from '../../samples/users.ts'
import { wholeTitleOf } from '../../valuation/bodies.ts'
import { outdatedValuesIn } from '../../valuation/caseResults.ts'
import { filesIn } from '../../media/caseFiles.ts'
import { bodiesToOffer, entriesOf, held } from '../../results/bids.ts'
import { chosenMarkets, countryOf } from './salvage.ts'

/**
 * A photo without `order_salvage` counts as position 0, so it stands before one numbered 1. Photos
 * with equal positions keep the order of `filesIn`, as the sort is stable. The offer states how
 * many there are, and `offerDocument` prints them in this order.
 */
export const offerPhotosOf = (record: CaseRecord): FileRecord[] =>
  filesIn(record, 'PHOTO')
    .filter(({ salvage }) => salvage)
    .toSorted((a, b) => (a.order_salvage ?? 0) - (b.order_salvage ?? 0))

/** A number of hours counts from the moment of sending. */
export function validUntilOf(record: CaseRecord): string | undefined {
  // Hours win over a stored date. As they are added to the present moment, each call gives a later
  // end, so whoever needs a fixed one must store the result, as `schedule` does.
  const { valid_for_hours: hours, valid_until } = entriesOf(record)
  // With 48 hours, a call at noon on Monday gives noon UTC on Wednesday if it was noon UTC. Zero
  // or empty hours fall back to the date. The empty string matters: `dayjs(undefined)` would mean
  // now, whereas `dayjs('')` is invalid and so yields no end.
  const end = hours ? dayjs().add(Number(hours), 'hour') : dayjs(valid_until ?? '')
  // `toISOString` throws on an invalid date, hence the test before it. A date in the past is
  // returned like any other; `check` in requests.ts compares it with the clock.
  return end.isValid() ? end.toISOString() : undefined
}

/**
 * The members after the spread replace those of the same name from `offerFrom`. Empty text and a
 * false tax answer become undefined. `photos` is only the number of them.
 */
export const offerOf = ({ world, record }: AboutCase): Offer => ({
  ...offerFrom(record, { ...entriesOf(record), location_country: countryOf(world.store, record) ?? undefined }),
  bodies: joined(bodiesToOffer(record).map(wholeTitleOf), '\n') || undefined,
  deducts_tax: ownerDeductsTax(record) || undefined,
  valid_until: validUntilOf(record),
  photos: offerPhotosOf(record).length,
})

/** The address book's buyers: all of them for the group "NATIONAL", those in the town of the case's office for "REGIONAL". */
export function buyersOf({ world, record }: AboutCase): string[] {
  // No selection means no groups, and then no buyer passes the filter below. If both groups are
  // chosen, "NATIONAL" decides and the town no longer matters.
  const groups = (held(record, 'regional', 'selected_buyers') ?? []).map(({ code }) => code)
  const town = addressOfOffice(world.store, record.client_id, record.office_id).city
  // A buyer without an e-mail address yields an empty list here and so vanishes from the result.
  // Several chosen buyers can therefore still give no recipient, which `missingFor` reports as
  // `buyer_addresses`.
  return addressesOf(world.store, record.client_id)
    .filter(({ salvage_buyer }) => salvage_buyer)
    .filter(({ address }) => groups.includes('NATIONAL') || (groups.includes('REGIONAL') && address?.city === town))
    .flatMap(({ salvage_buyer_email }) => salvage_buyer_email || [])
}

/** They name no rate. */
const salesWithoutVat: unknown[] = ['MARGIN', 'NONE']

/**
 * Lists what keeps the offer from going to this one market. The same offer can be complete for one
 * market and lack something for another.
 */
function missingFor(about: AboutCase, id: MarketId, offer: Offer): string[] {
  const { world, record } = about
  const entries = entriesOf(record)
  const home = world.store.collection<ServerClient>('client').get(record.client_id)?.locale?.country
  // Abroad needs both countries known and different: a vehicle in AT for a client in DE is abroad,
  // one whose country is unknown is not. Only then does CarValue need the date of foreign
  // registration.
  const isAbroad = Boolean(offer.location_country && home) && offer.location_country !== home
  const groups = held(record, id, 'selected_buyers') ?? []
  // A truthy value means the detail is there. The names become part of the error codes, and their
  // order is the order of the errors, so renaming one changes what the browser receives. Without a
  // chosen group only `selected_buyers` is reported, as `buyer_addresses` passes then; it fails
  // once a group is chosen in which nobody has an e-mail address.
  const isThere: Record<string, unknown> = {
    vehicle: offer.vehicle,
    location_postalcode: offer.location_postalcode,
    valid_until: offer.valid_until,
    ...(id === 'carvalue' && {
      cv_foreign_registration_date: !isAbroad || entries.cv_foreign_registration_date,
      cv_registration_expire_date: entries.cv_registration_expire_date,
      cv_gear_type_value: entries.cv_gear_type_value,
      cv_vat_type: entries.cv_vat_type,
      cv_vat_rate: salesWithoutVat.includes(entries.cv_vat_type) || numberIn(entries.cv_vat_rate) !== undefined,
    }),
    ...(id === 'regional' && {
      selected_buyers: groups.length > 0,
      buyer_addresses: groups.length === 0 || buyersOf(about).length > 0,
    }),
  }
  return Object.keys(isThere).flatMap((name) => (isThere[name] ? [] : `missing.salvage.${name}`))
}

/** The repair costs less for earlier damage that nobody has described, so that no bidder would know of it. */
const concealsDamage = ({ result, vehicle_data }: CaseRecord): boolean =>
  isDeducted(result.calculation) && earlierDamageIn(vehicle_data).length === 0

/** Bidders reckon with these amounts. */
function doubtsAbout({ world, record }: AboutCase): OfferDoubt[] {
  // These only warn. `checkRequest` passes them on without setting `error`, so `schedule` sends a
  // request in spite of them.
  return [
    ...doubtsAboutCalculation(record, countingContract(world.store, record)).map(({ kind }) => kind),
    ...(changedSince(world.store, record).some(({ amount }) => amount === 'costs_repair_gross')
      ? ['outdated' as const]
      : []),
    ...(outdatedValuesIn(record).includes('replacement_value_gross') ? ['oldValue' as const] : []),
    ...(concealsDamage(record) ? ['earlierDamage' as const] : []),
  ]
}

export function checkRequest(about: AboutCase): RequestCheck {
  // Offer and doubts are the same for each market, so they are worked out once and shared; only
  // the errors and the recipients depend on the market.
  const offer = offerOf(about)
  const doubts = doubtsAbout(about)
  const check = (id: MarketId): MarketCheck => {
    const errors = missingFor(about, id, offer)
    return {
      error: errors.length > 0,
      errors,
      offer,
      doubts,
      ...(id === 'regional' && { recipients: buyersOf(about) }),
    }
  }
  // The keys are the ids of the chosen markets. With none chosen the object is empty, which is why
  // `check` refuses that case before it comes here.
  return Object.fromEntries(chosenMarkets(about.record).map((id) => [id, check(id)]))
}
