/** The way that a user has taken through the wizard. Each step gives a new record. */
import type { ProgressAndResult, Value, ValueEntry, WizardAction, WizardPage } from './records.ts'

export const firstPageId = 1
export const resultPageId = 99_999
/**
 * These are message keys, not texts. They are stored as values, compared when a checkbox is filled
 * and translated only for display.
 */
export const [yes, no] = ['decisionWizard.lbl.yes', 'decisionWizard.lbl.no']

/** What stands in an element of the page. One that holds nothing is a button, and stands for its action. */
export type Reading = { kind: 'input' | 'picture'; value: Value } | { kind: 'other' }
type ReadElement = (id: string) => Reading

export const noProgress = (): ProgressAndResult => ({ progress: [], result: [] })

/** An id that no page has counts as a position. */
export const findPage = (pages: readonly WizardPage[], id: number): WizardPage | undefined =>
  pages.find((page) => page.id === id) ?? pages[id - 1]

/**
 * Nothing recorded opens the first page, a reached outcome the result page, and anything else the
 * page that was recorded last.
 */
export function startPageId({ progress, result }: ProgressAndResult): number {
  if (progress.length === 0) return firstPageId
  return result.length > 0 ? resultPageId : progress.at(-1)!.page
}

export const valuesOf = ({ progress }: ProgressAndResult, pageId: number): ValueEntry[] =>
  progress.find(({ page }) => page === pageId)?.values ?? []

/**
 * Drops the result page's own entry and whatever follows it: from pages 1, 2, 10, 99,999 it keeps
 * 1, 2, 10.
 */
export function answeredPages({ progress }: ProgressAndResult): ProgressAndResult['progress'] {
  const end = progress.findIndex(({ page }) => page === resultPageId)
  return end < 0 ? progress : progress.slice(0, end)
}

/**
 * The result page may have been recorded after the outcome, so it is skipped: 2, 10, 99,999 gives
 * 10.
 */
export const reachedOutcome = ({ progress }: ProgressAndResult): number | undefined =>
  progress.findLast(({ page }) => page !== resultPageId)?.page

const paragraphKeys = ({ paragraphs = [] }: WizardPage): string[] =>
  paragraphs.flatMap(({ main, sub }) => [main, sub]).filter((key): key is string => Boolean(key))

/** Without an action the answer that was given before stays. */
function collect(page: WizardPage, read: ReadElement, stored: ValueEntry[], action?: WizardAction): ValueEntry[] {
  const saved = (valueOf: (reading: Reading, id: string) => Value | undefined): ValueEntry[] =>
    (page.dataToSave ?? []).flatMap(({ id, text }) => {
      const value = valueOf(read(id), id)
      // An empty text, an empty picture address or undefined leaves no entry. An empty list of
      // files is truthy and is kept, so it shows up as an answer without a value.
      return value ? [{ id, text, value }] : []
    })
  if (page.type === 'formPage' || page.type === 'html')
    return saved((reading, id) => {
      if (reading.kind !== 'other') return reading.value
      if (!action) return stored.find((entry) => entry.id === id)?.value
      // With an action, the button that was used gets the action's value and the page's other
      // saved buttons get "no". If the action has no value, its button gets no entry.
      return action.id === id ? action.value : no
    })
  // Only entries that belong to the page's actions are carried over. Pictures are left out here
  // because a question reads them afresh below, and they would otherwise be stored twice.
  const answer = action
    ? [{ id: action.id, text: paragraphKeys(page), value: action.value ?? '' }]
    : stored.filter((entry) => page.actions?.some(({ id }) => id === entry.id))
  if (page.type === 'yesNo')
    return [...answer, ...saved((reading) => (reading.kind === 'picture' ? reading.value : undefined))]
  return page.type === 'lastPage' ? answer : []
}

/**
 * Returns a new record and leaves the given one unchanged, so that the caller can drop it if
 * saving fails.
 */
export function recordPage(
  state: ProgressAndResult,
  pages: readonly WizardPage[],
  page: WizardPage,
  read: ReadElement,
  action?: WizardAction,
): ProgressAndResult {
  const values = collect(page, read, valuesOf(state, page.id), action)
  // Removing the page before appending it keeps at most one entry for it, the newest at the end.
  // startPageId and stepBack rely on that order.
  const progress = [
    ...state.progress.filter((entry) => entry.page !== page.id),
    { page: page.id, title: page.title, values },
  ]
  // Only an action on an outcome page builds a new result; any other recording carries the old one
  // over. The new result lists every outcome of the template: the page itself with the action's
  // value, the rest with "no".
  if (page.type !== 'lastPage' || !action) return { progress, result: state.result }
  const result = pages
    .filter(({ type }) => type === 'lastPage')
    .map((outcome) => ({
      id: outcome.id,
      title: outcome.title,
      text: paragraphKeys(outcome),
      value: outcome.id === page.id ? (action.value ?? '') : no,
    }))
  return { progress, result }
}

/** The outcome no longer holds once the user goes back from it. */
export const stepBack = ({ progress }: ProgressAndResult, currentPageId: number): ProgressAndResult => ({
  progress: progress.at(-1)?.page === currentPageId ? progress.slice(0, -1) : progress,
  result: [],
})
