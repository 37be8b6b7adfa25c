const typedInto = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, [contenteditable="true"]'

/** Gives a field that is left the time to tell of its own failed save. */
const afterwards = 500

/** For what can wait: a dialog would take the field, the keyboard and the next letters from whoever is typing. */
export async function endOfTyping(): Promise<void> {
  const field = globalThis.document?.activeElement
  if (!field?.matches(typedInto)) return
  await new Promise((resolve) => field.addEventListener('blur', resolve, { once: true }))
  await new Promise((resolve) => setTimeout(resolve, afterwards))
}
