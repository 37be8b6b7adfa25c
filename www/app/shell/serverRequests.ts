import { reactive } from 'vue'
import { generateId } from '../entities/ids.ts'
import { resources, type ResourceKey, type Resources } from './resources.ts'
import { isServerDomain } from './serverDomains.ts'
import { fromServer, serverNames, toServer } from './serverNames.ts'
import { offlineTokenID, serverToken, type DeviceStorage } from './storageService.ts'
import { transport, type UploadProgress } from './transport.ts'
import type { ResultCodeEnvelope } from './types.ts'

export type Resource = ResourceKey | `inbox.${keyof Resources['inbox']}` | `vehicleIdentification.${string}`
export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
export type Parameters = Record<string, unknown>

export interface RequestOptions {
  /** Who brings an access token also deals with a server that no longer knows it. */
  headers?: Record<string, string>
  signal?: AbortSignal
  /** Leaves the token of the stored session out, as a new sign-in must. */
  anonymous?: boolean
  /** How the answer is read; JSON unless said otherwise. "response" hands out the whole response, unread. */
  answer?: 'json' | 'text' | 'blob' | 'response'
}

export interface UploadOptions extends Pick<RequestOptions, 'headers' | 'signal'> {
  onProgress?: (progress: UploadProgress) => void
}

export interface UploadAnswer<Data> {
  data: Data
  status: number
  headers: Headers
}

/** A request that the server refused, or that got no answer (`status` 0 and no `data`); the server may have done it all the same. */
export class FailedRequest extends Error {
  readonly status: number
  readonly statusText: string
  readonly data: FailureBody | undefined
  /** The user is told to sign in again, or has left that session himself, and needs no other message. */
  isSessionEnd = false

  constructor(status: number, statusText: string, data?: FailureBody) {
    super(status === 0 ? 'No connection to the server' : `The server answered ${status} ${statusText}`)
    this.name = 'FailedRequest'
    this.status = status
    this.statusText = statusText
    this.data = data
  }
}
export interface FailureBody {
  resultCode?: string
  message?: string
  additional_code?: string
  accessToken?: string
  [member: string]: unknown
}

/** No word has come from the server itself, so it may have done what it was asked. */
export const isAnswerLost = (failure: unknown): boolean =>
  failure instanceof FailedRequest && [0, 502, 504].includes(failure.status)

/** The server doesn't have what it was asked for. Somebody else has probably deleted it. */
export const isGone = (failure: unknown): boolean => failure instanceof FailedRequest && failure.status === 404

/** What the server doesn't know has gone already, perhaps by a deletion whose answer was lost. */
export async function gone(deletion: Promise<unknown>): Promise<void> {
  await deletion.catch((failure: unknown) => {
    if (!isGone(failure)) throw failure
  })
}

/** A refusal that came inside an answer with status 200, in the form in which failures are told. */
export const refusalIn = (answer: ResultCodeEnvelope): FailedRequest =>
  new FailedRequest(answer.responseStatus || 200, '', { ...answer, message: answer.message ?? undefined })

/** The address of a server by its domain: always encrypted, except on this machine and for the server that gave us this page. */
export function serverOrigin(domain: string): string {
  if (!isServerDomain(domain)) throw new Error(`"${domain}" is no server address`)
  if (globalThis.location?.host === domain) return globalThis.location.origin
  const host = domain.split(':')[0]!
  return `${host === 'localhost' || host === '127.0.0.1' ? 'http' : 'https'}://${domain}`
}

const isSet = (value: unknown): boolean => value !== undefined && value !== null

function templateOf(resource: Resource): string {
  const [name, member] = resource.split('.') as [keyof Resources, string | undefined]
  const entry: unknown = Object.hasOwn(resources, name) ? resources[name] : undefined
  const template = member && entry && Object.hasOwn(entry, member) ? (entry as Record<string, unknown>)[member] : entry
  if (typeof template !== 'string') throw new Error(`No server address for "${resource}"`)
  return template
}

/** Fills the address: named places first, the other values as query. A place without a value goes with the slash before it. */
export function fillAddress(template: string, parameters: Parameters = {}, body?: unknown): string {
  const left = new Map(Object.entries(parameters).filter(([, value]) => isSet(value)))
  const fromBody = body !== null && typeof body === 'object' && !Array.isArray(body) ? (body as Parameters) : {}
  const path = template.replace(/\/:([a-z_]\w*)/gi, (_, name: string) => {
    const value = left.get(name) ?? (Object.hasOwn(fromBody, name) ? fromBody[name] : undefined)
    left.delete(name)
    return isSet(value) && value !== '' ? `/${encodeURIComponent(String(value))}` : ''
  })
  const query = new URLSearchParams([...left].map(([name, value]) => [name, String(value)])).toString()
  return query ? `${path}?${query}` : path
}

