import { argumentIn, currentAddressOf, elementsOf, parseHash } from './formats.ts'
import type { LoginInformation } from './logins.ts'

/** What the other server says to a login. */
interface LoginAnswer {
  /** Name and value of the parameter that names the conversation. */
  cid?: string
  session?: string
  error?: string
  /** Path of the page to show instead. */
  redirect?: string
}

type Login = LoginInformation | (() => LoginInformation)

declare global {
  /** Gets the result of a loader that has no `onSuccess`. */
  var callbackFromQuenta: ((loader: Quenta, result: string) => void) | undefined
}

const loginFailed = 'Anmeldung nicht erfolgreich. Bitte überprüfen Sie Ihre Eingabe.'
const expiredCookie = 'JSESSIONID=;expires=Thu, 01 Jan 1970 00:00:00 GMT'

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null

function writeCookie(cookie: string): void {
  try {
    document.cookie = cookie
  } catch (error) {
    console.warn(error)
  }
}

/** Without a step in the history, and without the router of the page hearing of it. */
function setFragment(hash: string): void {
  history.replaceState(history.state, '', Object.assign(new URL(location.href), { hash }))
}

/**
 * Shows a page of another server in a frame, from the login to the result. When the user is done there, the page sends this page's
 * own address back, with the conversation behind its "#": in a message, or by setting it.
 */
export class Quenta {
  /** The address of the server with the path of its application. */
  host = ''
  productVariant = ''
  /** Address of a further style sheet for the page. */
  style: string | undefined
  firstPage = ''
  lastPage = ''
  onSuccess: ((loader: Quenta, result: string) => void) | undefined
  onError: ((text: string) => void) | undefined
  /** Gets what the page says beside its address. */
  onMessage: ((event: MessageEvent) => void) | undefined
  readonly iFrameId = 'quenta.iFrame'
  #page = ''
  #destination = ''
  #parent: Element | undefined
  #frameClass = ''
  #login: LoginAnswer = {}
  #polling: ReturnType<typeof setInterval> | undefined
  #shown = new AbortController()

  init(page: string, destination: string, parent: Element | string | null, frameClass: string, style?: string): void {
    this.#clearCookie()
    const parentNode = typeof parent === 'string' ? document.getElementById(parent) : parent
    if (!parentNode) throw new Error('No parent node specified')
    this.#page = currentAddressOf(page)
    this.#destination = destination
    this.#parent = parentNode
    this.#frameClass = frameClass
    this.style = style ?? this.style
  }

  /** The start parameters of a page. */
  getZEXXml(values: unknown): string {
    return isObject(values) ? `<?xml version="1.0" ?><data>${elementsOf(values)}</data>` : ''
  }

  getZEXJson(values: unknown): string {
    return isObject(values) ? JSON.stringify(values) : ''
  }

  /** The password stays as it is: the connection protects it. */
  encryptPassword(login: Login): LoginInformation {
    return typeof login === 'function' ? login() : login
  }

