/*
 * Signs users in and out and keeps what they hold as tokens in the store. A right password leads
 * to a refusal, to a second step, to the choice of a client or straight into the only client.
 * Tokens of the second step lie in a collection of their own and open no session. A session
 * without a clientId belongs to the choice of a client, and entering a client replaces it by a new
 * one.
 */
import { randomBytes } from 'node:crypto'
import { languageOf, Refusal, type Handler, type Handlers, type Session, type World } from '../handler.ts'
import { isPassword, type LoginObstacle, type ServerClient, type ServerUser } from '../samples/users.ts'
import { textIn } from '../language.ts'

/**
 * Serves both the sign-in and the choice of a client. The bodies are cast to it unchecked, so
 * every field may be missing.
 */
interface LoginBody {
  cred1?: string
  cred2?: string
  client_id?: string
  resumeUserSession?: boolean
}

const users = ({ store }: World) => store.collection<ServerUser>('user')
const clients = ({ store }: World) => store.collection<ServerClient>('client')
const sessions = ({ store }: World) => store.collection<Session>('session')
/** Who has given the right password and owes the second step, by the token of that step. */
const halfSignedIn = ({ store }: World) => store.collection<{ userId: string }>('twoFactor')

export const findUser = (world: World, email = ''): ServerUser | undefined =>
  users(world)
    .all()
    .find((user) => user.email === email.trim().toLowerCase())

/**
 * 24 bytes give 32 characters without padding, and base64url needs no escaping in a URL.
 */
const newToken = (): string => randomBytes(24).toString('base64url')

/**
 * One answer for an unknown address, a wrong password and a failed second step, so it does not
 * tell which of them it was.
 */
const badCredentials = () => new Refusal(401, { resultCode: 'BadCredentials' })

/** What stands between the right password and a session; nothing when the request has cleared it away. */
const obstacles: Record<LoginObstacle, (world: World, user: ServerUser, body: LoginBody) => object | undefined> = {
  locked: () => ({ resultCode: 'AccountLocked' }),
  deactivated: () => ({ resultCode: 'AccountDeactivated' }),
  expired: () => ({ resultCode: 'AccountExpired', message: 'clients.business.user.expired' }),
  // Gives way when the request asks to resume; the sign-in then goes on as if there were no
  // obstacle.
  runningSession: (_, __, { resumeUserSession }) =>
    resumeUserSession ? undefined : { resultCode: 'UserSessionRunning' },
  sms: (world, user) => {
    console.log(`Text message to ${user.email}: your code is ${user.code}`)
    return secondStep(world, user, 'MultiFactorAuthenticationRequiredSms')
  },
  totp: (world, user) => secondStep(world, user, 'MultiFactorAuthenticationRequiredTotp'),
}

/**
 * The new token travels inside the refusal that login throws. It is good for loginWithTwoFA alone,
 * as it is not put among the sessions.
 */
function secondStep(world: World, user: ServerUser, resultCode: string): object {
  const accessToken = newToken()
  halfSignedIn(world).set(accessToken, { userId: user.id })
  return { resultCode, accessToken }
}

/** Opens the session of the user's only client, or the one in which a client is chosen. */
function openSession(world: World, user: ServerUser): object {
  // Relies on the user having at least one client.
  const [only, ...others] = user.clients
  return others.length > 0 ? offerClients(world, user) : openClient(world, user, only!)
}

function offerClients(world: World, user: ServerUser): object {
  const token = newToken()
  // The clientId is left out on purpose: enterClient accepts just such sessions.
  sessions(world).set(token, { token, userId: user.id })
  // An id without a stored client drops out of the offer instead of leaving a gap.
  const offered = user.clients.flatMap((id) => clients(world).get(id) ?? [])
  return {
    accessToken: token,
    potential_clients: offered.map(({ id, companyname, application, logo }) => ({
      id,
      companyname,
      application,
      logo,
    })),
  }
}

/**
 * Does not check whether the user belongs to the client. Both callers see to that: openSession
 * takes the id from the user's own list, enterClient looks it up there.
 */
function openClient(world: World, user: ServerUser, clientId: string): object {
  const token = newToken()
  sessions(world).set(token, { token, userId: user.id, clientId })
  return { accessToken: token, user: user.record, client: clients(world).get(clientId) }
}

const login: Handler = ({ world, body }) => {
  const data = body as LoginBody
  const user = findUser(world, data.cred1)
  // The password comes before the obstacles, so nobody learns that an account is locked, or gets a
  // token for the second step, without knowing it.
  if (!user || !isPassword(user.password, data.cred2 ?? '')) throw badCredentials()
  const refusal = user.obstacle && obstacles[user.obstacle](world, user, data)
  if (refusal) throw new Refusal(403, refusal)
  return openSession(world, user)
}

const loginWithTwoFA: Handler = ({ world, headers, query }) => {
  const token = headers['access-token'] ?? ''
  const user = users(world).get(halfSignedIn(world).get(token)?.userId ?? '')
  // Deleted before the code is compared, so a token allows one try. After a wrong code the user
  // has to sign in again.
  halfSignedIn(world).delete(token)
  if (!user || query.tan !== user.code) throw badCredentials()
  return openSession(world, user)
}

const enterClient: Handler = ({ world, body, session }) => {
  const { client_id = '', cred1, resumeUserSession } = body as LoginBody
  const user = users(world).get(session.userId)
  const client = clients(world).get(client_id)
  // The session must still be without a client, the address must be that of its user, and the
  // client must be one of his. Whichever fails, the answer is the same.
  if (!user || session.clientId || user.email !== cred1?.trim().toLowerCase() || !user.clients.includes(client_id))
    throw new Refusal(401, { resultCode: 'clients.business.login.bad-credentials' })
  // Has to come before the session of the choice is deleted: after this refusal the user can
  // repeat the request with the same token and resumeUserSession.
  if (client?.hasRunningSession && !resumeUserSession) throw new Refusal(403, { resultCode: 'UserSessionRunning' })
  sessions(world).delete(session.token)
  return openClient(world, user, client_id)
}

const logoff: Handler = ({ world, session }) => {
  sessions(world).delete(session.token)
  const user = users(world).get(session.userId)
  // Leaving one of several clients opens a new choice. Logging off from the choice itself, where
  // there is no clientId, ends with an empty answer.
  return user && session.clientId && user.clients.length > 1 ? offerClients(world, user) : {}
}

const noAccount = {
  en: 'There is no account with this e-mail address.',
  de: 'Zu dieser E-Mail-Adresse gibt es kein Konto.',
}

const forgottenPassword: Handler = (call) => {
  const { email } = call.body as { email?: string }
  if (!findUser(call.world, email)) return { code: 'UNKNOWN', message: textIn(languageOf(call), noAccount) }
  console.log(`E-mail to ${email}: a link to set a new password`)
  return { code: 'OK', message: '' }
}

export const sessionHandlers: Handlers = {
  login: { POST: login },
  loginWithTwoFA: { POST: loginWithTwoFA },
  multiLogin: { POST: enterClient },
  logoff: { PUT: logoff },
  forgottenPassword: { POST: forgottenPassword },
  session: { POST: () => ({}) },
}
