const typedInto = ':read-write'

/** Gives a field that is left the time to tell of its own failed save. */
const afterwards = 500

/**
 * The user has tapped something, pressed Enter or gone back since he last typed, and waits for what comes of it. So he does at the
 * start: a page may have put the cursor into a field by itself.
 */
let hasAsked = true
function follow(event: Event): void {
  // The elements of a frame are of its own classes.
  const isInText = (event.target as Partial<Element>).matches?.(typedInto) === true
  hasAsked = event.type === 'keydown' ? (event as KeyboardEvent).key === 'Enter' : !isInText
}

/** The page and the frames in it that have the focus, the innermost last. A frame of another server shows nothing of itself. */
function placesInUse(): Document[] {
  const places: Document[] = []
  let place: Document | null | undefined = globalThis.document
  while (place) {
    places.push(place)
    place = (place.activeElement as HTMLIFrameElement | null)?.contentDocument
  }
  return places
}

/** What is typed in a frame, such as the part selection, is told to nobody outside; but each page hears that the focus goes there. */
function followHere(): void {
  for (const { defaultView } of placesInUse()) {
    for (const name of ['click', 'keydown', 'input', 'popstate']) defaultView?.addEventListener(name, follow, true)
    defaultView?.addEventListener('blur', followSoon)
  }
}
/** Some browsers name the frame only after this event. */
const followSoon = (): unknown => setTimeout(followHere)
followHere()

/** Who was away for a while has ended typing, also if the cursor still stands in a field when he comes back. */
export const endTyping = (): void => void (hasAsked = true)

export function fieldInUse(): Element | undefined {
  const field = placesInUse().at(-1)?.activeElement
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
