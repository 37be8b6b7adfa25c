import { nextTick, reactive, watch } from 'vue'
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
  velmoraNotAskPin?: boolean
  widgetSettings?: Record<string, unknown>
  velmoraOfflineCases?: unknown[]
  expireWarningHide?: boolean
  /** When the amounts were calculated that lack damage marked since, by the id of the calculation. */
  outdatedCalculations?: Record<string, string>
  language?: string
  [key: string]: unknown
}

/** The token that the server gave us, if there is one. */
export const serverToken = ({ token }: DeviceStorage): string | undefined =>
  token === offlineTokenID ? undefined : token

/**
 * One object for all kept values. Whoever changes it, also deep inside, has it saved after the current round of events; what is
 * deleted stays deleted.
 */
export class StorageService {
  readonly #store: KeyValueStore
  readonly #saved = new Map<string, string>()
  readonly #storage: DeviceStorage = reactive({})
  #saving: Promise<void> = Promise.resolve()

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

  /** Resolves when all changes made so far are on the device; wait for it before a reload of the page. */
  async settled(): Promise<void> {
    await nextTick()
    await this.#saving
  }

  #save(): void {
    const changes: (() => Promise<void>)[] = []
    for (const [key, value] of Object.entries(this.#storage)) {
      const text = JSON.stringify(value)
      if (text === undefined || text === this.#saved.get(key)) continue
      this.#saved.set(key, text)
      changes.push(() => this.#store.set(key, text))
    }
    for (const key of [...this.#saved.keys()]) {
      if (this.#storage[key] !== undefined) continue
      this.#saved.delete(key)
      changes.push(() => this.#store.remove(key))
    }
    for (const change of changes) {
      this.#saving = this.#saving
        .then(change)
        .catch((error: unknown) => console.error('Saving on the device failed', error))
    }
  }
}
