import type { ServerRequests } from '../shell/serverRequests.ts'

interface ForgottenPasswordAnswer {
  /** "OK": the e-mail is on its way; "UNKNOWN": it is not, and the message says why. */
  code: string
  message?: string
}

export class ForgottenPasswordService {
  readonly #server: ServerRequests

  constructor(server: ServerRequests) {
    this.#server = server
  }

  sendEmail(email: string): Promise<ForgottenPasswordAnswer> {
    return this.#server.post('forgottenPassword', {}, { email })
  }
}
