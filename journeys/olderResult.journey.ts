/** The older result page, from the list of contracts. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { newDoor } from '../server/calculation/testing/testContract.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem, tablet } from './support.ts'
import { goToPage, openInOlderPages, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a contract is calculated on entry, after a failure by the button, and its parts lead into the part selection', async () => {
  const { store } = system.world
  // Numbers the positions from 1, since the index starts at 0.
  const positions = newDoor.map((position, index) => ({ ...position, lnr: index + 1 }))
  createContract(store, '1', { name: 'New door', positions, lastNumber: 2, result: null })
  // Set before the page opens, because the page calculates by itself when a contract has no
  // result.
  system.control.disturb('recalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  const page = await signInOnWeb(system)
  await openInOlderPages(page, 'New door', 'calculationResultPage')
  await page.getByText('The result is out of date').waitFor()

  // The failure is used up by the entry, so this second calculation goes through.
  await page.getByRole('button', { name: 'Recalculate' }).click()
  // The page writes the amount the German way, while the store holds the plain number 1507.02.
  await expect.poll(() => page.locator('#summaryTotalGross').allTextContents()).toEqual(['1.507,02'])
  expect(findContract(store, 1).result?.gross).toBe(1507.02)

  await page.locator('#tblSparePartMain').getByRole('link', { name: '5010' }).click()
  // The number of the part travels in the address, which is how the part selection learns what to
  // show.
  await page.waitForURL(/graphicalPartSelectionPage.*dvn=5010/)
})

test('a double request is confirmed; in another contract a discount is left out and the alternative parts are chosen', async () => {
  const page = await signInOnWeb(system)
  await openInOlderPages(page, 'WEB-107', 'calculationResultPage')
  // The result of this contract appears only after the question has been confirmed.
  await page.locator('#dRok').click()
  await page.locator('#tblLacquering').waitFor()

  await goToPage(page, 'contractListPage')
  await openInOlderPages(page, 'WEB-108', 'calculationResultPage')
  await page.getByRole('checkbox', { name: 'Discount 2 %', exact: true }).uncheck()
  await page.getByRole('button', { name: 'Recalculate' }).click()
  await expect.poll(() => findContract(system.world.store, 600_008).result?.totalDiscount).toBe(0)
  // Read only after the discount has gone from the stored result; earlier it would still be the
  // old total, and the page would be compared with that.
  const gross = findContract(system.world.store, 600_008).result!.gross.toLocaleString('de', {
    minimumFractionDigits: 2,
  })
  await expect.poll(() => page.locator('#summaryTotalGross').allTextContents()).toEqual([gross])

  await page.getByRole('radio', { name: 'SPO' }).click()
  await page.locator('#pnlSPOContent').getByText('With original parts only').waitFor()
})

test('a tablet shows the amount that is taken off for wear, however it is held', async () => {
  const page = await signInOnWeb(system, { language: 'de' })
  await openInOlderPages(page, 'WEB-110', 'calculationResultPage')
  // The last cell of the last row stands furthest to the right, so it is the first to be cut off
  // on a narrow screen.
  const amount = page.locator('#tblSparePartMain tbody td').last()
  // The second size swaps width and height, as when the tablet is turned.
  for (const size of [tablet, { width: tablet.height, height: tablet.width }]) {
    await page.setViewportSize(size)
    await expect
      .poll(async () => {
        const { x, width } = (await amount.boundingBox())!
        // This is the right edge of the cell. It has to lie inside the width of the screen, and
        // the poll gives the layout time to settle after turning.
        return x + width
      })
      .toBeLessThan(size.width)
  }
})
