/** The cost rates in their tab of the part selection, on the web and in the app. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { calculate } from '../server/calculation/calculate.ts'
import { findContract, listContracts } from '../server/offlineService/contracts.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { storedFile } from './storedCases.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem, tablet } from './support.ts'
import { goToPage, openContract, openInOlderPages, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Looks up the id once by name, then reads the contract at each call. Expected amounts come from
 * the server's own calculation with the rates stored at that moment, so the tests need no fixed
 * totals.
 */
function contractOf(caseNumber: string) {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === caseNumber)!
  const rates = () => findContract(store, id).costRateFactors
  // Writes amounts as the pages show them: 1234.5 becomes "1.234,50". `toLocaleString` would keep
  // a third decimal, so the text fits only amounts in whole cents.
  const amount = (name: 'net' | 'gross'): string =>
    calculate(findContract(store, id))[name].toLocaleString('de', { minimumFractionDigits: 2 })
  return { rates, amount }
}

/**
 * Each call opens a device of its own, so nothing kept by an earlier one is carried over.
 */
async function openInApp(caseNumber: string, size = tablet): Promise<Page> {
  const page = await (await openDevice(size)).newPage()
  await openCalculation(page, system.address, caseNumber)
  return page
}

const wageIn = (rates: FrameLocator) => rates.getByLabel('Bodywork, Level 1')
/**
 * Waits for a field that need not be visible, as a sign that the rates are in the frame. Acting
 * earlier could meet an empty frame.
 */
const drawn = (rates: FrameLocator) => rates.locator('#MetadataFactor_name').waitFor({ state: 'attached' })
const outOfOrder = { kind: 'fail', status: 500, body: 'Out of order' } as const

test('a wage and a discount from the web give one total in toolbar, result tab, print, both result pages and the case', async () => {
  const { amount } = contractOf('HH-4102')
  const before = amount('net')
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4102')
  await page.locator('#btnCostRates').click()
  const rates = page.frameLocator('#zidadActivityRelatedIframe')
  await drawn(rates)
  await wageIn(rates).fill('180')
  await rates.locator('#SparePartFactor_discount').fill('150')
  // Trying to leave brings the check: 150 is above the limit of 100, so the rates stay open with
  // the field marked.
  await page.locator('#menu_contractListPage').click()
  await rates.locator('#SparePartFactor_discount.error').waitFor()
  await rates.getByText('Please enter a number from 0 to 100.').waitFor()

  await rates.locator('#SparePartFactor_discount').fill('10')
  // Without a count the disturbance hits one call. The first click fails and the same click
  // afterwards goes through.
  system.control.disturb('onSaveFactors', outOfOrder)
  await page.locator('#btnCalcResult').click()
  await rates.getByText('Out of order').waitFor()
  // The refused save must leave the stored rates alone, so the net total is still the one from the
  // start.
  expect(amount('net')).toBe(before)
  await page.locator('#btnCalcResult').click()
  // The click returns before the save is done, hence the poll. The next line then takes the new
  // total as its expectation.
  await expect.poll(() => amount('net')).not.toBe(before)
  await page.locator('#zidAdCalcResult .calcResultTotals').getByText(amount('net')).waitFor()
  // The toolbar has the total where there is no room for the result beside the drawing.
  await page.locator('#btnDamageScope').click()
  await page.setViewportSize({ width: 900, height: 560 })
  await page.locator('#zidAdTbCalcResult').getByText(amount('net')).waitFor()
  // Back to the usual size, so that the steps below find the wide layout again.
  await page.setViewportSize(tablet)

  await page.getByRole('button', { name: 'Print' }).first().click()
  // Waiting begins before the dialog is confirmed, or the request for the PDF could slip by.
  const printing = page.context().waitForEvent('request', (request) => request.url().includes('.pdf'))
  await page.locator('#dlgBtnOk').click()
  const printed = await page.request.get((await printing).url())
  expect((await readPdf(await printed.body())).join(' ')).toContain(amount('gross'))

  await page.locator('#btnCostRates').click()
  await drawn(rates)
  await wageIn(rates).fill('1')
  // Undo goes back to the saved 180, not to the wage from before the test, and the field shows it
  // with two decimals.
  await page.locator('#btnUndo').click()
  await expect.poll(() => wageIn(rates).inputValue()).toBe('180,00')
  await goToPage(page, 'calculationResultPage')
  await expect.poll(() => page.locator('#calculationResultChapter').textContent()).toContain(amount('gross'))
  await goToPage(page, 'contractListPage')
  await openInOlderPages(page, 'HH-4102', 'calculationResultPage')
  // Comparing with a list of one also demands that the page has exactly one such total.
  await expect.poll(() => page.locator('#summaryTotalGross').allTextContents()).toEqual([amount('gross')])
  await goToPage(page, 'contractListPage')
  // A fresh device has no earlier figures, so the amount it shows comes from the server.
  await (await openInApp('HH-4102')).getByText(amount('gross')).first().waitFor()
})

