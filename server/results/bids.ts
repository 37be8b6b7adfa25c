/** The bids for a damaged vehicle, what speaks against them, and whether the salvage value is one of them. */
import { isDeepStrictEqual } from 'node:util'
import { flawsOf } from '../../www/app/salvage/bidFlawsFormula.ts'
import { shortKeyOf, type MarketId } from '../../www/app/salvage/marketsFormula.ts'
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import { mileageIn, repairCostIn } from '../../www/app/salvage/offerFormula.ts'
import type { BidRecord, MarketRecord, OfferedVehicle, SalvageRecord } from '../../www/app/salvage/records.ts'
import { earlierDamageIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import { percentOf } from '../calculation/money.ts'
import { vehicleName } from '../vehicleCatalogue/vehicleName.ts'
import { textOf } from '../joined.ts'
import type { WrittenLanguage } from '../language.ts'
import { dayOf } from '../contracts/fromCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { bodiesOf, entriesIn, titleOf } from '../valuation/bodies.ts'
import { lastResultsOf } from '../valuation/caseResults.ts'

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

export const changesSince = (record: CaseRecord, offered: OfferedVehicle) => ({
  other_vehicle: otherVehicleOf(record, offered),
  other_mileage: isOtherMileage(record, offered),
  other_age: isOtherAge(record, offered),
  other_bodies: hasOtherBodies(record, offered),
  other_repair_cost: isOtherRepairCost(record, offered),
  other_earlier_damage: hasOtherEarlierDamage(record, offered),
})

export const storedBids = (record: CaseRecord): BidRecord[] => entriesOf(record).bids ?? []

/** With all that speaks against them. Unless somebody has decided it, those that hold are printed, and the favourite. */
export const bidsIn = (record: CaseRecord): BidRecord[] =>
  storedBids(record).map((stored) => {
    const bid = { ...stored, ...changesSince(record, stored) }
    return { print: flawsOf(bid).length === 0 || bid.id === record.salvage.bids_selected, ...bid }
  })

export const favouriteOf = (record: CaseRecord): BidRecord | undefined =>
  bidsIn(record).find(({ id }) => id === record.salvage.bids_selected)

/** The chosen one, while the salvage value is its amount. */
export function bidBehindValue(record: CaseRecord): BidRecord | undefined {
  const favourite = favouriteOf(record)
  return favourite && favourite.amount === numberIn(record.result.vehicle.price_salvage_gross) ? favourite : undefined
}
