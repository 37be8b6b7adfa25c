/*
 * Gets two documents of one case signed by two routes: a declaration directly from the documents
 * page, and a report through a dispatch job. Both routes open the signing page as a separate
 * browser page, which signAfter operates and closes before the main page goes on. The signed files
 * are then looked for in the case, first one and finally both, so the second route depends on the
 * first having finished.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => {
  system = await startSystem()
  system.world.lateWork.longestWait = 0
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('one document is signed from the signing tab, another from the form of a job', async () => {
  const device = await openDevice()
  const page = await device.newPage()
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const tap = (name: string | RegExp) => button(name).click()
  async function signAfter(opener: string, label: string): Promise<void> {
    // Listening has to begin before the click, or a page that opens quickly would be missed.
    const [signing] = await Promise.all([device.waitForEvent('page'), tap(opener)])
    await signing.getByRole('button', { name: label }).click()
    // The status appears once signing is done. Closing the page before that could cut the signing
    // short.
    await signing.getByRole('status').waitFor()
    await signing.close()
  }
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(3)}`)

  await tap('Pages of this case')
  await tap('Documents')
  await page.getByRole('region', { name: 'Birkental VVaG' }).getByRole('button', { name: 'New signature' }).click()
  await page.getByLabel('Declaration of assignment').check()
  await tap('Generate documents')
  await signAfter('Sign the documents', 'Sign')
  await button(/^Declaration of assignment – Birkental VVaG \(signed\)\.pdf/).waitFor()

  await page.getByRole('link', { name: 'Send', exact: true }).click()
  await button('Signed documents (1)').waitFor()
  await tap(/Birkental VVaG$/)
  await tap('New dispatch')
  await tap('Signature (inSign)')
  await page.getByLabel('Language of the signing page').selectOption('de')
  // An attribute without a value reads as an empty string, while a missing one gives null. The
  // separator in the list of languages must therefore be disabled.
  expect(await page.locator('option[value=SEPARATOR]').getAttribute('disabled')).toBe('')
  await tap('Attachments')
  await tap('Add documents')
  await tap(/^Reports/)
  await page.getByLabel('Assessment report').check()
  await tap('OK')
  // The button is German because the job's language was set to de above. The first signing page,
  // opened without that choice, had "Sign".
  await signAfter('Start signing', 'Unterschreiben')

  await tap('Signed documents (2)')
  // Polled, because the second signed file may be listed with a delay. Both the number and the
  // order count: the report first, then the declaration.
  await expect
    .poll(() => button(/\(signed\)/).allInnerTexts())
    .toEqual([expect.stringMatching(/^Assessment report/), expect.stringMatching(/^Declaration/)])
})
