import type { AxlesByKind } from '../vehicleCatalogue/axles.ts'
import type { BodyRecord } from '../vehicleCatalogue/bodies.ts'
import type { EquipmentByKind, EquipmentRecord } from '../vehicleCatalogue/equipment.ts'
import type { TaxedCase } from '../../www/app/results/taxationFormula.ts'
import { isRecord } from '../records.ts'
import { profileFor, profiles } from './profiles.ts'

/** A case as the server keeps it. What the app gets of it is made by the handlers. */
export interface CaseRecord {
  id: string
  client_id: string
  office_id: string
  workflow_id?: string
  locale: { language: string; date_format: string; short_date_format: string; country?: string }
  case_state: string
  case_state_value: string
  calculation_values_source: string
  restriction_available_repair: boolean
  restriction_available_appraisal: boolean
  exchange_format: string
  services: Record<string, string[]>
  vehicles_selected: string
  sub_vehicles: SubVehicle[]
  admin_data: AdminData
  vehicle_data: VehicleData
  vehicle_damage: Record<string, unknown>
  participants: Changed<'participants_'> & { participants: Participant[] }
  calculations: Changed & {
    selected: string | null
    calculations: Calculation[]
    /** Of the calculation that was deleted last. It knows the excess when no other does. */
    deleted_contract_number?: number
  }
  valuation: Changed & Record<string, unknown>
  media: Changed & { files: FileRecord[] }
  salvage: Record<string, unknown>
  result: Record<'calculation' | 'valuation' | 'vehicle', Amounts>
  /**
   * What somebody has entered of the results, each with the figures that it goes by, as they were then. Net, tax and gross of a result are one
   * entry. All else is worked out.
   */
  entered?: Partial<Record<string, Record<string, Figure>>>
  entered_amounts?: TaxedCase['entered_amounts']
  /** What stood in the results before a bid was chosen. */
  typed_salvage_value?: Amounts
  /** Extras of the catalogue that were ticked when the vehicle's identification was removed, and the VIN by which it was identified last. */
  seen_extras?: { vin?: string; items: SeenExtra[] }
  notes: VehicleNote[]
  inbox: Record<string, unknown>
  dorozodu: Record<string, unknown>
}

export type Figure = number | string | boolean

/** With what was entered of its value. */
export type SeenExtra = Pick<EquipmentRecord, 'zav_id' | 'selected'> & Fields

/** When a section was last changed, and by whom. */
type Changed<Prefix extends string = ''> = {
  [Name in `${Prefix}last_modification_date` | `${Prefix}last_modification_username`]?: string
}
type Amounts = Record<string, string | number | boolean | null>
type Fields = Record<string, unknown>

export interface SubVehicle {
  id: string
  main_vehicle: boolean
  exchange_format: string
  vehicle_identification_source: string
  display_name: string
}

export interface AdminData extends Fields {
  creation_date: string
  case_last_modification_date: string
  case_last_modification_username?: string
  case_no: string
  claim_date?: string | null
  claim_date_usertime?: boolean
  case_date_of_order?: string | null
  case_date_of_order_usertime?: boolean
  office?: string
  assessor?: string
  assessor_id?: string | null
  claim_type?: string | null
  claim_type_id?: string | null
  claim_type_code?: string | null
  claim_number?: string
}

export interface VehicleData extends Fields {
  vehicle_last_modification_date: string
  vehicle_last_modification_username?: string
  vehicle_manufacturer?: string
  vehicle_model?: string
  vehicle_submodel?: string
  vehicle_vin?: string
  vehicle_plate_number?: string
  vehicle_equipment?: EquipmentByKind
  vehicle_axle?: AxlesByKind
  vehicle_truck_bodies?: BodyRecord[]
  /** Link of a file of the case. */
  vehicle_foto?: string
  vehicle_inspection: { id: string; date?: string; [member: string]: unknown }[]
}

export interface Participant extends Fields {
  id: string
  vehicle_id: string
  type: string[]
  type_label: string
  name1: string
  name2: string
  name3: string
  gender: string | null
  address: {
    street: string
    number: string
    postalcode: string
    city: string
    country: { code: string; value: string }
    contacts: { name: string; value: string }[]
  }
  tax_deduction: boolean | null
  comment: string
  contact_person: Fields[]
  bodyshop_details: Fields[]
}

export interface Calculation extends Fields {
  id: string
  sort_order: number
  displayname?: string
  calculated?: string
  zav_contract_number?: number | null
  /** The kind of cover until there is a contract, which has it from then on. */
  cover_type?: string
  calculation_source?: string
  repair_parameters: Fields
  repair_wages: Fields
  additional_parameters: Fields
}

/** One file of the case; `link` is its address below the server's. */
export interface FileRecord extends Fields {
  id: string
  filename: string
  category: 'PHOTO' | 'VIDEO' | 'AUDIO' | 'MISC'
  type?: string
  link: string
  version: number
  description: string
  lastmodified: string
  assessment: boolean
  salvage: boolean
  repair_confirmation: boolean
  followup_inspection: boolean
  order: number
  order_assessment: number | null
  order_salvage: number | null
  order_repair_confirmation: number | null
  order_followup_inspection: number | null
  /** The photo of which this is the anonymised copy. */
  original_id?: string
  media_services?: { BRIGHTER_AI?: 'PROCESSING' | 'SUCCESS' | 'ERROR' }
}

