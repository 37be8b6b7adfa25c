import { inject, type App, type InjectionKey } from 'vue'
import type { Router } from 'vue-router'
import { createAppState } from './shell/appState.ts'
import { AppVariantService, CurrencyLabelService, HideForCountryService } from './shell/clientSettings.ts'
import { Config } from './shell/config.ts'
import type { DialogKit } from './shell/dialogKit.ts'
import { AppEvents } from './shell/events.ts'
import { LocationChangeModalCloserService } from './shell/guard.ts'
import { I18nService } from './shell/i18nService.ts'
import { Navigation } from './shell/navigation.ts'
import { PushSocket } from './shell/pushSocket.ts'
import { ServerRequests } from './shell/serverRequests.ts'
import type { StorageService } from './shell/storageService.ts'
import type { Translation } from './shell/translation.ts'

/** What the device and the page supply; tests hand in their own. */
export interface Platform {
  storage: StorageService
  router: Router
  translation: Translation
  dialogs: DialogKit
}

/** Puts all services together, each under its class name. A service gets its collaborators here and nowhere else. */
export function createServices(platform: Platform) {
  const { storage, translation, dialogs } = platform
  const state = createAppState()
  const events = new AppEvents()
  const navigation = new Navigation(platform.router)
  const server = new ServerRequests(storage.getStorage())

  const i18nService = new I18nService(storage, translation)
  const currencyLabelService = new CurrencyLabelService(storage)
  const appVariantService = new AppVariantService(import.meta.env.VITE_VARIANT ?? 'zav')
  const hideForCountryService = new HideForCountryService(storage)
  const controlEventsSocket = new PushSocket(events, storage, Config.pushPath)
  const locationChangeModalCloserService = new LocationChangeModalCloserService(dialogs)

  return {
    config: Config,
    state,
    events,
    storage,
    translation,
    dialogs,
    navigation,
    server,
    i18nService,
    currencyLabelService,
    appVariantService,
    hideForCountryService,
    controlEventsSocket,
    locationChangeModalCloserService,
  }
}

export type Services = ReturnType<typeof createServices>

const key: InjectionKey<Services> = Symbol('services')

export const provideServices = (app: App, services: Services): void => void app.provide(key, services)

export function useServices(): Services {
  const services = inject(key)
  if (!services) throw new Error('The services are not put together yet')
  return services
}
