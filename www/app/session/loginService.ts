import { ref } from 'vue'
import { patience } from '../shell/serverReach.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { offlineTokenID, serverToken, type StorageService } from '../shell/storageService.ts'
import type { Client, ClientEntry, User } from '../shell/types.ts'
import type { CredentialStore } from './credentialStore.ts'
import { seal, unseal, type Sealed } from './encryption.ts'

export interface Credentials {
  email: string
  password: string
}

/** The session of one client, or the clients that a user of several may enter with the token. */
export interface LoginAnswer {
  accessToken: string
  user?: User
  client?: Client
  potential_clients?: ClientEntry[]
}

/** The credentials, openable by PIN, and how many wrong PINs were tried since they were last opened. */
interface PinRecord {
  credentials: Sealed
  failures: number
}
/** By server: no other may get its password. */
type PinRecords = Partial<Record<string, PinRecord>>

const recordName = 'velmoraAuth'
const maxFailures = 4

/** Requests of signing in and out, and the PIN that stands in for the password of the chosen server on this device. */
export class LoginService {
  readonly pinMinLength = 5
  readonly offlineTokenID = offlineTokenID
  readonly #server: ServerRequests
  readonly #storage: StorageService
  readonly #credentials: CredentialStore
  /** Those with a PIN. */
  readonly #servers = ref<string[]>([])

  constructor(server: ServerRequests, storage: StorageService, credentials: CredentialStore) {
    this.#server = server
    this.#storage = storage
    this.#credentials = credentials
  }

  get #chosenServer(): string {
    return this.#storage.getStorage().selectedApiDomain ?? ''
  }

  /** `resume` takes over a session of the same user that still runs elsewhere. */
  loginUser(username: string, password: string, resume = false, signal?: AbortSignal): Promise<LoginAnswer> {
    const body = { cred1: username, cred2: password, resumeUserSession: resume }
    return this.#server.post('login', {}, body, { anonymous: true, signal })
  }

  loginUserWithTwoFA(username: string, code: string, token: string): Promise<LoginAnswer> {
    const body = { cred1: username, resumeUserSession: true }
    return this.#server.post('loginWithTwoFA', { tan: code }, body, { headers: { 'Access-Token': token } })
  }

  loginUserToClient(clientId: string, username: string, token: string, resume: boolean): Promise<LoginAnswer> {
    const body = { client_id: clientId, cred1: username, resumeUserSession: resume }
    return this.#server.post('multiLogin', {}, body, { headers: { 'Access-Token': token } })
  }

  /** For a user who works in one of several clients the answer opens the choice of another. */
  logOutUser(): Promise<Partial<LoginAnswer>> {
    // Who signs out doesn't need to hear that the session had ended before.
    const token = serverToken(this.#storage.getStorage())
    const headers: Record<string, string> = token ? { 'Access-Token': token } : {}
    return this.#server.put('logoff', {}, undefined, { headers, signal: AbortSignal.timeout(patience) })
  }

  /** Looks for PINs on the device; from then on `isPinAvailable` answers at once. */
  async load(): Promise<void> {
    this.#servers.value = Object.keys(await this.#read())
  }

  isPinAvailable(): boolean {
    return this.#servers.value.includes(this.#chosenServer)
  }

  /** Browsers encrypt only on pages that came over a safe connection. */
  canKeepPin(): boolean {
    return globalThis.crypto?.subtle !== undefined
  }

  async setPin(pin: string | undefined, email: string, password: string): Promise<void> {
    if (!pin) return
    const server = this.#chosenServer
    const credentials = await seal(JSON.stringify({ email, password }), pin)
    await this.#write(server, { credentials, failures: 0 })
    this.setNotAskForPin(true)
  }

  /** Fewer digits are no try. */
  canBePin(text: string | undefined): text is string {
    return text !== undefined && text.length >= this.pinMinLength
  }

  /** The credentials behind the PIN, or false. The fourth wrong PIN in a row removes them. */
  async getCredentialsByPin(pin: string | undefined): Promise<Credentials | false> {
    try {
      return this.canBePin(pin) && (await this.#openRecord(pin))
    } catch (error) {
      console.warn('The stored PIN could not be tested', error)
      return false
    }
  }

  async #openRecord(pin: string): Promise<Credentials | false> {
    const server = this.#chosenServer
    const record = (await this.#read())[server]
    if (!record) return false
    // Counted before the PIN is tested: closing the app in between gives no free guess.
    const failures = record.failures + 1
    await this.#write(server, { ...record, failures })
    const text = failures > maxFailures ? undefined : await unseal(record.credentials, pin)
    if (text !== undefined) {
      await this.#write(server, { ...record, failures: 0 })
      return JSON.parse(text) as Credentials
    }
    if (failures >= maxFailures) await this.resetPin()
    return false
  }

  async resetPin(): Promise<void> {
    const server = this.#chosenServer
    this.#servers.value = this.#servers.value.filter((other) => other !== server)
    this.removeNotAskForPin()
    await this.#write(server, undefined)
  }

  getNotAskForPin(): boolean {
    return this.#storage.getStorage().velmoraNotAskPin === true
  }

  setNotAskForPin(flag = false): void {
    this.#storage.getStorage().velmoraNotAskPin = flag
  }

  removeNotAskForPin(): void {
    delete this.#storage.getStorage().velmoraNotAskPin
  }

  async #read(): Promise<PinRecords> {
    try {
      const stored = JSON.parse((await this.#credentials.get(recordName)) ?? '{}') as PinRecord | PinRecords
      // Earlier versions had one record, for one server.
      const { firstServer = this.#chosenServer } = this.#storage.getStorage()
      return typeof stored.failures === 'number' ? { [firstServer]: stored as PinRecord } : (stored as PinRecords)
    } catch (error) {
      console.warn('The stored PIN can no longer be read', error)
      return {}
    }
  }

  async #write(server: string, record: PinRecord | undefined): Promise<void> {
    const { [server]: _, ...others } = await this.#read()
    const records = record ? { ...others, [server]: record } : others
    const servers = Object.keys(records)
    await (servers.length > 0
      ? this.#credentials.set(recordName, JSON.stringify(records))
      : this.#credentials.remove(recordName))
    this.#servers.value = servers
  }
}
