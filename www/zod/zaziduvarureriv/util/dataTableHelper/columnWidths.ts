import type { Maybe } from '../../model/records.ts'

/** Widths in pixels, without the inner spacing on both sides. */
export interface ColumnSize {
  index: number
  width: number
  spacing: number
}

export interface WidthLimits {
  /** The column that takes the free width. */
  dynCol: number
  dynMinWidth: number
  dynMaxWidth: number
  /** Columns that never grow. */
  fixedColumns?: Maybe<readonly number[]>
  /** How much every other column may grow. */
  maxAdd?: Maybe<number>
}

interface TableWidths {
  /** Column index to width; the dynamic column has none. */
  columns: Map<number, number>
  minWidth: number
  /** Of everything around the table. */
  maxWidth: number | null
}

const borders = 2
const footprint = ({ width, spacing }: ColumnSize): number => width + spacing + borders

/**
 * Shares the width of a table out. What the dynamic column has above its maximum goes to the columns that may grow, the same
 * for each. Null when the dynamic column isn't there.
 */
export function shareWidth(
  tableWidth: number,
  sizes: readonly ColumnSize[],
  { dynCol, dynMinWidth, dynMaxWidth, fixedColumns, maxAdd = null }: WidthLimits,
): TableWidths | null {
  const dynamic = sizes.find(({ index }) => index === dynCol)
  if (!dynamic) return null
  const others = sizes.filter((column) => column !== dynamic)
  const resizable = others.filter(({ index }) => !fixedColumns?.includes(index))
  const taken = others.reduce((sum, column) => sum + footprint(column), 0)
  const aroundDynamic = dynamic.spacing + borders
  const minWidth = taken + dynMinWidth + aroundDynamic
  const maxWidth = minWidth - dynMinWidth + dynMaxWidth + aroundDynamic
  if (resizable.length === 0) return { columns: new Map(), minWidth, maxWidth }

  const free = tableWidth - taken - aroundDynamic
  const surplus = Math.ceil((free - dynMaxWidth) / resizable.length)
  let added = Math.max(0, Math.min(surplus, maxAdd ?? Infinity))
  if (free - added * resizable.length < dynMinWidth && added > 0) added--
  return {
    columns: new Map(others.map((column) => [column.index, column.width + (resizable.includes(column) ? added : 0)])),
    minWidth,
    maxWidth: maxAdd === null ? null : maxWidth + resizable.length * maxAdd,
  }
}
