import type { PreferencesPlugin } from '@capacitor/preferences'
import type { KeyValueStore } from './storageService.ts'

/** The device's preferences as the app's key/value store. */
export const preferencesStore = (preferences: PreferencesPlugin): KeyValueStore => ({
  keys: async () => (await preferences.keys()).keys,
  get: async (key) => (await preferences.get({ key })).value,
  set: (key, value) => preferences.set({ key, value }),
  remove: (key) => preferences.remove({ key }),
})

const elsewhere = '"in the secure store"'

/**
 * Keeps the values of these keys in the device's secure store, since the preferences go into its backups. A mark stays among those: the
 * secure store of iOS outlives the app, and what an earlier installation left there counts for nothing.
 */
export function secretsApart(
  plain: KeyValueStore,
  secure: Omit<KeyValueStore, 'keys'>,
  secrets: readonly string[],
): KeyValueStore {
  const isSecret = (key: string): boolean => secrets.includes(key)
  async function set(key: string, value: string): Promise<void> {
    if (isSecret(key)) await secure.set(key, value)
    await plain.set(key, isSecret(key) ? elsewhere : value)
  }
  return {
    keys: () => plain.keys(),
    async get(key) {
      const text = await plain.get(key)
      if (!isSecret(key) || text === null) return text
      try {
        if (text === elsewhere) return await secure.get(key)
        // An earlier version kept it here.
        await set(key, text)
      } catch (error) {
        console.error(`The secure store gave no access to "${key}"`, error)
      }
      return text === elsewhere ? null : text
    },
    set,
    async remove(key) {
      await plain.remove(key)
      if (isSecret(key)) await secure.remove(key)
    },
  }
}
