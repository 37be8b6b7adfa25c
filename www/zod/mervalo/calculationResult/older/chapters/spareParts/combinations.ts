/** A part that stands for several process numbers unfolds to list them. */
import { action, defineActions } from '../../../../../global/actions.ts'
import { createElement, markup } from '../../../../../global/markup.ts'
import { reportFailure } from '../../../../../global/reportFailure.ts'
import { message } from '../../../../../global/zavInstance.ts'
import { asNumber, columns, widths, type ResultColumn } from '../../columns.ts'
import { resultData } from '../../page.ts'
import { resultGridOf } from '../../resultGrid.ts'
import type { SparePartRow } from './records.ts'

/**
 * Belongs to no member of the row, hence the null. A part that is not a combination gets an empty
 * cell, so the columns still line up.
 */
export const foldColumn = (): ResultColumn => ({
  data: null,
  width: widths.WIDTH_COL_SELECT,
  align: 'center',
  render: (_value, _kind, { isCakpCombination }: SparePartRow) =>
    isCakpCombination
      ? markup`<button type="button" class="details-control" aria-expanded="false" title="${message(
          'vehicleRepair.tt.containedParts',
        )}"${action('olderResult.fold')}></button>`
      : '',
})

/**
 * Looks up the contained parts by the id of the combination. An unknown id gives an empty table
 * and not an error.
 */
async function fillWithContained(table: HTMLTableElement, { id = '' }: SparePartRow): Promise<void> {
  const rows = resultData().sparePart?.sparePartDataSubgrid?.[id] ?? []
  // The amounts of contained parts are numbers, those of the main list finished texts, so only
  // this total needs a format.
  const own = [
    columns.processNumber({ width: widths.WIDTH_COL_PROCESSNUMBER + 5 }),
    columns.name(),
    columns.total('cakpBetrGesK', asNumber()),
  ]
  // Loaded when a part is first unfolded, so a page on which nobody unfolds one does without it.
  const { featureGrid } = await import('../../featureGrid.ts')
  featureGrid(table, own, { rows, searching: true, paging: true, info: true, order: [[0, 'desc']] })
}

/**
 * The first click builds the row below, later ones only hide or show it, so its grid is made once.
 */
function fold(button: HTMLElement): void {
  const line = button.closest('tr')!
  const isShown = line.classList.toggle('shown')
  button.ariaExpanded = String(isShown)
  const next = line.nextElementSibling
  // The next row may belong to another part or be missing; only one with this class is the
  // unfolded content.
  if (next?.matches('.containedParts')) return void next.toggleAttribute('hidden', !isShown)
  const child = createElement(
    markup`<tr class="containedParts"><td colspan="${line.cells.length}"><table></table></td></tr>`,
  )
  // Put in before it is filled. A second click during loading thus finds the row and hides it, and
  // does not build another.
  line.after(child)
  const row = resultGridOf<SparePartRow>('tblSparePartMain')!.rowAt(line)!
  // On failure the new row and the open state are taken back, so the next click tries again from
  // the start.
  fillWithContained(child.querySelector('table')!, row).catch((error: unknown) => {
    child.remove()
    line.classList.remove('shown')
    button.ariaExpanded = 'false'
    reportFailure(error)
  })
}

defineActions({ 'olderResult.fold': (_, { element }) => fold(element) })
