/** The Italian result is edited in place. The total that shows while typing is the one that the contract gets. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { calculate } from '../server/calculation/calculate.ts'
import { findContract, listContracts } from '../server/offlineService/contracts.ts'
import { storedFile } from './storedCases.ts'
import { closeBrowser, openDevice, phone, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * One server runs for all three tests, so what one test saves is still there for the next: the
 * second test edits WEB-104 and the third opens it again.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// The browser goes first, so that no open page is left talking to a server that has already
// closed.
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Looks the id up once but reads the contract from the store on each call, so `stored()` and
 * `gross()` show the state after the latest save. A name the client does not have makes the
 * destructuring throw, which ends the test at once. `gross()` writes the sum the German way,
 * 1234.5 as 1.234,50, so that it can be compared as text with what the page shows.
 */
function contractNamed(client: string, name: string) {
  const { store } = system.world
  const { id } = listContracts(store, client).find((own) => own.name === name)!
  const stored = () => findContract(store, id)
  return { stored, gross: () => calculate(stored()).gross.toLocaleString('de', { minimumFractionDigits: 2 }) }
}

/**
 * Takes either kind of root because on the web the result lies in the page itself, while on the
 * phone it lies inside the iframe.
 */
const totalIn = (page: Page | FrameLocator): Promise<string> => page.locator('#zidAdItaliaGross').innerText()

/** A new result has no marks of what was typed. */
const savedField = (page: Page | FrameLocator, id: string): Promise<void> =>
  page.locator(`#${id}:not(.zidAdInputModified)`).waitFor()

test('on the phone rows and wages outlast a restart and go into the result and the case; wages that fail wait among the cost rates', async () => {
  const { stored, gross } = contractNamed('periti-adige', 'BZ-0518')
  const page = await (await openDevice(phone)).newPage()
  await page.goto(system.address)
  await page.getByLabel('E-mail').fill('carla@example.org')
  await page.getByLabel('Password').fill('test')
  for (const name of ['Sign in', 'Continue', 'Periti Adige']) await page.getByRole('button', { name }).click()
  await page.getByText('BZ-0518').first().tap()
  await page.locator('main').getByRole('button', { name: 'Calculation 1' }).first().tap()
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  // A frame locator is looked up again at each use, so `parts` still works after the reload
  // further down.
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await parts.locator('#btnCalcResult').tap()

  await parts.locator('#sumWorkTable_wage_0').fill('47,77')
  await parts.locator('#sumTotalsTable_discount_0').fill('3,33')
  // Read before the wrong time is typed. This text is the reference for the total after the
  // restart and for the one after saving.
  const typed = await totalIn(parts)
  await parts.locator('#input_timeSR_0').fill('x')
  // The reload may come only once the entry has reached the file on the device; earlier, the
  // restart would have nothing to bring back.
  await expect.poll(() => storedFile(page, 'typedResult.json')).toContain('"x"')
  await page.reload()
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  await parts.getByText('They are back in their fields').waitFor()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  // The wrong entry comes back together with its mark, and the total beside it is still the one
  // from before the "x".
  await parts.locator('#input_timeSR_0.zidAdInputInvalid').waitFor()
  await expect.poll(() => totalIn(parts)).toBe(typed)
  // With the "x" still in its field, saving leads to a message that has to be confirmed. Only
  // after the field is emptied does the second tap save.
  await parts.locator('#btnSave').tap()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  await parts.locator('#input_timeSR_0').fill('')
  await parts.locator('#btnSave').tap()
  await savedField(parts, 'sumWorkTable_wage_0')
  // The disabled button shows that nothing is left to save, so the contract can now be compared
  // with the page.
  await parts.locator('#btnSave[aria-disabled="true"]').waitFor()
  expect([await totalIn(parts), gross()]).toEqual([typed, typed])

  await parts.locator('#input_partPriceCorrected_0').fill('499,99')
  await parts.locator('#zidAdItaliaAddPos').tap()
  // The new row has index 4. Removing a row above it moves it to index 3, which is where it is
  // looked for next.
  await parts.locator('#input_description_4').fill('Foil')
  await parts.locator('#input_partPrice_4').fill('20')
  await parts.locator('.zidAdItaliaSelect').nth(2).tap()
  await parts.locator('#zidAdItaliaRemPos').tap()
  await parts.locator('#btnDelConfOk').tap()
  // Filling a field changes its property but not its `value` attribute. A match on the attribute
  // therefore means that the row was drawn anew with the text in it.
  await parts.locator('#input_description_3[value="Foil"]').waitFor()
  expect(await parts.locator('#input_partPriceCorrected_0').inputValue()).toBe('499,99')
  // Taken before the wage of 60 is typed, so it is the total that must remain when that wage can
  // not be saved.
  const shown = await totalIn(parts)
  await expect.poll(() => storedFile(page, 'typedResult.json')).toBe('{"rows":[],"rates":[]}')

  // Set up before the wage is typed, so that the request which "Done" causes meets the error. The
  // first "Done" brings the message, the second one leaves the part selection.
  system.control.disturb('saveZidadOfflineCostRates', { kind: 'fail', status: 500, body: 'Out of order' })
  await parts.locator('#sumWorkTable_wage_0').fill('60')
  await parts.getByRole('button', { name: 'Done' }).tap()
  await parts.getByText('They wait under “Cost rates”').waitFor()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  await parts.getByRole('button', { name: 'Done' }).tap()
  await page.getByText(shown).first().waitFor()
  // The case has the total without the wage of 60, and the price correction from before has not
  // been lost with it.
  expect([gross(), stored().italiaOverwrites.length]).toEqual([shown, 1])
})

