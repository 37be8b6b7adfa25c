/** The filter above the list of contracts. The user's favourites come first, and the list opens with the first of them. */
import { markup, type Markup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { filterselectmenu } from '../global/widgets/filterselectmenu.ts'
import { message } from '../global/zavInstance.ts'
import type { ContractFilter, ContractListData, ContractRow } from './records.ts'

/**
 * The keys serve as values of the options and as ends of the message names, and their order here
 * is the order of the menu among equals.
 */
const filters: Record<ContractFilter, (contract: ContractRow) => boolean> = {
  all: () => true,
  // Compares calendar days in the browser's time zone, not the last 24 hours: at 00:10 a change
  // from 23:50 no longer counts.
  today: ({ modified }) => new Date(modified).toDateString() === new Date().toDateString(),
  withCase: ({ calculationNumber }) => calculationNumber !== undefined,
  withoutCase: ({ calculationNumber }) => calculationNumber === undefined,
  withoutPositions: ({ positions }) => positions === 0,
  readOnly: ({ readOnlyReason }) => readOnlyReason !== undefined,
}

const text = (name: string): string => message(`mervalo.lbl.contractFilter.${name}`)
const iconClass = (isFavorite: boolean): string => (isFavorite ? 'icon-fav' : 'icon-favNot')

/**
 * Counts over the whole list, whichever filter is chosen at the moment.
 */
const textWithCount = (name: ContractFilter, contracts: ContractRow[]): string =>
  `${text(name)} (${contracts.filter(filters[name]).length})`

export function filterField({ contracts, favoriteFilters }: ContractListData): Markup {
  const isFavorite = (name: ContractFilter): boolean => favoriteFilters.includes(name)
  // The sort is stable, so favourites and the others each keep their order from above. With
  // readOnly and today as favourites the menu begins today, readOnly, all, withCase.
  const names = (Object.keys(filters) as ContractFilter[]).toSorted(
    (a, b) => Number(isFavorite(b)) - Number(isFavorite(a)),
  )
  const option = (name: ContractFilter): Markup =>
    markup`<option id="filter_${name}" value="${name}" data-class="${iconClass(isFavorite(name))}">${textWithCount(name, contracts)}</option>`
  return markup`<select id="contractFilter" aria-label="${text('label')}">${names.map(option)}</select>`
}

/** Gives what is to be called when the contracts have changed. */
export function startFilter({ contracts }: ContractListData): () => void {
  // The select and the table must be in the document by now, so the page is drawn before this is
  // called.
  const select = document.querySelector<HTMLSelectElement>('#contractFilter')!
  const table = document.getElementById('contracts')!
  const nothing = Object.assign(document.createElement('p'), {
    className: 'webCard emptyList',
    textContent: text('none'),
  })
  table.after(nothing)

  function apply(): void {
    // Looks at the record of each contract, not at its cells, and toggles the rows by id. That
    // works in whatever order the table is sorted.
    const shown = new Set(contracts.filter(filters[select.value as ContractFilter]).map(({ id }) => id))
    for (const row of table.querySelectorAll<HTMLElement>('[data-contract-id]'))
      row.hidden = !shown.has(row.dataset.contractId!)
    // Table and message take turns: with no match the headings go too, and the message stands in
    // their place.
    table.hidden = shown.size === 0
    nothing.hidden = shown.size > 0
  }

  const menu = filterselectmenu(select, {
    change: apply,
    setFavoriteFunc(icon, isFavorite) {
      const option = select.namedItem(icon.dataset.filterId!)!
      // The icon changes before the server has answered. If the request fails, the handler below
      // puts the former one back and redraws the menu.
      option.dataset.class = iconClass(isFavorite)
      const request = {
        componentName: zavInstance.pageComponentName,
        action: 'setFavoriteFilter',
        filter: option.value,
        isFavorite,
      }
      postAction(request).catch((error: unknown) => {
        option.dataset.class = iconClass(!isFavorite)
        menu.refresh()
        reportFailure(error)
      })
    },
  })
  // Nothing has been chosen yet, so this applies the option that the select opens with.
  apply()
  return () => {
    // The contracts are read from the array given at the start, so whoever changes the list must
    // change that same array. The counts are written before the menu is refreshed, and the filter
    // is applied last because new rows start out visible.
    for (const option of select.options) option.text = textWithCount(option.value as ContractFilter, contracts)
    menu.refresh()
    apply()
  }
}
