/*
 * Adds a server on the settings page, chooses it and checks that the sign-in page follows and the
 * choice is stored.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type } from '../testing/showPage.ts'
import SettingsPage from './SettingsPage.vue'

test('a server is added, and used from the next sign-in on', async () => {
  const go = vi.fn(async () => {})
  const { root, services, field, close } = await showPage(SettingsPage, {
    stored: { apiDomains: ['old.example.org'], selectedApiDomain: 'old.example.org' },
    // Navigation is replaced so that the test stays on the page and can read where it would have
    // gone.
    prepare: ({ navigation }) => vi.spyOn(navigation, 'go').mockImplementation(go),
  })
  onTestFinished(close)
  const button = (text: string) => [...root.querySelectorAll('button')].find(({ innerText }) => innerText === text)
  // The only stored server is already the selected one, so none can be switched to yet.
  expect(button('Use')).toBeUndefined()
  await type(field('Address of another server'), 'new.example.org')
  button('Add')!.click()
  await vi.waitUntil(() => button('Use'))
  button('Use')!.click()
  await expect.poll(() => go.mock.calls).toEqual([['auth.login']])
  expect(services.storage.getStorage().selectedApiDomain).toBe('new.example.org')
})
