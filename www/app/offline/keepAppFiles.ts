import { Capacitor } from '@capacitor/core'
import { watch } from 'vue'
import type { Services } from '../services.ts'

/**
 * Has a browser keep the app's files, from the sign-in of a user who may work offline. A native shell has them anyway, and sources
 * change with every edit.
 */
export function keepAppFiles({ state, storage }: Pick<Services, 'state' | 'storage'>): void {
  // Browsers offer service workers only over https and on this machine.
  if (import.meta.env.DEV || Capacitor.isNativePlatform() || !('serviceWorker' in navigator)) return
  // A download that the connection has cut starts again when it is back.
  watch(
    () => storage.getStorage().user?.allowOffline === true && state.online,
    (isDue) => {
      if (!isDue) return
      navigator.serviceWorker
        .register('/serviceWorker.js')
        .catch((error: unknown) => console.warn('The app will not start without a connection', error))
    },
    { immediate: true },
  )
}
