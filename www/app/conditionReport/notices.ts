/*
 * Adds the payload types of three dialog notices to the shell's `Notices` by declaration merging.
 */
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { EditorAnswer } from './editor/parameters.ts'

declare module '../shell/events.ts' {
  interface Notices {
    'totals:ok': EditorAnswer
    'confirm-reset-scheme:ok': ModalDialogData
    'confirm-reset-scheme:cancel': ModalDialogData
  }
}
