import { expect, test } from 'vitest'
import { createTestSession, memoryStore } from './testing/testSession.ts'

test('requests of signing in carry what the server asks for', async () => {
  const { loginService, server } = createTestSession()
  await loginService.loginUser('a@b.de', 'secret')
  await loginService.loginUserWithTwoFA('a@b.de', '12&3', 'half')
  await loginService.loginUserToClient('7', 'a@b.de', 'choice', true)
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
  expect(loginService.isPinAvailable()).toBe(false)

  await loginService.setPin('24680', 'a@b.de', 'secret')
  expect([loginService.isPinAvailable(), loginService.getNotAskForPin()]).toEqual([true, true])
  expect([...values.values()].join()).not.toMatch(/secret|24680/)
  expect(await loginService.getCredentialsByPin('')).toBe(false)
  expect(await loginService.getCredentialsByPin('24681')).toBe(false)
  expect(await loginService.getCredentialsByPin('24680')).toEqual({ email: 'a@b.de', password: 'secret' })

  await loginService.resetPin()
  expect([loginService.isPinAvailable(), loginService.getNotAskForPin()]).toEqual([false, false])
  expect(await loginService.getCredentialsByPin('24680')).toBe(false)
})

test('wrong PINs count on after a restart of the app; the fourth in a row removes the credentials', async () => {
  const credentials = memoryStore()
  const first = createTestSession({ credentials }).loginService
  await first.setPin('24680', 'a@b.de', 'secret')
  await first.getCredentialsByPin('1')
  await first.getCredentialsByPin('24680')
  for (const pin of ['1', '2', '3']) await first.getCredentialsByPin(pin)

  const second = createTestSession({ credentials }).loginService
  await second.load()
  expect(second.isPinAvailable()).toBe(true)
  await second.getCredentialsByPin('4')
  expect(second.isPinAvailable()).toBe(false)
  expect(await credentials.get('velmoraAuth')).toBeNull()
})

test('a damaged record counts as no PIN', async () => {
  const credentials = memoryStore(new Map([['velmoraAuth', 'damaged']]))
  const { loginService } = createTestSession({ credentials })
  await loginService.load()
  expect(loginService.isPinAvailable()).toBe(false)
  expect(await loginService.getCredentialsByPin('24680')).toBe(false)
})

test('only the stored yes keeps the question for a PIN away', () => {
  const { loginService, storage } = createTestSession()
  Object.assign(storage.getStorage(), { velmoraNotAskPin: 'true' })
  expect(loginService.getNotAskForPin()).toBe(false)
  loginService.setNotAskForPin()
  expect(storage.getStorage().velmoraNotAskPin).toBe(false)
})
