import { shallowReactive } from 'vue'
import { readLocalFile } from '../../media/store/localFiles.ts'
import { checkedName, folderOfOwner, photoFolder, type OfflineDevice, type PhotoFiles } from './device.ts'

interface FolderEntry {
  /** From the root, with a leading "/". */
  fullPath: string
}
export interface FileEntry extends FolderEntry {
  name: string
  /** What a record keeps as its `link`. It ends in folder, "/" and name, and stays right when the app's files move. */
  localURL: string
}
type DeviceFile = File & Pick<FileEntry, 'localURL'>

const root = 'device-file://'
/** Stands in for a picture that is still being read. */
const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

export const isDeviceLink = (link: string | undefined): link is `device-file:${string}` =>
  link?.startsWith(root) === true

/** Takes a path with or without its leading "/", or a link. */
function entryOf(path: string): FileEntry {
  const levels = (isDeviceLink(path) ? path.slice(root.length) : path).replace(/^\//, '').split('/')
  for (const part of levels.flatMap((level) => level.split('.'))) checkedName(part)
  const fullPath = `/${levels.join('/')}`
  return { name: levels.at(-1)!, fullPath, localURL: `${root}${fullPath}` }
}

/** The photos of the cases on the device: a folder for each case, in an area that belongs to the store that is open. */
export class FileSystem {
  readonly #loadDevice: () => Promise<OfflineDevice>
  #area: string | undefined
  /** By link. */
  readonly #addresses = shallowReactive(new Map<string, string>())
  readonly #readings = new Map<string, Promise<void>>()

  constructor(loadDevice: () => Promise<OfflineDevice>) {
    this.#loadDevice = loadDevice
  }

  /** The store calls it when it opens and closes. Without an owner every operation fails. */
  useAreaOf(owner: string | undefined): void {
    this.#area = owner === undefined ? undefined : photoFolder(folderOfOwner(owner))
    this.#forget('')
  }

  async getFsRoot(): Promise<string> {
    return root
  }

  async requestQuota(_megabytes: number): Promise<void> {
    await (await this.#loadDevice()).photos.persist()
  }

  async listFolders(): Promise<string[]> {
    const area = this.#area
    const { photos } = await this.#loadDevice()
    return area && (await photos.exists(area)) ? photos.listFolders(area) : []
  }

  async createFolder(name: string): Promise<FolderEntry> {
    const { fullPath } = await this.#at(name, (photos, place) => photos.makeFolder(place))
    return { fullPath }
  }

  /** Writes a file into a folder that may not be there yet. */
  async storeIn(folder: string, name: string, content: Blob): Promise<FileEntry> {
    await this.requestQuota(250)
    const { fullPath } = await this.createFolder(folder)
    return this.writeFileInput(`${fullPath}/${name}`, content)
  }

  async deleteFolder(name: string, recursive = false): Promise<void> {
    const { localURL } = await this.#at(name, (photos, place) => photos.deleteFolder(place, recursive))
    this.#forget(`${localURL}/`)
  }

  async getFile(path: string): Promise<DeviceFile> {
    const { name, localURL, result } = await this.#at(path, (photos, place) => photos.read(place))
    return Object.assign(new File([result], name, { type: result.type }), { localURL })
  }

  async getFileEntry(path: string): Promise<FileEntry> {
    const { result: isThere, ...entry } = await this.#at(path, (photos, place) => photos.exists(place))
    if (!isThere) throw new Error(`There is no file ${entry.fullPath} on the device`)
    return entry
  }

  writeArrayBuffer(path: string, bytes: ArrayBuffer | Uint8Array<ArrayBuffer>, type: string): Promise<FileEntry> {
    return this.writeBlob(path, new Blob([bytes], { type }))
  }

  writeFileInput(path: string, file: Blob, type = file.type): Promise<FileEntry> {
    return this.writeBlob(path, new Blob([file], { type }))
  }

  async writeBlob(path: string, content: Blob): Promise<FileEntry> {
    const { result: _, ...entry } = await this.#at(path, (photos, place) => photos.write(place, content))
    if (this.#readings.delete(entry.localURL)) await this.prepareAddress(entry.localURL)
    return entry
  }

  async copyFile(path: string, newName: string): Promise<FileEntry> {
    const { fullPath, name } = entryOf(path)
    return this.writeBlob(`${fullPath.slice(0, -name.length)}${newName}`, await this.getFile(path))
  }

  async deleteFile(path: string): Promise<void> {
    const { localURL } = await this.#at(path, (photos, place) => photos.deleteFile(place))
    this.#forget(localURL)
  }

  /** A file anywhere on the device, such as the one that the camera has just written. */
  async getFileFromLocalFileSystemURL(address: string): Promise<DeviceFile> {
    if (isDeviceLink(address)) return this.getFile(address)
    const content = await readLocalFile(address)
    const name = address.split('?')[0]!.split('/').at(-1)!
    return Object.assign(new File([content], name, { type: content.type }), { localURL: address })
  }

  /** What an image can load for a link. Until the file is read it is an empty picture; a template then follows by itself. */
  addressOf(link: string): string {
    void this.prepareAddress(link)
    return this.#addresses.get(link) ?? nothing
  }

  /** After it `addressOf` gives the picture itself, unless the file is lost. Never fails. */
  prepareAddress(link: string): Promise<void> {
    const reading =
      this.#readings.get(link) ??
      this.#at(link, (photos, place) => photos.addressOf(place)).then(
        ({ result }) => {
          if (this.#readings.get(link) !== reading) return URL.revokeObjectURL(result)
          URL.revokeObjectURL(this.#addresses.get(link) ?? '')
          this.#addresses.set(link, result)
        },
        (error: unknown) => console.warn('A photo of the device cannot be read', error),
      )
    this.#readings.set(link, reading)
    return reading
  }

  #forget(beginning: string): void {
    for (const link of [...this.#readings.keys()].filter((link) => link.startsWith(beginning))) {
      URL.revokeObjectURL(this.#addresses.get(link) ?? '')
      this.#readings.delete(link)
      this.#addresses.delete(link)
    }
  }

  async #at<Result>(path: string, work: (photos: PhotoFiles, place: string) => Promise<Result>) {
    if (!this.#area) throw new Error('Nobody who works offline is signed in')
    const entry = entryOf(path)
    const place = `${this.#area}${entry.fullPath}`
    return { ...entry, result: await work((await this.#loadDevice()).photos, place) }
  }
}
