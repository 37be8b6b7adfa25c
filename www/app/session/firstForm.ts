/**
 * Until the app has come, its start page stands in `index.html`. On the first visit that has a form, so that one can type at once, and
 * goes when the app's own form takes over.
 */
const startPage = (): HTMLElement | null => document.getElementById('start')

/** Called when the app has come. */
export function endWaiting(): void {
  if (startPage()?.querySelector('main')?.hidden) startPage()!.remove()
}

/** Goes on with what was typed before the app had come, and with the sign-in when that was wanted already. */
export function takeOverFirstForm(form: HTMLFormElement): void {
  const page = startPage()
  if (!page) return
  const fields = form.querySelectorAll('input')
  for (const [index, typed] of page.querySelectorAll('input').entries()) {
    const field = fields[index]!
    field.value = typed.value
    field.dispatchEvent(new Event('input'))
    if (typed !== document.activeElement) continue
    const { selectionStart, selectionEnd } = typed
    field.focus()
    // Fields for e-mail have neither: there the cursor goes to the end.
    if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd)
  }
  const isSent = page.querySelector('button')!.disabled
  page.remove()
  if (isSent) form.requestSubmit()
}
