import type { Dialog } from './dialog.ts'

/**
 * While something typed stands in the dialog, the browser asks before the page is left, and Escape closes only at the second press,
 * unless the dialog asks by itself.
 */
export function guardTyped(dialog: Dialog, asksItself = false): void {
  let isWarned = false
  function askBeforeUnload(event: Event): void {
    if (dialog.isOpen && dialog.frame.isConnected) event.preventDefault()
  }
  function mayEscape(): boolean {
    if (!isWarned) zavInstance.showInfo('common.message.typedUnsaved')
    return isWarned || !(isWarned = true)
  }
  dialog.content.addEventListener('input', () => {
    isWarned = false
    if (!asksItself) dialog.mayEscape = mayEscape
    addEventListener('beforeunload', askBeforeUnload)
  })
  dialog.frame.addEventListener('close', () => dialog.isOpen || removeEventListener('beforeunload', askBeforeUnload))
}
