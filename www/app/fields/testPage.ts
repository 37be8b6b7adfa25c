/*
 * Mounts a component in the document with real services, router and translation, while device
 * storage and dialogs are replaced by stubs that do nothing. The returned page gives a test the
 * services, the root element and the list of failed saves. The helpers for typing and leaving send
 * the events that a field listens to and wait for the next rendering. A test has to close its
 * page, else it stays in the document beside the next one.
 */
import { IonicVue } from '@ionic/vue'
import { createApp, nextTick, type Component } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import '@ionic/vue/css/core.css'
import '../../styles/theme.css'
import '../../styles/app.css'
import { createServices, provideServices, type Services } from '../services.ts'
import { StorageService, type DeviceStorage } from '../shell/storageService.ts'
import { createTranslation, type Language } from '../shell/translation.ts'
import { saveFailureKey } from './useSaving.ts'

export interface TestPage {
  services: Services
  root: HTMLElement
  failures: unknown[]
  /** The input, select or text area under a label. */
  field(label: string): HTMLInputElement
  close(): void
}

/** Shows a component as a page of the app does, with all services but without a server. */
export async function showPage(
  page: Component,
  { language = 'en', stored = {} }: { language?: Language; stored?: DeviceStorage } = {},
): Promise<TestPage> {
  // Reads find nothing and writes go nowhere, so what is stored lives only in this object's
  // memory.
  const storage = new StorageService({
    keys: async () => [],
    get: async () => null,
    set: async () => {},
    remove: async () => {},
  })
  // Has to come before the services are created, so that they find the entries from the start.
  Object.assign(storage.getStorage(), stored)
  const translation = createTranslation(language)
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: page }] })
  // Each dialog ends at once without a result.
  const dialogs = { open: async () => undefined, closeAll: async () => {}, openCount: 0 }
  const services = createServices({ storage, router, translation, dialogs })

  const failures: unknown[] = []
  const root = document.body.appendChild(document.createElement('div'))
  const app = createApp(page).use(IonicVue).use(translation).use(router)
  provideServices(app, services)
  // Collects the errors of saves, so that a test can check them.
  app.provide(saveFailureKey, (error) => failures.push(error))
  app.mount(root)
  await nextTick()

  return {
    services,
    root,
    failures,
    field(label) {
      // The beginning of the label is enough, and the first match wins: "To" would also find
      // "Total".
      const found = [...root.querySelectorAll('label')].find((element) => element.textContent.trim().startsWith(label))
      if (!found?.control) throw new Error(`No field "${label}"`)
      return found.control as HTMLInputElement
    },
    close() {
      app.unmount()
      root.remove()
    },
  }
}

/** Types over the whole text, as a user does; the field keeps the focus. */
export async function type(input: HTMLInputElement, text: string): Promise<void> {
  input.focus()
  // Setting the value by script fires no event, so the input event has to follow by hand.
  input.value = text
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await nextTick()
}

export async function leave(input: HTMLInputElement): Promise<void> {
  // An element without the focus fires no blur, so it is focused first.
  input.focus()
  input.blur()
  await nextTick()
}
