/** CIVD: the density and the size of the dents give a reference number, and that with the surface gives painting time and material. */
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import {
  afterMaterialDiscount,
  calculatePaintingWage,
  includesMaterial,
  numberOf,
  round,
  type HailRates,
} from '../hailPosDetails/wageFormula.ts'

/** Square metres. */
export const CIVD_SURFACE_SIZES = [1, 2, 3, 4, 5, 6, 7, 8]
/** Tenths of a centimetre. */
export const CIVD_DENT_SIZES = [10, 20, 30, 40, 50]
/** By size: from so many dents on a square metre, the part had better be replaced. */
export const CIVD_DENT_LIMITS: Lookup<number> = { 10: 100, 20: 80, 30: 60, 40: 40, 50: 30 }

/** A position keeps its surface as a strip of this width, in millimetres. */
export const stripWidth = 1000

export const stripOf = (surface: number) => ({ length: surface * stripWidth, width: stripWidth })

/** The size that covers an area in square metres, or the largest. */
export const surfaceSizeFor = (area: number): number =>
  CIVD_SURFACE_SIZES.find((size) => size >= Math.round(area)) ?? CIVD_SURFACE_SIZES.at(-1)!

export const surfaceOf = ({ length, width }: RepairPosition): number =>
  surfaceSizeFor(((length ?? 0) * (width ?? 0)) / stripWidth ** 2)

/** The effort is a time and a material, so it takes a wage by time that leaves the material out. */
export const hasCivdRates = ({ lacquer }: HailRates): boolean =>
  !!lacquer && numberOf(lacquer.calculationType) !== null && !includesMaterial(lacquer) && lacquer.wageMode !== 1

interface CivdEffort {
  /** Hours of painting. */
  time: number
  material: number
}

interface CivdData {
  hailDamageCivdRefNumbers: Maybe<Lookup<number>>
  hailDamageCivdEffort: Maybe<Lookup<CivdEffort>>
}

/** Of the entries "row#column" of a column, that of the highest row up to the given one. */
function findAtOrBelow<Entry>(table: Maybe<Lookup<Entry>>, row: number, column: unknown): Entry | null {
  const rows = Object.keys(table ?? {})
    .filter((key) => key.endsWith(`#${column}`))
    .map((key) => Number.parseInt(key))
    .filter((own) => own >= 1 && own <= row)
  return table?.[`${Math.max(...rows)}#${column}`] ?? null
}

export function findCivdEffort(position: RepairPosition, data: CivdData): CivdEffort | null {
  const reference = findAtOrBelow(data.hailDamageCivdRefNumbers, position.dentsCount ?? 0, position.dentsSize)
  return findAtOrBelow(data.hailDamageCivdEffort, reference ?? 0, surfaceOf(position))
}

export const civdAmount = ({ time, material }: CivdEffort, rates: HailRates): number =>
  round((calculatePaintingWage(time, rates) ?? 0) + afterMaterialDiscount(material, rates), rates.currencyDecimals)
