/** The sign-in of the web pages, which lives in a cookie. */
import type { FastifyReply } from 'fastify'
import { randomBytes } from 'node:crypto'
import type { SignInAnswer } from '../../www/zod/standIn/records.ts'
import { type World, languageNamed } from '../handler.ts'
import { findUser } from '../handlers/session.ts'
import { isPassword, type ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'
import { serverBasePath } from '../webAddresses.ts'
import { beginConversation } from './conversations.ts'
import { refusal } from '../refusals.ts'

interface WebSession {
  token: string
  userId: string
  clientId: string
  /** The conversation of addresses that name none. */
  cid: string
  /** When the user last did something, in milliseconds. */
  lastActivity: number
  /** When a page last asked whether the session is still there. */
  lastPing?: number
}

/** Seconds for which a session outlasts its pages, and minutes after which a page signs an idle user out. */
export const sessionLengths = { sessionLength: 30 * 60, totalSessionLength: 120 }

const cookie = 'webSession'
const cookieOptions = { path: serverBasePath, httpOnly: true, sameSite: 'strict', secure: 'auto' } as const

export const sessionsIn = (store: Store) => store.collection<WebSession>('webSession')

export function sessionOf(store: Store, { request }: FastifyReply): WebSession | undefined {
  const session = sessionsIn(store).get(request.cookies[cookie] ?? '')
  if (!session) return undefined
  const silence = Date.now() - Math.max(session.lastActivity, session.lastPing ?? 0)
  if (silence <= sessionLengths.sessionLength * 1000) return session
  sessionsIn(store).delete(session.token)
  return undefined
}

export function signOut(store: Store, reply: FastifyReply): void {
  sessionsIn(store).delete(reply.request.cookies[cookie] ?? '')
  reply.clearCookie(cookie, cookieOptions)
}

export function signIn(world: World, form: URLSearchParams, reply: FastifyReply): SignInAnswer {
  const { store } = world
  const language = languageNamed(form.get('langID') ?? '')
  const user = findUser(world, form.get('email') ?? '')
  if (!user || !isPassword(user.password, form.get('password') ?? '')) throw refusal('badCredentials', language)
  if (user.obstacle) throw refusal('appOnly', language)

  const clientId = user.clients.length === 1 ? user.clients[0] : user.clients.find((id) => id === form.get('company'))
  if (!clientId) {
    const clients = user.clients.flatMap((id) => store.collection<ServerClient>('client').get(id) ?? [])
    return { companies: clients.map(({ id, companyname }) => ({ id, name: companyname })) }
  }

  const token = randomBytes(24).toString('base64url')
  const { cid } = beginConversation(store, { userId: user.id, clientId, language })
  sessionsIn(store).set(token, { token, userId: user.id, clientId, cid, lastActivity: Date.now() })
  reply.setCookie(cookie, token, cookieOptions)
  return {}
}
