/*
 * Keeps the photos of a stored case on the device: lists, adds, edits, moves, copies and deletes
 * them. A photo is a file in the case's folder and a record under mediaFiles.PHOTO that links to
 * it. New photos go through add, which queues them by case for addNow; changed contents go through
 * replaceContent. Both write the file, then bring the record up to date, and then save the store.
 */
import { generateId } from '../../entities/ids.ts'
import type { CaseFileStore } from '../../media/store/caseFileStore.ts'
import type { MediaHelper } from '../../media/store/mediaHelper.ts'
import {
  OnlyPhotosOffline,
  type FileRecord,
  type TransferSuccess,
  type UploadMetadata,
} from '../../media/store/types.ts'
import { PictureOfOtherKind } from '../../media/store/uprightPhoto.ts'
import type { AppEvents } from '../../shell/events.ts'
import { createTurns } from '../../shell/turns.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { isDeviceLink, type FileEntry, type FileSystem } from '../store/fileSystem.ts'
import { mergeInto } from '../store/merging.ts'
import { timeStamp } from '../store/stamps.ts'
import type { StoredFile } from '../store/types.ts'
import { caseOf, ok, rewrite } from './contract.ts'
import { _fixOrder, lastInItsTags, movedTo, nextOrder } from './photoOrder.ts'

interface Needs {
  caseOffline: CaseOffline
  fileSystem: FileSystem
  events: Pick<AppEvents, 'broadcast'>
  mediaHelper: MediaHelper
}

const hasId = (id: string | undefined) => (photo: StoredFile) => String(photo.id) === String(id)

