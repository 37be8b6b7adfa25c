/*
 * Leads from the panel to the process information and redraws the panel when that dialog calls
 * back. A position that isn't selected gets the plain part information instead, and a selected one
 * must first pass submitRcData.
 */
import { use, withModule } from '../../../../modules.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { initContents } from './contents.ts'
import type { Members } from './types.ts'

export const processInfo: Members<'showProcessInfo' | 'updateAfterProcessInfo'> = {
  showProcessInfo() {
    const { processNumber } = this.position
    if (!isSelected(this.position)) {
      use('zod.controller.mainEventController').showPartInformation(processNumber!)
      return
    }
    const errors = this.submitRcData()
    if (errors.length > 0) {
      use('zod.util.dialogHelper').showValidationErrors(errors)
      return
    }
    withModule('zod.dialog.processInfo', (dialog) =>
      dialog.showCurrentProcessInfo(processNumber, () => this.updateAfterProcessInfo(), this.positionsByRc),
    )
  },

  updateAfterProcessInfo() {
    // The callback may find an L position selected, which the host's list of codes must then show
    // too.
    if (isSelected(this.positionsByRc?.L)) {
      this.dialogInstance?.updateRcSelection?.(this.position.processNumber ?? 0, 'L', true)
    }
    initContents(this)
    // New inputs are enabled, whatever the panel is.
    this.setSelected(this.selected)
  },
}
