import '@ionic/vue/css/core.css'
import '../../styles/theme.css'
import '../../styles/app.css'
import { IonApp, IonicVue } from '@ionic/vue'
import { createApp, h, type Component } from 'vue'
import { createServices, provideServices, type Services } from '../services.ts'
import { IonicDialogKit } from '../shell/dialogKit.ts'
import { blankPage, testPlatform } from './platform.ts'

/** An app without pages, for tests of what stands above them; or with one page, for tests of what surrounds it. Its dialogs are drawn. */
export function startTestApp(root: Component = { render: () => h(IonApp) }, page: Component = blankPage): Services {
  const platform = testPlatform([{ path: '/:any(.*)*', component: page }])
  const { router, translation } = platform
  const services = createServices({ ...platform, dialogs: new IonicDialogKit() })
  const app = createApp(root).use(IonicVue, { animated: false }).use(translation)
  provideServices(app, services)
  app.use(router).mount(document.body.appendChild(document.createElement('div')))
  return services
}
