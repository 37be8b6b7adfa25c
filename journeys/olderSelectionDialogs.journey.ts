/** What is entered in the dialogs of the older part-selection page is in the contract. */
import { afterAll, expect, test } from 'vitest'
import { addContract, changeContract, findContract } from '../server/offlineService/contracts.ts'
import { imageFileId } from '../server/offlineService/images.ts'
import { groupsByDvn } from '../server/web/startTarget.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openOlderPartSelection } from './webSupport.ts'

/**
 * All three tests share this one server and its store, so what one test stores is there for the
 * next; each works on a contract of its own.
 */
const system = await startSystem()
const { store } = system.world
// The browser goes first, so that no page is still open on a server that has stopped.
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const open = (name: string) => openOlderPartSelection(system, name)

test('a dent, goodwill and another paint method', async () => {
  const { id } = addContract(store, { clientId: 'nordlicht', name: 'Rusty wing', profile: 'maker' })
  // Method 2 is set before the page opens, because the page is expected to show it as the class
  // manufacturerPaint on the paint button. The last step moves it to 5.
  changeContract(
    store,
    id,
    ({ costRateFactors }) => void (costRateFactors.CalculationFactor!.selectedLacquerMethod = 2),
  )
  // The contract is looked up again on every call, so that a poll sees what the server has stored
  // in the meantime.
  const stored = () => findContract(store, id)
  const page = await open('Rusty wing')
  const paintMethod = page.locator('#btnPsZav.manufacturerPaint')
  // It comes with the first drawing.
  await paintMethod.waitFor()
  // The group has to be chosen before the part. Its option value is the group number that the
  // server itself gives for part 4010.
  await page.locator('#componentGroup').selectOption(String(groupsByDvn(stored()).get(4010)))
  await page.locator('#componentPart').selectOption('4010')
  const card = page.locator('#componentCards section').filter({ has: page.locator('#componentWork4010I') })

  await page.locator('#componentWork4010E').check()
  await page.locator('#componentWork4010L').check()
  await card.getByRole('button', { name: 'Work out dent removal' }).click()
  // Entered with a decimal comma, 2,5 must arrive in the contract as the number 2.5.
  await page.locator('#bulgearea_input').fill('2,5')
  await page.locator('#dlgBtnOk').click()
  // The part is no new one any more, and is painted as a repaired one.
  await expect
    .poll(() => stored().positions.toSorted((a, b) => a.repairCode!.localeCompare(b.repairCode!)))
    .toMatchObject([
      { repairCode: 'I', bulge_area: 2.5, time: 0.83 },
      { repairCode: 'L', lacquerLevel: 2 },
    ])

  // Goodwill is entered for the row of the perforation: 1,5 typed there becomes a position with
  // AMK DR and time 1.5, which the list of the page then shows as 1,50.
  await card.getByRole('button', { name: 'Goodwill' }).click()
  const rust = page.locator('#goodwillTable tr').filter({ hasText: 'perforation' })
  await rust.getByText('perforation').click()
  await rust.getByRole('textbox').fill('1,5')
  await page.locator('#zidAdGoodwillRulesets2').check()
  await page.locator('#btnGoodwillDialogOk').click()
  // Until the position exists, find gives undefined and the poll simply goes on.
  await expect.poll(() => stored().positions.find(({ AMK }) => AMK === 'DR')?.time).toBe(1.5)
  await expect
    .poll(() => stored().costRateFactors.ManufacturerLacquerFactor?.materialOpelManufStxPrice)
    .toMatchObject({ value: 18.2 })
  await page.locator('#componentRows tr').filter({ hasText: 'perforation' }).getByText('1,50').waitFor()

  await paintMethod.click()
  await page.locator('[value="AZT"]').check()
  await page.locator('#btnPaintSelectOk').click()
  // The changed class of the button is the sign that the choice has gone through. Only after it is
  // the contract read, once and without a poll.
  await page.locator('#btnPsZav.azt').waitFor()
  expect(stored().costRateFactors.CalculationFactor?.selectedLacquerMethod).toBe(5)
})

test('the valuation is shown for the data just entered', async () => {
  const page = await open('WEB-104')
  await page.locator('#btnEval').click()
  await page.locator('#dpRegDate').fill('01.03.2024')
  await page.locator('#txtMileage').fill('20000')
  await page.locator('#container').selectOption('PRE')
  // The date, the mileage and the container are filled in before the reload, so the result that
  // appears belongs to these entries.
  await page.locator('#dlgBtnReload').click()
  await page.locator('#evalResult').getByText('estimated replacement value').waitFor()
})

test('the image management in its frame asks before a drawing is lost', async () => {
  const stored = () => Buffer.from(store.getFile(imageFileId('121'))!.bytes)
  const before = stored()
  const page = await open('WEB-108')
  await page.locator('#btnImageManagement').click()
  const frame = page.frameLocator('#imageManagementPage')
  // A drawing can only be made once the image is there, so this waits for a canvas in an image
  // that is no longer marked busy.
  await frame.locator('#imgImage:not([aria-busy]) canvas').first().waitFor()
  await frame.locator('#imgDrawArrow').click()
  // Two taps at the same height, 200 pixels apart, are given to the arrow tool.
  for (const x of [100, 300]) await frame.locator('.drawingLayers').tap({ position: { x, y: 200 } })
  // The close button belongs to the page, but the question about saving appears inside the frame.
  await page.locator('.zidAdDialogClose').click()
  await frame.locator('#btnSaveConfOk').click()
  // The dialog goes away only after the answer, so the stored bytes are compared after this. They
  // must differ from those read at the start, or the drawing was lost.
  await page.locator('#imageManagementDialog').waitFor({ state: 'detached' })
  expect(stored().equals(before)).toBe(false)
})
