/*
 * Fetches the maps script from a running server and runs it in a bare `node:vm` context, where
 * loading it would fail if it needed a name from its module.
 */
import { runInNewContext } from 'node:vm'
import { expect, onTestFinished, test, vi } from 'vitest'
import { startServer } from '../app.ts'

test('the script stands alone and calls back; a callback that is no name is refused', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const ask = (callback: string) =>
    fetch(`${server.address}/maps/api/js?${new URLSearchParams({ key: 'k', callback })}`)

  const page = { ready: vi.fn<() => void>() }
  // `page` is the script's global object: `ready` is found on it, and `google` is put there.
  runInNewContext(await (await ask('ready')).text(), page)
  expect(page.ready).toHaveBeenCalledOnce()
  expect(page).toHaveProperty('google.maps.Geocoder')
  expect((await ask('"];alert(1);["')).status).toBe(400)
})
