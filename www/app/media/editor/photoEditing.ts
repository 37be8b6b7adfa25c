import type { Navigation } from '../../shell/navigation.ts'
import type { FileRecord, ListEntry } from '../store/types.ts'

export type ExportAction = 'EXPORT' | 'EXPORT_LOAD_NEXT' | 'EXPORT_LOAD_PREV'

export interface ExportResult {
  /** The edited picture as a data URL. */
  fileBlob: string
  saveToSalvage: boolean
  /** The photo itself is then no longer for the salvage buyers. */
  withdrawsOriginal?: boolean
  action: ExportAction
  /** The user has changed something since the photo was loaded. */
  historyChanged: boolean
  index: number
}

export interface EditingContext {
  imageData: FileRecord | ListEntry
  /** Position of that photo in `imagesList`. */
  index: number
  /**
   * Stores the picture. Its page is gone by then, so it may only talk to the server. When it fails, it tells the user and rejects or
   * gives false: the editor then stays open with all edits.
   */
  saveFn(file: FileRecord, result: ExportResult): Promise<unknown>
  /** The photos to which the user can go on. */
  imagesList?: readonly (FileRecord | ListEntry)[]
}

export const getFileObject = (file: FileRecord | ListEntry): FileRecord => ('envelope' in file ? file.envelope : file)

/** The way to the photo editor. What it is to edit can't stand in an address, and is kept here until its page is left. */
export class PhotoEditing {
  readonly #navigation: Pick<Navigation, 'go'>
  #opened: { caseId: string; context: EditingContext } | undefined

  constructor(navigation: Pick<Navigation, 'go'>) {
    this.#navigation = navigation
  }

  async open(caseId: string, context: EditingContext): Promise<void> {
    this.#opened = { caseId, context }
    const order = String(getFileObject(context.imageData).order || 1)
    await this.#navigation.go('inner.case-edit-photo', { caseId, order })
  }

  contextFor(caseId: string): EditingContext | undefined {
    return this.#opened?.caseId === caseId ? this.#opened.context : undefined
  }

  /** Who comes back to the page by the history finds nothing. */
  end(): void {
    this.#opened = undefined
  }
}
