/**
 * Paint that came by itself with the work on a part. As long as nobody has touched it, it follows that work, also after it was stored:
 * its position names the work as its parent.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { withDamageOfPaint } from '../../model/commonFieldData/damageOfPaint.ts'
import { lacquerLevels } from '../../model/commonFieldData/lacquerLevels.ts'
import { isPlastic, levelForWork } from '../../model/commonFieldData/lacquerScales.ts'
import {
  atCatalogueLevel,
  catalogueLevelIn,
  hasLevels,
  type PaintScale,
} from '../../model/commonFieldData/paintScalesFormula.ts'
import { configurationData } from '../../model/configurationData.ts'
import { isIncluded } from '../../model/includedParts.ts'
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { Maybe, PartPosition, RepairCode, RepairPosition, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { levelMemberOf, paintCodes, workWithPaint, type PaintedWork } from './automaticPaintFormula.ts'
import { ownMembers, toRecord } from './copies.ts'
import { createNewDefaultPosition } from './newPositions.ts'
import type { Copies } from './workingCopies.ts'

/** A replacement that only may become necessary is none yet. */
export const codesAtWork = (copies: Copies): RepairCode[] =>
  Object.keys(copies).filter((code) => code.length === 1 && isSelected(copies[code]) && !copies[code].isExtensionPos)

const newPartLevel = 4

const onPresentScale = (level: number, part: Maybe<SelectablePart>): number | null =>
  lacquerLevels.convertDefaultLacquerLevel(level, part, vehicleDependentData, activityRelatedData.getLacquerMethod())

/** On the scale of the present lacquer method; null for a part that has no paint with this work. */
export function paintLevelFor(part: Maybe<SelectablePart>, work: PaintedWork): number | null {
  const level = part?.[levelMemberOf(work)] ?? null
  return level === null ? null : onPresentScale(Math.min(Number(level), newPartLevel), part)
}

export function followWork(paint: RepairPosition, work: PaintedWork): void {
  paint.parentProcessNumber = paint.processNumber
  paint.parentRepairCode = work
  paint.lacquerLevel = paintLevelFor(selectablePartsData.partsByDvn[Number(paint.processNumber)], work)
}

/** A repair by damage brings paint with it, whose level and size its own fields hold. */
const damageRepair: RepairCode = '/'
const isOfDamage = (paint: RepairPosition): boolean => paint.parentRepairCode === damageRepair

export function comeWithDamage(paint: RepairPosition): void {
  paint.parentProcessNumber = paint.processNumber
  paint.parentRepairCode = damageRepair
}

/** Taken from the part and its place, or kept by the store. */
const notEntered = new Set([
  ...ownMembers,
  ...[
    'processName',
    'processNameTextNumber',
    'constructionGroupKey',
    'polygon',
    'zodInfo',
    'paintCapable',
    'rpKzSeite',
    'formerPaintLevel',
  ],
  ...['length', 'width', 'amount'],
])

/** What fields without an entry leave behind. */
const isEmpty = (value: unknown): boolean => [undefined, null, '', 0, false].includes(value as null)

function isUntouched(paint: RepairPosition): boolean {
  const part = selectablePartsData.partsByDvn[Number(paint.processNumber)]
  const fresh = createNewDefaultPosition(part, paint.processNumber, 'L')
  if (isOfDamage(paint)) {
    comeWithDamage(fresh)
    fresh.lacquerLevel = paint.lacquerLevel
  } else followWork(fresh, paint.parentRepairCode as PaintedWork)
  const record = toRecord(paint)
  return Object.keys({ ...fresh, ...record }).every(
    (member) =>
      notEntered.has(member) || record[member] === fresh[member] || (isEmpty(record[member]) && isEmpty(fresh[member])),
  )
}

/**
 * A repair by damage and parking dents can bring paint of level 0, which is none: other work would look painted by it. By Cesvimap that is
 * also the level of paint that was entered by hand.
 */
export function isNoPaint(paint: Maybe<RepairPosition>): paint is RepairPosition {
  if (paint?.lacquerLevel !== 0) return false
  const { time, lacquerMaterial, price } = paint
  return hasLevels(activityRelatedData.getLacquerMethod()) || [time, lacquerMaterial, price].every(isEmpty)
}

/** Paint of a part that the server has never heard of. Once it is taken away, the server would take the part for one that lacks its paint. */
export const isUnsentPaint = (position: Maybe<RepairPosition>): boolean =>
  position?.type === inputTypes.GRAPHICAL &&
  paintCodes.includes(position.repairCode!) &&
  (position.internalId ?? null) !== null &&
  !position.lnr

/** The work on a part with which paint comes by itself, while the part has none. `offered` are the codes of the part's side. */
export function workLackingPaint(
  copies: Copies,
  part: Maybe<SelectablePart>,
  offered: readonly RepairCode[],
): PaintedWork | null {
  if (!configurationData.lacquerAutomatics) return null
  const work = workWithPaint(codesAtWork(copies), offered)
  return work && paintLevelFor(part, work) !== null ? work : null
}

/** Says that the user wants no paint with this work. */
export const refusalOfPaint = (work: RepairPosition): RepairPosition => ({
  type: inputTypes.REMOVED,
  processNumber: work.processNumber,
  repairCode: 'L',
  processName: work.processName,
  constructionGroupKey: work.constructionGroupKey,
  parentProcessNumber: work.processNumber,
  parentRepairCode: work.repairCode,
})

