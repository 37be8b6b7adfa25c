/** Which entries of the tyres a valuation needs. The app marks by this rule what the server demands by it. */
interface Axle {
  dimension?: unknown
  manufacturer?: unknown
  title?: unknown
  tire_title?: unknown
  twins?: unknown
}

export interface TyreRange {
  kind?: string
  /** From 0. */
  position?: number | null
  field?: string
}

interface TyreGap {
  kind: string
  position: number
  field: string
}

const valuedKinds = ['mounted', 'unmounted']
const twinFields = [
  'tread_depth_left_outer',
  'tread_depth_left_inner',
  'tread_depth_right_outer',
  'tread_depth_right_inner',
  'price',
]
const singleFields = ['tread_depth_left_outer', 'tread_depth_right_outer', 'price']
/** Codes of the vehicle types with one wheel on an axle. */
const singleTrackTypes: unknown[] = [3, 30]

export const isNullOrEmpty = (value: unknown): boolean =>
  value === undefined || value === null || Number.isNaN(value) || (typeof value === 'string' && value.trim() === '')

/** The screen holds the title as `title`, the server as `tire_title`. */
export const hasTyres = (axles: readonly Axle[]): boolean =>
  axles.some((axle) => axle.dimension || axle.manufacturer || ('title' in axle ? axle.title : axle.tire_title))

function isRequired(axle: Axle, field: string, typeCode: unknown): boolean {
  if (axle.twins) return true
  return singleFields.includes(field) && !(field === 'tread_depth_right_outer' && singleTrackTypes.includes(typeCode))
}

/** What is missing in the range; a part of the range that is left out means all. A set of which nothing is known needs nothing. */
export function tyreGaps(
  tyres: Partial<Record<string, readonly Axle[]>>,
  typeCode: unknown,
  range: TyreRange = {},
): TyreGap[] {
  const fields = range.field ? [range.field] : twinFields
  const only = range.position ?? -1
  return (range.kind ? [range.kind] : valuedKinds).flatMap((kind) => {
    const axles = tyres[kind] ?? []
    if (!hasTyres(axles)) return []
    return axles.flatMap((axle, position) =>
      fields
        .filter((field) => (only < 0 || only === position) && isRequired(axle, field, typeCode))
        .filter((field) => isNullOrEmpty(Reflect.get(axle, field)))
        .map((field) => ({ kind, position, field })),
    )
  })
}
