import { endOfTyping, isTyping } from '../dialogs/endOfTyping.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import { listUnsaved } from '../fields/keptEntries.ts'
import type { AppState } from '../shell/appState.ts'
import type { CurrencyLabelService } from '../shell/clientSettings.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { Navigation } from '../shell/navigation.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { serverToken, type StorageService } from '../shell/storageService.ts'
import type { SessionService } from './sessionService.ts'
import type { UserService } from './userService.ts'

interface Needs {
  state: Pick<AppState, 'online' | 'isPartSelectionOpen' | 'loading'>
  storage: Pick<StorageService, 'getStorage'>
  server: Pick<ServerRequests, 'onSessionEnd'>
  navigation: Pick<Navigation, 'go' | 'current'>
  userService: Pick<UserService, 'logOut'>
  sessionService: Pick<SessionService, 'refreshSession'>
  currencyLabelService: Pick<CurrencyLabelService, 'clear'>
  i18nService: Pick<I18nService, 'translate'>
  messageService: Pick<MessageService, 'error'>
}
type Screen = Pick<Document, 'visibilityState' | 'addEventListener'>

const pause = 10 * 60_000

/**
 * The server ends a session after an hour without a request. While the app is on screen it gives signs of life, since work on one page
 * can take longer. Who comes back too late signs in again, after the text that he is writing: the device keeps it.
 */
export function keepSession(needs: Needs, screen: Screen = document): void {
  const { state, storage, server, sessionService } = needs
  let lastSign = Date.now()

  function giveSign(): void {
    const isDue = Date.now() - lastSign >= pause && screen.visibilityState === 'visible'
    if (!isDue || !state.online || !serverToken(storage.getStorage())) return
    lastSign = Date.now()
    sessionService.refreshSession().catch((error: unknown) => console.warn('The session was not refreshed', error))
  }
  setInterval(giveSign, 60_000)
  screen.addEventListener('visibilitychange', giveSign)

  const isInside = (): boolean => needs.navigation.current.startsWith('inner.')

  /** The part selection covers all pages, also the sign-in, and works without a session. What was marked there is sent when it closes. */
  async function partSelectionClosed(): Promise<void> {
    while (state.isPartSelectionOpen || state.loading) await new Promise((resolve) => setTimeout(resolve, 500))
  }

  /** Who has typed to the end and then wants something of the server, such as to leave the page, needs no question about it first. */
  let goNow = (): void => {}

  async function signInAgain(): Promise<void> {
    const { token } = storage.getStorage()
    if (state.isPartSelectionOpen) await partSelectionClosed()
    if (isTyping()) await Promise.race([endOfTyping(), new Promise<void>((resolve) => (goNow = resolve))])
    // He may have signed out meanwhile, and in again.
    if (storage.getStorage().token !== token) return
    needs.userService.logOut()
    needs.currencyLabelService.clear()
    await needs.navigation.go('auth.login')
    const { translate } = needs.i18nService
    const entries = listUnsaved(storage.getStorage(), translate)
    const text = entries && `${translate('session.ended.Text')} ${translate('fields.kept.Text', { entries })}`
    await needs.messageService.error('session.ended.Title', text || 'session.ended.Text')
  }
  let leaving: Promise<void> | undefined
  server.onSessionEnd = () => {
    if (!leaving && !isInside()) return false
    leaving ??= signInAgain()
      .catch(console.error)
      .finally(() => (leaving = undefined))
    if (!isTyping()) goNow()
    return true
  }
}
