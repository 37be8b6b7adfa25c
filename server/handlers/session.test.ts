/*
 * Signs sample users in and out of a running server over HTTP and checks what their tokens open. A
 * token comes from one answer and goes into the header of the next request, so the calls within a
 * test depend on their order. The tests share one server and nothing is reset between them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

type Answer = Record<string, unknown>
/**
 * The body's fields are spread after the HTTP status, so a field named "status" in an answer would
 * hide it. Every answer has to be JSON, or the parsing fails.
 */
async function ask(method: string, path: string, body?: object, token = ''): Promise<Answer> {
  const response = await fetch(`${server.address}/api/${path}`, {
    method,
    headers: { 'Content-Type': 'application/json', 'Access-Token': token },
    body: body && JSON.stringify(body),
  })
  return { status: response.status, ...((await response.json()) as Answer) }
}
/**
 * Later fields win, so `more` can replace the password or add a wish to resume.
 */
const login = (name: string, more = {}) =>
  ask('POST', 'session/login', { cred1: `${name}@example.org`, cred2: 'test', ...more })

// An unknown name and a wrong password must get the same answer. The second row for rosa differs
// from the first just by the wish to resume.
test.each([
  ['anna', {}, { status: 200, user: { firstName: 'Anna' }, client: { id: 'nordlicht' } }],
  ['anna', { cred2: 'wrong' }, { status: 401, resultCode: 'BadCredentials' }],
  ['nobody', {}, { status: 401, resultCode: 'BadCredentials' }],
  ['rosa', {}, { resultCode: 'UserSessionRunning' }],
  ['rosa', { resumeUserSession: true }, { status: 200 }],
  ['leo', {}, { resultCode: 'AccountLocked' }],
  ['dora', {}, { resultCode: 'AccountDeactivated' }],
  ['emil', {}, { resultCode: 'AccountExpired', message: 'clients.business.user.expired' }],
])('%s %o signs in', async (name, more, answer) => {
  expect(await login(name, more)).toMatchObject(answer)
})

test('a second factor needs its token and its code, once', async () => {
  const first = await login('sam')
  expect(first).toMatchObject({ resultCode: 'MultiFactorAuthenticationRequiredSms' })
  const token = String(first.accessToken)
  // The token of the second step is no session yet, so it must not open the offices.
  expect(await ask('GET', 'offices', undefined, token)).toMatchObject({ status: 401 })
  expect(await ask('POST', 'session/two-factor?tan=482913', {}, token)).toMatchObject({ user: { firstName: 'Sam' } })
  // The same token with the same right code fails now, because the first use has spent it.
  expect(await ask('POST', 'session/two-factor?tan=482913', {}, token)).toMatchObject({ status: 401 })
})

test('the session before the choice of a client is good for nothing else', async () => {
  const { accessToken, potential_clients } = await login('carla')
  const choice = String(accessToken)
  expect(potential_clients).toHaveLength(6)
  expect(await ask('GET', 'offices', undefined, choice)).toMatchObject({ status: 401 })

  const body = { client_id: 'alpenblick', cred1: 'carla@example.org' }
  const entered = await ask('POST', 'session/client', body, choice)
  expect(entered).toMatchObject({ client: { id: 'alpenblick' } })
  // Entering a company ended the session of the choice, so it can't be used to enter again.
  expect(await ask('POST', 'session/client', body, choice)).toMatchObject({
    resultCode: 'clients.business.login.bad-credentials',
  })
  const token = String(entered.accessToken)
  expect(await ask('GET', 'offices', undefined, token)).toMatchObject({ offices: [{ officeName: 'Wien' }] })
  // Logging off from one of several companies leads back to the choice, with the same companies on
  // offer, while the token of the company that was left is dead.
  expect(await ask('PUT', 'session/logoff', {}, token)).toMatchObject({ potential_clients })
  expect(await ask('GET', 'offices', undefined, token)).toMatchObject({ status: 401 })
})

test('option lists come in the language of the request', async () => {
  const token = String((await login('anna')).accessToken)
  const lists = await ask('GET', 'settings/lists?sections=countries,fuel_type&locale=de_DE', undefined, token)
  // The empty objects fix the length of the list: arrays have to match in length here, so there
  // must be exactly eight fuel types.
  expect(lists.settingsDataMap).toMatchObject({
    fuel_type: [{ code: 'PETROL', value: 'Benzin' }, {}, {}, {}, {}, {}, {}, {}],
  })
  expect(JSON.stringify(lists)).toContain('Österreich')
  const people = await ask('GET', 'settings/list?id=assessors_for_client&locale=en_GB', undefined, token)
  expect(JSON.stringify(people)).toMatch(/Ben Okafor/)
  expect(JSON.stringify(people)).not.toMatch(/Dana Hahn/)
})

test('what a user keeps in one company stays out of sight in another', async () => {
  // Resuming is asked for twice, since the sign-in and the entry into a company can each be
  // refused for a running session.
  async function enter(client_id: string): Promise<string> {
    const { accessToken } = await login('carla', { resumeUserSession: true })
    const body = { client_id, cred1: 'carla@example.org', resumeUserSession: true }
    return String((await ask('POST', 'session/client', body, String(accessToken))).accessToken)
  }
  const searches = async (token: string) =>
    (await ask('GET', 'overview/searches?context=dashboard', undefined, token)).data
  const first = await enter('alpenblick')
  await ask('GET', 'overview/cases?search=Novak&columns=case_no', undefined, first)
  // Shows that the search was kept at all; without this the empty list of the other company would
  // prove nothing.
  expect(await searches(first)).toEqual([[{ text: 'Novak' }]])
  expect(await searches(await enter('seeland'))).toEqual([])
})
