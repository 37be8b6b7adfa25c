import type { Services } from '../../services.ts'
import type { FileBlock } from '../../media/store/types.ts'
import type { MediaServices } from '../../media/services.ts'
import { UnreadablePicture } from '../../media/store/uprightPhoto.ts'
import type { CaseView } from './caseView.ts'

export type PhotoNeeds = {
  caseAnywhere: Pick<Services['caseAnywhere'], 'toOffline'>
  caseMediaService: Pick<MediaServices['caseMediaService'], 'uploadFile'>
  caseService: Pick<Services['caseService'], 'getSummary' | 'caseSummaryBlock'>
  config: { media: { images: { limits: { caseOverview: { maxImages: number } } } } }
  /** Holds a file that was not stored for another try. */
  keepUnsent?: (caseId: string, file: File, metadata: { order: number }) => void
  mediaHelper: Pick<MediaServices['mediaHelper'], 'getFileCategoryByMime'>
  messageService: Pick<Services['messageService'], 'error'>
}

/** The server needs a moment to count a new file. */
const summaryDelay = 1000

export interface PhotoStrip {
  /** Takes over the files that belong to the report, as many as the strip holds of each category. */
  show(listing: readonly FileBlock[]): void
  upload(file: File): Promise<void>
  uploadFiles(files: Iterable<File> | null): void
}

/** The photos and files on top of the overview. */
export function photoStrip(needs: PhotoNeeds, caseId: string, view: CaseView): PhotoStrip {
  const { caseMediaService, caseService, mediaHelper, messageService } = needs
  const { maxImages } = needs.config.media.images.limits.caseOverview
  const filesOf = (category: string) => (view.mediaFiles[category] ??= [])

  async function refreshSummary(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve, summaryDelay))
    const { content } = await caseService.getSummary(caseId, caseService.caseSummaryBlock.MEDIA)
    view.caseSummary.mediaSummary = content?.mediaSummary
  }

  const strip: PhotoStrip = {
    show(listing) {
      const isLoaded = needs.caseAnywhere.toOffline(caseId)
      for (const { name, filesMetadata } of listing) {
        const chosen = filesMetadata.filter(({ assessment }) => assessment === true)
        filesOf(name).push(...chosen.slice(0, maxImages).map((envelope) => ({ envelope, isLoaded })))
      }
    },

    async upload(file) {
      const category = mediaHelper.getFileCategoryByMime(file.type)
      const order = filesOf(category).length
      const waiting = view.mediaFilesPreloaders[category] ?? 0
      const hasPlaceholder = order + waiting <= maxImages
      if (hasPlaceholder) view.mediaFilesPreloaders[category] = waiting + 1
      try {
        const { data: envelope } = await caseMediaService.uploadFile(caseId, file, { order })
        const stored = envelope.category
        const shown = filesOf(stored)
        if (stored === 'PHOTO' && shown.length === 0)
          view.caseSummary.vehicleSummary = { ...view.caseSummary.vehicleSummary, photo: envelope.link }
        if (shown.length < maxImages) shown.push({ envelope, isLoaded: false })
        refreshSummary().catch((error: unknown) => console.warn('The files could not be counted', error))
      } catch (error) {
        const title = 'case.media.error.UploadFile.Title'
        if (error instanceof UnreadablePicture)
          await messageService.error(title, 'case.media.error.NoPicture.Text', undefined, { name: file.name })
        else {
          needs.keepUnsent?.(caseId, file, { order })
          await messageService.error(title, 'case.media.error.UploadFile.Text', error)
        }
      } finally {
        if (hasPlaceholder) view.mediaFilesPreloaders[category]! -= 1
      }
    },

    uploadFiles(files) {
      for (const file of files ?? []) void strip.upload(file)
    },
  }
  return strip
}