/**
 * A browser repeats a request whose connection breaks. By its id a server can tell that from a second tap, which would add another
 * record, or delete the one that has moved up.
 */
const withId = (address: string): string =>
  `${address}${address.includes('?') ? '&' : '?'}${serverNames.requestId}=${generateId()}`

/** No page shows what these change. */
const unseen = new Set<Resource>(['caseLock', 'caseUnlock', 'session'])
/**
 * Some reads have the server work something out, or order it, and the case keeps that. One that is missing here looks like the work of
 * somebody else when the user comes back to the page.
 */
const workingReads = new Set<Resource>([
  'caseSalvageCancelMarket',
  'caseSalvageSchedule',
  'caseStateAssessmentDoc',
  'caseStateAssessmentItemCalculation',
  'caseStateAssessmentItemContract',
  'downtimeCosts',
  'rentalCarCosts',
  'rentalPricesOffers',
])
const workingParameters = ['valuate', 'create', 'retrieve', 'bid']

const mayChange = (method: Method, resource: Resource, parameters: Parameters): boolean =>
  method === 'GET'
    ? workingReads.has(resource) || workingParameters.some((name) => parameters[name])
    : !unseen.has(resource)

/** All requests to the claims server. Every answer is made reactive here, once, so that all who hold it see every change. */
export class ServerRequests {
  /** Called when the server no longer knows the stored session, or there is none. Gives whether the user is told of that. */
  onSessionEnd: (() => boolean) | undefined
  /** Called when a case takes no work, whoever holds it. */
  onClosedCase: (() => void) | undefined
  /** Counts the requests that may change a record. */
  readonly changes = reactive({ sent: 0, ended: 0 })
  /** Counts the requests that wait for their answer, and those that got none. */
  readonly unanswered = { awaited: 0, lost: 0 }
  readonly #storage: DeviceStorage

  constructor(storage: DeviceStorage) {
    this.#storage = storage
  }

  get<Answer>(resource: Resource, parameters?: Parameters, options?: RequestOptions): Promise<Answer> {
    return this.send('GET', resource, parameters, undefined, options)
  }

  delete<Answer>(resource: Resource, parameters?: Parameters, options?: RequestOptions): Promise<Answer> {
    return this.send('DELETE', resource, parameters, undefined, options)
  }

  /**
   * Without a body of its own the parameters are the body; they still fill the address, but don't repeat in the query. Null sends
   * no body at all.
   */
  post<Answer>(resource: Resource, parameters?: Parameters, body?: unknown, options?: RequestOptions): Promise<Answer> {
    return this.send('POST', resource, parameters, body, options)
  }

  put<Answer>(resource: Resource, parameters?: Parameters, body?: unknown, options?: RequestOptions): Promise<Answer> {
    return this.send('PUT', resource, parameters, body, options)
  }

  patch<Answer>(
    resource: Resource,
    parameters?: Parameters,
    body?: unknown,
    options?: RequestOptions,
  ): Promise<Answer> {
    return this.send('PATCH', resource, parameters, body, options)
  }

