/*
 * Fetches the details of one part and shows them in a dialog. A request notes its part in `dvn`,
 * and the answer is compared with that note before a dialog is opened. `$dialog` holds the content
 * element while the dialog is open and goes back to null on closing.
 */
import { dialogOf, openDialog } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import type { Dvn } from '../../model/records.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { showPositionDetails, type PositionDetails } from './posInformation/tables.ts'

function showDialog(repairInfo: PositionDetails): void {
  // The old dialog has to go before the new one is stored, since its close handler sets `$dialog`
  // to null.
  posInformation.closeDialog()
  posInformation.$dialog = openDialog({
    content: markup`<div></div>`,
    title: message('vehicleRepair.message.info.title'),
    width: Math.round(innerWidth * 0.8),
    height: 400,
    minHeight: 300,
    buttons: [{ id: 'btnPosInfoOK', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }],
    open(content) {
      showPositionDetails(content, repairInfo)
      dialogHelper.adjustStyles(content)
    },
    close: () => (posInformation.$dialog = null),
  }).content
}

/** What a row of the Italian result is made of. */
export const posInformation = {
  $dialog: null as HTMLElement | null,
  /** The part that was asked for last. */
  dvn: null as Dvn | null,

  showPosInformation(dvn: Dvn): void {
    posInformation.dvn = dvn
    void zavInstance.ajaxCall<PositionDetails>(
      { componentName: REMOTE_HELPER, action: 'readItaliaPositionDetails', dvn },
      {
        done(repairInfo) {
          // Drops an answer that has been overtaken: if part 1 and then part 2 are asked for, a
          // late answer for 1 opens nothing.
          if (posInformation.dvn === dvn) showDialog(repairInfo)
        },
        error: ({ statusText }) =>
          dialogHelper.showMessage(
            `*${message('solvenra.message.posInformationFailed')}${statusText}`,
            'vehicleRepair.message.errorTitle',
          ),
      },
    )
  },

  closeDialog(): void {
    if (posInformation.$dialog) dialogOf(posInformation.$dialog)?.close()
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.posInformation': typeof posInformation
  }
}
