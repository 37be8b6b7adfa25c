import fastifyStatic from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { join, sep } from 'node:path'

/** Addresses at which a miss is a miss. All others are the app's own pages, and every page is the start page. */
const noPage = /^\/(api|assets|server|web|zod)\//

/** Serves the built app, from the compressed copies that the build has made. */
export async function serveBuiltFiles(app: FastifyInstance, root: string): Promise<void> {
  // These files are named after their content. The others name them, so the browser has to ask each time.
  const isLasting = (path: string) => path.startsWith(join(root, 'assets') + sep)
  await app.register(fastifyStatic, {
    root,
    preCompressed: true,
    cacheControl: false,
    setHeaders: (reply, path) =>
      void reply.header('Cache-Control', isLasting(path) ? 'public, max-age=31536000, immutable' : 'no-cache'),
  })
  app.setNotFoundHandler((request, reply) =>
    request.method === 'GET' && !noPage.test(request.url)
      ? reply.sendFile('index.html')
      : reply.code(404).send({ message: 'Nothing here' }),
  )
}
