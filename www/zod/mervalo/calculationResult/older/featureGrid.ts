/** The page's columns in a grid that sorts, searches, pages or selects. It brings the library, so import it when it is needed. */
import { createGrid } from '../../../global/widgets/grid.ts'
import type { Grid, GridColumn, GridOptions } from '../../../global/widgets/gridTypes.ts'
import type { ResultColumn } from './columns.ts'
import type { CellValue } from './formatters.ts'

function gridColumn<Row>({ width, align = 'left', className, render, ...rest }: ResultColumn): GridColumn<Row> {
  const { formatoptions } = rest
  return {
    ...rest,
    width: width === undefined ? undefined : `${width}px`,
    className: [`dt-${align}`, className].filter(Boolean).join(' '),
    render:
      render &&
      ((value: CellValue, kind: string, row: Row, meta: { row: number }) =>
        render(value, kind, row as never, { row: meta.row, formatoptions })),
  }
}

export const featureGrid = <Row>(
  table: HTMLTableElement,
  columns: readonly ResultColumn[],
  options: Omit<GridOptions<Row>, 'columns'>,
): Grid<Row> => createGrid<Row>(table, { ...options, columns: columns.map(gridColumn<Row>) })
