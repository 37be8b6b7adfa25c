import { fileTags } from './fileTagsFormula.ts'

export const fileCategory = { PHOTO: 'PHOTO', VIDEO: 'VIDEO', AUDIO: 'AUDIO', MISC: 'MISC' } as const
export type FileCategory = keyof typeof fileCategory

export { fileTags }
export type FileTag = (typeof fileTags)[number]
type TagOrder = `order_${FileTag}`
/** A tag's position counts from 1, and is null while the file lacks the tag. */
type Tagging = { [Tag in FileTag]?: boolean } & { [Field in TagOrder]?: number | null }

export const photoTabs = {
  ASSESSMENT: 'assessment',
  SALVAGE: 'salvage',
  ADDITIONAL: 'additional',
  STATE_ASSESSMENT: 'state-assessment',
  REPAIR_CONFIRMATION: 'repair_confirmation',
  FOLLOWUP_INSPECTION: 'followup_inspection',
  ALL: 'all',
} as const
/** The tabs whose photos can be put in order. */
export type OrderedTab = FileTag | 'all' | 'additional'

export const orderFieldOf = (tab: OrderedTab): 'order' | TagOrder =>
  tab === 'all' || tab === 'additional' ? 'order' : `order_${tab}`

export const bulkOperations = {
  ASSIGN_TO_ASSESSMENT: 'assign_to_assessment',
  ASSIGN_TO_SALVAGE: 'assign_to_salvage',
  ASSIGN_TO_REPAIR_CONFIRMATION: 'assign_to_repair_confirmation',
  ASSIGN_TO_FOLLOWUP_INSPECTION: 'assign_to_followup_inspection',
  COPY: 'copy',
  PRINT: 'print',
  DOWNLOAD: 'download',
  SHARE: 'share',
  DELETE: 'delete',
} as const

export type MediaService = 'BRIGHTER_AI'
export type MediaServiceState = 'PROCESSING' | 'SUCCESS' | 'ERROR'

/** A file of a case as the server lists it. */
export interface FileRecord extends Tagging {
  id: string
  filename: string
  category: FileCategory
  /** Address of the content. */
  link: string
  /** Changes with the content. */
  version?: number
  description?: string
  lastmodified?: string
  /** Position among all photos of the case, from 1. */
  order?: number
  /** The photo belongs to the condition report. */
  state_assessment?: boolean
  properties?: { stateassessment_item_id?: string }
  /** The photo of which this is the anonymised copy. */
  original_id?: string
  media_services?: Partial<Record<MediaService, MediaServiceState>>
  /** Set when the content may have changed while its version is not known yet. */
  rand?: number
  /** A MIME type, which counts before the name. */
  type?: string
}

/** The files of one category, as `name` says. */
export interface FileBlock {
  name: FileCategory
  filesMetadata: FileRecord[]
}

interface PlayerSource {
  src: string
  type: string | undefined
}

/** A file as a page lists it. What only the page needs stays out of the record, which goes back to the server. */
export interface ListEntry {
  envelope: FileRecord
  /** The picture needs no mark that it is on its way. */
  isLoaded?: boolean
  selected?: boolean
  videoConfig?: PlayerSource[]
  audioConfig?: PlayerSource[]
}

/** What is known about a new file. */
export interface UploadMetadata extends Tagging {
  id?: string
  filename?: string
  /** Name of a file from the device, in place of the end of its address. */
  name?: string
  order?: number
  description?: string
  /** This and `caseId` are not sent: listeners tell by them whose transfer has ended. */
  fileCategory?: FileCategory
  caseId?: string
}

export interface Replaced {
  responseStatus?: string | number
  content?: FileRecord
}

/** The answer to a file sent from the device; `response` is its body as text. */
export interface TransferResult {
  responseCode: number
  response: string
}
export type TransferSuccess = TransferResult & { fileMeta: UploadMetadata }
export type TransferFailure = Error & { fileMeta: UploadMetadata }

/** A case on the device takes no other files. */
export class OnlyPhotosOffline extends Error {
  override name = 'OnlyPhotosOffline'
}
