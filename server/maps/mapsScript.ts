import type { FastifyInstance } from 'fastify'
import { installSketchMaps } from './sketchMaps.ts'
import { towns } from './towns.ts'

/** Serves the stand-in of the maps script, for any key. */
export function mountMapsScript(app: FastifyInstance): void {
  app.get<{ Querystring: { key?: unknown; callback?: unknown } }>('/maps/api/js', ({ query }, reply) => {
    const { key, callback } = query
    // The name becomes part of a script of this origin.
    if (!key || typeof callback !== 'string' || !/^\w+$/.test(callback))
      return reply.code(400).send({ message: 'A key and the name of a callback are needed' })
    const script = `(${installSketchMaps.toString()})(${JSON.stringify(towns)});\nglobalThis["${callback}"]()\n`
    return reply.type('text/javascript; charset=utf-8').send(script)
  })
}
