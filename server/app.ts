import fastifyCompress from '@fastify/compress'
import fastifyCookie from '@fastify/cookie'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { Server as PushServer } from 'socket.io'
import { findOperation } from './addresses.ts'
import { checkBody, refuseUnread } from './bodies.ts'
import { serveBuiltFiles } from './builtFiles.ts'
import { Control } from './control.ts'
import { Refusal, type Handlers, type Method, type Operation, type Session, type World } from './handler.ts'
import { handlers } from './handlers.ts'
import { mountSigningPage } from './handlers/distribution/signingPage.ts'
import { LateWork } from './lateWork.ts'
import { mountMapsScript } from './maps/mapsScript.ts'
import { mountOfflineService } from './offlineService.ts'
import { mountPageComponent } from './pageComponent.ts'
import { fillWithSamples } from './samples.ts'
import { serve } from './serve.ts'
import { Store } from './store.ts'
import { fileForAddress } from './webAddresses.ts'
import { mountCatalogue } from './web/catalogue/catalogueSite.ts'
import { mountDispatcher } from './web/dispatcher.ts'
import { mountLacquerDocuments } from './documents/lacquerDocuments.ts'
import { mountHelp } from './web/help/helpServer.ts'
import { mountOutsideSites } from './web/outsideSites.ts'
import { mountWizardFiles } from './web/wizard/template.ts'

export interface ServerOptions {
  /** SQLite file; in memory without one. */
  file?: string
  port?: number
  host?: string
  /** Folder of the built app, in place of the usual one. */
  built?: string
  /** Vite's middleware in development, in place of the built app. */
  pages?: (request: FastifyRequest['raw'], reply: FastifyReply['raw']) => void
  /** Tests can then ask for the requests. They hold whole photos, and passwords. */
  notesRequests?: boolean
}

export interface RunningServer {
  address: string
  world: World
  /**
   * The same object as world.control.
   */
  control: Control
  close(): Promise<void>
}

/** Requests that nobody has to be signed in for. */
const open = new Set(['login', 'loginWithTwoFA', 'multiLogin', 'forgottenPassword'])
/** What a user of several clients may ask for before one is chosen. */
const beforeChoice = new Set(['logoff', 'session'])

/**
 * Read once, when this module is loaded: setting APP_DIST later has no effect.
 */
export const built = process.env.APP_DIST ?? fileURLToPath(new URL('../dist', import.meta.url))

export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const store = new Store(options.file ?? ':memory:')
  fillWithSamples(store)
  const control = new Control(options.notesRequests)
  const app = Fastify({
    bodyLimit: 64 * 1024 * 1024,
    forceCloseConnections: true,
    // Runs before routing, so the routes below see the address that fileForAddress returns, not
    // the one that was asked for.
    rewriteUrl: ({ url }) => fileForAddress(url!),
  })
  // Shares the HTTP server, and so the port, with the app.
  const push = new PushServer(app.server, { path: '/push', cors: { origin: true } })
  const world: World = {
    store,
    control,
    lateWork: new LateWork(),
    // With a userId the event reaches only the sockets that have joined that user's room, without
    // one everybody who is connected.
    push: (event, frame, userId) => void (userId ? push.to(`user:${userId}`) : push).emit(event, frame),
  }

  push.on('connection', (socket) => {
    socket.on('register', (token: unknown) => {
      // The token comes from outside and may be of any type. Without a session the socket joins no
      // room, but it stays connected and still gets what is pushed to everybody.
      const session = typeof token === 'string' ? sessionOf(store, token) : undefined
      if (session) void socket.join(`user:${session.userId}`)
    })
  })

  // Awaited before the routes are declared, because the plugin attaches itself to routes as they
  // are added.
  await app.register(fastifyCompress, { encodings: ['br', 'gzip'], globalDecompression: false })
  await app.register(fastifyCookie)
  allowOtherOrigins(app)
  // Photos and other files arrive as they are.
  app.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) => done(null, body))
  app.setErrorHandler(refuseUnread)

  mountOfflineService(app, world)
  mountPageComponent(app, world)
  mountDispatcher(app, world)
  mountCatalogue(app)
  mountHelp(app)
  mountLacquerDocuments(app)
  mountMapsScript(app)
  mountOutsideSites(app)
  mountSigningPage(app, world)
  mountWizardFiles(app)
  app.route({
    method: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'],
    url: '/api/*',
    handler: (request, reply) => {
      // The query has to go first, since findOperation splits at slashes only: "/api/cases/7?a=1"
      // would otherwise give the id "7?a=1".
      const found = findOperation(request.url.split('?')[0]!)
      if (!found) return reply.code(404).send({ message: 'No such resource' })
      return answer(world, found, request, reply)
    },
  })

  if (options.pages) {
    const { pages } = options
    app.setNotFoundHandler((request, reply) => {
      // Vite writes to the raw response itself. Without this Fastify would still expect to send
      // the reply.
      reply.hijack()
      pages(request.raw, reply.raw)
    })
  } else if (existsSync(built)) {
    await serveBuiltFiles(app, options.built ?? built)
  }

  // Port 0 lets the system pick a free one, so several servers can run side by side. The returned
  // address holds the port that was really taken.
  const address = await app.listen({ port: options.port ?? 0, host: options.host ?? '127.0.0.1' })
  return {
    address: address.replace('127.0.0.1', 'localhost').replace('[::1]', 'localhost'),
    world,
    control,
    // The order matters: late work ends while everything it may use is still open, and the store
    // closes last, after the app has stopped answering.
    close: async () => {
      await world.lateWork.end()
      // Socket.IO closes the HTTP server as well, which is done only when its connections are
      // gone. So the promise is kept, the connections are cut, and only then is it awaited.
      const closed = push.close()
      // One that was opened and never used would hold the server for a minute.
      app.server.closeAllConnections()
      await closed
      await app.close()
      store.close()
    },
  }
}

