const typedInto = ':read-write'

/** Gives a field that is left the time to tell of its own failed save. */
const afterwards = 500

/**
 * The user has tapped something, pressed Enter or gone back since he last typed, and waits for what comes of it. So he does at the
 * start: a page may have put the cursor into a field by itself.
 */
let hasAsked = true
function follow(event: Event): void {
  const isInText = event.target instanceof Element && event.target.matches(typedInto)
  hasAsked = event instanceof KeyboardEvent ? event.key === 'Enter' : !isInText
}
for (const name of ['click', 'keydown', 'input', 'popstate']) globalThis.window?.addEventListener(name, follow, true)

export function fieldInUse(): Element | undefined {
  const field = globalThis.document?.activeElement
  return field?.matches(typedInto) ? field : undefined
}

/** Whether a dialog that opened now would take the field, the keyboard and the next letters. */
export const isTyping = (): boolean => !hasAsked && fieldInUse() !== undefined

/** For what can wait. Who goes from field to field is typing still. */
export async function endOfTyping(): Promise<void> {
  const pause = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, afterwards))
  while (isTyping()) {
    while (isTyping()) await pause()
    await pause()
  }
}
