/** Which boxes stand beside a row of the result. */
import type { ResultRow, SelectionKind } from '../../calcResult/model/records.ts'
import type { InputFacts, Selections } from './records.ts'

interface Box {
  id: string
  /**
   * The list of selections that the row joins when the box is ticked.
   */
  list: keyof Selections
}

type IdPart = string | number | undefined
type Rule = (row: ResultRow, input: InputFacts, kind: SelectionKind) => Box[]

/**
 * Joining turns a missing part into nothing: `sel`, `work`, 1, `E`, 5 gives `selwork1E5`, and
 * without the last it ends at `E`.
 */
const box = (list: Box['list'], ...idParts: IdPart[]): Box => ({ list, id: idParts.join('') })

/**
 * Entered positions are number and code in one text, such as `1E`. A missing number looks for
 * `undefinedE` and so finds no ordinary entry.
 */
const isInput = ({ inputPositions }: InputFacts, dvn: IdPart, code: IdPart): boolean =>
  inputPositions.includes(`${dvn}${code}`)

/**
 * What was entered can't be removed here, only what the calculation added.
 */
const ofPartOrWork: Rule = (row, input, kind) => {
  const { processNoInternal: dvn, repairCodeInternal: code, parentProcessNo: parent, descId } = row
  const isCalculated = dvn && code && !isInput(input, dvn, code)
  if (Number(row.optional) === 1) {
    if (isCalculated) return [box('optPosToAdd', 'sel', kind, dvn, code)]
    // An offered row without its own number hangs on its parent, and gets a box only if that
    // parent was entered with `E`.
    return !dvn && isInput(input, parent, 'E') ? [box('optPosToAdd', 'sel', kind, parent, 'E', descId)] : []
  }
  if (isCalculated) return [box('posToRemove', 'desel', kind, dvn, code)]
  // Of the rows without a number, parts alone can be removed.
  return kind === 'parts' && parent ? [box('posToRemove', 'deselparts', parent, 'E', descId)] : []
}

const ofLacquer: Rule = ({ processNoInternal: dvn, repairCodeInternal: code, jobNo = '' }, input) => {
  if (dvn)
    return isInput(input, dvn, 'L') || isInput(input, dvn, 'M')
      ? []
      : [box('lacquerPosToRemove', 'desellacquer', dvn, code)]
  // In the place of the job number there may be a heading.
  const isPreparation = /^[+-]?\d/.test(jobNo.replaceAll(' ', '')) && input.lacquerMethod === 'manufacturer'
  // The comparison uses the number with its spaces, while the id has underscores: `51 01` becomes
  // `desellacquer51_01`.
  if (!isPreparation || input.inputLacquerJobNos.includes(jobNo)) return []
  return [box('lacquerPosToRemove', 'desellacquer', jobNo.replaceAll(' ', '_'))]
}

const ofExtension: Rule = ({ processNoInternal: dvn, repairCodeInternal: code, desc }, input) => {
  // Without a number the description identifies the row, as in `selExtSeal`; such a row can only
  // be added.
  const select = box('extPosToAdd', 'selExt', dvn || desc)
  return dvn && !isInput(input, dvn, code) ? [select, box('extPosToRemove', 'deselExt', dvn)] : [select]
}

const ofRiskPart: Rule = ({ processNoInternal: dvn, repairCodeInternal: code }, input) => {
  if (!dvn || code !== 'R' || isInput(input, dvn, 'E')) return []
  const select = box('partPosToAdd', 'selPart', dvn)
  // An entered `R` leaves nothing to remove, so the second box is dropped.
  return isInput(input, dvn, 'R') ? [select] : [select, box('posToRemove', 'deselPart', dvn)]
}

const rules: Record<SelectionKind, Rule> = {
  parts: ofPartOrWork,
  work: ofPartOrWork,
  lacquer: ofLacquer,
  ext: ofExtension,
  riskParts: ofRiskPart,
  riskWork: () => [],
  none: () => [],
}

/** Two boxes of one row exclude each other. */
export function boxesOf(kind: SelectionKind, row: ResultRow, input: InputFacts): Box[] {
  // An own-property check, since a plain lookup would find inherited functions for a kind such as
  // `toString`.
  if (Object.hasOwn(rules, kind)) return rules[kind](row, input, kind)
  console.warn(`unknown/unhandled position selection type ${kind}`)
  return []
}
