/** How every dialog lists what a vehicle is filled with. */
import '../../css/information.css'
import { markup, type Markup, type MarkupValue } from '../../../global/markup.ts'

export interface FillingRow {
  label?: MarkupValue
  lines: MarkupValue[]
}

export interface Filling {
  title: string
  rows: FillingRow[]
}

const drawRow = ({ label, lines }: FillingRow): Markup =>
  markup`${label ? markup`<dt>${label}</dt>` : ''}${lines.map((line) => markup`<dd>${line}</dd>`)}`

export const fillingList = (fillings: readonly Filling[]): Markup =>
  markup`<dl class="zidAdFillings">${fillings.map(
    ({ title, rows }) => markup`<dt>${title}</dt><dd><dl>${rows.map(drawRow)}</dl></dd>`,
  )}</dl>`

/** Those of the words that are there, with blanks between them. */
export const words = (...parts: (string | null | undefined | false)[]): string => parts.filter(Boolean).join(' ')
