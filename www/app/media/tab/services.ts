import { reactive } from 'vue'
import { areaServices } from '../../shell/areaServices.ts'
import { createUploads } from '../grid/uploads.ts'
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

export const withMediaTab = areaServices((common) => ({
  mediaMarks: reactive<MediaMarks>({ rand: 0 }),
  ...createUploads(withMedia(common)),
}))

export type MediaTabServices = MediaServices & ReturnType<typeof withMediaTab>
