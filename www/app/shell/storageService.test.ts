/*
 * Runs StorageService on a Map behind memoryStore and checks what reaches that Map. The Map
 * outlives the service, so a second service on the same one stands for the next start of the app.
 * Its values are JSON text, hence the inner quotes of '"old"'.
 */
import { expect, test, vi } from 'vitest'
import { memoryStore } from '../testing/memoryStore.ts'
import { StorageService } from './storageService.ts'

test('nested changes and deletions survive a restart', async () => {
  const values = new Map<string, string>()
  const first = new StorageService(memoryStore(values))
  await first.load()
  first.getStorage().token = 'abc'
  first.getStorage().widgetSettings = { 'widget-1': { linesPerPage: 10 } }
  await first.settled()
  // The token has been saved by now, so its key is still in #saved and the next round removes it
  // from the store.
  delete first.getStorage().token
  ;(first.getStorage().widgetSettings!['widget-1'] as { linesPerPage: number }).linesPerPage = 20
  await first.settled()

  const second = new StorageService(memoryStore(values))
  await second.load()
  expect(second.getStorage()).toEqual({ widgetSettings: { 'widget-1': { linesPerPage: 20 } } })
})

test.each([
  ['set', 'new', { token: '"new"', language: '"de"' }],
  ['remove', undefined, { language: '"de"' }],
] as const)('a "%s" that the store refuses is repeated without another change', async (operation, token, expected) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const values = new Map([['token', '"old"']])
  const store = memoryStore(values)
  vi.spyOn(store, operation).mockRejectedValueOnce(new Error('The device is full'))
  const storage = new StorageService(store)
  await storage.load()
  Object.assign(storage.getStorage(), { token, language: 'de' })
  await vi.waitUntil(() => storage.isFull)
  // The refused write comes again after 1000 ms, the pause after one failed round. The language
  // gets through in the first round already, since a failure does not end the loop over the keys.
  await expect.poll(() => Object.fromEntries(values), { timeout: 15_000 }).toEqual(expected)
  await vi.waitUntil(() => !storage.isFull)
})

test('a damaged value does not keep the app from starting', async () => {
  const storage = new StorageService(
    memoryStore(
      new Map([
        ['user', '{"id":'],
        ['token', '"abc"'],
      ]),
    ),
  )
  await storage.load()
  expect(storage.getStorage()).toEqual({ token: 'abc' })
})
