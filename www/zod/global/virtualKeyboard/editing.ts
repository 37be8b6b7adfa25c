/** What the keys of the on-screen keyboard do to a text. */
export type TextField = HTMLInputElement | HTMLTextAreaElement

/** A number input has no cursor that can be told or moved; keys work at its end. */
export function moveCursor(input: TextField, to: number): void {
  if (input.selectionStart !== null) input.setSelectionRange(to, to)
}

/** `change` gets the texts before, inside and behind the selection, and gives those before and behind the cursor. */
function edit(input: TextField, change: (before: string, selected: string, behind: string) => [string, string]): void {
  const { value, selectionStart, selectionEnd, maxLength } = input
  const [start, end] = [selectionStart ?? value.length, selectionEnd ?? value.length]
  const [before, behind] = change(value.slice(0, start), value.slice(start, end), value.slice(end))
  if (maxLength >= 0 && before.length + behind.length > Math.max(maxLength, value.length)) return
  write(input, before, behind)
}

function write(input: TextField, before: string, behind: string): void {
  input.value = before + behind
  moveCursor(input, before.length)
  input.dispatchEvent(new Event('input', { bubbles: true }))
}

/** An accent becomes one character with the letter before it, as a real keyboard would have typed it. */
export const insert = (input: TextField, key: string): void =>
  edit(input, (before, _, behind) => [before.slice(0, -1) + (before.slice(-1) + key).normalize(), behind])

export const deleteBackwards = (input: TextField): void =>
  edit(input, (before, selected, behind) => [selected ? before : before.replace(/.$/su, ''), behind])

/** Also with a text over the field's limit, which a stored one may be. */
export function replaceText(input: TextField, text: string): void {
  write(input, text, '')
}
