/*
 * Lets a running server live through faked hours to see when a web session ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { startServer } from '../app.ts'
import { Visitor } from './testing/visitor.ts'

test('a session lasts while a page pings, which is no activity, and ends half an hour after that', async () => {
  const server = await startServer()
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => {
    vi.useRealTimers()
    return server.close()
  })
  const anna = await new Visitor(server).signIn()
  async function pingAfter(minutes: number): Promise<string> {
    vi.advanceTimersByTime(minutes * 60_000)
    return (await anna.call('', 'ping')).text()
  }
  const first = await pingAfter(29)
  // 58 minutes after the sign-in, but only 29 after the last ping, so the session still stands.
  expect(await pingAfter(29)).toBe(first)
  await anna.page('contractListPage')
  expect(Number(await pingAfter(1))).toBeGreaterThan(Number(first))
  // 31 minutes of silence exceed the 30 that sessionLengths allows.
  expect(await pingAfter(31)).toBe('You are not signed in')
})
