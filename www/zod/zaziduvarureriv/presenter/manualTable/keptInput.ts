/**
 * What the user has typed but not saved outlives a change of the store, which numbers its positions anew when the server answers to an
 * earlier save.
 */
import { rememberOrigin, storedPositionOf } from '../../controller/positionsController/copies.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { findNextId, isNewRow } from './newRows.ts'
import { rowId } from './rowCells.ts'
import { manualTable, noEdits, type FieldStates } from './types.ts'

type Input = HTMLInputElement | HTMLSelectElement

interface KeptRow {
  position: RepairPosition
  states: FieldStates
  isNew: boolean
  isModified: boolean
  /** By the part of the input's id that tells the field. */
  texts: [field: string, text: string][]
  focus: string | undefined
}

/** The browser tells of a change once more when the input is left, which must not happen while its row is taken away. */
export function endTyping(): Element | null {
  const { activeElement } = document
  if (!(activeElement instanceof HTMLElement) || !manualTable.element!.contains(activeElement)) return null
  activeElement.blur()
  return activeElement
}

const fieldOf = ({ id }: Element): string => id.replace(/^minimal_\d+_/, '')

function keepRow(internalId: number, focused: Element | null): KeptRow {
  const position = manualTable.getPosById(internalId)
  const row = document.getElementById(rowId(internalId))
  const inputs = row?.querySelectorAll<Input>(`.${modifiedClass}:not(.minimalSelRepairCode)`) ?? []
  return {
    position,
    // What is wrong shows again with the texts.
    states: Object.fromEntries(
      Object.entries(manualTable.fieldStates[internalId]!).filter(([, state]) => state === 'M'),
    ),
    isNew: isNewRow(position),
    isModified: internalId in manualTable.modifiedPositions,
    texts: [...inputs].map((input) => [fieldOf(input), input.value]),
    focus: focused && row?.contains(focused) ? fieldOf(focused) : undefined,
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

/** Returns what puts the texts back after the rows are drawn. */
export function keepInput(): () => void {
  const focused = endTyping()
  const rows = Object.keys(manualTable.fieldStates).map((internalId) => keepRow(Number(internalId), focused))
  Object.assign(manualTable, noEdits())
  const found = rows.flatMap((row) => {
    const internalId = findAgain(row)
    if (internalId === null) return []
    manualTable.fieldStates[internalId] = row.states
    if (row.isModified) manualTable.modifiedPositions[internalId] = row.position
    return { ...row, internalId }
  })
  return () => {
    for (const { internalId, texts, focus } of found) {
      const inputOf = (field: string) => document.getElementById(`minimal_${internalId}_${field}`) as Input | null
      for (const [field, text] of texts) {
        const input = inputOf(field)
        if (!input) continue
        input.value = text
        input.dispatchEvent(new Event('change', { bubbles: true }))
      }
      manualTable.updatePositionState(internalId)
      if (focus) inputOf(focus)?.focus()
    }
  }
}
