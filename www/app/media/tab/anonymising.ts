import { onScopeDispose } from 'vue'
import { QvLongPoller } from '../../entities/longPoller.ts'
import type { ListEntry } from '../store/types.ts'
import type { MediaLists } from './lists.ts'
import type { MediaTabServices } from './services.ts'

/** The server asks the outside service as often, and gives up one try earlier. */
const pause = 10_000
const tries = 19

/** Sends photos to be anonymised, and looks for the results while the page is open. */
export function createAnonymising({ caseMediaService }: MediaTabServices, lists: MediaLists) {
  const { caseId, view } = lists
  const isDone = (): boolean =>
    !view.files.PHOTO.some(({ envelope }) => caseMediaService.isProcessingMediaServices(envelope))
  let isOpen = true

  async function look(): Promise<void> {
    await caseMediaService.mediaServiceUpdate(caseId, view.files.PHOTO, view.filteredList)
    // The shown list still has the old entry of a photo that failed, and with it its spinner.
    if (isDone() || mediaServicePoller.counter >= tries) lists.filterList()
  }
  const mediaServicePoller: QvLongPoller = new QvLongPoller(look, () => !isOpen || isDone(), pause, tries)
  onScopeDispose(() => {
    isOpen = false
    if (mediaServicePoller.active) mediaServicePoller.deactivate()
  })

  return {
    brighterAIisActive: caseMediaService.brighterAIisActive(),
    mediaServicePoller,
    anonymize: (entries: readonly ListEntry[]): Promise<void> =>
      lists.track(
        caseMediaService.anonymizePhotos(caseId, entries, view.files.PHOTO, view.filteredList, mediaServicePoller),
      ),
    /** For photos that were sent during an earlier visit. */
    resumePolling: (): void => void (isDone() || mediaServicePoller.activate()),
  }
}
