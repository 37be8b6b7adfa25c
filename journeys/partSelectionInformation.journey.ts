/** What the part selection tells beside the positions: fillings, tips, legend, rims, and what comes from other sites. */
import { afterAll, expect, test } from 'vitest'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { chooseInMenu, openContract, signInOnWeb } from './webSupport.ts'

/**
 * Both tests use this server and its store, the first on the contract of a sample case and the
 * second on one that it creates.
 */
const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('in the app a user looks up the fillings and changes the rims, also after a failed try', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()

  await chooseInMenu(parts, 'Repair info', 'Filling quantities')
  await parts.getByText('4,5 - 4,7 l').waitFor()
  await parts.locator('#btnFillingQuantitiesOK').click()

  await chooseInMenu(parts, 'Vehicle', 'Select rims')
  // Waiting for the steel wheels to be checked proves that the dialog shows the present equipment
  // before anything is changed.
  await parts.getByRole('radio', { name: 'Steel wheels, 16 inch', checked: true }).waitFor()
  await parts.getByText('Alloy wheels, 18 inch').click()
  // The failure is arranged just before the first OK. The dialog must report it and stay open with
  // the choice, so that a second OK without choosing again succeeds.
  system.control.disturb('updateEquipmentOffline', { kind: 'fail', status: 500 })
  await parts.locator('#btnRimOK').click()
  await parts.locator('dialog', { hasText: 'could not be changed' }).getByRole('button', { name: 'OK' }).click()
  await parts.locator('#btnRimOK').click()
  // Once the dialog is gone the change has been accepted, so the contract is read once without a
  // poll.
  await parts.locator('.rimEquipmentDialog').waitFor({ state: 'detached' })
  const [calculation] = store.collection<CaseRecord>('case').get(sampleCaseId(1))!.calculations.calculations
  const { equipment } = findContract(store, calculation!.zav_contract_number)
  // Among the numbers from 500 to 599 only 502 may be left. If the new rims were merely added to
  // the old ones, there would be two.
  expect(equipment.filter((number) => number >= 500 && number < 600)).toEqual([502])

  await parts.locator('#btnDamageScope').click()
  // Counting starts at zero, so this is the second checkbox of the list. Deleting what it marks
  // makes a change that is not yet saved.
  await parts.locator('#zidAdDamageScope').getByRole('checkbox').nth(1).click()
  await parts.getByRole('button', { name: 'Delete', exact: true }).click()
  await parts.getByRole('button', { name: 'Discard' }).click()
  // Discarding loses the deleted position's change but not the rims, which went to the server
  // earlier, and the question has to say so.
  await parts.getByText('will be lost. The equipment is already saved').waitFor()
})

test('on the web the drawings come from another site, and tips and portal open in windows of their own', async () => {
  const door = { lnr: 1, type: 1, processNumber: 5010, repairCode: 'E', constructionGroupKey: 5 } as const
  createContract(store, '1', { name: 'With files', profile: 'maker', positions: [door], lastNumber: 1 })
  const page = await signInOnWeb(system)
  // The wait is set up before the contract is opened and awaited only after the click on the
  // group, so the response cannot slip by unnoticed.
  const drawing = page.waitForResponse(/127\.0\.0\.1.*drawings\/5\.svg/)
  await openContract(page, 'With files')
  await page.locator('#zidAdZoneGraphics svg').first().waitFor()
  await page
    .getByRole('button', { name: /^Front door/ })
    .first()
    .click()
  await drawing
  await page.locator('#zidAdMainSvg [data-trans="Front door"]').first().waitFor()

  await chooseInMenu(page, 'Repair info', 'Repair tips')
  // The wait for the new window has to start before the click that opens it, or the event could be
  // missed. The same order is kept for both windows of the portal.
  const tip = page.waitForEvent('popup')
  await page.getByRole('link', { name: 'Teaching the window' }).click()
  await (await tip).getByText('fully up and down').waitFor()
  // The tip opened in another window, so the dialog with the list of tips is still in the way here
  // and is closed by key.
  await page.keyboard.press('Escape')

  const portal = page.waitForEvent('popup')
  await chooseInMenu(page, 'Repair info', 'Repair manual portal')
  await (await portal).getByRole('listitem').filter({ hasText: 'Front door' }).first().waitFor()

  // Clicking the part in the drawing offers the quick selection, and the portal opened from there
  // is limited to this part.
  await page.locator('#zidAdMainSvg [data-trans="Door handle"]').first().click()
  const portalOfPart = page.waitForEvent('popup')
  await page.locator('#btnQuickSelZavodiDudez').click()
  const searched = (await portalOfPart).getByRole('listitem')
  // Reading all texts does not wait for anything, so the first entry has to be there beforehand.
  // The list must then hold the door handle and nothing else.
  await searched.first().waitFor()
  expect(await searched.allInnerTexts()).toEqual(['Door handle'])
})
