/*
 * Opens a page out of sight twice, first while its request fails or hangs, then with an answer,
 * and expects only the second visit to count as complete.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import { startTestApp } from '../testing/startTestApp.ts'
import { useServices } from '../useServices.ts'
import { unseenPages } from './unseenPages.ts'

afterEach(() => vi.unstubAllGlobals())

const answered = async () => new Response('{}')

test.each([
  { what: 'got no answer', isLate: false },
  { what: 'still waits for one', isLate: true },
])('a visit to a page of which a request $what has to be repeated', async ({ isLate }) => {
  let asked: Promise<unknown> | undefined
  const page = defineComponent(() => {
    asked = useServices()
      .server.get('offices')
      .catch(() => {})
    return () => null
  })
  const services = startTestApp(undefined, page)
  services.storage.getStorage().selectedApiDomain = location.host
  const open = unseenPages(services)

  const late = Promise.withResolvers<Response>()
  vi.stubGlobal('fetch', () => (isLate ? late.promise : Promise.reject(new TypeError('The connection broke'))))
  const first = await open('/page', async () => {
    await nextTick()
    // A hanging request must not be awaited here: it is answered only after this visit has
    // returned, so both would wait for ever.
    if (!isLate) await asked
  })
  late.resolve(await answered())
  await asked
  vi.stubGlobal('fetch', answered)
  const second = await open('/page', async () => {
    await nextTick()
    await asked
  })
  // One request, lost or still awaited, makes the first visit false. A lost one is already in the
  // count when the second visit starts, so it does no harm there.
  expect([first, second]).toEqual([false, true])
})
