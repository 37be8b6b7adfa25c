import { onScopeDispose, reactive, ref } from 'vue'
import { usesPush } from '../../distribution/usesPush.ts'
import { QvLongPoller } from '../../entities/longPoller.ts'
import type { FileRecord, ListEntry } from '../../media/store/types.ts'
import type { PushFrame } from '../../shell/pushSocket.ts'
import type { SalvageServices } from '../services.ts'

/** The server asks the anonymisation service as often, and gives up one try earlier. */
const pause = 10_000
const tries = 19

export type PhotoLists = ReturnType<typeof usePhotoLists>

/** The photos of a case in two lists: those that go with the offer, and the others. Each photo is in one of them. */
export function usePhotoLists(services: SalvageServices, caseId: string) {
  const { caseAnywhere, caseMediaService, events, messageService } = services
  const files = reactive({ salvage: [] as ListEntry[], available: [] as ListEntry[] })
  const listing = ref<'loading' | 'read' | 'failed'>('loading')
  const allPhotos = (): ListEntry[] => [...files.available, ...files.salvage]
  let isOpen = true

  /** Puts the entry where its tag says: in the place of the same photo, else at the end. */
  function place(entry: ListEntry): void {
    const [own, other] = entry.envelope.salvage ? [files.salvage, files.available] : [files.available, files.salvage]
    const placeIn = (list: ListEntry[]): number => list.findIndex(({ envelope }) => envelope.id === entry.envelope.id)
    if (placeIn(other) >= 0) other.splice(placeIn(other), 1)
    own[placeIn(own) < 0 ? own.length : placeIn(own)] = entry
  }

  async function listPhotos(): Promise<void> {
    listing.value = 'loading'
    try {
      const photos = (await caseMediaService.getFiles(caseId)).find(({ name }) => name === 'PHOTO')?.filesMetadata ?? []
      for (const envelope of photos) place({ envelope, isLoaded: caseAnywhere.toOffline(caseId) })
    } catch (failure) {
      listing.value = 'failed'
      return messageService.error(
        'case.media.error.RetrieveFiles.Title',
        'case.media.error.RetrieveFiles.Text',
        failure,
      )
    }
    listing.value = 'read'
    events.broadcast('files:loaded')
    if (!stopMediaServicePolling()) mediaServicePoller.activate()
  }

  /** The media service writes its news into a list of all photos, which this page doesn't have. */
  async function takeNews(write: (all: ListEntry[], shown: ListEntry[]) => unknown): Promise<void> {
    const all = allPhotos()
    const before = new Set(all)
    await write(all, files.salvage)
    for (const entry of all) if (!before.has(entry)) place(entry)
  }

  const stopMediaServicePolling = (): boolean =>
    !isOpen || usesPush() || !allPhotos().some(({ envelope }) => caseMediaService.isProcessingMediaServices(envelope))
  const look = () => takeNews((all, shown) => caseMediaService.mediaServiceUpdate(caseId, all, shown))
  const mediaServicePoller = new QvLongPoller(look, stopMediaServicePolling, pause, tries)
  onScopeDispose(() => {
    isOpen = false
    if (mediaServicePoller.active) mediaServicePoller.deactivate()
  })

  async function anonymize(entries: readonly ListEntry[]): Promise<void> {
    await takeNews((all, shown) => caseMediaService.anonymizePhotos(caseId, entries, all, shown))
    if (!stopMediaServicePolling()) mediaServicePoller.activate()
  }

  // The frame names no case, and comes for all of the user's.
  events.on('socket:media_service.processed', (frame) => {
    const known = new Set(allPhotos().map(({ envelope }) => envelope.id))
    const records = [((frame as PushFrame | undefined)?.data ?? []) as FileRecord[]].flat()
    const own = records.filter(({ id, original_id }) => known.has(original_id ?? id))
    void takeNews((all, shown) => caseMediaService.handleAnonymizeResponse(own, all, shown))
  })

  return {
    files,
    listing,
    getSalvageImageList: (): ListEntry[] => files.salvage,
    getMainImageList: (): ListEntry[] => files.available,
    brighterAIisActive: caseMediaService.brighterAIisActive(),
    mediaServicePoller,
    place,
    listPhotos,
    anonymize,
  }
}
