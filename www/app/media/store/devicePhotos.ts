import { Capacitor } from '@capacitor/core'
import type { MessageService } from '../../dialogs/messageService.ts'
import type { Config } from '../../shell/config.ts'
import type { StorageService } from '../../shell/storageService.ts'
import type { PhotoPlace } from '../grid/keptFiles.ts'

const mostAtOnce = 100
/** How the plug-in tells of a refused access to the camera and to the gallery. */
const refusals: unknown[] = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0005', 'User denied access to camera']

/** The camera and the gallery of a phone or tablet. Both give addresses of files on the device, and none when the user backs out. */
export class DevicePhotos {
  readonly hasCamera = Capacitor.isNativePlatform()
  /** Elsewhere the file input does it; that of Android takes only one file. */
  readonly hasPicker = Capacitor.getPlatform() === 'android'
  readonly #options: (typeof Config)['media']['upload']['transferCameraPhotoOptions']
  readonly #messageService: Pick<MessageService, 'error'>
  readonly #storage: Pick<StorageService, 'getStorage' | 'settled'>

  constructor(
    config: { media: Pick<(typeof Config)['media'], 'upload'> },
    messageService: Pick<MessageService, 'error'>,
    storage: Pick<StorageService, 'getStorage' | 'settled'>,
  ) {
    this.#messageService = messageService
    this.#storage = storage
    this.#options = config.media.upload.transferCameraPhotoOptions
  }

  async takePhoto(place: PhotoPlace & { page: string }): Promise<string | undefined> {
    const { Camera, EncodingType } = await import('@capacitor/camera')
    try {
      if (Capacitor.getPlatform() === 'android') return await this.#takeRestorablePhoto(place)
      return (await Camera.takePhoto({ ...this.#options, encodingType: EncodingType.JPEG })).uri
    } catch (reason) {
      this.#explain('The camera gave no photo', reason)
      return undefined
    }
  }

  /** The older way of the plug-in, and the only one whose photo Android gives back when it has ended the app behind the camera. */
  async #takeRestorablePhoto(place: PhotoPlace & { page: string }): Promise<string | undefined> {
    const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
    const { targetWidth: width, targetHeight: height, ...options } = this.#options
    const stored = this.#storage.getStorage()
    stored.photoUnderway = place
    await this.#storage.settled()
    try {
      const wanted = { source: CameraSource.Camera, resultType: CameraResultType.Uri }
      return (await Camera.getPhoto({ ...options, ...wanted, width, height })).path
    } finally {
      delete stored.photoUnderway
    }
  }

  async choosePhotos(): Promise<string[]> {
    const { Camera, MediaTypeSelection } = await import('@capacitor/camera')
    const several = { mediaType: MediaTypeSelection.Photo, allowMultipleSelection: true, limit: mostAtOnce }
    try {
      const { results } = await Camera.chooseFromGallery({ ...this.#options, ...several })
      return results.flatMap(({ uri }) => uri ?? [])
    } catch (reason) {
      this.#explain('The gallery gave no photos', reason)
      return []
    }
  }

  /** Backing out needs no word; without permission, though, the button would seem dead. */
  #explain(note: string, reason: unknown): void {
    const { code, message } = reason as { code?: unknown; message?: unknown }
    if (refusals.includes(code) || refusals.includes(message))
      void this.#messageService.error('case.media.error.NoAccess.Title', 'case.media.error.NoAccess.Text')
    else console.warn(note, reason)
  }

  /** Deletes the temporary file of `takePhoto`. It is the only copy until the photo is stored. */
  async cleanUp(address: string): Promise<void> {
    try {
      const { Filesystem } = await import('@capacitor/filesystem')
      await Filesystem.deleteFile({ path: address })
    } catch (error) {
      console.warn('A temporary photo stays on the device', error)
    }
  }
}
