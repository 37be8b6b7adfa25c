import '../css/dialogs.css'
import { addButton, adjustButtonStyles } from './dialogHelper/buttons.ts'
import { backupInput, restoreInput } from './dialogHelper/inputBackup.ts'
import { createWaitHtml, showMessage, showValidationErrors } from './dialogHelper/messages.ts'
import { adjustDialogFrame, adjustDialogSize, adjustDialogSizeOnWindowResize } from './dialogHelper/sizes.ts'
import { adjustStyles } from './dialogHelper/styles.ts'

/**
 * The dialogs of the part selection. `openDialog` of the page's widgets opens them; here they get their size, their look and
 * their Enter key.
 */
export const dialogHelper = {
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
