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
export interface TakenRate {
  path: string
  given: unknown
  before: unknown
}

export const takenIn = ({ bodyshop_taken: taken }: Shop): TakenRate[] => (taken ?? []) as TakenRate[]

/** A device keeps the empty text for an amount that was removed. */
export const valueAt = (record: Shop, path: string): unknown => {
  const value = path.split('/').reduce<unknown>((held, name) => (held as Shop | null | undefined)?.[name], record)
  return value === '' ? null : (value ?? null)
}

/** Of sections with one level, as the rates are. */
const pathsIn = (record: Shop): string[] =>
  Object.entries(record).flatMap(([name, section]) =>
    section !== null && typeof section === 'object' ? Object.keys(section).map((inner) => `${name}/${inner}`) : name,
  )

/** A choice is kept with its name beside its code. */
export const codeOf = (value: unknown): unknown =>
  value !== null && typeof value === 'object' && 'code' in value ? value.code : value

/** The unit of the wages is no rate of a shop. */
const timeSystem = 'repair_parameters/timeUnitsOfManufacturer'

/** How many of the units that these rates have their wages in make an hour. Those of a shop may be in others than the calculation's. */
function unitsPerHour(rates: Shop, calculation: Shop): number {
  const isInUnits = (valueAt(rates, timeSystem) ?? valueAt(calculation, timeSystem)) === true
  return (isInUnits && Number(valueAt(calculation, 'repair_parameters/timeUnitsPerHour'))) || 1
}

/** Only wages are by a unit of time. */
const scaled = (path: string, value: unknown, factor: number): unknown =>
  path.startsWith('repair_wages/') && typeof value === 'number' ? Number((value * factor).toPrecision(12)) : value

/**
 * What changes in a calculation beside what a newly chosen body shop brings: the rates of the one chosen before go with it, unless
 * somebody has typed others since. `brought` has the shape of a calculation. Wages are noted by the hour, whatever unit is chosen later.
 */
export function exchangeRates(calculation: Shop, brought: Shop): [path: string, value: unknown][] {
  const last = takenIn(calculation)
  const taken: TakenRate[] = []
  const returned: [string, unknown][] = []
  const [unitsHeld, unitsBrought] = [unitsPerHour(calculation, calculation), unitsPerHour(brought, calculation)]
  for (const path of new Set([...last.map((rate) => rate.path), ...pathsIn(brought)])) {
    if (path === timeSystem) continue
    const held = scaled(path, valueAt(calculation, path), unitsHeld)
    const given = scaled(path, valueAt(brought, path), unitsBrought)
    const former = last.find((rate) => rate.path === path && codeOf(rate.given) === codeOf(held))
    const before = former ? former.before : held
    if (given !== null) taken.push({ path, given, before })
    else if (former) returned.push([path, scaled(path, before, 1 / unitsBrought)])
  }
  return taken.length + last.length > 0 ? [...returned, ['bodyshop_taken', taken]] : []
}
