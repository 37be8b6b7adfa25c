/**
 * What the user has typed but not saved outlives a change of the store, which numbers its positions anew when the server answers to an
 * earlier save.
 */
import { rememberOrigin, storedPositionOf } from '../../controller/positionsController/copies.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { findNextId, isNewRow } from './newRows.ts'
import { getIdFromRow, rowId } from './rowCells.ts'
import { manualTable, noEdits, type FieldStates } from './types.ts'

type Input = HTMLInputElement | HTMLSelectElement

interface KeptRow {
  position: RepairPosition
  states: FieldStates
  isNew: boolean
  isModified: boolean
  /** By the part of the input's id that tells the field. */
  texts: [field: string, text: string][]
}

const fieldOf = ({ id }: Element): string => id.replace(/^minimal_\d+_/, '')

function keepRow(internalId: number): KeptRow {
  const position = manualTable.getPosById(internalId)
  const states = Object.entries(manualTable.fieldStates[internalId] ?? {})
  const row = document.getElementById(rowId(internalId))!
  const inputs = [...row.querySelectorAll<Input>(`.${modifiedClass}:not(.minimalSelRepairCode)`)]
  return {
    position,
    // What is wrong shows again with the texts.
    states: Object.fromEntries(states.filter(([, state]) => state === 'M')),
    isNew: isNewRow(position),
    isModified: internalId in manualTable.modifiedPositions,
    texts: inputs.map((input) => [fieldOf(input), input.value]),
  }
}

/** The number that the row has now; null when its position is gone. */
function findAgain({ position, isNew, isModified }: KeptRow): number | null {
  if (isNew) return (position.internalId = findNextId())
  const stored = storedPositionOf(position)
  if (!stored || stored.internalState === positionsData.STATE_REMOVED) return null
  if (isModified) rememberOrigin(position, stored)
  return stored.internalId!
}

const focusedInput = (): Input | null =>
  manualTable.element!.querySelector<Input>('tbody [id^="minimal_"]:is(input, select):focus')

/** The browser tells of a change once more when the input is left, which must not happen while its row is taken away. */
export const endTyping = (): void => focusedInput()?.blur()

/** Goes on where the user was typing. */
function focus(input: Input, former: Input): void {
  input.focus()
  const { selectionStart, selectionEnd } = former as HTMLInputElement
  // Some kinds of inputs don't tell.
  if (typeof selectionStart === 'number') (input as HTMLInputElement).setSelectionRange(selectionStart, selectionEnd)
}

/** Returns what puts the texts back after the rows are drawn. */
export function keepInput(): () => void {
  const focused = focusedInput()
  focused?.blur()
  const focusedId = focused && getIdFromRow(focused)
  const ids = Object.keys(manualTable.fieldStates).map(Number)
  if (focusedId !== null && !ids.includes(focusedId)) ids.push(focusedId)
  const rows = ids.map(keepRow)
  Object.assign(manualTable, noEdits())

  const found = rows.flatMap((row, index) => {
    const internalId = findAgain(row)
    if (internalId === null) return []
    manualTable.fieldStates[internalId] = row.states
    if (row.isModified) manualTable.modifiedPositions[internalId] = row.position
    return { internalId, texts: row.texts, isFocused: ids[index] === focusedId }
  })
  return () => {
    for (const { internalId, texts, isFocused } of found) {
      const inputOf = (field: string) => document.getElementById(`minimal_${internalId}_${field}`) as Input | null
      for (const [field, text] of texts) {
        const input = inputOf(field)
        if (!input) continue
        input.value = text
        input.dispatchEvent(new Event('change', { bubbles: true }))
      }
      manualTable.updatePositionState(internalId)
      const input = isFocused && inputOf(fieldOf(focused!))
      if (input) focus(input, focused!)
    }
  }
}
