import { isAnswerLost } from '../../shell/serverRequests.ts'
import type { ExportResult } from '../editor/photoEditing.ts'
import type { CaseMediaService } from './caseMediaService.ts'
import type { MediaHelper } from './mediaHelper.ts'
import type { FileRecord } from './types.ts'

type SalvageCopy = Pick<ExportResult, 'fileBlob' | 'withdrawsOriginal'>

/** Edited copies for the salvage buyers. The photo itself stays as it is, and the copy belongs to the case alone. */
export function createSalvageCopies(
  caseMediaService: Pick<CaseMediaService, 'getFiles' | 'isUploadOf' | 'updateFileMetadata' | 'uploadFile64'>,
  mediaHelper: Pick<MediaHelper, 'dataURItoBlob'>,
) {
  /** Photos whose copy may be stored although no answer said so. */
  const inDoubt = new Set<string>()

  const listed = async (caseId: string): Promise<FileRecord[]> =>
    (await caseMediaService.getFiles(caseId)).flatMap(({ filesMetadata }) => filesMetadata)

  async function isStored(caseId: string, { id, filename }: FileRecord, dataUrl: string): Promise<boolean> {
    const picture = new File([mediaHelper.dataURItoBlob(dataUrl)], filename)
    const namesakes = (await listed(caseId)).filter((file) => file.filename === filename && file.id !== id)
    const compared = namesakes.map((file) => caseMediaService.isUploadOf(file, picture, { salvage: true }))
    return (await Promise.all(compared)).includes(true)
  }

  async function upload(caseId: string, file: FileRecord, dataUrl: string): Promise<void> {
    const { id, filename, description } = file
    if (inDoubt.has(id) && (await isStored(caseId, file, dataUrl))) return
    try {
      const metadata = { id, filename, description, assessment: false, salvage: true, order: 0 }
      await caseMediaService.uploadFile64(caseId, dataUrl, metadata, true)
    } catch (failure) {
      if (isAnswerLost(failure)) inDoubt.add(id)
      throw failure
    }
  }

  /** Its record is read again: in a condition report it has an order of its own. */
  async function withdraw(caseId: string, file: FileRecord): Promise<void> {
    const stored = (await listed(caseId)).find(({ id }) => id === file.id)
    const withdrawn = { salvage: false, order_salvage: null }
    if (stored) await caseMediaService.updateFileMetadata(caseId, file.id, { ...stored, ...withdrawn })
    Object.assign(file, withdrawn)
  }

  return {
    /** Rejects when the copy may be missing, or the original still be on offer. Another try never makes a second copy. */
    async store(caseId: string, file: FileRecord, { fileBlob, withdrawsOriginal }: SalvageCopy): Promise<void> {
      await upload(caseId, file, fileBlob)
      if (!withdrawsOriginal) return
      inDoubt.add(file.id)
      await withdraw(caseId, file)
      inDoubt.delete(file.id)
    },
  }
}
