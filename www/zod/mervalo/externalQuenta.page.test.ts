/*
 * Follows the loader from the token login to the logout in the frame. The login answer is a
 * simulated response whose cid must turn up in the frame's address, and interval timers are
 * simulated so that the announcements can be counted.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { ExternalQuenta, ZavTokenInformation } from './externalQuenta.ts'

test('logs in by token, and asks to hear of the logout until it comes', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const ask = vi.spyOn(window, 'fetch').mockResolvedValue(new Response('quenta.setCId({"cid":"cid=abc"})'))
  const loader = Object.assign(new ExternalQuenta(), { host: location.origin, productVariant: 'a', onLogout: vi.fn() })
  onTestFinished(() => {
    loader.deleteIframe()
    vi.useRealTimers()
    vi.restoreAllMocks()
  })
  loader.init(`${location.origin}/page.tmpl`, 'graphicSelection', document.body, 'frame')
  await loader.execute(new ZavTokenInformation('t'), '')
  expect(ask.mock.lastCall![0]).toMatch(/\?ZAV-AuthorizationToken=t&.*&productVariant=a&ZAV-ProductVariant=a&/)
  const frame = document.querySelector('iframe')!
  expect(frame.src).toMatch(/\?cid=abc&ZAV-ProductVariant=a&productVariant=a$/)

  const told = vi.spyOn(frame.contentWindow!, 'postMessage').mockReturnValue()
  // Each round lets one announcement go out. The logout from the foreign origin must not stop
  // them, the one from the host must, so the 30 seconds afterwards add none to the two.
  for (const origin of ['https://other.example', location.origin]) {
    vi.advanceTimersByTime(10_000)
    dispatchEvent(new MessageEvent('message', { data: 'logout', origin }))
  }
  vi.advanceTimersByTime(30_000)
  const announcement = [`setLogout;${location.origin}`, location.origin]
  expect(told.mock.calls).toEqual([announcement, announcement])
  expect(loader.onLogout).toHaveBeenCalledExactlyOnceWith('logout')
})
