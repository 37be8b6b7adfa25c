/** A condition report from its scheme to its documents. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { newReport, reportsIn } from '../server/conditionReport/report.ts'
import { schemes } from '../server/conditionReport/schemes.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import { closeBrowser, openDevice, signIn, startSystem, tablet } from './support.ts'

/**
 * Both tests run against this one server, in order, so what the first one stores is still there
 * for the second.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Reads the store again at each call, so a poll sees a report as it grows. Without a stored report
 * the callers fail on reading a property of undefined.
 */
const stored = () => reportsIn(system.world.store).get(sampleCaseId(1))!

test('an assessor checks a returned vehicle, and prints the report in two languages', async () => {
  const page = await (await openDevice(tablet)).newPage()
  // A string must match the whole button name, so "OK" hits no longer name. Playwright ignores
  // `exact` for a regular expression.
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const show = (name: string) => page.getByRole('tab', { name }).click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  const light = (position: string) => page.getByRole('checkbox', { name: `${position}: All right` })
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').first().click()
  await page.locator('.app-page__pages').click()
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Condition report' }).click()

  await field('Scheme').selectOption('Return of a leased vehicle')
  await tap('Start')
  await page.getByRole('tab', { name: 'Rates', selected: true }).waitFor()
  await show('General')
  await field('Contract number').fill('L-2031-17')
  await tap('Change languages')
  await page.getByRole('checkbox', { name: 'German' }).check()
  await tap('OK')
  // Closing the dialog does not prove that the server has the choice. The store is polled until
  // German and one other language are selected.
  await expect.poll(() => stored().locales.filter(({ selected }) => selected)).toHaveLength(2)

  await show('Outside')
  await light('Bonnet').click()
  await tap(/^Tyres and rims/)
  await page.getByRole('checkbox', { name: 'Signs of use' }).click()
  await page.locator('ion-modal').getByRole('button', { name: 'Close' }).click()
  // Bonnet was passed by its light and the tyres by a finding in the dialog. Both count as
  // checked, which makes 2 of the 8.
  await page.getByText('2 of 8 checked').waitFor()

  await show('Documents')
  // The two open positions are Keys and the service papers. "To the first" leads to the tab where
  // both can be tapped.
  await page.getByText('Mandatory positions not yet checked: 2').waitFor()
  await tap('To the first')
  await light('Keys').click()
  // The documents are asked for while the last light is still on its way.
  system.control.disturb('caseStateAssessmentItem', { kind: 'delay', milliseconds: 500 })
  await light('Papers and service record').click()
  await tap('Next: Documents')
  await tap('Create documents')
  await page.getByRole('button', { name: /Condition report, German/ }).waitFor()

  // The file comes straight from the store. The first document is expected in English, with
  // contract number, bonnet and tyres in this order; the `s` flag lets `.*` run across line
  // breaks.
  const printed = (await readPdf(system.world.store.getFile(stored().documents[0]!.id!)!.bytes)).join(' ')
  expect(printed).toMatch(/L-2031-17.*Bonnet\s+All right: no defects found.*Tyres and rims\s+Signs of use/s)
  // After the reload the values can no longer come from the open form. The delayed last light must
  // have been kept as well.
  await page.reload()
  expect(await field('Contract number').inputValue()).toBe('L-2031-17')
  await show('Accessories')
  expect(await light('Papers and service record').getAttribute('aria-checked')).toBe('true')
})

test('what is typed in a dead spot counts in the totals when the connection is back', async () => {
  // Replaces the report that the test before left in the same case. This happens before the page
  // opens, so the page loads the new one.
  reportsIn(system.world.store).set(sampleCaseId(1), newReport(schemes[1]!, 'en', 50))
  const device = await openDevice(tablet)
  const page = await device.newPage()
  const show = (name: string) => page.getByRole('tab', { name }).click()
  const editor = page.locator('.position-editor')
  const total = page.locator('.report-totals div', { hasText: 'Repair costs' })
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-state-assessment/${sampleCaseId(1)}`)
  await show('Inside')
  await page.getByRole('button', { name: /^Seats/ }).click()
  await show('Costs and photos')
  // The connection goes only once the fields are on the screen, so opening the editor does not
  // depend on it.
  await device.setOffline(true)
  await editor.getByLabel('Repair costs').fill('400')
  await editor.getByLabel('Loss of value').fill('200')
  const message = page.locator('ion-modal', { has: page.getByRole('heading', { name: 'The connection was lost' }) })
  await message.getByRole('button', { name: 'OK' }).click()
  // The message has to be gone before the editor behind it can be closed.
  await message.waitFor({ state: 'detached' })
  await editor.getByRole('button', { name: 'Close' }).click()
  await show('Documents')
  // Two amounts were typed, but the status speaks of one entry, under the name of their position.
  await page
    .getByRole('status')
    .filter({ hasText: /An entry is not saved\s*Seats/ })
    .waitFor()

  await device.setOffline(false)
  // Repair costs come to 400, not 600: the loss of value of 200 stays out of this total. Waiting
  // for it also gives the entries time to reach the store before that is read.
  await total.getByText('400,00 EUR').waitFor()
  expect(stored().positions.find(({ key }) => key === 'seats')).toMatchObject({
    repair_cost_total: 400,
    value_red_there_of_above_average: 200,
  })
})
