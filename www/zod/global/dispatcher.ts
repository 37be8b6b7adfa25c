import { floatingHost } from './floating.ts'
import { markup, type Markup } from './markup.ts'
import {
  requestEvents,
  send,
  withQuery,
  type RequestData,
  type RequestFailure,
  type RequestHandle,
  type RequestOptions,
} from './requests.ts'
import { isWebAddress } from './webAddress.ts'
import { message } from './zavInstance.ts'

/** `done` and `fail` own the outcome; `success` and `error` only hear of it. */
export interface DispatcherOptions<Reply = unknown> extends RequestOptions<Reply> {
  done?(reply: Reply): void
  /** Takes the place of the page's failure display. */
  fail?(failure: RequestFailure): void
}

interface RelayOptions<Reply = unknown> extends Omit<RequestOptions<Reply>, 'type'> {
  url: string
  /** The query: a list gives one pair for each element. */
  params?: Record<string, string | number | boolean | readonly (string | number | boolean)[]>
  data?: RequestData | string | null
}

/** How a page talks to the server. */
export interface DispatcherClient {
  /** Calls an action of a server component: `componentName`, `action` and the action's own parameters. */
  ajaxCall<Reply = unknown>(data: RequestData | string | null, options?: DispatcherOptions<Reply>): RequestHandle<Reply>
  /** A request that the server forwards to the outside service of the given key. Shows nothing when it fails. */
  ajaxCallApiDispatcher<Reply = unknown>(configKey: string, options: RelayOptions<Reply>): RequestHandle<Reply>
  ajaxErrorCallback(failure: RequestFailure): void
  /** Lets requests begin and end the page's busy state. */
  initAjax(): void
  /** Covers the page; with `keep` until the caller itself ends it, whatever requests end meanwhile. */
  ajaxStart(keep?: boolean): void
  ajaxStop(): void
  /** Hears of every failed request. The failure itself is shown elsewhere. */
  ajaxError(failure: RequestFailure, options: RequestOptions): void
  encodeJSessionId(address: string): string
  /** Goes to a page. For any other address this one stays, uncovered. */
  relocate(address: string): void
}

/** In this window the sign-in would take the place of what is not saved yet. */
export const signInLink = (): Markup =>
  markup`<a href="${zavInstance.serverBasePath}" target="_blank" rel="noopener">${message('mervalo.btn.signInBeside')}</a>`

let overlay: HTMLElement | undefined
let kept = false

let pressed: EventTarget | null = null

/** The overlay takes the taps, but a key that is held down or pressed again would start the same work once more. */
function dropRepeatedPress(event: MouseEvent): void {
  const isRepeated = event.detail === 0 && event.isTrusted && event.target === pressed && overlay?.isConnected
  pressed = event.target
  if (!isRepeated) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

export const dispatcher: DispatcherClient = {
  ajaxCall(data, { done, fail, ...options } = {}) {
    const parameters = data === null || typeof data === 'string' ? data : { ...data, cid: data.cid || zavInstance.cid }
    const handle = send(
      {
        complete: () => zavInstance.sessionTimeoutInit(),
        ...options,
        url: zavInstance.encodeJSessionId(options.url ?? `${zavInstance.serverBasePath}dispatcher--/call`),
      },
      parameters,
    )
    if (done) handle.done(done)
    return handle.fail(fail ?? zavInstance.ajaxErrorCallback)
  },

  ajaxCallApiDispatcher(configKey, { params, data = null, ...options }) {
    if (!configKey) throw new Error('Parameter configKey is required')
    const method = options.method ?? 'GET'
    const isPlain = method === 'GET' || method === 'POST'
    const path = options.url.startsWith('/') ? options.url : `/${options.url}`
    const address = `${zavInstance.serverBasePath}httpClientDispatcher/${configKey}${path}`
    const pairs = Object.entries(params ?? {}).flatMap(([name, value]) =>
      [value].flat().map((single) => `${name}=${encodeURIComponent(single)}`),
    )
    return send(
      {
        dataType: 'json',
        ...options,
        method: isPlain ? method : 'POST',
        headers: { ...options.headers, ...(isPlain ? {} : { 'X-Requested-With': method }) },
        url: params ? `${address}?${pairs.join('&')}` : address,
      },
      data,
    )
  },

  ajaxErrorCallback(failure) {
    const { status, statusText, responseText } = failure
    failure.isShown = true
    if (status === 0) {
      zavInstance.showExceptions(message('common.message.noConnection'))
      return
    }
    // An error page, or data meant for a program, says less than the status does.
    const text = /^[<{[]/.test(responseText) ? statusText : responseText
    // HTTP/2 has no status text.
    zavInstance.showExceptions(`${text ? `${text}.` : message('common.message.failed')} (${status})`)
    if (status === 401) zavInstance.formatErrorMessage(signInLink())
  },

  initAjax() {
    // The same listener counts once.
    globalThis.addEventListener?.('click', dropRepeatedPress, { capture: true })
    requestEvents.start = () => zavInstance.ajaxStart()
    requestEvents.stop = () => {
      if (!kept) zavInstance.ajaxStop()
    }
    requestEvents.error = (failure, options) => zavInstance.ajaxError(failure, options)
  },

  ajaxStart(keep = false) {
    kept ||= keep
    if (!globalThis.document) return
    overlay ??= Object.assign(document.createElement('div'), { className: 'busyOverlay' })
    overlay.style.cssText = 'position: fixed; inset: 0; z-index: 30000; cursor: wait'
    floatingHost().append(overlay)
    document.body.toggleAttribute('data-busy', true)
  },

  ajaxStop() {
    kept = false
    overlay?.remove()
    overlay?.ownerDocument.body.removeAttribute('data-busy')
  },

  ajaxError() {},

  encodeJSessionId(address) {
    const { sessionId } = zavInstance
    if (!sessionId) return address
    const [path, ...query] = address.split('?')
    return withQuery(`${path};jsessionid=${encodeURIComponent(sessionId)}`, query.join('?'))
  },

  relocate(address) {
    if (isWebAddress(address)) location.assign(address)
    else zavInstance.ajaxStop()
  },
}
