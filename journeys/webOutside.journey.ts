/** Where the work leaves the web pages: on paper, and to another site that shows them in a frame. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { closeBrowser, startSystem } from './support.ts'
import { amountIn, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Opens a contract inside the frame of the other site. The total is read from the list first,
 * because the row is gone once the link is followed, and serves as the reference for both ways
 * out.
 */
async function openOutside(name: string) {
  const page = await signInOnWeb(system)
  const row = page.getByRole('row').filter({ hasText: name }).first()
  const total = amountIn(await row.locator('.amount').innerText())
  await row.getByRole('button', { name: 'Other ways' }).click()
  await row.getByRole('link', { name: 'Open inside another site' }).click()
  return { page, frame: page.frameLocator('iframe'), total }
}

/** The button stands on the last page of the flow. */
async function finish(frame: FrameLocator): Promise<void> {
  // Goes by position and not by name, so it needs the main menu to end with the page that has the
  // button.
  await frame.locator('#ulMainMenu a').last().click()
  await frame.getByRole('button', { name: 'Finish' }).click()
}

/**
 * The messages are shown on the surrounding page, not in the frame.
 */
const messagesOf = (page: Page) => page.locator('#outsideMessages').innerText()

test('inside another site the user prints the calculation and finishes, both with the total of the list', async () => {
  const { page, frame, total } = await openOutside('WEB-101')
  await frame.locator('#menu_graphicalPartSelectionPage').click()
  await frame.locator('#zidAdActBtn_print').click()
  // The dialog has the whole window, not only the frame.
  await page.getByLabel('Parts list').check()
  // Listens on the whole context, so the request is caught even if the document opens in another
  // window.
  const opening = page.context().waitForEvent('request', (request) => request.url().includes('/_WEB-101.pdf'))
  await page.locator('#dlgBtnOk').click()
  // The page's own request object shares the browser's cookies, so the document is fetched as the
  // signed-in user.
  const pdf = await page.request.get((await opening).url())
  const words = (await readPdf(await pdf.body())).join(' ')
  // Paper shows the amount in Swiss notation, 1234.5 as 1’234.50, while the message further down
  // carries it as 1234.50.
  expect(words).toContain(`Repair cost ${total.toLocaleString('en-CH', { minimumFractionDigits: 2 })}`)
  expect(words).toContain('Parts list')

  await finish(frame)
  await page.getByText('The work is finished').waitFor()
  expect(await messagesOf(page)).toContain(`<gross>${total.toFixed(2)}</gross>`)
})

test('the claims product hears of the saving, and finds the end of the work in its address', async () => {
  const { page, frame } = await openOutside('WEB-101')
  await frame.locator('#contractOpeningForm').waitFor()
  await page.getByLabel('Act as the claims product').click()
  // Acting as the other product loads a new address. Steps in the frame must wait for it, or they
  // would land in the page being replaced.
  await page.waitForURL(/zelkora/)
  await frame.locator('#menu_graphicalPartSelectionPage').click()
  await frame.locator('#zidAdActBtn_print').waitFor()
  await finish(frame)
  await page.getByText('The work is finished').waitFor()
  // The saving is reported after a result. The s flag lets the pattern run across the lines
  // between the two messages.
  expect(await messagesOf(page)).toMatch(/result.*saveResult/s)
  // The mark stands in the address of the outer page, where the surrounding site can read it.
  expect(page.url()).toContain('#ready=')
})
