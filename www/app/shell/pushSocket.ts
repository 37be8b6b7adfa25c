import type { Socket } from 'socket.io-client'
import type { AppEvents, NoticeName, Notices } from './events.ts'
import { fromServer } from './serverNames.ts'
import { serverOrigin } from './serverRequests.ts'
import { serverToken, type StorageService } from './storageService.ts'

/** What every server event carries. */
export interface PushFrame<Data = unknown> {
  message?: string
  data?: Data
}
type PushedName = Exclude<Extract<NoticeName, `socket:${string}`>, 'socket:connect'>

/**
 * The server's events, sent on to all pages as "socket:" and the event's name. The app registers with its token by itself, after
 * each connecting and each sign-in, so that no page has to care.
 */
export class PushSocket {
  readonly #events: AppEvents
  readonly #storage: StorageService
  readonly #path: string
  #socket: Socket | undefined
  #domain: string | undefined

  constructor(events: AppEvents, storage: StorageService, path: string) {
    this.#events = events
    this.#storage = storage
    this.#path = path
  }

  /** Connects to the chosen server and registers the signed-in user; call it again whenever one of them has changed. */
  register(): void {
    const { selectedApiDomain } = this.#storage.getStorage()
    const token = serverToken(this.#storage.getStorage())
    if (!token || !selectedApiDomain) return this.close()
    if (this.#domain === selectedApiDomain) {
      if (this.#socket?.connected) this.#socket.emit('register', token)
      return
    }
    this.close()
    this.#domain = selectedApiDomain
    this.#connect(selectedApiDomain).catch((error: unknown) => {
      console.error(error)
      this.close()
    })
  }

  /** The library is loaded only now, since the sign-in page has no use for it. */
  async #connect(domain: string): Promise<void> {
    const { io } = await import('socket.io-client')
    if (this.#socket || this.#domain !== domain) return
    const socket = io(serverOrigin(domain), { path: this.#path, reconnectionDelayMax: 10_000 })
    socket.on('connect', () => {
      socket.emit('register', serverToken(this.#storage.getStorage()))
      // Events of the time without a connection don't come any more.
      this.#events.broadcast('socket:connect')
    })
    // Nobody hears what the app has no name for.
    socket.onAny((name: string, frame?: Notices[PushedName]) =>
      this.#events.broadcast(`socket:${name}` as PushedName, fromServer(frame ?? {})),
    )
    this.#socket = socket
  }

  emit(name: string, data: unknown): void {
    this.#socket?.emit(name, data)
  }

  close(): void {
    this.#socket?.close()
    this.#socket = undefined
    this.#domain = undefined
  }
}
