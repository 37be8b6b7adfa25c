import { Capacitor } from '@capacitor/core'
import { watch } from 'vue'
import type { Services } from '../services.ts'

/** A native shell has the files anyway, and sources change with every edit. Browsers have workers only over https and on this machine. */
async function registerWorker(): Promise<ServiceWorkerRegistration | undefined> {
  if (import.meta.env.DEV || Capacitor.isNativePlatform() || !('serviceWorker' in navigator)) return undefined
  return navigator.serviceWorker
    .register('/serviceWorker.js')
    .catch((error: unknown) => void console.warn('The app will not start without a connection', error))
}

/** Has a browser keep the app's files, from the sign-in of a user who may work offline. */
export function keepAppFiles({ state, storage }: Pick<Services, 'state' | 'storage'>): void {
  // A download that the connection has cut starts again when it is back.
  watch(
    () => storage.getStorage().user?.allowOffline === true && state.online,
    (isDue) => isDue && void registerWorker(),
    { immediate: true },
  )
}

/** Waits for a download of the files that is under way. False when it fails; a browser that allows no worker holds nobody back. */
export async function areAppFilesKept(): Promise<boolean> {
  const worker = (await registerWorker())?.installing
  if (worker?.state !== 'installing') return true
  await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }))
  return (worker.state as ServiceWorkerState) !== 'redundant'
}