/** The photos of a stored case. A file is written before the record that names it, and deleted after it. */
export function CaseMediaServiceOffline(needs: Needs, online: Pick<CaseFileStore, 'prepare' | '_defaultFileMetadata'>) {
  const { caseOffline: store, fileSystem, events, mediaHelper } = needs
  const photosOf = (caseId: string): StoredFile[] => caseOf(store, caseId).mediaFiles?.PHOTO ?? []
  const setPhotos = (caseId: string, photos: StoredFile[]) =>
    store.replaceCaseProperty(caseId, 'mediaFiles.PHOTO', photos)
  const nameOf = ({ id, filename }: Pick<FileRecord, 'id' | 'filename'>): string =>
    mediaHelper.formLocalFileName(id, filename)

  function photoOf(caseId: string, id: string | undefined): StoredFile {
    const photo = photosOf(caseId).find(hasId(id))
    if (!photo) throw new Error('The case has no such photo')
    return photo
  }

  function changePhoto(caseId: string, id: string, change: Partial<StoredFile>): void {
    const photos = photosOf(caseId).map((photo) => (hasId(id)(photo) ? { ...photo, ...change } : photo))
    setPhotos(caseId, photos)
  }

  /** Stores a new file, and behind the photos that the case has by then its record. A failure leaves nothing that a second try would double. */
  async function addNow(
    caseId: string,
    name: string,
    content: Blob,
    describe: (fresh: StoredFile, others: StoredFile[]) => StoredFile,
    { repairOrder = false } = {},
  ): Promise<StoredFile> {
    const id = generateId()
    const { name: filename, localURL: link } = await fileSystem.storeIn(caseId, nameOf({ id, filename: name }), content)
    await fileSystem.prepareAddress(link)
    // The list is read here, after the file has been written, so photos added or deleted in the
    // meantime are counted. Held orders 1, 1, 2 become 1, 2, 3 under repairOrder, and the new
    // photo gets 4.
    const photo = rewrite(store, caseId, (record) => {
      const held = record.mediaFiles?.PHOTO ?? []
      const photos = repairOrder ? _fixOrder(held) : held
      const fresh = {
        id,
        filename,
        link,
        category: 'PHOTO',
        lastmodified: timeStamp(),
        order: nextOrder(photos),
      } as const
      // The id and link come last because describe may mix in those of the caller's metadata; the
      // record must name the file just written.
      const added = { ...describe(fresh, photos), id, link }
      record.mediaFiles = { ...record.mediaFiles, PHOTO: [...photos, added] }
      return added
    })
    // The record is already in the store when saving fails, so it is filtered out of the list as
    // it then stands, and the file is deleted. A failed deletion is just logged, so the caller
    // gets the error of the save.
    await store.save().catch(async (error: unknown) => {
      setPhotos(
        caseId,
        photosOf(caseId).filter((other) => other.id !== id),
      )
      await fileSystem.deleteFile(link).catch(console.warn)
      throw error
    })
    return photo
  }

  // addNow takes the next order after waiting for the file, so without a queue a small photo
  // picked later would pass a large one and get its place.
  const inTurn = createTurns()
  /** Photos picked at once stand in the order of picking, however long each takes to write. */
  const add = (...[caseId, ...photo]: Parameters<typeof addNow>): Promise<StoredFile> =>
    inTurn(caseId, () => addNow(caseId, ...photo))

  /** A new photo has the tags that the server would give it. */
  const described = (
    fresh: StoredFile,
    { caseId: _case, fileCategory: _list, name: _name, ...metadata }: UploadMetadata,
  ) => mergeInto({ ...online._defaultFileMetadata, description: 'Offline Photo', version: 0, ...fresh }, metadata)

  async function replaceContent(caseId: string, id: string | undefined, content: Blob): Promise<FileEntry> {
    const photo = photoOf(caseId, id)
    // The file goes first: if the device is full this throws, and the record stays as it was.
    const entry = await fileSystem.storeIn(caseId, nameOf(photo), content)
    // Its download had failed: only this link makes the upload send the edit.
    if (photo.link !== entry.localURL) changePhoto(caseId, photo.id, { link: entry.localURL })
    await store.save()
    return entry
  }

  return {
    async getFiles(caseId: string) {
      const links = photosOf(caseId).map(({ link }) => link)
      await Promise.all(links.filter(isDeviceLink).map((link) => fileSystem.prepareAddress(link)))
      return [{ name: 'PHOTO', filesMetadata: photosOf(caseId) }]
    },

    async uploadFile(caseId: string, file: File, metadata: UploadMetadata = {}) {
      const filename = mediaHelper.storedNameOf(file)
      if (!mediaHelper.isImage(filename)) throw new OnlyPhotosOffline()
      // The fresh order is put in again behind the metadata, since a caller's order, such as 0,
      // would otherwise win.
      const describe = (fresh: StoredFile) =>
        described({ ...fresh, filename, local: true }, { ...metadata, order: fresh.order })
      const photo = await online.prepare(file).catch((error: unknown) => {
        // The check above is on the stored name, which can differ from the file's own. A picture
        // of another kind whose own name is no image name is refused like any other file; other
        // errors pass unchanged.
        throw error instanceof PictureOfOtherKind && !mediaHelper.isImage(file.name) ? new OnlyPhotosOffline() : error
      })
      return ok({ data: await add(caseId, filename, photo, describe, { repairOrder: true }) })
    },

    async transferFile(caseId: string, address: string, fileMeta: UploadMetadata = {}): Promise<TransferSuccess> {
      const file = await fileSystem.getFileFromLocalFileSystemURL(address)
      // A browser's camera gives an address without a name.
      const name = mediaHelper.isImage(file.name) ? file.name : 'photo.jpg'
      const photo = await add(caseId, name, file, (fresh) => described(fresh, fileMeta))
      // The answer has the form of a finished transfer, with the record as JSON text. It goes out
      // after add has saved, so listeners do not hear of a photo that failed.
      const answer = { response: JSON.stringify(photo), responseCode: 200, fileMeta }
      events.broadcast('file-transfer:success', answer)
      return answer
    },

    async uploadFile64(
      caseId: string,
      dataUrl: string,
      { id, assessment, salvage }: UploadMetadata,
      isForSalvage = false,
    ) {
      const source = photoOf(caseId, id)
      const content = mediaHelper.dataURItoBlob(dataUrl)
      // For salvage a new photo is added with the source's fields but the given tags, and the
      // source stays as it is; otherwise the source's own picture is overwritten.
      if (isForSalvage)
        return void (await add(caseId, source.filename, content, (fresh, others) =>
          lastInItsTags({ ...source, ...fresh, assessment, salvage }, others),
        ))
      await replaceContent(caseId, id, content)
      changePhoto(caseId, source.id, { lastmodified: timeStamp(), salvage })
      await store.save()
    },

    updateFile64: (caseId: string, base64: string, { id }: FileRecord) =>
      replaceContent(caseId, id, mediaHelper.b64toBlob(base64, 'image/jpeg')),

    /** The page's record may be older than the store's: it does not say where the file lies, nor its place unless it is moved. */
    updateFileMetadata(caseId: string, fileId: string, given: FileRecord, reorder = false): void {
      // When moving, orders 1, 3, 4 are first made 1, 2, 3, so that given.order is a place in a
      // list without gaps. An order of 0 moves nothing, and an unknown id changes no photo.
      const photos = reorder ? _fixOrder(photosOf(caseId)) : photosOf(caseId)
      const position = photos.findIndex(hasId(fileId))
      const stored = photos[position]
      if (!stored) return
      const photo = (photos[position] = { ...given, link: stored.link, order: stored.order })
      setPhotos(caseId, reorder && given.order ? movedTo(photos, photo, given.order) : photos)
    },

    async deleteFile(caseId: string, fileId: string): Promise<void> {
      const { mediaFiles, mediaTrash } = caseOf(store, caseId)
      const photo = mediaFiles?.PHOTO?.find(hasId(fileId))
      if (photo) {
        setPhotos(
          caseId,
          mediaFiles!.PHOTO!.filter((other) => other !== photo),
        )
        store.replaceCaseProperty(caseId, 'mediaTrash.PHOTO', _fixOrder([...(mediaTrash?.PHOTO ?? []), photo]))
      }
      // The deletion is saved before the file goes: should saving fail, the file is still there
      // for the record saved earlier. An id that is not found is no error.
      await store.save()
      // A file that stays goes with the case's folder.
      if (isDeviceLink(photo?.link)) await fileSystem.deleteFile(photo.link).catch(console.warn)
    },

    async copyFile(caseId: string, fileId: string): Promise<StoredFile> {
      const source = photoOf(caseId, fileId)
      const content = await fileSystem.getFile(`${caseId}/${nameOf(source)}`)
      // The fresh fields overlay the source's, so the copy has its own id, link and order and can
      // outlive the source.
      return add(caseId, source.filename, content, (fresh, others) => lastInItsTags({ ...source, ...fresh }, others))
    },
  }
}
