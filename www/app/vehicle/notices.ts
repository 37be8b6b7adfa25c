/*
 * Adds the vehicle's notice names, with the type of data sent along, to the shell's Notices
 * interface.
 */
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'

declare module '../shell/events.ts' {
  interface Notices {
    'vehicle-data:reloadCase': undefined
    'kba-dialog:cancel': unknown
    'confirm-delete-axle:ok': ModalDialogData
    NOP: ModalDialogData
    'confirm-clear-axle-data:ok': ModalDialogData
    cancel: ModalDialogData
  }
}
