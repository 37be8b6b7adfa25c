/** A network need not lead to the server: the browser counts as online, and no request is answered. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, signInWithPin } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a case on the device is reached by PIN while the server is silent', async () => {
  const page = await (await openDevice(phone)).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const row = page.locator('.case-list__row', { hasText: 'HH-4102' })
  const atDashboard = () => page.waitForURL('**/inner/dashboard')
  await signIn(page, system.address, 'anna@example.org')
  // Puts the case on the device while the server still answers. Everything up to the lifting of
  // the block depends on this copy.
  await row.getByRole('button', { name: 'Take along for offline work' }).click()
  // Only now does it matter that there is none.
  await tap('Set a PIN')
  await signInWithPin(page, '13579')
  await atDashboard()

  // Aborts the requests but leaves the browser online, unlike setOffline. The app can therefore
  // not rely on the browser's own word and has to find out from failed requests.
  await page.route('**/api/**', (route) => route.abort())
  await page.reload()
  await row.click()
  await page.waitForURL('**/case/view/**')
  await page.getByRole('heading', { name: 'HH-4102' }).first().waitFor()

  await page.goto(`${system.address}/auth/logout`)
  // Switching to the password and back shows that both ways stay on offer while the server is
  // silent.
  await tap('Sign in with password')
  await page.getByLabel('Password').waitFor()
  await tap('Sign in with PIN')
  await page.keyboard.type('13579')
  await page.keyboard.press('Enter')
  await atDashboard()
  // With no server to ask, the dashboard must open on the cases that are on the device.
  expect(await page.getByRole('tab', { name: 'Offline' }).getAttribute('aria-selected')).toBe('true')
  // A network is no server yet, for a reload either.
  await page.reload()
  await row.waitFor()

  // Nothing in the browser announces this change, so the app has to notice by itself that the
  // server answers again. The PIN is then needed once more for a session there.
  await page.unroute('**/api/**')
  await page.getByText('The connection is back.').waitFor()
  await page.getByText('Enter your PIN').waitFor()
  await page.keyboard.type('13579')
  await page.keyboard.press('Enter')
  await atDashboard()
  await page.getByRole('tab', { name: 'Online' }).click()
  // This case was not taken along, so seeing it shows that the list comes from the server again.
  await page.getByText('HB-2087').first().waitFor()
}, 120_000)
