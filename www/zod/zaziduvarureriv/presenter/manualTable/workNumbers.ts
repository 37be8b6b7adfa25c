/** The work numbers order the rows. */
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { manualTable, statesOf, type ManualTable } from './types.ts'

/** Other lists take any text for the number of a work. */
export const toNumber = (text: unknown): number | null => (/^\d+$/.test(String(text ?? '')) ? Number(text) : null)
/**
 * Null for an empty number and for one that is not made of digits alone, such as "12a". Such a
 * position takes no part in finding the next free number.
 */
const numberOf = ({ workPositionNumber }: RepairPosition): number | null => toNumber(workPositionNumber)

export const numberInput = (internalId: number): HTMLInputElement | null =>
  document.getElementById(`minimal_${internalId}_workNumber`) as HTMLInputElement | null

/** What has no number comes last. */
const placeOf = (position: RepairPosition): number => numberOf(position) ?? Number.MAX_SAFE_INTEGER
/**
 * Two positions without a number give 0, so sorting keeps their order. Infinity as their place
 * would give NaN here.
 */
export const compareNumbers = (first: RepairPosition, second: RepairPosition): number =>
  placeOf(first) - placeOf(second)

export const workNumbers = {
  // A previous number is simply raised by one. Without it the start is the number typed in the row
  // above, or else the configured one, and the result is one more than the highest number from
  // there on: with 10 above and 11 and 30 in use it is 31, so gaps are not filled.
  getNextWorkNumber(internalId, previousNo) {
    if (previousNo) return String(previousNo + 1)
    const above = internalId ? toNumber(numberInput(internalId - 1)?.value.trim()) : null
    const start = above ?? configurationData.fiWorkNumberSetting
    const all = [...positionsData.allPositions, ...Object.values(manualTable.modifiedPositions)]
    const taken = [above, ...all.map(numberOf)].filter((number) => number !== null && number >= start) as number[]
    return String(taken.length > 0 ? Math.max(...taken) + 1 : start)
  },
} satisfies Partial<ManualTable>

/** Gives a number to every position without one. `withoutChanges` only shows it. */
export function addWorkNumbers(positions: readonly RepairPosition[], withoutChanges: boolean): RepairPosition[] {
  if (configurationData.readOnly) return [...positions]
  // With 3, none, 7, none this starts at 7 and gives out 8 and 9. If no position has a number it
  // is 0, which getNextWorkNumber takes as no previous number.
  let previous = Math.max(0, ...positions.map((position) => numberOf(position) ?? 0))
  return positions.map((position) => {
    if (position.workPositionNumber) return position
    const workPositionNumber = manualTable.getNextWorkNumber(null, previous)
    previous = Number(workPositionNumber)
    if (withoutChanges) return { ...position, workPositionNumber }
    const copy = manualTable.addToModifiedPosition(position)
    copy.workPositionNumber = workPositionNumber
    // Without this mark the field would not count as changed.
    statesOf(position).workPositionNumber = 'M'
    return copy
  })
}
