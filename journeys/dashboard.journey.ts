/*
 * Drives the dashboard in a real browser, on phone and tablet sizes, against one server that is
 * started for all tests here. Each test signs in on a device of its own, but what it changes stays
 * on the server, so the order of the tests matters: the search counts on 12 cases and must run
 * before an order is imported or a case created. Faults are set on the server before the step
 * whose request they should meet, and a lost connection is set on the device.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Returns only when a known case is listed, so the tests start from a loaded list. Each call opens
 * another device, which shares no browser storage with the earlier ones.
 */
async function openDashboard(size: typeof phone): Promise<Page> {
  const page = await (await openDevice(size)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').waitFor()
  return page
}
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()

test('a case is found on a phone by a word, and again by the search before', async () => {
  const page = await openDashboard(phone)
  const search = page.getByRole('combobox', { name: 'Search cases' })
  await search.fill('weid')
  await page.getByRole('option', { name: 'weid in Owner (1)' }).click()
  await page.getByText('1 of 1 cases').waitFor()
  // The mark holds the owner's own spelling, not the typed one: "weid" finds and marks "Weid".
  expect(await page.locator('mark').allTextContents()).toEqual(['Weid'])

  await tap(page, 'Clear the search')
  await page.getByText('10 of 12 cases').waitFor()
  await search.focus()
  await tap(page, 'Owner: weid')
  await page.getByText('1 of 1 cases').waitFor()

  // One tap on the button is enough, although it changes as the typed text becomes a tag.
  await tap(page, 'Clear the search')
  await page.getByText('10 of 12 cases').waitFor()
  await search.fill('HB-20')
  await tap(page, 'Search')
  await page.getByText('3 of 3 cases').waitFor()

  await tap(page, 'Clear the search')
  await page.getByText('10 of 12 cases').waitFor()
  await search.fill('HB-20')
  await search.press('Enter')
  await page.getByText('3 of 3 cases').waitFor()
})

test('the list on a tablet keeps its height; an order of the inbox becomes a case in it', async () => {
  const page = await openDashboard(tablet)
  // `boundingBox` gives null for a hidden element; the optional chaining then makes the comparison
  // fail instead of throwing.
  expect((await page.locator('.case-list__rows').boundingBox())?.height).toBe(621)

  await page.getByRole('tab', { name: 'Inbox (3)' }).click()
  await tap(page, 'More actions')
  await tap(page, 'Forward')
  // The colleagues are offered before a letter is typed.
  await page.getByRole('option', { name: 'Ben Okafor' }).click()
  await tap(page, 'Close')
  await tap(page, 'Import')
  // The tab's count falling from 3 to 2 shows that the imported order has left the inbox, before
  // the case list is asked for it.
  await page.getByRole('tab', { name: 'Inbox (2)' }).waitFor()
  await page.getByText('The order HH-MS 821 is now a case').waitFor()
  await page.getByRole('tab', { name: 'Online' }).click()
  await page.getByText('HH-MS 821', { exact: true }).waitFor()

  await tap(page, 'Choose a state')
  await tap(page, 'Inspected')
  await page.getByRole('heading', { name: 'Cases - Inspected' }).waitFor()
  await page.getByText('1 of 1 cases').waitFor()
})

test('a new case opens with the next number of its office', async () => {
  const page = await openDashboard(phone)
  await tap(page, 'New case')
  await page.getByLabel('Office').selectOption('Bremen')
  await tap(page, 'Create')
  await page.getByRole('heading', { name: 'HB-2088' }).waitFor()
})

test('a dashboard that could not be loaded is there after another try; an ended session leads to the sign-in', async () => {
  const page = await openDashboard(phone)
  // Has to be set before the reload, because the reload sends the request that should fail.
  system.control.disturb('userWidgets', { kind: 'fail', status: 500 })
  await page.reload()
  await tap(page, 'Try again')
  await page.getByText('HH-4102').waitFor()

  // Status 401 stands for an ended session, so the user is led to the sign-in instead of being
  // offered another try as after the 500 above.
  system.control.disturb('overviewTableData', { kind: 'fail', status: 401 })
  await tap(page, 'Search')
  await page.getByText('Please sign in again').waitFor()
  expect(page.url()).toBe(`${system.address}/auth/login`)
})

test('the notice of a lost connection offers no cases on the device while there are none', async () => {
  const page = await openDashboard(phone)
  await page.context().setOffline(true)
  await page.getByText('Without a connection nothing can be loaded.').waitFor()
  // `count` does not wait, so the notice has to be there first; otherwise the button would be
  // missing merely because nothing was shown yet.
  expect(await page.getByRole('button', { name: 'Cases on this device' }).count()).toBe(0)
})