  async send<Answer>(
    method: Method,
    resource: Resource,
    ownParameters: Parameters = {},
    ownBody?: unknown,
    options: RequestOptions = {},
  ): Promise<Answer> {
    const [parameters, body] = [toServer(ownParameters), toServer(ownBody)]
    const writes = method === 'POST' || method === 'PUT' || method === 'PATCH'
    const address =
      writes && body === undefined
        ? fillAddress(templateOf(resource), {}, parameters)
        : fillAddress(templateOf(resource), parameters, body)
    const request = this.#fetch(
      method,
      this.resolve(method === 'GET' ? address : withId(address)),
      writes ? (body === undefined ? parameters : (body ?? undefined)) : undefined,
      options,
    )
    this.unanswered.awaited += 1
    void request
      .catch((failure: unknown) => void (this.unanswered.lost += Number(isAnswerLost(failure))))
      .finally(() => (this.unanswered.awaited -= 1))
    return (await (mayChange(method, resource, parameters) ? this.#count(request) : request)) as Answer
  }

  /** The address of a resource on the chosen server, for links and uploads. */
  addressOf(resource: Resource, parameters?: Parameters): string {
    return this.resolve(fillAddress(templateOf(resource), toServer(parameters)))
  }

  resolve(address: string): string {
    return address.replace('[ws_domain]', () => serverOrigin(this.#storage.selectedApiDomain ?? ''))
  }

  /** Whether a link leads to the chosen server; only there the access token may go. */
  isOwnLink(link: string): boolean {
    try {
      const own = serverOrigin(this.#storage.selectedApiDomain ?? '')
      return new URL(link, own).origin === new URL(own).origin
    } catch {
      return false
    }
  }

  /** The link with the access token in its query, when it leads to the chosen server; every other link as it is. */
  withToken(link: string): string {
    const token = serverToken(this.#storage)
    if (!token || !this.isOwnLink(link)) return link
    const url = new URL(link, serverOrigin(this.#storage.selectedApiDomain ?? ''))
    url.searchParams.set('access-token', token)
    return url.href
  }

  /** Fetches a file that an answer linked to. */
  async getFile(link: string, signal?: AbortSignal): Promise<Blob> {
    const origin = serverOrigin(this.#storage.selectedApiDomain ?? '')
    return (await this.#fetch('GET', new URL(link, origin).href, undefined, { answer: 'blob', signal })) as Blob
  }

  /** Sends a file as its bare bytes to a finished address, such as `addressOf` gives. */
  async upload<Data>(
    method: 'POST' | 'PUT',
    address: string,
    content: Blob | string,
    options: UploadOptions = {},
  ): Promise<UploadAnswer<Data>> {
    const headers = { 'Content-Type': 'application/octet-stream', ...options.headers }
    const bytes = typeof content === 'string' ? new Blob([content]) : content
    const request = this.#respond(method, withId(this.resolve(address)), bytes, { ...options, headers })
    const response = await this.#count(request)
    return { data: (await readAnswer(response, 'json')) as Data, status: response.status, headers: response.headers }
  }

  #count<Result>(change: Promise<Result>): Promise<Result> {
    this.changes.sent += 1
    return change.finally(() => (this.changes.ended += 1))
  }

  async #fetch(method: Method, address: string, body: unknown, options: RequestOptions): Promise<unknown> {
    return readAnswer(await this.#respond(method, address, body, options), options.answer ?? 'json')
  }

  async #respond(
    method: Method,
    address: string,
    body: unknown,
    options: RequestOptions & UploadOptions,
  ): Promise<Response> {
    const headers = new Headers()
    const token = options.anonymous || options.headers?.['Access-Token'] ? undefined : serverToken(this.#storage)
    if (token && this.isOwnLink(address)) headers.set('Access-Token', token)
    // Browsers name their own language by themselves.
    if (this.#storage.language) headers.set('Accept-Language', this.#storage.language)
    const isRaw = body instanceof Blob || body instanceof FormData
    if (body !== undefined && !isRaw) headers.set('Content-Type', 'application/json')
    for (const [name, value] of Object.entries(options.headers ?? {})) headers.set(name, value)

    const content = body === undefined ? undefined : isRaw ? body : JSON.stringify(body)
    let response: Response
    try {
      const { signal, onProgress } = options
      response = await transport(address, { method, headers, body: content, signal, onProgress })
    } catch (error) {
      if (options.signal?.aborted) throw error
      throw new FailedRequest(0, '')
    }
    if (response.ok) return response
    const failure = new FailedRequest(response.status, response.statusText, await readFailure(response))
    // The server never knew a session that was opened without a connection.
    const isUsers = !options.anonymous && !options.headers?.['Access-Token'] && this.#storage.token !== offlineTokenID
    if (response.status === 401 && isUsers) {
      // Of several requests the first to fail ends the session for all.
      const isOver = token !== serverToken(this.#storage)
      failure.isSessionEnd = isOver || this.onSessionEnd?.() === true
    }
    if (response.status === 423 && !failure.data?.lockdata) this.onClosedCase?.()
    throw failure
  }
}

async function readAnswer(response: Response, kind: NonNullable<RequestOptions['answer']>): Promise<unknown> {
  if (kind === 'response') return response
  if (kind === 'blob') return response.blob()
  const text = await response.text()
  if (kind === 'text') return text
  if (text === '') return undefined
  const answer = fromServer(parseAnswer(text))
  return answer !== null && typeof answer === 'object' ? reactive(answer) : answer
}

/** The server writes JSON alone. Any other page was sent in its place, as the Wi-Fi of a hotel does, so no answer has come. */
function parseAnswer(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new FailedRequest(0, '')
  }
}

async function readFailure(response: Response): Promise<FailureBody | undefined> {
  try {
    return JSON.parse(await response.text()) as FailureBody
  } catch {
    return undefined
  }
}
