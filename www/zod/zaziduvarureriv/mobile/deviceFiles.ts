import { Capacitor } from '@capacitor/core'
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import type { FileStore } from '../controller/mobileController/device.ts'

const older = Directory.Data
const ownFolder = /^((offline|process|graphics|new)_|tamberilGlobal$)/

/** iOS copies the older place into its cloud backup. What earlier versions left there moves, as a whole or at the next start. */
async function findHome(): Promise<Directory> {
  if (Capacitor.getPlatform() !== 'ios') return older
  const directory = Directory.LibraryNoCloud
  // It may be there already, and fails then.
  await Filesystem.mkdir({ path: '', directory, recursive: true }).catch(() => {})
  const { files } = await Filesystem.readdir({ path: '', directory: older })
  for (const { name } of files.filter((entry) => entry.type === 'directory' && ownFolder.test(entry.name)))
    await Filesystem.rename({ from: name, to: name, directory: older, toDirectory: directory })
  return directory
}

let finding: Promise<Directory> | undefined
/** Nothing is read or written before the files have moved: new ones would take the place of those still to come. */
const home = (): Promise<Directory> =>
  (finding ??= findHome().catch((error: unknown) => {
    finding = undefined
    throw error
  }))

async function list(path: string, type: 'file' | 'directory'): Promise<string[]> {
  const directory = await home()
  const { files } = await Filesystem.readdir({ path, directory })
  return files.filter((entry) => entry.type === type).map(({ name }) => name)
}

async function read(path: string): Promise<string | null> {
  const directory = await home()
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

const write = async (path: string, data: string): Promise<unknown> =>
  Filesystem.writeFile({ path, directory: await home(), data, encoding: Encoding.UTF8, recursive: true })

const foldersInTheMaking = new Map<string, Promise<unknown>>()

/** Files that are written at once share the one attempt, which fails when the folder is there already. */
function makeFolder(path: string): Promise<unknown> {
  const making =
    foldersInTheMaking.get(path) ??
    home()
      .then((directory) => Filesystem.mkdir({ path, directory, recursive: true }))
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
    await Filesystem.rename({ from: latestOf(path), to: path, directory: await home() })
  },

  async deleteFile(folder, file) {
    const names = await list(folder, 'file')
    for (const name of [latestOf(file), file]) {
      if (names.includes(name)) await Filesystem.deleteFile({ path: `${folder}/${name}`, directory: await home() })
    }
  },
  deleteFolder: async (folder) => Filesystem.rmdir({ path: folder, directory: await home(), recursive: true }),
}
