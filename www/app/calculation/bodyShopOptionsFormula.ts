/** What of a body shop's rates belongs to the options of a calculation: the same at the server as on a device without connection. */
type Shop = Record<string, unknown>

/** By their paths in the calculation. */
export const shopOptions = {
  'repair_parameters/partsCorrection': 'option_parts_correction',
  'repair_parameters/consumablesPercentage': 'option_consumables',
  'repair_parameters/procurementCosts': 'option_procurement_costs',
  'repair_parameters/procurementCostsBodyInWhite': 'option_procurement_costs_body_in_white',
  'repair_parameters/procurementCostsAlignmentBrackets': 'option_procurement_costs_alignment_brackets',
  'repair_parameters/rentingCostsAlignmentBrackets': 'option_renting_costs_alignment_brackets',
  'repair_parameters/lacquerMaterialPercentage': 'option_lacquer_material_percentage',
  vehicle_transfer_costs: 'vehicle_transfer_costs',
}

export const consumablesType = 'repair_parameters/consumablesType'
export const materialIndex = 'repair_parameters/lacquerMaterialIndex'
export const chargePerPoint = 'repair_parameters/lacquerMaterialChargePerPoint'

/** What a body shop has put into a calculation, and what stood there before. */
interface TakenOption {
  path: string
  given: unknown
  before: unknown
}

export const valueAt = (record: Shop, path: string): unknown =>
  path.split('/').reduce<unknown>((held, name) => (held as Shop | null | undefined)?.[name], record) ?? null

/**
 * What changes in the options of a calculation beside what a newly chosen body shop brings: the surcharges and costs of the one chosen
 * before go with it, unless somebody has typed others since. `brought` has the shape of a calculation.
 */
export function exchangeOptions(calculation: Shop, brought: Shop): [path: string, value: unknown][] {
  const last = (calculation.bodyshop_taken ?? []) as TakenOption[]
  const taken: TakenOption[] = []
  const returned: [string, unknown][] = []
  for (const path of [...Object.keys(shopOptions), consumablesType, materialIndex, chargePerPoint]) {
    const [held, given] = [valueAt(calculation, path), valueAt(brought, path)]
    const former = last.find((option) => option.path === path && option.given === held)
    const before = former ? former.before : held
    if (given !== null) taken.push({ path, given, before })
    else if (former) returned.push([path, before])
  }
  return taken.length + last.length > 0 ? [...returned, ['bodyshop_taken', taken]] : []
}
