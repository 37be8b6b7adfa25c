import type { DialogButton } from '../../global/dialog.ts'

/** The title bars of phones have no close button, so every calculator needs a Cancel. */
export const calculatorButtons = (cancelId: string, okId: string, confirm: () => void): DialogButton[] => [
  { id: cancelId, class: 'btn_cancel btn32px', click: (dialog) => dialog.close() },
  { id: okId, class: 'btn_ok btn32px', click: confirm },
]
