/** A version-4 UUID. The browser makes them itself only on encrypted pages. */
export function generateId(): string {
  const digit = (mask = 15, fixed = 0): string =>
    ((crypto.getRandomValues(new Uint8Array(1))[0]! & mask) | fixed).toString(16)
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replaceAll(/[xy]/g, (place) => (place === 'x' ? digit() : digit(3, 8)))
}
