import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import { Capacitor } from '@capacitor/core'
import { decrypt, encrypt } from './encryption.ts'

/** Where secrets are kept: the device's keychain or keystore. */
export interface CredentialStore {
  get(name: string): Promise<string | null>
  set(name: string, text: string): Promise<void>
  remove(name: string): Promise<void>
}

const secureStore: CredentialStore = {
  get: (name) => SecureStorage.getItem(name),
  set: (name, text) => SecureStorage.setItem(name, text),
  remove: (name) => SecureStorage.removeItem(name),
}

/**
 * In a plain browser no keystore stands behind the secure store: whoever copied its content could try all PINs at leisure. There the
 * content is also encrypted with a key that the browser uses for us but never hands out.
 */
export const browserStore: CredentialStore = {
  async get(name) {
    const text = await secureStore.get(name)
    return text === null ? null : decrypt(text, await browserKey())
  },
  async set(name, text) {
    await secureStore.set(name, await encrypt(text, await browserKey()))
  },
  remove: secureStore.remove,
}

export const deviceCredentialStore = (): CredentialStore => (Capacitor.isNativePlatform() ? secureStore : browserStore)

async function browserKey(): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const opening = indexedDB.open('credentials', 1)
  opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore('keys'))
  const database = await done(opening)
  try {
    // Look-up and first storing are one transaction, so that two windows end up with the same key.
    const keys = database.transaction('keys', 'readwrite').objectStore('keys')
    const stored = (await done(keys.get('browser'))) as CryptoKey | undefined
    if (!stored) await done(keys.add(fresh, 'browser'))
    return stored ?? fresh
  } finally {
    database.close()
  }
}

const done = <Result>(request: IDBRequest<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    request.addEventListener('success', () => resolve(request.result))
    request.addEventListener('error', () => reject(request.error ?? new Error('The browser database failed')))
  })
