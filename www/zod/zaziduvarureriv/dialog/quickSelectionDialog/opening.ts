/*
 * Opens and closes the quick selection and resets the state that its other modules share through
 * dialog. showQuickSelection ends an earlier selection, fills the state anew and then either opens
 * the frame or, for a single part in one edition, toggles that part without a frame. Once the
 * frame is open, dialog.open passes the part numbers on to the check for pending saves, together
 * with the two functions that go on from there. Cancelling, closing the frame and a finished save
 * all go through closeDialog.
 */
import { dialogOf } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { contextMenuHelper } from '../../util/contextMenuHelper.ts'
import { codeListId } from './body.ts'
import { addExtraButtons } from './extraButtons.ts'
import { storedDvnsOf } from './imageAssignment.ts'
import { firstCode, getAllDvns, hasPartsRequiringAdditionalInput } from './offer.ts'
import { takeEndCallback } from './saving.ts'
import { checkPosRcExists } from './states.ts'
import { closedState, dialog, isImageMode, sideGroups, type QuickSelectionDialog } from './types.ts'

/**
 * In Internet Explorer the setting counts only together with customForCH.
 */
const closesByItself = (): boolean =>
  configurationData.quickSelectionAutoClose && (!zavInstance.browser?.msie || layoutData.customForCH)

/**
 * One listener serves all inputs of the table. The code list reacts to change alone, although the
 * listener is registered for several event types.
 */
function onEdit({ type, target }: Event): void {
  const input = target as HTMLInputElement
  if (input.id !== codeListId) dialog.handleInput(input)
  else if (type === 'change') dialog.changeRc(input.value)
}

function openFrame(): void {
  const content = createElement(markup`<div class="zidAdQuickSel"></div>`)
  // Set before the frame opens, because open, closeDialog and the saving code all go by it.
  dialog.$dialog = content
  for (const type of use('zod.util.inputHelper').anyInputModification.split(' ')) content.addEventListener(type, onEdit)
  loaded('zod.view.mainLayout')?.addTooltipEvents(content)
  use('zod.util.dialogHelper').openSized(
    {
      content,
      title: message(isImageMode() ? 'zozavarudu.lbl.assignImage' : 'vehicleRepair.lbl.fastPartSelectionTitle'),
      class: 'zidadMobileDialog',
      minHeight: 36,
      buttons: [
        { id: 'btnQuickSelCancel', class: 'btn_cancel btn32px', click: () => dialog.closeDialog(false) },
        { id: 'btnQuickSelOK', class: 'btn_ok btn32px', click: () => dialog.saveAndClose() },
      ],
      open() {
        addExtraButtons(content)
        dialog.open()
      },
      // A running save keeps the frame open; saveAndClose closes it afterwards.
      mayClose: () => !dialog.isSaving,
      close: () => dialog.closeDialog(false),
    },
    [500, 'auto', 500, 'auto'],
  )
}

/** Other work may have taken the place of a replacement that was ticked here. */
const hasNewTyre = (): boolean =>
  configurationData.showTiresInQuickSelection &&
  [...(dialog.newDvns.E ?? [])].some((dvn) => dialog.isTiresDvn(dvn) && checkPosRcExists(dvn, 'E'))

export const opening = {
  showQuickSelection(group, entries, type, { endCallback, rc, left, right, single } = {}) {
    // A selection that is still open is cancelled first, so its caller hears of the end before the
    // state is replaced.
    dialog.closeDialog(false)
    const multiSel = type !== 'part' && type !== 'hail'
    // Starting from closedState lets nothing of the last selection carry over. The preselected
    // sides are picked by index, so left, right and single must stand in the order of sideGroups,
    // and they count only with multiSel.
    Object.assign(dialog, closedState(), {
      type,
      group,
      entries,
      endCallback: endCallback ?? null,
      multiSel,
      autoClose: !multiSel && closesByItself(),
      suppressCheckboxes: hasPartsRequiringAdditionalInput(entries),
      preselected: sideGroups.filter((_, index) => multiSel && [left, right, single][index]),
    } satisfies Partial<QuickSelectionDialog>)
    // In image mode rc carries the id of the image and not a repair code. The test needs the type
    // that was assigned just above.
    if (isImageMode()) Object.assign(dialog, { selectedRc: 'img', imgId: rc, imageDvns: storedDvnsOf(rc!) })
    else dialog.selectedRc = firstCode(entries, String(rc ?? 'E'))
    if (!dialog.isAutoToggleSingleEntry()) return openFrame()
    dialog.toggleSingleEntry(getAllDvns(entries)[0]!)
    // A selection in the drawing lasts until it is told that all is done.
    takeEndCallback()?.()
  },

  // Exactly one part number is required, which is why the caller may take the first without a
  // check. An entry with both dvn and dvn2 opens the frame.
  isAutoToggleSingleEntry: () =>
    configurationData.isRevudade() &&
    !isImageMode() &&
    dialog.entries.length === 1 &&
    getAllDvns(dialog.entries).length === 1,

  open() {
    const { checkPendingSave } = use('zod.controller.calculationController')
    checkPendingSave(getAllDvns(dialog.entries), dialog.initialize, dialog.initializeWait)
  },

  closeDialog(afterSave) {
    // Taken out beforehand, because the reset below replaces them. Without content there is
    // nothing to close, so a repeated call does nothing.
    const { $dialog: content, endCallback, type } = dialog
    if (!content) return
    use('zod.controller.calculationController').cancelWaitForPendingSave()
    // Has to be worked out before the reset, as it reads newDvns from the dialog.
    const isTyreDue = afterSave && hasNewTyre()
    // The state is reset before the frame closes, so that the close handler of the frame, which
    // calls this method again, finds nothing left to do.
    Object.assign(dialog, closedState())
    contextMenuHelper.removeMenu()
    dialogOf(content)?.close()
    if (isTyreDue) zavInstance.showTireDialog?.()
    // After a save the callback is left to the saving code. Cancelling an imgMgmt selection tells
    // the caller nothing.
    if (!afterSave && type !== 'imgMgmt') endCallback?.()
  },
} satisfies Partial<QuickSelectionDialog>
