/*
 * Draws a table from nested records: chapterTable turns `trs` into rows, a row turns its `tds`
 * into cells, and a cell holds what its `tags` draw, followed by its `html`. At each level the
 * members that are not excluded go through attrs and become attributes of that element.
 */
import { markup, type Markup, type MarkupValue } from '../markup.ts'
import { attrs, listOf } from './attributes.ts'
import { defineTemplates } from './registry.ts'
import { children, type TagRecord } from './tag.ts'

export interface CellRecord {
  tags?: TagRecord | TagRecord[]
  html?: MarkupValue
  [attribute: string]: unknown
}
interface RowRecord {
  tds?: CellRecord[]
  [attribute: string]: unknown
}
interface TableRecord {
  trs?: RowRecord[]
  [attribute: string]: unknown
}

const cell = (record: CellRecord): Markup =>
  markup`<td${attrs(record, { except: 'tags,tmpl,html' })}>${children(record.tags)}${record.html}</td>`

const row = (record: RowRecord): Markup =>
  markup`<tr${attrs(record, { except: 'tmpl,tds' })}>${listOf(record.tds).map(cell)}</tr>`

export const chapterTable = (record: TableRecord): Markup =>
  markup`<table${attrs(record, { except: 'tmpl,trs,label,iconClass' })}><tbody>${listOf(record.trs).map(row)}</tbody></table>`

defineTemplates({ chapterTable })
