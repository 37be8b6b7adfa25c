/*
 * Tracks what the user changes in the rows and which rows have errors. A changed input goes
 * through checkModifications, which derives the state of the field, writes its value into the
 * modified copy of the position and then has the row checked by updatePositionState. A changed
 * description takes the way through checkNamesakes, since it can also settle or cause a conflict
 * in other rows. The results are kept in modifiedPositions, errorPositions and processNames of
 * manualTable, and the buttons are redrawn only when their outcome differs.
 */
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { storedPositionOf, toRecord } from '../../controller/positionsController/copies.ts'
import type { FieldContext, FieldName } from '../../model/fields.ts'
import type { RepairPosition } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { initialValue } from '../../util/inputHelper/descriptors.ts'
import { inputsOf, isOnPage, stateOf } from '../damageScope/editing.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { hasDvn } from '../damageScope/rows.ts'
import { fieldsInRow } from './columns.ts'
import { isBlank, isNewRow } from './newRows.ts'
import { coverName, prefixOf, showReasons, type Reasons } from './rowCells.ts'
import { manualTable, statesOf, type ManualTable } from './types.ts'

const description: FieldName = 'processNameDamageScope'

/**
 * Compares with the stored position, unless the repair code was changed; then the original value
 * of the context counts. A field already marked 'M' keeps that mark while its value differs from
 * the original, even if stateOf says 'O'. Null and undefined count as equal here, but an empty
 * string differs from both.
 */
function stateNow(context: FieldContext): string {
  const { pos, fieldName, value } = context
  const states = statesOf(pos)
  // The row may have been drawn from a changed copy.
  const stored = states.repairCode ? null : storedPositionOf(pos)
  const oriValue = stored ? initialValue({ ...context, pos: stored }) : context.oriValue
  const state = stateOf({ ...context, oriValue }, inputsOf(context))
  if (state !== 'O') return state
  const isStillChanged = states[fieldName] === 'M' && (value ?? null) !== (oriValue ?? null)
  // New rows and those with another repair code are stored with all that they show.
  return isStillChanged || states.repairCode ? 'M' : 'O'
}

/**
 * Reads processNames, which checkModifications updates on each change, so names not yet saved are
 * compared too.
 */
const nameOf = ({ internalId }: RepairPosition): string => manualTable.processNames[internalId!] ?? ''

/** The other rows with the same description, whatever its case. */
const namesakesOf = (position: RepairPosition): RepairPosition[] =>
  Object.keys(manualTable.processNames)
    .map((id) => manualTable.getPosById(Number(id)))
    .filter((other) => other.internalId !== position.internalId)
    .filter((other) => nameOf(other).toUpperCase() === nameOf(position).toUpperCase())

/** Nobody can take the description of another position, nor become what the store can't tell from another one. */
function isNameTaken(position: RepairPosition): boolean {
  const name = nameOf(position)
  // A new row has nothing stored, so whatever name it has counts as new.
  const stored = isNewRow(position) ? null : storedPositionOf(position)
  const isNewName = name !== stored?.processName
  // An empty name is never taken, and a row whose name and repair code are both as stored is not
  // blamed for a namesake.
  if (!name || (!isNewName && position.repairCode === stored?.repairCode)) return false
  const isTwin = (other: RepairPosition): boolean =>
    other.repairCode === position.repairCode && !hasDvn(other) && !hasDvn(position)
  // Say another row is "Door" with code E. A new name "door" is refused with E, unless hasDvn
  // holds for one of the two, but passes with I. A new name "Door" is refused with any code.
  return namesakesOf(position).some((other) => isTwin(other) || (isNewName && nameOf(other) === name))
}

