/** What a page needs inside another site: it tells the server that the user is done, and moves that site on. */
import { defineActions } from '../global/actions.ts'
import type { DispatcherOptions } from '../global/dispatcher.ts'
import type { LastCallData } from '../global/pageRecord.ts'
import { encodeForm, withQuery, type RequestData } from '../global/requests.ts'
import { isWebAddress, originOf } from '../global/webAddress.ts'
import type { ZavInstance } from '../global/zavInstance.ts'

export type Relocation = string | { url?: string; params?: RequestData | string }

export interface ExternalMembers {
  externalReadyCall(request: RequestData, lastCall: LastCallData | string, options?: DispatcherOptions): void
  readyHandler(url: string, params: RequestData): void
  /** A page that has something to save first brings its own. */
  lastExternalCall(target?: Relocation | null): void
  handleRealReadyHandler(target: Relocation): void
  disableButtons(): void
}

const page = () => zavInstance as ZavInstance & ExternalMembers

export function readyAddress({ clientLocation, caktAz, cid }: LastCallData): string {
  const joint = clientLocation.includes('?') && clientLocation.includes('#') ? '&' : '#'
  return `${clientLocation}${joint}ready_${caktAz}~cid_${cid}`
}

/** The address names case and conversation, so only the site that has opened the page may read it. */
export function tellHost(data: object): void {
  parent.postMessage(data, originOf(zavInstance.lastCallData?.clientLocation || document.referrer || location.href))
}

/** The two ways in which the site around the page is moved on. */
const relocations = {
  byAddress(address: string): void {
    try {
      parent.location.href = address
    } catch {
      location.assign(address)
    }
    tellHost({ type: 'relocate', message: address })
  },
  byMessage(address: string): void {
    if (parent === window) location.assign(address)
    else tellHost({ message: address })
  },
}

function addressOf(target: Relocation): string | undefined {
  if (typeof target === 'string') return target
  const { url, params } = target
  return url && params ? withQuery(url, typeof params === 'string' ? params : encodeForm(params)) : undefined
}

const defaults: Pick<ExternalMembers, 'lastExternalCall' | 'disableButtons'> = {
  lastExternalCall(target) {
    if (!target) return
    if (typeof target === 'string') page().relocate(target)
    else page().handleRealReadyHandler(target)
  },
  disableButtons() {},
}

const members: Omit<ExternalMembers, keyof typeof defaults> = {
  externalReadyCall(request, lastCall, options) {
    const address = typeof lastCall === 'string' ? lastCall : readyAddress(lastCall)
    page().ajaxCall(request, {
      ...options,
      url: `${page().serverBasePath}post.external?ready=true`,
      success: undefined,
      done: () => page().lastExternalCall(address),
    })
  },

  readyHandler: (url, params) => page().lastExternalCall({ url, params }),

  handleRealReadyHandler(target) {
    const address = addressOf(target)
    if (address) setTimeout(() => page().relocate(address))
  },
}

defineActions({ 'page.finish': () => page().externalReadyCall({}, page().lastCallData!) })

export function prepareForExternalReadyCall(variant: keyof typeof relocations): void {
  const { lastExternalCall = defaults.lastExternalCall, disableButtons = defaults.disableButtons } = page()
  function relocate(address: string): void {
    // On an iPad the app's own address has a scheme of its own.
    if (isWebAddress(address) || address.startsWith('capacitor://')) relocations[variant](address)
    else zavInstance.ajaxStop()
  }
  Object.assign(page(), members, { lastExternalCall, disableButtons, relocate })
}
