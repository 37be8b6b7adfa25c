/** An assessor keeps the company's rate sets, insurances and data. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { listRateSets } from '../server/costRates/rateSets.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Waits until the button is marked as pressed, not only clicked. Otherwise the next input could
 * still go to the set that was open before.
 */
async function chooseSet(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).click()
  await page.getByRole('button', { name, exact: true, pressed: true }).waitFor()
}

/**
 * Reads the stored set afresh on each call, so it can be polled. An unknown name throws.
 */
const ratesOf = (name: string) =>
  listRateSets(system.world.store, 'nordlicht').find((set) => set.name === name)!.factors

/**
 * Lists the rates a set holds itself, over all its factors; what it inherits does not appear. A
 * factor that is undefined counts as empty, and `blockedPositions` is left out as it holds no
 * rate. So `{ LabourCostFactor: { dentWage, blockedPositions } }` gives `['dentWage']`.
 */
function ownRatesOf(name: string): string[] {
  return Object.values(ratesOf(name)).flatMap((factor = {}) =>
    Object.keys(factor).filter((id) => id !== 'blockedPositions'),
  )
}

test('a new set inherits all but what is typed into it, and obeys the locks of the default', async () => {
  const page = await signInOnWeb(system)
  await goToPage(page, 'administrationPage')
  await chooseSet(page, 'Standard')
  await page.locator('#SparePartFactor_discount').fill('4')
  await page.locator('#SparePartFactor_discount').blur()
  // This choice is the lock: it is why the discount of the new set cannot be edited below.
  await page.locator('#SparePartFactor_discount_hie_allow').selectOption('1')
  await page.locator('#saveButton').click()
  // The default must be stored before a set is created under it, or the new set could inherit the
  // old discount.
  await page.locator('#summaryValidation .btn_sb_ok').waitFor()

  await page.getByTitle('New rate set').click()
  await page.locator('#description').fill('Fleet')
  await page.keyboard.press('Enter')
  await chooseSet(page, 'Fleet')
  const discount = page.locator('#SparePartFactor_discount')
  // The field shows the inherited 4 in the page's number format, but as locked.
  expect([await discount.inputValue(), await discount.isEditable()]).toEqual(['4,00', false])
  await page.getByLabel('Bodywork, Level 1').fill('111')
  // Nobody has pressed the save button for the 111: going to another page is what stores it.
  await goToPage(page, 'contractListPage')
  // The discount is missing here although the page showed 4,00, because a value that is only
  // inherited is not copied into the set. Sorting makes the comparison independent of the order of
  // the factors.
  expect(ownRatesOf('Fleet').toSorted()).toEqual(['bodyWage1', 'bodyWage2', 'name'])

  await goToPage(page, 'administrationPage')
  // The tests of this file share one server, so the set is removed again.
  await page.getByRole('row', { name: 'Fleet' }).getByTitle('Delete rate set').click()
  await page.locator('#dlgBtnOk').click()
  await page.getByRole('row', { name: 'Fleet' }).waitFor({ state: 'detached' })
})

test('a rate that is emptied follows the set above again', async () => {
  const page = await signInOnWeb(system)
  await goToPage(page, 'administrationPage')
  await chooseSet(page, 'Markenwerkstatt, Filiale Innenstadt')
  await page.locator('#SparePartFactor_discount').fill('')
  await goToPage(page, 'contractListPage')
  // An emptied field must take the key out of the set. Were an empty value or a zero stored
  // instead, the key would still be listed and the set above would stay hidden behind it.
  expect(ownRatesOf('Markenwerkstatt, Filiale Innenstadt')).not.toContain('discount')
})

