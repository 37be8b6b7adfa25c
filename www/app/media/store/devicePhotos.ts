import { Capacitor } from '@capacitor/core'
import type { Config } from '../../shell/config.ts'

const mostAtOnce = 100

/** The camera and the gallery of a phone or tablet. Both give addresses of files on the device, and none when the user backs out. */
export class DevicePhotos {
  readonly hasCamera = Capacitor.isNativePlatform()
  /** Elsewhere the file input does it; that of Android takes only one file. */
  readonly hasPicker = Capacitor.getPlatform() === 'android'
  readonly #options: (typeof Config)['media']['upload']['transferCameraPhotoOptions']

  constructor(config: { media: Pick<(typeof Config)['media'], 'upload'> }) {
    this.#options = config.media.upload.transferCameraPhotoOptions
  }

  async takePhoto(): Promise<string | undefined> {
    const { Camera, EncodingType } = await import('@capacitor/camera')
    try {
      return (await Camera.takePhoto({ ...this.#options, encodingType: EncodingType.JPEG })).uri
    } catch (reason) {
      console.warn('The camera gave no photo', reason)
      return undefined
    }
  }

  async choosePhotos(): Promise<string[]> {
    const { Camera, MediaTypeSelection } = await import('@capacitor/camera')
    const several = { mediaType: MediaTypeSelection.Photo, allowMultipleSelection: true, limit: mostAtOnce }
    try {
      const { results } = await Camera.chooseFromGallery({ ...this.#options, ...several })
      return results.flatMap(({ uri }) => uri ?? [])
    } catch (reason) {
      console.warn('The gallery gave no photos', reason)
      return []
    }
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
