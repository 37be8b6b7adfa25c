/** The key of a field is also its member in `vehicle_data`. A locked vehicle shows its fields in this order. */
export const IDENTIFICATION_FIELD = {
  VEHICLE_TYPE: 'vehicle_type',
  VEHICLE_MANUFACTURER: 'vehicle_manufacturer',
  VEHICLE_MODEL: 'vehicle_model',
  VEHICLE_SUBMODEL: 'vehicle_submodel',
  VEHICLE_ENGINE: 'vehicle_engine',
  VEHICLE_BODY: 'vehicle_body',
  VEHICLE_GEAR: 'vehicle_gear',
  VEHICLE_EQUIPMENT_LINE: 'vehicle_equipment_line',
  VEHICLE_WHEELBASE: 'vehicle_wheelbase',
  VEHICLE_NUMBER_OF_AXLES: 'vehicle_number_of_axles',
  VEHICLE_TONNAGE: 'vehicle_tonnage',
  VEHICLE_DRIVERS_CAB: 'vehicle_drivers_cab',
  VEHICLE_TYPE_OF_DRIVE: 'vehicle_type_of_drive',
  VEHICLE_CONSTRUCTION: 'vehicle_construction',
  VEHICLE_SUSPENSION: 'vehicle_suspension',
} as const

type Entry = keyof typeof IDENTIFICATION_FIELD
export type FieldTable = Readonly<Partial<Record<Entry, string>>>

export const IDENTIFICATION_FIELD_PHANTOM = Object.fromEntries(
  Object.entries(IDENTIFICATION_FIELD).map(([entry, key]) => [entry, `${key}_phantom`]),
) as Readonly<Record<Entry, string>>

export const IDENTIFICATION_FIELD_UVT = {
  VEHICLE_MODEL: 'vehicle_model_uvt',
  VEHICLE_SUBMODEL: 'vehicle_submodel_uvt',
} as const

export const MARKET_INDEX_FIELD = 'vehicle_marketindex'

/** All but type, manufacturer, model and submodel. */
export const CLASSIFICATION_FIELDS: readonly string[] = [IDENTIFICATION_FIELD, IDENTIFICATION_FIELD_PHANTOM].flatMap(
  (table) => Object.values(table).slice(4),
)

export const IDENTIFICATION_METHOD = {
  VIN: 'VIN',
  KBA: 'KBA',
  ECODE: 'ECode',
  SEARCH_TREE: 'SearchTree',
  MANUAL: 'Manual',
} as const
export type IdentificationMethod = (typeof IDENTIFICATION_METHOD)[keyof typeof IDENTIFICATION_METHOD]

export const IDENTIFICATION_STATE = {
  NONE: 'NONE',
  STARTED: 'STARTED',
  LOCKED: 'LOCKED',
  LOCKED_MANUAL: 'LOCKED_MANUAL',
  DATA_COMPLETE: 'DATA_COMPLETE',
} as const

/** Bus, caravan, motorhome, agricultural tractor, flatbed lorry, tipper, bicycle. Their names are typed, not chosen. */
export const SPECIAL_VEHICLE_TYPE_CODES: readonly unknown[] = [5, 7, 8, 10, 11, 14, 30]
/** Van and lorry. */
export const BODY_POSSIBLE_VEHICLE_TYPE_CODES: readonly unknown[] = [2, 4]

/** What `vehicle_construction_time_by` holds when the construction time follows the first registration. */
export const FIRST_REGISTRATION = 'first_registration'

/** The message key of a field's label; a reference vehicle's fields are called like those of the case's own. */
export const fieldLabel = (key: string): string =>
  `case.manualIdentification.fieldLabel.${key.replace(/_(phantom|uvt)$/, '')}`