/** The calculation would add the paint that the user has taken out in a dialog. Work that was there before has the paint of that time. */
export function refusedPaintOf(copies: Copies, work: PaintedWork | null): RepairPosition[] {
  const position = work && copies[work]
  if (!position) return []
  const isNew = (position.internalId ?? null) === null
  return isNew || paintCodes.some((code) => isUnsentPaint(copies[code])) ? [refusalOfPaint(position)] : []
}

const paintedWorkOf = (copies: Copies): PaintedWork | null =>
  workWithPaint(
    codesAtWork(copies).filter((code) => !paintCodes.includes(code)),
    [],
  )

/**
 * That of a new part, of a repaired one, or of the surface alone. Centro Zaragoza has codes in place of numbers, and whoever calculates takes
 * the one that suits the work.
 */
export function proposedLevel({ processNumber }: RepairPosition, work: PaintedWork | null): number | null {
  if (activityRelatedData.getLacquerMethod() === 'cz') return null
  const part = selectablePartsData.partsByDvn[Number(processNumber)]
  return onPresentScale(work ? levelForWork(part, work) : 1, part)
}

const isPlasticPart = ({ processNumber }: RepairPosition): boolean =>
  isPlastic(selectablePartsData.partsByDvn[Number(processNumber)]?.lacquerPartType)

export const presentScale = (): PaintScale => ({
  method: activityRelatedData.getLacquerMethod(),
  dataCountry: vehicleDependentData.dataCountry,
})

export const isOfNewPart = (paint: RepairPosition): boolean =>
  catalogueLevelIn(presentScale(), paint, isPlasticPart(paint))! >= newPartLevel

/** The level that paint had with a replacement, with a repair and without either, for who returns to that. */
export type LevelsByWork = Partial<Record<PaintedWork | 'none', number>>
const levelsInDialog = new WeakMap<RepairPosition, LevelsByWork>()

function levelsOf(paint: RepairPosition): LevelsByWork {
  const levels = levelsInDialog.get(paint) ?? {}
  levelsInDialog.set(paint, levels)
  return levels
}

/** Paint that the user has ticked stays with other work, but an old part is not painted as a new one, nor the other way round. */
export function fitLevel(
  paint: RepairPosition,
  former: PaintedWork | null,
  work: PaintedWork | null,
  levels = levelsOf(paint),
): void {
  if (paint.type !== inputTypes.GRAPHICAL || work === former) return
  // Centro Zaragoza tells new parts from all others, and has no numbers for them.
  if (paint.piezasOP) {
    const level = work === 'E' ? newPartLevel : 1
    const fitting = atCatalogueLevel(paint, presentScale(), level, isPlasticPart(paint))
    if (isOfNewPart(paint) !== (work === 'E')) paint.piezasOP = fitting.piezasOP
    return
  }
  const level = Number(paint.lacquerLevel ?? 0)
  if (!level) return
  levels[former ?? 'none'] = level
  const isFitting = isOfNewPart(paint) === (work === 'E')
  if (isFitting && level !== proposedLevel(paint, former)) return
  paint.lacquerLevel = levels[work ?? 'none'] ?? proposedLevel(paint, work)
}

/** A repair by damage is painted as any other. But Switzerland proposes the surface for it, as for paint alone. */
export const levelWorkOf = (copies: Copies): PaintedWork | null =>
  paintedWorkOf(copies) ??
  (codesAtWork(copies).includes(damageRepair) && vehicleDependentData.dataCountry !== 'CH' ? 'I' : null)

/** A part that comes with another new one, as the cap of a mirror does, is new, too. */
export const levelWorkAt = (processNumber: RepairPosition['processNumber'], copies: Copies): PaintedWork | null =>
  levelWorkOf(copies) ?? (isIncluded({ processNumber, repairCode: 'E' }) ? 'E' : null)

/**
 * Hail damage takes the place of other work, which stays as it is until OK, with its paint. Only in Switzerland paint that is ticked then is
 * for neither.
 */
const isForDents = (copies: Copies): boolean =>
  (copies as Partial<PartPosition>).group === 'hail' && vehicleDependentData.dataCountry === 'CH'

const workBeside = (paint: Maybe<RepairPosition>, copies: Copies): PaintedWork | null =>
  isSelected(paint) && isForDents(copies) ? null : levelWorkAt(paint?.processNumber, copies)

/** Changes the work of a part, and the paint that came with it. */
export function withPaintFollowing(copies: Copies, change: () => void): void {
  const paint = copies.L
  const follows = isSelected(paint) && Boolean(paint.parentRepairCode) && isUntouched(paint)
  const former = { L: workBeside(copies.L, copies), M: workBeside(copies.M, copies) }
  const wasForDents = isForDents(copies)
  withDamageOfPaint(copies, change)
  if (follows && isSelected(paint)) {
    const work = paintedWorkOf(copies)
    if (isOfDamage(paint) && codesAtWork(copies).includes(damageRepair)) return
    if (!work || (isOfDamage(paint) && !paint.lacquerLevel)) {
      paint.internalState = positionsData.STATE_REMOVED
      // Who then ticks it wants it for something else.
      Object.assign(paint, { lacquerLevel: null, piezasOP: null })
    } else if (work !== paint.parentRepairCode) followWork(paint, work)
    return
  }
  // Paint that is taken out can be ticked again for the new work.
  for (const code of ['L', 'M'] as const) {
    const own = copies[code]
    if (!own) continue
    // What it had beside dents is not what it has alone.
    const levels = wasForDents ? { ...levelsOf(own) } : levelsOf(own)
    fitLevel(own, former[code], workBeside(own, copies), levels)
  }
}
