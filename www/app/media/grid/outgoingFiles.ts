import { reactive, shallowReactive } from 'vue'
import type { MessageService } from '../../dialogs/messageService.ts'
import type { AppState } from '../../shell/appState.ts'
import { isUnanswered } from '../../shell/serverReach.ts'
import { FailedRequest, isAnswerLost } from '../../shell/serverRequests.ts'
import { webViewAddress } from '../store/localFiles.ts'
import { isPhotoType } from '../store/pictureKinds.ts'
import { OnlyPhotosOffline, type FileRecord } from '../store/types.ts'
import { UnreadablePicture } from '../store/uprightPhoto.ts'

export interface NewFile {
  /** By which the server will know it. */
  filename: string
  order: number
  /** The file, or its address on the device. */
  content: Blob | string
  /** One try. It may tell which part is sent, from 0 to 1, and may give the stored record. */
  send(onProgress: (part: number) => void): Promise<FileRecord | void>
  /** Whether a stored file of the same name is this very one. */
  isStoredAs(record: FileRecord): Promise<boolean>
  /** Whether the device keeps it until then, so that it outlasts a restart. Where it had no room, it tries again. */
  isKept(): Promise<boolean>
}

export interface OutgoingFile extends NewFile {
  key: number
  /** Another try won't help an unreadable one. */
  state: 'sending' | 'failed' | 'unreadable'
  sentPart: number
  /** The last try did not get through to the server. */
  isUnreached?: boolean
  /** It lasts only as long as the app is open. */
  hasNoRoom?: boolean
  /** Address of the picture, once it has failed. */
  preview?: string
}

/** As the user knows it: a picture may be kept under another name. */
export const chosenNameOf = ({ content, filename }: NewFile): string =>
  content instanceof File ? content.name : filename

interface Tracking {
  /** Ids of the stored files that are known to be other ones. */
  others: Set<string>
  mayHaveArrived: boolean
  /** The user is asked before the page is left. A file that a restart has left outlasts the next one, too. */
  holdsPage: boolean
  end(): void
}

/** The server has refused nothing: it was out of reach, or the session had ended. */
export const isUnreached = (failure: unknown): boolean =>
  failure instanceof FailedRequest && (isUnanswered(failure) || failure.isSessionEnd)

/** Milliseconds until the device is asked again whether it has room for a file. */
const beforeNextLook = 20_000

/** Each must be fetched to be compared. */
const mostCompared = 3
const newestFirst = (a: FileRecord, b: FileRecord): number =>
  Date.parse(b.lastmodified ?? '') - Date.parse(a.lastmodified ?? '') || 0
const warnOfDoubt = (error: unknown): void => console.warn('It is not known whether a file has arrived', error)

/**
 * New files until the server has them. One that fails stays for another try, since a photo just taken may exist nowhere else; so this
 * must outlive the page that shows it. One whose answer was lost is looked for on the server before it is sent again.
 */
export class OutgoingFiles {
  readonly files = shallowReactive<OutgoingFile[]>([])
  /** Set by the page that is open. */
  onStored: ((record: FileRecord) => void) | undefined
  readonly #tracked = new Map<OutgoingFile, Tracking>()
  readonly #looks = new WeakMap<OutgoingFile, ReturnType<typeof setTimeout>>()
  readonly #seen = new Set<string>()
  readonly #list: () => Promise<FileRecord[]>
  readonly #messageService: Pick<MessageService, 'error'>
  readonly #state: Pick<AppState, 'online'>
  readonly #holdPage = (event: Event): void => event.preventDefault()
  #lastKey = 0

  constructor(
    list: () => Promise<FileRecord[]>,
    messageService: Pick<MessageService, 'error'>,
    state: Pick<AppState, 'online'>,
  ) {
    this.#list = list
    this.#messageService = messageService
    this.#state = state
  }

  get failed(): OutgoingFile[] {
    return this.files.filter(({ state }) => state !== 'sending')
  }

  get sending(): OutgoingFile[] {
    return this.files.filter(({ state }) => state === 'sending')
  }

  /** `tried` tells whether the first try has stored it. `ended` waits until it is stored or given up: its content is needed so long. */
  add(newFile: NewFile): { tried: Promise<boolean>; ended: Promise<void> } {
    const { file, ended } = this.#enter(newFile, {
      others: new Set(this.#seen),
      mayHaveArrived: false,
      holdsPage: true,
    })
    return { tried: this.#try(file), ended }
  }

