/*
 * Opens the salvage dialogs through the `open` function it is given and passes on what the user
 * entered or decided. Each component is imported when its dialog is called for, and the pending
 * import is handed to `open` without waiting for it here.
 */
import type { OpenDialog } from '../dialogs/messageService.ts'
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { PreviewParameters } from './preview/salvageProtocolModalController.ts'
import type { BidDialogParameters, EnteredBid, EnteredMail, MailDialogParameters } from './tab/steps.ts'

export const salvageDialogs = (open: OpenDialog) => ({
  /** Shows what a request would tell the markets. Gives true when the user wants it sent. */
  async salvageRequestDialog(parameters: PreviewParameters): Promise<boolean> {
    const page = import('./preview/SalvagePreviewDialog.vue')
    const data = await open<ModalDialogData>(page, { parameters }, { cssClass: 'app-dialog--wide' })
    // A dialog that ends without data counts as a no, as does any answer but "USER_OK".
    return data?.answer === 'USER_OK'
  },

  editRegionalBuyerSettings: (parameters: MailDialogParameters) =>
    open<EnteredMail>(
      import('./regional/RegionalMailDialog.vue'),
      { parameters },
      { cssClass: 'text-edit-dialog', backdropClose: false },
    ),

  editRegionalBuyerBid: (parameters: BidDialogParameters) =>
    open<EnteredBid>(
      import('./regional/RegionalBidDialog.vue'),
      { parameters },
      { cssClass: 'app-dialog--wide', backdropClose: false },
    ),
})