function sessionOf(store: Store, token: string | undefined): Session | undefined {
  const sessions = store.collection<Session>('session')
  const session = token ? sessions.get(token) : undefined
  // The time of use is written at most once a minute, to spare the store a write for each request.
  // Used 30 seconds ago: returned as it is. Used 90 seconds ago, or not yet: noted anew.
  const isNoted = !session || Date.now() - (session.usedAt ?? 0) < 60_000
  return isNoted ? session : sessions.update(session.token, (used) => void (used.usedAt = Date.now()))
}

function allowOtherOrigins(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    reply.header('Access-Control-Allow-Origin', request.headers.origin ?? '*')
    reply.header('Access-Control-Allow-Headers', 'Access-Token, Content-Type, ZAV-AuthorizationToken')
    reply.header('Access-Control-Allow-Methods', 'GET, POST, PUT, PATCH, DELETE')
    reply.header('Access-Control-Expose-Headers', 'Gzip-Content-Length')
    // Access-Token is a header of the app's own, so browsers ask with OPTIONS before a call from
    // another origin. The /api route doesn't take that method; the question is answered here.
    if (request.method === 'OPTIONS') await reply.code(204).send()
  })
}

function answer(
  world: World,
  { operation, parameters }: { operation: string; parameters: Record<string, string> },
  request: FastifyRequest,
  reply: FastifyReply,
): Promise<unknown> {
  // The requestId is dropped, so neither the check nor the handler sees it as a parameter.
  const { requestId: _, ...query } = request.query as Record<string, string | undefined>
  const token = (request.headers['access-token'] as string | undefined) ?? query['access-token']
  const { body } = request
  // The work is passed as a function, so that a Refusal is thrown inside serve and not past it.
  return serve(world, reply, { operation, query, parameters, token }, () => {
    const handler = handlers[operation as keyof Handlers]?.[request.method as Method]
    if (!handler)
      throw new Refusal(501, { message: `The stand-in server has no answer to ${request.method} ${operation}` })
    const session = sessionOf(world.store, token)
    // Three steps: without a session only the open operations, with one also those of
    // beforeChoice, and the rest once a client is chosen. Somebody signed in without a client who
    // asks for "case" gets the same 401 as a stranger.
    const mayAsk = session?.clientId || open.has(operation) || (session && beforeChoice.has(operation))
    if (!mayAsk) throw new Refusal(401, { resultCode: 'SessionExpired' })
    const headers = request.headers as Record<string, string | undefined>
    // Comes after the permission, so that a caller without a session hears of that and not of the
    // body.
    checkBody(operation as Operation, request.method as Method, { parameters, query, body, headers })
    // Only open operations get this far without a session. The blank one spares handlers a check
    // for undefined.
    return handler({ world, parameters, query, body, headers, session: session ?? { token: '', userId: '' } })
  })
}
