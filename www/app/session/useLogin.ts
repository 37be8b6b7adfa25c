/*
 * Decides which form the sign-in page shows and passes the user's input on to the sign-in
 * attempts. The reactive `page` is shared with the attempts and the PIN steps, and `form` is
 * derived from it, so changing the page is enough to change the form. `start` has to finish before
 * any form appears. After an accepted password the sign-in may pause for the PIN question, until
 * the PIN steps report that it is done.
 */
import { computed } from 'vue'
import { pinSteps } from './pinSteps.ts'
import {
  createSignInPage,
  messageTime,
  newCodeBlock,
  useAttempts,
  usePageTimers,
  type LoginNeeds,
} from './signInPage.ts'

type LoginForm = 'password' | 'twoFactor' | 'pinPad' | 'setPin'

/** The sign-in page: from e-mail and password, a second factor or a PIN to a session. */
export function useLogin(needs: LoginNeeds) {
  const { state, loginService, appVariantService } = needs
  const isBrenna = appVariantService.isVariant(appVariantService.VARIANT_BRENNA)
  const page = createSignInPage(needs)
  const later = usePageTimers()
  // Holds the `resolve` of the pending PIN question. The PIN steps get a function that reads it
  // when called, since it is replaced after they are set up.
  let pinStepDone = () => {}
  const attempts = useAttempts(needs, page, later, async () => {
    if (attempts.isByPin) return
    // Comes before the decision whether to ask, so the old PIN goes even if no new one is wanted.
    if (loginService.isPinAvailable()) await loginService.resetPin()
    if (isBrenna || loginService.getNotAskForPin() || !loginService.canKeepPin()) return
    page.isUserAuthenticated = true
    await new Promise<void>((resolve) => (pinStepDone = resolve))
  })

  // The order of the checks decides: a locked account hides even the PIN pad, while a deactivated
  // client hides only the password form.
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

  async function loginByPassword(): Promise<void> {
    const { email, password } = page.loginModel
    if (!email && !password) return attempts.fail({ resultCode: 'BadCredentials' })
    // Kept apart from the input fields, so that taking over a session, sending a code or asking
    // for a new one uses what was sent, even if the fields have changed.
    Object.assign(attempts, { credentials: { email, password }, isByPin: false })
    state.loading = true
    await attempts.sendCredentials()
  }

  async function loginByCode(): Promise<void> {
    const { code } = page.loginModel
    if (!code) return
    state.loading = true
    const { email } = attempts.credentials
    await attempts.send(() => loginService.loginUserWithTwoFA(email, code, page.twoFA.accessToken), { isCode: true })
  }

  /** The server sends another code when the password comes again. */
  async function requestNewCode(): Promise<void> {
    page.showNewCodeSend = true
    later(messageTime, () => (page.showNewCodeSend = false))
    page.showTimer = true
    countDown()
    state.loading = true
    await attempts.sendCredentials()
  }

  function countDown(): void {
    // One timer per second, each setting the next until the counter would fall below 1.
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
    // Otherwise a device with a PIN would show the pad instead of the empty password form.
    page.isPinPassedOver = true
  }

  /** Leaves a refusal that has taken the form's place: an installed app can't be loaded again for that. The PIN stays. */
  function backToForm(): void {
    page.message = undefined
    page.loginModel.password = ''
    page.loginModel.pin = ''
  }

  return {
    page,
    form,
    isBrenna,
    start,
    loginByPassword,
    takeOverSession: () => attempts.sendCredentials(true),
    loginByCode,
    requestNewCode,
    useOtherCredentials,
    backToForm,
    ...pinSteps(needs, page, attempts, () => pinStepDone()),
    switchToPassword: () => void (page.isPinPassedOver = true),
    switchToPin: () => void (page.isPinPassedOver = false),
    isPinAvailable: () => !isBrenna && loginService.isPinAvailable(),
  }
}
export type Login = ReturnType<typeof useLogin>
