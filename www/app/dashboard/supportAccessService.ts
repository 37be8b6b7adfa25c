/*
 * Reads, grants and ends support's access to the user's account through one server resource, with
 * a request method for each. Nothing is kept here, and callers have to check the status in the
 * answer themselves.
 */
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'

export interface SupportAccessData {
  /** Until when support may enter the user's account. */
  expiration?: string
  supporter_id?: string
  [member: string]: unknown
}

export class SupportAccessService {
  readonly #server: Pick<ServerRequests, 'get' | 'post' | 'delete'>

  constructor(server: Pick<ServerRequests, 'get' | 'post' | 'delete'>) {
    this.#server = server
  }

  getSupportAccess(): Promise<StatusEnvelope<SupportAccessData>> {
    return this.#server.get('supportAccess')
  }

  saveSupportAccess(data: { expiration: string }): Promise<StatusEnvelope<SupportAccessData>> {
    // The empty object fills the place of the parameters; the expiration travels in the body.
    return this.#server.post('supportAccess', {}, data)
  }

  cancelSupportAccess(): Promise<StatusEnvelope> {
    return this.#server.delete('supportAccess')
  }
}
