/*
 * Runs `secretsApart` over two in-memory stores, one as the preferences and one as the secure
 * store, and checks where a secret ends up and when it is given out.
 */
import { expect, test, vi } from 'vitest'
import { memoryStore } from '../testing/memoryStore.ts'
import { secretsApart } from './deviceStore.ts'

test('a secret leaves the preferences at the first start of this version, and comes back at every later one', async () => {
  const [preferences, secure] = [
    new Map([
      ['token', '"t1"'],
      ['language', '"de"'],
    ]),
    new Map<string, string>(),
  ]
  // Each call wraps the same two maps anew, as a restart of the app would.
  const start = () => secretsApart(memoryStore(preferences), memoryStore(secure), ['token'])
  // The first read finds the secret in the preferences and moves it; the second finds only the
  // mark there and asks the secure store.
  expect([await start().get('token'), await start().get('token')]).toEqual(['"t1"', '"t1"'])
  await start().set('token', '"t2"')
  expect([await start().get('token'), await start().get('language')]).toEqual(['"t2"', '"de"'])
  expect([...preferences.values()].join()).not.toMatch(/t1|t2/)
  await start().remove('token')
  expect([await start().get('token'), secure.size]).toEqual([null, 0])
})

test('what an earlier installation left in the secure store is not taken up', async () => {
  // Without a mark in the preferences, `get` returns null before it asks the secure store.
  const store = secretsApart(memoryStore(new Map()), memoryStore(new Map([['token', '"old"']])), ['token'])
  expect([await store.keys(), await store.get('token')]).toEqual([[], null])
})

test('the app starts, signed out, when the secure store can not be read', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const secure = memoryStore(new Map())
  const store = secretsApart(memoryStore(new Map()), secure, ['token'])
  await store.set('token', '"t1"')
  vi.spyOn(secure, 'get').mockRejectedValue(new Error('The key is gone'))
  expect(await store.get('token')).toBeNull()
})
