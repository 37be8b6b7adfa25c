/** Signing in by a PIN, and setting one after a sign-in with the password. */
import { patience } from '../shell/serverReach.ts'
import type { ClientEntry } from '../shell/types.ts'
import type { Attempts, LoginNeeds, SignInPage } from './signInPage.ts'

export function pinSteps(needs: LoginNeeds, page: SignInPage, attempts: Attempts, pinStepDone: () => void) {
  const { state, storage, loginService, serverReach, userService } = needs
  let isTestingPin = false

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
    if (!credentials) return attempts.fail({ resultCode: 'pinInvalid' })
    Object.assign(attempts, { credentials, isByPin: true })
    const stored = storage.getStorage()
    const sessions = userService.getOfflineSessions(credentials.email)
    const isKnownHere = sessions.length > 0
    const accessToken = loginService.offlineTokenID
    const clients = sessions.map(({ client }) => client as ClientEntry)
    const openHere = () =>
      attempts.succeed({ accessToken, ...(clients.length > 1 ? { potential_clients: clients } : sessions[0]) })
    if (!state.online && isKnownHere) return openHere()
    if (stored.token === loginService.offlineTokenID) delete stored.token
    if (!isKnownHere) return attempts.sendCredentials()
    const { email, password } = credentials
    await attempts.send(() => loginService.loginUser(email, password, false, AbortSignal.timeout(patience)), {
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
        return attempts.fail({ resultCode: 'pinLengthRequired' })
      if (pin !== confirmPin) return attempts.fail({ resultCode: 'pinMismatch' })
    }
    page.isLeaving = true
    state.loading = true
    const { email, password } = attempts.credentials
    try {
      await loginService.setPin(pin, email, password)
    } catch (error) {
      // The user is signed in all the same and is asked again next time.
      console.error('The PIN could not be stored', error)
    }
    loginService.setNotAskForPin(velmoraNotAskPin)
    state.loading = false
    pinStepDone()
  }

  return { canTryPin, loginByPin, setPin }
}
