/** The newer result page: a row is left out, the calculation is printed and mailed, and a number leads to its drawing. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { findContract, listContracts } from '../server/offlineService/contracts.ts'
import { outboxOf } from '../server/outbox.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * The server runs in the test's own process, so the test can read the stored result and the outbox
 * directly and hold them against the page, the print and the mail.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('the total without a row stands on the page, in the print and in the mail', async () => {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === 'WEB-108')!
  // Reads the stored result instead of calculating, so it changes only when the server has saved a
  // new one.
  const total = () => findContract(store, id).result!.gross.toLocaleString('de', { minimumFractionDigits: 2 })
  // The copy gives an ArrayBuffer of just these bytes. A Node Buffer may be a view into a larger
  // shared one, whose other content would come along.
  const textOf = async (bytes: Uint8Array) => (await readPdf(new Uint8Array(bytes).buffer)).join(' ')
  const before = total()

  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-108', 'calculationResultPage')
  // It is in sight without scrolling.
  const totals = page.locator('.calcResultTotalsFirst')
  await totals.getByText('Total in EUR').waitFor()
  expect(await totals.getByText(before).boundingBox()).toMatchObject({ y: expect.toSatisfy((y: number) => y < 600) })
  await page.locator('#deselwork8080A').click()
  await page.locator('#btnActualize').click()
  // The store has to change first. Otherwise the next line would look for the old total, which is
  // already on the page.
  await expect.poll(() => total()).not.toBe(before)
  await totals.getByText(total()).waitFor()

  // A browser without a screen shows no PDF, so the answer is taken on its way.
  let printed = ''
  // Set on the context, so that it also catches a request from a new window. The real answer is
  // fetched and its text kept, and the browser gets an empty body.
  await page.context().route(/action=print&/, async (route) => {
    printed = await textOf(await (await route.fetch()).body())
    await route.fulfill({ body: '' })
  })
  await page.locator('#btnPrint').click()
  await page.locator('#printOK').click()
  // The click returns before the print has been read, so the text is polled until it is no longer
  // empty and holds the new total.
  await expect.poll(() => printed).toContain(total())

  await page.locator('#btnSendEmail').click()
  await page.locator('#txtEmail').fill('claims@example.org')
  await page.getByRole('textbox', { name: 'Message' }).fill('As agreed on the phone')
  await page.locator('#dlgBtnOk').click()
  await page.getByText('The e-mail was sent.').waitFor()
  const [mail] = outboxOf(store, 'nordlicht')
  expect(mail).toMatchObject({ recipients: ['claims@example.org'], body: expect.stringContaining('As agreed') })
  // The attachment is read from the stored file, so this checks the document that was sent and not
  // the one printed before.
  expect(await textOf(store.getFile(mail!.attachments[0]!.id)!.bytes)).toContain(total())

  await page.locator('#svCloseBtn').click()
  await page.getByRole('link', { name: '8010' }).first().click()
  // aria-current marks the menu entry of the open page, so this waits for the change of page
  // before the drawing is looked for.
  await page.locator('#menu_graphicalPartSelectionPage[aria-current]').waitFor()
  await page.locator('#zidAdMainSvg [data-trans="Roof panel"]').first().waitFor()
})
