import { effectScope, watch } from 'vue'
import { caseSession, userHere } from '../../shell/storageService.ts'
import type { MediaServices } from '../services.ts'
import { readLocalFile } from '../store/localFiles.ts'
import type { FileRecord } from '../store/types.ts'
import { UnreadablePicture } from '../store/uprightPhoto.ts'
import { keepCopy, type KeptCopy } from './keptCopy.ts'
import { keptFiles, type KeptFile, type PhotoPlace } from './keptFiles.ts'
import { isUnreached, OutgoingFiles, type NewFile } from './outgoingFiles.ts'

interface Needs extends Pick<MediaServices, 'reportFailure'> {
  state: Pick<MediaServices['state'], 'online'>
  caseMediaService: Pick<MediaServices['caseMediaService'], 'getFiles' | 'isUploadOf'> & {
    uploadFile(...upload: Parameters<MediaServices['caseMediaService']['uploadFile']>): Promise<{ data: FileRecord }>
  }
  events: Pick<MediaServices['events'], 'onAppWide'>
  mediaHelper: Pick<MediaServices['mediaHelper'], 'parseFileNameFromUrl' | 'storedNameOf'>
  messageService: Pick<MediaServices['messageService'], 'error'>
  navigation: Pick<MediaServices['navigation'], 'caseId' | 'router'>
  storage: Pick<MediaServices['storage'], 'getStorage'>
}

type UploadListener = NonNullable<Parameters<MediaServices['caseMediaService']['uploadFile']>[3]>

/** In milliseconds, between tries of what has not got through to the server. */
const pause = 60_000

export type Uploads = ReturnType<typeof createUploads>

