/** Tables whose rows depend on what the record holds. */
import type { Markup, MarkupValue } from '../../../../global/markup.ts'
import type { CellRecord } from '../../../../global/templates.ts'
import { cellTable } from '../cells.ts'

/** A row that depends on something may stand as that, when it is not set. */
export type Row = CellRecord[] | false | null | undefined | '' | 0

export const gridClasses = 'display compact cell-border tableRows'

export const tableOf = (rows: Row[], attributes: object): Markup =>
  cellTable(
    rows.filter((row) => Array.isArray(row)),
    attributes,
  )

export const cells = (...contents: MarkupValue[]): CellRecord[] => contents.map((html) => ({ html }))

export const titleCell = (html: MarkupValue): CellRecord => ({ html, class: 'protocolTitle' })
