import type { PhotoPlace } from '../../media/grid/keptFiles.ts'
import type { OutgoingFiles } from '../../media/grid/outgoingFiles.ts'
import { createUploads, type Uploads } from '../../media/grid/uploads.ts'
import type { MediaServices } from '../../media/services.ts'
import { readLocalFile } from '../../media/store/localFiles.ts'
import { createTurns } from '../../shell/turns.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { dataOf, type StateAssessmentService } from '../stateAssessmentService.ts'
import type { ImageRecord } from '../types.ts'

/** Uploads are kept by case; each position counts as a case of its own there. */
const placeOf = ({ data }: CheckPosition): string => `${data.vehicle_id}/${data.id}`
const idsIn = (place: string) => place.split('/') as [caseId: string, itemId: string]

/** Answers come in any order. */
function addImage({ data }: CheckPosition, image: ImageRecord): void {
  const images = (data.images ??= [])
  if (images.some(({ id }) => id === image.id)) return
  const later = images.findIndex(({ order = 0 }) => order > (image.order ?? Infinity))
  images.splice(later < 0 ? images.length : later, 0, image)
}

/** The new photos of the check positions. Like all others they stay on the device until the server has them. */
export function createPositionUploads(
  media: MediaServices,
  service: StateAssessmentService,
  ofCase: Pick<Uploads, 'sendAndKeep'>,
) {
  const { caseMediaService, mediaHelper } = media

  async function storedImages(place: string): Promise<ImageRecord[]> {
    const [caseId, itemId] = idsIn(place)
    const definitions = dataOf(await service.getCaseStateAssessment(caseId))?.process_definitions ?? []
    return definitions.flatMap(({ items = [] }) => items).find(({ data }) => data?.id === itemId)?.data?.images ?? []
  }

  const uploads = createUploads({
    ...media,
    caseMediaService: {
      getFiles: async (place) => [{ name: 'PHOTO', filesMetadata: await storedImages(place) }],
      isUploadOf: (...compared) => caseMediaService.isUploadOf(...compared),
      async uploadFile(place, file, { order = 1 } = {}, onProgress) {
        const typed = file.type ? file : new File([file], file.name, { type: mediaHelper.getMimeType(file) })
        const prepared = caseMediaService.prepare(typed)
        const image = { filename: mediaHelper.storedNameOf(file), order, description: '' }
        const data = await service.saveCaseStateAssessmentItemImage(...idsIn(place), image, prepared, {
          onProgress: (progress) => onProgress?.({ ...progress, config: { data: file } }),
        })
        return { data }
      },
    },
  })

  /** From now on the stored ones join this entity; a page that is built anew has others. */
  function outgoingOf(position: CheckPosition): OutgoingFiles {
    const outgoing = uploads.outgoingFilesOf(placeOf(position))
    outgoing.onStored = (image) => addImage(position, image)
    return outgoing
  }

  /** Photos that are still on their way have their numbers already. */
  function nextOrder(position: CheckPosition): number {
    const { images = [] } = position.data
    return Math.max(images.length, ...[...images, ...outgoingOf(position).files].map(({ order = 0 }) => order)) + 1
  }

  const inTurn = createTurns()
  async function passOn(caseId: string, outgoing: OutgoingFiles): Promise<void> {
    for (const file of outgoing.failed) {
      const { content, filename, state } = file
      const blob = typeof content === 'string' ? await readLocalFile(content) : content
      // The order 0 stands for the last place. If this try fails, the case's photos offer the next.
      if (state === 'failed')
        ofCase
          .sendAndKeep(caseId, new File([blob], filename, { type: blob.type }), { order: 0 })
          .catch(media.reportFailure)
      outgoing.remove(file)
    }
  }

  return {
    outgoingOf,
    /** `place` names case and position. */
    readLeft: (place: string): void => void uploads.outgoingFilesOf(place),
    nextPlace: (position: CheckPosition): PhotoPlace =>
      uploads.placeOf(placeOf(position), { order: nextOrder(position) }),

    /** The unsent photos of positions that exist no more become photos of the case, as the stored ones do. */
    passOnToCase: (caseId: string, existing: CheckPosition[]): Promise<void> =>
      inTurn(caseId, async () => {
        for (const itemId of await uploads.partsOf(caseId))
          if (!existing.some(({ data }) => data.id === itemId))
            await passOn(caseId, uploads.outgoingFilesOf(`${caseId}/${itemId}`))
      }),

    /** Tells whether the first try has stored the photo. */
    upload: (position: CheckPosition, file: File): Promise<boolean> =>
      uploads.sendAndKeep(placeOf(position), file, { order: nextOrder(position) }),

    /** Sends a file of the device. Resolves when that file is no longer needed. */
    async transfer(position: CheckPosition, address: string): Promise<void> {
      if (!address) return
      const [place, order] = [placeOf(position), nextOrder(position)]
      await uploads.sendFromDevice(place, address, { order }, () =>
        service.saveCaseStateAssessmentItemImageFromUri(...idsIn(place), order, '', address),
      )
    },
  }
}
