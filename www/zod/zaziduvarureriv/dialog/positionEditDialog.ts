/*
 * Shows one position for editing or adding and hands the result to a callback. showDialog puts the
 * position and its part into the shared dialog object, builds the header and opens with OK
 * disabled; open then fetches the panel code, and showFields fills in the fields and enables OK.
 * OK goes through saveChanges, and only a success reaches the callback and closes the dialog. The
 * fields and the saving work on the same object, so just one position can be open at a time.
 */
import '../css/selection.css'
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { load, use } from '../../modules.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { withPanels } from './detailPanels.ts'
import { rememberPaintShopNumber, restorePaintShopNumber } from './paintShopNumber.ts'
import { missingNames, panelOf, showFields } from './positionEditDialog/fields.ts'
import { saving } from './positionEditDialog/saving.ts'
import { closedState, dialog, find, type PositionEditDialog } from './positionEditDialog/types.ts'

/**
 * A fixed description becomes plain text, or no row at all if it is empty. An editable one gets an
 * input and a hidden row for its warning.
 */
function createHeader({ processName, zodInfo }: RepairPosition): Markup | false {
  const { startInputRow, endInputRow, createTextInput } = use('zod.util.inputHelper')
  const label = 'vehicleRepair.lbl.description'
  if (!dialog.isDescriptionEditable())
    return (
      Boolean(processName) &&
      markup`${startInputRow('editDesc', label)}<span>${use('zod.util.formattingHelper').formatPartName(processName, zodInfo)}</span>${endInputRow()}`
    )
  return markup`${createTextInput('editDesc', label, { value: processName, disabled: configurationData.readOnly })}<div id="zidAdEditDescWarningRow"
    class="zidAdExtSelInputRowNoLabel" hidden><span id="zidAdEditDescWarning" class="zidAdInputWarning" role="status"></span></div>`
}

/** Work from a list has a few fields only. */
const heightOf = ({ type }: RepairPosition): number =>
  panelOf(type).some((panel) => panel === 'commonPosDetails' || panel === 'hailPosDetails') ? 680 : 480

function addCommentButton(content: HTMLElement): void {
  const { part, position } = dialog
  const { processNumber, processNameTextNumber, processName } = position!
  // The comment belongs to the side that was damaged, as in the extended selection.
  const dvn = processNumber || part?.dvnLeft
  // A line without a part number has no comment to open.
  if (browserData.mobileMode || !dvn) return
  // Texts of the part go before those of the position, which may carry a name of its own.
  const [textNumber, text] = part ? [part.descId, part.desc] : [processNameTextNumber, processName]
  use('zod.util.dialogHelper').addButton(
    content,
    'btnOpenCommentToDVN',
    'btnEditComment',
    'vehicleRepair.lbl.search.dvnComment',
    () => {
      load('vehicleRepair.commentWidget')
        .then((widget) => widget.showProcessComment(dvn, textNumber, text))
        .catch(reportFailure)
    },
  )
}

/**
 * Extends the object from types.ts instead of making a new one, so the modules for fields and
 * saving reach these methods and this state without importing this file.
 */
export const positionEditDialog: PositionEditDialog = Object.assign(dialog, {
  ...closedState(),
  ...saving,

  showDialog(position, callback, alongWith) {
    // Has to come first: closing resets the fields that are assigned below.
    dialog.closeDialog()
    const { STATE_NEW, newPositions, typesWithDvn } = positionsData
    const { type, processNumber, internalState } = position
    const part = typesWithDvn.includes(type) ? selectablePartsData.partsByDvn[processNumber ?? 0] : null
    // A position in STATE_NEW that newPositions already holds was added before, so it is opened as
    // an edit.
    Object.assign(dialog, {
      position,
      type,
      part: part ?? null,
      callback: callback ?? null,
      alongWith: alongWith ?? null,
      newPosition: internalState === STATE_NEW && !newPositions.includes(position),
    })
    // The missing names go into a copy for the header, and the given position stays as it is here.
    const content = createElement(markup`<div class="zidAdPosEditDialog zidAdForm"><div
      id="zidAdPosEditHeader">${createHeader({ ...position, ...missingNames(position, dialog.part) })}</div><div id="zidAdPosEditDetail"></div></div>`)
    // Set before opening, because open reads it.
    dialog.$dialog = content
    // closeDialog restores the number, so each opening is paired with one closing.
    rememberPaintShopNumber()
    use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message(`vehicleRepair.lbl.positions.${dialog.newPosition ? 'add' : 'edit'}`),
        closeOnEscape: false,
        minWidth: browserData.mobileMode ? 300 : 470,
        minHeight: 480,
        buttons: [
          { id: 'btnExtSelCancel', class: 'btn_cancel btn32px', click: () => dialog.closeDialog() },
          {
            id: 'btnExtSelOK',
            class: 'btn_ok btn32px',
            // Until there are fields to check.
            disabled: true,
            click() {
              if (!dialog.saveChanges()) return
              // Must run before closing, which resets dialog.position. By now that can be an
              // edited copy instead of the object given to showDialog.
              dialog.callback?.(dialog.position!)
              dialog.closeDialog()
            },
          },
        ],
        open: () => dialog.open(),
        // However the dialog is closed, the cleanup runs. If closeDialog itself caused it, the
        // second call finds no content and returns.
        close: () => dialog.closeDialog(),
        resize: () => dialog.resize(),
      },
      [600, heightOf(position), 600, heightOf(position)],
      dialog,
    )
  },

  open() {
    const content = dialog.$dialog
    addCommentButton(content!)
    // The input is missing when the description can't be edited.
    find('editDesc')?.addEventListener('input', () => dialog.onDescChange())
    withPanels(
      panelOf(dialog.type!),
      () => {
        // The panels may arrive after this dialog was closed or another one opened. The content
        // then differs, and fields would land in the wrong dialog.
        if (dialog.$dialog !== content) return
        showFields()
        dialog.resize()
      },
      () => {},
    )
  },

  resize() {
    const detail = find('zidAdPosEditDetail')
    // Hail damage gets a fixed height, 20 pixels less than the content: 680 gives 660px.
    if (detail && dialog.type === inputTypes.HAIL_DAMAGE) detail.style.height = `${dialog.$dialog!.clientHeight - 20}px`
    dialog.detailPanel?.resize()
  },

  closeDialog() {
    const content = dialog.$dialog
    if (!content) return
    // The state is reset before the element is closed, so that the close handler doesn't repeat
    // the cleanup. That is why content is held in a constant.
    Object.assign(dialog, closedState())
    use('zod.controller.guaranteeGoodwillSystemController').setTempGoodwillData(null)
    restorePaintShopNumber()
    dialogOf(content)?.close()
  },
} satisfies PositionEditDialog)

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.positionEditDialog': PositionEditDialog
  }
}
