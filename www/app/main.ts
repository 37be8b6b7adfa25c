import '@ionic/vue/css/core.css'
import '../styles/theme.css'
import '../styles/app.css'
import { Preferences } from '@capacitor/preferences'
import { IonicVue } from '@ionic/vue'
import { createApp } from 'vue'
import { createRouter, createWebHistory } from 'vue-router'
import App from './App.vue'
import { routes } from './routes.ts'
import { createServices, provideServices } from './services.ts'
import { IonicDialogKit } from './shell/dialogKit.ts'
import { preferencesStore } from './shell/deviceStore.ts'
import { StorageService } from './shell/storageService.ts'
import { createTranslation, startLanguage } from './shell/translation.ts'

async function start(): Promise<void> {
  const storage = new StorageService(preferencesStore(Preferences))
  await storage.load()
  const translation = createTranslation(startLanguage(storage.getStorage().language))
  const router = createRouter({ history: createWebHistory(), routes })
  const services = createServices({ storage, router, translation, dialogs: new IonicDialogKit() })

  const app = createApp(App).use(IonicVue).use(translation)
  provideServices(app, services)
  app.use(router)
  await router.isReady()
  app.mount('#app')
}

start().catch((error: unknown) => {
  console.error(error)
  document.body.textContent = 'The app could not start. Please reload the page.'
})
