/*
 * Builds the offline store: a `FileSystem` and a `CaseOffline` that share one device loader, so
 * photos and case records go to the same device. The functions handed to `CaseOffline` reach the
 * other services and the server only when they are called.
 */
import type { Services } from '../../services.ts'
import { Config } from '../../shell/config.ts'
import type { AppEvents } from '../../shell/events.ts'
import type { Navigation } from '../../shell/navigation.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { StorageService } from '../../shell/storageService.ts'
import { askService } from './askService.ts'
import { CaseOffline } from './caseOffline.ts'
import { loadOfflineDevice, type OfflineDevice } from './device.ts'
import { FileSystem } from './fileSystem.ts'

interface Needs {
  storage: StorageService
  navigation: Navigation
  events: AppEvents
  server: ServerRequests
}

/** The store comes before the services that it asks at the sign-in; it finds them when all are put together. */
export function createOfflineStore(
  needs: Needs,
  device?: OfflineDevice,
): { fileSystem: FileSystem; caseOffline: CaseOffline } {
  // Read afresh at each call, because `navigation.services` may still be unset while the store is
  // built. Nothing may call it during construction.
  const services = (): Services => needs.navigation.services!
  const loadDevice = device ? async () => device : loadOfflineDevice
  const fileSystem = new FileSystem(loadDevice)
  const caseOffline = new CaseOffline({
    ...needs,
    fileSystem,
    loadDevice,
    general: Config.offlineResources.general,
    ask: (resource) => askService(services(), resource),
    download: (address) => needs.server.getFile(address),
    noteWrite: (isDone) => needs.storage.noteWrite('cases', isDone),
    // The trouble is the end of a text key: "damaged" shows `offline.store.damaged`, so a new
    // trouble needs its own entry in the texts.
    warn: (trouble) => void services().messageService.error('offline.store.Title', `offline.store.${trouble}`),
  })
  return { fileSystem, caseOffline }
}
