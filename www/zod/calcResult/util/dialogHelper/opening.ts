import { openDialog, type Dialog, type DialogOptions } from '../../../global/dialog.ts'
import { adjustDialogSize, adjustDialogSizeOnWindowResize } from './sizes.ts'
import { adjustStyles } from './styles.ts'

/** Opens a dialog of a result that is as high as its content, and keeps it inside the window. */
export function openSized(given: Omit<DialogOptions, 'open'>, width: number): Dialog {
  const options = { ...given, open: adjustStyles }
  adjustDialogSize(options, width, 'auto', width, null)
  const dialog = openDialog(options)
  adjustDialogSizeOnWindowResize(dialog.content, null, width, 'auto', width, null)
  return dialog
}
