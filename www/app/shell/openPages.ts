/** By these locks the windows of a browser know which pages the others show. Only pages without https have none. */
const lockOf = (path: string): string => `openPage${path}`

/** To be called when a page is shown; what it gives, when that is left. */
export function holdPage(path: string): () => void {
  const { promise: left, resolve } = Promise.withResolvers<void>()
  navigator.locks?.request(lockOf(path), { mode: 'shared' }, () => left).catch(console.warn)
  return resolve
}

/** False when another window shows the page. */
export async function unlessShown(path: string, work: () => Promise<boolean>): Promise<boolean> {
  if (!navigator.locks) return work()
  return navigator.locks.request(lockOf(path), { ifAvailable: true }, (lock) => lock !== null && work())
}
