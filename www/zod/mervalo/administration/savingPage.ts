/** What the administration pages share: a save button, and that nothing typed is lost by leaving. */
import { defineActions } from '../../global/actions.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { showFailureWithWayOut } from '../leaveUnsaved.ts'
import './administration.css'

/** The user has been told why. */
export class NotSaved extends Error {}

export interface SavingPage {
  /** All that the user can change, as a text. */
  formAsText(): string
  /** Rejects when nothing was saved. */
  doSave(): Promise<unknown>
}

const page = () => zavInstance as typeof zavInstance & SavingPage

let savedForm: string | undefined

/** Without a text it takes the form as it is now. */
export function noteSaved(form = page().formAsText()): void {
  savedForm = form
}

export const hasUnsavedInput = (): boolean => savedForm !== undefined && page().formAsText() !== savedForm

function reportUnlessTold(error: unknown): void {
  if (!(error instanceof NotSaved)) reportFailure(error)
}

defineActions({ 'administration.save': () => page().doSave().catch(reportUnlessTold) })

const askBeforeUnload = (event: Event): void => void (hasUnsavedInput() && event.preventDefault())

/** Once the page is drawn. */
export function watchForm(): void {
  noteSaved()
  addEventListener('beforeunload', askBeforeUnload)
}

export const savingPage = {
  ajaxErrorCallback: showFailureWithWayOut,

  submit(goOn: () => void): void {
    if (!hasUnsavedInput()) return goOn()
    const stay = (error: unknown): void => {
      page().menuCallback = null
      reportUnlessTold(error)
    }
    page()
      .doSave()
      .then(() => goOn(), stay)
  },
}
