/** Knows whether a page's form differs from what was saved, and has the browser ask before that is lost. */
interface WatchedPage {
  /** All that the user can change, as a text. */
  formAsText(): string
}

const page = () => zavInstance as typeof zavInstance & WatchedPage

let savedForm: string | undefined

/** Without a text it takes the form as it is now. */
export function noteSaved(form = page().formAsText()): void {
  savedForm = form
}

export const savedInput = (): string => savedForm ?? ''

/** The members of the form's record that the user has left as they were. Somebody else may have changed them since. */
export function untouchedIn(form: string): string[] {
  const [seen, now] = [savedInput() || '{}', form].map((text) => JSON.parse(text) as Record<string, unknown>)
  return Object.keys(now!).filter((name) => JSON.stringify(seen![name]) === JSON.stringify(now![name]))
}

export const hasUnsavedInput = (): boolean => savedForm !== undefined && page().formAsText() !== savedForm

const askBeforeUnload = (event: Event): void => void (hasUnsavedInput() && event.preventDefault())

/** Once the page is drawn. */
export function watchForm(): void {
  noteSaved()
  addEventListener('beforeunload', askBeforeUnload)
}
