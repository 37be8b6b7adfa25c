import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { storedPositionOf, toRecord } from '../../controller/positionsController/copies.ts'
import type { FieldContext, FieldName } from '../../model/fields.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { initialValue } from '../../util/inputHelper/descriptors.ts'
import { inputsOf, stateOf } from '../damageScope/editing.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { fieldsInRow } from './columns.ts'
import { prefixOf } from './rowCells.ts'
import { manualTable, statesOf, type ManualTable } from './types.ts'

const description: FieldName = 'processNameDamageScope'

export const isOnPage = (id: string): boolean =>
  document.getElementById(id) !== null || document.getElementById(`${id}Hours`) !== null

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

/** A position is known by its description, so none may have that of another one. */
function checkProcessName({ pos, prefix, value, oriValue }: FieldContext): void {
  const { processNames, fieldStates } = manualTable
  const internalId = pos.internalId!
  const [name, former] = [String(value ?? ''), processNames[internalId]]
  processNames[internalId] = name
  const idsOf = (wanted: unknown): string[] => Object.keys(processNames).filter((id) => processNames[+id] === wanted)
  if (name && name !== oriValue && idsOf(name).length > 1) {
    const texts = ['vehicleRepair.lbl.description', 'vehicleRepair.message.error.processname.unique'].map(message)
    statesOf(pos)[description] = `E|${texts.join(': ')}`
    inputHelper.setInvalid(prefix + description, true)
  }
  if (name === former) return
  // Whoever keeps a description alone is free of the error.
  for (const id of idsOf(former))
    if (fieldStates[+id]?.[description]?.startsWith('E'))
      document.getElementById(`minimal_${id}_${description}`)?.dispatchEvent(new Event('change', { bubbles: true }))
}

const describeState = (): string => `${manualTable.hasModifications()} ${manualTable.hasInputErrors()}`
/** What the buttons were last drawn for. Most keys change nothing for them. */
let shownState = ''

export const editing = {
  checkModifications(context) {
    const { fieldName, prefix, pos } = context
    const states = statesOf(pos)
    const former = states[fieldName]
    const state = (states[fieldName] = stateNow(context))
    for (const input of inputsOf(context)) input.classList.toggle(modifiedClass, state !== 'O')
    if (state === 'M' || (state === 'O' && former === 'M'))
      inputHelper.submitField(fieldName, prefix, manualTable.addToModifiedPosition(pos))
    if (fieldName === description) checkProcessName(context)
    manualTable.updatePositionState(pos.internalId!)
  },

  updatePositionState(internalId) {
    const position = manualTable.getPosById(internalId)
    const [states, prefix, record] = [statesOf(position), prefixOf(position), toRecord(position)]
    for (const field of fieldsInRow(position)) {
      if (states[field]?.startsWith('E') || !isOnPage(prefix + field)) continue
      // Nothing is stored here, since what the other fields show may be rounded.
      const error = inputHelper.submitField(field, prefix, { ...record })
      if (error) states[field] = `E|${error}`
    }
    const has = (letter: string): boolean => Object.values(states).some((state) => state.startsWith(letter))
    const others = manualTable.errorPositions.filter((id) => id !== internalId)
    manualTable.errorPositions = has('E') ? [...others, internalId] : others
    if (!has('E') && !has('M')) delete manualTable.modifiedPositions[internalId]
    if (describeState() !== shownState) manualTable.updateButtons()
  },

  updateButtons() {
    shownState = describeState()
    use('zod.controller.mainEventController').updateButtons()
  },

  hasModifications: () => Object.keys(manualTable.modifiedPositions).length > 0,
  hasInputErrors: () => manualTable.errorPositions.length > 0,
  isUndoPossible: () => manualTable.hasModifications() || manualTable.hasInputErrors(),
} satisfies Partial<ManualTable>
