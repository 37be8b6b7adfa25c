/** Tries per second are what protects a short PIN; a device needs about half a second for this many rounds. */
const rounds = 600_000

const toText = (bytes: Uint8Array): string => btoa(String.fromCharCode(...bytes))
const toBytes = (text: string): Uint8Array<ArrayBuffer> => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
const random = (length: number): Uint8Array<ArrayBuffer> => crypto.getRandomValues(new Uint8Array(length))

/** The nonce and the encrypted text, joined by a dot. */
export async function encrypt(text: string, key: CryptoKey): Promise<string> {
  const iv = random(12)
  const bytes = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text))
  return `${toText(iv)}.${toText(new Uint8Array(bytes))}`
}

/** Fails with another key, and when the text was changed. */
export async function decrypt(encrypted: string, key: CryptoKey): Promise<string> {
  const [iv = '', bytes = ''] = encrypted.split('.')
  return new TextDecoder().decode(
    await crypto.subtle.decrypt({ name: 'AES-GCM', iv: toBytes(iv) }, key, toBytes(bytes)),
  )
}

/** A text that only a PIN opens. */
export interface Sealed {
  salt: string
  rounds: number
  text: string
}

export async function seal(text: string, pin: string): Promise<Sealed> {
  const salt = toText(random(16))
  return { salt, rounds, text: await encrypt(text, await keyOf(pin, salt, rounds)) }
}

/** The text, or nothing with another PIN. */
export async function unseal(sealed: Sealed, pin: string): Promise<string | undefined> {
  const key = await keyOf(pin, sealed.salt, sealed.rounds)
  return decrypt(sealed.text, key).catch(() => undefined)
}

async function keyOf(pin: string, salt: string, iterations: number): Promise<CryptoKey> {
  const secret = await crypto.subtle.importKey('raw', new TextEncoder().encode(pin), 'PBKDF2', false, ['deriveKey'])
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt: toBytes(salt), iterations },
    secret,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  )
}
