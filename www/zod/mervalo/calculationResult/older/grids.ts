/** What the page object offers for its grids. */
import { widths, type ResultColumn } from './columns.ts'
import { drawnGrids, resultGrid, resultGridOf } from './resultGrid.ts'

export const grids = {
  ...widths,
  ...drawnGrids,

  /** Without rows it hides the table and its block. */
  reloadTable(
    tableSelector: string,
    blockSelector: string,
    rows: readonly object[] | null | undefined,
    options?: { columns: readonly ResultColumn[] },
  ): void {
    const table = document.querySelector(tableSelector)
    if (!table) return
    for (const element of [table, document.querySelector(blockSelector)])
      element?.toggleAttribute('hidden', !rows?.length)
    if (rows?.length) resultGrid(table.id, options?.columns ?? [], rows)
    else table.replaceChildren()
  },

  /**
   * The name takes what the other columns leave. Their widths are known without measuring, so this holds for every size of the
   * window, and in a closed chapter too.
   */
  adjustCakpBennFieldWidth({ tablesToResize }: Pick<typeof drawnGrids, 'tablesToResize'>, minimum: number): void {
    for (const id of tablesToResize) {
      const least = resultGridOf(id)?.columns.reduce((sum, { width = minimum }) => sum + width, 0) ?? 0
      document.getElementById(id)?.style.setProperty('--least-width', `${least}px`)
    }
  },

  resizeGrids(): void {
    const body = [...document.querySelectorAll('.chapterBody')].find(({ clientWidth }) => clientWidth > 0)
    if (!body) return
    const { paddingLeft, paddingRight } = getComputedStyle(body)
    const width = body.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
    for (const id of drawnGrids.gridsToResize) document.getElementById(id)?.style.setProperty('width', `${width - 5}px`)
  },
}
