/*
 * Keeps the entries of an editable form under a key of its contract and can enter them again.
 */
import { enterAgain } from '../enteredFields.ts'
import { keyInContract, startKeeping, type Entries } from '../keptInput.ts'
import { noteSaved, savedInput } from '../unsavedInput.ts'
import { byId } from './elements.ts'
import { contractData, formId, page } from './page.ts'

/** Once the page is drawn and watched. */
export function keepForm(): void {
  if (contractData().isReadOnly) return
  void startKeeping({
    key: keyInContract('contractForm'),
    // Passed as functions, so each call gives the current state, not that of the start.
    saved: () => JSON.parse(savedInput()) as Entries,
    entered: () => JSON.parse(page().formAsText()) as Entries,
    restore: (kept) => enterAgain(byId<HTMLFormElement>(formId)!, kept),
    giveUp: noteSaved,
  })
}
