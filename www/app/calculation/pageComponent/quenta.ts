/** The account with which a page is opened. */
export class ZavSignatureInformation {
  readonly #values: Record<string, string>

  constructor(signature: string, custNumber: string, login: string) {
    this.#values = { signature, custNumber, login }
  }

  toParamString(): string {
    return new URLSearchParams(this.#values).toString()
  }
}

/** What the dialog needs to open a page. */
export interface ZavModalData {
  /** `host` is the address of the server with the path of its application. */
  quenta: { host: string; firstPage: string; lastPage: string }
  /** The page starts with these. */
  params: object
  credentials: { customerSignature: string; customerNumber: string; customerLogin: string }
}

/** What the other server says to a login. */
interface LoginAnswer {
  /** Name and value of the parameter that names the conversation. */
  cid?: string
  error?: string
  /** Path of the page to show instead. */
  redirect?: string
}

const loginFailed = 'Anmeldung nicht erfolgreich. Bitte überprüfen Sie Ihre Eingabe.'

const escape = (text: string): string => text.replaceAll(/[<>&"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

function elementsOf(values: object): string {
  return Object.entries(values)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(
      ([name, value]) => `<${name}>${typeof value === 'object' ? elementsOf(value) : escape(String(value))}</${name}>`,
    )
    .join('')
}

/** The last word of each of the two pieces: "#ready_4711~cid_abc". */
function parseHash(hash: string): { az: string; cid: string } | undefined {
  const pieces = hash.replace('#', '').split('~')
  const [az, cid] = pieces.map((piece) => piece.split('_')[1] ?? '')
  return pieces.length === 2 ? { az: az!, cid: cid! } : undefined
}

/**
 * Shows a page of another server in a frame, from the login to the result. When the user is done there, the page sends the app's own
 * address back, with the conversation behind its "#".
 */
export class Quenta {
  host = ''
  productVariant = ''
  firstPage = ''
  lastPage = ''
  onSuccess: ((loader: Quenta, result: string) => void) | undefined
  onError: ((text: string) => void) | undefined
  readonly iFrameId = 'quenta.iFrame'
  #page = ''
  #destination = ''
  #parent: Element | undefined
  #frameClass = ''
  #listening = new AbortController()

  init(page: string, destination: string, parent: Element | null, frameClass: string): void {
    if (!parent) throw new Error('No parent node specified')
    const file = '/zaziduvarureriv/GraphicalPartSelectionPage.html'
    this.#page = page.replace(file, '/vehicleRepair/graphicalPartSelectionPage.tmpl')
    this.#destination = destination
    this.#parent = parent
    this.#frameClass = frameClass
  }

  /** The start parameters of a page. */
  getZEXXml(values: unknown): string {
    if (typeof values !== 'object' || values === null) return ''
    return `<?xml version="1.0" ?><data>${elementsOf(values)}</data>`
  }

  async execute(login: ZavSignatureInformation, zex: string): Promise<void> {
    const { firstPage, lastPage, productVariant } = this
    const query = new URLSearchParams({
      ZEX: zex,
      firstPage,
      lastPage,
      ...(productVariant && { productVariant }),
      destination: this.#destination,
      clientLocation: location.href.split('#')[0]!,
      callback: 'quenta.setCId',
    })
    try {
      const answer = (await this.#ask(`${login.toParamString()}&${query}`)) as LoginAnswer
      if (answer.cid) this.#show(answer)
      else this.onError?.(answer.error || loginFailed)
    } catch (error) {
      console.error(error)
      this.onError?.(loginFailed)
    }
  }

  /** Takes the frame away, and no more messages from it. */
  deleteIframe(): void {
    this.#listening.abort()
    document.getElementById(this.iFrameId)?.remove()
  }

  /** An answer is the call of a function with one argument. Only the argument is taken; nothing of it is run. */
  async #ask(query: string): Promise<unknown> {
    const { hostname, protocol } = new URL(this.host)
    if (protocol !== 'https:' && !['localhost', '127.0.0.1'].includes(hostname)) throw new Error('Not encrypted')
    const response = await fetch(`${this.host}/post.external?${query}`, { referrerPolicy: 'no-referrer' })
    const text = await response.text()
    return JSON.parse(text.slice(text.indexOf('(') + 1, text.lastIndexOf(')')))
  }

  #show({ cid, redirect }: LoginAnswer): void {
    const page = redirect ? this.host + redirect : this.#page
    if (new URL(page).origin !== new URL(this.host).origin) throw new Error('The page lies on another server')
    this.deleteIframe()
    this.#listening = new AbortController()
    addEventListener('message', (event) => this.#listen(event), { signal: this.#listening.signal })
    const variant = this.productVariant && `&productVariant=${encodeURIComponent(this.productVariant)}`
    const frame = document.createElement('iframe')
    frame.id = frame.name = this.iFrameId
    frame.className = this.#frameClass
    frame.src = `${page}?${cid}${variant}`
    this.#parent!.append(frame)
  }

  #listen({ data, origin }: MessageEvent): void {
    const address = (data as { message?: unknown } | null)?.message
    if (origin !== new URL(this.host).origin || typeof address !== 'string' || !URL.canParse(address)) return
    const { hash, origin: target, pathname } = new URL(address)
    const ready = parseHash(hash)
    if (!ready || target !== location.origin || pathname !== location.pathname) return
    const query = new URLSearchParams({ ...ready, destination: this.#destination, callback: 'quenta.getData' })
    this.#ask(String(query)).then(
      (result) => this.onSuccess?.(this, String(result)),
      (error: unknown) => console.error('The result did not arrive', error),
    )
  }
}
