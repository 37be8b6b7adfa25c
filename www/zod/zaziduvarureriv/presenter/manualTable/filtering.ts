/*
 * Narrows the table to the rows that fit the chosen kinds and the search text. Rows are only
 * hidden, never removed, so clearing both brings them back. The choice is held in selectedTypes of
 * manualTable, the text only in the search field itself. Each user change runs through filter,
 * which clears the selection before showRows hides anything.
 */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { createFilterButton, filters, isCounted, type Filter } from '../damageScope/filterBar.ts'
import { getIdFromRow, getTableRows } from './rowCells.ts'
import { removeSelection } from './selection.ts'
import { manualTable, type ManualTable } from './types.ts'

/** Extensions and maintenance have no place on a vehicle without drawings. */
const offeredFilters = (): [string, Filter][] =>
  Object.entries(filters).filter(([id, { isOffered }]) => !/Extension|Maintenance/.test(id) && (isOffered?.() ?? true))

/**
 * The button area starts empty and is filled by updateFilterButtons, since the counts depend on
 * the positions.
 */
export const createFilterBar = (): Markup =>
  markup`<div id="minimalFilter"><div id="minimalFilterButtons"></div><div class="minimalSearch"><label
    for="zidAdMinimalSearchInput" class="zidAdFilterLabels">${message('vehicleRepair.lbl.search.opt.what')}</label><input
    type="text" id="zidAdMinimalSearchInput" class="zidAdSearchInput" enterkeyhint="search" autocomplete="off"
    placeholder=" "><button type="button" class="zidAdSearchClearBtn"
    aria-label="${message('zozavarudu.lbl.tableSearchClear')}"></button></div></div>`

const searchField = (): HTMLInputElement => manualTable.element!.querySelector('#zidAdMinimalSearchInput')!

/**
 * Becomes a selector by the end of the id, such as [id$="_partNumber"], because a prefix for the
 * row comes before the field name.
 */
const searched = 'processNameDamageScope partNumber workNumber'
  .split(' ')
  .map((field) => `[id$="_${field}"]`)
  .join()

/**
 * Ignores case. An empty text fits any row that has at least one of the searched inputs.
 */
function contains(row: Element, text: string): boolean {
  const inputs = [...row.querySelectorAll<HTMLInputElement>(searched)]
  return inputs.some(({ value }) => value.toLowerCase().includes(text.toLowerCase()))
}

/** For rows that the user has to see. */
export const endSearch = (): void => void (searchField().value = '')

/** Leaves the rows of the chosen kinds, and of them those with the text of the search. */
export function showRows(): void {
  const { positions, selectedTypes } = manualTable
  const text = searchField().value
  // Once no position of a chosen kind is left, the choice is dropped, or the table would look
  // empty. This sets a new array, so isChosen has to read manualTable.selectedTypes and not the
  // constant above.
  if (!Object.values(positions).some(({ type }) => selectedTypes.includes(type))) manualTable.selectedTypes = []
  const isChosen = (row: Element): boolean =>
    manualTable.selectedTypes.length === 0 || manualTable.selectedTypes.includes(positions[getIdFromRow(row)]!.type)
  for (const row of getTableRows()) row.hidden = !isChosen(row) || !contains(row, text)
}

/** Nobody sees what is deleted when it is chosen and then hidden. */
function filter(): void {
  removeSelection()
  showRows()
}

export function listenToFilters(element: HTMLElement): void {
  const field = searchField()
  field.addEventListener('input', filter)
  element.querySelector('.minimalSearch > .zidAdSearchClearBtn')!.addEventListener('click', () => {
    // Setting the value from code fires no input event, so filter is called by hand below.
    field.value = ''
    field.focus()
    filter()
  })
  // Listens on the surrounding element, which stays when updateFilterButtons replaces the buttons.
  element.querySelector('#minimalFilterButtons')!.addEventListener('click', ({ target }) => {
    // The click may land on something inside a button; one between the buttons finds none and is
    // ignored.
    const button = (target as Element).closest('.zidAdFilterButton')
    if (!button) return
    const { inputType } = filters[button.id]!
    const { selectedTypes } = manualTable
    const others = selectedTypes.filter((type) => type !== inputType)
    // Works as a toggle: if leaving out the type made the list shorter, it was chosen and is now
    // removed, otherwise it is added. Several types can be chosen together.
    manualTable.selectedTypes = others.length < selectedTypes.length ? others : [...others, inputType]
    filter()
    // Comes after filter, because showRows may have reset the choice that the buttons show.
    manualTable.updateFilterButtons()
  })
}

export const filtering = {
  updateFilterButtons() {
    const bar = manualTable.element!.querySelector<HTMLElement>('#minimalFilterButtons')!
    // Counts come from all counted positions, whatever the search or the chosen types hide at the
    // moment.
    const positions = Object.values(manualTable.positions).filter(isCounted)
    const countOf = ({ inputType }: Filter): number => positions.filter(({ type }) => type === inputType).length
    const offered = offeredFilters()
    const buttons = offered.map(([id, each]) =>
      createFilterButton(id, each, countOf(each), manualTable.selectedTypes.includes(each.inputType)),
    )
    setMarkup(
      bar,
      markup`<span class="zidAdFilterLabels"><span class="zidAdFilterLabelFilter">${message(
        'zozavarudu.lbl.extendDamage.PositionSelectionFilter',
      )}${colon()}</span></span>${buttons}`,
    )
    // With a single kind there is nothing to choose.
    bar.hidden = offered.filter(([, each]) => countOf(each) > 0).length < 2
  },
} satisfies Partial<ManualTable>
