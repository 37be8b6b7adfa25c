import type { NetworkPlugin } from '@capacitor/network'
import type { AppState } from './appState.ts'
import type { ServerReach } from './serverReach.ts'
import { offlineTokenID, type StorageService } from './storageService.ts'

interface Needs {
  state: Pick<AppState, 'online'>
  storage: Pick<StorageService, 'getStorage'>
  serverReach: Pick<ServerReach, 'rest' | 'seek'>
}

/** Keeps `online` true to the device's connection for the whole run of the app. */
export async function followNetwork(
  network: NetworkPlugin,
  { state, storage, serverReach }: Needs,
  onLost: () => void,
): Promise<void> {
  function take(connected: boolean): void {
    serverReach.rest()
    // Who signed in without the server must do so again once it is back, and not at every network that doesn't lead there.
    if (connected && storage.getStorage().token === offlineTokenID) serverReach.seek()
    else state.online = connected
  }
  take((await network.getStatus()).connected)
  await network.addListener('networkStatusChange', ({ connected }) => {
    const wasOnline = state.online
    take(connected)
    if (wasOnline && !connected) onLost()
  })
}
