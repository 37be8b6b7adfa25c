/*
 * Gives the results page its dialogs, bound to one `open` function; each component is imported
 * only when its dialog is opened, and the type argument says what that dialog gives back.
 */
import type { OpenDialog } from '../dialogs/messageService.ts'
import type { PrintDialogData } from './print/printConfigurationModalController.ts'
import type { RentalChoice } from './rental/rentalCarModalController.ts'

export const resultDialogs = (open: OpenDialog) => ({
  rentalCar: (zip: string | null | undefined) => open<RentalChoice>(import('./rental/RentalCarDialog.vue'), { zip }),

  /** Gives true when the configuration was saved. */
  printConfig: (title: string, data: PrintDialogData) =>
    open<boolean>(import('./print/PrintConfigDialog.vue'), { title, data }),

  printDelete: (title: string, data: PrintDialogData) =>
    open<boolean>(import('./print/PrintDeleteDialog.vue'), { title, data }),
})
