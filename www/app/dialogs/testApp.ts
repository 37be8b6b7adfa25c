/*
 * Starts a real Ionic and Vue app in the test's document and hands back the services behind it.
 * Storage, router and translation are made first because the services are built from them, and the
 * app then uses the same router and translation. The services are provided before mounting, so
 * components can already inject them in their setup.
 */
import '@ionic/vue/css/core.css'
import '../../styles/theme.css'
import '../../styles/app.css'
import { IonApp, IonicVue } from '@ionic/vue'
import { createApp, h, type Component } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { createServices, provideServices, type Services } from '../services.ts'
import { IonicDialogKit } from '../shell/dialogKit.ts'
import { StorageService } from '../shell/storageService.ts'
import { createTranslation } from '../shell/translation.ts'

/** An app without pages, for tests of what stands above them; or with one page, for tests of what surrounds it. */
export function startTestApp(
  root: Component = { render: () => h(IonApp) },
  page: Component = { render: () => null },
): Services {
  // Reads find nothing and writes are dropped, so no test sees what another has stored.
  const store = { keys: async () => [], get: async () => null, set: async () => {}, remove: async () => {} }
  // The pattern matches any path, so `page` shows wherever a test navigates.
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/:any(.*)*', component: page }] })
  const translation = createTranslation('en')
  const storage = new StorageService(store)
  const services = createServices({ storage, router, translation, dialogs: new IonicDialogKit() })
  const app = createApp(root).use(IonicVue, { animated: false }).use(translation)
  provideServices(app, services)
  app.use(router).mount(document.body.appendChild(document.createElement('div')))
  return services
}
