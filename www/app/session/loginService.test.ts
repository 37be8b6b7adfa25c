/*
 * Checks the requests that `LoginService` sends and the life of a PIN: set, tried, counted, kept
 * apart by server and given up. The PIN tests work on an in-memory credential store. Handing the
 * same store to a second session plays a restart of the app, since nothing else is carried over. A
 * service made that way has to `load` before `isPinAvailable` can tell what is stored.
 */
import { expect, test } from 'vitest'
import { seal } from './encryption.ts'
import { createTestSession, memoryStore } from './testing/testSession.ts'

test('requests of signing in carry what the server asks for', async () => {
  const { loginService, server } = createTestSession()
  await loginService.loginUser('a@b.de', 'secret')
  await loginService.loginUserWithTwoFA('a@b.de', '12&3', 'half')
  await loginService.loginUserToClient('7', 'a@b.de', 'choice', true)
  // `toEqual` ignores members that are undefined, so the `signal` that `loginUser` passes on
  // without a value needs no mention. The code '12&3' is expected just as typed, because the
  // service leaves escaping to the layer below.
  expect(server.requests).toEqual([
    {
      method: 'POST',
      resource: 'login',
      parameters: {},
      body: { cred1: 'a@b.de', cred2: 'secret', resumeUserSession: false },
      options: { anonymous: true },
    },
    {
      method: 'POST',
      resource: 'loginWithTwoFA',
      parameters: { tan: '12&3' },
      body: { cred1: 'a@b.de', resumeUserSession: true },
      options: { headers: { 'Access-Token': 'half' } },
    },
    {
      method: 'POST',
      resource: 'multiLogin',
      parameters: {},
      body: { client_id: '7', cred1: 'a@b.de', resumeUserSession: true },
      options: { headers: { 'Access-Token': 'choice' } },
    },
  ])
})

test('a PIN opens the credentials until it is given up', async () => {
  const values = new Map<string, string>()
  const { loginService } = createTestSession({ credentials: memoryStore(values) })
  await loginService.setPin(undefined, 'a@b.de', 'secret')
  // Without a PIN `setPin` returns before it writes anything.
  expect(loginService.isPinAvailable()).toBe(false)

  await loginService.setPin('24680', 'a@b.de', 'secret')
  expect([loginService.isPinAvailable(), loginService.getNotAskForPin()]).toEqual([true, true])
  // Neither the password nor the PIN may be readable in what is stored.
  expect([...values.values()].join()).not.toMatch(/secret|24680/)
  expect(await loginService.getCredentialsByPin('')).toBe(false)
  // This one counts as a failure, the empty one before doesn't; the right PIN below then sets the
  // count back to 0.
  expect(await loginService.getCredentialsByPin('24681')).toBe(false)
  expect(await loginService.getCredentialsByPin('24680')).toEqual({ email: 'a@b.de', password: 'secret' })

  await loginService.resetPin()
  expect([loginService.isPinAvailable(), loginService.getNotAskForPin()]).toEqual([false, false])
  expect(await loginService.getCredentialsByPin('24680')).toBe(false)
})

test('each server has a PIN of its own, and none gets the password of another', async () => {
  const credentials = memoryStore()
  const { loginService, storage } = createTestSession({ credentials })
  // The service reads the chosen server afresh on each call, so changing the storage is enough to
  // switch.
  const on = (server: string) => void (storage.getStorage().selectedApiDomain = server)
  on('one.example')
  await loginService.setPin('24680', 'a@b.de', 'first')
  on('two.example')
  expect(loginService.isPinAvailable()).toBe(false)
  expect(await loginService.getCredentialsByPin('24680')).toBe(false)
  await loginService.setPin('13579', 'a@b.de', 'second')
  expect(await loginService.getCredentialsByPin('13579')).toEqual({ email: 'a@b.de', password: 'second' })
  // Drops the record of two.example only; the other one is written back, which the switch to
  // one.example then shows.
  await loginService.resetPin()
  on('one.example')
  expect(loginService.isPinAvailable()).toBe(true)
  expect(await loginService.getCredentialsByPin('24680')).toEqual({ email: 'a@b.de', password: 'first' })
})

test('a PIN that an earlier version has kept stays with the server of that time', async () => {
  const credentials = memoryStore()
  const sealed = await seal(JSON.stringify({ email: 'a@b.de', password: 'secret' }), '24680')
  // The older form: one record at the top level, without a server. Its numeric `failures` is how
  // the service recognizes it, and it files the record under `firstServer`.
  await credentials.set('velmoraAuth', JSON.stringify({ credentials: sealed, failures: 0 }))
  // The server without a PIN comes first: finding no record, the try writes nothing, so the old
  // form is still there for the second round.
  for (const [server, opened] of [
    ['two.example', false],
    ['one.example', { email: 'a@b.de', password: 'secret' }],
  ] as const) {
    const stored = { selectedApiDomain: server, firstServer: 'one.example' }
    const { loginService } = createTestSession({ credentials, stored })
    await loginService.load()
    expect([loginService.isPinAvailable(), await loginService.getCredentialsByPin('24680')]).toEqual([
      opened !== false,
      opened,
    ])
  }
})

test('wrong PINs count on after a restart of the app, too short ones never; the fourth in a row removes the credentials', async () => {
  const credentials = memoryStore()
  const first = createTestSession({ credentials }).loginService
  await first.setPin('24680', 'a@b.de', 'secret')
  await first.getCredentialsByPin('11111')
  await first.getCredentialsByPin('24680')
  // The right PIN before has set the count to 0. From here 11111, 22222 and 33333 make it 3, while
  // '', '2468' and undefined are shorter than five digits and are not counted.
  for (const pin of ['11111', '22222', '', '2468', undefined, '33333']) await first.getCredentialsByPin(pin)

  const second = createTestSession({ credentials }).loginService
  await second.load()
  expect(second.isPinAvailable()).toBe(true)
  // The count goes from 3 to 4, the limit. As this was the only record, the whole entry leaves the
  // store instead of staying as an empty object.
  await second.getCredentialsByPin('44444')
  expect(second.isPinAvailable()).toBe(false)
  expect(await credentials.get('velmoraAuth')).toBeNull()
})

test('a damaged record counts as no PIN', async () => {
  // Not JSON, so parsing throws; the service catches that and goes on as if nothing were stored.
  const credentials = memoryStore(new Map([['velmoraAuth', 'damaged']]))
  const { loginService } = createTestSession({ credentials })
  await loginService.load()
  expect(loginService.isPinAvailable()).toBe(false)
  expect(await loginService.getCredentialsByPin('24680')).toBe(false)
})

test('only the stored yes keeps the question for a PIN away', () => {
  const { loginService, storage } = createTestSession()
  // The text 'true' is not the boolean true that the service compares with.
  Object.assign(storage.getStorage(), { velmoraNotAskPin: 'true' })
  expect(loginService.getNotAskForPin()).toBe(false)
  loginService.setNotAskForPin()
  expect(storage.getStorage().velmoraNotAskPin).toBe(false)
})
