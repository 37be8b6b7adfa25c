/*
 * Keeps the offline device in memory for tests: records in `MemoryFiles`, photos in a map of blobs
 * by full path beside a set of folder paths. Writing a photo also enters its folders, while
 * deleting one leaves them. Missing files and folders reject, as the interface demands.
 */
import { MemoryFiles } from '../../../zod/zaziduvarureriv/testing/memoryDevice.ts'
import type { OfflineDevice, PhotoFiles } from '../store/device.ts'

class MemoryPhotos implements PhotoFiles {
  readonly files = new Map<string, Blob>()
  readonly folders = new Set<string>()
  /** Writes fail, as on a full device. */
  isFull = false

  persist = async (): Promise<void> => {}
  exists = async (path: string): Promise<boolean> => this.files.has(path) || this.folders.has(path)
  /**
   * Makes a new object URL at each call, which the caller has to revoke.
   */
  addressOf = async (path: string): Promise<string> => URL.createObjectURL(await this.read(path))

  async makeFolder(path: string): Promise<void> {
    // Enters each level: "photos/a/1" adds "photos", "photos/a" and "photos/a/1". The set ignores
    // those already there.
    path.split('/').forEach((_, index, levels) => this.folders.add(levels.slice(0, index + 1).join('/')))
  }

  async listFolders(path: string): Promise<string[]> {
    return [...this.folders]
      .filter((folder) => folder.startsWith(`${path}/`))
      .map((folder) => folder.slice(path.length + 1))
  }

  async deleteFolder(path: string, recursive: boolean): Promise<void> {
    const inside = [...this.files.keys()].filter((file) => file.startsWith(`${path}/`))
    // Checked before anything is removed, so a refused call changes nothing.
    if (inside.length > 0 && !recursive) throw new Error(`${path} is not empty`)
    if (!this.folders.delete(path)) throw new Error(`No folder ${path}`)
    for (const file of inside) this.files.delete(file)
  }

  async moveFolder(from: string, to: string): Promise<void> {
    await this.makeFolder(to)
    // Works on a copy of the names, since the loop changes the map. Each file is written before
    // its source is deleted, so after a failed write the remaining files still lie in `from` and a
    // second call can go on.
    for (const file of [...this.files.keys()].filter((name) => name.startsWith(`${from}/`))) {
      await this.write(to + file.slice(from.length), await this.read(file))
      await this.deleteFile(file)
    }
    await this.deleteFolder(from, false)
  }

  async read(path: string): Promise<Blob> {
    const content = this.files.get(path)
    if (!content) throw new Error(`No file ${path}`)
    return content
  }

  async write(path: string, content: Blob): Promise<void> {
    if (this.isFull) throw new Error('No space left')
    // Reached only when there is room: a full device keeps the old content and gets no new folder.
    await this.makeFolder(path.slice(0, path.lastIndexOf('/')))
    this.files.set(path, content)
  }

  async deleteFile(path: string): Promise<void> {
    if (!this.files.delete(path)) throw new Error(`No file ${path}`)
  }
}

/** Hand the same one to a second app to restart the first. */
export const memoryOfflineDevice = () =>
  ({ records: new MemoryFiles(), photos: new MemoryPhotos() }) satisfies OfflineDevice
export type MemoryOfflineDevice = ReturnType<typeof memoryOfflineDevice>
