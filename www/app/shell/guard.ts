import { START_LOCATION, type RouteLocationNormalized, type Router } from 'vue-router'
import type { AppState } from './appState.ts'
import type { DialogKit } from './dialogKit.ts'
import type { Navigation } from './navigation.ts'
import { isGone } from './serverRequests.ts'

/** Dialogs close when the address changes, except while somebody asks them not to. */
export class LocationChangeModalCloserService {
  #active = true
  readonly #dialogs: DialogKit

  constructor(dialogs: DialogKit) {
    this.#dialogs = dialogs
  }

  suppress(): void {
    this.#active = false
  }

  activate(): void {
    this.#active = true
  }

  async closeDialogs(): Promise<void> {
    if (this.#active && this.#dialogs.openCount > 0) await this.#dialogs.closeAll()
  }
}

interface GuardNeeds {
  state: AppState
  navigation: Pick<Navigation, 'fetchPageData' | 'reload'>
  closer: LocationChangeModalCloserService
  /** True for a stored session with a user. */
  isLoggedIn(): boolean
  /** True while the user has yet to choose one of several clients. */
  isMultiClient(): boolean
  /** False for a page that the user has no right to; the user has then been told. */
  mayEnter(to: RouteLocationNormalized): Promise<boolean>
  /** Tells the user that a page could not be opened. */
  reportFailure(error: unknown): void
}

/** Without a client there are no cases to show, and asking for them would end the session. */
const needNoClient = new Set<unknown>(['inner.dashboard-settings', 'inner.dashboard-information'])

/** What happens at each change of page: signed-out users stay outside, dialogs close, and the page's values are fetched. */
export function guardPages(router: Router, needs: GuardNeeds): void {
  router.beforeEach(async (to, from) => {
    const isInner = String(to.name ?? '').startsWith('inner.')
    if (isInner && !needs.isLoggedIn()) return { name: 'auth.login' }
    if (isInner && needs.isMultiClient() && !needNoClient.has(to.name)) return { name: 'middle.client-select' }
    // A step back would change the page unseen below the part selection; that is left by its own buttons.
    if (isInner && needs.state.isPartSelectionOpen) return false
    if (to.path !== from.path && !(await needs.mayEnter(to)))
      return from === START_LOCATION && { name: 'inner.case-view', params: { caseId: to.params.caseId } }
    if (to.path !== from.path) await needs.closer.closeDialogs()
    return true
  })

  router.beforeResolve(async (to, from) => {
    // A change of the query, such as another slide, keeps the page and its values.
    if (to.name === from.name && to.path === from.path) return true
    const waiting = setTimeout(() => (needs.state.loading = true), 300)
    try {
      return (await needs.navigation.fetchPageData(to)) ?? true
    } catch (error) {
      needs.reportFailure(error)
      // An app that was opened at this address has no page to stay on.
      if (from === START_LOCATION) return { name: 'inner.dashboard' }
      // The page that the user stays on still offers it.
      if (isGone(error)) needs.navigation.reload().catch(console.warn)
      return false
    } finally {
      clearTimeout(waiting)
      needs.state.loading = false
    }
  })

  // Most pages are loaded when they are opened first; without a connection that fails.
  router.onError((error) => needs.reportFailure(error))
}
