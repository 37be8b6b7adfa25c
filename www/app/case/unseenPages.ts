import { createApp, h, nextTick, shallowRef, type Component } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { countToSend, entriesToSend } from '../fields/keptEntries.ts'
import { createPlace, ownPlaceKey } from '../fields/pageEdits.ts'
import { createServices, provideServices, type Services } from '../services.ts'
import type { DialogKit } from '../shell/dialogKit.ts'
import { ownPageDataKey, type PageData } from '../shell/navigation.ts'
import { steadyTime } from '../shell/steadyTime.ts'

/** In milliseconds. A save may get no answer for a minute. After this its page closes all the same, and gives the case free. */
const patience = 8000
/** What has not come on so many visits in a row, the page can do without. */
const mostVisits = 5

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

  /** Visits in a row on which a part of the page may have been missing. */
  const incomplete = new Map<string, number>()
  /** An entry that was not even tried may have its field in a part of the page that has not come. A try notes it anew. */
  function hadAllFields(path: string, since: number, lostBefore: number): boolean {
    const stored = storage.getStorage()
    const { awaited, lost } = own.server.unanswered
    const tried = entriesToSend(stored, path).filter(({ at }) => at >= since)
    const isComplete = awaited + lost === lostBefore || countToSend(stored, path) === tried.length
    const visits = isComplete ? 0 : (incomplete.get(path) ?? 0) + 1
    incomplete.set(path, visits % mostVisits)
    return visits % mostVisits === 0
  }

  /** Opens a page for as long as `work` takes. Gives false if the user could not edit its case, or a field may have been missing. */
  return async (path: string, work: () => Promise<void>): Promise<boolean> => {
    const caseId = router.resolve(path).params.caseId as string | undefined
    if (caseId && !(await mayEdit(caseId))) return false
    const [since, { lost }] = [steadyTime(), own.server.unanswered]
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
      return (!caseId || caseService.canIEditTheCase) && hadAllFields(path, since, lost)
    } finally {
      page.value = undefined
      await nextTick()
      // Comes after the page has given its case free.
      if (caseId) await caseService.refreshLock(caseId).catch(console.warn)
    }
  }
}
