/** Which pages a caller can get to, and where a step leads. */
import { pageAddress } from '../webAddresses.ts'
import { belongsTo, checkAudience, contractOf, findOwnContract, type WebCall } from './call.ts'
import { pages as allPages } from './pages.ts'
import { refusal } from '../refusals.ts'
import type { WebPage } from './webPage.ts'

export type NamedPage = WebPage & { name: string }

/** The pages as one conversation sees them. */
export class Flow {
  readonly #call: WebCall
  readonly #pages: NamedPage[]

  constructor(call: WebCall, table: Record<string, WebPage> = allPages) {
    this.#call = call
    this.#pages = Object.entries(table).map(([name, page]) => ({
      ...page,
      ...(call.conversation.isOlder && page.older),
      name,
    }))
  }

  /** The entries of a menu. An outside caller gets the part of the flow that it has asked for, and nothing else. */
  offered(menu: WebPage['menu']): NamedPage[] {
    const hasContract = findOwnContract(this.#call) !== undefined
    const pages = this.#pages.filter(
      (page) => page.menu === menu && belongsTo(this.#call, page.audience) && (hasContract || !needsContract(page)),
    )
    const { outside } = this.#call.conversation
    if (!outside) return pages
    if (menu !== 'flow') return []
    const first = pages.findIndex((page) => page === this.find(outside.firstPage))
    const last = pages.findIndex((page) => page === this.find(outside.lastPage))
    return pages.slice(Math.max(first, 0), last < 0 ? undefined : last + 1)
  }

  find(target: string | null | undefined): NamedPage | undefined {
    return this.#pages.find(({ name, targets = [] }) => name === target || targets.includes(target!))
  }

  ofComponent(componentName: string | null): NamedPage | undefined {
    return this.#pages.find(({ component }) => component === componentName)
  }

  /** The page when the caller may see it now. */
  enter(page: NamedPage | undefined): NamedPage {
    if (!page) throw refusal('unknownPage', this.#call.language)
    checkAudience(this.#call, page.audience)
    if (needsContract(page)) contractOf(this.#call)
    return page
  }

  neighbour({ name }: NamedPage, step: -1 | 1): NamedPage | undefined {
    const flow = this.offered('flow')
    const place = flow.findIndex((page) => page.name === name)
    return place < 0 ? undefined : flow[place + step]
  }

  /** The page that a step comes from. Two windows may share a conversation, so what the step says itself counts first. */
  get origin(): NamedPage | undefined {
    const { parameters, conversation } = this.#call
    return (
      this.find(parameters.get('source') ?? parameters.get('caller')) ??
      this.ofComponent(parameters.get('componentName')) ??
      this.find(conversation.page)
    )
  }

  /** Where the step's `target` leads. Beyond the ends of the flow there is nothing, and the user stays. */
  get destination(): NamedPage {
    const target = this.#call.parameters.get('target') || 'current'
    const { origin } = this
    if (target === 'current') return this.enter(origin)
    if (target !== 'globalBack' && target !== 'globalNext') return this.enter(this.find(target))
    return this.enter((origin && this.neighbour(origin, target === 'globalBack' ? -1 : 1)) ?? origin)
  }

  addressOf({ name }: NamedPage, query?: Record<string, string>): string {
    return pageAddress(name, this.#call.conversation.cid, query)
  }
}

const needsContract = (page: WebPage): boolean => page.menu === 'flow' || page.needsContract === true
