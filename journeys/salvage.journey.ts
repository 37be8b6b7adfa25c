/** Offering a damaged vehicle, and choosing among the bids. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/samples/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const stored = () => system.world.store.collection<CaseRecord>('case').get(caseId)!

test('an assessor offers a vehicle, and the bid that she chooses becomes its salvage value', async () => {
  system.world.lateWork.longestWait = 50
  const page = await (await openDevice(tablet)).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const choose = (name: string) => page.locator('ion-action-sheet').getByRole('button', { name }).click()
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').first().click()
  await page.locator('.app-page__pages').click()
  await choose('Salvage value')

  for (const name of ['CarTV', 'Carcasion', 'Regional buyers']) await page.getByRole('switch', { name }).click()
  await tap('Choose groups')
  await page.getByLabel('Buyers nationwide').check()
  await tap('OK')
  await page.locator('ion-modal').waitFor({ state: 'detached' })
  await page.getByLabel('Letter to attach').selectOption('Cover letter')
  await page.getByLabel('Postcode').fill('EC1A 1BB')
  await page.getByLabel('Country').selectOption('GB')
  await page.getByLabel('Hours after sending').fill('24')
  await page.getByLabel('Date', { exact: true }).click()
  await page.getByRole('textbox', { name: 'Bids until' }).fill('03/02/2099')
  await page.getByLabel('Time', { exact: true }).fill('14:30')

  // What was typed without a connection is sent when the page opens again.
  await page.getByLabel('Comment', { exact: true }).fill('Still rolls')
  await expect.poll(() => new Date(String(stored().salvage.valid_until)).getMinutes()).toBe(30)
  system.control.disturb('caseSalvage', { kind: 'fail', status: 500 })
  await page.getByLabel('Comment', { exact: true }).blur()
  await page.getByRole('dialog').waitFor()
  await page.reload()
  await expect
    .poll(() => stored().salvage)
    .toMatchObject({
      comment: 'Still rolls',
      location_postalcode: 'EC1A 1BB',
      location_country: { code: 'GB' },
      valid_for_hours: null,
      rr_template_code: 'cover-letter',
    })

  const headers = { 'Access-Token': system.control.received('caseSalvage').at(-1)!.token! }
  expect((await fetch(new URL(`/api/cases/${caseId}/salvage/schedule`, system.address), { headers })).status).toBe(200)
  await page.getByRole('tab', { name: 'Bids' }).click()
  const failing = page.getByRole('group', { name: 'Carcasion' })
  await failing.getByText('The exchange did not answer.').waitFor()
  await tap('Request to Carcasion')
  await choose('Fetch bids')
  await failing.getByRole('button', { name: 'List of bids' }).waitFor()
  await page.getByRole('group', { name: 'CarTV' }).getByText('Bids received').waitFor()

  const highest = page.locator('.salvage-bid').first()
  await highest.getByRole('heading').click()
  await highest.getByLabel('Favourite').check()
  const amount = await page.locator('.salvage-bids__value strong').innerText()
  const amounts = (stored().salvage.bids as { amount: number }[]).map((bid) => bid.amount)
  expect(stored().result.vehicle.price_salvage_gross).toBe(Math.max(...amounts))
  expect(amount.replaceAll(/\D/g, '')).toBe(`${Math.max(...amounts)}00`)
})