  /** A file that a restart has left; the server may have it already. Resolves when it is stored or given up. */
  addFailed(newFile: NewFile, { isUnreadable = false, isUnreached = false } = {}): Promise<void> {
    const { file, ended } = this.#enter(newFile, {
      others: new Set(),
      mayHaveArrived: !isUnreadable,
      holdsPage: false,
    })
    if (isUnreadable) file.state = 'unreadable'
    else this.#offerAgain(file)
    file.isUnreached = isUnreached
    return ended
  }

  #enter(newFile: NewFile, known: Omit<Tracking, 'end'>): { file: OutgoingFile; ended: Promise<void> } {
    const file = reactive<OutgoingFile>({ ...newFile, key: ++this.#lastKey, state: 'sending', sentPart: 0 })
    const ended = new Promise<void>((end) => this.#tracked.set(file, { ...known, end }))
    this.files.push(file)
    if (known.holdsPage) globalThis.addEventListener?.('beforeunload', this.#holdPage)
    return { file, ended }
  }

  async retry(file: OutgoingFile, isAsked = true): Promise<boolean> {
    return file.state === 'failed' && this.#tracked.has(file) && this.#try(file, isAsked)
  }

  /** To be called when the connection is back. */
  sendUnreached(): void {
    for (const file of this.failed) if (file.isUnreached) void this.retry(file, false)
  }

  /** To be called when the server refuses to say what it has. */
  waitForUser(): void {
    for (const file of this.failed) file.isUnreached = false
  }

  remove(file: OutgoingFile): void {
    const tracking = this.#tracked.get(file)
    if (!tracking) return
    this.#tracked.delete(file)
    this.files.splice(this.files.indexOf(file), 1)
    if (file.preview && typeof file.content !== 'string') URL.revokeObjectURL(file.preview)
    if (![...this.#tracked.values()].some(({ holdsPage }) => holdsPage))
      globalThis.removeEventListener?.('beforeunload', this.#holdPage)
    tracking.end()
  }

  /** A file that is accounted for, such as a copy: it must not pass for one of these. */
  noteFile({ id }: FileRecord): void {
    this.#seen.add(id)
    for (const { others } of this.#tracked.values()) others.add(id)
  }

  /** To be told every listing that the page reads. Failed files that it holds after all are no longer offered. */
  async noteListing(records: readonly FileRecord[]): Promise<void> {
    for (const { id } of records) this.#seen.add(id)
    for (const file of this.failed) {
      if (!this.#tracked.get(file)?.mayHaveArrived) continue
      const record = await this.#findIn(records, file).catch(warnOfDoubt)
      if (record && file.state === 'failed') this.#finish(file, record)
    }
  }

  async #findIn(records: readonly FileRecord[], file: OutgoingFile): Promise<FileRecord | undefined> {
    const others = this.#tracked.get(file)?.others
    if (!others) return undefined
    const names = [file.filename, chosenNameOf(file)]
    const namesakes = records.filter(({ id, filename }) => names.includes(filename) && !others.has(id))
    for (const record of namesakes.toSorted(newestFirst).slice(0, mostCompared)) {
      if (await file.isStoredAs(record)) return record
      others.add(record.id)
    }
    return undefined
  }

  async #try(file: OutgoingFile, isAsked = true): Promise<boolean> {
    const tracking = this.#tracked.get(file)!
    const lookForIt = async () => this.#findIn(await this.#list(), file)
    Object.assign(file, { state: 'sending', sentPart: 0, isUnreached: false })
    let stored: FileRecord | void = undefined
    try {
      if (tracking.mayHaveArrived) stored = await lookForIt()
      stored ??= await file.send((part) => (file.sentPart = part))
    } catch (failure) {
      if (isAnswerLost(failure)) {
        tracking.mayHaveArrived = true
        stored = await lookForIt().catch(warnOfDoubt)
      }
      if (!stored) {
        await this.#fail(file, failure, isAsked)
        return false
      }
    }
    this.#finish(file, stored)
    return true
  }

  #finish(file: OutgoingFile, record: FileRecord | void): void {
    this.remove(file)
    if (!record) return
    this.noteFile(record)
    this.onStored?.(record)
    const { content } = file
    if (record.category === 'MISC' && content instanceof File && isPhotoType(content.type))
      void this.#messageService.error('case.media.noPhoto.Title', 'case.media.noPhoto.Text', undefined, {
        name: content.name,
      })
  }

  async #fail(file: OutgoingFile, failure: unknown, isAsked: boolean): Promise<void> {
    const title = 'case.media.error.UploadFile.Title'
    if (failure instanceof UnreadablePicture) {
      file.state = 'unreadable'
      void this.#messageService.error(title, 'case.media.error.NoPicture.Text', undefined, { name: chosenNameOf(file) })
      return
    }
    this.#offerAgain(file)
    const hasNotArrived = (file.isUnreached = isUnreached(failure))
    await this.#keep(file)
    // Nobody has begun this try, and there will be another.
    if (hasNotArrived && !isAsked) return
    if (failure instanceof OnlyPhotosOffline) void this.#messageService.error(title, 'offline.store.onlyPhotos')
    else if (hasNotArrived && !this.#state.online)
      void this.#messageService.error(title, `case.media.error.UploadFile.${file.hasNoRoom ? 'NoRoom' : 'Waits'}`)
    else void this.#messageService.error(title, 'case.media.error.UploadFile.Text', failure)
  }

  /** Room may be made at any time, also outside of the app. */
  async #keep(file: OutgoingFile): Promise<void> {
    clearTimeout(this.#looks.get(file))
    file.hasNoRoom = !(await file.isKept())
    if (file.hasNoRoom && this.#tracked.has(file))
      this.#looks.set(
        file,
        setTimeout(() => void this.#keep(file), beforeNextLook),
      )
  }

  #offerAgain(file: OutgoingFile): void {
    file.state = 'failed'
    file.preview ??= typeof file.content === 'string' ? webViewAddress(file.content) : URL.createObjectURL(file.content)
  }
}
