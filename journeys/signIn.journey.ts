/*
 * Walks through the ways into the app: by PIN with and without a connection, through a choice of
 * company, past several refusals, and with a second factor. Each test starts from openSignIn,
 * which opens a page of its own and sends the password form, and most of the steps after it wait
 * for a text or an address before going on. All tests share one server, whose count of received
 * logins tells whether a sign-in took place on the device alone.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, openDevice, phone, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Returns right after the button is pressed, without waiting for a result, since what follows
 * differs by user: a PIN to set, a list of companies, a refusal or a code.
 */
async function openSignIn(email: string): Promise<Page> {
  const page = await (await openDevice(phone)).newPage()
  await page.goto(system.address)
  await page.getByLabel('E-mail').fill(email)
  await page.getByLabel('Password').fill('test')
  await tap(page, 'Sign in')
  return page
}
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const atDashboard = (page: Page) => page.waitForURL('**/inner/dashboard')

async function typePin(page: Page, pin: string): Promise<void> {
  for (const digit of pin) await tap(page, digit)
  await tap(page, 'Sign in')
}

test('a PIN stands in for the password, also without a connection', async () => {
  const page = await openSignIn('anna@example.org')
  await page.getByLabel('New PIN').fill('13579')
  await page.getByLabel('Repeat the PIN').fill('13579')
  await tap(page, 'Continue')
  await atDashboard(page)

  // Going back from the dashboard leads to the PIN, not to the password form.
  await page.goBack()
  await typePin(page, '11111')
  await page.getByText('This PIN is wrong.').waitFor()

  await page.context().setOffline(true)
  // The page has to know that it is offline before the PIN is entered. Otherwise it might still
  // try the server, and the count taken next would no longer hold.
  await page.waitForFunction(() => !navigator.onLine)
  const signIns = system.control.received('login').length
  await typePin(page, '13579')
  await atDashboard(page)
  expect(system.control.received('login')).toHaveLength(signIns)

  // The server does not know this session: the PIN is asked for again.
  await page.context().setOffline(false)
  await page.waitForURL('**/auth/login')
  await page.getByText('The connection is back.').waitFor()
  await page.getByText('Enter your PIN').waitFor()
  // One digit too many, then Backspace: 135791 becomes 13579 again. This also covers typing on the
  // keyboard, where the earlier entries used the buttons.
  await page.keyboard.type('135791')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Enter')
  await atDashboard(page)
  // Exactly one more login than before going offline: the offline entry caused none, and this one
  // reached the server.
  expect(system.control.received('login')).toHaveLength(signIns + 1)
})

test('a user of several companies enters one after the other', async () => {
  const page = await openSignIn('carla@example.org')
  await tap(page, 'Continue')
  await tap(page, 'Alpenblick Sachverständige')
  await atDashboard(page)

  await page.goBack()
  await page.getByText('You have chosen a company').waitFor()
  await page.goto(`${system.address}/auth/switch-client`)
  await tap(page, 'Karosserie Hahn')
  await page.getByText('already signed in to this company').waitFor()
  await tap(page, 'OK')
  await atDashboard(page)
})

test('a refusal that takes the place of the form leads back to it', async () => {
  const page = await openSignIn('leo@example.org')
  // Each round starts from the refusal of the user before, so the first "Back to sign-in" answers
  // leo's. Nobody goes back after ben, who is let in and continues to the dashboard.
  for (const next of ['dora', 'rosa', 'ben']) {
    await tap(page, 'Back to sign-in')
    // The emptied password shows that the form is back in its initial state. Filling it any
    // earlier could mix the new entries with the old ones.
    await expect.poll(() => page.getByLabel('Password').inputValue()).toBe('')
    await page.getByLabel('E-mail').fill(`${next}@example.org`)
    await page.getByLabel('Password').fill('test')
    await tap(page, 'Sign in')
  }
  await tap(page, 'Continue')
  await atDashboard(page)
})

test('a second factor is asked for after the password', async () => {
  const page = await openSignIn('sam@example.org')
  await page.getByRole('button', { name: 'Send a new code' }).click()
  await page.getByText('A new code is on its way.').waitFor()
  await page.getByLabel('Code').fill('482913')
  await tap(page, 'Sign in')
  await tap(page, 'Continue')
  await atDashboard(page)
})
