/** The headings of the list of contracts: a click sorts by the column, a second one the other way round. */
import { action, defineActions } from '../global/actions.ts'
import { markup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { message } from '../global/zavInstance.ts'
import type { ContractListData, ContractRow } from './records.ts'

const { compare } = new Intl.Collator(undefined, { numeric: true })

/** What begins with the newest or the greatest is sorted down at first. */
const columns: Record<string, { order: (a: ContractRow, b: ContractRow) => number; isDown?: boolean }> = {
  contract: { order: (a, b) => compare(a.name, b.name) || (a.calculationNumber ?? 0) - (b.calculationNumber ?? 0) },
  vehicle: { order: (a, b) => compare(a.vehicle + a.plate, b.vehicle + b.plate) },
  kind: { order: (a, b) => compare(a.kind, b.kind) },
  modified: { order: (a, b) => compare(a.modified, b.modified), isDown: true },
  total: { order: (a, b) => a.total - b.total, isDown: true },
}

/** Puts the rows in the order that the headings show. */
export function arrange(): void {
  const heading = document.querySelector<HTMLElement>('#contracts th[aria-sort]')!
  const { order } = columns[heading.dataset.column!]!
  const sorted = pageData<ContractListData>().contracts.toSorted(order)
  if (heading.ariaSort === 'descending') sorted.reverse()
  const body = document.querySelector('#contracts tbody')!
  body.append(...sorted.map(({ id }) => body.querySelector(`[data-contract-id="${id}"]`)!))
}

defineActions({
  'contractList.sort'([name], { element }) {
    const heading = element.closest('th')!
    const { ariaSort } = heading
    const goesDown = ariaSort ? ariaSort === 'ascending' : columns[String(name)]!.isDown
    for (const other of heading.parentElement!.children) other.ariaSort = null
    heading.ariaSort = goesDown ? 'descending' : 'ascending'
    arrange()
  },
})

/** The server gives what was changed last on top. */
export const headings = (): Markup[] =>
  Object.keys(columns).map(
    (
      name,
    ) => markup`<th scope="col" data-column="${name}"${name === 'modified' && markup` aria-sort="descending"`}${name === 'total' && markup` class="amount"`}>
      <button type="button"${action('contractList.sort', name)}>${message(`mervalo.lbl.contracts.${name}`)}</button></th>`,
  )
