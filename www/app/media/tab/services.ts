import { reactive } from 'vue'
import { areaServices } from '../../shell/areaServices.ts'
import { keptFiles, type KeptFile } from '../grid/keptFiles.ts'
import { OutgoingFiles, type NewFile } from '../grid/outgoingFiles.ts'
import { withMedia, type MediaServices } from '../services.ts'
import { readLocalFile } from '../store/localFiles.ts'
import type { ListEntry } from '../store/types.ts'
import type { PhotoTab } from './photoTabs.ts'

/** What one visit of the page, or another page, leaves for the next visit. */
interface MediaMarks {
  previouslySelectedPhotosCategory?: PhotoTab
  /** A photo whose thumbnail may be out of date. */
  fileToEdit?: ListEntry
  /** Ends every thumbnail link. It changes only when one must be fetched anew: the browser keeps them from visit to visit. */
  rand: number
}

export const withMediaTab = areaServices((common) => {
  const { caseMediaService, mediaHelper, messageService, userService } = withMedia(common)
  const outgoing = new Map<string, OutgoingFiles>()
  const ownerOf = (caseId: string): string => `${userService.getUser()?.id}/${caseId}`

  function asUpload(caseId: string, { file, metadata }: KeptFile): NewFile {
    const send: NewFile['send'] = async (onProgress) =>
      (await caseMediaService.uploadFile(caseId, file, metadata, ({ loaded, total }) => onProgress(loaded / total)))
        .data
    return { filename: file.name, order: metadata.order, content: file, send }
  }

  /** The user's new files for a case, with those that a restart has left on the device. */
  function outgoingFilesOf(caseId: string): OutgoingFiles {
    const owner = ownerOf(caseId)
    const known = outgoing.get(owner)
    if (known) return known
    const list = async () => (await caseMediaService.getFiles(caseId)).flatMap(({ filesMetadata }) => filesMetadata)
    const files = new OutgoingFiles(list, messageService)
    outgoing.set(owner, files)
    const offer = (kept: KeptFile) => files.addFailed(asUpload(caseId, kept)).then(() => keptFiles.forget(kept.id))
    keptFiles
      .of(owner)
      .then((left) => Promise.all(left.map(offer)))
      .catch(common.reportFailure)
    return files
  }

  function keepUntil(ended: Promise<void>, kept: KeptFile): void {
    Promise.all([keptFiles.keep(kept), ended])
      .then(([id]) => keptFiles.forget(id))
      .catch(common.reportFailure)
  }

  return {
    mediaMarks: reactive<MediaMarks>({ rand: 0 }),
    outgoingFilesOf,
    /** Tells whether the first try has stored the file. */
    sendAndKeep(caseId: string, file: File, metadata: KeptFile['metadata']): Promise<boolean> {
      const kept = { owner: ownerOf(caseId), file, metadata }
      const { tried, ended } = outgoingFilesOf(caseId).add(asUpload(caseId, kept))
      keepUntil(ended, kept)
      return tried
    },
    /** The system may clear the camera's folder at any time, so its photo is kept as a copy until `ended`. */
    keepCopy(caseId: string, address: string, metadata: KeptFile['metadata'], ended: Promise<void>): Promise<void> {
      const owner = ownerOf(caseId)
      const name = mediaHelper.parseFileNameFromUrl(address)
      return readLocalFile(address).then(
        (blob) => keepUntil(ended, { owner, file: new File([blob], name, { type: blob.type }), metadata }),
        (error: unknown) => console.warn('No copy of a new photo could be kept', error),
      )
    },
    /** For a file that another page could not send. */
    keepUnsent(caseId: string, file: File, metadata: KeptFile['metadata']): void {
      const kept = { owner: ownerOf(caseId), file, metadata }
      keepUntil(outgoingFilesOf(caseId).addFailed(asUpload(caseId, kept)), kept)
    },
  }
})

export type MediaTabServices = MediaServices & ReturnType<typeof withMediaTab>
