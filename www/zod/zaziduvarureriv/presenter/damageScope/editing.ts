/*
 * Judges a field after each change as unchanged, modified or wrong, and carries the verdict to its
 * position, its twin input and the buttons. checkModifications is the way in: it files the state
 * in fieldStates under the internalId of the position and submits a modified value to a copy in
 * modifiedPositions. Descriptions of positions for which hasDvn is false then pass
 * checkProcessName, which may replace the state with an error. updatePositionState has to come
 * last, as it sums up all states of the position and decides whether the copy is kept.
 */
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { FieldContext, FieldName } from '../../model/fields.ts'
import type { EditablePosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { labelOf } from '../../util/inputHelper/descriptors.ts'
import { modifiedClass } from './keptInput.ts'
import { descriptionKey, hasDvn } from './rows.ts'
import { damageScope, type DamageScope, type FieldState, type WorkingRow } from './types.ts'

type Input = HTMLInputElement | HTMLSelectElement

const description: FieldName = 'processNameDamageScope'

/** One input, or the two of a time. */
export const inputsOf = ({ prefix, fieldName }: Pick<FieldContext, 'prefix' | 'fieldName'>): Input[] =>
  ['', 'Hours', 'Units']
    .map((part) => document.getElementById(`${prefix}${fieldName}${part}`) as Input | null)
    .filter((input) => input !== null)

/**
 * A time has no element under the plain id, so its hours input answers for it.
 */
export const isOnPage = (id: string): boolean =>
  document.getElementById(id) !== null || document.getElementById(`${id}Hours`) !== null

/** A rounded value is not changed by a key that merely enters the input. */
function isAsDrawn(input: Input): boolean {
  // The default value is what the input was drawn with, and typing leaves it alone. If 1.256 was
  // drawn as 1.26, the text still equals its default although the numbers differ. A select without
  // a marked option shows its first one, so that one counts as drawn.
  if (input instanceof HTMLInputElement) return input.value === input.defaultValue
  const options = [...input.options]
  return input.value === (options.find(({ defaultSelected }) => defaultSelected) ?? options[0])?.value
}

const nameOf = (context: FieldContext): string => formattingHelper.formatMessage(labelOf(context)) ?? ''

/**
 * Yields 'E|' with a text, 'M' for modified or 'O' for as before. An error of the value itself
 * goes before a missing value, and both go before the comparison; a disabled field skips straight
 * to that.
 */
export function stateOf(context: FieldContext, inputs: Input[]): FieldState {
  const { value, oriValue, mandatory, disabled, error } = context
  // What is hidden by another choice can't be wrong.
  if (!disabled) {
    if (error) return `E|${error}`
    if (mandatory && (value ?? null) === null)
      return `E|${context.fieldData.getMissingText?.(context) ?? `${nameOf(context)}${colon()} ${message('zozavarudu.lbl.msgErrorMandatoryFieldMissing')}`}`
  }
  // Null and undefined count as the same value. A field without any input on the page is 'O' too,
  // since every() holds for an empty list.
  return (value ?? null) === (oriValue ?? null) || inputs.every(isAsDrawn) ? 'O' : 'M'
}

/** The fields that have changed a copy, though some of them may be as before again. */
const written = new WeakMap<EditablePosition, Set<string>>()
/**
 * The marks hang on the copy object, not on the id of the position, so another copy of the same
 * position starts without any.
 */
export const isWritten = (copy: EditablePosition, field: string): boolean => written.get(copy)?.has(field) ?? false

function submit({ fieldName, prefix, pos, part, relatedPositions }: FieldContext): void {
  const { modifiedPositions } = damageScope
  const id = pos.internalId!
  // The first change fetches the copy, later ones of any field go on with it. If none is to be
  // had, nothing is stored.
  const copy = modifiedPositions[id] ?? use('zod.controller.positionsController').getPositionForModification(id)
  if (!copy) return
  modifiedPositions[id] = copy
  written.set(copy, (written.get(copy) ?? new Set()).add(fieldName))
  inputHelper.submitField(fieldName, prefix, copy, { part, relatedPositions })
}

/** The same description stands among the materials. While the user types there, his text is left alone. */
function showInTwin(input: Input): void {
  // Works from the table of the work to that of the materials only; coupleDescriptions takes care
  // of the other way. Setting the value by script fires no event, so the two can't call each other
  // in a circle.
  const twin = input.id.includes('_pos_') && document.getElementById(input.id.replace('_pos_', '_mat_'))
  if (!(twin instanceof HTMLInputElement)) return
  if (twin.value.trim() !== input.value.trim()) twin.value = input.value
  twin.className = input.className
}

/**
 * A row can have a context in several tables; the first input found on the page will do. A row
 * that is filtered out yields undefined.
 */
const descriptionInput = (row: WorkingRow): HTMLElement | undefined =>
  Object.values(damageScope.rowContexts[row._index] ?? {})
    .map(({ prefix }) => document.getElementById(prefix + description))
    .find((input) => input !== null)

const rowsOf = (ids: readonly number[]): WorkingRow[] =>
  damageScope.positions.filter(({ internalId }) => ids.includes(internalId!))

/** Whether the user has made these positions share a description. Those that came so from the server may stay. */
export const areNewTwins = (ids: readonly number[]): boolean =>
  ids.length > 1 &&
  rowsOf(ids).some(
    (row) => damageScope.manualDescriptionsById[row.internalId!]?.trim() !== (row.processName ?? '').trim(),
  )

/** Those who keep the description may be free of the error now. */
function release(key: string, internalId: number): void {
  // If 3 and 7 share a description and 7 gets another, the list shrinks to [3], and the change
  // event has 3 checked again, now alone and without the error. It ends there: the key of 3 is the
  // same as before, so it releases nobody.
  const { manualDescriptions } = damageScope
  const others = manualDescriptions[key]?.filter((id) => id !== internalId) ?? []
  if (others.length > 0) manualDescriptions[key] = others
  else delete manualDescriptions[key]
  for (const row of rowsOf(others)) descriptionInput(row)?.dispatchEvent(new Event('change', { bubbles: true }))
}

const describeState = (): string => `${damageScope.hasModifications()} ${damageScope.hasInputErrors()}`
/** What the buttons were last drawn for. Most keys change nothing for them. */
let shownState = ''

export const editing = {
  checkModifications(context) {
    const { fieldName, pos } = context
    const internalId = pos.internalId!
    const states = (damageScope.fieldStates[internalId] ??= {})
    const inputs = inputsOf(context)
    const state = stateOf(context, inputs)
    states[fieldName] = state
    for (const input of inputs) input.classList.toggle(modifiedClass, state !== 'O')
    // An input that lacks its value also keeps the list from being saved, and has to be found among all others.
    if (state.startsWith('E')) inputHelper.setInvalid(context.prefix + fieldName, true)
    // Only a valid, changed value reaches the copy. With an error the copy, if there is one, keeps
    // what it was last given.
    if (state === 'M') submit(context)
    if (fieldName === description) {
      const input = inputs[0] as HTMLInputElement
      if (!hasDvn(pos)) damageScope.checkProcessName(input, context, internalId, states)
      // Has to follow the check, because the twin takes over the class names, the mark of a taken
      // description among them.
      showInTwin(input)
    }
    damageScope.updatePositionState(internalId, states)
  },

  checkProcessName(input, context, internalId, states) {
    const { manualDescriptions, manualDescriptionsById } = damageScope
    const keyOf = (name: string): string => descriptionKey(name, context.pos.repairCode)
    const [name, former] = [String(context.value ?? ''), manualDescriptionsById[internalId]]
    // The new name is recorded before release() runs, whose events are handled at once and compare
    // the recorded names.
    manualDescriptionsById[internalId] = name
    // On the first check there is no former name, so the position only joins the list of its key.
    // A change that leaves the key as it was moves nothing, which keeps each id in a list just
    // once.
    if (former === undefined || keyOf(name) !== keyOf(former)) {
      ;(manualDescriptions[keyOf(name)] ??= []).push(internalId)
      if (former !== undefined) release(keyOf(former), internalId)
    }
    const isTaken = areNewTwins(manualDescriptions[keyOf(name)] ?? [])
    input.classList.toggle('zidAdInputInvalidName', isTaken)
    if (isTaken)
      states[context.fieldName] =
        `E|${nameOf(context)}${colon()} ${message('vehicleRepair.message.error.processname.unique')}`
  },

  updatePositionState(internalId, states) {
    const has = (letter: string): boolean => Object.values(states).some((state) => state.startsWith(letter))
    // Taking the id out first keeps it from being listed twice when a position stays wrong.
    const others = damageScope.errorPositions.filter((id) => id !== internalId)
    damageScope.errorPositions = has('E') ? [...others, internalId] : others
    // The copy goes only when no field is modified or wrong any more; one field that is back to
    // its old value doesn't drop the changes of the others.
    if (!has('E') && !has('M')) delete damageScope.modifiedPositions[internalId]
    if (describeState() !== shownState) damageScope.updateButtons()
  },

  updateButtons() {
    // Noted before the buttons are drawn, also when someone else calls this, so that the next key
    // compares with what they show.
    shownState = describeState()
    use('zod.controller.mainEventController').updateButtons()
  },

  hasModifications: () => Object.keys(damageScope.modifiedPositions).length > 0,
  hasInputErrors: () => damageScope.errorPositions.length > 0,
  isUndoPossible: () => damageScope.hasModifications() || damageScope.hasInputErrors(),
} satisfies Partial<DamageScope>
