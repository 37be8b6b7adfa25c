/** The body of the older page's dialog of fill quantities: a table for each component of the vehicle. */
import '../../css/information.css'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'

/**
 * The order of the keys is the order of the rows, because _createJson walks through them.
 */
const labels = {
  fillQuantity: 'mervalo.lbl.fillQuantitiesDlgCapacity',
  use: 'mervalo.lbl.fillQuantitiesDlgUseCase',
  interval: 'mervalo.lbl.fillQuantitiesDlgInterval',
  products: 'mervalo.lbl.fillQuantitiesDlgProducts',
}
type Field = keyof typeof labels

export type FillQuantityEntry = Partial<Record<Field | 'equipmentInfo', string | null>>

interface TableRecord {
  id: string
  class: string
  ths: { name: string }[]
  trs: { tds: [label: { value: string }, content: { value: string }] }[]
}

/**
 * A field that is null, absent or empty gets no row. An entry with only a use and an interval
 * gives two rows, the use first. The second, blank heading is never shown as text; it only makes
 * the length of `ths` match the two cells of a row.
 */
const _createJson = (key: string, entry: FillQuantityEntry): TableRecord => ({
  id: `table_fillQuantities_${key}`,
  class: 'compact hover row-border',
  ths: [{ name: entry.equipmentInfo ?? '' }, { name: ' ' }],
  trs: (Object.keys(labels) as Field[])
    .filter((field) => entry[field])
    .map((field) => ({ tds: [{ value: message(labels[field]) }, { value: entry[field]! }] })),
})

/**
 * The first heading spans all columns, here two, so the other names serve only for the count.
 */
const fiTable = ({ id, class: classes, ths, trs }: TableRecord): Markup =>
  markup`<table id="${id}" class="fiTable ${classes}">
    <thead><tr><th colspan="${ths.length}">${ths[0]!.name}</th></tr></thead>
    <tbody>${trs.map(({ tds }) => markup`<tr>${tds.map(({ value }) => markup`<td>${value}</td>`)}</tr>`)}</tbody>
  </table>`

export const fillQuantityTables = {
  _createJson,
  // Object.entries puts integer keys first, in ascending order: the keys "10" and "2" give the
  // table of 2 before that of 10.
  createFillQuantityElements: (reply: Record<string, FillQuantityEntry>): Markup =>
    markup`${Object.entries(reply).map(([key, entry]) => fiTable(_createJson(key, entry)))}`,
}
