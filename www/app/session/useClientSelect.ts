/*
 * Lets a user pick one of several clients and turns the choice into a session. The choice is put
 * to the server, or to the sessions stored on the device when the token is the offline one, and
 * the answer is handed to `enterClient`. A refusal leads to a question, a message or back to the
 * sign-in page. Token, user name and list are read once when the function is called, so the
 * sign-in has to have stored them before.
 */
import type { MessageService } from '../dialogs/messageService.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { offlineTokenID } from '../shell/storageService.ts'
import type { ClientEntry } from '../shell/types.ts'
import { enterClient, type EnterClientNeeds } from './enterClient.ts'
import type { LoginAnswer, LoginService } from './loginService.ts'

interface ClientSelectNeeds extends EnterClientNeeds {
  loginService: Pick<LoginService, 'loginUserToClient'>
  messageService: Pick<MessageService, 'confirm' | 'error'>
  reportFailure: ReportFailure
}

/** The choice of one of several clients after a sign-in. */
export function useClientSelect(needs: ClientSelectNeeds) {
  const { navigation, userService, loginService, messageService } = needs
  const token = userService.getToken()
  const username = userService.getUsername() ?? ''
  // Without a token, or when the service has no list to give, this is an empty array and there is
  // nothing to choose.
  const clients = (token && userService.getPotentialClients()) || []
  let isEntering = false

  async function backToSignIn(): Promise<void> {
    userService.discardMultiClientSession()
    await navigation.go('auth.login')
  }

  /** A second tap while the first is on its way would find the session already used up, and end it. */
  async function enter(client: ClientEntry): Promise<void> {
    if (isEntering) return
    isEntering = true
    try {
      await request(client, false)
    } finally {
      // Released after a refusal or an error too, so that the user can choose again.
      isEntering = false
    }
  }

  /** A choice that was opened without a connection leads to what the device knows. */
  async function ask({ id }: ClientEntry, resume: boolean): Promise<LoginAnswer> {
    if (token !== offlineTokenID) return loginService.loginUserToClient(id, username, token!, resume)
    // When no stored session has this id, the answer holds the token alone, without user or
    // client.
    return { accessToken: token, ...userService.getOfflineSessions(username).find(({ client }) => client.id === id) }
  }

  async function request(client: ClientEntry, resume: boolean): Promise<void> {
    let answer: LoginAnswer
    try {
      answer = await ask(client, resume)
    } catch (error) {
      // Anything but a failed request is passed on to the caller of `enter`.
      if (!(error instanceof FailedRequest)) throw error
      return refused(client, error)
    }
    // Comes after the answer, because a refused choice still needs the session for another try.
    userService.discardMultiClientSession()
    if (answer.user) answer.user.isMultiClientUser = true
    // Fields of the answer win over those of the list entry, which fills in what the answer lacks.
    // An answer without a client stays without one.
    await enterClient(needs, { ...answer, client: answer.client && { ...client, ...answer.client } }, username)
  }

  async function refused(client: ClientEntry, failure: FailedRequest): Promise<void> {
    const { resultCode, message } = failure.data ?? {}
    // On "OK" the same client is requested again with `resume` set. This still runs inside the
    // first `enter`, so other taps stay blocked while the question is open.
    if (resultCode === 'UserSessionRunning') {
      const answer = await messageService.confirm('common.Error', 'clients.business.login.multi-session-running')
      if (answer === 'USER_OK') await request(client, true)
    } else if (resultCode === 'clients.business.login.bad-credentials') {
      await messageService.confirm('common.Error', 'clients.business.login.multi-session-expired', { onlyOk: true })
      await backToSignIn()
    } else if (resultCode === 'AccountExpired' && message === 'clients.business.user.expired') {
      await messageService.error('login.common.accountExpired.title', 'login.common.accountExpired.body')
    } else {
      needs.reportFailure(failure)
    }
  }

  return { clients, hasSession: token !== undefined, backToSignIn, enter }
}
