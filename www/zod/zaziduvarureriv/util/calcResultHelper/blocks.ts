/** Titles, texts and tables of a preview. Each goes to the end of the container. */
import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import { attribute, createElement, markup, type Markup } from '../../../global/markup.ts'
import type { Maybe } from '../../model/records.ts'
import { createColumnsForFields, type CellValue, type Column } from './columns.ts'
import './tables.css'

export const childOf = (block: Maybe<ResultBlock>, name: string) => block?.[name] as Maybe<ResultBlock>

/** The block, unless it is missing or hidden. */
export const shown = (block: Maybe<ResultBlock>): ResultBlock | null => (block?._show === 'true' ? block : null)

const add = (element: Element, content: Markup): void => element.append(createElement(content))

export function addBlockTitle(element: Element, title: Maybe<string>, mainTitle?: Maybe<boolean>): void {
  const [name, level] = mainTitle ? ['zidAdSummaryMainTitle', 3] : ['zidAdSummarySubTitle', 4]
  add(element, markup`<div class="${name}" role="heading" aria-level="${level}">${title}</div>`)
}

export function addBlockText(element: Element, text: Maybe<string>): void {
  if (text) add(element, markup`<p class="zidAdSummaryText">${text}</p>`)
}

/** Of two titles only the first can be a main title. */
export function addBlockTitles(element: Element, block: Maybe<ResultBlock>, mainTitle?: Maybe<boolean>): void {
  const { lblBlockTitle, lblSubBlockTitle } = shown(block) ?? {}
  if (lblBlockTitle) addBlockTitle(element, lblBlockTitle, mainTitle)
  if (lblSubBlockTitle) addBlockTitle(element, lblSubBlockTitle, mainTitle && !lblBlockTitle)
}

/** Where there is no room for a table, each value stands behind its `data-label`. */
function drawCell({ data, title, className, render, defaultContent }: Column, row: ResultRow): Markup {
  const value = row[data] as CellValue
  const content = (render ? render(value, 'display', row) : value) ?? defaultContent
  return markup`<td class="${className}" data-field="${data}"${attribute('data-label', value ? title : null)}>${content}</td>`
}

interface BlockTableOptions {
  /** Whether the titles are those of a main block; without it there are none. */
  mainTitle?: Maybe<boolean>
  /** Gives the headings of the columns in place of the block. */
  lblBlock?: Maybe<ResultBlock>
}

export function addBlockTable(
  element: Element,
  name: string,
  block: Maybe<ResultBlock>,
  fields: readonly string[],
  { mainTitle, lblBlock }: BlockTableOptions = {},
): void {
  const rows = shown(block)?.listData
  if (!rows?.length) return
  if (typeof mainTitle === 'boolean') addBlockTitles(element, block, mainTitle)
  const columns = createColumnsForFields(lblBlock ?? block!, fields)
  const heads = columns.map(
    ({ title, data, className, width }) =>
      markup`<th class="${className}" data-field="${data}"${attribute('width', width)}>${title}</th>`,
  )
  const lines = rows.map((row) => markup`<tr>${columns.map((column) => drawCell(column, row))}</tr>`)
  add(
    element,
    markup`<table id="zidAdResultTable_${name}" class="dataTable stripe zidAdResultTable"><thead><tr>${heads}</tr></thead><tbody>${lines}</tbody></table>`,
  )
}

export function addTotalSumTable(element: Element, block: ResultBlock): void {
  const line = (name: string, isBold: boolean, className = ''): Markup => {
    const [label, value] = [block[`lblTotal${name}`], block[`total${name}`]].map((text) =>
      isBold ? markup`<b>${text as CellValue}</b>` : (text as CellValue),
    )
    return markup`<tr><td class="${className}">${label}</td><td class="dataTableRight ${className}">${value}</td></tr>`
  }
  add(
    element,
    markup`<table class="zidAdTotalSumTable">${line('Net', true)}${line('Vat', false)}${line('Gross', true, 'dataTableOverline')}</table>`,
  )
}
