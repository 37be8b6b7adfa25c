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

export const hasUnsavedInput = (): boolean => savedForm !== undefined && page().formAsText() !== savedForm

const askBeforeUnload = (event: Event): void => void (hasUnsavedInput() && event.preventDefault())

/** Once the page is drawn. */
export function watchForm(): void {
  noteSaved()
  addEventListener('beforeunload', askBeforeUnload)
}
