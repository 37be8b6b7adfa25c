import type { PreferencesPlugin } from '@capacitor/preferences'
import type { KeyValueStore } from './storageService.ts'

/** The device's preferences as the app's key/value store. */
export const preferencesStore = (preferences: PreferencesPlugin): KeyValueStore => ({
  keys: async () => (await preferences.keys()).keys,
  get: async (key) => (await preferences.get({ key })).value,
  set: (key, value) => preferences.set({ key, value }),
  remove: (key) => preferences.remove({ key }),
})
