import type { Dialog } from './dialog.ts'

/** Has the browser ask before the page is left while the dialog is open and something was typed into it. */
export function guardTyped(dialog: Dialog): void {
  function askBeforeUnload(event: Event): void {
    if (dialog.isOpen && dialog.frame.isConnected) event.preventDefault()
  }
  dialog.content.addEventListener('input', () => addEventListener('beforeunload', askBeforeUnload))
  dialog.frame.addEventListener('close', () => dialog.isOpen || removeEventListener('beforeunload', askBeforeUnload))
}
