import { inject, type App, type InjectionKey } from 'vue'
import type { Router } from 'vue-router'
import { createCaseErrors } from './case/caseErrors.ts'
import { createCaseService } from './case/caseService.ts'
import { BreakpointService } from './components/breakpointService.ts'
import { LuvanActionSheet } from './components/luvanActionSheet.ts'
import { DocumentViewer } from './dialogs/documentViewer.ts'
import { ImageSlider } from './dialogs/imageSlider.ts'
import { MessageService } from './dialogs/messageService.ts'
import { TranslatablePropertiesService } from './dialogs/translatablePropertiesService.ts'
import { pageDirectives } from './fields/directives.ts'
import { AssessorsService } from './session/assessorsService.ts'
import { deviceCredentialStore } from './session/credentialStore.ts'
import { ForgottenPasswordService } from './session/forgottenPasswordService.ts'
import { LoginService } from './session/loginService.ts'
import { OfficeService } from './session/officeService.ts'
import type { OfflineStore } from './session/offlineStore.ts'
import { rightsDirectives } from './session/rightsDirectives.ts'
import { SessionService } from './session/sessionService.ts'
import { SettingsService } from './session/settingsService.ts'
import { UserPermissions } from './session/userPermissions.ts'
import { UserService } from './session/userService.ts'
import { UserWidgetService } from './session/userWidgetService.ts'
import { createAppState } from './shell/appState.ts'
import { AppVariantService, CurrencyLabelService, HideForCountryService } from './shell/clientSettings.ts'
import { Config } from './shell/config.ts'
import type { DialogKit } from './shell/dialogKit.ts'
import { AppEvents } from './shell/events.ts'
import { GeoDataService } from './shell/geoDataService.ts'
import { GeoLocationService } from './shell/geoLocationService.ts'
import { LocationChangeModalCloserService } from './shell/guard.ts'
import { HelperService } from './shell/helperService.ts'
import { I18nService } from './shell/i18nService.ts'
import { Navigation } from './shell/navigation.ts'
import { PushSocket } from './shell/pushSocket.ts'
import { SecurityService } from './shell/securityService.ts'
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
  // No cases are kept on the device yet.
  const caseAnywhere = { toOffline: () => false, cancelDownload: () => {} }
  const messageService = new MessageService({ dialogs, events, state, navigation, i18nService, caseAnywhere })
  const translatablePropertiesService = new TranslatablePropertiesService(messageService)
  const documentViewer = new DocumentViewer(server, messageService)
  const imageSlider = new ImageSlider(dialogs, state)
  const breakpointService = new BreakpointService()
  const luvanActionSheet = new LuvanActionSheet()

  const settingsService = new SettingsService({ server, i18nService, appVariantService, config: Config })
  const officeService = new OfficeService(server)
  const assessorsService = new AssessorsService(server)
  const userWidgetService = new UserWidgetService(server, storage)
  const loginService = new LoginService(server, storage, deviceCredentialStore())
  const forgottenPasswordService = new ForgottenPasswordService(server)
  const sessionService = new SessionService(server)
  // No cases are kept on the device yet.
  const caseOffline: OfflineStore = { initialize: async () => {}, upsertGeneralData: async () => {}, reset: () => {} }
  const userService = new UserService({
    storage,
    state,
    appVariantService,
    controlEventsSocket,
    i18nService,
    settingsService,
    userWidgetService,
    caseOffline,
  })
  const userPermissions = new UserPermissions(userService)
  const securityService = new SecurityService(userService, userPermissions)
  const caseService = createCaseService({
    server,
    events,
    navigation,
    i18nService,
    messageService,
    userService,
    userPermissions,
    caseAnywhere,
  })
  const caseErrors = createCaseErrors({ messageService, navigation, caseService })
  const helperService = new HelperService()
  const geoDataService = new GeoDataService(server)
  const geoLocationService = new GeoLocationService(i18nService)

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
    caseAnywhere,
    messageService,
    translatablePropertiesService,
    documentViewer,
    imageSlider,
    breakpointService,
    luvanActionSheet,
    settingsService,
    officeService,
    assessorsService,
    userWidgetService,
    loginService,
    forgottenPasswordService,
    sessionService,
    caseOffline,
    userService,
    userPermissions,
    securityService,
    caseService,
    ...caseErrors,
    helperService,
    geoDataService,
    geoLocationService,
  }
}

export type Services = ReturnType<typeof createServices>

const key: InjectionKey<Services> = Symbol('services')

export function provideServices(app: App, services: Services): void {
  app.provide(key, services)
  const directives = {
    ...rightsDirectives(services.userService, services.userPermissions),
    ...pageDirectives(services),
  }
  for (const [name, directive] of Object.entries(directives)) app.directive(name, directive)
}

export function useServices(): Services {
  const services = inject(key)
  if (!services) throw new Error('The services are not put together yet')
  return services
}
