/** The result in a window too small for its side bar, and what goes with it: settings, traffic light, invalid processes. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract, type Contract } from '../server/offlineService/contracts.ts'
import { closeBrowser, openDevice, startSystem } from './support.ts'
import { chooseInMenu, openContract, signInOnWeb } from './webSupport.ts'

/**
 * One server serves all tests of this file. Each test makes its own contract of the same name, and
 * `findContract` with '1' then reads the one in use.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Position number 1 goes with `lastNumber` 1 in `openWith`. The process number decides whether the
 * part has a price: 8010 gets one, 11140 does not.
 */
const openWithReplaced = (processNumber: number, processName: string) =>
  openWith([{ lnr: 1, type: 1, processNumber, processName, repairCode: 'E' }])

/**
 * The contract must be in the store before the sign-in, as the page opens it by name. The window
 * of 900 by 560 is small enough for the floating result to take the place of the side bar.
 */
async function openWith(positions: Contract['positions']) {
  // `lastNumber` is the count of positions, which is right only while they are numbered from 1
  // without gaps. An empty list gives 0.
  createContract(system.world.store, '1', { name: 'Small window', positions, lastNumber: positions.length })
  const page = await signInOnWeb(system, { device: await openDevice({ width: 900, height: 560 }) })
  await openContract(page, 'Small window')
  return page
}

test('the chosen totals and buttons are there again after a new start', async () => {
  const page = await openWithReplaced(8010, 'Roof')
  const floating = page.locator('#zidAdStickyCalcResult')
  // The total is read from the page and then looked for in the floating result, so the test holds
  // no amount of its own.
  const net = await page.locator('.zidAdNetTotal').innerText()
  await floating.locator('[data-row="totalNet"]', { hasText: net }).waitFor()

  await floating.getByRole('button', { name: 'Choose totals' }).click()
  await page.getByRole('checkbox', { name: 'Parts' }).uncheck()
  // The wait begins before the click, as an answer that comes earlier would be missed. Requests
  // without a body give undefined, which `?? false` turns into no match.
  const stored = page.waitForResponse((response) => response.request().postData()?.includes('totalGross') ?? false)
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await chooseInMenu(page, 'Settings', 'Customise toolbar')
  await page.getByRole('checkbox', { name: 'Vehicle valuation' }).check()
  const sent = page.waitForResponse((response) => response.request().postData()?.includes('saveToolbar') ?? false)
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await page.locator('#zidAdActBtn_evaluation').waitFor()
  // Both choices must have been answered before the reload, which could otherwise cut off a
  // request under way and bring the old settings back.
  await Promise.all([stored, sent])

  await page.reload()
  await page.locator('#zidAdActBtn_evaluation').waitFor()
  // Once this row is drawn, a count of 0 for the parts means that they are left out, not that the
  // rows are still to come.
  await floating.locator('[data-row="work"]').waitFor()
  expect(await floating.locator('[data-row="parts"]').count()).toBe(0)
  await floating.getByRole('button', { name: 'Close' }).click()
  await floating.waitFor({ state: 'hidden' })
  // Closing only hides the sum, and this button brings it back.
  await page.locator('#btnZidadInterimResult').click()
  await floating.waitFor()
})

test('the traffic light follows the facts of the vehicle', async () => {
  const page = await openWithReplaced(8010, 'Roof')
  const light = (colour: string) => page.locator(`.zidAdEvaluation img[src*="small_${colour}"]`)
  // Clicking the light of the colour `from` opens the entry, so each call also proves what the
  // call before has led to.
  const enter = async (from: string, mileage: string) => {
    await light(from).click()
    // It takes the cursor when it opens.
    if (from === 'error') await page.locator('.ui-datepicker').waitFor()
    await page.locator('#evalFirstPermission').fill('01.03.2021')
    await page.locator('#evalMileage').fill(mileage)
    await page.locator('#evalMileage').press('Enter')
  }
  // From "error", 10000 km turns the light green, which the next call needs to find. From there
  // 900000 km turns it red.
  await enter('error', '10000')
  await enter('green', '900000')
  await light('red').waitFor()
  const { vehicleDetails } = findContract(system.world.store, '1')
  // The date typed as 01.03.2021 is stored as 2021-03-01, day and month in their right places, and
  // the mileage as a number.
  expect(vehicleDetails).toEqual({ firstRegistration: '2021-03-01', mileage: 900_000 })
})

