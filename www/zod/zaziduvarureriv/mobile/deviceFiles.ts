import { Capacitor } from '@capacitor/core'
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import type { FileStore } from '../controller/mobileController/device.ts'

const directory = Directory.Data

async function list(path: string, type: 'file' | 'directory'): Promise<string[]> {
  const { files } = await Filesystem.readdir({ path, directory })
  return files.filter((entry) => entry.type === type).map(({ name }) => name)
}

async function read(path: string): Promise<string | null> {
  try {
    const { data } = await Filesystem.readFile({ path, directory, encoding: Encoding.UTF8 })
    return data as string
  } catch (error) {
    const isThere = await Filesystem.stat({ path, directory }).then(
      () => true,
      () => false,
    )
    if (isThere) throw error
    return null
  }
}

const write = (path: string, data: string): Promise<unknown> =>
  Filesystem.writeFile({ path, directory, data, encoding: Encoding.UTF8, recursive: true })

const foldersInTheMaking = new Map<string, Promise<unknown>>()

/** Files that are written at once share the one attempt, which fails when the folder is there already. */
function makeFolder(path: string): Promise<unknown> {
  const making =
    foldersInTheMaking.get(path) ??
    Filesystem.mkdir({ path, directory, recursive: true })
      .catch(() => {})
      .finally(() => foldersInTheMaking.delete(path))
  foldersInTheMaking.set(path, making)
  return making
}

const isWhole = (json: string | null): json is string => {
  try {
    return json !== null && Boolean(JSON.parse(json))
  } catch {
    return false
  }
}

/** A file that is written gets its name only when it is complete. */
const latestOf = (name: string): string => `${name}.new`

/** The app's own files on the device; in a browser they lie in its database. */
export const deviceFiles: FileStore = {
  listFolders: () => list('', 'directory'),
  async listFiles(folder) {
    const names = await list(folder, 'file')
    return [...new Set(names.map((name) => name.replace(/\.new$/, '')))]
  },

  async read(folder, file) {
    const path = `${folder}/${file}`
    const text = await read(path)
    if (text !== null || !Capacitor.isNativePlatform()) return text
    // The app was killed after the old file was removed and before the new one had its name.
    const latest = await read(latestOf(path))
    return isWhole(latest) ? latest : null
  },

  async write(folder, file, text) {
    const path = `${folder}/${file}`
    await makeFolder(folder)
    // The database of a browser changes a file in one step.
    if (!Capacitor.isNativePlatform()) return void (await write(path, text))
    await write(latestOf(path), text)
    await Filesystem.rename({ from: latestOf(path), to: path, directory })
  },

  async deleteFile(folder, file) {
    const names = await list(folder, 'file')
    for (const name of [latestOf(file), file]) {
      if (names.includes(name)) await Filesystem.deleteFile({ path: `${folder}/${name}`, directory })
    }
  },
  deleteFolder: (folder) => Filesystem.rmdir({ path: folder, directory, recursive: true }),
}
