import { computed, onScopeDispose, reactive } from 'vue'
import type { AppVariantService } from '../shell/clientSettings.ts'
import { FailedRequest, isAnswerLost, type FailureBody } from '../shell/serverRequests.ts'
import { isUnanswered, patience, type ServerReach } from '../shell/serverReach.ts'
import type { StorageService } from '../shell/storageService.ts'
import type { ClientEntry } from '../shell/types.ts'
import { enterClient, type EnterClientNeeds } from './enterClient.ts'
import type { Credentials, LoginAnswer, LoginService } from './loginService.ts'

/** Message keys of what the page can say, in their order. */
export const loginMessages = {
  showBadCredentials: ['login.error.BadCredentials.title', 'login.error.BadCredentials.body'],
  showBadCode: ['login.error.BadCode.title', 'login.error.BadCode.body'],
  pinLengthRequired: ['login.error.pin.lengthRequired.title'],
  pinMismatch: ['login.error.pin.mismatch.title'],
  pinInvalid: ['login.error.pin.invalid.title'],
  showUserIsLocked: [
    'login.error.userLocked.AccountLocked',
    'login.error.userLocked.PleaseCheckYouEmail',
    'login.error.userLocked.NoEmailReceived',
  ],
  showTakeOverSession: [
    'login.common.TakeOverSession',
    'login.common.YouAreAlreadyLogged',
    'login.common.WhenProceedingTheLogin',
  ],
  showClientIsDeactivated: ['login.common.deactivateClient.title', 'login.common.deactivateClient.body'],
  showAccountExpired: ['login.common.accountExpired.title', 'login.common.accountExpired.body'],
  showNoConnection: ['errors.noConnection.Title', 'errors.noConnection.Text'],
  showOtherRefusal: ['errors.request.Title', 'errors.unexpected.Text'],
  showConnectionIsBack: ['login.common.connectionIsBack.title', 'login.common.connectionIsBack.body'],
} as const
type LoginMessage = keyof typeof loginMessages

/** Which message a refusal leads to. */
const messageOf = new Map<string, LoginMessage>([
  ['BadCredentials', 'showBadCredentials'],
  ['AccountLocked', 'showUserIsLocked'],
  ['UserSessionRunning', 'showTakeOverSession'],
  ['AccountDeactivated', 'showClientIsDeactivated'],
  ['AccountExpired', 'showAccountExpired'],
  ['BadCode', 'showBadCode'],
  ['pinLengthRequired', 'pinLengthRequired'],
  ['pinMismatch', 'pinMismatch'],
  ['pinInvalid', 'pinInvalid'],
])
const passingMessages = new Set<LoginMessage>(['showBadCredentials', 'pinLengthRequired', 'pinMismatch', 'pinInvalid'])
const twoFactorMethods = new Map<string, 'SMS' | 'TOTP'>([
  ['MultiFactorAuthenticationRequiredSms', 'SMS'],
  ['MultiFactorAuthenticationRequiredTotp', 'TOTP'],
])

const messageTime = 6000
const newCodeBlock = 16

interface LoginNeeds extends EnterClientNeeds {
  storage: StorageService
  loginService: LoginService
  serverReach: Pick<ServerReach, 'lose'>
  appVariantService: Pick<AppVariantService, 'isVariant' | 'VARIANT_BRENNA'>
}

type LoginForm = 'password' | 'twoFactor' | 'pinPad' | 'setPin'

