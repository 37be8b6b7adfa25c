import { reactive, shallowReactive } from 'vue'
import type { MessageService } from '../../dialogs/messageService.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { webViewAddress } from '../store/localFiles.ts'
import type { FileRecord } from '../store/types.ts'
import { UnreadablePicture } from '../store/uprightPhoto.ts'

export interface NewFile {
  /** By name and position the file is known again in a listing. */
  filename: string
  order: number
  /** The file, or its address on the device. */
  content: Blob | string
  /** One try. It may tell which part is sent, from 0 to 1, and may give the stored record. */
  send(onProgress: (part: number) => void): Promise<FileRecord | void>
}

export interface OutgoingFile extends NewFile {
  key: number
  /** Another try won't help an unreadable one. */
  state: 'sending' | 'failed' | 'unreadable'
  sentPart: number
  /** Address of the picture, once it has failed. */
  preview?: string
}

interface Tracking {
  /** Without a listing from before, an older file of the same name could pass for it. */
  isRecognisable: boolean
  mayHaveArrived?: boolean
  stored?: FileRecord
  end(): void
}

const isAnswerLost = (failure: unknown): boolean =>
  failure instanceof FailedRequest && [0, 502, 504].includes(failure.status)

/**
 * New files until the server has them. One that fails stays for another try, since a photo just taken may exist nowhere else; so this
 * must outlive the page that shows it. One whose answer was lost is looked for on the server before it is sent again.
 */
export class OutgoingFiles {
  readonly files = shallowReactive<OutgoingFile[]>([])
  /** Set by the page that is open. */
  onStored: ((record: FileRecord) => void) | undefined
  readonly #tracked = new Map<OutgoingFile, Tracking>()
  readonly #seen = new Set<string>()
  readonly #list: () => Promise<FileRecord[]>
  readonly #messageService: Pick<MessageService, 'error'>
  readonly #holdPage = (event: Event): void => event.preventDefault()
  #hasListing = false
  #lastKey = 0

  constructor(list: () => Promise<FileRecord[]>, messageService: Pick<MessageService, 'error'>) {
    this.#list = list
    this.#messageService = messageService
  }

  get failed(): OutgoingFile[] {
    return this.files.filter(({ state }) => state !== 'sending')
  }

  get sending(): OutgoingFile[] {
    return this.files.filter(({ state }) => state === 'sending')
  }

  /** `tried` tells whether the first try has stored it. `ended` waits until it is stored or given up: its content is needed so long. */
  add(newFile: NewFile): { tried: Promise<boolean>; ended: Promise<void> } {
    const { file, ended } = this.#enter(newFile, this.#hasListing)
    return { tried: this.#try(file), ended }
  }

  /**
   * A file that was tried elsewhere, or before a restart. It is not looked for on the server, where another one could pass for it: a
   * photo stored twice is better than one lost. Resolves when it is stored or given up.
   */
  addFailed(newFile: NewFile): Promise<void> {
    const { file, ended } = this.#enter(newFile, false)
    this.#offerAgain(file)
    return ended
  }

  #enter(newFile: NewFile, isRecognisable: boolean): { file: OutgoingFile; ended: Promise<void> } {
    const file = reactive<OutgoingFile>({ ...newFile, key: ++this.#lastKey, state: 'sending', sentPart: 0 })
    const ended = new Promise<void>((end) => this.#tracked.set(file, { isRecognisable, end }))
    this.files.push(file)
    globalThis.addEventListener?.('beforeunload', this.#holdPage)
    return { file, ended }
  }

  async retry(file: OutgoingFile): Promise<boolean> {
    return file.state === 'failed' && this.#tracked.has(file) && this.#try(file)
  }

  remove(file: OutgoingFile): void {
    const tracking = this.#tracked.get(file)
    if (!tracking) return
    this.#tracked.delete(file)
    this.files.splice(this.files.indexOf(file), 1)
    if (file.preview && typeof file.content !== 'string') URL.revokeObjectURL(file.preview)
    if (this.files.length === 0) globalThis.removeEventListener?.('beforeunload', this.#holdPage)
    tracking.end()
  }

  /** A file that came by another way, such as a copy: it must not pass for one of these. */
  noteFile({ id }: FileRecord): void {
    this.#seen.add(id)
  }

  /** To be told every listing that the page reads. */
  noteListing(records: readonly FileRecord[]): void {
    this.#hasListing = true
    for (const record of records.filter(({ id }) => !this.#seen.has(id))) {
      const isIt = ([{ filename, order }, { isRecognisable, stored }]: [OutgoingFile, Tracking]): boolean =>
        isRecognisable && !stored && filename === record.filename && order === record.order
      const [file, tracking] = [...this.#tracked].find(isIt) ?? []
      this.noteFile(record)
      if (!file || !tracking) continue
      tracking.stored = record
      if (file.state !== 'sending') this.#finish(file, record)
    }
  }

  async #try(file: OutgoingFile): Promise<boolean> {
    const tracking = this.#tracked.get(file)!
    const lookForIt = async () => this.noteListing(await this.#list())
    Object.assign(file, { state: 'sending', sentPart: 0 })
    try {
      if (tracking.mayHaveArrived) await lookForIt()
      tracking.stored ??= (await file.send((part) => (file.sentPart = part))) ?? undefined
    } catch (failure) {
      if (isAnswerLost(failure)) {
        tracking.mayHaveArrived = true
        await lookForIt().catch((error: unknown) => console.warn('It is not known whether a file has arrived', error))
      }
      if (!tracking.stored) {
        this.#fail(file, failure)
        return false
      }
    }
    this.#finish(file, tracking.stored)
    return true
  }

  #finish(file: OutgoingFile, record: FileRecord | undefined): void {
    this.remove(file)
    if (!record) return
    this.noteFile(record)
    this.onStored?.(record)
  }

  #fail(file: OutgoingFile, failure: unknown): void {
    const title = 'case.media.error.UploadFile.Title'
    if (failure instanceof UnreadablePicture) {
      file.state = 'unreadable'
      void this.#messageService.error(title, 'case.media.error.NoPicture.Text', undefined, { name: file.filename })
      return
    }
    this.#offerAgain(file)
    void this.#messageService.error(title, 'case.media.error.UploadFile.Text', failure)
  }

  #offerAgain(file: OutgoingFile): void {
    file.state = 'failed'
    file.preview ??= typeof file.content === 'string' ? webViewAddress(file.content) : URL.createObjectURL(file.content)
  }
}
