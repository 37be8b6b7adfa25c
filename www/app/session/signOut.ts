import { caseNumbers } from '../case/caseNumbers.ts'
import type { AppState } from '../shell/appState.ts'
import type { CurrencyLabelService } from '../shell/clientSettings.ts'
import type { Navigation } from '../shell/navigation.ts'
import type { StorageService } from '../shell/storageService.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { LoginAnswer, LoginService } from './loginService.ts'
import type { UserService } from './userService.ts'

export interface SignOutNeeds {
  state: AppState
  navigation: Pick<Navigation, 'go'>
  loginService: Pick<LoginService, 'logOutUser'>
  userService: UserService
  currencyLabelService: Pick<CurrencyLabelService, 'clear'>
}

/** Ends the session here, whether or not the server hears of it. */
async function endSession({ state, ...needs }: Omit<SignOutNeeds, 'navigation'>): Promise<void> {
  try {
    if (state.online) await waitFor(state, () => needs.loginService.logOutUser())
  } catch (error) {
    console.warn('The server could not be told about the sign-out', error)
  }
  needs.userService.logOut()
  needs.currencyLabelService.clear()
}

/** A session belongs to its server, and no other may get its token. */
export async function chooseServer(
  { storage, ...needs }: Omit<SignOutNeeds, 'navigation'> & { storage: Pick<StorageService, 'getStorage'> },
  domain: string,
): Promise<void> {
  if (needs.userService.getToken() !== undefined) await endSession(needs)
  storage.getStorage().selectedApiDomain = domain
  // A copy of the old server has the same cases, whose numbers may have changed since.
  for (const caseId of Object.keys(caseNumbers)) delete caseNumbers[caseId]
}

export async function signOut(needs: SignOutNeeds): Promise<void> {
  await endSession(needs)
  await needs.navigation.go('auth.login')
}

/** Leaves the client and offers the user's others. Where the server can't be asked, the session stays as it is. */
export async function switchClient({ state, ...needs }: SignOutNeeds): Promise<void> {
  const { userService, navigation } = needs
  if (!state.online) return navigation.go('auth.login')
  const userName = userService.getUsername() ?? ''
  let answer: Partial<LoginAnswer>
  try {
    answer = await waitFor(state, () => needs.loginService.logOutUser())
  } catch (error) {
    console.warn('The client could not be left', error)
    return navigation.go('auth.login')
  }
  userService.switchClient({ userName, ...answer })
  needs.currencyLabelService.clear()
  await navigation.go('middle.client-select')
}
