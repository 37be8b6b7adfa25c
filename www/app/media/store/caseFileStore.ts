import { isDeviceLink, type FileSystem } from '../../offline/store/fileSystem.ts'
import type { Config } from '../../shell/config.ts'
import type { AppEvents } from '../../shell/events.ts'
import type { Parameters, ServerRequests, UploadAnswer } from '../../shell/serverRequests.ts'
import type { UploadProgress } from '../../shell/transport.ts'
import { createTurns } from '../../shell/turns.ts'
import { haveSameBytes } from './blobs.ts'
import { readLocalFile } from './localFiles.ts'
import type { MediaHelper } from './mediaHelper.ts'
import { inEveryTurn, inOrder, limitTo } from './queues.ts'
import {
  bulkOperations,
  fileTags,
  orderFieldOf,
  photoTabs,
  type FileBlock,
  type FileRecord,
  type ListEntry,
  type OrderedTab,
  type Replaced,
  type TransferResult,
  type UploadMetadata,
} from './types.ts'
import { PictureOfOtherKind, uprightPhoto } from './uprightPhoto.ts'

export interface FileStoreNeeds {
  server: Pick<ServerRequests, 'send' | 'upload' | 'addressOf' | 'getFile'>
  events: Pick<AppEvents, 'broadcast'>
  mediaHelper: MediaHelper
  fileSystem?: Pick<FileSystem, 'getFile'>
  config: { media: Pick<(typeof Config)['media'], 'upload'> }
}

/** `config.data` is what is being sent. */
type OnProgress = (progress: UploadProgress & { config: { data: Blob | string } }) => void

/** The positions in the tags that the file carries, as far as it has any. */
const tagOrders = (metadata: UploadMetadata): Parameters =>
  Object.fromEntries(
    fileTags.filter((tag) => metadata[tag]).map((tag) => [`order_${tag}`, metadata[`order_${tag}`] || undefined]),
  )

/** The photos and other files of a case. What is asked for one file reaches the server in the order of asking. */
export class CaseFileStore {
  readonly photoTabs = photoTabs
  readonly bulkOperations = { ANONYMIZE: 'anonymize', ...bulkOperations } as const
  readonly _defaultFileMetadata = {
    assessment: true,
    salvage: false,
    followup_inspection: false,
    repair_confirmation: false,
    order: 0,
    description: '',
  }
  acceptedFilesMask: string
  readonly #needs: FileStoreNeeds
  readonly #inTurn = createTurns()
  readonly #inOrder = inOrder()
  /** More would take up all the browser's connections: thumbnails and saves would wait, and waiting uploads be given up as silent. */
  readonly #fewAtATime = limitTo(3)

  constructor(needs: FileStoreNeeds) {
    this.#needs = needs
    this.acceptedFilesMask = needs.config.media.upload.acceptedFileTypes.mask
  }

  /** What file inputs and drop zones accept. */
  getAcceptedFilesMask(): string {
    return this.acceptedFilesMask
  }

  setAcceptedFilesMask(mask: string): void {
    this.acceptedFilesMask = mask
  }

  getFiles(caseId: string): Promise<FileBlock[]> {
    return this.#needs.server.send('GET', 'contentStoreVehicleFiles', { vehicleId: caseId })
  }

  getFileMetadata(caseId: string, fileId: string): Promise<FileRecord> {
    const file = { vehicleId: caseId, fileId }
    return this.#inTurn(fileId, () => this.#needs.server.send('GET', 'contentStoreVehicleFilesMeta', file))
  }

  /** With `reorder` the record's `order` is its new place among all photos, and the server moves the others. */
  updateFileMetadata(caseId: string, fileId: string, fileinfo: FileRecord, reorder = false): Promise<unknown> {
    const change = { vehicleId: caseId, fileId, fileinfo, reorder }
    return this.#inTurn(fileId, () => this.#needs.server.send('PUT', 'contentStoreVehicleFilesMeta', change))
  }

