import type { Config } from '../shell/config.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'

const fileCategory = { PHOTO: 'PHOTO', VIDEO: 'VIDEO', AUDIO: 'AUDIO', MISC: 'MISC' } as const
export type FileCategory = keyof typeof fileCategory

/** A file of a case as the server lists it. */
export interface FileRecord {
  id?: string
  filename?: string
  category?: string
  /** Address of the content. */
  link?: string
  /** Changes with the content. */
  version?: number
  description?: string
  /** The file belongs to the report. */
  assessment?: boolean
  /** Set when the content may have changed while its version is not known yet. */
  rand?: number
  [member: string]: unknown
}

/** The first row that fits holds. */
const extensions: readonly (readonly [extension: string, mimeType: string, category: FileCategory])[] = [
  ['wav', 'audio/wav', 'AUDIO'],
  ['amr', 'audio/amr', 'AUDIO'],
  ['mp3', 'audio/mp3', 'AUDIO'],
  ['mov', 'video/mov', 'VIDEO'],
  ['3gp', 'video/3gpp', 'VIDEO'],
  ['mp4', 'video/mp4', 'VIDEO'],
  ['jpg', 'image/jpeg', 'PHOTO'],
  ['jpeg', 'image/jpeg', 'PHOTO'],
  ['png', 'image/png', 'PHOTO'],
  ['gif', 'image/gif', 'PHOTO'],
  ['json', 'application/json', 'MISC'],
]

const extensionOf = (fileName: string): string => fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase()

/** Tells kinds of files apart, and where their content and pictures of them are found. */
export class MediaHelper {
  readonly fileCategory = fileCategory
  readonly #server: Pick<ServerRequests, 'resolve' | 'withToken'>
  readonly #config: { media: Pick<(typeof Config)['media'], 'images'> }

  constructor(
    server: Pick<ServerRequests, 'resolve' | 'withToken'>,
    config: { media: Pick<(typeof Config)['media'], 'images'> },
  ) {
    this.#server = server
    this.#config = config
  }

  getFileCategoryByMime(mimeType: string): FileCategory {
    return extensions.find(([, known]) => known === mimeType)?.[2] ?? 'MISC'
  }

  isImage(fileName: string): boolean {
    return extensions.find(([extension]) => extension === extensionOf(fileName))?.[2] === 'PHOTO'
  }

  /** Larger photos are made smaller before they are sent. */
  shouldResize(width: number, height: number): boolean {
    return width >= 2048 || height >= 1536
  }

  /** The content of a file. Links to the chosen server carry the user's token; no other server gets it. */
  getFileUrl(file: FileRecord, parameters?: Record<string, string | number | undefined>): string {
    const url = new URL(file.link ?? '', this.#server.resolve('[ws_domain]'))
    for (const [name, value] of Object.entries(parameters ?? { _t: file.rand || undefined }))
      if (value !== undefined) url.searchParams.set(name, String(value))
    const link = new URL(this.#server.withToken(url.href))
    link.searchParams.sort()
    return link.href
  }

  /** A small picture of the file. */
  getFileThumbnailUrl(file: FileRecord | undefined, width?: number, height?: number): string | undefined {
    if (!file?.link) return undefined
    const { thumbnail } = this.#config.media.images.sizes.caseEdit
    const size = `${width ?? thumbnail.width}x${height ?? thumbnail.height}`
    return this.getFileUrl(file, { size, version: 'latest', vs: file.version })
  }
}
