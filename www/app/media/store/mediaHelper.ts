import { isDeviceLink, type FileSystem } from '../../offline/store/fileSystem.ts'
import type { Config } from '../../shell/config.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import { b64toBlob, dataURItoBlob } from './blobs.ts'
import { webViewAddress } from './localFiles.ts'
import { isPhotoType, withEnding } from './pictureKinds.ts'
import { bulkOperations, fileCategory, type FileCategory, type FileRecord } from './types.ts'

/** The first row that fits holds. */
const extMap: readonly { ext: string; mimeType: string; category: FileCategory }[] = [
  { ext: 'wav', mimeType: 'audio/wav', category: 'AUDIO' },
  { ext: 'amr', mimeType: 'audio/amr', category: 'AUDIO' },
  { ext: 'mp3', mimeType: 'audio/mp3', category: 'AUDIO' },
  { ext: 'mov', mimeType: 'video/mov', category: 'VIDEO' },
  { ext: '3gp', mimeType: 'video/3gpp', category: 'VIDEO' },
  { ext: 'mp4', mimeType: 'video/mp4', category: 'VIDEO' },
  { ext: 'jpg', mimeType: 'image/jpeg', category: 'PHOTO' },
  { ext: 'jpeg', mimeType: 'image/jpeg', category: 'PHOTO' },
  { ext: 'png', mimeType: 'image/png', category: 'PHOTO' },
  { ext: 'gif', mimeType: 'image/gif', category: 'PHOTO' },
  { ext: 'json', mimeType: 'application/json', category: 'MISC' },
]
const rowOf = (extension: string) => extMap.find(({ ext }) => ext === extension.toLowerCase())

/** A file of the device, a record of the server, or just a name. */
type NamedFile = string | { name?: string; filename?: string; type?: string }
type LinkedFile = Partial<Pick<FileRecord, 'link' | 'version' | 'rand'>>
type LinkParameters = Record<string, string | number | null | undefined>

const givenOf = (parameters: LinkParameters): [string, string][] =>
  Object.entries(parameters).flatMap(([name, value]) =>
    value === undefined || value === null ? [] : [[name, String(value)]],
  )

/** Tells kinds of files apart, and where their content and pictures of them are found. */
export class MediaHelper {
  readonly fileCategory = fileCategory
  readonly bulkOperations = bulkOperations
  readonly extMap = extMap
  readonly dataURItoBlob = dataURItoBlob
  readonly b64toBlob = b64toBlob
  readonly #server: Pick<ServerRequests, 'resolve' | 'withToken'>
  readonly #config: { media: Pick<(typeof Config)['media'], 'images'> }
  readonly #fileSystem: Pick<FileSystem, 'addressOf'> | undefined

  constructor(
    server: Pick<ServerRequests, 'resolve' | 'withToken'>,
    config: { media: Pick<(typeof Config)['media'], 'images'> },
    fileSystem?: Pick<FileSystem, 'addressOf'>,
  ) {
    this.#fileSystem = fileSystem
    this.#server = server
    this.#config = config
  }

  getFileExtension(fileName: string): string {
    return fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase()
  }

  parseFileNameFromUrl(url: string): string {
    return url.slice(url.lastIndexOf('/') + 1)
  }

  lookupFileName(file: NamedFile): string | undefined {
    return typeof file === 'string' ? file : file.name || file.filename
  }

  /** The name under which the device keeps its copy of a file. */
  formLocalFileName(id: string, name: string): string {
    return `${id}.${this.getFileExtension(name)}`
  }

  extractFromLocalPath(id: string, name: string): string {
    return this.formLocalFileName(id, name)
  }

  /** Empty for an extension that we don't know; nothing when there is none to go by. */
  getMimeType(file: NamedFile): string | undefined {
    if (typeof file !== 'string' && file.type) return file.type
    const name = this.lookupFileName(file)
    if (!name) return void console.warn('Unknown file name for: ', file)
    const extension = this.getFileExtension(name)
    if (!extension) return void console.warn('Unknown file extension for: ', name, file)
    return this.getMimeTypeByFileExtension(extension)
  }

  getMimeTypeByFileExtension(extension: string): string {
    return rowOf(extension)?.mimeType ?? ''
  }

  getFileCategoryByMime(mimeType: string | undefined): FileCategory {
    return extMap.find((row) => row.mimeType === mimeType)?.category ?? 'MISC'
  }

  getFileCategoryExt(extension: string): FileCategory {
    return rowOf(extension)?.category ?? 'MISC'
  }

  isImage(fileName: string): boolean {
    return this.getFileCategoryExt(this.getFileExtension(fileName)) === 'PHOTO'
  }

  /** The name under which a file of the device is kept: pictures of kinds that we don't store become JPEG. */
  storedNameOf({ name, type }: Pick<File, 'name' | 'type'>): string {
    if (this.isImage(name) || !isPhotoType(type)) return name
    return withEnding(name, extMap.find(({ mimeType }) => mimeType === type)?.ext ?? 'jpg')
  }

  /** Larger photos are made smaller before they are sent. */
  shouldResize(width: number, height: number): boolean {
    return width >= 2048 || height >= 1536
  }

  /** The address with these parameters added to those that it has, all in the order of their names. */
  buildGetFileUrl(baseUrl: string, parameters: LinkParameters): string {
    const url = new URL(baseUrl)
    for (const [name, value] of givenOf(parameters)) url.searchParams.set(name, value)
    url.searchParams.sort()
    return url.href
  }

  /** The content of a file, as the web view can load it. Links to the chosen server carry the user's token; no other server gets it. */
  getFileUrl(file: LinkedFile, parameters: LinkParameters = { _t: file.rand || undefined }): string {
    const { link = '' } = file
    if (this.#fileSystem && isDeviceLink(link)) return this.#fileSystem.addressOf(link)
    // A query would make these unreadable.
    if (/^(blob|data):/.test(link)) return link
    const address = this.#server.withToken(new URL(link, this.#server.resolve('[ws_domain]')).href)
    return webViewAddress(this.buildGetFileUrl(address, parameters))
  }

  /** A small picture of the file. */
  getFileThumbnailUrl(file: LinkedFile | undefined, width?: number, height?: number): string | undefined {
    if (!file?.link) return undefined
    const { thumbnail } = this.#config.media.images.sizes.caseEdit
    const size = `${width ?? thumbnail.width}x${height ?? thumbnail.height}`
    return this.getFileUrl(file, { size, version: 'latest', vs: file.version })
  }
}
