import { nextTick, reactive, shallowReactive, watch } from 'vue'
import type { PhotoPlace } from '../media/grid/keptFiles.ts'
import type { Client, ClientEntry, TimeFormat, User } from './types.ts'

/** The plain key/value store of the device. */
export interface KeyValueStore {
  keys(): Promise<string[]>
  get(key: string): Promise<string | null>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
}

/** Stands in the place of a token after a sign-in without a connection. The server doesn't know it, so it is never sent. */
export const offlineTokenID = 'signed-in-offline'

/** What the app keeps on the device from one start to the next. */
export interface DeviceStorage {
  token?: string
  user?: User
  client?: Client
  isMultiClient?: boolean
  username?: string
  potential_clients?: ClientEntry[]
  userSettings?: { TIME_FORMAT?: TimeFormat; [name: string]: unknown }
  apiDomains?: string[]
  selectedApiDomain?: string
  /** What lies on the device without the name of a server belongs to this one. */
  firstServer?: string
  /** Whom a PIN can sign in again without a connection, by server, company and user. */
  offlineSessions?: Record<string, { user: User; client: Client }>
  velmoraNotAskPin?: boolean
  /** Who wants no PIN for the cases taken along, as `userHere` names them. The sign-in offers one all the same. */
  pinDeclinedBy?: string[]
  widgetSettings?: Record<string, unknown>
  velmoraOfflineCases?: unknown[]
  expireWarningHide?: boolean
  /** When the amounts were calculated that lack damage marked since, by the id of the calculation. */
  outdatedCalculations?: Record<string, string>
  /** Cases that the server may count as being on this device although they are not, by user and case. */
  offlineMarks?: Record<string, { transferId: string; isGivenUp?: boolean }>
  /** Contracts that came with a case, whoever took it, as `contractHere` names them. Their work goes to the server with that case. */
  contractsOfStoredCases?: (number | string)[]
  /** By contract: an upload got no answer, and may arrive after the one that took its place. */
  lateUploads?: Record<string, { caseId: string; userId: string | undefined; at: number }>
  /** The camera is open: where its photo belongs, and the page that asked for it. */
  photoUnderway?: PhotoPlace & { page: string }
  language?: string
  [key: string]: unknown
}

/** The token that the server gave us, if there is one. */
export const serverToken = ({ token }: DeviceStorage): string | undefined =>
  token === offlineTokenID ? undefined : token

/** Server and client of the session. Ids say nothing beyond their server, and a case is known only to its client. */
export const homeOf = ({ selectedApiDomain, client }: DeviceStorage): string => `${selectedApiDomain}|${client?.id}`

/** Ends the names of what the device keeps for the chosen server. */
export const serverMark = ({ selectedApiDomain, firstServer = selectedApiDomain }: DeviceStorage): string =>
  selectedApiDomain === firstServer ? '' : `@${selectedApiDomain}`

/** Names the user in what the device keeps: another server may have given the same id to somebody else, or to its copies of cases. */
export const userHere = (stored: DeviceStorage): string => `${stored.user?.id}${serverMark(stored)}`

/** Names a contract of the chosen server: others have the same numbers. */
export const contractHere = (stored: DeviceStorage, contractId: number): number | string =>
  serverMark(stored) ? `${contractId}${serverMark(stored)}` : contractId

/** Whose cases lie on the device. */
export const ownerOf = (stored: DeviceStorage, userId = stored.user?.id): string => `${homeOf(stored)}|${userId}`

/** The session in which the server tells of cases. A user who has yet to choose a client has none. */
export const caseSession = (stored: DeviceStorage): string | undefined =>
  serverToken(stored) === undefined || stored.isMultiClient ? undefined : ownerOf(stored)

/** Milliseconds between two tries at a store that keeps refusing. */
const longestPause = 60_000

/**
 * One object for all kept values. Whoever changes it, also deep inside, has it saved after the current round of events; what is
 * deleted stays deleted.
 */
export class StorageService {
  readonly #store: KeyValueStore
  readonly #saved = new Map<string, string>()
  readonly #storage: DeviceStorage = reactive({})
  #saving: Promise<void> = Promise.resolve()
  #retry: ReturnType<typeof setTimeout> | undefined
  #failedRounds = 0
  readonly #refused = shallowReactive(new Set<string>())

  constructor(store: KeyValueStore) {
    this.#store = store
  }

  /** Reads everything once, before the app is built, so that nobody has to wait for a value. */
  async load(): Promise<void> {
    for (const key of await this.#store.keys()) {
      const text = await this.#store.get(key)
      if (text === null) continue
      try {
        this.#storage[key] = JSON.parse(text)
        this.#saved.set(key, text)
      } catch {
        console.error(`The stored value of "${key}" is damaged and left out`)
      }
    }
    watch(this.#storage, () => this.#save(), { deep: true, flush: 'post' })
  }

  getStorage(): DeviceStorage {
    return this.#storage
  }

  /** The device takes nothing more, so what is typed ends with the app. */
  get isFull(): boolean {
    return this.#refused.size > 0
  }

  /** Each store on the device tells how its last write went. */
  noteWrite(store: string, isDone: boolean): void {
    if (isDone) this.#refused.delete(store)
    else this.#refused.add(store)
  }

  /** Resolves when all changes made so far are on the device, or were refused once more; wait for it before a reload of the page. */
  async settled(): Promise<void> {
    await nextTick()
    await this.#saving
    if (this.#retry === undefined) return
    this.#save()
    await this.#saving
  }

  #save(): void {
    this.#saving = this.#saving.then(() => this.#writeChanges())
  }

  /** A value counts as saved when the store has taken it, so that what it refuses is written again. */
  async #writeChanges(): Promise<void> {
    clearTimeout(this.#retry)
    this.#retry = undefined
    let hasFailed = false
    for (const key of new Set([...Object.keys(this.#storage), ...this.#saved.keys()])) {
      try {
        await this.#write(key)
      } catch (error) {
        console.error('Saving on the device failed', error)
        hasFailed = true
      }
    }
    this.noteWrite('values', !hasFailed)
    this.#failedRounds = hasFailed ? this.#failedRounds + 1 : 0
    if (hasFailed) this.#retry = setTimeout(() => this.#save(), Math.min(this.#failedRounds * 1000, longestPause))
  }

  async #write(key: string): Promise<void> {
    const text: string | undefined = JSON.stringify(this.#storage[key])
    if (text === this.#saved.get(key)) return
    if (text === undefined) {
      await this.#store.remove(key)
      this.#saved.delete(key)
    } else {
      await this.#store.set(key, text)
      this.#saved.set(key, text)
    }
  }
}
