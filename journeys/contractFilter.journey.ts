/*
 * Checks the list of contracts on the web: narrowing it, sorting it and keeping it up to date. The
 * tests share one server and, but for one visit by a second user, sign in the same way. The
 * favourite filter set in the first test therefore still applies when the later ones open the
 * list. Expected orders are worked out from the rows on the page, not from fixed names or amounts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, startSystem } from './support.ts'
import { amountIn, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a filter narrows the contracts, and the list opens with the favourite of its user', async () => {
  const page = await signInOnWeb(system)
  const filter = page.getByRole('combobox', { name: 'Filter' })
  const rows = page.locator('#contracts tbody tr:visible')
  const star = (name: string) => page.getByRole('listbox').locator(`[data-filter-id="filter_${name}"]`)
  await filter.click()
  // Listening starts before the click, so a quick answer is not missed. The star stores the
  // favourite and leaves the list open for the next choice.
  await Promise.all([page.waitForResponse('**/dispatcher--/call'), star('withoutCase').click()])
  await page.getByRole('option', { name: 'View only' }).click()
  await rows.filter({ hasText: 'HH-4079' }).waitFor()
  // Rows in sight are compared with all locked marks in the table, so a locked contract hidden by
  // mistake would show up as a difference.
  expect(await rows.count()).toBe(await page.locator('#contracts .locked').count())

  await page.reload()
  // The list opens with the favourite, not with "View only", which was chosen last.
  await filter.getByText('Without a case').waitFor()
  // The set folds equal texts into one. An empty list fails too, as its set has no entry.
  expect(new Set(await rows.locator('th small').allInnerTexts())).toEqual(new Set(['Without a case']))

  await page.route('**/dispatcher--/call*', (route) => route.fulfill({ status: 500, body: 'Out of order' }))
  await filter.click()
  await star('withoutCase').click()
  // The message is put together from the body of the answer and its status. As the change failed,
  // the favourite must keep its star.
  await page.getByText('Out of order. (500)').waitFor()
  await filter.locator('.icon-fav').waitFor()

  const other = await signInOnWeb(system, { email: 'ben@example.org' })
  await other.getByRole('combobox', { name: 'Filter' }).getByText('All contracts').waitFor()
})

test('the list is sorted by a heading, which the keyboard reaches past the menu', async () => {
  const page = await signInOnWeb(system)
  // Amounts are compared as numbers; as text, "1.000" would come before "200".
  const totals = async () => (await page.locator('#contracts tbody .amount').allInnerTexts()).map(amountIn)
  await page.keyboard.press('Tab')
  // The first Tab stop skips the menu, so the next Tab lands on the filter.
  await page.keyboard.press('Enter')
  await page.keyboard.press('Tab')
  await page.locator('#contractFilter-button:focus').waitFor()
  const heading = page.getByRole('columnheader', { name: 'Total with VAT' })
  await heading.getByRole('button').press('Enter')
  const down = await totals()
  expect(down).toEqual(down.toSorted((a, b) => b - a))
  // This key goes to whatever has the focus, so it turns the order round only if the heading kept
  // the focus while the rows were sorted.
  await page.keyboard.press('Enter')
  expect(await totals()).toEqual(down.toSorted((a, b) => a - b))
})

test('with Ctrl a contract opens in a tab of its own, and the list shows later what was changed there', async () => {
  const page = await signInOnWeb(system)
  const opening = page.waitForEvent('popup')
  const row = page.getByRole('row', { name: 'WEB-108' })
  await row.getByRole('button', { name: 'Open', exact: true }).click({ modifiers: ['Control'] })
  const tab = await opening
  await tab.locator('#cafiName').fill('Renamed')
  await tab.locator('#saveButton').click()
  await tab.locator('#openContract').getByText('Renamed').waitFor()
  // Sorting by name comes before the refresh, so that the check below shows whether the order
  // outlasts the new rows.
  await page.getByRole('button', { name: 'Contract', exact: true }).click()
  // Headless tabs are all visible.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.getByRole('row', { name: 'Renamed' }).waitFor()
  const names = await page.locator('#contracts tbody th').allInnerTexts()
  expect(names).toEqual(names.toSorted((a, b) => a.localeCompare(b)))
  // The refreshed row must still open its contract, not just show the new name.
  await page.getByRole('row', { name: 'Renamed' }).getByRole('button').first().click()
  await page.locator('#openContract').getByText('Renamed').waitFor()
})
