/*
 * Checks how saves and the open edits pass from one page to the next when their start and end
 * overlap.
 */
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { openEdits, startEdits } from './pageEdits.ts'

test('what a page still sends when it goes is waited for on the next one, but holds up no entry there', async () => {
  const before = startEdits()
  const answer = Promise.withResolvers<void>()
  before.end()
  const next = startEdits()
  // The fields of a page hand in their last edits while it goes.
  before.follow(answer.promise, 'choice')
  // `end` hands over running saves only after a tick, so one followed right after it is still
  // included.
  await nextTick()
  let isSent = false
  void next.sent().then(() => (isSent = true))
  await nextTick()
  // It is passed on without its turn, so only a choice waits for it.
  expect([isSent, next.ahead(), next.ahead('choice')]).toEqual([false, [], [answer.promise]])
  answer.resolve()
  await expect.poll(() => isSent).toBe(true)
})

test('a page that ends after the next one has begun leaves that as it is', () => {
  const before = startEdits()
  const next = startEdits()
  before.end()
  expect(openEdits()).toBe(next)
})
