/**
 * Countries and paint methods number the levels of paint in their own ways. The catalogue counts as Germany does: 1 for the surface, 2 and
 * 3 for repairs, 4 for a new part and 5 for one of bare plastic.
 */
import type { LacquerMethod } from '../activityRelatedData.ts'
import type { Maybe, RepairPosition } from '../records.ts'

export interface PaintScale {
  method: LacquerMethod
  /** As the vehicle's data name it: "A", "CH". */
  dataCountry: Maybe<string>
}

/** Under the others, level 0 is that of paint entered by hand. */
export const hasLevels = (method: LacquerMethod): boolean => ['euro', 'azt', 'manufacturer'].includes(method)

/** Switzerland and Austria count a new part as level 1, and the other levels from there. */
export const hasNewPartFirst = (dataCountry: Maybe<string>): boolean => ['CH', 'A'].includes(dataCountry ?? '')

/** For each level of the method that of the catalogue. */
function levelsOf({ method, dataCountry }: PaintScale, isPlastic: boolean): number[] {
  const isAlpine = hasNewPartFirst(dataCountry)
  if (method === 'cesvimap') return [0, 4, 1, 2, 3, 3]
  if (method === 'azt' && isPlastic) return [0, 1, 2, 4, 5, 4]
  if (method === 'manufacturer') return isAlpine ? [0, 4, 1, 2, 3] : [0, 1, 2, 3, 4]
  if (method !== 'euro' || !isAlpine) return [0, 1, 2, 3, 4, 5]
  return isPlastic && dataCountry === 'A' ? [0, 5, 1, 2, 3, 4] : [0, 4, 1, 2, 3, 5]
}

/** Where a method doesn't tell two levels of the catalogue apart, the lower one stands for both. */
const numberIn = (levels: number[], level: number): number =>
  level > 0 && !levels.includes(level) ? numberIn(levels, level - 1) : levels.indexOf(level)

/** By these the part selection turns the level that a part proposes into one of the method. */
export function levelConversion(scale: PaintScale, isPlastic: boolean): Record<number, number> {
  const levels = levelsOf(scale, isPlastic)
  return Object.fromEntries([0, 1, 2, 3, 4, 5].map((level) => [level, numberIn(levels, level)]))
}

/** Centro Zaragoza knows new parts, plastic that isn't primed, and repaired parts. */
const czLevels: Record<string, number> = { S: 4, SI: 4, SN: 5, R: 2, RP: 2 }

function czCodeOf(level: number, isPlastic: boolean): string {
  if (level < 4) return isPlastic ? 'RP' : 'R'
  if (!isPlastic) return 'S'
  return level === 5 ? 'SN' : 'SI'
}

type Level = Pick<RepairPosition, 'lacquerLevel' | 'piezasOP'>

/** Nothing for a position that names no level. */
export function catalogueLevelIn(
  scale: PaintScale,
  { lacquerLevel, piezasOP }: Level,
  isPlastic: boolean,
): number | undefined {
  if (scale.method === 'cz' && piezasOP) return czLevels[piezasOP]
  const level = Number(lacquerLevel ?? Number.NaN)
  return Number.isNaN(level) ? undefined : (levelsOf(scale, isPlastic)[level] ?? level)
}

const onScale = (scale: PaintScale, level: number, isPlastic: boolean): Level =>
  scale.method === 'cz' && level > 0
    ? { piezasOP: czCodeOf(level, isPlastic) }
    : { lacquerLevel: numberIn(levelsOf(scale, isPlastic), level) }

/** A position at a level of the catalogue. */
export function atCatalogueLevel<Own extends Level>(
  position: Own,
  scale: PaintScale,
  level: number,
  isPlastic: boolean,
): Own {
  const { lacquerLevel: _level, piezasOP: _code, ...others } = position
  return { ...others, ...onScale(scale, level, isPlastic) } as Own
}

/** What was chosen under a method that had this level; another may only come near to it. */
export interface FormerPaintLevel extends Level {
  method: LacquerMethod
  /** The level that stands for it now. Once the user has chosen another, this one is forgotten. */
  madeInto: Level
}

const isSameLevel = (one: Level, other: Level): boolean =>
  (one.lacquerLevel ?? null) === (other.lacquerLevel ?? null) && (one.piezasOP || null) === (other.piezasOP || null)

interface Move {
  from: PaintScale
  to: PaintScale
  isPlastic: boolean
}

/** The same level as the new method numbers it. The way back leads to the level that was chosen. */
export function withMovedLevel(position: RepairPosition, { from, to, isPlastic }: Move): RepairPosition {
  const { formerPaintLevel: former, ...own } = position
  const isKept = former && isSameLevel(position, former.madeInto)
  const [scale, chosen] = isKept ? [{ ...from, method: former.method }, former] : [from, position]
  const level = catalogueLevelIn(scale, chosen, isPlastic)
  if (level === undefined) return position
  const { lacquerLevel, piezasOP } = chosen
  const original = { ...((lacquerLevel ?? null) !== null && { lacquerLevel }), ...(piezasOP && { piezasOP }) }
  const moved = scale.method === to.method ? original : onScale(to, level, isPlastic)
  const back = onScale(scale, catalogueLevelIn(to, moved, isPlastic)!, isPlastic)
  const { lacquerLevel: _level, piezasOP: _code, ...others } = own
  const isReversible = scale.method === to.method || isSameLevel(back, chosen)
  return {
    ...others,
    ...moved,
    ...(!isReversible && { formerPaintLevel: { method: scale.method, ...original, madeInto: moved } }),
  } as RepairPosition
}

/** Whether the new method paints as the present one does. */
export function knowsLevel(position: RepairPosition, move: Move): boolean {
  const level = catalogueLevelIn(move.from, position, move.isPlastic)
  return level === undefined || level === catalogueLevelIn(move.to, withMovedLevel(position, move), move.isPlastic)
}
