/*
 * Connects the choice fields of the vehicle tab with the option lists and the codes that the case
 * holds. One table names the list and member of the plain fields, and a second maps each dropdown
 * to a function that reads the vehicle data and sets what is shown. Most results go into
 * `_models`, while the two tyre choices are written back into the vehicle data. Nothing here sends
 * anything to the server.
 */
import type { Option, OptionLists } from '../../shell/types.ts'
import type { ListOption, VehiclePage } from './vehiclePage.ts'

/** Each choice field with its option list, and the member of the vehicle that holds it as "_code" and "_value". */
export const choiceFields = {
  engine_type_value: { list: 'engine_type', member: 'vehicle_engine_type' },
  emission_value: { list: 'emission_type', member: 'vehicle_emission' },
  state_general_value: { list: 'vehicle_state_general', member: 'vehicle_state_general' },
  state_chassis_value: { list: 'vehicle_state_chassis', member: 'vehicle_state_chassis' },
  state_body_value: { list: 'vehicle_state_body', member: 'vehicle_state_body' },
  state_paint_value: { list: 'vehicle_state_paint', member: 'vehicle_state_paint' },
  state_interior_value: { list: 'vehicle_state_interior', member: 'vehicle_state_interior' },
  state_roadworthiness_value: { list: 'roadworthiness', member: 'vehicle_roadworthiness' },
  power_unit_value: { list: 'power_unit', member: 'vehicle_power_unit' },
  spare_wheel: { list: 'spare_wheel', member: 'vehicle_spare_wheel' },
} as const
export type ChoiceName = keyof typeof choiceFields

export type ChoiceModels = Partial<
  Record<ChoiceName | 'vehicleGearbox' | 'vehicle_fuel_value' | 'mileage_unit' | 'mileage_source', Option | null>
>

/** The option lists that the panels of the page read. */
export const vehicleListIds = [
  ...Object.values(choiceFields).map(({ list }) => list),
  ...['fuel_type', 'vehicle_colors', 'tire_manufacturers', 'mileage_unit', 'mileage_source'],
  ...['inspection_state', 'inspection_condition', 'inspection_attendees', 'assessors_for_client'],
]

/** A field without a stored code shows its first entry. That must not be a finding which nobody has made, such as "Very good". */
export function withEmptyEntries(lists: OptionLists): Record<string, ListOption[]> {
  // A list that is empty, or already starts with an empty text, is left alone, so a second pass
  // adds nothing. `power_unit` is left out and keeps its first real entry as the default.
  const open = Object.values(choiceFields).filter(({ list }) => list !== 'power_unit' && lists[list]?.[0]?.value)
  // Builds new arrays, so the lists passed in stay unchanged. A list starting with "Very good"
  // then starts with an empty entry, which `chosen` picks when no code is stored.
  return { ...lists, ...Object.fromEntries(open.map(({ list }) => [list, [{ code: '', value: '' }, ...lists[list]!]])) }
}

type Page = Pick<VehiclePage, '_models' | 'comboBoxes' | 'feComboBoxes' | 'gearboxTypes' | 'vehicleData'>

function chosen<Entry extends { code: string | number }>(options: Entry[], code: unknown): Entry | undefined {
  const isMissing = code === undefined || code === null || code === ''
  // Codes are compared as text, so a stored 3 finds '3', and 0 counts as a code, not as missing. A
  // code that the list lacks gives undefined instead of the first entry.
  return isMissing ? options[0] : options.find((option) => String(option.code) === String(code))
}

const fromList =
  (name: ChoiceName) =>
  ({ _models, comboBoxes, vehicleData }: Page): void => {
    const { list, member } = choiceFields[name]
    _models[name] = chosen(comboBoxes[list] ?? [], vehicleData[`${member}_code`]) ?? null
  }

/**
 * The keys are the names that `initDropdown` takes. They can differ from the model they fill:
 * `vehicle_spare_wheel` fills `_models.spare_wheel`.
 */
const dropdowns = {
  engine_type_value: fromList('engine_type_value'),
  emission_value: fromList('emission_value'),
  state_general_value: fromList('state_general_value'),
  state_chassis_value: fromList('state_chassis_value'),
  state_body_value: fromList('state_body_value'),
  state_paint_value: fromList('state_paint_value'),
  state_interior_value: fromList('state_interior_value'),
  state_roadworthiness_value: fromList('state_roadworthiness_value'),
  power_unit_value: fromList('power_unit_value'),
  vehicle_spare_wheel: fromList('spare_wheel'),

  vehicle_state_tires({ feComboBoxes, vehicleData }: Page): void {
    const options = feComboBoxes.tires.vehicle_state_tires
    // Unlike the tread depth unit below, an unknown code also falls back to the first entry.
    vehicleData.vehicle_state_tires = chosen(options, vehicleData.vehicle_state_tires_code) ?? options[0]
  },
  vehicle_tread_depth_unit({ feComboBoxes, vehicleData }: Page): void {
    const options = feComboBoxes.tires.vehicle_tread_depth_unit
    vehicleData.vehicle_tread_depth_unit = chosen(options, vehicleData.vehicle_tread_depth_unit_code)
  },
  vehicle_fuel_value({ _models, vehicleData }: Page): void {
    const { vehicle_fuel_code: code, vehicle_fuel_value: value } = vehicleData
    // Built from the stored code and text without a lookup, so a fuel that no list offers is still
    // shown.
    _models.vehicle_fuel_value = { code: String(code ?? ''), value: String(value ?? '') }
  },
  vehicleGearbox({ _models, gearboxTypes, vehicleData }: Page): void {
    // Has no default: without a matching code the gearbox stays undefined.
    _models.vehicleGearbox = gearboxTypes.find(({ code }) => code === vehicleData.vehicle_gearbox_type_code)
  },
}
export type DropdownName = keyof typeof dropdowns

/** Shows in one choice field, or in all, what the case holds. */
export function initDropdown(page: Page, name?: DropdownName): void {
  for (const init of name ? [dropdowns[name]] : Object.values(dropdowns)) init(page)
}
