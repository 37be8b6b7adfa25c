/*
 * Runs one order through a real server over HTTP: sign in, list the inbox, import the first entry,
 * and read the new case. The answers are checked for the translated claim type, the stored record
 * for where the inspection place went.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

test('an order names its kind of claim in the language of the user, and keeps the place of the inspection apart from that of the loss', async () => {
  // Shared by all requests: the token added after the login goes along with each later call of
  // ask.
  const headers: Record<string, string> = { 'Accept-Language': 'de', 'Content-Type': 'application/json' }
  const ask = async (method: string, path: string, body?: object): Promise<unknown> =>
    (await fetch(`${server.address}/api/${path}`, { method, headers, body: body && JSON.stringify(body) })).json()
  const signedIn = await ask('POST', 'session/login', { cred1: 'anna@example.org', cred2: 'test' })
  headers['Access-Token'] = (signedIn as { accessToken: string }).accessToken

  const { data } = (await ask('GET', 'inbox/entries?limit=1')) as { data: { inboxEntries: { id: string }[] } }
  expect(data.inboxEntries).toMatchObject([{ claim_type_gdv: 'Haftpflicht' }])
  const imported = (await ask('POST', `inbox/entries/${data.inboxEntries[0]!.id}/import`, {})) as {
    data: { id: string }
  }
  expect(await ask('GET', `cases/${imported.data.id}`)).toMatchObject({
    casedata: { admin_data: { claim_type: 'Haftpflicht', claim_type_id: '10' } },
  })
  // Read from the store itself, which shows the record as it is kept and not as the API presents
  // it.
  const stored = server.world.store.collection<CaseRecord>('case').get(imported.data.id)!
  expect(stored.admin_data.claim_location).toBeUndefined()
  expect(stored.notes[0]!.note).toMatch(/^Besichtigungsort: Eppendorfer Weg 60, 20259 Hamburg\nHeckklappe/)
})
