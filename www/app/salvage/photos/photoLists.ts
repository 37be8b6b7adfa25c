import { onScopeDispose, reactive, toRef, watch } from 'vue'
import { usesPush } from '../../distribution/usesPush.ts'
import { QvLongPoller } from '../../entities/longPoller.ts'
import type { ListEntry } from '../../media/store/types.ts'
import { createLists, idOf } from '../../media/tab/lists.ts'
import type { MediaTabServices } from '../../media/tab/services.ts'

/** The server asks the anonymisation service as often, and gives up one try earlier. */
const pause = 10_000
const tries = 19

export type PhotoLists = ReturnType<typeof usePhotoLists>

/** The photos of a case in two lists: those that go with the offer, in its order, and the others. Each photo is in one of them. */
export function usePhotoLists(services: MediaTabServices, caseId: string) {
  const { caseMediaService, events } = services
  const lists = createLists(services, caseId)
  const { view } = lists
  view.photosCategory = 'salvage'
  const files = reactive({ salvage: toRef(view, 'filteredList'), available: [] as ListEntry[] })
  let isOpen = true

  /** The others keep their places on screen; one that leaves the offer goes behind them. */
  function collectAvailable(): void {
    const places = new Map(files.available.map((entry, place) => [idOf(entry), place]))
    const placeOf = (entry: ListEntry): number => places.get(idOf(entry)) ?? places.size
    const offered = new Set(files.salvage.map(idOf))
    files.available = view.files.PHOTO.filter((entry) => !offered.has(idOf(entry))).toSorted(
      (a, b) => placeOf(a) - placeOf(b),
    )
  }
  watch(() => view.filteredList, collectAvailable, { flush: 'sync' })

  async function listPhotos(): Promise<void> {
    if ((await lists.listFiles()) && !stopMediaServicePolling()) mediaServicePoller.activate()
  }

  async function takeNews(write: (all: ListEntry[], shown: ListEntry[]) => unknown): Promise<void> {
    await write(view.files.PHOTO, view.filteredList)
    lists.filterList()
  }

  const stopMediaServicePolling = (): boolean =>
    !isOpen ||
    usesPush() ||
    !view.files.PHOTO.some(({ envelope }) => caseMediaService.isProcessingMediaServices(envelope))
  const look = () => takeNews((all, shown) => caseMediaService.mediaServiceUpdate(caseId, all, shown))
  const mediaServicePoller = new QvLongPoller(look, stopMediaServicePolling, pause, tries)
  onScopeDispose(() => {
    isOpen = false
    if (mediaServicePoller.active) mediaServicePoller.deactivate()
  })

  async function anonymize(entries: readonly ListEntry[]): Promise<void> {
    await takeNews((all, shown) => caseMediaService.anonymizePhotos(caseId, entries, all, shown))
    if (!stopMediaServicePolling()) mediaServicePoller.restart()
  }

  // The frame names no case, and comes for all of the user's.
  events.on('socket:media_service.processed', ({ data }) => {
    const known = new Set(view.files.PHOTO.map(idOf))
    const own = [data ?? []].flat().filter(({ id, original_id }) => known.has(original_id ?? id))
    void takeNews((all, shown) => caseMediaService.handleAnonymizeResponse(own, all, shown))
  })

  return {
    ...lists,
    files,
    listing: toRef(view, 'listing'),
    getSalvageImageList: (): ListEntry[] => files.salvage,
    getMainImageList: (): ListEntry[] => files.available,
    brighterAIisActive: caseMediaService.brighterAIisActive(),
    mediaServicePoller,
    listPhotos,
    anonymize,
  }
}