  async execute(login: Login, zex: string | object, onError = this.onError): Promise<void> {
    this.onError = onError
    if (this.productVariant === 'dorventa') this.productVariant = 'pellucor'
    const { firstPage, lastPage, style } = this
    const query = new URLSearchParams({
      ZEX: typeof zex === 'string' ? zex : this.getZEXJson(zex),
      firstPage,
      lastPage,
      ...Object.fromEntries(this.variantParameters()),
      destination: this.#destination,
      ...(style && { style }),
      clientLocation: location.href.split('#')[0]!,
      callback: 'quenta.setCId',
    })
    try {
      this.#login = (await this.#ask(`${this.encryptPassword(login).toParamString()}&${query}`)) as LoginAnswer
      if (this.#login.cid) this.#show(this.#login)
      else this.onError?.(this.#login.error || loginFailed)
    } catch (error) {
      console.error(error)
      this.onError?.(loginFailed)
    }
  }

  /** One look at the page's own address. */
  checkForMessages(): void {
    const { hash } = location
    if (hash.includes('ready_')) return this.#takeResultOf(hash)
    if (!hash.includes('ready') || hash.includes('ready=')) return
    clearInterval(this.#polling)
    writeCookie(`JSESSIONID=${encodeURIComponent(this.#login.session ?? '')}`)
    void this.#fetchResult(this.#login.cid ?? '').finally(() => writeCookie(expiredCookie))
  }

  requestResult(az: string, cid: string): void {
    setFragment(`ready=${az}`)
    void this.#fetchResult(String(new URLSearchParams({ cid, az })))
  }

  /** Takes the frame away, and no more signals from it. */
  deleteIframe(): void {
    this.#shown.abort()
    clearInterval(this.#polling)
    document.getElementById(this.iFrameId)?.remove()
  }

  /** Ends the session at the server. */
  invalidate(): void {
    const { session } = this.#login
    if (!session) return
    const body = new URLSearchParams({ sessionId: session })
    fetch(`${this.host}/sessionKill`, { method: 'POST', body, keepalive: true }).catch(console.error)
  }

  /** As the login names the edition; the frame's address has them the other way round. */
  protected variantParameters(): [name: string, value: string][] {
    return this.productVariant ? [['productVariant', this.productVariant]] : []
  }

  /** The signal tells when the frame is taken away. */
  protected prepareFrame(_frame: HTMLIFrameElement, _signal: AbortSignal): void {}

  protected receive(event: MessageEvent): void {
    const { data, origin } = event as MessageEvent<unknown>
    if (!data) return
    const address = isObject(data) && 'message' in data && !('type' in data) ? String(data.message) : undefined
    const host = new URL(this.host)
    if (origin === host.origin) return address === undefined ? this.onMessage?.(event) : this.#onRedirect(address)
    if (address === undefined) return
    const { protocol, hostname } = URL.canParse(origin) ? new URL(origin) : { protocol: '', hostname: origin }
    this.onError?.(`Cross Site Scripting fault ${host.protocol} ${protocol} | ${host.hostname} ${hostname}`)
  }

  /** A session of an earlier visit must not be taken for the new one. */
  #clearCookie(): void {
    if (!URL.canParse(this.host)) return
    const { hostname, pathname } = new URL(this.host)
    writeCookie(`${expiredCookie};domain=${hostname};path=${pathname};`)
    writeCookie(`${expiredCookie};path=${pathname};`)
  }

  async #ask(query: string): Promise<unknown> {
    const { hostname, protocol } = new URL(this.host)
    if (protocol !== 'https:' && !['localhost', '127.0.0.1'].includes(hostname)) throw new Error('Not encrypted')
    const response = await fetch(`${this.host}/post.external?${query}`, { referrerPolicy: 'no-referrer' })
    return argumentIn(await response.text())
  }

  #show({ cid, redirect }: LoginAnswer): void {
    const page = redirect ? this.host + redirect : this.#page
    if (new URL(page).origin !== new URL(this.host).origin) throw new Error('The page lies on another server')
    this.deleteIframe()
    const { signal } = (this.#shown = new AbortController())
    addEventListener('message', (event) => this.receive(event), { signal })
    this.#polling = setInterval(() => this.checkForMessages(), 500)
    const variant = String(new URLSearchParams(this.variantParameters().toReversed()))
    const frame = document.createElement('iframe')
    frame.id = frame.name = this.iFrameId
    frame.className = this.#frameClass
    frame.src = `${page}?${cid}${variant && `&${variant}`}`
    this.prepareFrame(frame, signal)
    this.#parent!.append(frame)
  }

  /** The page in the frame may name this page, and no other. */
  #onRedirect(address: string): void {
    if (!URL.canParse(address)) return
    const { hash, origin, pathname } = new URL(address)
    if (origin === location.origin && pathname === location.pathname) this.#takeResultOf(hash)
  }

  #takeResultOf(hash: string): void {
    const ready = parseHash(hash)
    setFragment('')
    if (ready) this.requestResult(ready.az, ready.cid)
  }

  async #fetchResult(query: string): Promise<void> {
    const rest = new URLSearchParams({ destination: this.#destination, callback: 'quenta.getData' })
    const result = await this.#ask(`${query}&${rest}`).catch((error: unknown) => {
      console.error('The result did not arrive', error)
    })
    if (typeof result === 'string') (this.onSuccess ?? globalThis.callbackFromQuenta)?.(this, result)
  }
}