/** Marks what is wrong or missing in a row, and tells it. Nothing is stored here, since what some fields show is rounded. */
export function findErrors(position: RepairPosition): string[] {
  // Each field is submitted on its own copy of this record, so nothing written there reaches the
  // position or the next field.
  const [prefix, record] = [prefixOf(position), toRecord(position)]
  // Two fields of which one is enough say the same.
  const errors: Reasons = new Map()
  for (const fieldName of fieldsInRow(position).filter((field) => isOnPage(prefix + field))) {
    const error = inputHelper.submitField(fieldName, prefix, { ...record })
    const isTyped = inputsOf({ prefix, fieldName }).some(({ classList }) => classList.contains(modifiedClass))
    // The text is the key, so equal messages merge into one; its value turns true once one of the
    // fields concerned carries the modified mark.
    if (error) errors.set(error, isTyped || errors.get(error) === true)
  }
  if (isNameTaken(position)) {
    const texts = ['vehicleRepair.lbl.description', 'vehicleRepair.message.error.processname.unique'].map(message)
    errors.set(texts.join(`${colon()} `), true)
    inputHelper.setInvalid(prefix + description, true)
  }
  showReasons(position, errors)
  return [...errors.keys()]
}

function removeMarks(position: RepairPosition): void {
  for (const field of fieldsInRow(position)) inputHelper.setInvalid(prefixOf(position) + field, false)
  showReasons(position, new Map())
}

/**
 * Errors count twice because hasInputErrors passes over blank new rows: with only such a row in
 * error the text ends in "false,true".
 */
const describeState = (): string =>
  [manualTable.hasModifications(), manualTable.hasInputErrors(), manualTable.errorPositions.length > 0].join()
/** What the buttons were last drawn for. Most keys change nothing for them. */
let shownState = ''

export const editing = {
  checkModifications(context) {
    const { fieldName, prefix, pos } = context
    const states = statesOf(pos)
    // Has to be read before the next statement overwrites it.
    const former = states[fieldName]
    const state = (states[fieldName] = stateNow(context))
    for (const input of inputsOf(context)) input.classList.toggle(modifiedClass, state !== 'O')
    // A field that returns from 'M' to 'O' is submitted once more, or the modified copy would keep
    // the value typed before.
    if (state === 'M' || (state === 'O' && former === 'M'))
      inputHelper.submitField(fieldName, prefix, manualTable.addToModifiedPosition(pos))
    if (fieldName !== description) return manualTable.updatePositionState(pos.internalId!)
    // The new name must be in place before checkNamesakes, which compares the names found here.
    manualTable.processNames[pos.internalId!] = String(context.value ?? '')
    coverName(pos)
    manualTable.checkNamesakes(pos)
  },

  checkNamesakes(position) {
    // Rechecks this row, the rows in error, whose conflict may just have ended, and changed
    // namesakes. Namesakes without changes are left alone. The set keeps a row from being checked
    // twice.
    const ids = namesakesOf(position).map(({ internalId }) => internalId!)
    const changed = ids.filter((id) => id in manualTable.modifiedPositions)
    for (const id of new Set([position.internalId!, ...manualTable.errorPositions, ...changed]))
      manualTable.updatePositionState(id)
  },

  updatePositionState(internalId) {
    const position = manualTable.getPosById(internalId)
    const changes = Object.entries(statesOf(position)).flatMap(([field, state]) => (state === 'O' ? [] : field))
    // A number that the table gave is no reason to ask for what was missing all along.
    const isTouched = changes.some((field) => field !== 'workPositionNumber')
    const { errorPositions } = manualTable
    if (!isTouched && errorPositions.includes(internalId)) removeMarks(position)
    // The row is taken out first and added again only if it still has errors, so its id never
    // stands in the list twice.
    const others = errorPositions.filter((id) => id !== internalId)
    manualTable.errorPositions = isTouched && findErrors(position).length > 0 ? [...others, internalId] : others
    // Looks at all changes, not at isTouched: a row whose only change is its given number stays
    // modified.
    if (changes.length === 0) delete manualTable.modifiedPositions[internalId]
    if (describeState() !== shownState) manualTable.updateButtons()
  },

  updateButtons() {
    // Remembered here, so that direct calls also count as the last drawing.
    shownState = describeState()
    use('zod.controller.mainEventController').updateButtons()
  },

  hasModifications: () => Object.keys(manualTable.modifiedPositions).length > 0,
  // A blank new row may stand in errorPositions without counting as an error.
  hasInputErrors: () => manualTable.errorPositions.some((id) => !isBlank(id)),
  isUndoPossible: () => manualTable.hasModifications() || manualTable.hasInputErrors(),
} satisfies Partial<ManualTable>
