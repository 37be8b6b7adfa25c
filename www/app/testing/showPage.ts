import { IonicVue } from '@ionic/vue'
import { createApp, nextTick, type Component } from 'vue'
import '@ionic/vue/css/core.css'
import '../../styles/theme.css'
import '../../styles/app.css'
import { createServices, provideServices, type Services } from '../services.ts'
import { saveFailureKey } from '../fields/useSaving.ts'
import { testPlatform, type DeviceOptions } from './platform.ts'
import type { TestDialogs } from './testDialogs.ts'

export interface TestPage {
  services: Services
  dialogs: TestDialogs
  root: HTMLElement
  failures: unknown[]
  /** The input, select or text area under a label. */
  field(label: string): HTMLInputElement
  close(): void
}

interface PageOptions extends DeviceOptions {
  props?: Record<string, unknown>
  /** For what the page needs while it is set up, such as answers: `vi.spyOn(services.server, 'send')`. */
  prepare?: (services: Services) => unknown
}

/** Shows a component as a page of the app does, with all services but without a server. The test answers its dialogs. */
export async function showPage(page: Component, options: PageOptions = {}): Promise<TestPage> {
  const platform = testPlatform([{ path: '/', component: page }], options)
  const { translation, router, dialogs } = platform
  const services = createServices(platform)
  await options.prepare?.(services)

  const failures: unknown[] = []
  const root = document.body.appendChild(document.createElement('div'))
  const app = createApp(page, options.props).use(IonicVue).use(translation).use(router)
  provideServices(app, services)
  app.provide(saveFailureKey, (error) => failures.push(error))
  app.mount(root)
  await nextTick()

  return {
    services,
    dialogs,
    root,
    failures,
    field(label) {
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
  input.value = text
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await nextTick()
}

export async function leave(input: HTMLInputElement): Promise<void> {
  input.focus()
  input.blur()
  await nextTick()
}
