/*
 * Merges the answers of the party dialogs into the shared Notices interface, so that sender and
 * listener agree on each payload; nothing runs here.
 */
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { ChosenTypes } from './types/participantsModalController.ts'

declare module '../shell/events.ts' {
  interface Notices {
    'participants-types-dialog:ok': ChosenTypes
    'participants-types-dialog:cancel': object
    'delete-participants:ok': ModalDialogData
    'confirm-delete-contact-person:ok': ModalDialogData
    'confirm-delete-body-shop:ok': ModalDialogData
  }
}
