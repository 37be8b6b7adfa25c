import { isAnswerLost } from '../../shell/serverRequests.ts'
import type { CaseMediaService } from './caseMediaService.ts'
import type { MediaHelper } from './mediaHelper.ts'
import type { FileRecord } from './types.ts'

/** Edited copies for the salvage buyers. The photo itself stays as it is, and the copy belongs to the case alone. */
export function createSalvageCopies(
  caseMediaService: Pick<CaseMediaService, 'getFiles' | 'isUploadOf' | 'uploadFile64'>,
  mediaHelper: Pick<MediaHelper, 'dataURItoBlob'>,
) {
  /** Photos whose copy may be stored although no answer said so. */
  const inDoubt = new Set<string>()

  async function isStored(caseId: string, { id, filename }: FileRecord, dataUrl: string): Promise<boolean> {
    const picture = new File([mediaHelper.dataURItoBlob(dataUrl)], filename)
    const listed = (await caseMediaService.getFiles(caseId)).flatMap(({ filesMetadata }) => filesMetadata)
    const namesakes = listed.filter((file) => file.filename === filename && file.id !== id)
    const compared = namesakes.map((file) => caseMediaService.isUploadOf(file, picture, { salvage: true }))
    return (await Promise.all(compared)).includes(true)
  }

  return {
    /** Rejects when the copy may be missing. Another try never makes a second one. */
    async store(caseId: string, file: FileRecord, dataUrl: string): Promise<void> {
      const { id, filename, description } = file
      if (inDoubt.has(id) && (await isStored(caseId, file, dataUrl))) return
      try {
        const metadata = { id, filename, description, assessment: false, salvage: true, order: 0 }
        await caseMediaService.uploadFile64(caseId, dataUrl, metadata, true)
      } catch (failure) {
        if (isAnswerLost(failure)) inDoubt.add(id)
        throw failure
      }
    },
  }
}
