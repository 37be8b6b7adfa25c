/** Every request of a web page: who asks, in which conversation, and which action answers. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { languageOf, Redirect, Refusal, type World, languages } from '../handler.ts'
import { entryOf } from '../joinTables.ts'
import type { ServerUser } from '../samples/users.ts'
import { serve } from '../serve.ts'
import { pageAddress, serverBasePath } from '../webAddresses.ts'
import type { WebCall } from './call.ts'
import { components } from './components.ts'
import { everyPage } from './components/pageflowNavigation.ts'
import { conversationsIn } from './conversations.ts'
import { Flow } from './flow.ts'
import { pageRecord } from './pageRecord.ts'
import { pages } from './pages.ts'
import { templatesFor } from './printAndSend/sending.ts'
import { takeRatesOfCase } from './ratesOfCase.ts'
import { refusal } from '../refusals.ts'
import { sessionOf, sessionsIn, signIn, signOut } from './sessions.ts'
import { measured, measuredAction } from './sqlStatistics.ts'

const isForm = ({ headers }: FastifyRequest): boolean =>
  headers['content-type']?.startsWith('application/x-www-form-urlencoded') ?? false

function parametersOf(request: FastifyRequest): URLSearchParams {
  const { searchParams } = new URL(request.url, 'http://server')
  const form = new URLSearchParams(isForm(request) ? String(request.body ?? '') : '')
  const parameters = new URLSearchParams([...searchParams, ...form])
  parameters.delete('requestId')
  return parameters
}

const browserLanguage = ({ request }: FastifyReply) =>
  languageOf({ headers: { 'accept-language': request.headers['accept-language'] } })

/** A page asks these by itself, so they must not keep its user signed in. */
const polls = new Set<string | null>(['updateTableStatus'])

/** A conversation is its user's, also after a new sign-in; that of an outside caller belongs to whoever knows its id. */
function callOf(world: World, parameters: URLSearchParams, reply: FastifyReply, cid: string | null): WebCall {
  const { store } = world
  const session = sessionOf(store, reply)
  const conversation = conversationsIn(store).get(cid ?? '')
  if (!conversation?.outside) {
    if (!session) throw refusal('signedOut', conversation?.language ?? browserLanguage(reply))
    if (conversation?.userId !== session.userId || conversation.clientId !== session.clientId)
      throw refusal('unknownConversation', conversationsIn(store).get(session.cid)!.language)
  }
  if (session && !polls.has(parameters.get('action')))
    sessionsIn(store).set(session.token, { ...session, lastActivity: Date.now() })
  const user = store.collection<ServerUser>('user').get(conversation.userId ?? '')
  const body = isForm(reply.request) ? undefined : reply.request.body
  const origin = `${reply.request.protocol}://${reply.request.host}`
  return { world, store, parameters, body, conversation, language: conversation.language, user, origin }
}

/** Stores what the page posts, and gives the address at which the user goes on. */
function menuStep(call: WebCall, reply: FastifyReply): string {
  const { parameters, store, conversation } = call
  const flow = new Flow(call)
  // A step that leads nowhere must not store anything.
  const destination = parameters.get('target') === 'logout' ? undefined : flow.destination
  const { origin } = flow
  if (reply.request.method === 'POST' && origin?.storeForm) flow.enter(origin).storeForm?.(call)
  const language = languages.find((known) => known === parameters.get('langID'))
  if (language) conversationsIn(store).update(conversation.cid, (stored) => (stored.language = language))
  if (destination) return flow.addressOf(destination)
  signOut(store, reply)
  return serverBasePath
}

/** The page that tells the user of a refusal, or asks for the sign-in and then goes on. */
function pageAfterRefusal(parameters: URLSearchParams, cid: string): string {
  const target = parameters.get('target')
  const named = Object.entries(pages)
  const [name] =
    named.find(([pageName]) => pageName === target) ??
    named.find(([, { component }]) => component === parameters.get('componentName')) ??
    []
  return name && target !== 'logout' ? pageAddress(name, cid) : serverBasePath
}

