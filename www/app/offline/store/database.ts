import { shallowReactive } from 'vue'
import { createTurns } from '../../shell/turns.ts'
import { checkedName, folderOfOwner, type OfflineDevice, type TabNews } from './device.ts'
import type { CaseMinion, GeneralEntry, OfflineCase } from './types.ts'

/** What one file of each collection holds. A file is named by its collection and its key: the case id, or "all". */
interface Contents {
  general: GeneralEntry[]
  cases: OfflineCase
  'cases-minions': CaseMinion[]
}
type Collection = keyof Contents

const fileName = /^(general|cases|cases-minions)\.([\w-]+)\.json$/
const fileOf = (collection: Collection, key: string): string => `${collection}.${checkedName(key)}.json`
const savingPause = 250
const retryPause = 5000

function parse(text: string): object | undefined {
  try {
    const content: unknown = JSON.parse(text)
    return typeof content === 'object' && content !== null ? content : undefined
  } catch {
    return undefined
  }
}

/** The records of one store: all in memory, and on the device as one small file for each case, so that an edit writes only that. */
export class OfflineDatabase {
  /** How many files this opening found damaged. They are kept under another name. */
  damaged = 0
  /** Grows with every change. */
  revision = 0
  readonly #device: OfflineDevice
  readonly #noteWrite: (isDone: boolean) => void
  readonly #folder: string
  readonly #collections = {
    general: new Map<string, object>(),
    cases: shallowReactive(new Map<string, object>()),
    'cases-minions': new Map<string, object>(),
  }
  readonly #unsaved = new Set<string>()
  readonly #inTurn = createTurns()
  #setAside: string[] = []
  #timer: ReturnType<typeof setTimeout> | undefined
  #tabs: TabNews | undefined

  constructor(device: OfflineDevice, owner: string, noteWrite: (isDone: boolean) => void) {
    this.#device = device
    this.#noteWrite = noteWrite
    this.#folder = folderOfOwner(owner)
  }

  /** Fails when the device can't be read: only a folder that is not there counts as a first start. */
  async load(): Promise<void> {
    const { records } = this.#device
    const files = (await records.listFolders()).includes(this.#folder) ? await records.listFiles(this.#folder) : []
    this.#setAside = files.filter((file) => file.includes('.damaged-'))
    await Promise.all(files.filter((file) => fileName.test(file)).map((file) => this.#read(file)))
    this.#tabs = this.#device.joinTabs?.(this.#folder, (file) => {
      this.#inTurn('files', () => this.#read(file)).catch(console.error)
    })
  }

  get<Name extends Collection>(collection: Name, key: string): Contents[Name] | undefined {
    return this.#collections[collection].get(key) as Contents[Name] | undefined
  }

  keys(collection: Collection): string[] {
    return [...this.#collections[collection].keys()]
  }

  /** Also a damaged record counts: what belongs to it may still be wanted. */
  knowsCase(caseId: string): boolean {
    return this.#collections.cases.has(caseId) || this.#setAside.some((file) => file.startsWith(`cases.${caseId}.`))
  }

  /** Also for a content that was changed in place. */
  set<Name extends Collection>(collection: Name, key: string, content: Contents[Name]): void {
    this.#note(fileOf(collection, key))
    this.#collections[collection].set(key, content)
  }

  delete(collection: Collection, key: string): void {
    if (this.#collections[collection].delete(key)) this.#note(fileOf(collection, key))
  }

  /** Resolves when all changes made so far are on the device. What it refuses is tried again. */
  save(): Promise<void> {
    clearTimeout(this.#timer)
    this.#timer = undefined
    return this.#inTurn('files', async () => {
      const failures: unknown[] = []
      for (const file of [...this.#unsaved]) {
        this.#unsaved.delete(file)
        await this.#write(file).catch((error: unknown) => (failures.push(error), this.#unsaved.add(file)))
      }
      if (failures.length === 0) return this.#noteWrite(true)
      this.#saveIn(retryPause)
      throw failures[0]
    })
  }

  async close(): Promise<void> {
    await this.save()
    this.#tabs?.close()
    this.#tabs = undefined
  }

  #note(file: string): void {
    this.revision += 1
    this.#unsaved.add(file)
    this.#saveIn(savingPause)
  }

  #saveIn(pause: number): void {
    // Who calls `save` himself also deals with its failure.
    const save = (): Promise<void> =>
      this.save().catch((error) => {
        console.error('Saving on the device failed', error)
        this.#noteWrite(false)
      })
    this.#timer ??= setTimeout(save, pause)
  }

  #placeOf(file: string) {
    const [, collection, key] = fileName.exec(file)!
    return { contents: this.#collections[collection as Collection], key: key! }
  }

  async #read(file: string): Promise<void> {
    const { records } = this.#device
    const { contents, key } = this.#placeOf(file)
    const text = await records.read(this.#folder, file)
    if (this.#unsaved.has(file)) return
    if (text === null) return void contents.delete(key)
    const content = parse(text)
    if (content) return void contents.set(key, content)
    const aside = `${file}.damaged-${Date.now()}`
    await records.write(this.#folder, aside, text)
    await records.deleteFile(this.#folder, file)
    this.#setAside.push(aside)
    this.damaged += 1
  }

  async #write(file: string): Promise<void> {
    const { records } = this.#device
    const { contents, key } = this.#placeOf(file)
    if (contents.has(key)) await records.write(this.#folder, file, JSON.stringify(contents.get(key)))
    else if ((await records.read(this.#folder, file)) !== null) await records.deleteFile(this.#folder, file)
    this.#tabs?.tell(file)
  }
}
