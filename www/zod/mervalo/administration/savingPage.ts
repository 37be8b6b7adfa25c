/** What the administration pages share: a save button, and that nothing typed is lost by leaving. */
import { defineActions } from '../../global/actions.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { addWayOut, showFailureWithWayOut } from '../leaveUnsaved.ts'
import { hasUnsavedInput, noteSaved } from '../unsavedInput.ts'
import './administration.css'

export { hasUnsavedInput, noteSaved, watchForm } from '../unsavedInput.ts'

/** The user has been told why. */
export class NotSaved extends Error {}

interface SavingPage {
  /** All that the user can change, as a text. */
  formAsText(): string
  /** Rejects when nothing was saved. */
  doSave(): Promise<unknown>
}

const page = () => zavInstance as typeof zavInstance & SavingPage

function reportUnlessTold(error: unknown): void {
  if (!(error instanceof NotSaved)) reportFailure(error)
}

defineActions({
  'administration.save': () => page().doSave().catch(reportUnlessTold),
  'administration.leaveUnsaved'() {
    noteSaved()
    page().redirect({ ...page().menuParams, post: false })
  },
})

export const savingPage = {
  ajaxErrorCallback: showFailureWithWayOut,

  submit(goOn: () => void): void {
    if (!hasUnsavedInput()) return goOn()
    const stay = (error: unknown): void => {
      page().menuCallback = null
      reportUnlessTold(error)
      // Who gives up what is wrong there must still get away.
      if (error instanceof NotSaved) addWayOut('administration.leaveUnsaved')
    }
    page()
      .doSave()
      .then(() => goOn(), stay)
  },
}