  /** Resolves with the record of the copy. */
  copyFile(caseId: string, fileId: string): Promise<FileRecord> {
    const file = { vehicleId: caseId, fileId }
    return this.#inTurn(fileId, () => this.#needs.server.send('POST', 'contentStoreVehicleFilesCopy', file))
  }

  deleteFile(caseId: string, fileId: string): Promise<unknown> {
    const file = { vehicleId: caseId, fileId }
    return this.#inTurn(fileId, () => this.#needs.server.send('DELETE', 'contentStoreVehicleFiles', file))
  }

  updateFilesOrder(caseId: string, entries: readonly ListEntry[]): Promise<unknown> {
    return this.updateFileOrderForCategory(caseId, 'all', entries)
  }

  /** Numbers the records from 1 at once, and stores that. */
  async updateFileOrderForCategory(caseId: string, tab: OrderedTab, entries: readonly ListEntry[]): Promise<unknown> {
    if (entries.length === 0) return undefined
    const field = orderFieldOf(tab)
    const operations = entries.map(({ envelope }, index) => {
      envelope[field] = index + 1
      return { op: 'replace', path: `${envelope.id}/metadata/${field}`, value: index + 1 }
    })
    const ids = entries.map(({ envelope }) => envelope.id)
    return inEveryTurn(this.#inTurn, ids, () =>
      this.#needs.server.send('PATCH', 'contentStoreVehicleFiles', { vehicleId: caseId }, operations),
    )
  }

  actionVehicleFiles(caseId: string, action: string, files: FileRecord[], async?: boolean): Promise<unknown[]> {
    const ids = files.map(({ id }) => id)
    return inEveryTurn(this.#inTurn, ids, () =>
      this.#needs.server.send('POST', 'contentStoreVehicleFiles', { vehicleId: caseId, action, async }, files),
    )
  }

