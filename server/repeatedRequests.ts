import type { FastifyRequest } from 'fastify'
import { Refusal } from './handler.ts'

/** Milliseconds. A browser repeats a request as soon as its connection breaks. */
const memory = 60_000
const mostAnswers = 100

const answers = new Map<string, { answer: Promise<unknown>; until: number }>()

function forgetOld(): void {
  for (const [id, { until }] of answers) if (until < Date.now() || answers.size > mostAnswers) answers.delete(id)
}

/**
 * The app writes it into the address, the web pages at the beginning of their form. The phone's part selection has a token for each of its
 * calls.
 */
const idOf = ({ query, body, headers }: FastifyRequest): string | undefined =>
  (query as { requestId?: string }).requestId ??
  (headers['zav-authorizationtoken'] as string | undefined) ??
  (Buffer.isBuffer(body) ? /^requestId=(\w+)/.exec(body.toString('latin1', 0, 100))?.[1] : undefined)

/**
 * When a kept connection breaks, a browser sends the request again by itself, unknown to the page. Requests that may create something
 * carry an id, and the one that comes again gets the answer of the first.
 */
export function once(request: FastifyRequest, work: () => unknown): unknown {
  const requestId = idOf(request)
  if (!requestId) return work()
  // The answer belongs to whoever has asked first.
  const id = JSON.stringify([request.url, requestId, request.headers['access-token'], request.headers.cookie])
  const known = answers.get(id)
  if (known) return known.answer
  const answer = (async () => work())()
  answers.set(id, { answer, until: Date.now() + memory })
  answer.catch((error: unknown) => error instanceof Refusal || answers.delete(id))
  forgetOld()
  return answer
}
