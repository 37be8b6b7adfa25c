/** The positions behind the rows of a result. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { extensionMerge, riskMerge } from './mergesFormula.ts'

type Numeric = Maybe<number | string>

/**
 * Makes numbers and their texts comparable: '55' and 55 both give 55. Null, undefined, an empty
 * text and 0 all give null, so two missing values count as equal in the checks below.
 */
export const integerOf = (value: Numeric): number | null => Number.parseInt(String(value), 10) || null

/**
 * Without a code the answer is false and the model is not asked.
 */
export const isChosen = (dvn: Numeric, code: Maybe<string>): boolean =>
  Boolean(code) && positionsData.doesCommonPositionExist(dvn, code!)

/**
 * The code defaults to the row's own. Callers pass another one to look for a sibling under the
 * same process number, such as 'R' beside 'E'.
 */
export const storedOf = (row: ResultRow, code = row.repairCodeInternal): RepairPosition | null =>
  row.processNoInternal ? positionsData.getPositionByDvnAndRc(row.processNoInternal, code) : null

/** Painting that the calculation has added by itself. */
export function isAddedLacquer({ processNoInternal: dvn, jobNo, description }: ResultRow): boolean {
  // A numbered row was added by the calculation if none of these three codes is chosen for its
  // process.
  if (dvn) return !['L', 'M', 'hail'].some((code) => isChosen(dvn, code))
  // Without a process number the job number has to start with a digit, after an optional sign and
  // with spaces ignored, so '51 01' is read as '5101'. Typed painting with the same description
  // rules the row out.
  return (
    /^[+-]?\d/.test(jobNo?.replaceAll(' ', '') ?? '') &&
    activityRelatedData.getLacquerMethod() === 'manufacturer' &&
    !['L', 'M'].some((code) => positionsData.getManPositionByDescAndRc(description, code))
  )
}

/** The user's position that an extension row comes from, and what taking the row changes in it. */
export function extensionOf(
  row: ResultRow,
): { position: RepairPosition; change: Partial<RepairPosition> | null } | null {
  const { processNoInternal: dvn, repairCodeInternal: code, desc } = row
  // For a numbered row this null tells extPosToAdd to create the position instead of changing one.
  if (dvn && !isChosen(dvn, code)) return null
  const position = dvn ? storedOf(row) : positionsData.getManPositionByDescAndRc(desc, code ?? row.repairCode)
  return (
    position && { position, change: position.isExtensionPos ? { isExtensionPos: false } : extensionMerge(position) }
  )
}

/** Null where risk work has no position that could take it. */
export function riskWorkOf(row: ResultRow) {
  // A replacement takes the risk work before a repair does, if both exist.
  const [position, risk] = [storedOf(row, 'E') ?? storedOf(row, 'I'), storedOf(row, 'R')]
  const change = position && risk && riskMerge(position, risk)
  return change ? { position, risk, change } : null
}

/**
 * A removal that has itself been removed no longer counts, so the same row can be left out again.
 */
const isLeftOut = (matches: (position: RepairPosition) => boolean): boolean =>
  (positionsData.positionsByInputType[inputTypes.REMOVED] ?? []).some(
    (position) => position.internalState !== positionsData.STATE_REMOVED && matches(position),
  )

/**
 * The combination is part of the identity: leaving out the parts of a process does not block
 * leaving out its work. A missing combination matches only a removal stored without one.
 */
export const checkForRemovedPosition = (dvn: Numeric, code: Maybe<string>, combination?: Numeric): boolean =>
  isLeftOut(
    ({ processNumber, repairCode, removedCombi }) =>
      integerOf(processNumber) === integerOf(dvn) &&
      repairCode === code &&
      integerOf(removedCombi as Numeric) === integerOf(combination),
  )

/**
 * Rows without a process number of their own are told apart by their parent and text number, hence
 * the demand that the stored position has no number either.
 */
export const checkForRemovedLenePosition = (parentDvn: Numeric, code: Maybe<string>, textNumber: Numeric): boolean =>
  isLeftOut(
    ({ processNumber, parentProcessNumber, parentRepairCode, processNameTextNumber }) =>
      !processNumber &&
      integerOf(parentProcessNumber) === integerOf(parentDvn) &&
      parentRepairCode === code &&
      integerOf(processNameTextNumber) === integerOf(textNumber),
  )
