/*
 * Marks rows in two ways, as the current group and as a group that has positions, and shows the
 * remove control along with the latter. The functions that take a host work on whichever table
 * they are given, and a missing host or row is passed over.
 */
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { GroupKey } from '../../model/records.ts'
import { constructionGroups, type ConstructionGroups, type Host } from './types.ts'

const selectedMark = 'vorAzUveectedGroup'
const positionsMark = 'zidAdGroupWithPositions'
const rowId = 'assemblyGroup'

/** The drop-down has rows with the same ids. */
export const rowOf = (host: Host, group: GroupKey): HTMLTableRowElement | null =>
  host?.querySelector<HTMLTableRowElement>(`#${rowId}${group}`) ?? null

export const selectedRow = (host: Host): HTMLElement | null =>
  host?.querySelector<HTMLElement>(`tr.${selectedMark}`) ?? null

/**
 * The cells carry the class as well as the row. Setting it to a given state makes repeated calls
 * harmless.
 */
function mark(row: HTMLTableRowElement, name: string, isMarked: boolean): void {
  for (const element of [row, ...row.cells]) element.classList.toggle(name, isMarked)
}

function markSelected(row: HTMLTableRowElement, isSelected: boolean): void {
  mark(row, selectedMark, isSelected)
  // The second cell holds the name; null removes the attribute.
  row.cells[1]!.ariaCurrent = isSelected ? 'true' : null
}

function showPositions(row: HTMLTableRowElement): void {
  // The key is what follows the prefix, so 'assemblyGroup20' looks up 20. A missing or empty list
  // means no positions.
  const hasPositions = Boolean(positionsData.positionsByGroup?.[Number(row.id.slice(rowId.length))]?.length)
  mark(row, positionsMark, hasPositions)
  // The control of a hail group has another id, isn't found here and stays hidden.
  const control = row.querySelector<HTMLElement>('[id^="removePartsOfGroup"]')
  if (control) control.hidden = !hasPositions || configurationData.readOnly
}

export const marks = {
  highlightSavedConstructionGroups: () =>
    constructionGroups._highlightSavedConstructionGroups(constructionGroups.element),

  _highlightSavedConstructionGroups(host) {
    // The prefix leaves out the title row of the divergent vehicles.
    for (const row of host?.querySelectorAll<HTMLTableRowElement>(`tr[id^="${rowId}"]`) ?? []) showPositions(row)
  },

  updateConstructionGroup(group) {
    // A group that is folded away or outside the zone has no row.
    const row = rowOf(constructionGroups.element, group)
    if (row) showPositions(row)
  },

  highlightSelectedGroup(host, group) {
    const row = rowOf(host, group)
    if (row) markSelected(row, true)
  },

  removeSelectedGroup(host) {
    for (const row of host?.querySelectorAll<HTMLTableRowElement>(`tr.${selectedMark}`) ?? []) markSelected(row, false)
  },
} satisfies Partial<ConstructionGroups>
