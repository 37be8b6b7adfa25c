/**
 * Keeps the built files in the browser, so that the app starts and opens every page without a connection. It never keeps an answer
 * of the server. A script of its own, which imports nothing: scripts/serviceWorker.ts puts `build` before it.
 */
declare const build: { name: string; files: string[] }

/** The compiler knows a page's globals; these are a worker's. */
interface WorkerEvent {
  request: Request
  waitUntil(work: Promise<unknown>): void
  respondWith(response: Promise<Response>): void
}
const worker = self as unknown as {
  clients: { claim(): Promise<void> }
  addEventListener(name: 'install' | 'activate' | 'fetch', listener: (event: WorkerEvent) => void): void
}

const cachePrefix = 'built-files-'
const ownCache = cachePrefix + build.name
const ownFiles = new Set(build.files)
const appPages = /^\/((auth|middle|inner)\/|$)/
/** Milliseconds after which a poor connection counts as none. */
const patience = 3000

/** The oldest first. */
const listCaches = async (): Promise<string[]> => (await caches.keys()).filter((name) => name.startsWith(cachePrefix))

/** All files or none. Made anew, the cache counts as the newest also when an earlier build comes back. */
async function fillCache(): Promise<void> {
  await caches.delete(ownCache)
  const cache = await caches.open(ownCache)
  await cache.addAll(build.files.map((path) => new Request(path, { priority: 'low' })))
}

/** A worker takes over only when no page uses the one before it. */
async function takeOver(): Promise<void> {
  const names = await listCaches()
  for (const name of names.slice(0, Math.max(names.indexOf(ownCache), 0))) await caches.delete(name)
  await worker.clients.claim()
}

/** A page of the next build may run while this worker is still in charge. */
async function findKept(path: string): Promise<Response | undefined> {
  for (const cacheName of (await listCaches()).toReversed()) {
    const kept = await caches.match(path, { cacheName, ignoreVary: true })
    if (kept) return kept
  }
  return undefined
}

async function answer(request: Request, path: string): Promise<Response> {
  const kept = await findKept(path).catch(() => undefined)
  if (!kept) return fetch(request)
  // These are named after their content. The others change with a new version, which one reload must bring.
  if (path.startsWith('/assets/')) return kept
  const fresh = fetch(request).then(
    (response) => (response.status < 500 ? response : kept),
    () => kept,
  )
  return Promise.race([fresh, new Promise<Response>((resolve) => setTimeout(resolve, patience, kept))])
}

worker.addEventListener('install', (event) => event.waitUntil(fillCache()))
worker.addEventListener('activate', (event) => event.waitUntil(takeOver()))
worker.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== location.origin) return
  const path = request.mode === 'navigate' && appPages.test(pathname) ? '/index.html' : pathname
  if (ownFiles.has(path) || path.startsWith('/assets/')) event.respondWith(answer(request, path))
})
