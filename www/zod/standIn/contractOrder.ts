/** The headings of the list of contracts: a click sorts by the column, a second one the other way round. */
import { action, defineActions } from '../global/actions.ts'
import { markup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { message } from '../global/zavInstance.ts'
import type { ContractListData, ContractRow } from './records.ts'

const { compare } = new Intl.Collator(undefined, { numeric: true })

/** What begins with the newest or the greatest is sorted down at first. */
const columns: Record<string, { order: (a: ContractRow, b: ContractRow) => number; isDown?: boolean }> = {
  contract: { order: (a, b) => compare(a.name, b.name) },
  vehicle: { order: (a, b) => compare(a.vehicle + a.plate, b.vehicle + b.plate) },
  kind: { order: (a, b) => compare(a.kind, b.kind) },
  modified: { order: (a, b) => compare(a.modified, b.modified), isDown: true },
  total: { order: (a, b) => a.total - b.total, isDown: true },
}

defineActions({
  'contractList.sort'([name], { element }) {
    const { order, isDown = false } = columns[String(name)]!
    const heading = element.closest('th')!
    const { ariaSort } = heading
    const goesDown = ariaSort ? ariaSort === 'ascending' : isDown
    for (const other of heading.parentElement!.children) other.ariaSort = null
    heading.ariaSort = goesDown ? 'descending' : 'ascending'
    const sorted = pageData<ContractListData>().contracts.toSorted((a, b) => (goesDown ? order(b, a) : order(a, b)))
    const body = document.querySelector('#contracts tbody')!
    body.append(...sorted.map(({ id }) => body.querySelector(`[data-contract-id="${id}"]`)!))
  },
})

/** The server gives what was changed last on top. */
export const headings = (): Markup[] =>
  Object.keys(columns).map(
    (
      name,
    ) => markup`<th scope="col"${name === 'modified' && markup` aria-sort="descending"`}${name === 'total' && markup` class="amount"`}>
      <button type="button"${action('contractList.sort', name)}>${message(`mervalo.lbl.contracts.${name}`)}</button></th>`,
  )
