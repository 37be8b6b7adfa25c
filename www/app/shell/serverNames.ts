/**
 * Names of members that this app has chosen, since servers name them as they like: on the left as the app knows them, on the right as
 * the server does. Who connects another server changes the right side here and nothing else. SERVER.md tells what each of them means.
 */
export const serverNames = {
  // Calculation and paint
  beside_repair_gross: 'beside_repair_gross',
  beside_repair_gross_zav: 'beside_repair_gross_zav',
  beside_repair_net: 'beside_repair_net',
  beside_repair_net_zav: 'beside_repair_net_zav',
  bodyshop_rates_awaited: 'bodyshop_rates_awaited',
  bodyshop_taken: 'bodyshop_taken',
  consumablesWagePercentage: 'consumablesWagePercentage',
  deductible: 'deductible',
  deductible_zav: 'deductible_zav',
  doubts: 'doubts',
  equipment_process: 'equipment_process',
  former_shop: 'former_shop',
  hasLockedRates: 'hasLockedRates',
  has_damaged_parts: 'has_damaged_parts',
  has_drawings: 'has_drawings',
  has_worn_parts: 'has_worn_parts',
  idle_fields: 'idle_fields',
  lacquerMethod: 'lacquerMethod',
  lacquer_level_data: 'lacquer_level_data',
  other_rates_in: 'other_rates_in',
  paint_allowances: 'paint_allowances',
  parts_at_other_level: 'parts_at_other_level',
  result_beside_repair_gross: 'result_beside_repair_gross',
  result_beside_repair_net: 'result_beside_repair_net',
  result_deductible: 'result_deductible',
  result_tax_percentage: 'result_tax_percentage',
  tax_percentage_zav: 'tax_percentage_zav',
  timeUnitsPerHour: 'timeUnitsPerHour',
  total_discount: 'total_discount',
  unasked_repairs: 'unasked_repairs',

  // Vehicle
  marketIndexes: 'marketIndexes',
  vehicle_color: 'vehicle_color',
  vehicle_colors: 'vehicle_colors',
  vehicle_damage_description: 'vehicle_damage_description',
  vehicle_model_by_vin: 'vehicle_model_by_vin',
  vehicle_paint_method: 'vehicle_paint_method',
  vehicle_truck_bodies: 'vehicle_truck_bodies',
  vehicle_type_codes: 'vehicle_type_codes',
  workflows: 'workflows',

  // Results and valuation
  condition_beside: 'condition_beside',
  decrease_in_details: 'decrease_in_details',
  deductible_fullcoverage: 'deductible_fullcoverage',
  deductible_partialcoverage: 'deductible_partialcoverage',
  deductible_percentage: 'deductible_percentage',
  entered: 'entered',
  entered_amounts: 'entered_amounts',
  increase_in_details: 'increase_in_details',
  notice_of_assignment: 'notice_of_assignment',
  original_condition_correction: 'original_condition_correction',
  original_owner_correction: 'original_owner_correction',
  outdated: 'outdated',
  repair_approval: 'repair_approval',
  replacement_value_text: 'replacement_value_text',
  sales_price_other: 'sales_price_other',
  since: 'since',
  still_right: 'still_right',
  taxation_is_usual: 'taxation_is_usual',
  total_loss: 'total_loss',
  values_outdated: 'values_outdated',

  // Salvage, condition report and dispatch
  description_is_unprinted: 'description_is_unprinted',
  documents_outdated: 'documents_outdated',
  earlier_damage: 'earlier_damage',
  insign_outdated: 'insign_outdated',
  offer: 'offer',
  other_age: 'other_age',
  other_bodies: 'other_bodies',
  other_earlier_damage: 'other_earlier_damage',
  other_mileage: 'other_mileage',
  other_repair_cost: 'other_repair_cost',
  other_vehicle: 'other_vehicle',
  outdated_texts: 'outdated_texts',
  recipients: 'recipients',
  repair_cost: 'repair_cost',
  withdrawn: 'withdrawn',

  // Every request
  requestId: 'requestId',
  transferId: 'transferId',
} as const satisfies Record<string, string>

/** A chosen option is stored as two members, and an amount also with its tax. */
const ending = /_(?:code|value|gross)$/
/** Texts made of names: the path of an edit, and the ids of option lists. */
const textsOfNames = new Set(['path', 'from', 'sections', 'idle_fields'])

/** Gives a copy of a record in which members go by their other names. Without any difference it is the record itself. */
export function renaming(pairs: readonly (readonly [string, string])[]): <Value>(value: Value) => Value {
  const names = new Map(pairs.filter(([from, to]) => from !== to))
  if (names.size === 0) return (value) => value
  function nameOf(name: string): string {
    const end = names.has(name) ? '' : (ending.exec(name)?.[0] ?? '')
    const stem = name.slice(0, name.length - end.length)
    return (names.get(stem) ?? stem) + end
  }
  function rename(value: unknown, member = ''): unknown {
    if (typeof value === 'string') return textsOfNames.has(member) ? value.replaceAll(/\w+/g, nameOf) : value
    if (Array.isArray(value)) return value.map((item) => rename(item, member))
    // Files stay as they are.
    if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
    const members = Object.entries(value).map(([name, inner]) => {
      const other = nameOf(name)
      return [other, rename(inner, textsOfNames.has(other) ? other : name)]
    })
    return Object.fromEntries(members)
  }
  return (value) => rename(value) as typeof value
}

/** Members that are lists wherever they come. Many servers write null for one that has nothing in it. */
const lists = new Set(
  `additional allowedManualEquipmentKinds amounts available_actions bids bodies bodyshop_details calculations cases changed columns
  contact_person contacts custom damage_types document_types documents doubts earlier_damage emails endpoints entries errors fields files
  filesMetadata general group_name_translations history idle_fields images inboxEntries included_equipment items lacquer_levels locales
  manufacturers marketIndexes markets models mounted notAllowedModels notAllowedSubModels notes offices optional optionalPossible
  optionalRim outdated_texts pages paint_allowances paintTypes parent_ids participants participantSummary parts parts_at_other_level
  permissions persons positions potential_clients print_definitions process_definitions products productVariants recipients rows
  selected_buyers serial serialPossible services_possible settingsDataList spare states sub_vehicles submodels subWidgets suggestions
  templates textblocks typed unasked_repairs unmounted values vehicle_inspection vehicle_truck_bodies vehicle_type_codes vehicleTypes
  workflows zav_exclusions`.split(/\s+/),
)

function fillLists(value: unknown): void {
  if (value === null || typeof value !== 'object') return
  for (const [name, member] of Object.entries(value)) {
    if (member === null && lists.has(name)) Reflect.set(value, name, [])
    else fillLists(member)
  }
}

const pairs = Object.entries(serverNames)
export const toServer = renaming(pairs)
const renamed = renaming(pairs.map(([own, theirs]) => [theirs, own]))

export function fromServer<Value>(value: Value): Value {
  const own = renamed(value)
  fillLists(own)
  return own
}
