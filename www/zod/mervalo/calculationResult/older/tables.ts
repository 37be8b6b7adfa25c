import { markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { fillChapter } from './cells.ts'
import type { ResultColumn } from './columns.ts'
import { gridBlock, resultGrid } from './resultGrid.ts'

export interface ChapterGrid {
  blockId: string
  tableId: string
  /** A message key, or the title itself. */
  title?: string | Markup
  /** Without them the grid is left out. An empty list shows that it is empty. */
  rows: readonly object[] | null | undefined | false
  columns: readonly ResultColumn[]
}

/** Fills a chapter that consists of grids, one below the other. */
export function drawGrids(panel: string, containerId: string, all: readonly ChapterGrid[], note?: MarkupValue): void {
  const present = all.flatMap(({ rows, ...grid }) => (rows ? { ...grid, rows } : []))
  const blocks = present.map(({ blockId, tableId, title }) => gridBlock(blockId, tableId, title))
  fillChapter(panel, markup`<div id="${containerId}" class="resultGrids">${blocks}${note}</div>`)
  for (const { tableId, columns, rows } of present) resultGrid(tableId, columns, rows)
}

/** For a column that depends on a flag. */
export const onlyIf = (condition: unknown, column: ResultColumn): ResultColumn[] => (condition ? [column] : [])
