/** Sums below a grid, each in a row of a label and a value. */
import type { Markup } from '../../../../global/markup.ts'
import type { CellRecord } from '../../../../global/templates.ts'
import { tableOf, type Row } from './plainTable.ts'
import './totalsTable.css'

export const totalRow = (
  label: string,
  labelClass: string,
  value: string | undefined,
  valueClass: string,
): CellRecord[] => [
  { html: label, class: labelClass },
  { html: value, class: valueClass },
]

export const totalsTable = (id: string, rows: Row[]): Markup => tableOf(rows, { id, class: 'summaryTable gridTotals' })
