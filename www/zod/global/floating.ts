/**
 * Where menus, tooltips, keyboards and wait panels go. An open modal dialog covers everything outside it and takes no clicks
 * there, and so does a full-screen element; so floating things live inside the topmost of them.
 */
const openDialogs: HTMLDialogElement[] = []

/** Tells that a modal dialog opened; it leaves the list by itself when it closes. */
export function registerModalDialog(dialog: HTMLDialogElement): void {
  openDialogs.push(dialog)
  dialog.addEventListener('close', () => unregisterModalDialog(dialog), { once: true })
}

export function unregisterModalDialog(dialog: HTMLDialogElement): void {
  const index = openDialogs.lastIndexOf(dialog)
  if (index >= 0) openDialogs.splice(index, 1)
}

export function floatingHost(): HTMLElement {
  const dialog = openDialogs.findLast((candidate) => candidate.isConnected && candidate.open)
  if (dialog) return dialog
  const fullscreen = document.fullscreenElement
  return fullscreen instanceof HTMLElement ? fullscreen : document.body
}
