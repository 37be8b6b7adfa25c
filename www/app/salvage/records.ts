/** The salvage data of a case as the server sends them. Points in time are ISO texts, days "YYYY-MM-DD". */
import type { RepairDoubt } from '../calculation/doubts.ts'
import type { Option } from '../shell/types.ts'
import type { EarlierDamage } from '../vehicle/damageAreas/earlierDamageFormula.ts'
import type { FLAGS, MarketId, RequestStatus, ShortKey } from './marketsFormula.ts'

export type Flags = Partial<Record<(typeof FLAGS)[number], boolean>>

export interface SalvageRecord extends Flags {
  /** That of the case. */
  id: string
  admin_data?: { case_no?: string }
  markets?: MarketRecord[]
  bids?: BidRecord[]
  /** Id of the favourite bid, whose amount is the salvage value. */
  bids_selected?: string
  valid_until?: string
  valid_for_hours?: number
  location_country?: Option
  location_postalcode?: string
  damage_description?: string
  comment?: string
  rr_selected?: boolean
  insurance?: Option | null
  cv_foreign_registration_date?: string
  cv_registration_expire_date?: string
  cv_gear_type_value?: string
  cv_vat_type?: string
  cv_vat_rate?: number
  /** Each market has members of its own here, such as `ct_state` and `ct_valid_until`. */
  [member: string]: unknown
}

export type DocumentMember =
  | 'send_protocol'
  | 'datasheet'
  | 'bids_protocol'
  | 'bids_protocol_regional'
  | 'document_customer'
  | 'document_customer_regional'

/** What only the regional buyers have: they are asked by e-mail. */
interface BuyersMail {
  template_code?: string | null
  template_value?: string | null
  /** Addresses joined by ";". */
  mail_cc?: string | null
  mail_bcc?: string | null
  mail_subject?: string | null
  /** Markup. */
  mail_body?: string | null
  selected_buyers?: Option[]
}

export interface MarketRecord extends BuyersMail, Partial<Record<DocumentMember, string>> {
  id: MarketId
  id_short: ShortKey
  state: RequestStatus
  available?: boolean
  selected?: boolean
  cancellation_possible?: boolean
  getting_bids_possible?: boolean
  id_external?: string
  valid_until?: string
  /** Why the last step failed. */
  message?: string
  /** Which vehicle it was asked about, where the case has another by now. */
  other_vehicle?: string
  /** It was asked about another mileage than the case has by now. */
  other_mileage?: boolean
  /** It was asked about a newer or older vehicle than the case has by now. */
  other_age?: boolean
  /** It was asked about a lorry with other bodies than would be offered by now. */
  other_bodies?: boolean
  /** It has told of another repair cost. */
  other_repair_cost?: boolean
  /** It has told of other damage that the vehicle had before. */
  other_earlier_damage?: boolean
  bids_count?: number
}

export interface Mileage {
  value: number
  unit: string
}

/**
 * The vehicle as a market knows it: its name, e-code and mileage, the month of its first registration, the ids of its bodies, what its
 * repair would cost, and which kinds of damage it had before.
 */
export interface OfferedVehicle {
  vehicle?: string
  vehicle_code?: string
  mileage?: Mileage
  registered_in?: string
  bodies?: string[]
  repair_cost?: number
  earlier_damage?: EarlierDamage[]
}

export interface BidRecord extends OfferedVehicle {
  id?: string
  /** The case. */
  vehicle_id?: string
  client_id?: string
  provider?: MarketId
  amount?: number
  print?: boolean
  /** Entered by hand. */
  local_bid?: boolean
  bidder_name?: string
  bidder_street?: string
  bidder_number?: string
  bidder_postalcode?: string
  bidder_city?: string
  bidder_phone?: string
  bidder_fax?: string
  bidder_email?: string
  date_of_bid?: string
  date_valid_until?: string
  id_external?: string
  /** The vehicle that it was made for, where the case has another by now. */
  other_vehicle?: string
  /** It was made for another mileage than the case has by now. */
  other_mileage?: boolean
  /** It was made for a newer or older vehicle than the case has by now. */
  other_age?: boolean
  /** It was made for a lorry with other bodies than would be offered by now. */
  other_bodies?: boolean
  /** The bidder knows of another repair cost. */
  other_repair_cost?: boolean
  /** The bidder knows of other damage that the vehicle had before. */
  other_earlier_damage?: boolean
  /** The request that it answers was cancelled. */
  withdrawn?: boolean
}

/** All that a market learns about the vehicle, beside its photos. */
export interface Offer {
  case_no: string
  vehicle: string
  /** Those of a lorry that its value includes, each in a line. */
  bodies?: string
  vin?: string
  zav_e_code?: string
  first_registration?: string
  mileage?: Mileage
  /** Nobody could read it. */
  mileage_estimated?: true
  location_postalcode?: string
  location_country?: string
  replacement_value?: number
  repair_cost?: number
  /** The seller does, and so shows the tax of a gross bid, which most buyers get back. */
  deducts_tax?: true
  damage_description?: string
  /** Earlier damage that was repaired. Whoever sells the vehicle on has to name it. */
  damage_previous?: string
  /** Earlier damage that the repair cost leaves out and that the buyer gets, too. */
  damage_unrepaired?: string
  comment?: string
  valid_until?: string
  photos: number
}

export type OfferDoubt = RepairDoubt | 'oldValue' | 'earlierDamage'

/** What is missing for a request to one market, as message keys. */
export interface MarketCheck {
  error: boolean
  errors: string[]
  /** What would go there. Not every server tells it, nor the doubts; the mileage may come without its unit. */
  offer?: Partial<Omit<Offer, 'mileage'>> & { mileage?: Mileage | number | string }
  /** Which amounts of the offer no longer hold, and what it keeps from the bidders. */
  doubts?: OfferDoubt[]
  /** Of the mail to the regional buyers. */
  recipients?: string[]
}

/** Of the markets that a request would go to; some servers tell it of all. */
export type RequestCheck = Partial<Record<MarketId, MarketCheck>>
export type Cancellation = Partial<Record<`${ShortKey}_cancellation_success`, boolean>>