function runAction(call: WebCall, reply: FastifyReply): unknown {
  const componentName = call.parameters.get('componentName') ?? ''
  const name = call.parameters.get('action') ?? ''
  const isPage = new Flow(call).ofComponent(componentName) !== undefined
  const action = entryOf({ ...(isPage && everyPage), ...entryOf(components, componentName) }, name)
  if (!action) throw new Refusal(501, `The stand-in server has no answer to "${name}" of "${componentName}"`)
  return measuredAction(call, reply, () => action(call))
}

function startPage(call: WebCall): unknown {
  takeRatesOfCase(call)
  const [record, statistics] = measured(call, call.parameters.get('pageName') ?? '', () => pageRecord(call))
  return { ...record, data: { ...record.data, debug_sqlStatistics: statistics } }
}

function dispatch(world: World, endpoint: string, parameters: URLSearchParams, reply: FastifyReply): unknown {
  const session = sessionOf(world.store, reply)
  const cid = parameters.get('cid')
  // An address that was typed or bookmarked names no conversation.
  if (endpoint === 'page') return startPage(callOf(world, parameters, reply, cid ?? session?.cid ?? null))
  if (endpoint === 'menu') {
    const takeStep = (): string => menuStep(callOf(world, parameters, reply, cid), reply)
    if (reply.request.method !== 'GET') return takeStep()
    try {
      return new Redirect(takeStep())
    } catch (error) {
      // The browser itself follows this link, and would show the refusal as a bare text.
      if (error instanceof Refusal) return new Redirect(pageAfterRefusal(parameters, cid ?? ''))
      throw error
    }
  }
  // These two are about the session, whatever the component.
  if (parameters.get('action') === 'ping') {
    if (!session) throw refusal('signedOut', browserLanguage(reply))
    sessionsIn(world.store).set(session.token, { ...session, lastPing: Date.now() })
    return String(session.lastActivity)
  }
  if (parameters.get('action') === 'logout') {
    signOut(world.store, reply)
    return ''
  }
  return runAction(callOf(world, parameters, reply, cid), reply)
}

export function mountDispatcher(app: FastifyInstance, world: World): void {
  app.post(`${serverBasePath}signIn`, (request, reply) =>
    // The password stays out of the list of received requests.
    serve(world, reply, { operation: 'signIn', body: undefined }, () => signIn(world, parametersOf(request), reply)),
  )
  // The one request that the pages have relayed to the claims product.
  app.get(`${serverBasePath}httpClientDispatcher/zelkoraV1/templates`, (request, reply) =>
    serve(world, reply.header('Cache-Control', 'no-store'), { operation: 'templates' }, () => {
      const parameters = parametersOf(request)
      const cid = parameters.get('cid') ?? sessionOf(world.store, reply)?.cid ?? null
      return templatesFor(callOf(world, parameters, reply, cid))
    }),
  )
  app.route<{ Params: { '*': string } }>({
    method: ['GET', 'POST'],
    url: `${serverBasePath}dispatcher--/*`,
    // The older page saves all photos of the vehicle in one request.
    bodyLimit: 400 * 2 ** 20,
    // Such a body never reaches an action, and the page shows the answer as it comes.
    errorHandler(error, request, reply) {
      if (error.statusCode !== 413) throw error
      const conversation = conversationsIn(world.store).get(parametersOf(request).get('cid') ?? '')
      const { status, body } = refusal('tooLarge', conversation?.language ?? browserLanguage(reply))
      return reply.code(status).send(body)
    },
    handler(request, reply) {
      const endpoint = request.params['*']
      const parameters = parametersOf(request)
      const operation = endpoint === 'page' || endpoint === 'menu' ? endpoint : (parameters.get('action') ?? '')
      reply.header('Cache-Control', 'no-store')
      return serve(world, reply, { operation, body: Object.fromEntries(parameters) }, () =>
        dispatch(world, endpoint, parameters, reply),
      )
    },
  })
}