test('who saves a set later is warned of the rates that another has changed meanwhile', async () => {
  const [anna, ben] = await Promise.all([signInOnWeb(system), signInOnWeb(system, { email: 'ben@example.org' })])
  // Both pages must have loaded the set before either of them saves; otherwise there would be
  // nothing outdated to warn about.
  for (const page of [anna, ben]) {
    await goToPage(page, 'administrationPage')
    await chooseSet(page, 'Markenwerkstatt')
  }
  // Ben changes the electrics and Anna the dent removal, so the warning concerns the set as a
  // whole and not just a rate that both have typed into.
  const rate = () => ratesOf('Markenwerkstatt').LabourCostFactor!.dentWage
  const before = rate()
  await ben.getByLabel('Electrics, Level 1').fill('151')
  await ben.locator('#saveButton').click()
  await ben.locator('#summaryValidation .btn_sb_ok').waitFor()
  await anna.getByLabel('Dent removal').fill('181')
  await anna.locator('#saveButton').click()
  await anna.getByText('changed elsewhere').waitFor()
  // The first attempt only warns and stores nothing of Anna's. Saving again after the warning
  // counts as consent and goes through.
  expect(rate()).toEqual(before)
  await anna.locator('#saveButton').click()
  await expect.poll(rate).toMatchObject({ value: 181 })
})

test('ticked insurances are saved, also those that the search hides', async () => {
  const page = await signInOnWeb(system)
  await goToPage(page, 'adminPage')
  await page.getByRole('row', { name: 'Birkental' }).getByRole('checkbox').check()
  await page.getByRole('searchbox').fill('Seeadler')
  // The row has to be gone from the document, not merely out of sight, before saving. This shows
  // that the page keeps its ticks apart from the rows it displays.
  await page.getByRole('row', { name: 'Birkental' }).waitFor({ state: 'detached' })
  await page.getByRole('row', { name: 'Seeadler' }).getByRole('checkbox').check()
  await page.locator('#saveButton').click()
  await page.getByText('The settings were saved').waitFor()
  await page.reload()
  // Counted after a reload, so the ticks come from what was saved.
  await expect.poll(() => page.getByRole('checkbox', { checked: true }).count()).toBe(3)
})

test('company data are checked and saved on leaving; contact persons are saved at once', async () => {
  const page = await signInOnWeb(system)
  await goToPage(page, 'companyDataPage')
  // The letter makes the postcode invalid on purpose. It stays that way while the contacts are
  // edited, which shows that their saving does not wait for the rest of the page.
  await page.locator('#txtZip').fill('2819x')
  await page.locator('#CalculationFactor_vatRate').fill('7')
  await page.getByTitle('New contact person').click()
  await page.getByLabel('Last name').fill('Ott')
  await page.locator('#tblContactsEditor_EMail').fill('ott')
  await page.locator('#dlgBtnOk').click()
  // The dialog refuses the address but stays open with its input, so correcting that one field is
  // enough.
  await page.getByText('valid e-mail address').waitFor()
  await page.locator('#tblContactsEditor_EMail').fill('ott@example.org')
  await page.locator('#dlgBtnOk').click()
  await page.getByRole('row', { name: 'Tamm' }).getByTitle('Delete contact person').click()
  await page.getByRole('dialog').getByText('Merle Tamm').waitFor()
  await page.locator('#dlgBtnOk').click()

  // This attempt to leave must fail and name the postcode; only with digits in the field does the
  // next one succeed.
  await page.locator('#menu_contractListPage').click()
  await page.getByText('Please enter the postcode in digits.').waitFor()
  await page.locator('#txtZip').fill('28195')
  await goToPage(page, 'contractListPage')
  await goToPage(page, 'companyDataPage')
  expect(await page.locator('#txtZip').inputValue()).toBe('28195')
  expect(await page.locator('#CalculationFactor_vatRate').inputValue()).toBe('7,0')
  // Exactly one row is left: Ott was added and Tamm deleted, although leaving the page was refused
  // once in between.
  expect(await page.locator('#tblContacts tbody tr').allInnerTexts()).toEqual([expect.stringContaining('Ott')])
})
