import { onScopeDispose } from 'vue'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { SalvageServices } from '../services.ts'

export type AskUntilSaved = ReturnType<typeof useDialogEntries>

function reasonOf(failure: unknown): string {
  if (!(failure instanceof FailedRequest)) console.error(failure)
  else if (failure.status === 0) return 'salvage.notSaved.noConnection'
  else if (failure.status === 422 && failure.data?.message) return failure.data.message
  return 'salvage.notSaved.Text'
}

/** Saves what was entered in a dialog. When that fails the dialog opens again with the entry, until it is saved or the user gives it up. */
export function useDialogEntries({ caseErrorHandler, messageService, state }: SalvageServices) {
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  return async function askUntilSaved<Entry>(
    ask: (again?: Entry) => Promise<Entry | undefined>,
    save: (entry: Entry) => Promise<unknown>,
    again?: Entry,
  ): Promise<void> {
    const entry = await ask(again)
    if (entry === undefined) return
    try {
      await waitFor(state, () => save(entry))
    } catch (failure) {
      // No other try helps against a lock.
      if (!isOpen || (failure instanceof FailedRequest && failure.status === 423)) return caseErrorHandler(failure)
      await messageService.confirm('case.unsaved.Title', reasonOf(failure), { onlyOk: true })
      if (isOpen) await askUntilSaved(ask, save, entry)
    }
  }
}
