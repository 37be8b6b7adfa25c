import type { Account, ContractId } from './types.ts'

/** What the window of the app lends to the frame, where native plug-ins can't be relied on. */
export interface Device {
  files: FileStore
  /** Read at once, so not a file. */
  keyValues: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>
  /** Keeps other tabs from what has this name, and gives the way to let go of it. Nothing while another tab has it. */
  lock(name: string): Promise<(() => Promise<void>) | undefined>
  isConnected(): boolean
  /** Asks whether newer drawings may take the place of the stored ones. The signal takes the question back. */
  askForNewGraphics(signal: AbortSignal): Promise<boolean>
  /** The account for a contract that was opened without a connection. */
  findAccount(): Promise<Account>
  /** False while somebody else works on what the open contract belongs to. */
  mayUpload(): boolean
  /** An earlier upload of the contract may still arrive and do its work a second time. The app lets that be undone after a while. */
  noteLateUpload(contractId: ContractId): void
}

/** The persistent files of the app: folders below one root, with text files in them. */
export interface FileStore {
  listFolders(): Promise<string[]>
  listFiles(folder: string): Promise<string[]>
  /** Null when there is no such file. */
  read(folder: string, file: string): Promise<string | null>
  /** Makes the folder when it is missing. The file holds either the old text or the new one, whenever the app is killed. */
  write(folder: string, file: string, text: string): Promise<void>
  deleteFile(folder: string, file: string): Promise<void>
  /** With all that is in it. */
  deleteFolder(folder: string): Promise<void>
}
