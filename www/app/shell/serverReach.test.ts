/*
 * Drives createServerReach with a stubbed `get`, first by fake timers, then by a promise rejected
 * by hand.
 */
import { expect, test, vi } from 'vitest'
import { FailedRequest } from './serverRequests.ts'
import { createServerReach } from './serverReach.ts'

test('a silent server is asked until it says anything at all', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The first three are no word from the server, so each starts another wait of 5000 ms. The 401
  // is a refusal by the server itself, which proves that it is there, so the fourth question is
  // the last.
  const answers = [
    new FailedRequest(0, ''),
    new SyntaxError('Unexpected token <'),
    new FailedRequest(503, ''),
    new FailedRequest(401, ''),
  ]
  const get = vi.fn(() => Promise.reject(answers.shift()!))
  const state = { online: true }
  createServerReach(state, { get }).lose()
  const seen: boolean[] = []
  for (let round = 0; round < 6; round += 1) {
    seen.push(state.online)
    await vi.advanceTimersByTimeAsync(5000)
  }
  expect(seen).toEqual([false, false, false, false, true, true])
  expect(get).toHaveBeenCalledTimes(4)
  vi.useRealTimers()
})

test('an answer that comes when the device has lost its connection says nothing', async () => {
  const state = { online: true }
  const answer = Promise.withResolvers<never>()
  const reach = createServerReach(state, { get: () => answer.promise })
  reach.seek()
  // This raises the count of questions, so the pending answer is no longer the newest.
  reach.rest()
  answer.reject(new FailedRequest(401, ''))
  await new Promise((resolve) => setTimeout(resolve, 1))
  expect(state.online).toBe(false)
})
