import { languageNamed, sayIn, type Language } from './language.ts'
import type { Resources, ResourceKey } from '../www/app/shell/resources.ts'
import type { Control } from './control.ts'
import type { LateWork } from './lateWork.ts'
import type { Store } from './store.ts'

export { languageNamed, languages, type Language } from './language.ts'

export interface Session {
  token: string
  userId: string
  /** Absent until a user of several clients has chosen one. */
  clientId?: string
  /** When it last asked for something, to the minute. */
  usedAt?: number
}

/** Names what a user keeps while he works for one company. Others of his must not learn of it. */
export const userInCompany = ({ clientId, userId }: Session): string => `${clientId}/${userId}`

/** The server as its handlers see it. */
export interface World {
  store: Store
  control: Control
  lateWork: LateWork
  /** Sends an event to all connected apps of a user, or to everybody. */
  push(event: string, frame: { message?: string; data?: unknown }, userId?: string): void
}

export interface Call {
  world: World
  parameters: Record<string, string>
  query: Record<string, string | undefined>
  body: unknown
  headers: Record<string, string | undefined>
  /** The session of the request's token; handlers outside the sign-in are only called with one. */
  session: Session
}

export const languageOf = ({ headers }: Pick<Call, 'headers'>): Language => languageNamed(headers['accept-language'])

/** The answer: plain data is sent as JSON, a `FileAnswer` as it is. */
export type Handler = (call: Call) => unknown

export type Operation = ResourceKey | `inbox.${keyof Resources['inbox']}` | `vehicleIdentification.${string}`
export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
/** Handlers by the name of the address they answer, then by method. */
export type Handlers = Partial<Record<Operation, Partial<Record<Method, Handler>>>>

export class FileAnswer {
  readonly bytes: Uint8Array
  readonly type: string
  /** Under which a browser saves it. */
  readonly filename: string | undefined
  constructor(bytes: Uint8Array, type: string, filename?: string) {
    this.bytes = bytes
    this.type = type
    this.filename = filename
  }
}

/** Sends the browser on to another address. */
export class Redirect {
  readonly address: string
  constructor(address: string) {
    this.address = address
  }
}

/** Thrown by a handler to answer with an HTTP failure. */
export class Refusal extends Error {
  readonly status: number
  readonly body: unknown
  constructor(status: number, body: unknown) {
    super(`Refused with ${status}`)
    this.status = status
    this.body = body
  }
}

/** For what no user could have sent by the app. */
export const unreadable = (call: Pick<Call, 'headers'>): Refusal =>
  new Refusal(400, {
    resultCode: 'BadRequest',
    message: sayIn(languageOf(call))('The request could not be read.', 'Die Anfrage konnte nicht gelesen werden.'),
  })

export const ok = <Payload extends object>(payload: Payload) => ({ resultCode: 'OK', responseStatus: 200, ...payload })
export const success = (data?: unknown) => ({ status: 'SUCCESS', data })
export const fail = (additional_code: string) => ({ status: 'FAIL', additional_code })
