/** The result beside the drawing, on the web. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { chooseInMenu, openContract, openPart, signInOnWeb } from './webSupport.ts'

/**
 * One server, started once, serves the tests here, so its store carries over from one to the next.
 * Each test therefore creates the contract it needs first, then signs in and opens it by name.
 * Checks go either to the page or, through findContract, straight to the store.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  // The browser goes first, so that no open page is still talking to the server while that shuts
  // down.
  await closeBrowser()
  await system.close()
})

async function markDoor(page: Page, work: string): Promise<void> {
  await openPart(page, 'Front door')
  await page
    .getByRole('checkbox', { name: `${work}: select` })
    .first()
    .click()
  // Without exact, Playwright takes a name as a part of the text in any case, and "OK" would also
  // fit a button such as "Look up".
  await page.getByRole('button', { name: 'OK', exact: true }).click()
}

test('the side bar follows the work, shows no old amounts after a failure, and gives way to the sum in a small window', async () => {
  createContract(system.world.store, '1', { name: 'Empty contract' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Empty contract')
  const [positions, summary] = [
    page.locator('#zidAdCalcResultPositionsData'),
    page.locator('#zidAdCalcResultSummaryData'),
  ]
  await summary.getByText('Nothing calculated yet').waitFor()

  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  await markDoor(page, 'Replace')
  await positions.getByText('Front door').first().waitFor()
  // A locator is looked up again at each use, so the same constant gives the old amount now and
  // the new one after the second calculation.
  const net = summary
    .locator('.calcResultTotals tr', { hasText: /without|net/i })
    .locator('td')
    .last()
  const first = await net.innerText()

  // Has to be in place before the OK below, because that click starts the save which is meant to
  // fail.
  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  await openPart(page, 'Front door')
  // German notation: the dot groups thousands and the comma starts the decimals, so this is 1234.5
  // and comes back as 1.234,50.
  await page.getByLabel('Price, net (EUR)').fill('1.234,5')
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await page.getByText('Out of order').waitFor()
  await summary.getByText('Positions have changed').waitFor()
  // count() answers at once and doesn't retry. The wait for the notice above makes sure that the
  // failure has already reached the bar.
  expect(await page.locator('#zidAdCalcResultSide table, #zidAdCalcResultBottom table').count()).toBe(0)
  await summary.getByRole('button', { name: 'Calculate' }).click()
  // The new price must be in sight before the net sum is read, since innerText would just as well
  // return the old one.
  await positions.getByText('1.234,50').first().waitFor()
  const second = await net.innerText()
  expect(second).not.toBe(first)

  await page.setViewportSize({ width: 900, height: 560 })
  const total = page.locator('#zidAdTbCalcResult')
  // Ties the toolbar to the sum read in the larger window, and also gives the layout time to
  // change before isVisible, which doesn't wait.
  await total.filter({ hasText: `${second} EUR` }).waitFor()
  expect(await summary.isVisible()).toBe(false)

  // Its sign can't be fetched any more.
  await page.context().setOffline(true)
  await openPart(page, 'Front door')
  await page.getByLabel('Price, net (EUR)').fill('99')
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  const sign = total.getByRole('img', { name: 'Positions have changed' })
  // A broken picture is still an element with a name, but its naturalWidth is 0. Only a greater
  // width proves that the sign was really loaded while offline.
  await expect.poll(() => sign.evaluate((picture) => (picture as HTMLImageElement).naturalWidth)).toBeGreaterThan(0)
})

test('a calculated row is left out in the positions, and the summary follows', async () => {
  // Without "as const" TypeScript would widen the type to number, since the array is declared
  // apart from the call that takes it.
  const positions = [{ lnr: 1, type: 1 as const, processNumber: 8010, repairCode: 'E' }]
  createContract(system.world.store, '1', { name: 'Roof', positions })
  const page = await signInOnWeb(system)
  await openContract(page, 'Roof')
  const boxes = page.locator('#zidAdCalcResultPositionsData .calcResultDeselCheckbox')
  const totals = page.locator('#zidAdCalcResultSummaryData .calcResultTotals')
  const before = await totals.innerText()
  await boxes.first().click()
  // The tick is taken back and set again, so the save below also covers a row that has been
  // through an undo.
  await page.locator('#btnUndo').click()
  expect(await boxes.first().isChecked()).toBe(false)
  await boxes.first().click()
  await page.locator('#btnSave').click()
  await expect.poll(() => totals.innerText()).not.toBe(before)
})

async function openRoofAndTowBar(): Promise<Page> {
  const positions = [8010, 11_140].map((processNumber, index) => ({
    lnr: index + 1,
    type: 1 as const,
    processNumber,
    repairCode: 'E',
  }))
  // lastNumber matches the highest lnr given above: two positions, numbered 1 and 2.
  createContract(system.world.store, '1', { name: 'Roof and tow bar', positions, lastNumber: 2 })
  const page = await signInOnWeb(system)
  await openContract(page, 'Roof and tow bar')
  return page
}

test('a tick that waits outlasts another part number and the valuation', async () => {
  const page = await openRoofAndTowBar()
  const panel = page.locator('#zidAdCalcResultPositionsData')
  const boxes = panel.locator('.calcResultDeselCheckbox')
  // A row that is left out is stored as a position of type 4, so counting these in the store shows
  // which ticks have arrived there.
  const leftOut = () => findContract(system.world.store, '1').positions.filter(({ type }) => type === 4).length

  await boxes.first().click()
  await panel.getByRole('link', { name: '508 101 00' }).click()
  await page.locator('#forPartTable').getByText('Rundkreis').click()
  await page.locator('#btnPartSearchOK').click()
  await panel.getByRole('link', { name: 'RK-50810100' }).waitFor()
  // Read once, without polling: when the new part number is shown, the earlier tick must already
  // be stored, although nobody pressed save.
  expect(leftOut()).toBe(1)

  // first() now stands for another row, as the count shows by rising to 2 instead of falling back
  // to 0.
  await boxes.first().click()
  await chooseInMenu(page, 'Vehicle', 'Vehicle valuation')
  await expect.poll(leftOut).toBe(2)
})

test('on a tablet that was turned the positions end above the foot of the page, and invalid ones show their names', async () => {
  const page = await openRoofAndTowBar()
  await page.locator('#zidAdZavInvalidPos').click()
  const name = page.locator('#zidAdInvalidProcessesTable tbody td').last()
  await name.waitFor()
  await page.setViewportSize({ width: 768, height: 1024 })
  const box = async (selector: string) => (await page.locator(selector).boundingBox())!
  // The layout follows the new window size with a delay. Measuring before the band has become
  // narrower than 768 would compare the old positions.
  await expect.poll(async () => (await box('#zidAdCalcResultBottom')).width).toBeLessThan(768)
  const [band, foot, tab, cell] = [
    await box('#zidAdCalcResultBottom'),
    await box('#footer'),
    await box('#zidAdInvalidProcesses'),
    (await name.boundingBox())!,
  ]
  // A soft check lets the test go on when it fails, so one run reports on both the band and the
  // names.
  expect.soft(band.y + band.height).toBeLessThanOrEqual(foot.y)
  expect(cell.x + cell.width).toBeLessThanOrEqual(tab.x + tab.width)
})
