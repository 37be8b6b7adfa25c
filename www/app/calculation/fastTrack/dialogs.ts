/*
 * Opens the sketch and the dialog for a single part, loading each component only when it is first
 * needed.
 */
import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { FastTrackDamagePosition, FastTrackPart, PartProperties } from './records.ts'

export interface PartPropertiesData {
  calculationId: string
  fastTrackPartInstance: FastTrackPart
  /**
   * False where the part has no damage yet.
   */
  damagePositionInstance: FastTrackDamagePosition | false
}

export const fastTrackDialogs = (open: OpenDialog) => ({
  async fastTrackDialog(modalData: { caseId: string; calculationId: string }): Promise<void> {
    await open(import('./FastTrackDialog.vue'), { modalData }, { cssClass: 'app-dialog--full' })
  },

  // A click beside the dialog does not close it, so typed text is not lost that way.
  partPropertiesDialog: (modalData: PartPropertiesData) =>
    open<PartProperties>(import('./PartPropertiesDialog.vue'), { modalData }, { backdropClose: false }),
})
