import dayjs from 'dayjs'
import { FIRST_REGISTRATION } from '../constants.ts'
import type { ConstructionPeriod, ConstructionTimeSelection, ConstructionTimeValues } from '../types.ts'

/** What the construction time is taken from. */
type Basis = typeof FIRST_REGISTRATION | 'vin' | 'manual'

/** What the user has entered; days as "YYYY-MM-DD", and empty what is open. */
export interface ConstructionTimeEntry {
  basis: Basis
  firstRegistration: string
  year: string
  /** "01" to "12". */
  month: string
}

const written = (day: string | undefined, format: string): string => (day ? dayjs(day).format(format) : '')
export const monthAndYear = (day: string | undefined): string => written(day, 'MM/YYYY')

export const basesFor = (values: ConstructionTimeValues): Basis[] =>
  values.vehicle_construction_time_vin ? ['vin', FIRST_REGISTRATION, 'manual'] : [FIRST_REGISTRATION, 'manual']

/** What the time of a phantom was taken from is not kept: its dialog begins with the time itself. */
export function startEntry(values: ConstructionTimeValues, isPhantom = false): ConstructionTimeEntry {
  const bases = basesFor(values)
  const kept = isPhantom && values.current ? 'manual' : values.vehicle_construction_time_by
  return {
    basis: bases.find((basis) => basis === kept) ?? bases[0]!,
    firstRegistration: written(values.vehicle_first_registration, 'YYYY-MM-DD'),
    year: written(values.current, 'YYYY'),
    month: written(values.current, 'MM'),
  }
}

/**
 * Nothing while the entry is incomplete or impossible. A vehicle can be registered after its model was last built, but not before it
 * was first built; a reference vehicle is only a likeness, so the nearest time serves for it.
 */
export function selectionOf(
  { basis, firstRegistration, year, month }: ConstructionTimeEntry,
  { from, to }: ConstructionPeriod,
  values: ConstructionTimeValues,
  isReference = false,
): { selection?: ConstructionTimeSelection; isOutside?: true } {
  const days = {
    vin: values.vehicle_construction_time_vin,
    [FIRST_REGISTRATION]: firstRegistration,
    manual: year && month && `${year}-${month}-01`,
  }
  const day = written(days[basis], 'YYYY-MM-01')
  if (!day) return {}
  const latest = basis === 'manual' ? to : dayjs().format('YYYY-MM-01')
  if (day > latest || (day < from && (basis === 'manual' || !isReference))) return { isOutside: true }
  const time = [from, day, to].toSorted()[1]
  return {
    selection: {
      repair: time,
      appraisal: time,
      vehicle_construction_time_by: basis,
      ...(basis === FIRST_REGISTRATION && { vehicle_first_registration: firstRegistration }),
    },
  }
}