test('on the web what is typed outlives a new size of the window, and is saved as shown', async () => {
  const { stored, gross } = contractNamed('nordlicht', 'WEB-104')
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-104')
  await page.locator('#btnCalcResult').click()
  await page.locator('#sumLacquerTable_percentage_1').fill('17,5 %')
  // `dispatchEvent` returns false when a listener has called `preventDefault` on a cancelable
  // event. So the page is asked whether it would object to being left, without leaving it.
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(await page.evaluate(mayLeave)).toBe(false)
  await page.locator('#sumLacquerTable_percentage_1').fill('17,5')
  await page.locator('#sumWorkTable_discount_1').fill('7')
  await page.locator('#sumWorkTable_discount_1Type').click()
  // Read after the last of the edits, including the click on the switch beside the discount, so it
  // covers everything that is about to be saved.
  const typed = await totalIn(page)
  // The new size comes between typing and saving on purpose: if the fields were drawn anew from
  // the contract here, the typed values would be gone.
  await page.setViewportSize({ width: 1400, height: 1000 })
  await page.locator('#zidAdTbSaveBtn').click()
  await savedField(page, 'sumWorkTable_discount_1')
  expect([await totalIn(page), gross()]).toEqual([typed, typed])

  // No save button is clicked in this part. Going to the other calculation and back has to carry
  // the entry along; it returns as "3,00", the written form of the 3 that was typed.
  await page.locator('#input_timeLA_0').fill('3')
  await page.locator('#zidAdItaliaCalcZAV').click()
  await page.locator('#zidAdCalcResult .calcResultTotals').waitFor()
  await page.locator('#btnItaliaCalcInsurance').click()
  await page.locator('#input_timeLA_0[value="3,00"]').waitFor()
  expect([await totalIn(page), stored().italiaOverwrites.length]).toEqual([gross(), 1])
})

test('on the web work logic and an alternative part change the total, and a row tells its details', async () => {
  const { stored, gross } = contractNamed('nordlicht', 'WEB-104')
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-104')
  await page.locator('#btnCalcResult').click()
  await page.locator('#zidAdItaliaWorkLogic').click()
  await page.locator('#zidAdItWrkWasteDisposal').check()
  await page.locator('#btnWlOK').click()
  // The row appears only in the new result, so waiting for it comes before the look into the
  // store.
  await page.locator('#italiaPositions').getByText('Waste disposal').waitFor()
  expect(stored().costRateFactors.VevavCalculationFactor).toMatchObject({ isSurchargeWasteDisposalCosts: true })

  await page.locator('#zidAdItaliaOptimizeParts').click()
  await page.locator('#tblAltParts').getByText('Rundkreis').first().click()
  await page.locator('#spoDlgBtnOk').click()
  await page.locator('#italiaPositions').getByText(/^RK-/).waitFor()
  // `gross()` is worked out once, when the poll begins; only the total on the page is read
  // repeatedly. The wait for the RK- row before it is what makes sure that the contract already
  // has the new part.
  await expect.poll(() => totalIn(page)).toBe(gross())

  await page.locator('.btnCalculationInfo').first().click()
  await page.locator('#tblItInfoLacquer').getByText('New part').waitFor()
})