test('a part without a price becomes a manual position in one save, and its tab gives way', async () => {
  const page = await openWithReplaced(11_140, 'Tow bar')
  await page.locator('#btnInvalidProcesses').click()
  await page.locator('#zidAdInvalidProcessesTable .calcResultLink').waitFor()
  await page.getByRole('button', { name: 'Turn into a manual position' }).click()
  // The catalogue's work stays.
  await expect.poll(() => page.getByRole('textbox', { name: 'Working time' }).inputValue()).toMatch(/^3[.,]20?$/)
  await page.getByLabel('Price, net (EUR)').fill('450')
  // Counted just before OK, so that saves made while the page was opened don't matter. The last
  // line then asks for exactly one more.
  const saves = system.control.received('saveAndRecalculate').length
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await page.locator('#zidAdMainSvg').waitFor()
  // With the only part without a price turned into a manual position, nothing invalid is left and
  // the button goes.
  await page.locator('#btnInvalidProcesses').waitFor({ state: 'hidden' })
  expect(findContract(system.world.store, '1').positions).toMatchObject([{ processName: 'Tow bar', price: 450 }])
  // The typed price makes up the parts, while the labour still comes from the working time that
  // was taken over.
  expect(findContract(system.world.store, '1').result).toMatchObject({ labor: 396.8, parts: 450 })
  expect(system.control.received('saveAndRecalculate')).toHaveLength(saves + 1)
})

test('a finger closes the floating sum also while there is no result', async () => {
  // Without positions there is nothing to calculate, yet the floating sum is open and must react
  // to touch.
  const page = await openWith([])
  await page.locator('#zidAdCalcResultClose').tap()
  await page.locator('#zidAdStickyCalcResult').waitFor({ state: 'hidden' })
})

test('the closed sum tells its rows as a tooltip, and the calendar of the light leaves its field in sight', async () => {
  const page = await openWithReplaced(8010, 'Roof')
  // Read while the sum is open, to be compared with the tooltip that takes its place after
  // closing.
  const net = await page.locator('.zidAdNetTotal').innerText()
  await page.locator('#zidAdCalcResultClose').click()
  await page.locator('.zidAdNetTotal').hover()
  await page.locator('.zidAdStickyResultTooltip [data-row="totalNet"]', { hasText: net }).waitFor()
  await page.locator('.zidAdEvaluation').click()
  await page.locator('.ui-datepicker').waitFor()
  // A trial click runs the checks of a real one without clicking. It fails when the calendar
  // covers the field.
  await page.locator('#evalFirstPermission').click({ trial: true })
})

test('the warning leads to a part without a price, whose details take one', async () => {
  const page = await openWithReplaced(11_140, 'Tow bar')
  const warning = page.getByRole('img', { name: /could not be calculated/ })
  await warning.click()
  const buttons = page.locator('#zidAdInvalidProcessesTable tbody button')
  // Only the next check of the equipment fails. The page must show the server's text, and the same
  // button must work when clicked again.
  system.control.disturb('checkEquipmentForProcesses', { kind: 'fail', status: 500, body: 'Out of order' })
  await buttons.nth(1).click()
  await page.getByText('Out of order').waitFor()
  await buttons.nth(1).click()
  await page.getByRole('button', { name: 'OK', exact: true }).click()

  // The first button of the row opens the details of the part, the second one the check above.
  await buttons.first().click()
  await page
    .getByRole('dialog')
    .getByRole('textbox', { name: /^Price/ })
    .fill('450')
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await warning.waitFor({ state: 'hidden' })
  // The part keeps its process number and gains the price, so it has not become a manual position.
  // The store is polled as the save may still be under way.
  await expect
    .poll(() => findContract(system.world.store, '1').positions)
    .toMatchObject([{ processNumber: 11_140, price: 450 }])
})
