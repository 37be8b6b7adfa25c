import { showMessage, showValidationErrors } from './dialogHelper/messages.ts'
import { adjustDialogFrame, adjustDialogSize, adjustDialogSizeOnWindowResize } from './dialogHelper/sizes.ts'
import { adjustButtonStyles, adjustStyles } from './dialogHelper/styles.ts'

/**
 * Size, look and keys of the dialogs of a result. Call `adjustDialogSize` on the options, open the dialog with `adjustStyles` as its
 * `open`, then call `adjustDialogSizeOnWindowResize`.
 */
export const dialogHelper = {
  adjustDialogSize,
  adjustDialogSizeOnWindowResize,
  adjustStyles,
  adjustButtonStyles,
  adjustDialogFrame,
  showMessage,
  showValidationErrors,
}

/** What a dialog needs of the helper that its host hands it: this one, or that of the part selection. */
export type HostDialogHelper = Omit<typeof dialogHelper, 'adjustButtonStyles' | 'adjustDialogFrame'>

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.util.dialogHelper': typeof dialogHelper
  }
}
