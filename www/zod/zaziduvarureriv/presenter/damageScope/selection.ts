/*
 * Keeps the selected rows as indexes in damageScope.selectedPositions and makes checkboxes and
 * table highlighting follow. A toggle finds the linked hail row, replaces the list, marks both
 * rows wherever they appear and then updates the buttons. The list decides, not the state of the
 * checkbox.
 */
import { configurationData } from '../../model/configurationData.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { hailIdentifier } from './hailRows.ts'
import { damageScope, type DamageScope, type WorkingRow } from './types.ts'

const checkboxIdStart = 'zidAdDS_sel_'

/** Another tab has checkboxes with ids that begin alike. */
const checkboxes = (condition = ''): HTMLElement[] => [
  ...damageScope.element!.querySelectorAll<HTMLElement>(`[id^="${checkboxIdStart}"]${condition}`),
]

function tick(checkbox: HTMLElement, status: 0 | 1): void {
  checkbox.dataset.checked = String(status)
  checkbox.ariaChecked = String(status === 1)
}

export const selection = {
  toggleSelection(event) {
    event.preventDefault()
    event.stopPropagation()
    const checkbox = (event.target as Element).closest(`[id^="${checkboxIdStart}"]`)!
    // The row index is what follows the last underscore, so an id ending in '_12' gives 12.
    const rowIndex = Number(checkbox.id.slice(checkbox.id.lastIndexOf('_') + 1))
    const { selectedPositions, positions } = damageScope
    const status = selectedPositions.includes(rowIndex) ? 0 : 1
    const linked: number[] = []
    // Fills linked in place.
    damageScope.copySelectionToOtherTables(positions[rowIndex]!, linked)
    const touched = [rowIndex, ...linked]
    // Touched rows are taken out before they are added, so none is listed twice: with [3, 7]
    // selected, ticking 5 linked to 7 gives [3, 5, 7].
    const others = selectedPositions.filter((index) => !touched.includes(index))
    damageScope.selectedPositions = status === 1 ? [...others, ...touched] : others
    damageScope.highlightSelectedRows(rowIndex, linked, status)
    // The underscore in the condition keeps index 5 from matching an id that ends in '_15'.
    for (const index of touched) for (const each of checkboxes(`[id$="_${index}"]`)) tick(each, status)
    damageScope.updateButtons()
  },

  copySelectionToOtherTables(row, rowIndexes) {
    const identifier = row.type === inputTypes.HAIL_DAMAGE ? hailIdentifier(row) : null
    if (identifier === null) return
    // A row with code 'L' looks for its partner among the hail work, any other hail row among the
    // hail lacquer.
    const linked = damageScope[row.repairCode === 'L' ? 'hailWork' : 'hailLacquer'][identifier]
    // Compared with undefined because 0 is a valid index.
    if (linked !== undefined) rowIndexes.push(linked)
  },

  highlightSelectedRows(rowIndex, linked, status) {
    for (const table of Object.values(damageScope.allTables)) {
      const rows = table.rows((_: number, { _index }: WorkingRow) => _index === rowIndex || linked.includes(_index))
      if (status === 1) rows.select()
      else rows.deselect()
    }
  },

  removeSelection() {
    if (damageScope.selectedPositions.length === 0) return
    damageScope.selectedPositions = []
    for (const checkbox of checkboxes()) tick(checkbox, 0)
    for (const table of Object.values(damageScope.allTables)) table.rows({ selected: true }).deselect()
    damageScope.updateButtons()
  },

  isDeletePossible: () => damageScope.selectedPositions.length > 0 && !configurationData.readOnly,
} satisfies Partial<DamageScope>
