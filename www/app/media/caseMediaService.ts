/*
 * Lists the files of a case and uploads new ones. An upload sends the bytes as the body, with the
 * file's name and metadata as parameters beside it. Images pass through `uprightPhoto` with the
 * configured target size first; other files go as they are.
 */
import type { Config } from '../shell/config.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { FileRecord, MediaHelper } from './mediaHelper.ts'
import { uprightPhoto } from './uprightPhoto.ts'

/** The files of one category, as `name` says. */
export interface FileBlock {
  name: string
  filesMetadata: FileRecord[]
}

/** What is known about a new file. */
export interface UploadMetadata {
  assessment?: boolean
  salvage?: boolean
  followup_inspection?: boolean
  repair_confirmation?: boolean
  /** Position among all photos of the case. */
  order?: number
  description?: string
}

export const rawContent = { headers: { 'Content-Type': 'application/octet-stream' } }

/** The photos and other files of a case. */
export class CaseMediaService {
  /**
   * `Required` makes the compiler ask for a default here as soon as a field is added to the
   * metadata.
   */
  readonly _defaultFileMetadata: Required<UploadMetadata> = {
    assessment: true,
    salvage: false,
    followup_inspection: false,
    repair_confirmation: false,
    order: 0,
    description: '',
  }
  readonly #server: Pick<ServerRequests, 'get' | 'post'>
  readonly #mediaHelper: Pick<MediaHelper, 'isImage' | 'shouldResize'>
  readonly #settings: (typeof Config)['media']['upload']

  constructor(
    server: Pick<ServerRequests, 'get' | 'post'>,
    mediaHelper: Pick<MediaHelper, 'isImage' | 'shouldResize'>,
    config: { media: Pick<(typeof Config)['media'], 'upload'> },
  ) {
    this.#server = server
    this.#mediaHelper = mediaHelper
    this.#settings = config.media.upload
  }

  getFiles(caseId: string): Promise<FileBlock[]> {
    // The server's parameter is named `vehicleId`, but it carries the id of the case, here and in
    // the upload.
    return this.#server.get('contentStoreVehicleFiles', { vehicleId: caseId })
  }

  /** Resolves with the record of the stored file. */
  async uploadFile(caseId: string, file: File, metadata: UploadMetadata = {}): Promise<FileRecord> {
    // Later spreads win, so the caller's metadata goes over the defaults: `{ salvage: true }` is
    // sent with `assessment` still true. A member given as undefined also replaces its default.
    const parameters = { vehicleId: caseId, filename: file.name, ...this._defaultFileMetadata, ...metadata }
    // The name of the file decides whether it is an image, not its type or content.
    const content = this.#mediaHelper.isImage(file.name) ? await this.#prepare(file) : file
    return this.#server.post('contentStoreVehicleFiles', parameters, content, rawContent)
  }

  #prepare(file: File): Promise<Blob> {
    const { targetWidth, targetHeight } = this.#settings.transferCameraPhotoOptions
    const target = { width: Number(targetWidth), height: Number(targetHeight) }
    // `shouldResize` is handed over without its object, so it has to work without `this`.
    return uprightPhoto(file, target, this.#mediaHelper.shouldResize)
  }

  /** What file inputs accept. */
  getAcceptedFilesMask(): string {
    return this.#settings.acceptedFileTypes.mask
  }
}
