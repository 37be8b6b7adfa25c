/*
 * Follows one dispatch by e-mail from recording the insurer to reading the PDF that was sent. On
 * the way it breaks things on purpose: the form's code fails to load, an address is incomplete,
 * and the server refuses to save a removal. Documents may be generated only after all of that is
 * put right. The result is then checked from the other end, in the outbox of the web interface,
 * where the PDF is fetched and its text compared with what was entered.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'
import { signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => {
  system = await startSystem()
  system.world.lateWork.longestWait = 0
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('an insurer is recorded, and gets letter and report as one PDF by e-mail', async () => {
  const page = await (await openDevice()).newPage()
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const tap = (name: string | RegExp) => button(name).click()
  // The same label can occur more than once in the document, so only the visible field is taken.
  // Otherwise the locator would match several elements and fail.
  const field = (label: string | RegExp) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(7)}`)

  await tap('Parties')
  await tap('Add a party')
  await field('Insurance company').check()
  await tap('OK')
  await tap(/Enter name and address/)
  await field('Name').fill('Küstenschutz AG')
  await field('Town').fill('Kiel')

  await tap('Pages of this case')
  await tap('Documents')
  await page.getByRole('link', { name: 'Send', exact: true }).click()
  await tap(/Küstenschutz AG/)
  await tap('New dispatch')
  // The star stands for the rest of the built file's name, which can change with each build. As
  // long as the route aborts, the form cannot load. It has to be lifted before "Try again", or the
  // second attempt would fail too.
  const formCode = '**/assets/EmailJobForm*'
  await page.route(formCode, (route) => route.abort())
  await tap('E-mail')
  await page.getByText('The dispatch could not be loaded.').waitFor()
  await page.unroute(formCode)
  await tap('Try again')

  // Neither without a recipient, nor beside a wrong one, nor with one that the server lacks is anything generated.
  await page.getByText('Enter a recipient first.').waitFor()
  await tap('Generate documents')
  await field(/^To/).fill('old@example.org claims@')
  await tap('Generate documents')
  await page.getByText('This is not an e-mail address.').waitFor()
  await page.locator('.waiting').waitFor({ state: 'detached' })
  await field(/^To/).fill('claims@kuestenschutz.example ')
  // Both addresses must have been saved before the failures begin. Then the removal of the old one
  // is the only change that the server lacks.
  await expect.poll(() => system.control.received('caseDistributionJobs', 'PATCH').length).toBe(2)
  // With Infinity the saves go on failing until heal is called, so no repeated attempt can slip
  // the removal through early.
  system.control.disturb('caseDistributionJobs', { kind: 'fail', status: 500 }, Infinity)
  await tap(/old@example.org/)
  await tap('OK')
  await tap('Generate documents')
  await page.getByText('The server does not have all of your entries.').waitFor()
  await tap('OK')
  system.control.heal()
  // Proves that none of the three attempts to generate, without a recipient, with a wrong one and
  // with an unsaved change, got as far as the server.
  expect(system.control.received('caseDistributionPrepare')).toEqual([])

  await field('Merge into one PDF').click()
  await tap('Attachments')
  await tap('Add attachments')
  await tap(/^Reports/)
  await field('Assessment report').check()
  await tap(/^Letters/)
  await field('Cover letter').check()
  await tap('OK')
  // The report was added first, but Home moves the letter to the top. The merged PDF follows this
  // order, and reading it as letter, then report, depends on it.
  await button('Move Cover letter').press('Home')
  // The job has been read again, and the server still has the removed address.
  expect(await page.getByText('old@example.org').count()).toBe(0)
  await tap('Edit text')
  await page.locator('[contenteditable=true]').getByText('Dear Sir or Madam,').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' as agreed by phone')
  await tap('OK')

  await tap('Generate documents')
  await button('HH-4090.pdf').waitFor()
  await tap('Send now')
  await page.getByText(/Finished on .* by Anna Lindner/).waitFor()

  const outbox = await signInOnWeb(system)
  await outbox.getByRole('button', { name: 'Outbox' }).click()
  const address = await outbox.getByRole('link', { name: 'HH-4090.pdf' }).getAttribute('href')
  // The lookahead searches the whole text, line breaks included, and fails the match if old@
  // occurs anywhere. Only then is the insurer's address looked for.
  expect(await outbox.locator('body').innerText()).toMatch(/^(?![^]*old@)[^]*claims@kuestenschutz\.example/)
  // The fetch runs inside the page, so it is made with that page's session. The bytes come back as
  // plain numbers and are turned into a Uint8Array again here.
  const bytes = await outbox.evaluate(
    async (link) => [...new Uint8Array(await (await fetch(link!)).arrayBuffer())],
    address,
  )
  const [letter, report] = await readPdf(Uint8Array.from(bytes))
  expect(letter).toMatch(/^Cover letter .*Küstenschutz AG Kiel.*as agreed by phone.*the vehicle HH-HL 52E/)
  expect(report).toMatch(/^Assessment report .*Number plate HH-HL 52E.*Repair cost with tax 846,46 EUR/)
})
