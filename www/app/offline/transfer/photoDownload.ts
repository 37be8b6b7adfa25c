import { checkedName } from '../store/device.ts'
import { plainCopy } from '../store/merging.ts'
import type { StoredFile, StoredFiles } from '../store/types.ts'
import { onDevice, type Transfer } from './transfer.ts'

/** In milliseconds. */
const timeFor = (photoCount: number): number => (photoCount + 15) * 1000

export async function getMediaFiles(transfer: Transfer): Promise<StoredFiles> {
  const files: StoredFiles = { PHOTO: [], VIDEO: [], AUDIO: [], MISC: [] }
  for (const { name, filesMetadata } of await transfer.step(
    transfer.services.caseMediaService.getFiles(transfer.caseId),
  ))
    files[name] = [...(files[name] ?? []), ...plainCopy(filesMetadata)]
  return files
}

/** Nothing for a photo that can't be had, or can't be named on the device. */
async function fetchPhoto({ services }: Transfer, photo: StoredFile, signal: AbortSignal) {
  try {
    const name = services.mediaHelper.formLocalFileName(photo.id, photo.filename)
    name.split('.').forEach(checkedName)
    const content = await services.server.getFile(photo.link, signal)
    // The sign-in page of a hotel's network would later take the photo's place on the server.
    if (!content.type.startsWith('image/')) throw new Error(`The answer is of the type "${content.type}"`)
    return { name, content }
  } catch (error) {
    if (!signal.aborted) console.warn('A photo stays on the server', error)
    return undefined
  }
}

/** Stores the photos and points their records at the files. Those that don't come in time keep the server's link; gives their number. */
export async function downloadMedia(transfer: Transfer, photos: StoredFile[]): Promise<number> {
  const { caseId, services } = transfer
  const { events, fileSystem } = services
  events.raise('transfer-media:start', { transfers: [transfer], all: photos.length })
  const stop = new AbortController()
  const stopFetching = (): void => stop.abort()
  transfer.signal.addEventListener('abort', stopFetching)
  const failSafe = setTimeout(stopFetching, timeFor(photos.length))

  async function bring(photo: StoredFile, idx: number): Promise<void> {
    const fetched = await fetchPhoto(transfer, photo, stop.signal)
    transfer.check()
    if (!fetched) return
    const { localURL } = await onDevice(fileSystem.writeBlob(`${caseId}/${fetched.name}`, fetched.content))
    transfer.check()
    Object.assign(photo, { link: localURL, isLoaded: true })
    events.raise('transfer-media:progress', { localPath: localURL, idx })
  }

  const giveUp = (failure: unknown): void => transfer.cancel(failure)
  await onDevice(fileSystem.requestQuota(250).then(() => fileSystem.createFolder(caseId))).catch(giveUp)
  await Promise.all(photos.map((photo, idx) => bring(photo, idx).catch(giveUp)))
  clearTimeout(failSafe)
  // A write that was under way at the cancel has brought the folder back.
  if (transfer.signal.aborted && transfer.hasStore) await fileSystem.deleteFolder(caseId, true).catch(() => {})
  transfer.check()

  const missing = photos.filter(({ isLoaded }) => !isLoaded).length
  if (missing > 0) events.raise('transfer-media:incomplete', {})
  else events.raise('transfer-media:done')
  return missing
}
