import type { NetworkPlugin } from '@capacitor/network'
import type { AppState } from './appState.ts'

/** Keeps `online` true to the device's connection for the whole run of the app. */
export async function followNetwork(network: NetworkPlugin, state: AppState, onLost: () => void): Promise<void> {
  state.online = (await network.getStatus()).connected
  await network.addListener('networkStatusChange', ({ connected }) => {
    const wasOnline = state.online
    state.online = connected
    if (wasOnline && !connected) onLost()
  })
}
