/*
 * Takes a table row out of the store. The row's own repair positions are deleted, each remaining
 * repair code of a calculated part is countered by a position of type REMOVED, and the overwrites
 * of the row are dropped. The stored positions are looked up first, because they decide which
 * codes still need countering. Parts that the Italian data don't include take a shorter way and at
 * most get a single counter-position under process number 0.
 */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { positionsController } from '../../controller/positionsController.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairCode } from '../../model/records.ts'
import { dvnOf, isNotIncluded, kindOf, textOf } from './columns.ts'
import { storedPositionsOf } from './rowWriting.ts'

/** Takes out what the calculation adds by itself. */
function suppress(row: ResultRow, processNumber: number, repairCode: RepairCode): void {
  const position = {
    type: inputTypes.REMOVED,
    repairCode,
    processNumber,
    processNameTextNumber: Number(row.descId) || null,
    processName: textOf(row, 'description').trim(),
    parentProcessNumber: Number(row.processNoParent) || null,
    parentRepairCode: repairCode,
  }
  positionsController.addPosition(position, true)
}

/** Hail damage and the work of outside firms have rows of their own, and stay. */
export function removeItaliaPosition(row: ResultRow): void {
  const dvn = dvnOf(row)
  if (kindOf(row) === 'B' && isNotIncluded(row)) {
    if (row.processNoParent) suppress(row, 0, 'E')
    return
  }
  const stored = storedPositionsOf(row)
  // The looked-up object is a separate one, so it still names the deleted codes for the filter
  // below.
  for (const position of Object.values(stored)) positionsController.removePosition(position!.internalId, true)
  // With repair codes E and L and only E stored, L is left to suppress. A typed line has no
  // calculated codes.
  const calculated = dvn
    ? [...textOf(row, 'repairCodes').replaceAll(/[^A-Z]/g, '')].filter((code) => !stored[code])
    : []
  for (const code of calculated)
    if (!positionsData.doesPositionExist(inputTypes.REMOVED, dvn, row.description, code)) suppress(row, dvn, code)
  if (dvn || Object.keys(stored).length > 0)
    positionsController.removeFromItaliaOverwrite(dvn || null, row.description, '*', true)
}