/** The new files of all pages and cases, each kept on the device until the server has it. */
export function createUploads(needs: Needs) {
  const { caseMediaService, events, mediaHelper, messageService, navigation, reportFailure, state, storage } = needs
  const outgoing = new Map<string, OutgoingFiles>()
  /** Resolves when the files that a restart has left are among them. */
  const restored = new WeakMap<OutgoingFiles, Promise<unknown>>()
  /** By owner: puts a file that the device has kept among the others. */
  const offers = new Map<string, (kept: KeptFile) => Promise<void>>()
  const ownerOf = (caseId: string): string => `${userHere(storage.getStorage())}/${caseId}`

  const session = () => state.online && caseSession(storage.getStorage())
  function sendUnreached(): void {
    for (const [owner, files] of outgoing) if (session() && owner.startsWith(ownerOf(''))) files.sendUnreached()
  }
  // A try that the last dead spot has broken off may fail only after the connection is back.
  setInterval(sendUnreached, pause)

  // They outlast the page that was the first to need these services.
  effectScope(true).run(() => {
    watch(session, sendUnreached)
    events.onAppWide('photo:restored', (kept) => void offers.get(kept.owner)?.(kept).catch(reportFailure))
  })

  /** Who is at another case by now, or at none, is led to the page where the file waits. */
  function messagesAbout(place: string): Needs['messageService'] {
    const [caseId, position] = place.split('/')
    const name = position ? 'inner.case-edit-state-assessment-data' : 'inner.case-view'
    const links = () => {
      const url = navigation.router.resolve({ name, params: { caseId } }).fullPath
      const follow = (): void => void navigation.router.push(url).catch(reportFailure)
      return [{ url, title: 'case.media.outgoing.open', follow }]
    }
    return {
      error: (title, text, failure, parameters) =>
        messageService.error(title, text, failure, parameters, navigation.caseId === caseId ? undefined : links()),
    }
  }

  function asUpload(caseId: string, kept: KeptFile, { isKept, note }: KeptCopy): NewFile {
    const { file, metadata } = kept
    let { isOnItsWay } = kept
    const send: NewFile['send'] = async (onProgress) => {
      const tell: UploadListener = ({ loaded, total }) => onProgress(loaded / total)
      // The device has a description of its own for photos without one, which would stand below them in the report.
      const described = { description: '', ...metadata }
      try {
        return (await caseMediaService.uploadFile(caseId, file, described, tell)).data
      } catch (error) {
        const wasOnItsWay = isOnItsWay
        isOnItsWay = isUnreached(error)
        if (isOnItsWay !== wasOnItsWay) await note({ isUnreadable: error instanceof UnreadablePicture, isOnItsWay })
        throw error
      }
    }
    const isStoredAs = (record: FileRecord) => caseMediaService.isUploadOf(record, file, metadata)
    const filename = mediaHelper.storedNameOf(file)
    return { filename, order: metadata.order, content: file, send, isStoredAs, isKept }
  }

  /** The user's new files for a case, with those that a restart has left on the device. */
  function outgoingFilesOf(caseId: string): OutgoingFiles {
    const owner = ownerOf(caseId)
    const known = outgoing.get(owner)
    if (known) return known
    const list = async () => (await caseMediaService.getFiles(caseId)).flatMap(({ filesMetadata }) => filesMetadata)
    const files = new OutgoingFiles(list, messagesAbout(caseId), state)
    outgoing.set(owner, files)
    const offeredIds = new Set<number | undefined>()
    async function offer(kept: KeptFile): Promise<void> {
      if (offeredIds.has(kept.id)) return
      offeredIds.add(kept.id)
      const { isUnreadable, isOnItsWay } = kept
      const copy = keepCopy(async () => kept, kept.id)
      const isOurs = await keptFiles.hold(kept.id, copy.ended)
      const state = { isUnreadable, isUnreached: isOnItsWay && isOurs }
      void files.addFailed(asUpload(caseId, kept, copy), state).then(copy.end)
    }
    offers.set(owner, offer)
    const offered = keptFiles.of(owner).then((kept) => Promise.all(kept.map(offer)))
    restored.set(files, offered)
    async function restore(): Promise<void> {
      if ((await offered).length === 0) return
      try {
        await files.noteListing(await list())
        files.sendUnreached()
      } catch (error) {
        // Without a connection they are looked for before the next try.
        console.warn('It is not known which of the files left on the device have arrived', error)
        if (!isUnreached(error)) files.waitForUser()
      }
    }
    restore().catch(reportFailure)
    return files
  }

  return {
    outgoingFilesOf,
    placeOf: (caseId: string, metadata: KeptFile['metadata']): PhotoPlace => ({ owner: ownerOf(caseId), metadata }),
    /** For files that are kept by parts of a case, as "case/part": the parts that have some, or had. */
    async partsOf(caseId: string): Promise<string[]> {
      const start = ownerOf(`${caseId}/`)
      const owners = new Set([...(await keptFiles.ownersFrom(start)), ...outgoing.keys()])
      const parts = [...owners].filter((owner) => owner.startsWith(start)).map((owner) => owner.slice(start.length))
      await Promise.all(parts.map((part) => restored.get(outgoingFilesOf(`${caseId}/${part}`))))
      return parts
    },
    /** Tells whether the first try has stored the file. */
    sendAndKeep(caseId: string, file: File, metadata: KeptFile['metadata']): Promise<boolean> {
      const kept = { owner: ownerOf(caseId), file, metadata, isOnItsWay: true }
      // First, since the files that a restart has left are read here.
      const files = outgoingFilesOf(caseId)
      const copy = keepCopy(async () => kept)
      const { tried, ended } = files.add(asUpload(caseId, kept, copy))
      void ended.then(copy.end)
      return tried
    },
    /**
     * Sends a file of the device, and resolves when that is no longer needed. The system may clear the camera's folder at any time, so
     * a copy is kept.
     */
    async sendFromDevice(
      caseId: string,
      address: string,
      metadata: KeptFile['metadata'],
      send: NewFile['send'],
    ): Promise<void> {
      const filename = mediaHelper.parseFileNameFromUrl(address)
      const read = async (): Promise<File> => {
        const blob = await readLocalFile(address)
        return new File([blob], filename, { type: blob.type })
      }
      const files = outgoingFilesOf(caseId)
      const owner = ownerOf(caseId)
      const copy = keepCopy(async () => ({ owner, file: await read(), metadata, isOnItsWay: true }))
      const { ended } = files.add({
        filename,
        order: metadata.order,
        content: address,
        send,
        isStoredAs: async (record) => caseMediaService.isUploadOf(record, await read(), metadata),
        isKept: copy.isKept,
      })
      await ended
      await copy.end()
    },
  }
}