test('on the phone looking changes nothing, wrong or refused rates stay in sight, and saved ones reach the case', async () => {
  const { rates: stored, amount } = contractOf('HH-4090')
  const page = await openInApp('HH-4090', phone)
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  // The rates are a frame inside the frame of the parts. Buttons such as save and undo belong to
  // the outer one, the fields to the inner one.
  const rates = parts.frameLocator('#costRatesIframe')
  // The tab has to be drawn before the chapter "Labour" can be unfolded, and the wages are reached
  // only in there.
  async function openTab(): Promise<void> {
    await parts.locator('#btnMobileMenu').tap()
    await parts.getByRole('menuitem', { name: 'Cost rates' }).tap()
    await drawn(rates)
    await rates.getByRole('button', { name: 'Labour', exact: true }).tap()
  }
  // The frame goes away only when leaving succeeded. With a wrong or refused rate this wait would
  // run out, so those steps tap the button themselves.
  async function leaveTab(): Promise<void> {
    await parts.locator('#btnSave').tap()
    await parts.locator('#costRatesIframe').waitFor({ state: 'detached' })
  }
  await openTab()
  const [before, total] = [stored(), amount('gross')]
  expect(await rates.locator('#VevavCalculationFactorChapter, #GarageRulesFactor_searchGarageRule').count()).toBe(0)
  await leaveTab()
  // Equal rates alone could also come from saving the same values again. The empty list shows that
  // no save was sent at all.
  expect([stored(), system.control.received('saveZidadOfflineCostRates')]).toEqual([before, []])

  await openTab()
  await rates.locator('#LabourCostFactor_mechanicWage1').fill('')
  await wageIn(rates).fill('190,5')
  // Folding the chapter hides the emptied wage. Trying to leave must bring the field back into
  // sight with its error.
  await rates.getByRole('button', { name: 'Labour', exact: true }).tap()
  await wageIn(rates).waitFor({ state: 'hidden' })
  await parts.locator('#btnSave').tap()
  await rates.locator('#LabourCostFactor_mechanicWage1.error').waitFor()
  await rates.getByRole('button', { name: '999999,99' }).waitFor()

  await rates.locator('#LabourCostFactor_mechanicWage1').fill('120')
  // The values are valid now, but the server refuses once. "Done" must keep the tab open with the
  // typed 190,5, shown as "190,50", while the store still has the old rates.
  system.control.disturb('saveZidadOfflineCostRates', outOfOrder)
  await parts.getByRole('button', { name: 'Done' }).tap()
  await parts.getByText('The cost rates were not saved').waitFor()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  expect([await wageIn(rates).inputValue(), stored()]).toEqual(['190,50', before])
  // The refusal is used up, so this time 190,50 is stored.
  await leaveTab()

  // Who has undone a change gets away also when the server is silent.
  await openTab()
  await wageIn(rates).fill('1')
  // Two refusals are set up: the first meets the save of the 1, the second stands ready for a call
  // on the way out. After the undo, leaving has to work regardless.
  system.control.disturb('saveZidadOfflineCostRates', outOfOrder, 2)
  await parts.locator('#btnSave').tap()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  await parts.getByRole('button', { name: 'Undo' }).tap()
  // Undo leads to the wage saved a moment ago, not to the one from the start of the test.
  await expect.poll(() => wageIn(rates).inputValue()).toBe('190,50')
  await drawn(rates)
  await leaveTab()
  await parts.getByRole('button', { name: 'Done' }).tap()
  // No poll is needed, as the new wage was stored when the tab was left the first time.
  expect(amount('gross')).not.toBe(total)
  await page.getByText(amount('gross')).first().waitFor()
})

