/** The kinds of rows in the summary's five columns. A row without its value is left out. */
import { attribute, markup, type Markup, type MarkupValue } from '../../../../../global/markup.ts'
import type { Shown } from './records.ts'

type RowLook = 'summaryPosition' | 'summaryTotal' | 'summaryTotalWithLine' | 'summarySubTotalWithLine'

export const labelCell = (label: MarkupValue, span = 1, classes: string = 'summaryPosition'): Markup =>
  markup`<td class="${classes}"${attribute('colspan', span > 1 && span)}>${label}</td>`

export const valueCell = (value: Shown, look: RowLook = 'summaryPosition', id?: string): Markup =>
  markup`<td class="${look} summaryValue"${attribute('id', id)}>${value || ' '}</td>`

export const tableRow = (...cells: MarkupValue[]): Markup => markup`<tr>${cells}</tr>`

export const textBlock = (classes: string, text: MarkupValue): Markup => markup`<div class="${classes}">${text}</div>`

export const addSpace = (): Markup => tableRow(labelCell('', 5, 'summarySpacer'))

export const addSumHeader = (heading: MarkupValue): MarkupValue =>
  heading && [tableRow(labelCell(heading, 5, 'summaryHeader')), addSpace()]

interface RowOptions {
  look?: RowLook
  /** Of the value's cell. */
  id?: string
  /** A further class of the label. */
  level?: string
}

export const toPosRow = (label: MarkupValue, value: Shown, { look, id, level }: RowOptions = {}): MarkupValue =>
  Boolean(value) &&
  tableRow(
    labelCell(label, 4, [look ?? 'summaryPosition', level].filter(Boolean).join(' ')),
    valueCell(value, look, id),
  )

/** Needs its label too, and takes the heading of its block with it when it is left out. */
export const toPosTbl = (
  label: MarkupValue,
  value: Shown,
  { heading, ...options }: RowOptions & { heading?: string } = {},
): MarkupValue => Boolean(label && value) && [addSumHeader(heading), toPosRow(label, value, options)]

export const toPosTblTotal = (heading: string, label: string, value: Shown): MarkupValue =>
  toPosTbl(label, value, { heading, look: 'summaryTotal' })

export const toTotalWithLine = (label: MarkupValue, value: Shown, id?: string): MarkupValue =>
  toPosRow(label, value, { look: 'summaryTotalWithLine', id })

export const addPosValueArray = (headings: Shown[]): Markup =>
  markup`<tr class="summaryColumns"><td></td>${headings.map((heading) => valueCell(heading))}</tr>`

export const toSubTotalWithLine = (value: Shown): Markup => valueCell(value, 'summarySubTotalWithLine')

/** Three sub-totals stand between label and total. */
export const lineTotalRow = (label: MarkupValue, subTotals: Shown[], total: Shown, id: string): Markup =>
  tableRow(
    labelCell(label, 1, 'summaryTotalWithLine'),
    subTotals.map(toSubTotalWithLine),
    valueCell(total, 'summaryTotalWithLine', id),
  )
