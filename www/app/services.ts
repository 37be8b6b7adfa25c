/*
 * Wires the common services by hand and hands them to a Vue app. `createServices` runs from top to
 * bottom and gives each constructor what was built above it, so the order of the lines is the
 * order of the dependencies. State, events, storage and the server connection are shared among the
 * services. The case service and the handler of case errors need each other, and a function that
 * looks the handup up late closes that circle. `provideServices` then makes the finished object
 * available to components, along with directives built on the same services.
 */
import type { App, ShallowRef } from 'vue'
import type { Router } from 'vue-router'
import { OutdatedAmounts } from './calculation/outdatedAmounts.ts'
import { createZAVApiService } from './calculation/zavApiService.ts'
import { ZAVZidadInstance } from './calculation/zavZidadInstance.ts'
import { createAddressBookService } from './case/addressBookService.ts'
import { AudatexService } from './case/audatexService.ts'
import { createCalculationsService } from './case/calculationsService.ts'
import { createCaseErrors } from './case/caseErrors.ts'
import { createCaseService } from './case/caseService.ts'
import { CaseNumberService } from './case/caseNumberService.ts'
import { CaseStatesService } from './case/caseStatesService.ts'
import { ContactsHelperService } from './case/contactsHelperService.ts'
import { DisabledByWorkflowService, wfDisabledDirective } from './case/disabledByWorkflow.ts'
import { createParticipantsService } from './case/participantsService.ts'
import { WorkflowService } from './case/workflowService.ts'
import { BreakpointService } from './components/breakpointService.ts'
import { LuvanActionSheet } from './components/luvanActionSheet.ts'
import { createInboxTable, InboxService } from './dashboard/inboxService.ts'
import { OverviewTableFactory } from './dashboard/overviewTable.ts'
import { SearchSuggestionsService } from './dashboard/searchSuggestionsService.ts'
import { SupportAccessService } from './dashboard/supportAccessService.ts'
import { DocumentViewer } from './dialogs/documentViewer.ts'
import { ImageSlider } from './dialogs/imageSlider.ts'
import { createMessageService } from './dialogs/messageService.ts'
import { TranslatablePropertiesService } from './dialogs/translatablePropertiesService.ts'
import { pageDirectives } from './fields/directives.ts'
import type { OfflineDevice } from './offline/store/device.ts'
import { createOfflineStore } from './offline/store/services.ts'
import { createCaseAnywhere } from './offline/transfer/caseAnywhere.ts'
import { OverviewWidgetOffline } from './offline/transfer/overviewWidgetOffline.ts'
import { joinCommonTwins } from './offline/twins/commonTwins.ts'
import { AssessorsService } from './session/assessorsService.ts'
import { deviceCredentialStore } from './session/credentialStore.ts'
import { ForgottenPasswordService } from './session/forgottenPasswordService.ts'
import { LoginService } from './session/loginService.ts'
import { OfficeService } from './session/officeService.ts'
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
import { Navigation, type PageData } from './shell/navigation.ts'
import { PushSocket } from './shell/pushSocket.ts'
import { createReportFailure } from './shell/reportFailure.ts'
import { SecurityService } from './shell/securityService.ts'
import { createServerReach } from './shell/serverReach.ts'
import { ServerRequests } from './shell/serverRequests.ts'
import type { StorageService } from './shell/storageService.ts'
import type { Translation } from './shell/translation.ts'
import { servicesKey } from './useServices.ts'

/** What the device and the page supply; tests hand in their own. */
export interface Platform {
  storage: StorageService
  /**
   * Used by `navigation` and by the workflow check alike, so both speak of the same routes.
   */
  router: Router
  translation: Translation
  dialogs: DialogKit
  /** In place of the device's own files. */
  offlineDevice?: OfflineDevice
  /** For pages that are opened out of sight. */
  pageData?: ShallowRef<PageData>
}

/**
 * Puts the common services together, each under its class name. All of them are part of the start page, so only what sign-in or
 * the dashboard needs is added here. An area has a "services.ts" of its own: see `areaServices`.
 */
