import { Capacitor } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { deviceFiles } from '../../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { b64toBlob } from '../../media/store/blobs.ts'
import { createTurns } from '../../shell/turns.ts'
import type { OfflineDevice, PhotoFiles } from './device.ts'

const directory = Directory.LibraryNoCloud
const isNative = Capacitor.isNativePlatform()
const inTurn = createTurns()

const base64Of = (content: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).split(';base64,')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })

const photos: PhotoFiles = {
  async persist() {
    // Some browsers ask the user first, and none has to agree: the files are written all the same.
    if (!isNative) navigator.storage?.persist().catch(console.warn)
  },

  makeFolder: (path) =>
    inTurn('folders', async () => {
      if (!(await photos.exists(path))) await Filesystem.mkdir({ path, directory, recursive: true })
    }),

  async listFolders(path) {
    const { files } = await Filesystem.readdir({ path, directory })
    return files.filter(({ type }) => type === 'directory').map(({ name }) => name)
  },

  deleteFolder: (path, recursive) => Filesystem.rmdir({ path, directory, recursive }),

  async moveFolder(from, to) {
    await photos.makeFolder(to)
    const { files } = await Filesystem.readdir({ path: from, directory })
    for (const { name } of files) {
      const places = { from: `${from}/${name}`, to: `${to}/${name}` }
      if (isNative) {
        await Filesystem.rename({ ...places, directory })
        continue
      }
      // A browser's `rename` deletes the file before it writes it.
      await photos.write(places.to, await photos.read(places.from))
      await photos.deleteFile(places.from)
    }
    await photos.deleteFolder(from, true)
  },

  exists: (path) =>
    Filesystem.stat({ path, directory }).then(
      () => true,
      () => false,
    ),

  async read(path) {
    const { data } = await Filesystem.readFile({ path, directory })
    return typeof data === 'string' ? b64toBlob(data) : data
  },

  async write(path, content) {
    // The database of a browser changes a file in one step. It gets the bytes: a picked file may be gone tomorrow.
    if (!isNative) {
      const data = new Blob([await content.arrayBuffer()], { type: content.type })
      return void (await Filesystem.writeFile({ path, directory, data, recursive: true }))
    }
    await Filesystem.writeFile({ path: `${path}.new`, directory, data: await base64Of(content), recursive: true })
    await Filesystem.rename({ from: `${path}.new`, to: path, directory })
  },

  deleteFile: (path) => Filesystem.deleteFile({ path, directory }),

  async addressOf(path) {
    if (!isNative) return URL.createObjectURL(await photos.read(path))
    const { uri, mtime } = await Filesystem.stat({ path, directory })
    return `${Capacitor.convertFileSrc(uri)}?at=${mtime}`
  },
}

/** The app's own files; in a browser they lie in its database. */
export const capacitorDevice: OfflineDevice = {
  records: deviceFiles,
  photos,
  joinTabs(folder, hear) {
    const channel = new BroadcastChannel(folder)
    channel.onmessage = ({ data }: MessageEvent<string>) => hear(data)
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has no other origin
    return { tell: (file) => channel.postMessage(file), close: () => channel.close() }
  },
}
