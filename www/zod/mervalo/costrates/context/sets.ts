/** The rows of the list of sets, and the context that a change of one sends. */
import type { RateSetRecord, SetContext, SetRow } from '../../administration/records.ts'

/** In their sort order. */
export const positions = { vehicleType: 890, manufacturer: 891, insurance: 983 } as const
export type Restriction = keyof typeof positions
/**
 * String keys keep the order in which they were written. `changedContext` derives the sort numbers
 * from it, so a new entry in front would shift the others.
 */
export const restrictions = Object.keys(positions) as Restriction[]

/**
 * For a restriction, an empty string and an absent value mean the same to `changedContext`: none.
 */
export interface SetParameters extends Partial<Record<Restriction, string>> {
  description?: string
  isDefault?: number
  isDelete?: boolean
}

export const getHSet = (row?: SetRow): RateSetRecord | undefined => row?.set
/**
 * The first context stands for the whole set; a row without contexts gives undefined.
 */
export const getHContext = (row?: SetRow): SetContext | undefined => row?.contexts[0]

/**
 * The `||` turns an empty stored value into undefined, so it reads as no restriction.
 */
const reader = (name: Restriction) => (context?: SetContext) => context?.positionValues?.[positions[name]] || undefined
export const getVehicleType = reader('vehicleType')
export const getManufacturer = reader('manufacturer')
export const getInsurance = reader('insurance')

export const restrictionsOf = (context?: SetContext): Partial<Record<Restriction, string>> => ({
  vehicleType: getVehicleType(context),
  manufacturer: getManufacturer(context),
  insurance: getInsurance(context),
})

/**
 * Compares exactly, including case. The set's own row is left out, so it may keep its name; a new
 * set has no number, so each row counts.
 */
export const _alreadyExists = (set: RateSetRecord | undefined, row: SetRow, designation: string): boolean =>
  row.set.benn === designation && row.set.lnr !== set?.lnr

/**
 * For a new set `lnr` is undefined and excludes no row.
 */
export const hasDefaultExceptThis = (rows: readonly SetRow[], set?: RateSetRecord): boolean =>
  rows.some((row) => row.set.kzDefault === 1 && row.set.lnr !== set?.lnr)

/** A copy: the rows stay as they are until the server has agreed. */
export function changedContext(
  country: string,
  set: RateSetRecord | undefined,
  context: SetContext | undefined,
  parameters: SetParameters,
): SetContext {
  const { description, isDefault } = parameters
  // An empty or absent description keeps the old name in both the context and its set.
  const name = description ? { benn: description } : {}
  // Restrictions without a value drop out, and with them their positions. Given { vehicleType: '',
  // manufacturer: '12', insurance: '7' }, the values become { 891: '12', 983: '7' } and the sort
  // numbers { 891: 2, 983: 3 }.
  const given = restrictions.filter((restriction) => parameters[restriction])
  const byPosition = <Value>(valueOf: (restriction: Restriction) => Value) =>
    Object.fromEntries(given.map((restriction) => [positions[restriction], valueOf(restriction)]))
  // What follows the spread replaces the old entries whole, so a removed restriction doesn't
  // survive. The names go because they belong to the old values.
  return {
    ...context,
    ...name,
    set: { ...set, ...name, ...(isDefault !== undefined && { kzDefault: isDefault }) },
    positionValues: byPosition((restriction) => parameters[restriction]),
    positionSortNumbers: byPosition((restriction) => restrictions.indexOf(restriction) + 1),
    positionNames: undefined,
    lkz: country,
    kzAktiv: 1,
  }
}
