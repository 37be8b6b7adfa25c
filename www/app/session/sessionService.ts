import type { ServerRequests } from '../shell/serverRequests.ts'

/** The server signs a user off after an hour without a sign of life. */
export class SessionService {
  readonly #server: ServerRequests

  constructor(server: ServerRequests) {
    this.#server = server
  }

  storeLastUrl(url: string): Promise<unknown> {
    return this.#server.post('session', {}, { lastPage: url })
  }

  /** Names no page: the last page that the server keeps belongs to the web application. */
  refreshSession(): Promise<unknown> {
    return this.storeLastUrl('')
  }
}
