/*
 * Shows the start options with two stored servers, taps the server entry and runs the callback of
 * the second choice. The action sheet is replaced by a spy, so no sheet opens and the choices are
 * read from its arguments.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import StartOptions from './StartOptions.vue'

test('a tap on another server chooses it', async () => {
  const stored = { apiDomains: ['a.example', 'b.example'], selectedApiDomain: 'a.example' }
  const { root, services, close } = await showPage(StartOptions, { stored })
  onTestFinished(close)
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue(undefined as never)
  root.querySelector<HTMLElement>('[title="Server"]')!.click()
  const [first, second] = setup.mock.lastCall![0]
  // Only the server in use carries an icon.
  expect([first!.icon, second!.icon].map(Boolean)).toEqual([true, false])
  await second!.callback!()
  // Polled, so that the domain may also be stored after the callback has returned.
  await expect.poll(() => services.storage.getStorage().selectedApiDomain).toBe('b.example')
})
