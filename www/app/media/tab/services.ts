import { reactive } from 'vue'
import { areaServices } from '../../shell/areaServices.ts'
import { OutgoingFiles } from '../grid/outgoingFiles.ts'
import { withMedia, type MediaServices } from '../services.ts'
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
  const { caseMediaService, messageService, userService } = withMedia(common)
  const outgoing = new Map<string, OutgoingFiles>()
  return {
    mediaMarks: reactive<MediaMarks>({ rand: 0 }),
    /** The user's new files for a case. */
    outgoingFilesOf(caseId: string): OutgoingFiles {
      const key = `${userService.getUser()?.id}/${caseId}`
      const list = async () => (await caseMediaService.getFiles(caseId)).flatMap(({ filesMetadata }) => filesMetadata)
      if (!outgoing.has(key)) outgoing.set(key, new OutgoingFiles(list, messageService))
      return outgoing.get(key)!
    },
  }
})

export type MediaTabServices = MediaServices & ReturnType<typeof withMediaTab>
