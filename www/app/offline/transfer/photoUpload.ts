/**
 * Every photo of the device takes the place of the server's. It is sent under a name made of its id, by which a later try knows it in
 * the server's list; the old one is deleted only when the new one is there.
 */
import { limitTo } from '../../media/store/queues.ts'
import { fileTags, type FileRecord } from '../../media/store/types.ts'
import { UnreadablePicture } from '../../media/store/uprightPhoto.ts'
import { onlineOf } from '../../shell/offlineRouting.ts'
import { gone } from '../../shell/serverRequests.ts'
import { isDeviceLink } from '../store/fileSystem.ts'
import type { OfflineCase, StoredFile } from '../store/types.ts'
import { TransferFailure, type Transfer } from './transfer.ts'

const filesOf = ({ services }: Transfer) => onlineOf(services.caseMediaService)
const nameOf = ({ services }: Transfer, { id, filename }: StoredFile): string =>
  services.mediaHelper.formLocalFileName(id, filename)

/** What the server has of a photo: the one that was downloaded, and those that were sent in its place. */
interface Found {
  old: FileRecord | undefined
  copies: FileRecord[]
}

async function lookUp(transfer: Transfer, photos: StoredFile[]): Promise<(photo: StoredFile) => Found> {
  const blocks = await transfer.step(filesOf(transfer).getFiles(transfer.caseId))
  const listed = blocks.flatMap(({ filesMetadata }) => filesMetadata)
  const added = listed.filter(({ id }) => !photos.some((photo) => photo.id === id))
  return (photo) => ({
    old: listed.find(({ id }) => id === photo.id),
    copies: added.filter(({ filename }) => filename === nameOf(transfer, photo)),
  })
}

const deleteMediaFile = (transfer: Transfer, fileId: string): Promise<void> =>
  gone(transfer.step(filesOf(transfer).deleteFile(transfer.caseId, fileId)))

function addressFor(transfer: Transfer, photo: StoredFile): string {
  const metadata = { ...filesOf(transfer)._defaultFileMetadata, ...photo }
  const tags = fileTags.filter((tag) => metadata[tag])
  return transfer.services.server.addressOf('contentStoreVehicleFiles', {
    vehicleId: transfer.caseId,
    filename: nameOf(transfer, photo),
    ...Object.fromEntries(fileTags.map((tag) => [tag, tags.includes(tag)])),
    properties: JSON.stringify({ stateassessment_item_id: String(photo.properties?.stateassessment_item_id ?? null) }),
    state_assessment: Boolean(photo.state_assessment),
    order: metadata.order,
    description: metadata.description,
    ...Object.fromEntries(tags.map((tag) => [`order_${tag}`, photo[`order_${tag}`] || 1])),
  })
}

async function uploadMediaFile(transfer: Transfer, file: File, photo: StoredFile): Promise<void> {
  const preparing = filesOf(transfer).prepare(file)
  const content = await transfer.step(preparing).catch((error: unknown) => {
    if (error instanceof UnreadablePicture) return file
    throw error
  })
  const options = { signal: transfer.signal, onProgress: () => transfer.stir() }
  await transfer.step(transfer.services.server.upload('POST', addressFor(transfer, photo), content, options))
}

async function readPhoto({ services }: Transfer, { link }: StoredFile): Promise<File | undefined> {
  if (!isDeviceLink(link) || !services.mediaHelper.isImage(link)) return undefined
  return services.fileSystem.getFile(link).catch((error: unknown) => void console.warn('A photo is unreadable', error))
}

async function syncPhoto(transfer: Transfer, photo: StoredFile, { old, copies }: Found): Promise<void> {
  if (copies.length === 0) {
    const file = await transfer.step(readPhoto(transfer, photo))
    if (!file) {
      // The server keeps its picture, and learns what was said about it here.
      if (old) await transfer.step(filesOf(transfer).updateFileMetadata(transfer.caseId, old.id, photo))
      else if (isDeviceLink(photo.link)) throw new TransferFailure('anywhere.failure.photoUnreadable')
      return
    }
    await uploadMediaFile(transfer, file, photo)
  }
  if (old) await deleteMediaFile(transfer, old.id)
}

/** Gives the server's record of each photo. A browser may repeat a request by itself; a copy made on purpose has another place. */
async function withoutRepeats(transfer: Transfer, photos: StoredFile[]): Promise<FileRecord[]> {
  const find = await lookUp(transfer, photos)
  const kept: FileRecord[] = []
  for (const { old, copies } of photos.map(find)) {
    const [first = old, ...others] = copies
    if (!first) continue
    kept.push(first)
    for (const { id } of others.filter(({ order }) => order === first.order)) await deleteMediaFile(transfer, id)
  }
  return kept
}

/** Fails unless the server has every photo once, and their order. */
export async function syncMediaFiles(transfer: Transfer, { mediaFiles, mediaTrash }: OfflineCase): Promise<void> {
  const { events } = transfer.services
  const photos = (mediaFiles?.PHOTO ?? []).toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))
  events.raise('transfer-media:start', { transfers: [transfer], all: photos.length })
  await Promise.all((mediaTrash?.PHOTO ?? []).map(({ id }) => deleteMediaFile(transfer, id)))
  if (photos.length === 0) return

  const find = await lookUp(transfer, photos)
  // More would fill the memory with pictures that only wait for a connection.
  const fewAtATime = limitTo(3)
  async function send(photo: StoredFile): Promise<void> {
    transfer.check()
    await syncPhoto(transfer, photo, find(photo))
    events.raise('transfer-media:progress')
  }
  const outcomes = await Promise.allSettled(photos.map((photo) => fewAtATime(() => send(photo))))
  const failed = outcomes.find((outcome) => outcome.status === 'rejected')
  if (failed) {
    events.raise('uploading-images:incomplete', {})
    throw failed.reason
  }
  const entries = (await withoutRepeats(transfer, photos)).map((envelope) => ({ envelope }))
  await transfer.step(filesOf(transfer).updateFilesOrder(transfer.caseId, entries))
}
