/** What the steps of the sign-in page share: what it shows, its timers and the attempts to sign in. */
import { onScopeDispose, reactive } from 'vue'
import type { AppVariantService } from '../shell/clientSettings.ts'
import { FailedRequest, isAnswerLost, type FailureBody } from '../shell/serverRequests.ts'
import { isUnanswered, type ServerReach } from '../shell/serverReach.ts'
import type { StorageService } from '../shell/storageService.ts'
import { enterClient, type EnterClientNeeds } from './enterClient.ts'
import { messageOf, passingMessages, twoFactorMethods, type LoginMessage } from './loginMessages.ts'
import type { Credentials, LoginAnswer, LoginService } from './loginService.ts'

/** Milliseconds. */
export const messageTime = 6000
export const newCodeBlock = 16

export interface LoginNeeds extends EnterClientNeeds {
  storage: StorageService
  loginService: LoginService
  serverReach: Pick<ServerReach, 'lose'>
  appVariantService: Pick<AppVariantService, 'isVariant' | 'VARIANT_BRENNA'>
}

export function createSignInPage({ state, storage, loginService }: LoginNeeds) {
  const isOnlyKnownHere = state.online && storage.getStorage().token === loginService.offlineTokenID
  return reactive({
    loginModel: { email: '', password: '', pin: '', confirmPin: '', code: '', velmoraNotAskPin: false },
    twoFA: { method: '' as '' | 'SMS' | 'TOTP', accessToken: '' },
    message: (isOnlyKnownHere ? 'showConnectionIsBack' : undefined) as LoginMessage | undefined,
    /** The device has been asked whether it holds a PIN. */
    isReady: false,
    /** The user would rather type the password. The PIN stays until one was accepted: without a connection nothing else signs in. */
    isPinPassedOver: false,
    showTwoFAForm: false,
    /** Signed in; the page waits for the answer whether to set a PIN. */
    isUserAuthenticated: false,
    isLeaving: false,
    showNewCodeSend: false,
    showTimer: false,
    timeCounter: newCodeBlock,
  })
}
export type SignInPage = ReturnType<typeof createSignInPage>

/** Timers that end with the page. */
export function usePageTimers() {
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => timers.forEach(clearTimeout))
  return (milliseconds: number, action: () => void) => {
    const timer = setTimeout(action, milliseconds)
    timers.add(timer)
    return timer
  }
}
type Later = ReturnType<typeof usePageTimers>

/** Sends what the user signs in with, and shows what comes of it. `askForPin` follows a sign-in with the password. */
export function useAttempts(needs: LoginNeeds, page: SignInPage, later: Later, askForPin: () => Promise<void>) {
  const { state, navigation, loginService, userService } = needs
  let isSending = false
  let messageTimer: ReturnType<typeof setTimeout> | undefined

  function fail({ resultCode = '', message, accessToken }: FailureBody): void {
    state.loading = false
    clearTimeout(messageTimer)
    page.message = undefined
    page.showTwoFAForm = false
    const method = twoFactorMethods.get(resultCode)
    if (method) {
      page.twoFA = { method, accessToken: accessToken ?? '' }
      page.loginModel.code = ''
      page.showTwoFAForm = true
      later(1000, () => document.getElementById('login.2fa.input.code')?.focus())
      return
    }
    if (resultCode === 'AccountExpired' && message !== 'clients.business.user.expired') return
    page.message = messageOf.get(resultCode) ?? 'showOtherRefusal'
    if (passingMessages.has(page.message)) messageTimer = later(messageTime, () => (page.message = undefined))
  }

  async function succeed(answer: LoginAnswer): Promise<void> {
    state.loading = false
    page.message = undefined
    await askForPin()
    const { email } = attempts.credentials
    try {
      if (answer.potential_clients) {
        userService.logInMultiClient(email, answer.accessToken, answer.potential_clients)
        await navigation.go('middle.client-select')
      } else {
        await enterClient(needs, answer, email)
      }
    } catch (error) {
      // The next page could not be opened: the form comes back for another try.
      Object.assign(page, { isLeaving: false, isUserAuthenticated: false })
      throw error
    }
  }

  /** `whenSilent` is for who can do without the server. */
  async function send(
    request: () => Promise<LoginAnswer>,
    { isCode = false, whenSilent }: { isCode?: boolean; whenSilent?: () => Promise<void> } = {},
  ): Promise<void> {
    if (isSending) return
    isSending = true
    let answer: LoginAnswer
    try {
      answer = await request()
    } catch (error) {
      if (whenSilent && isUnanswered(error)) return whenSilent()
      if (!(error instanceof FailedRequest)) console.error(error)
      const refusal = (error instanceof FailedRequest && error.data) || {}
      // The password was right, or no code would have been asked for.
      fail(isCode && refusal.resultCode === 'BadCredentials' ? { resultCode: 'BadCode' } : refusal)
      if (isAnswerLost(error)) page.message = 'showNoConnection'
      return
    } finally {
      isSending = false
    }
    await succeed(answer)
  }

  const attempts = {
    /** What the current attempt signs in with: typed, or opened by the PIN. */
    credentials: { email: '', password: '' } as Credentials,
    isByPin: false,
    fail,
    succeed,
    send,
    sendCredentials(resume = false): Promise<void> {
      const { email, password } = attempts.credentials
      return send(() => loginService.loginUser(email, password, resume))
    },
  }
  return attempts
}
export type Attempts = ReturnType<typeof useAttempts>