test('rates typed on the phone outlive the app, until they are saved or discarded', async () => {
  const { rates: stored, amount } = contractOf('HH-4086')
  const page = await openInApp('HH-4086', phone)
  const parts = page.frameLocator('#zidadIframe')
  const rates = parts.frameLocator('#costRatesIframe')
  const enter = () => page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  async function openTab(): Promise<void> {
    await parts.locator('#btnMobileMenu').tap()
    await parts.getByRole('menuitem', { name: 'Cost rates' }).tap()
    await drawn(rates)
    await rates.getByRole('button', { name: 'Labour', exact: true }).tap()
  }
  // Takes a wage in whole digits, because the text is looked for as a JSON number and later
  // expected with ",00" added: "777" becomes "777,00". It needs the tab open and leaves it open.
  async function typeAndRestart(wage: string): Promise<void> {
    await wageIn(rates).fill(wage)
    // The reload may come only after the wage is in the file on the device; otherwise the test
    // would race against the writing.
    await expect.poll(() => storedFile(page, 'typedRates.json')).toContain(`"value":${wage}`)
    await page.reload()
    await enter()
    // The tab is not opened by hand here. Entering the parts again has to bring it up with the
    // typed wage and say so.
    await parts.getByText('They are back in their fields').waitFor()
    await parts.getByRole('button', { name: 'OK', exact: true }).tap()
    expect(await wageIn(rates).inputValue()).toBe(`${wage},00`)
  }
  await enter()
  await openTab()
  await typeAndRestart('777')
  await parts.getByRole('button', { name: 'Done' }).tap()
  await page.locator('#zidadIframe').waitFor({ state: 'hidden' })
  // The frame is hidden once saving is over, so the store can be read without a poll.
  expect(stored().LabourCostFactor!.bodyWage1).toMatchObject({ value: 777 })

  await enter()
  await openTab()
  await typeAndRestart('888')
  await parts.getByRole('button', { name: 'Discard' }).tap()
  // The second button of this name is in the dialog and confirms the question.
  await parts.getByRole('dialog').getByRole('button', { name: 'Discard' }).tap()
  await page.locator('#zidadIframe').waitFor({ state: 'hidden' })
  await enter()
  await openTab()
  // 888 was discarded, so the field is back at the 777 saved before, and the kept entry must not
  // return.
  expect(await wageIn(rates).inputValue()).toBe('777,00')

  await wageIn(rates).fill('999')
  // Leaving the tab stores the 999 at once. Discarding afterwards cannot take it back, which is
  // what the dialog says.
  await parts.locator('#btnSave').tap()
  await parts.locator('#costRatesIframe').waitFor({ state: 'detached' })
  await parts.getByRole('button', { name: 'Discard' }).tap()
  await parts.getByRole('dialog').getByText('The cost rates are already saved').waitFor()
  await parts.getByRole('dialog').getByRole('button', { name: 'Discard' }).tap()
  // The expected total is calculated here, after the save, and so includes the 999.
  await page.getByText(amount('gross')).first().waitFor()
  await page.getByRole('tab', { name: 'Labour and paint' }).tap()
  // Collects the values of the text fields on the page, so the check does not depend on where the
  // wage stands.
  const shown = () =>
    page.getByRole('textbox').evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value))
  await expect.poll(shown).toContain('999,00')
})
