import { watch } from 'vue'
import type { AppState } from '../shell/appState.ts'
import { isGone } from '../shell/serverRequests.ts'
import { serverToken, userHere, type StorageService } from '../shell/storageService.ts'
import { createTurns } from '../shell/turns.ts'
import type { ZAVZidadInstance } from './zavZidadInstance.ts'

interface Needs {
  state: Pick<AppState, 'online' | 'isPartSelectionOpen'>
  storage: Pick<StorageService, 'getStorage'>
  zavZidadInstance: Pick<ZAVZidadInstance, 'undoLateUploads'>
}

/** Seconds after the upload, and after each start of the app. */
const looksAfter = [5, 15, 30, 60, 120, 300]
/** Milliseconds after which a contract that can't be looked at is given up. */
const longestMemory = 7 * 24 * 60 * 60_000

/**
 * Marked damage whose upload got no answer is sent again. Should the first upload arrive after that, the contract has the damage twice,
 * and everybody else sees a wrong total. So the app looks for it by itself, on whatever page the user is.
 */
export function watchLateUploads({ state, storage, zavZidadInstance }: Needs, looks = looksAfter): void {
  const stored = storage.getStorage()
  const inTurn = createTurns()
  const ownNotes = () =>
    Object.entries(stored.lateUploads ?? {}).filter(([, { userId }]) => userId === userHere(stored))

  function forget(contractId: string): void {
    const { [contractId]: _, ...others } = stored.lateUploads ?? {}
    stored.lateUploads = others
  }

  async function look(): Promise<void> {
    for (const [contractId, { caseId, at }] of ownNotes()) {
      try {
        if (!(await zavZidadInstance.undoLateUploads(contractId, caseId))) forget(contractId)
      } catch (error) {
        console.warn('A contract could not be checked for work that came twice', error)
        if (isGone(error) || Date.now() - at > longestMemory) forget(contractId)
      }
    }
  }

  const lastNote = (): number => Math.max(0, ...ownNotes().map(([, { at }]) => at))
  // The open part selection knows only what it has fetched.
  const canLook = (): boolean => state.online && !state.isPartSelectionOpen && serverToken(stored) !== undefined
  watch(
    () => canLook() && lastNote(),
    (isDue, _, onCleanup) => {
      if (!isDue) return
      const timers = looks.map((seconds) => setTimeout(() => void inTurn('look', look), seconds * 1000))
      onCleanup(() => timers.forEach(clearTimeout))
    },
    { immediate: true },
  )
}
