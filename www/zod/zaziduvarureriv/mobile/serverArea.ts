import type { Device } from '../controller/mobileController/device.ts'

type Stores = Pick<Device, 'files' | 'keyValues'>

/**
 * Another server counts its contracts from 1, too, and has drawings of its own. `mark` stands behind the names of all that is stored
 * for the server of the moment; that of the first server has none.
 */
export function withinArea({ files, keyValues }: Stores, mark: () => string): Stores {
  const marked = (name: string): string => name + mark().replaceAll(':', '_')
  return {
    files: {
      async listFolders() {
        const end = marked('')
        const folders = await files.listFolders()
        const own = folders.filter((name) => (end ? name.endsWith(end) : !name.includes('@')))
        return own.map((name) => name.slice(0, name.length - end.length))
      },
      listFiles: (folder) => files.listFiles(marked(folder)),
      read: (folder, file) => files.read(marked(folder), file),
      write: (folder, file, text) => files.write(marked(folder), file, text),
      deleteFile: (folder, file) => files.deleteFile(marked(folder), file),
      deleteFolder: (folder) => files.deleteFolder(marked(folder)),
    },
    keyValues: {
      getItem: (key) => keyValues.getItem(marked(key)),
      setItem: (key, value) => keyValues.setItem(marked(key), value),
      removeItem: (key) => keyValues.removeItem(marked(key)),
    },
  }
}
