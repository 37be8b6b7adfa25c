import { watch } from 'vue'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import type { AppState } from '../shell/appState.ts'
import type { Navigation } from '../shell/navigation.ts'
import { offlineTokenID, type StorageService } from '../shell/storageService.ts'

interface Needs {
  state: AppState
  storage: StorageService
  navigation: Navigation
}

/**
 * The server knows nothing of a session that was opened without a connection. Once it can be reached, the user is asked for the PIN
 * again; an open case lies on the device and may be finished first.
 */
export function signInAgainWhenOnline({ state, storage, navigation }: Needs): void {
  const isDue = () =>
    state.online &&
    storage.getStorage().token === offlineTokenID &&
    navigation.current.startsWith('inner.') &&
    !navigation.routeHasCaseId()
  watch(isDue, async () => {
    await endOfTyping()
    if (isDue()) await navigation.go('auth.login')
  })
}
