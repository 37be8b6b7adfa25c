/*
 * Logs in over HTTP and checks that the request is kept only if the server was started with
 * `notesRequests`.
 */
import { expect, onTestFinished, test } from 'vitest'
import { startServer } from './app.ts'

test.each([true, false])(
  'what users send stays in memory only where a test has asked for it: %s',
  async (notesRequests) => {
    const server = await startServer({ notesRequests })
    onTestFinished(() => server.close())
    const body = JSON.stringify({ cred1: 'anna@example.org', cred2: 'test' })
    await fetch(`${server.address}/api/session/login`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
    })
    // Reads `requests` itself, since `received` throws when `notesRequests` is false.
    expect(JSON.stringify(server.control.requests).includes('anna@example.org')).toBe(notesRequests)
  },
)
