/** Tables of labels and values, and the body of a chapter that they stand in. */
import { markup, setMarkup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { attrs, chapterBody, chapterTable, type CellRecord } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { resultData } from './page.ts'

export function fillChapter(panel: string, content: Markup): void {
  const body = chapterBody(panel)
  if (body) setMarkup(body, content)
}

export const toHdr = (label: MarkupValue): CellRecord => ({ html: label, class: 'iceZavTblColHdr colLabelDef' })
export const toColValue = (value: MarkupValue): CellRecord => ({ html: value, class: 'iceZavTblCol1 colValue' })

/** A label by its message key, and its value. */
export const pair = (key: string, value: MarkupValue): CellRecord[] => [toHdr(message(key)), toColValue(value)]

const tableAttributes = { border: '0', class: 'iceZavTbl', cellpadding: '0', cellspacing: '0', width: '100%' }

export const cellTable = (rows: CellRecord[][], attributes?: object): Markup =>
  chapterTable({ ...tableAttributes, ...attributes, trs: rows.map((tds) => ({ tds })) })

/** A table whose one cell, of the given id, holds the content. */
export const inCell = (cellId: string, content: Markup, tableId?: string): Markup =>
  cellTable([[{ id: cellId, html: content }]], { id: tableId, role: 'presentation' })

/** A table of fields that takes half of the chapter's width, where that is enough. */
export const halfTable = (cellId: string, rows: CellRecord[][]): Markup =>
  cellTable([[{ id: cellId, html: cellTable(rows) }]], { class: 'halfTable', width: '50%', role: 'presentation' })

/** `key` is the message key of the label, `id` that of the input in the cell. */
export const fieldRow = (key: string, id: string, cell: CellRecord): CellRecord[] => [
  toHdr(markup`<label for="${id}">${message(key)}</label>`),
  cell,
]

const input = (id: string, value: string, more: object): Markup =>
  markup`<input type="text"${attrs({ id, value, ...more })}>`

const disabledInput = (id: string, value: string): Markup =>
  input(id, value, { class: 'colRightValue', disabled: true })

const inputCell = (html: Markup): CellRecord => ({ html, class: 'iceZavTblCol1' })

export const toBlanketCalculationValueInputDisabled = (id: string, value: string): CellRecord =>
  inputCell(disabledInput(id, value))

export const toDepreciationInputDisabled = toBlanketCalculationValueInputDisabled

/** Its changes go to `updateBlanketCalculationValues` of the page. */
export function toBlanketCalculationValueInput(id: string, value: string): CellRecord {
  if (resultData().isReadonly) return toBlanketCalculationValueInputDisabled(id, value)
  const keys = { inputmode: 'decimal', 'data-keyboard-layout': 'custom-float', maxlength: 15 }
  return inputCell(input(id, value, { class: 'colRightValue virtualKeyboard', 'data-blanket': true, ...keys }))
}

export function toDepreciationInputDisabledWithLegend(id: string, value: string, legend?: string): CellRecord {
  const text = legend && message(`vehicleRepair.lbl.depreciationCalculation.option.${legend}`)
  return inputCell(markup`${disabledInput(id, value)}<br><span class="colRightValue valueLegend">${text}</span>`)
}
