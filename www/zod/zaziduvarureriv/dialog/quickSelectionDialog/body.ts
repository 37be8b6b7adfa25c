/*
 * Builds the markup of the dialog and redraws its rows. `initialize` writes the frame once, with
 * an empty holder for the rows, and `updateTable` fills that holder from `dialog.entries` and the
 * selected code. A change of code redraws the rows alone, so the code list and the select-all
 * buttons stay in place. State is kept on the shared `dialog` object, and the frame must exist
 * before the rows can be drawn.
 */
import { action } from '../../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { ignoreChoice } from '../../util/dialogHelper/questions.ts'
import { thumbnailOf } from '../../util/thumbnail.ts'
import { currentInput } from './inputs.ts'
import { countEntriesWithRc, hasChoiceOfCodes, isReplaceOnly, offeredCodes, rowsOf } from './offer.ts'
import { updateSide } from './sideCells.ts'
import { hasBox, sideName, sidesOfRow } from './states.ts'
import { createTable } from './table.ts'
import { dialog, find, isImageMode, sideGroups, type QuickSelectionDialog } from './types.ts'

export const codeListId = 'zidAdQuickSelRc'

const labelledRow = (label: string, content: Markup): Markup =>
  markup`<div class="zidAdExtSelInputRow"><span class="zidAdExtSelLabel">${message(label)}</span>${content}</div>`

function createCodeList(): Markup | false {
  const codes = offeredCodes(dialog.entries)
  // A list with a single code would leave nothing to choose, so it takes at least two.
  if (isImageMode() || dialog.type === 'hail' || !hasChoiceOfCodes() || codes.length < 2) return false
  const { createRepairCodeSelection } = use('zod.util.inputHelper')
  return createRepairCodeSelection(codeListId, 'vehicleRepair.lbl.repairCode', { value: dialog.selectedRc, rcs: codes })
}

function createSelectAll(): Markup | false {
  const { multiSel, suppressCheckboxes, entries, selectedRc } = dialog
  if (!multiSel || configurationData.readOnly || suppressCheckboxes) return false
  // With one matching part, a button would do no more than that part's own box. A count of 1 gives
  // no buttons, a count of 2 gives one for each side group.
  if (countEntriesWithRc(entries, selectedRc) < 2) return false
  const buttons = sideGroups.map(
    (side) =>
      markup`<label><button type="button" id="zidAdQuickSelAll${side}" class="zidAdExtSelCheckbox"${action(
        'quickSelection.selectAll',
        side,
      )}></button>${sideName(side)}</label>`,
  )
  return labelledRow('zozavarudu.lbl.selectAll', markup`<div class="zidAdQuickSelAll">${buttons}</div>`)
}

/** How to reach the details, and to choose several parts though a tick closes the dialog. Fingers hold no key. */
function createTip(): Markup | false {
  if (!dialog.autoClose || browserData.mobileMode || configurationData.readOnly) return false
  // A tip that does not apply becomes false and is filtered out. For hail with more than
  // replacement on offer, the list is ['quickSelDetails', false], and a touch device shows just
  // `zozavarudu.lbl.quickSelDetails.touch`.
  const tips = [!isReplaceOnly() && 'quickSelDetails', dialog.type !== 'hail' && 'multipleSelection']
  const texts = tips.filter(Boolean).map((tip) => message(`zozavarudu.lbl.${tip}${browserData.touch ? '.touch' : ''}`))
  return markup`<p id="zidAdQuickSelTip" class="zidAdQuickSelTip">${texts.join(' ')}</p>`
}

const createContents = (): Markup =>
  markup`${dialog.type === 'img' && labelledRow('imageeditor.lbl.image', thumbnailOf(dialog.imgId))}
    ${createCodeList()}${createSelectAll()}
    <div id="zidAdQuickSelRows"></div>
    ${createTip()}`

/** One after the other, since each may ask a question. */
async function preselect(): Promise<void> {
  // `splice(0)` empties the shared list before the first wait, so a second `initialize` does not
  // select the same sides again. The dialog may be closed or opened anew while a question is
  // pending; the element then differs from the remembered one, and the remaining sides are
  // dropped.
  const content = dialog.$dialog
  for (const side of dialog.preselected.splice(0)) if (dialog.$dialog === content) await dialog.selectAll(side, true)
}

/**
 * Brings the list in line with `dialog.selectedRc`, which also undoes a choice that `changeRc` has
 * refused. Without a list it does nothing.
 */
function showCode(): void {
  const list = find<HTMLSelectElement>(`#${codeListId}`)
  if (list) list.value = dialog.selectedRc
}

export const body = {
  initialize() {
    if (!dialog.$dialog) return
    setMarkup(dialog.$dialog, createContents())
    ignoreChoice(find(`#${codeListId}`))
    dialog.updateTable()
    // Takes the first match in document order, so an enabled select-all button comes before the
    // boxes of the rows. It has to follow `updateTable`, which creates those rows.
    find(':is(.zidAdExtSelCheckbox, .zidAdQuickSelHail):enabled:not([hidden] *)')?.focus()
    // Nobody asked for the tooltip of that box, which would cover the next row.
    loaded('zod.view.mainLayout')?.hideTooltip()
    preselect().catch(reportFailure)
  },

  initializeWait() {
    if (dialog.$dialog) setMarkup(dialog.$dialog, use('zod.util.dialogHelper').createWaitHtml())
  },

  updateTable() {
    const holder = find('#zidAdQuickSelRows')
    if (!holder) return
    // The order counts: `sidesOfRow` gets a bare index into `shownEntries`, so the rows are set
    // first, then the boxes derived from them. The cells are updated after `setMarkup`, which
    // replaces the old ones.
    dialog.shownEntries = rowsOf(dialog.entries, dialog.selectedRc, dialog.multiSel)
    dialog.boxes = dialog.shownEntries.flatMap((_, row) => sidesOfRow(row)).filter(hasBox)
    showCode()
    setMarkup(holder, createTable())
    for (const box of dialog.boxes) updateSide(box)
    for (const side of sideGroups) dialog.updateSelectAllState(side)
  },

  changeRc(newRc) {
    // On an input error the old code stays selected, and the list, which already displays the new
    // one, is set back.
    if (dialog.showErrors()) return showCode()
    dialog.selectedRc = newRc
    if (currentInput()) dialog.stopAutoClose()
    dialog.updateTable()
  },

  // The tip goes too, since it is only created while `autoClose` is set.
  stopAutoClose() {
    dialog.autoClose = false
    find('#zidAdQuickSelTip')?.remove()
  },
} satisfies Partial<QuickSelectionDialog>