  /**
   * A picture is stored upright and no larger than needed. One of a kind that can't be read here stays as it is, as any other file; one
   * that is damaged, or is none in spite of its name, fails with `UnreadablePicture`.
   */
  async #asStored(file: File): Promise<{ name: string; content: Blob }> {
    const { mediaHelper } = this.#needs
    const name = mediaHelper.storedNameOf(file)
    if (!mediaHelper.isImage(name)) return { name, content: file }
    try {
      return { name, content: await this.prepare(file) }
    } catch (error) {
      if (error instanceof PictureOfOtherKind && !mediaHelper.isImage(file.name))
        return { name: file.name, content: file }
      throw error
    }
  }

  async uploadFile(
    caseId: string,
    file: File,
    metadata: UploadMetadata = {},
    onProgress?: OnProgress,
  ): Promise<UploadAnswer<FileRecord>> {
    const { name, content } = await this.#asStored(file)
    const address = this.#newFileAddress(caseId, name, metadata)
    return this.#fewAtATime(() => this.httpUpload(content, address, 'POST', onProgress))
  }

  /** Whether a stored file is what an upload of this one leaves. Only the content can tell: a camera may give all photos one name. */
  async isUploadOf(record: FileRecord, file: File, metadata: UploadMetadata): Promise<boolean> {
    if (fileTags.some((tag) => metadata[tag] && !record[tag])) return false
    const { fileSystem, server } = this.#needs
    const stored = await (fileSystem && isDeviceLink(record.link) ? fileSystem : server).getFile(record.link)
    if (await haveSameBytes(stored, file)) return true
    const { content } = await this.#asStored(file)
    return content !== file && haveSameBytes(stored, content)
  }

  /** Stores an edited picture as a new file. Only the offline twin reads the last argument. */
  async uploadFile64(
    caseId: string,
    dataUrl: string,
    metadata: UploadMetadata,
    _isForSalvage?: boolean,
  ): Promise<UploadAnswer<FileRecord>> {
    // The server expects the flag here although the content is decoded.
    const address = this.#address(caseId, { base64: true, filename: metadata.filename }, metadata)
    return this.httpUpload(this.#needs.mediaHelper.dataURItoBlob(dataUrl), address, 'POST')
  }

  updateFile(caseId: string, content: Blob, record: FileRecord): Promise<UploadAnswer<Replaced>> {
    const { id: fileId, filename } = record
    return this.#inTurn(fileId, () =>
      this.httpUpload(content, this.#address(caseId, { fileId, filename }, record), 'PUT'),
    )
  }

  updateFile64(caseId: string, base64: string, record: FileRecord): Promise<UploadAnswer<Replaced>> {
    const { id: fileId, filename } = record
    return this.#inTurn(fileId, () => {
      const address = this.#address(caseId, { fileId, base64: true, filename }, record, tagOrders(record))
      return this.httpUpload(base64, address, 'PUT')
    })
  }

  async httpUpload<Data>(
    content: Blob | string,
    address: string,
    method: 'POST' | 'PUT',
    onProgress?: OnProgress,
  ): Promise<UploadAnswer<Data>> {
    if (!content) throw new Error('There is no content to send')
    return this.#needs.server.upload(method, address, content, {
      onProgress: (progress) => onProgress?.({ ...progress, config: { data: content } }),
    })
  }

  /** Sends a file of the device as it is. The events "file-transfer:…" tell everybody how it goes, with the metadata as `fileMeta`. */
  async transferFile(caseId: string, localAddress: string, metadata: UploadMetadata = {}): Promise<void> {
    const { events, mediaHelper } = this.#needs
    const fileMeta = { ...this._defaultFileMetadata, ...metadata }
    const name = metadata.name || mediaHelper.parseFileNameFromUrl(localAddress)
    const tell: OnProgress = ({ loaded, total }) =>
      events.broadcast('file-transfer:progress', { percentage: ((loaded / total) * 100).toFixed(2), fileMeta })
    try {
      const result = await this.#transfer(localAddress, this.#newFileAddress(caseId, name, metadata), tell)
      events.broadcast('file-transfer:success', { ...result, fileMeta })
    } catch (error) {
      const failure = Object.assign(error as Error, { fileMeta })
      events.broadcast('file-transfer:error', failure)
      throw failure
    }
  }

  /** Sends a file of the device to a finished address, without events. Only its bytes travel: its name must stand in the address. */
  __transferFile(localAddress: string, address: string): Promise<TransferResult> {
    return this.#transfer(localAddress, address)
  }

  #transfer(localAddress: string, address: string, onProgress?: OnProgress): Promise<TransferResult> {
    return this.#fewAtATime(async () => {
      const { status, data } = await this.httpUpload(await readLocalFile(localAddress), address, 'POST', onProgress)
      return { responseCode: status, response: JSON.stringify(data) ?? '' }
    })
  }

  /** A picture upright, and no larger than needed. Several are ready in the order of asking. */
  prepare(file: File): Promise<Blob> {
    const { config, mediaHelper } = this.#needs
    const { targetWidth: width, targetHeight: height } = config.media.upload.transferCameraPhotoOptions
    return this.#inOrder(uprightPhoto(file, { width, height }, mediaHelper.shouldResize))
  }

  #newFileAddress(caseId: string, filename: string, metadata: UploadMetadata): string {
    const orders = tagOrders({ ...this._defaultFileMetadata, ...metadata })
    return this.#address(caseId, { fileId: metadata.id, filename }, metadata, orders)
  }

  /** Of the metadata only what has a default is sent. */
  #address(caseId: string, file: Parameters, metadata: UploadMetadata, orders?: Parameters): string {
    const described = Object.entries(this._defaultFileMetadata).map(([name, byDefault]) => [
      name,
      metadata[name as keyof UploadMetadata] ?? byDefault,
    ])
    const parameters = { vehicleId: caseId, ...file, ...(Object.fromEntries(described) as Parameters), ...orders }
    return this.#needs.server.addressOf('contentStoreVehicleFiles', parameters)
  }
}
