import { computed, shallowRef, watch, type ComputedRef } from 'vue'
import { pagesWithEntries } from '../fields/keptEntries.ts'
import { keptFiles } from '../media/grid/keptFiles.ts'
import { userHere } from '../shell/storageService.ts'
import { useServices } from '../useServices.ts'

/** The ids of the cases of which this device has entries, marked damage or photos that the server lacks. */
export function useWaitingCases(): ComputedRef<Set<unknown>> {
  const { navigation, server, storage } = useServices()
  const stored = storage.getStorage()
  const withFiles = shallowRef<string[]>([])
  const readFiles = async (): Promise<void> => {
    const start = `${userHere(stored)}/`
    withFiles.value = (await keptFiles.ownersFrom(start)).map((owner) => owner.slice(start.length).split('/')[0]!)
  }
  watch(
    () => server.changes.ended,
    (_, __, onCleanup) => {
      // A file leaves the device a moment after its answer.
      const timer = setTimeout(() => void readFiles().catch(console.warn), 500)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  const caseOf = (page: string): unknown => navigation.router.resolve(page).params.caseId
  return computed(() => new Set([...pagesWithEntries(stored).map(caseOf), ...withFiles.value]))
}
