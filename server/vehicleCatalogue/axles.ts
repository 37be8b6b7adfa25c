import type { CaseRecord } from '../samples/caseRecord.ts'
import type { CatalogueVehicle } from './types.ts'

export type AxleKind = 'serial' | 'mounted' | 'unmounted' | 'spare'

/** An axle with what is known of its tyres. It has no id: kind and number name it. */
export interface AxleRecord {
  client_id: string
  vehicle_id: string
  kind: AxleKind
  /** From 1. */
  axle_number: number
  sort_order: number
  dimension?: string | null
  [member: string]: unknown
}
export type AxlesByKind = Record<AxleKind, AxleRecord[]>

export const emptyAxle = (
  record: Pick<CaseRecord, 'id' | 'client_id'>,
  kind: AxleKind,
  number: number,
): AxleRecord => ({
  client_id: record.client_id,
  vehicle_id: record.id,
  kind,
  axle_number: number,
  sort_order: number,
})

/** The axles of a vehicle that nobody has looked at yet: only the series dimensions are known. */
export function axlesOf(record: CaseRecord, { dimension, axles }: CatalogueVehicle['tyres']): AxlesByKind {
  const empty = (kind: AxleKind, length: number) =>
    Array.from({ length }, (_, index) => emptyAxle(record, kind, index + 1))
  return {
    serial: empty('serial', 2).map((axle) => ({ ...axle, dimension })),
    mounted: empty('mounted', axles),
    unmounted: empty('unmounted', axles),
    spare: empty('spare', 1),
  }
}

/** Tyres may be written down before it is known how many axles the vehicle has. */
export function addMissingAxles(record: CaseRecord, count: number): void {
  const { vehicle_data: data } = record
  if (!data.vehicle_axle) return
  const { mounted = [], unmounted = [] } = data.vehicle_axle
  const filled = (kind: AxleKind, held: AxleRecord[]): AxleRecord[] => {
    const missing = Array.from({ length: Math.max(0, count - held.length) }, (_, index) => held.length + index + 1)
    return [...held, ...missing.map((number) => emptyAxle(record, kind, number))]
  }
  Object.assign(data.vehicle_axle, { mounted: filled('mounted', mounted), unmounted: filled('unmounted', unmounted) })
  // A lower number would take away what was entered for the last axles.
  if (Number(data.vehicle_number_of_axles_total ?? 0) < count)
    data.vehicle_number_of_axles_total = Math.max(count, mounted.length)
}

/** Whether somebody has written down a tyre of the vehicle itself. The app marks twins by itself. */
export function hasTyreEntries(record: CaseRecord): boolean {
  const { mounted = [], unmounted = [], spare = [] } = record.vehicle_data.vehicle_axle ?? {}
  const bare = { ...emptyAxle(record, 'mounted', 1), twins: true }
  return [...mounted, ...unmounted, ...spare].some((axle) =>
    Object.entries(axle).some(([name, value]) => value && !(name in bare)),
  )
}
