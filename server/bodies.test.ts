/*
 * Sends unusable bodies to a running server and expects it to refuse them without failing. The
 * first test goes through the addresses in resources, takes the methods that handlers has for each
 * and tries a list of bad bodies on them. The second sends text that can't be parsed and checks
 * status and message. Each run starts a server of its own.
 */
import { expect, onTestFinished, test } from 'vitest'
import { resources } from '../www/app/shell/resources.ts'
import { startServer } from './app.ts'
import type { Session } from './handler.ts'
import { handlers } from './handlers.ts'
import { sampleCaseId } from './sampleCases/buildCase.ts'
import type { CaseRecord } from './samples/caseRecord.ts'

/** Every address by the name of its operation. */
const addressesIn = (table: object, prefix = ''): [string, string][] =>
  Object.entries(table).flatMap(([name, entry]) =>
    typeof entry === 'string' ? [[prefix + name, entry]] : addressesIn(entry as object, `${prefix}${name}.`),
  )

/**
 * Fields with values of the wrong type, for handlers that look at more than the body's outer
 * shape.
 */
const wrongTexts = JSON.stringify({ cred1: 5, client_id: {}, email: null })

test('no operation fails on a body that is missing or of another kind', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(sampleCaseId(1))!
  const values: Record<string, string> = {
    id: record.id,
    caseId: record.id,
    vehicleId: record.id,
    calculationId: record.calculations.calculations[0]!.id,
    participantId: record.participants.participants[0]!.id,
    fileId: record.media.files[0]!.id,
  }
  const failed: string[] = []
  for (const [operation, address] of addressesIn(resources)) {
    // Placeholders named in values get ids that exist, so that handlers come as far as the body;
    // others become "x".
    const path = address.replace('[ws_domain]', '').replaceAll(/:(\w+)/g, (_, name: string) => values[name] ?? 'x')
    for (const method of Object.keys(handlers[operation as keyof typeof handlers] ?? {})) {
      if (method === 'GET' || method === 'DELETE') continue
      for (const body of [undefined, 'null', '5', '{}', '[]', '[null]', '[{"path":5}]', wrongTexts]) {
        // Case and session are set anew for each request, because an earlier one may have changed
        // the case or signed the user off.
        cases.set(record.id, record)
        store.collection<Session>('session').set('anna', { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' })
        const headers = { 'Access-Token': 'anna', ...(body && { 'Content-Type': 'application/json' }) }
        const answer = await fetch(server.address + path, { method, headers, body })
        await answer.text()
        // 501 is the server's deliberate answer for what it doesn't offer. Failures are collected,
        // so that one run names them all.
        if (answer.status >= 500 && answer.status !== 501) failed.push(`${method} ${operation} ${body}`)
      }
    }
  }
  expect(failed).toEqual([])
})

// Both fail while the body is parsed, before a handler runs, so no session is needed.
test.each(['{', ''])('the body "%s", which is no JSON, is refused in plain words', async (body) => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const headers = { 'Accept-Language': 'de-DE', 'Content-Type': 'application/json' }
  const answer = await fetch(`${server.address}/api/session/login`, { method: 'POST', headers, body })
  const message = 'Die Anfrage konnte nicht gelesen werden.'
  expect([answer.status, await answer.json()]).toEqual([400, { resultCode: 'BadRequest', message }])
})
