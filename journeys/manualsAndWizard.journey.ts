/** The repair manuals and the decision wizard of the web part selection. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { closeBrowser, startSystem } from './support.ts'
import { chooseInMenu, openContract, signInOnWeb } from './webSupport.ts'

/**
 * Both tests use this one server and page, so the second starts from wherever the first left the
 * page.
 */
let system: RunningServer
let page: Page
beforeAll(async () => {
  system = await startSystem()
  // Made before the sign-in, so that it exists when openContract looks for it. The first test
  // later finds it in the store by the id 1.
  createContract(system.world.store, '1', { name: 'Empty contract' })
  page = await signInOnWeb(system)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openContract(page, 'Empty contract')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('the manuals of parts open from their dialog, which keeps the choice; a PDF leads to the next', async () => {
  await page.locator('#zidAdMainSvg [data-trans="Door handle"]').first().waitFor()
  await page.locator('#btnRectSel').click()
  const drawing = (await page.locator('#zidAdMainSvg').boundingBox())!
  // These two clicks set opposite corners of the selection, 5 pixels in from the top left and 30
  // in from the bottom right, so it spans nearly the whole drawing.
  await page.mouse.click(drawing.x + 5, drawing.y + 5)
  await page.mouse.click(drawing.x + drawing.width - 30, drawing.y + drawing.height - 30)
  await page.getByRole('checkbox', { name: 'Replace: Door handle' }).first().click()
  await page.locator('#btnQuickSelRepairManuals').click()
  await button('Accept').click()
  await button('Front door: remove and refit').click()
  await page.getByRole('link', { name: 'Safety notes' }).waitFor()
  expect(await page.getByLabel('The chosen parts').isChecked()).toBe(true)
  // The replacement ticked before the manuals were opened has to reach the store. Saving runs on
  // its own time, hence the poll.
  await expect.poll(() => findContract(system.world.store, 1).positions).toHaveLength(1)

  await page.getByLabel('This vehicle').check()
  await button('Glass').click()
  expect(await button('Heated windscreen: test').count()).toBe(0)
  await button('Windscreen: replace').click()
  // A frame locator is looked up anew at each use, so it still works after the viewer has loaded
  // another document.
  const pdf = page.frameLocator('#repairManualsViewerPDF')
  await pdf.locator('.linkAnnotation a').first().click()
  await pdf.getByText('Park the empty car').waitFor()
  await page.locator('.breadcrumb_renault').getByRole('link', { name: 'Windscreen: replace' }).click()
  await pdf.getByText('Remove wiper arms').waitFor()
})

test('the wizard keeps its entries over a failed save and an exit, and prints its outcome', async () => {
  const openWizard = async (): Promise<void> => {
    await chooseInMenu(page, 'Notes and reports', 'Decision wizard')
    // While the container is inert it takes no input, so filling a field earlier would come to
    // nothing.
    await page.locator('#dwPageContainer:not([inert]) .dwPage').waitFor()
  }
  const saveAndExit = async (): Promise<void> => {
    await button('Save and exit').click()
    await page.locator('#decisionWizard-dialog').waitFor({ state: 'detached' })
  }
  await openWizard()
  await page.locator('#dwPanel').fill('Door <left>')
  await page
    .locator('#dwAttachments')
    .setInputFiles({ name: 'a.pdf', mimeType: 'application/pdf', buffer: Buffer.alloc(1536) })
  system.control.disturb('save', { kind: 'fail', status: 500, body: 'Out of order' })
  // Clicked directly, because saveAndExit waits for the dialog to go, and after a failed save it
  // has to stay. The repeated save is expected to pass without healing the server.
  await button('Save and exit').click()
  await page.getByText('Out of order').waitFor()
  await saveAndExit()

  await openWizard()
  // The attachment holds 1536 bytes, and 1536 / 1024 gives 1.5 KB.
  await page.getByRole('cell', { name: '1.5 KB' }).waitFor()
  await page.locator('#btnNextPage').click()
  await page.locator('#btnYes2').click()
  await page.locator('#btnShowResult').click()
  await page.locator('#btnPrintDW:enabled').waitFor()
  await saveAndExit()

  await openWizard()
  await page.locator('.dwResultPageListItem.dwBorder', { hasText: 'Replace' }).waitFor()
  // The wait begins before the click, or a quick request could pass unnoticed.
  const printing = page.context().waitForEvent('request', (request) => request.url().includes('.pdf'))
  await page.locator('#btnPrintDW').click()
  // page.request shares the cookies of the page, so this second fetch is made as the signed-in
  // user.
  const printed = await page.request.get((await printing).url())
  // The angle brackets typed on the first page of the wizard have to arrive as plain text.
  expect((await readPdf(await printed.body()))[0]).toMatch(/Replace: .*Door <left> .*a\.pdf.*creased\? .*Yes/)
})
