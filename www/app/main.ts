/*
 * Starts the app: loads what the device has stored, settles language and server, builds the
 * services, hooks up the watchers that run beside the pages, and mounts the Vue app near the end.
 * The storage comes first, since the language, the server choice and the services are taken from
 * it. The router is made before the services, which receive it, but is installed only once the
 * guard is set up. A step that rejects without a handler of its own ends the start, and the
 * handler at the bottom turns that into an error event on the module script.
 */
import '@ionic/vue/css/core.css'
import '../styles/theme.css'
import '../styles/app.css'
import { App as NativeApp } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Network } from '@capacitor/network'
import { Preferences } from '@capacitor/preferences'
import { IonicVue } from '@ionic/vue'
import { createApp } from 'vue'
import { createRouter, createWebHistory } from 'vue-router'
import App from './App.vue'
import { pageRights } from './case/pageRights.ts'
import { sendWaitingWork } from './case/waitingWork.ts'
import { watchLateUploads } from './calculation/lateUploads.ts'
import { endOfTyping } from './dialogs/endOfTyping.ts'
import { followOtherWindows, settleTimes } from './fields/keptEntries.ts'
import { followRestoredPhotos } from './media/store/restoredPhotos.ts'
import { keepAppFiles } from './offline/keepAppFiles.ts'
import { routes } from './routes.ts'
import { createServices, provideServices } from './services.ts'
import { deviceCredentialStore } from './session/credentialStore.ts'
import { endWaiting } from './session/firstForm.ts'
import { keepSession } from './session/keepSession.ts'
import { signInAgainWhenOnline } from './session/signInAgain.ts'
import { followBackKey } from './shell/backKey.ts'
import { IonicDialogKit } from './shell/dialogKit.ts'
import { preferencesStore, secretsApart } from './shell/deviceStore.ts'
import { Config } from './shell/config.ts'
import { tellWhenFull } from './shell/fullDevice.ts'
import { guardPages } from './shell/guard.ts'
import { followNetwork } from './shell/networkState.ts'
import { reportUncaught } from './shell/reportFailure.ts'
import { FailedRequest, isGone } from './shell/serverRequests.ts'
import { StorageService, type DeviceStorage } from './shell/storageService.ts'
import { ignoreStrayTaps } from './shell/strayTaps.ts'
import { loadTranslation, startLanguage } from './shell/translation.ts'

async function start(): Promise<void> {
  const preferences = preferencesStore(Preferences)
  // A browser has no backup, and no better place.
  const isNative = Capacitor.isNativePlatform()
  const storage = new StorageService(
    isNative ? secretsApart(preferences, deviceCredentialStore(), ['token']) : preferences,
  )
  // Has to be awaited before the reads below: the language and the server are both chosen from
  // what is stored.
  await storage.load()
  settleTimes(storage.getStorage())
  followOtherWindows(storage.getStorage())
  const translation = await loadTranslation(startLanguage(storage.getStorage().language))
  const router = createRouter({ history: createWebHistory(), routes })
  // Fills in missing server fields before the services are built on the same storage.
  chooseServer(storage.getStorage())
  const services = createServices({ storage, router, translation, dialogs: new IonicDialogKit() })

  services.state.appVersion = isNative ? (await NativeApp.getInfo()).version : __APP_VERSION__
  // The end of typing may be long in coming, so the connection is looked at again after it; if it
  // is back by then, nothing is switched.
  await followNetwork(Network, services, async () => {
    await endOfTyping()
    if (!services.state.online) await services.messageService.switchToOffline()
  })
  // A page of a stored case may be the first to open.
  await services.caseOffline.resume().catch(console.error)
  // The event comes when the page is hidden and also when it is shown again, so both save. Being
  // hidden is often the last thing a page on a phone hears.
  document.addEventListener('visibilitychange', () => services.caseOffline.save().catch(console.error))
  services.controlEventsSocket.register()
  signInAgainWhenOnline(services)
  keepSession(services)
  watchLateUploads(services)
  sendWaitingWork(services)
  keepAppFiles(services)
  tellWhenFull(services)
  followBackKey(services)
  ignoreStrayTaps()
  // Set up before `app.use(router)`, which starts the first navigation; a guard added later would
  // miss the page that the app opens with.
  guardPages(router, {
    state: services.state,
    navigation: services.navigation,
    closer: services.locationChangeModalCloserService,
    isLoggedIn: () => services.userService.isLoggedIn(true),
    isMultiClient: () => services.userService.isMultiClient(),
    mayEnter: pageRights(services),
    reportFailure(error) {
      console.error('The page could not be opened', error)
      // Only the server writes for the user.
      const refusal = error instanceof FailedRequest ? error : undefined
      // The end of a session has a message of its own.
      if (refusal?.status === 401) return
      // Status 0 counts as no connection even while the state says online. A refusal with 500
      // while online gives "errors.page.Text", and an error that is no `FailedRequest` and not
      // gone gives "errors.page.Restart".
      const isUnreachable = !services.state.online || refusal?.status === 0
      // A new version of the app no longer has the pages of the one that runs here.
      const text = isGone(error) ? 'errors.gone.Text' : refusal ? 'errors.page.Text' : 'errors.page.Restart'
      void services.messageService.error(
        'errors.page.Title',
        isUnreachable ? 'errors.noConnection.Text' : text,
        refusal,
      )
    },
  })

  const app = createApp(App).use(IonicVue).use(translation)
  provideServices(app, services)
  reportUncaught(app, services)
  app.use(router)
  // Waits for the first navigation, so that the app is mounted with its page and not with an empty
  // outlet. It rejects when that navigation fails with an error, and then nothing is mounted.
  await router.isReady()
  app.mount('#app')
  endWaiting()
  followRestoredPhotos(services)
}

/** On a device's first start there is no server yet: the installation's own ones are offered, else the one that gave us the app. */
function chooseServer(stored: DeviceStorage): void {
  // An empty list counts like a missing one. `location.host` includes the port, if there is one.
  if (!stored.apiDomains?.length) stored.apiDomains = Config.apiDomains.length > 0 ? Config.apiDomains : [location.host]
  if (!stored.selectedApiDomain) stored.selectedApiDomain = stored.apiDomains[0]
  // Set once: a server selected later leaves it as it is.
  stored.firstServer ??= stored.selectedApiDomain
}

// An older browser has been told that it is too old, in place of the app.
if (document.querySelector('#app'))
  start().catch((error: unknown) => {
    console.error(error)
    // The failure is told as an `error` event on the script element, the same form as that of a
    // script that could not be loaded. Such an event does not bubble, so a listener belongs on the
    // element itself.
    document.querySelector('script[type=module]')!.dispatchEvent(new Event('error'))
  })
