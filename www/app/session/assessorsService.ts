import type { ServerRequests } from '../shell/serverRequests.ts'

export class AssessorsService {
  readonly #server: ServerRequests

  constructor(server: ServerRequests) {
    this.#server = server
  }

  /** The client's users who may assess damages. */
  getAssessors(): Promise<unknown> {
    return this.#server.post('clientUsers', {}, { filter: 'UsersWithRoleAssessor' })
  }
}
