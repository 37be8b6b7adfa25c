import type { PageDialogOptions } from '../../pageDialogs.ts'

export type GroupId = string | number | null | undefined

/** A picture as the host hands it in. Members of the host's own travel to its callbacks. */
export interface GivenImage {
  /** Positive ones are the host's; the editor gives a negative one to a picture that has none. */
  id?: number
  name?: string
  fullSize?: string
  thumbnail?: string
  groupId?: GroupId
  /** The canvas holds changes of it that are not saved. */
  modified?: boolean
  [member: string]: unknown
}
export type ImageRecord = GivenImage & { id: number }

/** Without the addresses of the picture, and without an id when it is new. */
export type ImageProperties = GivenImage & { fullSize?: never; thumbnail?: never }

export interface SavedImage {
  id: number
  thumbnail?: string
}

export type Translate = (key: string) => Promise<string>

export interface EditorOptions {
  /** By id. */
  images: Record<string, ImageRecord | undefined>
  /** The id of the picture on the canvas. */
  currentImageIndex?: number
  /** The caption of the groups. */
  groupType: string
  groups: { id: string | number; name: string }[]
  groupId?: GroupId
  /** Bytes of a file that the user adds. */
  maxSize: number
  isAddAllowed: boolean
  /** It tells the user when it fails. */
  onSave?(properties: ImageProperties, blob: Blob, asCopy: boolean): Promise<SavedImage>
  onDelete?(properties: ImageProperties): Promise<unknown>
  onGroupLoad?(groupId: string | number): Promise<ImageRecord[]>
  /** Asked for a picture without `fullSize`. */
  onImageLoad?(image: ImageRecord): Promise<GivenImage>
  translate?: Translate
  /** Puts the editor into a dialog; with `autoDestroy` it ends when that is closed. */
  dialog?: PageDialogOptions & { autoDestroy?: boolean }
}
