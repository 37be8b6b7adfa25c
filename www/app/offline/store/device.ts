import type { FileStore } from '../../../zod/zaziduvarureriv/controller/mobileController/device.ts'

/** Files of bytes. Every operation rejects when it fails; paths have no leading "/". */
export interface PhotoFiles {
  /** Asks that nothing is cleared when space gets short. */
  persist(): Promise<void>
  /** With the folders above it; one that is there stays as it is. */
  makeFolder(path: string): Promise<void>
  listFolders(path: string): Promise<string[]>
  deleteFolder(path: string, recursive: boolean): Promise<void>
  /** File by file, so that a second call ends what a kill of the app has cut off. */
  moveFolder(from: string, to: string): Promise<void>
  exists(path: string): Promise<boolean>
  read(path: string): Promise<Blob>
  /** The file holds either the old content or the new one, whenever the app is killed. */
  write(path: string, content: Blob): Promise<void>
  deleteFile(path: string): Promise<void>
  /** Where the web view finds the present content. */
  addressOf(path: string): Promise<string>
}

/** Tells the other tabs of a browser which file was written or deleted. */
export interface TabNews {
  tell(file: string): void
  close(): void
}

/** What offline work needs of the device. */
export interface OfflineDevice {
  records: FileStore
  photos: PhotoFiles
  joinTabs?(folder: string, hear: (file: string) => void): TabNews
}

/** Its code is fetched only for users who may work offline. */
export const loadOfflineDevice = async (): Promise<OfflineDevice> =>
  (await import('./capacitorDevice.ts')).capacitorDevice

/** Ids and extensions come from outside, and folders are deleted with all they hold. */
export function checkedName(name: string): string {
  if (!/^[\w-]+$/.test(name)) throw new Error(`"${name}" cannot be the name of a file on the device`)
  return name
}

/** Each user has a folder of his own for each company and server, among the records as among the photos. */
export const folderOfOwner = (owner: string): string =>
  `offline_${owner.replaceAll(/[^a-z\d-]/g, (sign) => `_${sign.charCodeAt(0).toString(16)}_`)}`
export const photoFolder = (folder: string): string => `photos/${folder}`
