/*
 * Adds the file picker to the message service, imported on demand and opened with the full-size
 * dialog class.
 */
import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { PickerAnswer, PickerOptions } from './caseFilesPickerModalController.ts'

export const filesPickerDialogs = (open: OpenDialog) => ({
  pickCaseFiles: (options: PickerOptions) =>
    open<PickerAnswer>(import('./CaseFilesPickerDialog.vue'), { options }, { cssClass: 'app-dialog--full' }),
})
