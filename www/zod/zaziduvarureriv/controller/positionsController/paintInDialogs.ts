/** Paint comes by itself with the work that is chosen in a dialog, so that the user sees it there and can take it out. */
import { configurationData } from '../../model/configurationData.ts'
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { Dvn, PartPositions, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import {
  codesAtWork,
  fitLevel,
  followWork,
  isUnsentPaint,
  levelWorkAt,
  refusalOfPaint,
  refusedPaintOf,
  workLackingPaint,
} from './automaticPaint.ts'
import { workWithPaint, type PaintedWork } from './automaticPaintFormula.ts'
import { copyForEditing } from './copies.ts'
import { codesOfSide } from './newPositions.ts'
import type { CodeOrGroup } from './repairCodes.ts'
import { addPosition, modifyPosition } from './store.ts'
import { activateTemporaryPosition, defaultCopies } from './workingCopies.ts'

function missingPaintOf(parts: PartPositions, dvn: Dvn): PaintedWork | null {
  const [part, copies] = [selectablePartsData.partsByDvn[dvn], parts[dvn]]
  return part && copies?.group === 'default'
    ? workLackingPaint(defaultCopies(copies), part, codesOfSide(part, dvn))
    : null
}

/** The paint of work that has just been chosen; nothing where the part has it or needs none. */
export function addPaintWith(parts: PartPositions, dvn: Dvn, chosen: CodeOrGroup): RepairPosition | null {
  const work = missingPaintOf(parts, dvn)
  if (!work || work !== chosen) return null
  activateTemporaryPosition(parts, dvn, 'L')
  const paint = defaultCopies(parts[dvn]!).L!
  followWork(paint, work)
  return paint
}

export const refusedPaintIn = (parts: PartPositions): RepairPosition[] =>
  Object.entries(parts).flatMap(([dvn, copies]) =>
    refusedPaintOf(defaultCopies(copies), missingPaintOf(parts, Number(dvn))),
  )

/** Who deletes the paint of new work wants none, also not from the calculation. */
export function refuseDeletedPaint(deleted: readonly RepairPosition[]): void {
  if (!configurationData.lacquerAutomatics) return
  for (const paint of deleted.filter(isUnsentPaint)) {
    const others = positionsData.getPositionsAt(paint)
    const { rcsLeft, rcsRight } = selectablePartsData.partsByDvn[Number(paint.processNumber)] ?? {}
    const work = workWithPaint(codesAtWork(others), [...(rcsLeft ?? []), ...(rcsRight ?? [])])
    if (work) addPosition(refusalOfPaint(others[work]!), true)
  }
}

/**
 * What comes with a part that is new is new, too, and is painted so, such as the cap of a mirror. To be called before the part changes; the
 * answer is to be called afterwards.
 */
export function watchIncludedPaint(changed: readonly Dvn[]): () => void {
  const workOn = (dvn: Dvn) => levelWorkAt(dvn, positionsData.positionsByProcessNumber[dvn] ?? {})
  const included = changed.flatMap((dvn) => selectablePartsData.partsByDvn[dvn]?.includedDvns ?? [])
  const former = new Map(included.map((dvn) => [dvn, workOn(dvn)]))
  return () => {
    for (const [dvn, work] of former) {
      const { L, M } = positionsData.positionsByProcessNumber[dvn] ?? {}
      for (const paint of [L, M].filter(isSelected).map(copyForEditing)) {
        fitLevel(paint, work, workOn(dvn))
        modifyPosition(paint, true)
      }
    }
  }
}
