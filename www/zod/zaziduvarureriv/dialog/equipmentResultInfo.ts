/*
 * Shows the outcome of an equipment change in a dialog: the old and new code when there is a new
 * variant, and a table of denied equipment with the reasons. `showEquipmentResult` closes an
 * earlier dialog, lets `checkDialogRequired` decide whether there is anything to tell, and opens
 * the dialog before it fills in the table. `onClosed` is the caller's way on, handed to the dialog
 * or run at once.
 */
import '../css/processInfo.css'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { Denial, EquipmentResult } from '../controller/calculationController/types.ts'
import type { Maybe } from '../model/records.ts'
import { showListTable, type ListColumn } from '../util/dataTableHelper/listTable.ts'

let dialog: Dialog | undefined

/**
 * Null and undefined both mean that there is no new code; 0 or an empty text would count as one.
 */
const hasNewCode = ({ newSubtypeVariant }: EquipmentResult): boolean => (newSubtypeVariant ?? null) !== null

const drawCodes = ({ oldECode, newECode }: EquipmentResult): Markup =>
  markup`<p>${message('vehicleSelection.lbl.zavECodeChanged')}<br>
    ${message('vehicleSelection.lbl.zavECodeChangedOld')}${colon()} ${oldECode}<br>
    ${message('vehicleSelection.lbl.zavECodeChangedNew')}${colon()} ${newECode}</p>`

const renderDenied = ({ deniedAv, deniedDesc }: Denial): Markup => markup`${deniedAv} ${deniedDesc}`

function renderReason({ reasonType, reasonAv, reasonDesc, reasonAv2, reasonDesc2 }: Denial): Markup {
  const second = (reasonAv2 ?? null) !== null && markup`<br>${reasonAv2} ${reasonDesc2}`
  return markup`${reasonType}${colon()}<br>${reasonAv} ${reasonDesc}${second}`
}

/**
 * With `data: null` a cell has no value of its own, so `render` ignores its first argument and
 * draws from the whole row, which is the third.
 */
const column = (titleKey: string, width: string, draw: (denial: Denial) => Markup): ListColumn<Denial> => ({
  title: message(titleKey),
  data: null,
  width,
  className: 'dt-left',
  render: (_data, _purpose, denial) => String(markup`<div class="zidAdTableTextMultiLine">${draw(denial)}</div>`),
})

/** Tells what a change of equipment has brought about: another type code, or equipment that can't stay. */
export const equipmentResultInfo = {
  // An empty list of denials counts like a missing one, since its length is 0.
  checkDialogRequired: (result: Maybe<EquipmentResult>): boolean =>
    Boolean(result && (hasNewCode(result) || result.denials?.length)),

  /** `onClosed` also runs when there was nothing to show. */
  showEquipmentResult(result: EquipmentResult, onClosed?: () => void): void {
    equipmentResultInfo.closeDialog()
    if (!equipmentResultInfo.checkDialogRequired(result)) return onClosed?.()
    const content = createElement(
      markup`<div class="equipmentResultDialog">${hasNewCode(result) && drawCodes(result)}<div></div></div>`,
    )
    dialog = use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('vehicleSelection.lbl.equipment'),
        buttons: [{ id: 'btnEqOK', class: 'btn_ok btn32px', click: equipmentResultInfo.closeDialog }],
        close: onClosed,
      },
      [700, 350, 700, 400],
    )
    if (!result.denials?.length) return
    // Finds the empty inner div, since `querySelector` looks at descendants and not at `content`
    // itself. A div drawn by `drawCodes` would come first and get the table instead.
    showListTable(content.querySelector('div')!, 'zidAdEquipmentTable', result.denials, {
      columns: [
        column('vehicleSelection.lbl.equipmentsDenied', '40%', renderDenied),
        column('vehicleSelection.lbl.equipmentsDeniedReason', '60%', renderReason),
      ],
    })
  },

  closeDialog: (): void => dialog?.close(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.equipmentResultInfo': typeof equipmentResultInfo
  }
}