/** The sign-in page: from e-mail and password, a second factor or a PIN to a session. */
export function useLogin(needs: LoginNeeds) {
  const { state, storage, navigation, loginService, serverReach, userService, appVariantService } = needs
  const isBrenna = appVariantService.isVariant(appVariantService.VARIANT_BRENNA)

  const isOnlyKnownHere = state.online && storage.getStorage().token === loginService.offlineTokenID
  const page = reactive({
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
  /** What the current attempt signs in with: typed, or opened by the PIN. */
  let attempt: Credentials = { email: '', password: '' }
  let loggedByPin = false
  let isSending = false
  let isTestingPin = false
  let pinStepDone = () => {}

  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => timers.forEach(clearTimeout))
  const later = (milliseconds: number, action: () => void) => {
    const timer = setTimeout(action, milliseconds)
    timers.add(timer)
    return timer
  }
  let messageTimer: ReturnType<typeof setTimeout> | undefined

  const form = computed<LoginForm | undefined>(() => {
    const { message } = page
    if (!page.isReady || page.isLeaving) return undefined
    if (page.isUserAuthenticated) return 'setPin'
    if (message === 'showUserIsLocked' || message === 'showTakeOverSession') return undefined
    if (page.showTwoFAForm) return 'twoFactor'
    if (loginService.isPinAvailable() && !page.isPinPassedOver) return isBrenna ? undefined : 'pinPad'
    return message === 'showClientIsDeactivated' ? undefined : 'password'
  })

  async function start(): Promise<void> {
    state.loading = false
    await loginService.load()
    page.isReady = true
  }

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
    if (!loggedByPin && loginService.isPinAvailable()) await loginService.resetPin()
    if (!isBrenna && !loggedByPin && !loginService.getNotAskForPin() && loginService.canKeepPin()) {
      page.isUserAuthenticated = true
      await new Promise<void>((resolve) => (pinStepDone = resolve))
    }
    const { email } = attempt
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

  const sendAttempt = (resume = false) => send(() => loginService.loginUser(attempt.email, attempt.password, resume))

  async function loginByPassword(): Promise<void> {
    const { email, password } = page.loginModel
    if (!email && !password) return fail({ resultCode: 'BadCredentials' })
    attempt = { email, password }
    loggedByPin = false
    state.loading = true
    await sendAttempt()
  }

  async function loginByCode(): Promise<void> {
    const { code } = page.loginModel
    if (!code) return
    state.loading = true
    await send(() => loginService.loginUserWithTwoFA(attempt.email, code, page.twoFA.accessToken), { isCode: true })
  }

  /** The server sends another code when the password comes again. */
  async function requestNewCode(): Promise<void> {
    page.showNewCodeSend = true
    later(messageTime, () => (page.showNewCodeSend = false))
    page.showTimer = true
    countDown()
    state.loading = true
    await sendAttempt()
  }

  function countDown(): void {
    later(1000, () => {
      page.timeCounter -= 1
      if (page.timeCounter >= 1) return countDown()
      page.timeCounter = newCodeBlock
      page.showTimer = false
    })
  }

  function useOtherCredentials(): void {
    Object.assign(page.loginModel, { email: '', password: '', code: '' })
    page.showTwoFAForm = false
    page.isPinPassedOver = true
  }

  /** Leaves a refusal that has taken the form's place: an installed app can't be loaded again for that. The PIN stays. */
  function backToForm(): void {
    page.message = undefined
    page.loginModel.password = ''
    page.loginModel.pin = ''
  }

  const canTryPin = (): boolean => loginService.canBePin(page.loginModel.pin)

  /** A second tap while the PIN is tested would count as another wrong PIN. */
  async function loginByPin(): Promise<void> {
    if (isTestingPin || !canTryPin()) return
    isTestingPin = true
    try {
      await openByPin()
    } finally {
      isTestingPin = false
    }
  }

  async function openByPin(): Promise<void> {
    state.loading = true
    const { pin } = page.loginModel
    // Typed again behind the old digits, after a refusal by the server, the right PIN would count as a wrong one.
    page.loginModel.pin = ''
    const credentials = await loginService.getCredentialsByPin(pin)
    if (!credentials) return fail({ resultCode: 'pinInvalid' })
    attempt = credentials
    loggedByPin = true
    const stored = storage.getStorage()
    const sessions = userService.getOfflineSessions(credentials.email)
    const isKnownHere = sessions.length > 0
    const accessToken = loginService.offlineTokenID
    const clients = sessions.map(({ client }) => client as ClientEntry)
    const openHere = () =>
      succeed({ accessToken, ...(clients.length > 1 ? { potential_clients: clients } : sessions[0]) })
    if (!state.online && isKnownHere) return openHere()
    if (stored.token === loginService.offlineTokenID) delete stored.token
    if (!isKnownHere) return sendAttempt()
    const { email, password } = credentials
    await send(() => loginService.loginUser(email, password, false, AbortSignal.timeout(patience)), {
      whenSilent() {
        serverReach.lose()
        return openHere()
      },
    })
  }

  /** Ends the step after a sign-in with the password: with a PIN, or without one when nothing was typed. */
  async function setPin(): Promise<void> {
    const { pin, confirmPin, velmoraNotAskPin } = page.loginModel
    if (pin || confirmPin) {
      if (Math.min(pin.length, confirmPin.length) < loginService.pinMinLength)
        return fail({ resultCode: 'pinLengthRequired' })
      if (pin !== confirmPin) return fail({ resultCode: 'pinMismatch' })
    }
    page.isLeaving = true
    state.loading = true
    try {
      await loginService.setPin(pin, attempt.email, attempt.password)
    } catch (error) {
      // The user is signed in all the same and is asked again next time.
      console.error('The PIN could not be stored', error)
    }
    loginService.setNotAskForPin(velmoraNotAskPin)
    state.loading = false
    pinStepDone()
  }

  return {
    page,
    form,
    isBrenna,
    start,
    loginByPassword,
    takeOverSession: () => sendAttempt(true),
    loginByCode,
    requestNewCode,
    useOtherCredentials,
    backToForm,
    canTryPin,
    loginByPin,
    switchToPassword: () => void (page.isPinPassedOver = true),
    switchToPin: () => void (page.isPinPassedOver = false),
    isPinAvailable: () => !isBrenna && loginService.isPinAvailable(),
    setPin,
  }
}
export type Login = ReturnType<typeof useLogin>
