import type { ModalDialogData } from './modalDialogCtrl.ts'

declare module '../shell/events.ts' {
  interface Notices {
    /** Without data they are about a message. */
    'modal:ok': ModalDialogData | undefined
    'modal:cancel': ModalDialogData | undefined
    'first-reg-date:ok': undefined
    'confirm-delete-file:ok': ModalDialogData
  }
}
