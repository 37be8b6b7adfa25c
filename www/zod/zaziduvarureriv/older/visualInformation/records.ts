export type Flag = 'true' | 'false'

/** A photo as it travels to and from the server. */
export interface ImageEntry {
  /** "-1" until it is stored. */
  id: string
  name: string
  /** A JPEG as base64; null once it is removed. */
  data: string | null
  deleted: Flag
  send: Flag
  dvn: string
  dataModified: Flag
  /** Of a new photo, as its box stood at the save. */
  forInsurer?: Flag
}

export interface VisualInformationReply {
  /** The list of entries as JSON. */
  data?: string
  /** Names the part, or the vehicle. */
  subject?: string
}

export interface SaveReply {
  reloadFlag?: string
}

export interface UploadReply {
  dataSet?: { fileName: string; content: string }[]
  /** One for each file that was refused. */
  messages?: string[]
}

/** What the dent help has stored when it opened, by the names of the request's fields. */
export type BulgeParameters = Record<string, string[] | undefined>

/** What the user has tapped on the photo of a dent, in its pixels. */
export interface DentMarks {
  scale: readonly (readonly [number, number])[]
  /** Between the two points of the scale. */
  centimetres: number
  outline: readonly (readonly [number, number])[]
}
