import { onScopeDispose } from 'vue'
import type { PhotoPlace } from '../grid/keptFiles.ts'
import type { OutgoingFile } from '../grid/outgoingFiles.ts'
import { fitsMask } from '../grid/useDropZone.ts'
import { fileTags, type FileRecord, type UploadMetadata } from '../store/types.ts'
import type { MediaChanges } from './changes.ts'
import type { MediaLists } from './lists.ts'
import { getNextOrderNumberForCategory, isShownOn, isTag } from './photoTabs.ts'
import type { MediaTabServices } from './services.ts'

/**
 * New files: from the camera, from the gallery, picked or dropped. The page stays usable while they are sent.
 * A page that numbers them in its own way gives `ownNumbers`.
 */
export function createAdding(
  services: MediaTabServices,
  lists: MediaLists,
  changes: MediaChanges,
  ownNumbers?: () => UploadMetadata,
) {
  const { caseMediaService, events, mediaHelper, messageService } = services
  const { caseId, view, outgoing } = lists
  let isOpen = true

  function show(file: FileRecord): void {
    lists.add(file)
    if (file.category !== 'PHOTO' || !isShownOn(view.photosCategory, file)) view.storedElsewhere.push(file.filename)
  }
  outgoing.onStored = show
  onScopeDispose(() => {
    isOpen = false
    if (outgoing.onStored === show) outgoing.onStored = undefined
  })

  // Transfers of all cases and pages are told to everybody.
  events.on('file-transfer:success', ({ fileMeta, response }) => {
    if (fileMeta.caseId === caseId && fileMeta.fileCategory) show(JSON.parse(response) as FileRecord)
  })

  /** Deletions leave gaps, and earlier files may still be on their way: new ones go behind them all. */
  function lastOrder(): number {
    const taken = [...view.files.PHOTO.map(({ envelope }) => envelope), ...outgoing.files]
    return Math.max(view.files.PHOTO.length, ...taken.map(({ order }) => order ?? 0))
  }

  /** Without their positions the server puts new photos last, as it must while the page doesn't know the others. */
  function positionsOf(order: number): UploadMetadata & { order: number } {
    const tab = view.photosCategory
    if (view.listing !== 'read') return { order: 0 }
    if (!isTag(tab)) return { order }
    return { order, [`order_${tab}`]: getNextOrderNumberForCategory(view.files.PHOTO, tab) + outgoing.files.length }
  }

  /** A new file gets the tag of the shown tab, and no other. */
  function metadataOf(order: number): UploadMetadata & { order: number } {
    const tags = Object.fromEntries(fileTags.map((tag) => [tag, tag === view.photosCategory]))
    return { ...tags, description: '', ...positionsOf(order), ...ownNumbers?.() }
  }

  /** Resolves when the file of the device is no longer needed. */
  function transfer(address: string): Promise<void> | undefined {
    if (!address) return undefined
    const filename = mediaHelper.parseFileNameFromUrl(address)
    const described = metadataOf(lastOrder())
    const metadata = { ...described, fileCategory: 'PHOTO', caseId, name: filename } as const
    async function send(onProgress: (part: number) => void): Promise<void> {
      const stop = events.onAppWide('file-transfer:progress', ({ percentage, fileMeta }) => {
        if (fileMeta?.name === filename) onProgress(Number(percentage) / 100)
      })
      await caseMediaService.transferFile(caseId, address, metadata).finally(stop)
    }
    return services.sendFromDevice(caseId, address, described, send)
  }

  /** Only a page that knows all photos may number them: one that is closed, or never got their list, doesn't. */
  async function numberAfter(tries: Promise<boolean>[]): Promise<void> {
    const isAnyStored = (await Promise.all(tries)).includes(true)
    if (isAnyStored && isOpen && view.listing === 'read' && !lists.isOffline()) await changes.closeGaps(['all'])
  }

  async function uploadFiles(files: readonly File[]): Promise<void> {
    view.storedElsewhere = []
    const next = lastOrder() + 1
    await numberAfter(files.map((file, position) => services.sendAndKeep(caseId, file, metadataOf(next + position))))
  }

  async function dropFiles(files: readonly File[]): Promise<void> {
    if (!lists.canEdit()) return
    const fits = (file: File): boolean => fitsMask(file, caseMediaService.getAcceptedFilesMask())
    const names = files.flatMap((file) => (fits(file) ? [] : file.name)).join(', ')
    if (names)
      void messageService.error('case.media.error.UploadFile.Title', 'case.media.error.FileType.Text', undefined, {
        names,
      })
    await uploadFiles(files.filter(fits))
  }

  const retry = (files: readonly OutgoingFile[]): Promise<void> =>
    numberAfter(files.map((file) => outgoing.retry(file)))

  const nextPlace = (): PhotoPlace => services.placeOf(caseId, metadataOf(lastOrder() + 1))

  return { transfer, uploadFiles, dropFiles, retry, nextPlace }
}
