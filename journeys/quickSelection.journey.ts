/** Several parts at once: the selection modes of the drawing, and the list in which the parts are ticked. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

/**
 * The tests of this file share one server and one store, so what one saves is there for the next.
 * The setting for painting is switched on in the last test, after the others have counted their
 * positions.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Finds a part by its name on the drawing. On the web the drawing is in the page itself, in the
 * app it sits in a frame, hence the two accepted types. A name may stand there more than once, and
 * the first one is taken.
 */
const label = (page: Page | FrameLocator, name: string) => page.locator(`#zidAdMainSvg [data-trans="${name}"]`).first()
/**
 * The name matches as a part of the checkbox's full name, so longer names are found as well, and
 * the first of them wins.
 */
const box = (page: Page | FrameLocator, name: string) => page.getByRole('checkbox', { name }).first()

test('on the web one click and one tick make a position, and a rectangle lists all that it holds', async () => {
  // A contract without positions lets the checks below compare the whole list of repair codes and
  // not just look for the new ones.
  createContract(system.world.store, '1', { name: 'Empty contract' })
  const stored = () => findContract(system.world.store, 1).positions.map(({ repairCode }) => repairCode)
  const page = await signInOnWeb(system)
  await openContract(page, 'Empty contract')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  await label(page, 'Door handle').click()
  await box(page, 'Replace: Door handle').click()
  // The click returns before the server has stored the position, so the store is asked repeatedly.
  await expect.poll(stored).toEqual(['E'])
  await page.locator('#zidAdCalcResultSummaryData .calcResultTotals').waitFor()

  await page.locator('#btnRectSel').click()
  await page.locator('#vorAzUveectionRc').selectOption('I')
  const drawing = (await page.locator('#zidAdMainSvg').boundingBox())!
  await page.mouse.click(drawing.x + 5, drawing.y + 5)
  // Two clicks on opposite corners span the rectangle, each kept a little inside the drawing. A
  // drawing of 800 by 600 at 100, 50 is clicked at 105, 55 and at 870, 620.
  await page.mouse.click(drawing.x + drawing.width - 30, drawing.y + drawing.height - 30)
  await box(page, 'Repair: Front door').click()
  // The decimal sign is a comma: this is one and a half hours.
  await page.getByRole('textbox', { name: 'Time: Front door' }).first().fill('1,5')
  await page.locator('#btnQuickSelOK').click()
  // One tick among all the listed parts adds just one position, behind the one from the single
  // click.
  await expect.poll(stored).toEqual(['E', 'I'])
  await page.locator('#zidAdGraphicToolbar').waitFor({ state: 'hidden' })
})

test('on a phone the window is moved out of the way without losing the choice, and the chosen parts come ticked', async () => {
  const app = await (await openDevice(phone)).newPage()
  await openCalculation(app, system.address, 'HH-4102')
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = app.frameLocator('#zidadIframe')
  await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.locator('#btnMultiSel').waitFor()
  // `isVisible` answers at once without waiting. The wait for the other button comes first, as
  // otherwise a toolbar that has not arrived yet would pass for a hidden button.
  expect(await parts.locator('#btnRectSel').isVisible()).toBe(false)
  await parts.locator('#btnMultiSel').tap()
  await parts.locator('#btnRectSel').waitFor()
  // The side is picked once, before the first part, and is not picked again for the second one.
  await parts.locator('#vorAzUveectionLeft').tap()
  await label(parts, 'Door lock').tap()

  const handle = parts.locator('#zidAdGraphicToolbarDragHandle')
  // Hovering puts the pointer on the handle, so that pressing the button grabs it. The mouse
  // belongs to the page and not to the frame, and it moves in the page's coordinates.
  await handle.hover()
  await app.mouse.down()
  await app.mouse.move(380, 800)
  await app.mouse.up()
  // Playwright measures from the main viewport even for an element in a frame, so this value can
  // be compared with the 800 of the move.
  expect((await handle.boundingBox())!.y).toBeGreaterThan(500)

  await label(parts, 'Door handle').tap()
  await parts.locator('#vorAzUveectionOk').tap()
  // Counts the ticked replacements of whatever part. Two means that the lock, chosen before the
  // window was moved, is still there beside the handle, chosen after it.
  const ticked = () => parts.getByRole('checkbox', { name: 'Replace:', checked: true }).count()
  await expect.poll(ticked).toBe(2)

  // More work for one of them.
  await parts.getByRole('row', { name: 'Door handle' }).getByRole('button', { name: 'More for this part' }).tap()
  await parts.getByText('Extended selection').tap()
  const work = parts.locator('#zidAdExtSelRcDropdown')
  // An option in a closed dropdown does not count as visible, so the wait asks only that it is
  // there. The tick mark shows that the extended selection knows the work chosen in the list.
  await work.getByText('✓ Replace').waitFor({ state: 'attached' })
  await work.selectOption('Paint')
  await parts.locator('.zidAdExtSelMainTitle', { hasText: 'Paint' }).tap()
  await parts.locator('#btnExtSelOK').tap()
  // Paint is not counted, as its name lacks the word asked for. The number shows that the detour
  // has unticked neither part.
  await expect.poll(ticked).toBe(2)
  await parts.locator('#btnQuickSelOK').tap()
  await parts.locator('#btnDamageScope').tap()
  await parts.locator('#materialPosTable tr', { hasText: 'Door lock' }).waitFor()
  await parts.locator('#materialPosTable tr', { hasText: 'Door handle' }).waitFor()
})

test('paint that the user wants with every replacement comes with a part of the app’s quick selection, too', async () => {
  const web = await signInOnWeb(system)
  await goToPage(web, 'settingsPage')
  await web.getByRole('checkbox', { name: 'Add painting to replaced and repaired parts' }).check()
  // Leaving the settings brings up a dialog, which is confirmed. The wait for the marked menu
  // entry makes sure that this is through before the app is opened on another device.
  await web.locator('#menu_contractListPage').click()
  await web.locator('#dlgBtnOk').click()
  await web.locator('#menu_contractListPage[aria-current]').waitFor()

  const app = await (await openDevice(phone)).newPage()
  await openCalculation(app, system.address, 'HH-4102')
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = app.frameLocator('#zidadIframe')
  await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.locator('#btnMultiSel').tap()
  await parts.locator('#vorAzUveectionLeft').tap()
  await label(parts, 'Door handle').tap()
  await parts.locator('#vorAzUveectionOk').tap()
  // Only the replacement is looked for here. The test ticks no paint, so a paint line in the
  // result can only come from the setting.
  await parts.getByRole('checkbox', { name: 'Replace: Door handle', checked: true }).first().waitFor()
  await parts.locator('#btnQuickSelOK').tap()
  await parts.getByRole('button', { name: 'Done', exact: true }).tap()
  const { store } = system.world
  const { calculations } = store.collection<CaseRecord>('case').get(sampleCaseId(1))!.calculations
  // Gives undefined while the contract has no result, which keeps the poll going. Each line
  // becomes its part price and whether it has paint hours, so the exact hours may change: the
  // handle costs 72.30 without paint hours, and the paint is a line of its own with a part price
  // of 0.
  const handleCosts = () =>
    findContract(store, calculations[0]!.zav_contract_number)
      .result?.lines.filter(({ position }) => position.processNumber === 5070)
      .map(({ parts: price, paintHours }) => [price, paintHours > 0])
  await expect.poll(handleCosts).toEqual([
    [72.3, false],
    [0, true],
  ])
})
