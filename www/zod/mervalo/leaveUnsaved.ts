/** A page that is saved before it is left must not hold the user when it can't be saved at all. */
import { action, defineActions } from '../global/actions.ts'
import { dispatcher } from '../global/dispatcher.ts'
import { markup } from '../global/markup.ts'
import type { RequestFailure } from '../global/requests.ts'
import { message } from '../global/zavInstance.ts'
import { giveUpInput } from './keptInput.ts'

/** The contract is gone, is not as the page knows it, or somebody else holds it: another try would not save it either. */
const lastingRefusals = new Set([404, 409, 423])

defineActions({
  'page.leaveUnsaved'() {
    giveUpInput()
    zavInstance.redirect()
  },
})

/** In place of the page's `ajaxErrorCallback`. */
export function showFailureWithWayOut(failure: RequestFailure): void {
  // Showing the failure ends the menu step.
  const wasLeaving = zavInstance.menuCallback !== null
  dispatcher.ajaxErrorCallback(failure)
  if (wasLeaving) offerWayOut(failure, 'page.leaveUnsaved')
}

/** Adds a button to the failure that is shown; the action leaves the page. */
export function offerWayOut(failure: RequestFailure, leave: string): void {
  if (lastingRefusals.has(failure.status)) addWayOut(leave)
}

export function addWayOut(leave: string): void {
  zavInstance.formatErrorMessage(
    markup`<button type="button" class="webButton"${action(leave)}>${message('mervalo.btn.leaveUnsaved')}</button>`,
  )
}
