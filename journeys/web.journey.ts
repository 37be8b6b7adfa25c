/** The web pages around the contracts: the way in, the list and the outbox. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { addToOutbox } from '../server/outbox.ts'
import { scriptSent } from './bench/timing.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb, submitSignIn } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a page asks for the sign-in when that has ended, and then goes on where it was', async () => {
  const page = await signInOnWeb(system, { email: 'carla@example.org', company: 'Nordlicht Gutachten', language: 'de' })
  await page.getByRole('button', { name: 'Neuer Vorgang' }).click()
  const name = await page.locator('#openContract b').innerText()
  // The address is kept while the contract is open, to come back to it after the sign-out.
  const address = page.url()
  await page.getByRole('link', { name: 'Abmelden' }).click()
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor()

  await page.goto(address)
  // A refused sign-in must not lose the address: the successful one after it still has to lead to
  // the contract.
  await submitSignIn(page, 'nobody@example.org')
  await page.getByText('E-Mail-Adresse oder Passwort ist falsch.').waitFor()
  await submitSignIn(page, 'carla@example.org', 'Nordlicht Gutachten')
  await page.locator('#openContract').getByText(name).waitFor()

  // A second user cannot open the page by the address of the first, yet finds the contract in the
  // list and can open it from there.
  const other = await signInOnWeb(system, { email: 'ben@example.org' })
  await other.goto(address)
  await other.getByText('This page is no longer open').waitFor()
  await other.getByRole('link', { name: 'Go to the contracts' }).click()
  await other.getByRole('row', { name }).waitFor()
})

test('a page without the part selection loads at most 120 KB of script', async () => {
  const page = await signInOnWeb(system)
  await page.locator('#contracts').waitFor()
  // Scripts that are loaded late count too, so the network has to be quiet before the sum is
  // taken.
  await page.waitForLoadState('networkidle')
  const kilobytes = await scriptSent(page)
  // The lower limit guards the measurement itself: a sum near zero would meet the upper limit
  // without having measured anything.
  expect(kilobytes).toBeGreaterThan(10)
  expect(kilobytes).toBeLessThanOrEqual(120)
})

test('every sample contract opens, and a closed case says that it is for viewing', async () => {
  const page = await signInOnWeb(system)
  // The set reduces the third column to its distinct texts, so one contract per kind is opened
  // rather than each row.
  const kinds = new Set(await page.locator('#contracts tbody td:nth-child(3)').allInnerTexts())
  // Guards the loop below, which would pass without opening anything if the list were empty.
  expect(kinds.size).toBeGreaterThan(5)
  for (const kind of kinds) {
    // A cell can hold several lines of text. The last one is what the contract is looked up by.
    await openContract(page, kind.split('\n').at(-1)!)
    await page.locator('#zidAdMainPanel button:visible').first().waitFor()
    // The next contract is opened from the list, so each round has to end there.
    await goToPage(page, 'contractListPage')
  }
  await openContract(page, 'HH-4079')
  await page.getByText('View only.').waitFor()
  await page.locator('#btnCostRates').click()
  await page.frameLocator('#zidadActivityRelatedIframe').getByLabel('Bodywork, Level 1').waitFor()
  // The rates can be looked at in the frame, but Save must be disabled because the case is closed.
  await page.getByRole('button', { name: 'Save', exact: true, disabled: true }).waitFor()
})

test('the outbox shows what was sent, without what could run, and hands out the attachments', async () => {
  // The body holds a script, an event handler and an attribute that looks like a command to the
  // page. The subject holds angle brackets, which must appear as plain text.
  addToOutbox(system.world.store, {
    clientId: 'nordlicht',
    channel: 'E-mail',
    recipients: ['claims@example.org'],
    subject: 'Report <HH-4102>',
    body: '<p onclick="steal()" data-action="page.leave">Dear <b>all</b></p><script>steal()</script>',
    attachments: [{ filename: 'report.txt', type: 'text/plain', bytes: Buffer.from('Total') }],
  })
  const page = await signInOnWeb(system)
  await page.getByRole('button', { name: 'Outbox' }).click()
  await page.getByRole('heading', { name: 'Report <HH-4102>' }).waitFor()
  // The exact markup is compared: harmless formatting stays, while the script with its content and
  // both attributes are gone.
  expect(await page.locator('.sentBody').innerHTML()).toBe('<p>Dear <b>all</b></p>')
  const address = await page.getByRole('link', { name: 'report.txt' }).getAttribute('href')
  // Fetched from within the page, so that the relative address resolves and the session's cookies
  // go along.
  expect(await page.evaluate(async (address) => (await fetch(address!)).text(), address)).toBe('Total')
})
