import type { Navigation } from '../shell/navigation.ts'
import type { CurrencyLabelService } from '../shell/clientSettings.ts'
import type { AppState } from '../shell/appState.ts'
import type { LoginAnswer } from './loginService.ts'
import type { OfflineStore } from './offlineStore.ts'
import type { UserService } from './userService.ts'

export interface EnterClientNeeds {
  state: AppState
  navigation: Pick<Navigation, 'go'>
  userService: UserService
  currencyLabelService: Pick<CurrencyLabelService, 'init'>
  caseOffline: OfflineStore
}

/** Opens the session of one client and goes to the dashboard, with the cases on the device at hand for those who keep some. */
export async function enterClient(needs: EnterClientNeeds, answer: LoginAnswer, email: string): Promise<void> {
  const { state, navigation, userService, currencyLabelService, caseOffline } = needs
  const { accessToken, user, client } = answer
  if (!user || !client) throw new Error('The server named no user for this session')
  userService.logIn(accessToken, user, client, email)
  currencyLabelService.init()
  if (user.allowOffline) {
    state.loading = true
    try {
      await caseOffline.initialize(user.id)
      if (state.online) await caseOffline.upsertGeneralData()
    } catch (error) {
      // The cases on the server can be worked on all the same.
      console.error('The data for offline work could not be prepared', error)
    }
    state.loading = false
  }
  await navigation.go('inner.dashboard')
}
