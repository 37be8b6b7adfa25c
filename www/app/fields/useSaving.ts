import { inject, readonly, ref, type InjectionKey, type Ref } from 'vue'
import { useServices } from '../services.ts'

export type SavingState = 'idle' | 'saving' | 'saved' | 'refused'

/** Gets every save that failed, and tells the user why; `caseErrorHandler` unless a page says otherwise. */
export const saveFailureKey: InjectionKey<(error: unknown) => void> = Symbol('save failures')

const running = new Set<Promise<unknown>>()

/**
 * Ends the edit under the cursor and waits until all edits have reached the server or were refused. To be awaited before a page
 * gives its case free.
 */
export async function finishEditing(): Promise<void> {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  while (running.size > 0) await Promise.allSettled(running)
}

/** A save has failed when it rejects, gives false, or gives an answer whose status is not "SUCCESS". */
export const isRefusal = (answer: unknown): boolean =>
  answer === false ||
  (answer !== null &&
    typeof answer === 'object' &&
    'status' in answer &&
    ['FAIL', 'ERROR', 'INTERNAL_ERROR'].includes(String(answer.status)))

/** What a save gives when there was nothing to send. */
export const nothingToSave = Symbol('nothing to save')

export interface Saving {
  state: Readonly<Ref<SavingState>>
  /** Resolves with how it ended. */
  run(save: () => unknown): Promise<SavingState>
  /** The field holds another value now; how the last one fared is no longer of interest. */
  forget(): void
}

/** Saves of one field go to the server one after the other, so that the last edit is also the last to arrive. */
export function useSaving(): Saving {
  const reportFailure = inject(saveFailureKey, useServices().caseErrorHandler)
  const state = ref<SavingState>('idle')
  let last: Promise<unknown> | undefined
  let newest = 0

  async function attempt(save: () => unknown, before: Promise<unknown> | undefined): Promise<SavingState> {
    if (before) await before
    try {
      const answer = await save()
      if (answer === nothingToSave) return 'idle'
      return isRefusal(answer) ? 'refused' : 'saved'
    } catch (error) {
      reportFailure(error)
      return 'refused'
    }
  }

  function run(save: () => unknown): Promise<SavingState> {
    const number = ++newest
    state.value = 'saving'
    const attempted = attempt(save, last)
    last = attempted
    running.add(attempted)
    return attempted.then((end) => {
      running.delete(attempted)
      if (last === attempted) last = undefined
      if (number === newest) state.value = end
      return end
    })
  }

  function forget(): void {
    if (!last) state.value = 'idle'
  }

  return { state: readonly(state), run, forget }
}
