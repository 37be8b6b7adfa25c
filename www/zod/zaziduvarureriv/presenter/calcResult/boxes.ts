/** Which boxes stand beside a row. There is none whose tick would change nothing. */
import type { ResultRow, SelectionKind } from '../../../calcResult/model/records.ts'
import { isFlat } from './mergesFormula.ts'
import type { ListName } from './pending.ts'
import { extensionOf, isAddedLacquer, isChosen, riskWorkOf, storedOf } from './rowPositions.ts'

/**
 * The id names the element in the page, the list is the one in pending that takes the row when the
 * box is ticked. A list name ending in ToAdd marks a box that takes something over.
 */
interface Box {
  id: string
  list: ListName
}

/**
 * Missing parts join as nothing: desel, parts, 1 and E give deselparts1E.
 */
const box = (list: ListName, ...idParts: (string | number | undefined)[]): Box => ({ list, id: idParts.join('') })

/**
 * A row without a number of its own goes by its parent's, with code E and its descId: parent 12
 * and descId 7 give deselparts12E7. If optional, it needs the parent to be chosen.
 */
function ofPartOrWork(row: ResultRow, kind: SelectionKind): Box[] {
  const { processNoInternal: dvn, repairCodeInternal: code, parentProcessNo: parent, descId } = row
  const isCalculated = dvn && code && !isChosen(dvn, code)
  if (Number(row.optional) === 1) {
    if (isCalculated) return [box('optPosToAdd', 'sel', kind, dvn, code)]
    return !dvn && isChosen(parent, 'E') ? [box('optPosToAdd', 'sel', kind, parent, 'E', descId)] : []
  }
  if (isCalculated) return [box('posToRemove', 'desel', kind, dvn, code)]
  return kind === 'parts' && parent && !dvn ? [box('posToRemove', 'deselparts', parent, 'E', descId)] : []
}

function ofLacquer(row: ResultRow): Box[] {
  const { processNoInternal: dvn, repairCodeInternal: code, jobNo } = row
  if (!isAddedLacquer(row) || (dvn && !code)) return []
  // An id must not contain spaces, so a job number "A 1" ends as A_1.
  return [box('lacquerPosToRemove', 'desellacquer', ...(dvn ? [dvn, code] : [jobNo?.replaceAll(' ', '_')]))]
}

function ofExtension(row: ResultRow): Box[] {
  const dvn = row.processNoInternal
  const own = extensionOf(row)
  if (own ? !own.change : !dvn) return []
  const select = box('extPosToAdd', 'selExt', dvn ?? row.desc)
  // Row 3 without a stored position gets selExt3 and deselExt3; once it is stored, only the first.
  return dvn && !storedOf(row) ? [select, box('extPosToRemove', 'deselExt', dvn)] : [select]
}

function ofRiskPart({ processNoInternal: dvn, repairCodeInternal: code }: ResultRow): Box[] {
  if (!dvn || code !== 'R' || isChosen(dvn, 'E')) return []
  const select = box('partPosToAdd', 'selPart', dvn)
  // A part already stored with R can only be turned into a replacement.
  return isChosen(dvn, 'R') ? [select] : [select, box('posToRemove', 'deselPart', dvn)]
}

/** A time goes to a position with a time, a flat amount to one with a flat amount. */
function ofRiskWork(row: ResultRow): Box[] {
  const work = riskWorkOf(row)
  // Equal means mismatch: 0.5 hours against a flat position is true on both sides and gives no
  // box. Zero hours count as no time.
  if (!work || Boolean(row.timeHours) === isFlat(work.position)) return []
  return [box('workPosToAdd', 'selWork', row.processNoInternal, row.repairCodeInternal)]
}

/**
 * Kinds that are not listed get no boxes.
 */
const byKind: Partial<Record<SelectionKind, (row: ResultRow, kind: SelectionKind) => Box[]>> = {
  parts: ofPartOrWork,
  work: ofPartOrWork,
  lacquer: ofLacquer,
  ext: ofExtension,
  riskParts: ofRiskPart,
  riskWork: ofRiskWork,
}

/** Two boxes of one row exclude each other. */
export const boxesOf = (kind: SelectionKind, row: ResultRow): Box[] => byKind[kind]?.(row, kind) ?? []
