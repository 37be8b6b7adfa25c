/** The keys of a body's fields, in the order of its tree. */
export const IDENTIFICATION_FIELD = {
  BODY_TYPE: 'vehicletypes',
  MANUFACTURER: 'manufacturers',
  MODEL: 'basemodels',
  SUB_MODEL: 'submodels',
} as const

/** Where the record holds a field's text. Its code and the catalogue's text stand beside it, with "_code" and "_zav". */
export const IDENTIFICATION_FIELD_PROPERTY_MAP = {
  vehicletypes: 'body_type',
  manufacturers: 'manufacturer',
  basemodels: 'model',
  submodels: 'submodel',
} as const

export const AGGREGATE_IDENTIFICATION_FIELD = { MANUFACTURER: 'manufacturers', MODEL: 'models' } as const
export const AGGREGATE_IDENTIFICATION_FIELD_PROPERTY_MAP = { manufacturers: 'manufacturer', models: 'model' } as const

export const CONST = {
  BODY_EQUIPMENT_KIND: {
    SERIAL: 'serial',
    SERIAL_POSSIBLE: 'serialPossible',
    OPTIONAL: 'optional',
    OPTIONAL_POSSIBLE: 'optionalPossible',
    ADDITIONAL: 'additional',
    NONE: 'none',
  },
} as const

export { AGGREGATE_POSSIBLE_BODY_TYPE_CODES } from './aggregateFormula.ts'

/** Each is a flag of the aggregate's record. */
export const AGGREGATE_OPTIONS = {
  DRIVE_OPTIONS: [
    'drive_petrol_engine',
    'drive_diesel_engine',
    'drive_electric_motor',
    'drive_alternator',
    'drive_hydraulics',
    'drive_compressor',
    'drive_hcv_engine',
    'drive_mains_connection',
  ],
  USE_OPTIONS: ['use_heating', 'use_cooling'],
} as const
