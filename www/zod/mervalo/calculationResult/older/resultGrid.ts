/**
 * The one builder of the chapters' tables. They neither sort nor search, so they do without the grid library, which would be a third
 * of the page's script.
 */
import '../../../global/grid.css'
import { attribute, createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { ResultColumn } from './columns.ts'
import type { CellValue } from './formatters.ts'
import type { PositionRow } from './records.ts'

interface ResultGrid<Row> {
  /** Those that are visible. */
  columns: readonly ResultColumn[]
  rows: readonly Row[]
  /** The record of the row that holds the element. */
  rowAt(element: Element): Row | undefined
  setRow(index: number, row: Row): void
}

/** The ids of the grids in the present drawing. */
export const drawnGrids = {
  tablesToResize: [] as string[],
  gridsToResize: [] as string[],
  /** Those whose ticked boxes a recalculation sends. */
  tableToCheck: [] as string[],
}

export const forgetGrids = (): void => Object.values(drawnGrids).forEach((ids) => ids.splice(0))

function register(id: string, columns: readonly ResultColumn[]): void {
  const has = (member: string): boolean => columns.some(({ data }) => data === member)
  if (drawnGrids.gridsToResize.includes(id)) return
  drawnGrids.gridsToResize.push(id)
  if (has('cakpBenn')) drawnGrids.tablesToResize.push(id)
  if (has('deselect')) drawnGrids.tableToCheck.push(id)
}

/** It is the same after a redraw. */
export const rowElementId = (tableId: string, { id }: PositionRow, index: number): string => `${tableId}_${id ?? index}`

const classOf = ({ align = 'left', className, width }: ResultColumn): Markup =>
  attribute('class', [`dt-${align}`, className, !width && 'fillsRow'].filter(Boolean).join(' '))

function cell(column: ResultColumn, row: object, index: number): Markup {
  const { data, title, width, render, formatoptions } = column
  const value = data === null ? null : (row as Record<string, CellValue>)[data]
  const content = render ? render(value, 'display', row as never, { row: index, formatoptions }) : value
  return markup`<td${classOf(column)}${attribute('data-title', (width && title) || undefined)}>${content}</td>`
}

function markOf({ isOptional, isOptionalSel }: PositionRow): string | undefined {
  if (isOptionalSel) return 'optionalPostionSel'
  return isOptional ? 'optionalPostion' : undefined
}

const touchWidth = 44

/** Pixels. Beside more than these, a name has no room on an upright tablet. */
const manyColumns = 540

/** Beside more than these, it has none on a tablet that lies on its side either, unless they are narrow. */
const mostColumns = 840

const ruler = document.createElement('canvas').getContext('2d')!

/** Pixels of the longest word of a heading in letters of this size. */
function wordWidth({ title }: ResultColumn, size: number): number {
  ruler.font = `700 ${size}px ${getComputedStyle(document.body).fontFamily}`
  const words = String(title ?? '').split(/[\s\u00ad]/)
  return Math.ceil(Math.max(...words.map((word) => ruler.measureText(word).width)))
}

/** With the least spacing. */
const leastWidth = (column: ResultColumn): number => Math.max(touchWidth, wordWidth(column, 12) + 9)

/** A long name can take a little of all columns but those that only hold a button. */
function trackOf(column: ResultColumn, isNarrow: boolean): string {
  const { width } = column
  if (!width) return 'minmax(208px, 1fr)'
  if (width <= touchWidth) return `${width}px`
  const least = isNarrow ? leastWidth(column) : Math.max(0.9 * width, wordWidth(column, 14) + 17)
  return `minmax(${least}px, ${Math.max(width, least)}px)`
}

const shareOf = (column: ResultColumn): string => `minmax(${leastWidth(column)}px, ${column.width}fr)`

function layOut({ style, classList }: HTMLElement, columns: readonly ResultColumn[]): void {
  const fixed = columns.filter(({ width }) => width)
  const sum = fixed.reduce((all, { width = 0 }) => all + width, 0)
  const isNarrow = sum > mostColumns
  style.setProperty('--columns', columns.map((column) => trackOf(column, isNarrow)).join(' '))
  style.setProperty('--shares', fixed.map(shareOf).join(' '))
  classList.toggle('manyColumns', sum > manyColumns)
  classList.toggle('mostColumns', isNarrow)
}

const grids = new WeakMap<Element, unknown>()

export function resultGridOf<Row = PositionRow>(tableId: string): ResultGrid<Row> | undefined {
  const table = document.getElementById(tableId)
  return table?.hasChildNodes() ? (grids.get(table) as ResultGrid<Row> | undefined) : undefined
}

/** Fills the table of this id. A cell is text unless its formatter gives markup. */
export function resultGrid<Row extends object>(
  tableId: string,
  all: readonly ResultColumn[],
  given: readonly Row[],
): void {
  const table = document.getElementById(tableId)!
  const [columns, rows] = [all.filter(({ visible }) => visible !== false), [...given]]
  const line = (row: Row, index: number): Markup =>
    markup`<tr id="${rowElementId(tableId, row, index)}" data-rowid="${index}"${attribute('class', markOf(row))}>${columns.map(
      (column) => cell(column, row, index),
    )}</tr>`
  const head = columns.map((column) => markup`<th scope="col"${classOf(column)}>${column.title}</th>`)
  const empty = markup`<tr><td class="dt-empty" colspan="${columns.length}">${message('common.lbl.emptyrecords')}</td></tr>`
  table.classList.add('dataTable', 'resultGrid')
  layOut(table, columns)
  setMarkup(table, markup`<thead><tr>${head}</tr></thead><tbody>${rows.length > 0 ? rows.map(line) : empty}</tbody>`)
  if (table.closest('#chapters')) register(tableId, columns)
  grids.set(table, {
    columns,
    rows,
    rowAt: (element) => rows[Number(element.closest<HTMLElement>('.resultGrid > tbody > tr')?.dataset.rowid)],
    setRow(index, row) {
      rows[index] = row
      table.querySelector(`:scope > tbody > [data-rowid="${index}"]`)?.replaceWith(createElement(line(row, index)))
    },
  } satisfies ResultGrid<Row>)
}

/** The place of a grid in a chapter: a block with its table, below the title if there is one. A text is a message key. */
export const gridBlock = (blockId: string, tableId: string, title?: string | Markup): Markup =>
  markup`<div id="${blockId}" class="resultBlock">${
    title && markup`<h3 class="resultItemTitelLevel0">${typeof title === 'string' ? message(title) : title}</h3>`
  }<table id="${tableId}" class="display compact cell-border tableRows"></table></div>`
