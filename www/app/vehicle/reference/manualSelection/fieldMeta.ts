import type { ContentAnswer } from '../../caseEditService.ts'
import { IDENTIFICATION_FIELD } from '../../identification/constants.ts'
import type { IdentificationOption } from '../../identification/types.ts'

/** A record without members stands for "nothing chosen". */
export type SelectionOption = Partial<IdentificationOption>

export interface FieldMeta {
  /** Patch path of the text; the code lies at the same path with "_code". */
  modelField: string
  options?: SelectionOption[]
  selected?: SelectionOption | false
  /** The typed text of a flat field, which has it in place of options and selection. */
  value?: string
  show: boolean
  loading: boolean
  flat?: boolean
  /** Keys of the fields that must be chosen first. */
  requires: string[]
  classification?: boolean
}

/** By field key, in the order in which the fields are chosen. */
export type FieldsMeta = Record<string, FieldMeta>

export interface SelectionState {
  fieldsMeta: FieldsMeta
  fieldsMetaPhantom: FieldsMeta
  specialVehicleFieldsMeta: FieldsMeta
  vehicleData: Record<string, unknown>
  fieldResource: Record<string, OptionsResource>
  caseId: string | undefined
  emptyOptionField: SelectionOption
  classificationsReceived: boolean
  /** The case holds a market index. */
  useMarketIndex: boolean
}

export type OptionsAnswer = ContentAnswer<IdentificationOption[]>
interface OptionsResource {
  get(parameters: { id: string | undefined }): Promise<OptionsAnswer>
}

const baseKeys = Object.values(IDENTIFICATION_FIELD).slice(0, 4)
export const baseKeysOf = (ending: '' | '_phantom'): string[] => baseKeys.map((key) => key + ending)

export const isChosen = (field: FieldMeta | undefined): boolean => Object.keys(field?.selected || {}).length > 0

const commonMeta = (key: string, required: string | undefined) => ({
  modelField: `vehicle_data/${key}`,
  show: true,
  loading: false,
  requires: required ? [required] : [],
})

export const listMeta = (key: string, required: string | undefined): FieldMeta => ({
  ...commonMeta(key, required),
  options: [],
  selected: false,
  ...(!key.endsWith('_phantom') && { flat: false }),
})

/** Of a special vehicle only the type, which requires nothing, is chosen from a list. */
const specialMeta = (key: string, required: string | undefined): FieldMeta =>
  required ? { ...commonMeta(key, required), value: '', flat: true } : listMeta(key, required)

const tableOf = (keys: string[], metaOf: typeof listMeta): FieldsMeta =>
  Object.fromEntries(keys.map((key, index) => [key, metaOf(key, keys[index - 1])]))

export const emptyState = (): SelectionState => ({
  fieldsMeta: tableOf(baseKeys, listMeta),
  fieldsMetaPhantom: tableOf(baseKeysOf('_phantom'), listMeta),
  specialVehicleFieldsMeta: tableOf(baseKeys, specialMeta),
  vehicleData: {},
  fieldResource: {},
  caseId: undefined,
  emptyOptionField: {},
  classificationsReceived: false,
  useMarketIndex: false,
})
