import { expect, test } from 'vitest'
import { StorageService, type KeyValueStore } from './storageService.ts'

function memoryStore(values = new Map<string, string>()): KeyValueStore {
  return {
    keys: async () => [...values.keys()],
    get: async (key) => values.get(key) ?? null,
    set: async (key, value) => void values.set(key, value),
    remove: async (key) => void values.delete(key),
  }
}

test('nested changes and deletions survive a restart', async () => {
  const values = new Map<string, string>()
  const first = new StorageService(memoryStore(values))
  await first.load()
  first.getStorage().token = 'abc'
  first.getStorage().widgetSettings = { 'widget-1': { linesPerPage: 10 } }
  await first.settled()
  delete first.getStorage().token
  ;(first.getStorage().widgetSettings!['widget-1'] as { linesPerPage: number }).linesPerPage = 20
  await first.settled()

  const second = new StorageService(memoryStore(values))
  await second.load()
  expect(second.getStorage()).toEqual({ widgetSettings: { 'widget-1': { linesPerPage: 20 } } })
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
