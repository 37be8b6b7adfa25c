import '../css/dialogs.css'
import { addButton, adjustButtonStyles } from './dialogHelper/buttons.ts'
import { backupInput, restoreInput } from './dialogHelper/inputBackup.ts'
import { createWaitHtml, showMessage, showValidationErrors } from './dialogHelper/messages.ts'
import { openSized } from './dialogHelper/opening.ts'
import { adjustDialogFrame, adjustDialogSize, adjustDialogSizeOnWindowResize } from './dialogHelper/sizes.ts'
import { adjustStyles } from './dialogHelper/styles.ts'

/**
 * The dialogs of the part selection. `openSized` opens one; the other members are its steps, for dialogs that need them in
 * another order.
 */
export const dialogHelper = {
  openSized,
  adjustDialogSize,
  adjustDialogSizeOnWindowResize,
  adjustStyles,
  adjustButtonStyles,
  adjustDialogFrame,
  addButton,
  showMessage,
  showValidationErrors,
  createWaitHtml,
  backupInput,
  restoreInput,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.dialogHelper': typeof dialogHelper
  }
}
