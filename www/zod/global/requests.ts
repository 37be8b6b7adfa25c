/** A request that was refused, broke off, or was answered with something else than was asked for. Status 0 means no answer. */
export class RequestFailure extends Error {
  readonly status: number
  readonly statusText: string
  readonly responseText: string
  /** The user has been told, in better words than whoever catches it later could find. */
  isShown = false
  /** The answer, where it has told of the failure in place of its data. */
  reply?: unknown
  constructor(status: number, statusText: string, responseText = '') {
    super(`${responseText || statusText} (${status})`)
    this.name = 'RequestFailure'
    this.status = status
    this.statusText = statusText
    this.responseText = responseText
  }
}

/** The failure that an answer tells in place of its data: the server understood the request and refused it. */
export function reportedFailure(reply: unknown): { text: string; title?: string } | null {
  const { error, exception, title } = (reply ?? {}) as { error?: string; exception?: string; title?: string }
  const text = error || exception
  return text ? { text, title } : null
}

export type RequestValue = string | number | boolean | null | undefined | readonly RequestValue[] | RequestData
export interface RequestData {
  [name: string]: RequestValue
}

export interface RequestOptions<Reply = unknown> {
  url?: string
  /** GET unless given. */
  type?: string
  method?: string
  /** Without it the answer's content type decides. */
  dataType?: 'json' | 'text' | 'html' | 'file'
  headers?: Record<string, string>
  contentType?: string
  /** Sent as a multipart body, in place of the data. */
  files?: FormData
  /** Breaks the request off, which then counts as one without an answer. */
  signal?: AbortSignal
  /** True allows an answer from the browser's cache. */
  cache?: boolean
  /** True lets the request outlive the page; it may carry 64 KB then. */
  keepalive?: boolean
  /** False keeps the request out of the page's busy state. */
  global?: boolean
  success?(reply: Reply): void
  error?(failure: RequestFailure): void
  complete?(): void
}

/** The promise of an answer, with the handlers that pages add to it. */
export interface RequestHandle<Reply> extends Promise<Reply> {
  done(handler: (reply: Reply) => void): RequestHandle<Reply>
  fail(handler: (failure: RequestFailure) => void): RequestHandle<Reply>
  always(handler: () => void): RequestHandle<Reply>
}

/** What the page does while requests run; set by the page object. */
export const requestEvents = {
  start: (): void => {},
  stop: (): void => {},
  answered: (_headers: Headers): unknown => undefined,
  error: (_failure: RequestFailure, _options: RequestOptions): void => {},
}

function fields(name: string, value: RequestValue): [string, string][] {
  if (value === null || value === undefined) return [[name, '']]
  if (typeof value !== 'object') return [[name, String(value)]]
  if (Array.isArray(value)) return value.flatMap((element: RequestValue) => fields(`${name}[]`, element))
  return Object.entries(value).flatMap(([member, inner]) => fields(`${name}[${member}]`, inner))
}

/** Form fields: a list as one field for each element, a record as one for each member. */
export const encodeForm = (data: RequestData): string =>
  new URLSearchParams(Object.entries(data).flatMap(([name, value]) => fields(name, value))).toString()

export const withQuery = (address: string, query: string): string =>
  query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address

export const newId = (): string =>
  [...crypto.getRandomValues(new Uint32Array(4))].map((part) => part.toString(36)).join('')

/** A browser repeats a request whose connection breaks. By its id a server can tell that from a second tap. */
const withId = (data: RequestData): RequestData => ({ requestId: newId(), ...data })

let unique = Date.now()
let pending = 0

export function handleOf<Reply>(promise: Promise<Reply>): RequestHandle<Reply> {
  const handle: RequestHandle<Reply> = Object.assign(promise, {
    done(handler: (reply: Reply) => void) {
      promise.then(handler, () => {})
      return handle
    },
    fail(handler: (failure: RequestFailure) => void) {
      promise.catch(handler)
      return handle
    },
    always(handler: () => void) {
      promise.then(handler, handler)
      return handle
    },
  })
  return handle
}

async function readFile(response: Response): Promise<File> {
  const disposition = response.headers.get('content-disposition') ?? ''
  const encoded = /filename\*=UTF-8''([^;]+)/i.exec(disposition)?.[1]
  const name = encoded ? decodeURIComponent(encoded) : (/filename="?([^";]+)/.exec(disposition)?.[1] ?? '')
  const content = await response.blob().catch(() => Promise.reject(new RequestFailure(0, 'error')))
  return new File([content], name, { type: content.type })
}

async function readAnswer(response: Response, dataType: RequestOptions['dataType']): Promise<unknown> {
  if (dataType === 'file' && response.ok) return readFile(response)
  const text = await response.text()
  if (!response.ok) throw new RequestFailure(response.status, response.statusText, text)
  const isJson = dataType ? dataType === 'json' : response.headers.get('content-type')?.includes('json')
  if (!isJson) return text
  if (response.status === 204) return undefined
  try {
    return JSON.parse(text)
  } catch {
    throw new RequestFailure(response.status, response.statusText, text)
  }
}

async function exchange(options: RequestOptions, data: RequestData | string | null): Promise<unknown> {
  const method = (options.type ?? options.method ?? 'GET').toUpperCase()
  const isForm = data !== null && typeof data === 'object'
  const body = isForm ? encodeForm(method === 'POST' ? withId(data) : data) : data
  const contentType = options.contentType ?? 'application/x-www-form-urlencoded;charset=UTF-8'
  const withBody = method !== 'GET'
  let address = withBody ? options.url! : withQuery(options.url!, body ?? '')
  // Files have no place for it.
  if (options.files) address = withQuery(address, encodeForm(withId({})))
  if (!withBody && !options.cache) address = withQuery(address, `_=${(unique += 1)}`)
  let response: Response
  try {
    response = await fetch(address, {
      method,
      headers: withBody && !options.files ? { 'Content-Type': contentType, ...options.headers } : options.headers,
      body: withBody ? (options.files ?? body) : null,
      credentials: 'same-origin',
      signal: options.signal,
      keepalive: options.keepalive,
      cache: options.cache ? 'default' : 'no-store',
    })
  } catch {
    throw new RequestFailure(0, 'error')
  }
  requestEvents.answered(response.headers)
  return readAnswer(response, options.dataType)
}

/** Sends a request and runs the handlers of its options. */
export function send<Reply>(
  options: RequestOptions<Reply>,
  data: RequestData | string | null = null,
): RequestHandle<Reply> {
  const counts = options.global !== false
  if (counts && pending++ === 0) requestEvents.start()
  const handle = handleOf(exchange(options as RequestOptions, data) as Promise<Reply>)
  if (options.success) handle.done(options.success)
  if (options.error) handle.fail(options.error)
  if (counts) handle.fail((failure) => requestEvents.error(failure, options as RequestOptions))
  return handle.always(() => {
    options.complete?.()
    if (counts && --pending === 0) requestEvents.stop()
  })
}
