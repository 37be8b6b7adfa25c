import { createApp, h, nextTick, shallowRef, type Component } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { createPlace, ownPlaceKey } from '../fields/pageEdits.ts'
import { createServices, provideServices, type Services } from '../services.ts'
import type { DialogKit } from '../shell/dialogKit.ts'
import { ownPageDataKey, type PageData } from '../shell/navigation.ts'

/** In milliseconds. A save may get no answer for a minute. After this its page closes all the same, and gives the case free. */
const patience = 8000

/** Nobody can answer a question there: it counts as cancelled. If something that he has marked is lost, the user reads so where he is. */
const quiet = (dialogs: DialogKit): DialogKit => ({
  openCount: 0,
  closeAll: async () => {},
  open: async (page, parameters, options) =>
    options?.staysOnPageChange ? dialogs.open(page, parameters, options) : undefined,
})

/**
 * How an entry is saved, and what may not be overwritten, only its page knows. So a page that was left with some is opened once more where
 * nobody sees it, and does there what it does when its user comes back.
 */
export function unseenPages(services: Services) {
  const { dialogs, navigation, storage, translation, zavZidadInstance } = services
  const router = createRouter({ history: createMemoryHistory(), routes: navigation.router.options.routes })
  const pageData = shallowRef<PageData>({})
  const own = createServices({ storage, router, translation, dialogs: quiet(dialogs), pageData })
  Object.assign(own, { zavZidadInstance })
  // What was not saved stands at the case, and why, its page tells who opens it.
  own.messageService.error = async () => {}
  const { caseService } = own
  const { leaveCase, unlock } = caseService
  let end = Promise.withResolvers<void>()
  caseService.leaveCase = (caseId, saved) => leaveCase(caseId, Promise.race([saved, end.promise]))
  // The user may be in the same case, on another page.
  caseService.unlock = async (caseId) => navigation.wantedCaseId === caseId || unlock(caseId)
  let wanted = ''
  router.beforeEach((to) => to.path === wanted)

  const page = shallowRef<Component>()
  const place = createPlace()
  const app = createApp({ render: () => page.value && h(page.value, { key: own.navigation.pageKey.value }) })
  app.config.globalProperties.$t = translation.global.t
  app.config.errorHandler = console.warn
  app.provide(ownPageDataKey, pageData).provide(ownPlaceKey, place).use(router)
  provideServices(app, own)
  app.mount(document.createElement('div'))

  async function mayEdit(caseId: string): Promise<boolean> {
    await caseService.refreshLock(caseId)
    return caseService.canIEditTheCase
  }

  /**
   * Opens a page for as long as `work` takes. Gives false if the user could not edit its case, or if a request got no answer: the field of an
   * entry may have been missing.
   */
  return async (path: string, work: () => Promise<void>): Promise<boolean> => {
    const caseId = router.resolve(path).params.caseId as string | undefined
    if (caseId && !(await mayEdit(caseId))) return false
    const lostBefore = own.server.unanswered.lost
    wanted = path
    await router.push(path)
    const { currentRoute } = router
    const isOther = await own.navigation.fetchPageData(currentRoute.value)
    if (isOther) return true
    end = Promise.withResolvers()
    page.value = currentRoute.value.matched.at(-1)!.components!.default as Component
    try {
      await work()
      setTimeout(end.resolve, patience)
      await Promise.race([place.open.sent(), end.promise])
      const { awaited, lost } = own.server.unanswered
      return awaited + lost === lostBefore && (!caseId || caseService.canIEditTheCase)
    } finally {
      page.value = undefined
      await nextTick()
      // Comes after the page has given its case free.
      if (caseId) await caseService.refreshLock(caseId).catch(console.warn)
    }
  }
}
