/** The service catalogue on both pages of the part selection, and the two trial pages. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { chooseInMenu, goToPage, openContract, openInOlderPages, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Looks the contract up anew at each call, so a change made by the page is seen.
 */
const stored = () => listContracts(system.world.store, 'nordlicht').find(({ name }) => name === 'HH-4102')!

test('a package chosen on the older page is in the contract; the trial pages show it, delete a position, and colour a part', async () => {
  const page = await signInOnWeb(system)
  await openInOlderPages(page, 'HH-4102', 'graphicalPartSelectionPage')
  await page.locator('#ZAVID_001010[data-marked="both"] > .partBorders').waitFor()
  await page.locator('#btnVazeZavizi').click()
  await page.getByRole('checkbox', { name: 'Front brakes' }).click()
  await page.locator('#vazeZaviziApplyButton').click()
  // Only when the dialog is gone has the choice been applied; the positions are then read once,
  // without a poll. One tick adds three positions at the end of the contract.
  await page.locator('#vazeZaviziDialog').waitFor({ state: 'detached' })
  expect(
    stored()
      .positions.slice(-3)
      .map(({ processNumber }) => processNumber),
  ).toEqual([12070, 12071, 12090])

  await page.goto(`${system.address}/web/`)
  await openContract(page, 'HH-4102', 'trialModulesPage')
  await page.locator('#trialGallery .zidAdImgGallery').waitFor()
  await chooseInMenu(page, 'Repair info', 'Fixed-price services')
  // Only the brakes were picked in this test; the headlamp is listed along with them.
  await expect
    .poll(() => page.locator('#vazeZaviziDialog .headline').allTextContents())
    .toEqual(['Left headlamp', 'Front brakes'])
  await page.locator('#vazeZaviziCancelButton').click()

  await page.locator('#btnDamageScope').click()
  await page.locator('#zidAdDamageScope tbody').getByRole('checkbox').first().click()
  await page.locator('#zidAdActionButtons #btnDelete').click()
  // Both values must match in one position for it to count as still there. Other work on 1010 may
  // stay, and the message that follows does speak of paint on the front bumper.
  await expect
    .poll(() => stored().positions)
    .not.toContainEqual(expect.objectContaining({ processNumber: 1010, repairCode: 'E' }))

  await page.getByRole('dialog').filter({ hasText: 'still painted: Front bumper' }).locator('.zidAdDialogClose').click()
  // The message and the waiting sign have to be out of the way before the next page is opened.
  await page.locator('#zidAdWaiting').waitFor({ state: 'hidden' })
  await goToPage(page, 'trialSvgPage')
  const bumper = page.locator('#ZAVID_001010_outline')
  await page.locator('#ZAVID_001010 text').first().click()
  await page.getByRole('switch').check()
  await page.getByRole('button', { name: 'Save/Exit' }).click()
  // The browser gives the colour back in its rgb form. It is polled because the drawing changes
  // only after the dialog was saved.
  await expect.poll(() => bumper.evaluate(({ style }) => style.stroke)).toBe('rgb(19, 145, 242)')
})
