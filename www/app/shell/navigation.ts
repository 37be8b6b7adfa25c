import { hasInjectionContext, inject, ref, shallowRef, watch, type InjectionKey, type ShallowRef } from 'vue'
import type { RouteLocationNormalized, RouteLocationRaw, Router } from 'vue-router'
import type { Services } from '../services.ts'

type PageParameters = Record<string, string | undefined>
/** Values that were fetched before a page opened. */
export type PageData = Record<string, unknown>

/** Of the page on screen. */
const pageData = shallowRef<PageData>({})
/** For a page that is opened out of sight. */
export const ownPageDataKey: InjectionKey<ShallowRef<PageData>> = Symbol('own page data')

/** What the route table fetched for the page; read it while the page is set up. */
export const usePageData = <Data>(): Data =>
  (hasInjectionContext() ? inject(ownPageDataKey, pageData) : pageData).value as Data

/**
 * For a page that edits a copy of one of its values. What was typed is looked for among the values when the connection returns; where
 * it is missing, it counts as a colleague's work, and the page is built anew.
 */
export function editsCopy<Data extends object, Name extends keyof Data>(
  values: Data,
  name: Name,
  copy: () => Data[Name],
): void {
  watch(copy, (current) => void (values[name] = current), { immediate: true, flush: 'sync' })
}

/** Names of the states that carry a case in their address. */
const caseIdOf = (route: RouteLocationNormalized): string | undefined => {
  const id = route.params.caseId
  return typeof id === 'string' && id !== '' ? id : undefined
}

/** Moves between the named pages of the app. */
export class Navigation {
  readonly router: Router
  readonly #pageData: ShallowRef<PageData>
  /** What the route table fetches the values of pages with. */
  services: Services | undefined
  /** Changes when the current page is to be built afresh. */
  readonly pageKey = ref(0)

  /** The page whose values are being fetched. */
  #opening: RouteLocationNormalized | undefined
  /** Grows when the values of another page are asked for, and when they are there. */
  #moves = 0

  constructor(router: Router, ownPageData = pageData) {
    this.router = router
    this.#pageData = ownPageData
  }

  /** Name of the current state. */
  get current(): string {
    return String(this.router.currentRoute.value.name ?? '')
  }

  get caseId(): string | undefined {
    return caseIdOf(this.router.currentRoute.value)
  }

  /** The case of the page that is about to open, else that of the current one. */
  get wantedCaseId(): string | undefined {
    return caseIdOf(this.#opening ?? this.router.currentRoute.value)
  }

  routeHasCaseId(): boolean {
    return this.caseId !== undefined
  }

  /** Goes to a page. Parameters that its address doesn't name become the query. */
  async go(state: string, parameters: PageParameters = {}): Promise<void> {
    const replace = this.router.currentRoute.value.meta.isPassing === true
    await this.router.push({ ...this.#locationOf(state, parameters), replace })
  }

  /** Goes back to a page above the current one, keeping the case. */
  async goBack(state: string, parameters: PageParameters = {}): Promise<void> {
    const { router, caseId } = this
    const location = this.#locationOf(state, { ...(state.includes('case') && { caseId }), ...parameters })
    const isPageBefore = router.options.history.state.back === router.resolve(location).fullPath
    if (!isPageBefore) return void (await router.replace(location))
    await new Promise<void>((resolve) => {
      this.#afterNextMove(resolve)
      router.back()
    })
  }

  /** A move also ends on the old page: when the user chooses to stay there, or the code of the new one can't be loaded. */
  #afterNextMove(then: () => void): void {
    const stops = [this.router.afterEach(end), this.router.onError(end)]
    function end(): void {
      for (const stop of stops) stop()
      then()
    }
  }

  /**
   * For a page to be left by `go`, which takes a step back. A second tap would take one more, and so would an answer for which the user
   * has not waited. Resolves when he has left, or stays after all; until then the page should offer nothing else.
   */
  wayBack(go: () => Promise<void> | void): () => Promise<void> {
    const { router } = this
    const { path } = router.currentRoute.value
    let isGoing = false
    return async () => {
      if (isGoing || router.currentRoute.value.path !== path) return
      isGoing = true
      const moved = new Promise<void>((resolve) => this.#afterNextMove(resolve))
      await (go() ?? moved)
      isGoing = false
    }
  }

  #locationOf(state: string, parameters: PageParameters) {
    const record = this.router.getRoutes().find((route) => route.name === state)
    if (!record) throw new Error(`No page "${state}"`)
    const inPath = new Set([...record.path.matchAll(/:(\w+)/g)].map((match) => match[1]))
    const set = Object.entries(parameters).filter(([, value]) => value !== undefined)
    return {
      name: state,
      params: Object.fromEntries(set.filter(([name]) => inPath.has(name))),
      query: Object.fromEntries(set.filter(([name]) => !inPath.has(name))),
    }
  }

  /**
   * In place of what was deleted comes something else. Under the old address it would get the entries that the device keeps for that.
   */
  #addressOf({ meta, name, params, query }: RouteLocationNormalized, values: PageData) {
    const own = meta.parametersOf?.(values) ?? {}
    const isOther = Object.keys(own).some((key) => params[key] && params[key] !== own[key])
    return isOther ? this.#locationOf(String(name), { ...params, ...query, ...own } as PageParameters) : undefined
  }

  /**
   * Builds the current page afresh, with freshly fetched values; unless the user goes to another page meanwhile, or `mayReplace` gives
   * false once they are there.
   */
  async reload(mayReplace = () => true): Promise<void> {
    const [route, moves] = [this.router.currentRoute.value, this.#moves]
    const values = await this.fetchAnew()
    if (route !== this.router.currentRoute.value || moves !== this.#moves || !mayReplace()) return
    const own = this.#addressOf(route, values)
    if (own) return void (await this.router.replace(own))
    this.#pageData.value = values
    this.pageKey.value += 1
  }

  /** The values that the current page would have if it were opened now; without lists on request. */
  async fetchAnew(onlyRecords = false): Promise<PageData> {
    const { meta, params } = this.router.currentRoute.value
    return (await meta.fetch?.(params as Record<string, string>, this.services!, onlyRecords)) ?? {}
  }

  /** Gives the address to go to instead, when the values are not those that this one names. */
  async fetchPageData(to: RouteLocationNormalized): Promise<RouteLocationRaw | undefined> {
    const { fetch } = to.meta
    this.#opening = to
    this.#moves += 1
    try {
      const values = fetch ? await fetch(to.params as Record<string, string>, this.services!) : {}
      const own = this.#addressOf(to, values)
      // The browser has gone back to this address already.
      if (own) return { ...own, replace: this.router.options.history.location === to.fullPath }
      this.#pageData.value = values
      return undefined
    } finally {
      this.#moves += 1
      if (this.#opening === to) this.#opening = undefined
    }
  }
}

declare module 'vue-router' {
  interface RouteMeta {
    /** Message key of the title. */
    title?: string
    /** The page does its work and leads on; nobody can go back to it. */
    isPassing?: boolean
    /** The page of a case that it belongs to, by the server's id. Who has no right to that one can't open it. */
    casePage?: string
    /** Gets what the page needs before it opens. When it fails, the old page stays. */
    fetch?: (parameters: Record<string, string>, services: Services, onlyRecords?: boolean) => Promise<PageData>
    /** What the address should name, by the values that came. */
    parametersOf?: (values: PageData) => Record<string, string | undefined>
  }
}
