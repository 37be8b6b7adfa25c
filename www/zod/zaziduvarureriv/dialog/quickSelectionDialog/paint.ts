/** Paint comes by itself here as in the part's own dialog, which then shows it and lets the user take it out. */
import { use } from '../../../modules.ts'
import { followWork, refusedPaintOf, workLackingPaint } from '../../controller/positionsController/automaticPaint.ts'
import type { PaintedWork } from '../../controller/positionsController/automaticPaintFormula.ts'
import { codesOfSide } from '../../controller/positionsController/newPositions.ts'
import { defaultCopies } from '../../controller/positionsController/workingCopies.ts'
import type { Dvn, RepairPosition } from '../../model/records.ts'
import { partOf } from './offer.ts'
import { dialog } from './types.ts'

/**
 * Null when the part is unknown, has no working copies or has copies of another group than
 * default.
 */
function missingPaintOf(dvn: Dvn): PaintedWork | null {
  const part = partOf(dvn)
  const copies = dialog.positions[dvn]
  return part && copies?.group === 'default'
    ? workLackingPaint(defaultCopies(copies), part, codesOfSide(part, dvn))
    : null
}

/**
 * Adds L only when the work that lacks paint is the code being ticked now; a lack that comes from
 * other work is left alone. The L copy has to be activated before it can be read, named and tied
 * to its work.
 */
export function addPaint(dvn: Dvn, row: number): void {
  const { positions, group, shownEntries, selectedRc } = dialog
  const work = missingPaintOf(dvn)
  if (!work || work !== selectedRc) return
  const { activateTemporaryPosition, updatePartNameAndZodInfo } = use('zod.controller.positionsController')
  activateTemporaryPosition(positions, dvn, 'L')
  const paint = defaultCopies(positions[dvn]!).L!
  updatePartNameAndZodInfo(paint, group, shownEntries, row, partOf(dvn))
  followWork(paint, work)
}

/**
 * Goes through the working copies of all parts. Object keys are strings, so the number is restored
 * before the part is looked up.
 */
export const findRefusedPaint = (): RepairPosition[] =>
  Object.entries(dialog.positions).flatMap(([dvn, copies]) =>
    refusedPaintOf(defaultCopies(copies), missingPaintOf(Number(dvn))),
  )
