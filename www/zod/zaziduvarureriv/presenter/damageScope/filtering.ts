/** Shows the rows that the filter buttons and the search leave, and the tables that have any. */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { setStatus } from '../../util/toolbarHelper.ts'
import { rowTypeOf, tablesOf } from './rows.ts'
import { resizeTables } from './tables.ts'
import { damageScope, type DamageScope, type RowType, type TableId, type WorkingRow } from './types.ts'

/**
 * Needs damageScope.element to be set. The result is not checked: a selector that matches nothing
 * gives null in spite of the type.
 */
const find = <E extends HTMLElement = HTMLElement>(selector: string): E =>
  damageScope.element!.querySelector<E>(selector)!

export const searchField = (): HTMLInputElement => find<HTMLInputElement>('#zidAdDSSearchInput')

export const createSearchBar = (): Markup =>
  markup`<div id="zidAdDSSearch" class="dt-search"><label for="zidAdDSSearchInput" class="zidAdFilterLabels">${formattingHelper.getSvgImage('buttons', 'btnSearch', { title: 'common.lbl.search', cssClass: 'btnFlat24', status: 'fixed' })}</label><input type="text" id="zidAdDSSearchInput" class="zidAdSearchInput" enterkeyhint="search" autocomplete="off"
    placeholder="${message('common.lbl.search')}" aria-label="${message('common.lbl.search')}"><button type="button" id="zidAdDSClearSearchInput" class="zidAdSearchClearBtn"
    aria-label="${message('zozavarudu.lbl.tableSearchClear')}"></button></div>`

/**
 * The search bar must be in the element already, as its input and its button are looked up at
 * once.
 */
export function listenToSearch(): void {
  const field = searchField()
  const clear = find('#zidAdDSClearSearchInput')
  inputHelper.addInputHelpers(find('#zidAdDSSearch'))
  // The on-screen keyboard has its button there.
  clear.hidden = configurationData.useCalculatorsOnInputFields && !configurationData.hideCalculatorIcons
  // The names of the events come as one string with spaces. One key may fire several of them;
  // filterRows ignores those that leave the text as it was.
  for (const name of inputHelper.anyInputModification.split(' ')) {
    field.addEventListener(name, () => {
      // Nobody sees what is deleted when it is chosen and then hidden.
      damageScope.removeSelection()
      damageScope.updateAllTableVisibilities()
    })
  }
  clear.addEventListener('click', () => {
    field.value = ''
    // Emptying the field by script fires no event, so one is sent to make the listeners filter
    // again.
    field.dispatchEvent(new Event('input', { bubbles: true }))
    field.focus()
  })
}

/** What the rows on the page were chosen by. */
let shownFilter = ''

function filterRows(text: string, types: readonly RowType[], isAnew = false): void {
  const filter = JSON.stringify([text, types])
  // The text and the kinds together make the key, such as ["door",["manual"]]. The same key again
  // means the tables are already drawn for it, unless the rows themselves are new.
  if (filter === shownFilter && !isAnew) return
  shownFilter = filter
  for (const table of Object.values(damageScope.allTables)) {
    // The fixed search works alongside the typed one, so a row has to pass both. Null takes it
    // away again, and all kinds are let through.
    table.search.fixed('type', types.length > 0 ? (_, row) => types.includes(rowTypeOf(row)!) : null)
    table.search(text)
    if (table.rows().count() > 0) table.draw()
  }
}

/** Rows that are filtered out are not on the page, and neither are their inputs. */
export const showAllRows = (): void => filterRows('', [])
/**
 * New rows may come while the filter is already empty, and without force nothing would be drawn.
 * The selection and the search text are not touched, so the next updateAllTableVisibilities
 * applies them again.
 */
export const showNewRows = (): void => filterRows('', [], true)

const isListed = ({ _table }: WorkingRow): boolean => tablesOf[_table].length > 0

/**
 * Clears only the selection and the marks on the buttons; the caller has to filter the rows
 * afterwards.
 */
function dropFilter(): void {
  damageScope.selectedTypes = []
  for (const button of find('#zidAdDSFilter').querySelectorAll<HTMLElement>('[data-status="selected"]'))
    setStatus(button, null)
}

/** What has to be corrected may be in a row that the user has filtered out. */
export function endFiltering(): void {
  searchField().value = ''
  dropFilter()
  damageScope.updateAllTableVisibilities()
}

export const filtering = {
  updateAllTableVisibilities() {
    const listed = damageScope.positions.filter(isListed)
    const { selectedTypes } = damageScope
    // When the last row of the selected kinds is gone, the filter would leave an empty list, so it
    // is given up. One listed row of any selected kind is enough to keep it.
    if (selectedTypes.length > 0 && !listed.some((row) => selectedTypes.includes(rowTypeOf(row)!))) dropFilter()
    // Read from damageScope again, since dropFilter puts a new array there and the constant above
    // still holds the old one.
    filterRows(searchField().value, damageScope.selectedTypes)
    const filters = find('#zidAdDSFilter').querySelectorAll('.zidAdFilterItem:not([hidden])').length
    // With a single kind there is nothing to choose, but the search still helps. With none both
    // disappear.
    find('#zidAdDSFilter').hidden = filters < 2
    find('#zidAdDSSearch').hidden = filters === 0

    const tableIds = Object.keys(damageScope.allTables) as TableId[]
    // Comes after filterRows, because each table is judged by the rows its current search leaves.
    const shown = tableIds.filter((tableId) => damageScope.updateTableVisibility(tableId))
    const empty = find('#noValidPositions')
    empty.hidden = shown.length > 0
    // Tells apart a list where the filter or the search hides everything from one that has no rows
    // to show at all.
    const reason = listed.length > 0 ? 'positions.noneFound' : 'calculationResult.warning.noValidPositions'
    empty.textContent = message(`vehicleRepair.lbl.${reason}`)
    // Comes last, when it is settled which tables are visible.
    resizeTables()
  },

  updateTableVisibility(tableId) {
    const isShown = damageScope.allTables[tableId]!.rows({ search: 'applied' }).count() > 0
    for (const part of ['Header', 'TableContainer']) find(`#${tableId}${part}`).hidden = !isShown
    return isShown
  },
} satisfies Partial<DamageScope>