export function createServices(platform: Platform) {
  const { storage, translation, dialogs } = platform
  // One state and one set of events for each call. Services from the same call reach each other
  // through these two objects, so a service that was given another instance would not hear the
  // rest.
  const state = createAppState()
  const events = new AppEvents()
  const navigation = new Navigation(platform.router, platform.pageData)
  // Gets the storage that `getStorage()` returns at this moment, while other services hold the
  // storage service itself. If `getStorage()` returned something else later, these requests would
  // not notice.
  const server = new ServerRequests(storage.getStorage())
  const serverReach = createServerReach(state, server)

  const i18nService = new I18nService(storage, translation)
  const currencyLabelService = new CurrencyLabelService(storage)
  // Vite puts the variable in at build time. Only a missing one falls back to 'zav': an empty
  // string would be kept, because `??` replaces just null and undefined.
  const appVariantService = new AppVariantService(import.meta.env.VITE_VARIANT ?? 'zav')
  const hideForCountryService = new HideForCountryService(storage)
  // Shares `events` with the pages, which listen there for names such as 'socket:connect' and
  // don't need the socket itself.
  const controlEventsSocket = new PushSocket(events, storage, Config.pushPath)
  const locationChangeModalCloserService = new LocationChangeModalCloserService(dialogs)
  // Has to come before `caseAnywhere` and `userService`, which both take `caseOffline`. Without a
  // device from the platform the second argument is undefined.
  const { fileSystem, caseOffline } = createOfflineStore(
    { storage, navigation, events, server },
    platform.offlineDevice,
  )
  const caseAnywhere = createCaseAnywhere({ state, events, storage, server, navigation, caseOffline })
  // Called without `new` in spite of its capital, as is `OverviewTableFactory` below: both are
  // plain functions that return what is used.
  const overviewWidgetOffline = OverviewWidgetOffline(caseAnywhere, i18nService)
  const messageService = createMessageService({ dialogs, events, state, navigation, i18nService, caseAnywhere })
  // Built on the message service, so it can't move above it. The viewer, the slider and the action
  // sheet below take it as their way to report a failure.
  const reportFailure = createReportFailure(messageService)
  const translatablePropertiesService = new TranslatablePropertiesService(messageService)
  const documentViewer = new DocumentViewer(server, messageService, reportFailure)
  const imageSlider = new ImageSlider(dialogs, state, reportFailure)
  const breakpointService = new BreakpointService()
  // The title is a function, so it is translated when the sheet asks for it and not while the
  // services are being built, when the language may still change.
  const luvanActionSheet = new LuvanActionSheet(() => i18nService.translate('common.Menu'), reportFailure)

  const settingsService = new SettingsService({ server, i18nService, appVariantService, config: Config })
  const officeService = new OfficeService(server)
  const assessorsService = new AssessorsService(server)
  const userWidgetService = new UserWidgetService(server, storage)
  const loginService = new LoginService(server, storage, deviceCredentialStore())
  const forgottenPasswordService = new ForgottenPasswordService(server)
  const sessionService = new SessionService(server)
  // Brings together much of what was built above, from the socket to the offline cases.
  // Permissions, security and the case service rest on it in turn, so a service that it needs has
  // to be created before this line, and one that needs it after.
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
  const caseStatesService = new CaseStatesService(server, i18nService, luvanActionSheet)
  const disabledByWorkflowService = new DisabledByWorkflowService(i18nService)
  // Starts before the case service is created, which gets this same object. It follows the router
  // that `navigation` was given, too.
  disabledByWorkflowService.followRouter(platform.router)
  // Takes most of what was built so far. `caseStatesService` and `disabledByWorkflowService` stand
  // right above because they are needed here, while the error handler can only follow later.
  const caseService = createCaseService({
    server,
    events,
    navigation,
    i18nService,
    luvanActionSheet,
    messageService,
    userService,
    userPermissions,
    securityService,
    appVariantService,
    caseStatesService,
    disabledByWorkflowService,
    caseAnywhere,
    // `caseErrors` is a const that is set further down and itself needs `caseService`. The arrow
    // function puts off the lookup until a failure is reported. Passing
    // `caseErrors.caseErrorHandler` directly would throw a ReferenceError here, as would a report
    // made before `caseErrors` is set.
    reportFailure: (failure) => caseErrors.caseErrorHandler(failure),
  })
  // Somebody has closed it since its page was opened, which then says so and offers to open it again.
  server.onClosedCase = () => {
    // The id is read when the server reports the closed case, not when the handler is set, so it
    // is that of the case open by then. Without an open case nothing happens, and a failed refresh
    // is only logged.
    if (navigation.caseId) caseService.refreshLock(navigation.caseId).catch(console.warn)
  }
  const workflowService = new WorkflowService(server)
  const audatexService = new AudatexService(server)
  const caseNumberService = new CaseNumberService(server)
  const contactsHelperService = new ContactsHelperService(translation)
  // Shares `state` and the contacts helper, so the helper has to be created first.
  const caseParticipantsService = createParticipantsService(server, state, contactsHelperService)
  const addressBookService = createAddressBookService(server, dialogs)
  const caseCalculationsService = createCalculationsService({
    server,
    state,
    i18nService,
    messageService,
    documentViewer,
  })
  const zavApiService = createZAVApiService({ server, messageService, i18nService })
  // Takes the API service from just above as well as the case service, which is why it comes this
  // late.
  const zavZidadInstance = new ZAVZidadInstance({
    zavApiService,
    messageService,
    i18nService,
    caseService,
    storage,
    state,
  })
  const outdatedAmounts = new OutdatedAmounts(storage)
  // Closes the circle with `caseService`: from here on the function given to it as `reportFailure`
  // finds its handler.
  const caseErrors = createCaseErrors({ messageService, navigation, caseService })
  const overviewTable = OverviewTableFactory(server)
  const searchSuggestionsService = new SearchSuggestionsService(server)
  const inboxService = new InboxService(server)
  // Works on the same inbox service that is offered below, not on one of its own.
  const inboxTable = createInboxTable(inboxService)
  const supportAccessService = new SupportAccessService(server)
  const helperService = new HelperService()
  const geoDataService = new GeoDataService(server)
  const geoLocationService = new GeoLocationService(i18nService)

  // The keys are what pages and areas destructure, so renaming one breaks its users. `caseErrors`
  // is spread: its members, such as `caseErrorHandler`, are found directly on the services and not
  // under a name of their own.
  const services = {
    config: Config,
    state,
    events,
    storage,
    translation,
    dialogs,
    navigation,
    server,
    serverReach,
    i18nService,
    currencyLabelService,
    appVariantService,
    hideForCountryService,
    controlEventsSocket,
    locationChangeModalCloserService,
    caseAnywhere,
    messageService,
    reportFailure,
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
    fileSystem,
    caseOffline,
    userService,
    userPermissions,
    securityService,
    caseStatesService,
    disabledByWorkflowService,
    caseService,
    ...caseErrors,
    workflowService,
    audatexService,
    caseNumberService,
    contactsHelperService,
    caseParticipantsService,
    addressBookService,
    caseCalculationsService,
    zavApiService,
    zavZidadInstance,
    outdatedAmounts,
    overviewWidgetOffline,
    overviewTable,
    searchSuggestionsService,
    inboxService,
    inboxTable,
    supportAccessService,
    helperService,
    geoDataService,
    geoLocationService,
  }
  // Done last, when the object is complete. Navigation and services then refer to each other, so
  // code that walks through the services, such as a deep copy or JSON, would run in a circle.
  navigation.services = services
  // Reads the services back from `navigation`, so the line above has to run first. The result of
  // the call is not used.
  joinCommonTwins(navigation.services)
  return services
}

/**
 * Derived from the returned object: a service added there appears in this type without further
 * work.
 */
export type Services = ReturnType<typeof createServices>

/**
 * To be called before the app is mounted, since components inject the services during their setup
 * and look directives up by name when they render.
 */
export function provideServices(app: App, services: Services): void {
  app.provide(servicesKey, services)
  const directives = {
    ...rightsDirectives(services.userService, services.userPermissions),
    ...pageDirectives(services),
    'wf-disabled': wfDisabledDirective(services.disabledByWorkflowService, services.i18nService),
  }
  // The names are used in templates with "v-" in front, so 'wf-disabled' becomes `v-wf-disabled`.
  // Where two sets share a name, the later one in the object wins.
  for (const [name, directive] of Object.entries(directives)) app.directive(name, directive)
}
