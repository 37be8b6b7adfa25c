/** Gives a text field the cursor and selects from start to end. Of several fields it takes the first; none is no error. */
export function setCursorPos(field: HTMLInputElement | Iterable<HTMLInputElement>, start: number, end: number): void {
  const [first] = field instanceof Element ? [field] : field
  first?.focus()
  first?.setSelectionRange(start, end)
}
