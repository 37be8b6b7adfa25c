/**
 * What the user has typed but not handed over. The positions may change under his hands, as when the server answers to an earlier
 * save; the tables are then drawn anew, and his input is put back into them.
 */
import { storedPositionOf } from '../../controller/positionsController/copies.ts'
import { showAllRows } from './filtering.ts'
import { damageScope, type WorkingRow } from './types.ts'

type Input = HTMLInputElement | HTMLSelectElement

/** Marks an input whose value differs from the position's. */
export const modifiedClass = 'zidAdInputModified'

interface Kept {
  row: WorkingRow
  /** The id without the row's index. */
  idOf(rowIndex: number): string
  value: string
}

function keep(input: Input): Kept | [] {
  const [, table, rowIndex, field] = /^(zidAdDS_[a-z]+_)(\d+)(-.*)$/.exec(input.id) ?? []
  const row = damageScope.positions[Number(rowIndex)]
  return row ? { row, idOf: (index) => `${table}${index}${field}`, value: input.value } : []
}

/** Where the input of a row is now; null when its position is gone. */
function findAgain({ row, idOf }: Kept): Input | null {
  const stored = storedPositionOf(row)
  const now = stored && damageScope.positions.find(({ internalId }) => internalId === stored.internalId)
  return now ? (document.getElementById(idOf(now._index)) as Input | null) : null
}

const modifiedInputs = (): Input[] => [...damageScope.element!.querySelectorAll<Input>(`.${modifiedClass}`)]

/** From now on nothing of what was typed is kept. */
export function forgetInput(): void {
  for (const input of modifiedInputs()) input.classList.remove(modifiedClass)
}

/** Returns what puts the input back after the tables are drawn. */
export function keepInput(): () => void {
  const { activeElement } = document
  const focused = activeElement?.closest('table') && damageScope.element!.contains(activeElement)
  const [focus] = focused ? [keep(activeElement as Input)].flat() : []
  if (Object.keys(damageScope.fieldStates).length > 0) showAllRows()
  const inputs = modifiedInputs().flatMap(keep)
  return () => {
    const found = inputs.flatMap((kept) => {
      const input = findAgain(kept)
      if (input) input.value = kept.value
      return input ?? []
    })
    // An input may look at its neighbours.
    for (const input of found) input.dispatchEvent(new Event('change', { bubbles: true }))
    if (focus) findAgain(focus)?.focus()
  }
}
