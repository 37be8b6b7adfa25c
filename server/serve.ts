import { sayIn } from './language.ts'
import type { FastifyReply } from 'fastify'
import type { ReceivedRequest } from './control.ts'
import { FileAnswer, Redirect, Refusal, languageNamed, type World } from './handler.ts'
import { once } from './repeatedRequests.ts'

/** How the result of the work leaves the server. */
export interface Delivery {
  send(reply: FastifyReply, result: unknown): unknown
  /** The work is done, but its answer doesn't arrive. */
  lose(reply: FastifyReply, result: unknown): void
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

function breakOff(reply: FastifyReply): void {
  reply.hijack()
  reply.request.raw.socket.destroy()
}

const plainDelivery: Delivery = {
  send(reply, result) {
    if (result instanceof Redirect) return reply.redirect(result.address, 303)
    if (!(result instanceof FileAnswer)) return reply.send(result ?? {})
    reply.header('X-Content-Type-Options', 'nosniff')
    // An uploaded drawing opened by itself must not run scripts at the app's address. Some browsers show no PDF in a sandbox.
    if (result.type !== 'application/pdf') reply.header('Content-Security-Policy', 'sandbox')
    if (result.filename)
      reply.header('Content-Disposition', `inline; filename*=UTF-8''${encodeURIComponent(result.filename)}`)
    return reply.type(result.type).send(Buffer.from(result.bytes))
  },
  lose: breakOff,
}

/** The one way in which a request is answered: noted for tests, disturbed as they wish, worked on, and refused where the work says so. */
export async function serve(
  { control, store }: Pick<World, 'control' | 'store'>,
  reply: FastifyReply,
  received: Pick<ReceivedRequest, 'operation'> & Partial<ReceivedRequest>,
  work: () => unknown,
  delivery = plainDelivery,
): Promise<unknown> {
  const { method, body } = reply.request
  control.note({ method, query: {}, parameters: {}, body, token: undefined, ...received })

  const fault = control.takeFault(received.operation)
  if (control.lateness) await pause(Math.random() * control.lateness)
  if (fault?.kind === 'fail') return reply.code(fault.status).send(fault.body ?? {})
  if (fault?.kind === 'delay') await pause(fault.milliseconds)
  if (fault?.kind === 'break' && !fault.after) return breakOff(reply)

  try {
    const result = await once(reply.request, () => store.asOne(work))
    return fault?.kind === 'break' ? delivery.lose(reply, result) : delivery.send(reply, result)
  } catch (error) {
    if (error instanceof Refusal) return reply.code(error.status).send(error.body)
    console.error(error)
    // The error itself is for the console: it tells a user nothing, and a stranger too much.
    const say = sayIn(languageNamed(reply.request.headers['accept-language']))
    const message = say('Something went wrong on the server.', 'Auf dem Server ist ein Fehler aufgetreten.')
    return reply.code(500).send({ status: 'INTERNAL_ERROR', message })
  }
}
