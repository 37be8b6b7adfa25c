/*
 * Keeps key-value pairs in a Map that callers may share; a missing key reads as null, not
 * undefined.
 */
import type { KeyValueStore } from '../shell/storageService.ts'

export function memoryStore(values = new Map<string, string>()): KeyValueStore {
  return {
    keys: async () => [...values.keys()],
    get: async (key) => values.get(key) ?? null,
    set: async (key, value) => void values.set(key, value),
    remove: async (key) => void values.delete(key),
  }
}
