/** The columns of the list of contracts. A click on a heading sorts by its column, a second one the other way round. */
import { action, defineActions } from '../global/actions.ts'
import { format } from '../global/format.ts'
import { attribute, markup, type Markup, type MarkupValue } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { message } from '../global/zavInstance.ts'
import { formatMoment } from './moments.ts'
import type { ContractListData, ContractRow } from './records.ts'

/**
 * One entry answers for a column's whole behaviour: headings() reads className, cells() draws with
 * cell, and arrange() sorts with order. A new entry in the record below is enough for a heading, a
 * cell in each row and a way to sort.
 */
interface Column {
  cell: (contract: ContractRow) => MarkupValue
  order: (a: ContractRow, b: ContractRow) => number
  /** What begins with the newest or the greatest is sorted down at first. */
  isDown?: boolean
  /** Of the heading and its cells. */
  className?: string
}

/**
 * Numeric collation reads digits as numbers, so "Offer 9" comes before "Offer 10", where a plain
 * string comparison would put it after.
 */
const { compare } = new Intl.Collator(undefined, { numeric: true })

export const text = (name: string): string => message(`mervalo.lbl.contracts.${name}`)

function amountOf({ total, currency, separators }: ContractRow): string {
  const { decimalSeparator, thousandsSeparator: groupingSeparator } = separators
  return `${zavInstance.formatNumber(total, null, { withGrouping: true, decimalSeparator, groupingSeparator })} ${currency}`
}

/** By the names of their headings. The first names the row. */
const columns: Record<string, Column> = {
  contract: {
    cell: ({ name, calculationNumber }) =>
      markup`${name}<small>${calculationNumber ? format(text('calculation'), calculationNumber) : text('withoutCase')}</small>`,
    // Names that compare as equal are ordered by calculation number. A contract without one counts
    // as 0 and so comes before one with number 5.
    order: (a, b) => compare(a.name, b.name) || (a.calculationNumber ?? 0) - (b.calculationNumber ?? 0),
  },
  vehicle: {
    cell: ({ vehicle, plate }) => markup`${vehicle}<small>${plate}</small>`,
    order: (a, b) => compare(a.vehicle + a.plate, b.vehicle + b.plate),
  },
  kind: {
    cell: ({ kind, readOnlyReason }) =>
      markup`${kind}${readOnlyReason && markup`<small class="locked">${readOnlyReason}</small>`}`,
    order: (a, b) => compare(a.kind, b.kind),
  },
  modified: {
    cell: ({ modified }) => formatMoment(modified),
    // Compares the raw text of the record, not what formatMoment shows, so the order doesn't
    // depend on how a moment is displayed.
    order: (a, b) => compare(a.modified, b.modified),
    isDown: true,
    className: 'moment',
  },
  total: {
    cell: (contract) =>
      markup`${amountOf(contract)}<small>${format(text(contract.positions === 1 ? 'onePosition' : 'positions'), contract.positions)}</small>`,
    order: (a, b) => a.total - b.total,
    isDown: true,
    className: 'amount',
  },
}

/** The server gives what was changed last on top. */
export const headings = (): Markup[] =>
  Object.entries(columns).map(
    ([name, { className }]) =>
      markup`<th scope="col" data-column="${name}"${attribute('aria-sort', name === 'modified' && 'descending')}${attribute('class', className)}>
      <button type="button"${action('contractList.sort', name)}>${text(name)}</button></th>`,
  )

/**
 * Follows the order in which the columns are declared, as headings() does, so cell and heading
 * stay in line. The first becomes the row's heading, and its id is what the buttons of the row
 * refer to with aria-describedby.
 */
export function cells(contract: ContractRow): Markup[] {
  const [first, ...others] = Object.values(columns)
  return [
    markup`<th scope="row" id="contract${contract.id}">${first!.cell(contract)}</th>`,
    ...others.map(({ cell, className }) => markup`<td${attribute('class', className)}>${cell(contract)}</td>`),
  ]
}

/** Puts the rows in the order that the headings show. */
export function arrange(): void {
  const heading = document.querySelector<HTMLElement>('#contracts th[aria-sort]')!
  const { order } = columns[heading.dataset.column!]!
  // toSorted gives a new array. The shared list keeps the server's order, against which refresh()
  // in contractListPage.ts compares the next answer.
  const sorted = pageData<ContractListData>().contracts.toSorted(order)
  if (heading.ariaSort === 'descending') sorted.reverse()
  const body = document.querySelector('#contracts tbody')!
  // Appending an element that is already in the table moves it. The rows are therefore not drawn
  // anew, and one that the filter has hidden stays hidden. Every contract must have its row by
  // now.
  body.append(...sorted.map(({ id }) => body.querySelector(`[data-contract-id="${id}"]`)!))
}

defineActions({
  'contractList.sort'([name], { element }) {
    const heading = element.closest('th')!
    const { ariaSort } = heading
    // A column that is sorted already turns round. Another starts with its own direction: "total"
    // goes down at the first click, up at the second, while "kind" starts upwards.
    const goesDown = ariaSort ? ariaSort === 'ascending' : columns[String(name)]!.isDown
    // Only one heading may carry aria-sort, since arrange() takes the first that it finds. The old
    // value has been read above, before it is cleared here.
    for (const other of heading.parentElement!.children) other.ariaSort = null
    heading.ariaSort = goesDown ? 'descending' : 'ascending'
    arrange()
  },
})
