import { onScopeDispose } from 'vue'
import type { Services } from '../../services.ts'
import type { Uploads } from '../../media/grid/uploads.ts'
import type { FileBlock, FileRecord, ListEntry } from '../../media/store/types.ts'
import { recogniseAll } from '../../media/store/pictureKinds.ts'
import { getNextOrderNumberForCategory } from '../../media/tab/photoTabs.ts'
import type { MediaServices } from '../../media/services.ts'
import type { CaseView } from './caseView.ts'

export type PhotoNeeds = Pick<Uploads, 'outgoingFilesOf' | 'sendAndKeep'> & {
  caseAnywhere: Pick<Services['caseAnywhere'], 'toOffline'>
  caseService: Pick<Services['caseService'], 'getSummary' | 'caseSummaryBlock'>
  config: { media: { images: { limits: { caseOverview: { maxImages: number } } } } }
  mediaHelper: Pick<MediaServices['mediaHelper'], 'getFileCategoryByMime' | 'isImage' | 'storedNameOf'>
}

/** The server needs a moment to count a new file. */
const summaryDelay = 1000

interface PhotoStrip {
  /** Takes over the files that belong to the report, as many as the strip holds of each category. */
  show(listing: readonly FileBlock[]): void
  upload(file: File): Promise<void>
  uploadFiles(files: Iterable<File> | null): Promise<void>
}

/** The photos and files on top of the overview. */
export function photoStrip(needs: PhotoNeeds, caseId: string, view: CaseView): PhotoStrip {
  const { caseService, mediaHelper } = needs
  const { maxImages } = needs.config.media.images.limits.caseOverview
  const filesOf = (category: string) => (view.mediaFiles[category] ??= [])
  /** Also the files that have no place in the strip. Unknown until their list is read. */
  let stored: ListEntry[] | undefined

  async function refreshSummary(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve, summaryDelay))
    const { content } = await caseService.getSummary(caseId, caseService.caseSummaryBlock.MEDIA)
    view.caseSummary.mediaSummary = content?.mediaSummary
  }

  const isShown = ({ id, category }: FileRecord): boolean =>
    filesOf(category).some(({ envelope }) => envelope.id === id)

  /** Also gets the files that another page has begun to send. */
  function showStored(envelope: FileRecord): void {
    const shown = filesOf(envelope.category)
    stored?.push({ envelope })
    if (envelope.assessment && !isShown(envelope)) {
      if (envelope.category === 'PHOTO' && shown.length === 0)
        view.caseSummary.vehicleSummary = { ...view.caseSummary.vehicleSummary, photo: envelope.link }
      if (shown.length < maxImages) shown.push({ envelope, isLoaded: false })
    }
    refreshSummary().catch((error: unknown) => console.warn('The files could not be counted', error))
  }
  const outgoing = needs.outgoingFilesOf(caseId)
  outgoing.onStored = showStored
  onScopeDispose(() => {
    if (outgoing.onStored === showStored) outgoing.onStored = undefined
  }, true)

  /** Behind all others, some of which may still be on their way. The server puts a file with the order 0 last. */
  function lastPlace(): { order: number; order_assessment?: number } {
    if (!stored) return { order: 0 }
    const taken = [...stored.map(({ envelope }) => envelope), ...outgoing.files]
    return {
      order: Math.max(0, ...taken.map(({ order }) => order ?? 0)) + 1,
      order_assessment: getNextOrderNumberForCategory(stored, 'assessment') + outgoing.files.length,
    }
  }

  const strip: PhotoStrip = {
    show(listing) {
      stored = listing.flatMap(({ filesMetadata }) => filesMetadata.map((envelope) => ({ envelope })))
      const isLoaded = needs.caseAnywhere.toOffline(caseId)
      for (const { name, filesMetadata } of listing) {
        const chosen = filesMetadata.filter((file) => file.assessment === true && !isShown(file))
        filesOf(name).push(...chosen.map((envelope) => ({ envelope, isLoaded })))
        filesOf(name).splice(maxImages)
      }
    },

    async upload(file) {
      const isPhoto = mediaHelper.isImage(mediaHelper.storedNameOf(file))
      const category = isPhoto ? 'PHOTO' : mediaHelper.getFileCategoryByMime(file.type)
      const waiting = view.mediaFilesPreloaders[category] ?? 0
      const hasPlaceholder = filesOf(category).length + waiting <= maxImages
      if (hasPlaceholder) view.mediaFilesPreloaders[category] = waiting + 1
      await needs.sendAndKeep(caseId, file, lastPlace())
      if (hasPlaceholder) view.mediaFilesPreloaders[category]! -= 1
    },

    async uploadFiles(files) {
      for (const file of await recogniseAll(files ?? [])) void strip.upload(file)
    },
  }
  return strip
}
