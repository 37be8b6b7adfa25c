/** Before a case that was requested before is calculated, the user sees what has changed and confirms. */
import { action, defineActions } from '../../../../global/actions.ts'
import { markup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import type { CellRecord } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter, inCell, toColValue, toHdr } from '../cells.ts'
import { resultData, resultPage } from '../page.ts'
import { differenceIn } from './doubleRequest/comparison.ts'

/**
 * Adds to the class that `toColValue` has set instead of replacing it, and leaves the original
 * cell unchanged.
 */
function toDoubleRequestColValue(value: MarkupValue, className: string): CellRecord {
  const cell = toColValue(value)
  return { ...cell, class: `${String(cell.class)} ${className}` }
}

/**
 * The message key may be missing, in which case the cell is drawn without text.
 */
const state = (key: string | undefined, isMarked: boolean | undefined): CellRecord =>
  toDoubleRequestColValue(
    markup`<span class="${isMarked && 'dR_changed'}">${key && message(key)}</span>`,
    'doubleRequestColStateWidth',
  )

/**
 * Five cells: the label, the earlier value, the later one, whether it changed, and whether a
 * double request is still possible. The last two are marked independently, since a changed list of
 * positions need not rule the request out.
 */
function rowOf(entity: string): CellRecord[] {
  const data = resultData()
  const { values, isChanged, rulesOut } = differenceIn(entity, data)
  return [
    toHdr(message(`vehicleRepair.lbl.${entity}`)),
    ...values.map((value) => toDoubleRequestColValue(value, 'doubleRequestColWidth')),
    state(isChanged ? data.doubleRequestChanged : data.doubleRequestNotChanged, isChanged),
    state(rulesOut ? data.doubleRequestNo : data.doubleRequestYes, rulesOut),
  ]
}

/**
 * The id is also the name of the action: 'dRok' calls `olderResult.dRok`. A new button therefore
 * needs an entry of that name in `defineActions`.
 */
const button = (id: string, look: string, labelKey: string): Markup =>
  markup`<button type="button" id="${id}" class="btnFooter32 ${look} dR_Info_button webButton"${action(`olderResult.${id}`)}>${message(labelKey)}</button>`

/**
 * Without entities the table has no rows, but the warning and both buttons are still drawn.
 */
export function renderDoubleRequestChapter(): void {
  const rows = (resultData().doubleRequestEntities ?? []).map(rowOf)
  fillChapter(
    'pnlDoubleRequest',
    markup`${inCell('doubleRequestChTableLeft', cellTable(rows))}
    <div id="dRInfo" class="dR_Info_Panel">
      <p class="dR_Info_button">${message('vehicleRepair.message.doubleRequest.warningInfo')}</p>
      ${button('dRok', 'btn_ok webButtonMain', 'common.btn.ok')}${button('dRCancel', 'btn_cancel', 'common.btn.abort')}
    </div>`,
  )
}

export const doubleRequest = {
  /** What the recalculation button does. */
  _checkDoubleRequest(): void {
    const { showDoubleRequestConfirmationDialog, doublerequestReason } = resultData()
    // When no confirmation is wanted the recalculation is forced at once, with the same arguments
    // as the OK button uses.
    if (!showDoubleRequestConfirmationDialog) return void resultPage().recalculateForce(null, true)
    // `Object.values` accepts a list as well as an object with named reasons. Empty entries are
    // dropped, so 'A', null and 'B' give two lines.
    const reasons = Object.values(doublerequestReason ?? [])
      .filter(Boolean)
      .map((reason) => markup`- ${reason}<br>`)
    resultPage().recalculate(
      '',
      markup`<p>Kein Doppelabruf wegen: <br>${reasons}<br>Aktenzeichen Kalkulieren? <br></p>`,
    )
  },
}

// The OK button is disabled until the recalculation has finished, so that a second click cannot
// start another one meanwhile.
defineActions({
  async 'olderResult.dRok'(_, { element }) {
    element.toggleAttribute('disabled', true)
    await resultPage().recalculateForce(null, true)
    element.toggleAttribute('disabled', false)
  },
  'olderResult.dRCancel': (_, { element }) => resultPage().doClose(null, element),
})