export interface VehicleNote {
  id: string
  vehicle_id: string
  note: string
  created: string
  modified: string
  created_by: string
  created_by_id: string
}

const locales: Record<string, CaseRecord['locale']> = {
  de: { language: 'de', date_format: 'DD.MM.YYYY', short_date_format: 'MM/YYYY' },
  en: { language: 'en', date_format: 'DD/MM/YYYY', short_date_format: 'MM/YYYY' },
}

/** A case about which nothing is known yet, with all sections that every case has. */
export function newCaseRecord(
  id: string,
  client: { id: string; locale?: { language?: string; country?: string } },
  created = new Date(),
): CaseRecord {
  const now = created.toISOString()
  return {
    id,
    client_id: client.id,
    office_id: '',
    locale: { ...(locales[client.locale?.language ?? 'en'] ?? locales.en!), country: client.locale?.country },
    case_state: 'OPEN',
    case_state_value: 'Open',
    calculation_values_source: 'ZAV',
    restriction_available_repair: false,
    restriction_available_appraisal: false,
    exchange_format: 'VXS',
    services: {},
    vehicles_selected: id,
    sub_vehicles: [
      { id, main_vehicle: true, exchange_format: 'VXS', vehicle_identification_source: '', display_name: '' },
    ],
    admin_data: { creation_date: now, case_last_modification_date: now, case_no: '' },
    vehicle_data: { vehicle_last_modification_date: now, vehicle_inspection: [] },
    vehicle_damage: {},
    participants: { participants_last_modification_date: now, participants: [] },
    calculations: { last_modification_date: now, selected: null, calculations: [] },
    valuation: { last_modification_date: now },
    media: { last_modification_date: now, files: [] },
    salvage: {},
    result: { calculation: {}, valuation: {}, vehicle: { tax_percentage: profiles[profileFor(client)].country.vat } },
    notes: [],
    inbox: {},
    dorozodu: {},
  }
}

const hasShapeOf = (model: unknown, value: unknown): boolean => {
  if (Array.isArray(model)) return Array.isArray(value) && value.every(isRecord)
  if (!isRecord(model)) return true
  return isRecord(value) && Object.entries(model).every(([name, part]) => hasShapeOf(part, value[name]))
}
const emptyCase = newCaseRecord('', { id: '' })

const isListOf =
  (isSound: (item: unknown) => boolean) =>
  (list: unknown): boolean =>
    Array.isArray(list) && list.every(isSound)

/** Every list of cases puts these into the reader's language. */
const isNamed = (item: unknown): item is Record<string, unknown> =>
  isRecord(item) && typeof item.description === 'string'
const isItem = (item: unknown): boolean =>
  (isRecord(item) && Boolean(item.user_input)) || (isNamed(item) && isListOf(isNamed)(item.included_equipment ?? []))
const isEquipment = (kinds: unknown): boolean =>
  kinds === undefined || (isRecord(kinds) && Object.values(kinds).every(isListOf(isItem)))
const areAxles = (kinds: unknown): boolean =>
  isRecord(kinds) && Object.values(kinds).every((axles) => axles === undefined || isListOf(isRecord)(axles))
/** Without these its case can't be opened. */
const isCalculation = ({ repair_parameters, repair_wages, additional_parameters }: Calculation): boolean =>
  [repair_parameters, repair_wages, additional_parameters].every(isRecord)
/** Who is a company is told by the words of the name. */
const isParty = ({ type, address, name1, name2, name3 }: Participant): boolean =>
  Array.isArray(type) &&
  isRecord(address) &&
  [name1, name2, name3].every((name: unknown) => (name ?? null) === null || typeof name === 'string')
const isBody = ({ aggregate, equipment }: Record<string, unknown>): boolean =>
  isRecord(aggregate) && isEquipment(equipment)

/** Whether the value has all the sections and lists of a case. One without them would break every list in which it stands. */
export function isCaseRecord(value: unknown): value is CaseRecord {
  if (!hasShapeOf(emptyCase, value)) return false
  const { id, client_id, admin_data, vehicle_data, participants, calculations, valuation, salvage } =
    value as CaseRecord
  const bodies: unknown = vehicle_data.vehicle_truck_bodies ?? []
  return (
    [id, client_id, admin_data.creation_date].every((text) => typeof text === 'string') &&
    participants.participants.every(isParty) &&
    isEquipment(vehicle_data.vehicle_equipment) &&
    areAxles(vehicle_data.vehicle_axle ?? {}) &&
    calculations.calculations.every(isCalculation) &&
    [salvage.bids, valuation.documents].every((list) => isListOf(isRecord)(list ?? [])) &&
    Array.isArray(bodies) &&
    bodies.every((body) => isRecord(body) && isBody(body))
  )
}
