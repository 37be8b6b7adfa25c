/*
 * Opens the dialog for manual equipment, loading its component only on demand, and hands its
 * result to the caller.
 */
import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { DialogOptions } from '../../shell/dialogKit.ts'
import type { ManualEquipmentData, ManualEquipmentResult } from './manual/addManualEquipmentModalController.ts'

export const equipmentDialogs = (open: OpenDialog) => ({
  /** Resolves with the edited lists by kind, or with false. */
  async addManualEquipment(
    modalData: ManualEquipmentData,
    modalOptions?: DialogOptions,
  ): Promise<ManualEquipmentResult> {
    const page = import('./manual/AddManualEquipmentDialog.vue')
    // Spread last, the caller's options win over these two defaults.
    const options = { backdropClose: false, cssClass: 'app-dialog--wide', ...modalOptions }
    // A dialog that closes without a result counts as cancelled.
    return (await open<ManualEquipmentResult>(page, { modalData }, options)) ?? false
  },
})
