/*
 * Adds the salvage notices and their payload types to the shared `Notices` interface by
 * declaration merging, so nothing here exists at run time.
 */
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { PushFrame } from '../shell/pushSocket.ts'

declare module '../shell/events.ts' {
  interface Notices {
    /** Both name the case. */
    'socket:salvageRequestTransferred': PushFrame<{ id?: string }>
    'socket:salvageBidsTransferred': PushFrame<{ id?: string }>
    'preview-salvage-request:ok': ModalDialogData
    'preview-salvage-request:cancel': ModalDialogData
    'preview-salvage-request:valid-until': ModalDialogData
    'confirm-delete-bid:ok': ModalDialogData
  }
}
