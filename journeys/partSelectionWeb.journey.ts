/** The part selection on a web page: every change goes to the application server at once. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract, listContracts } from '../server/offlineService/contracts.ts'
import { drawn } from '../server/samples/repairs.ts'
import { closeBrowser, openCalculation, openDevice, startSystem } from './support.ts'
import {
  chooseInMenu,
  goToPage,
  openContract,
  openInOlderPages,
  openPart,
  signInOnWeb,
  submitSignIn,
} from './webSupport.ts'

/**
 * The tests share one server and one store. Only contract 1 and the record of requests are renewed
 * before a test; HH-4090, HH-4102 and the predefined positions keep whatever a test did to them,
 * so think of the later tests when you reuse one.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// Contract 1 has to start without positions, because the tests compare its whole list: a leftover
// would make an expected [['E', null]] fail. Emptying the requests lets counts such as
// toHaveLength(1) speak of a single test.
beforeEach(() => {
  createContract(system.world.store, '1', { name: 'Empty contract' })
  system.control.requests.length = 0
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Opens the drawing of the front doors. */
async function openDoors(contract = 'Empty contract'): Promise<Page> {
  const page = await signInOnWeb(system)
  await openContract(page, contract)
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  return page
}

/**
 * The same kind of work may match several checkboxes, and Playwright refuses a click on more than
 * one element, hence first().
 */
const tick = (page: Page, work: string): Promise<void> =>
  page
    .getByRole('checkbox', { name: `${work}: select` })
    .first()
    .click()
const confirm = (page: Page): Promise<void> => page.getByRole('button', { name: 'OK', exact: true }).click()

/**
 * Reads the server's store and not the page, so a match proves that the change was saved. A
 * position without a price yields null, as in ['E', null], because toEqual tells null and
 * undefined apart inside an array.
 */
const stored = () =>
  findContract(system.world.store, 1).positions.map(({ repairCode, price }) => [repairCode, price ?? null])
const saves = () => system.control.received('saveAndRecalculate')

test('a new part is checked, saved and calculated by itself, and a further change waits for the answer', async () => {
  const page = await openDoors()
  // Holds back the first answer for 1.5 seconds, which leaves time to confirm a second change
  // while the first save is still open.
  system.control.disturb('saveAndRecalculate', { kind: 'delay', milliseconds: 1500 })
  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  // Without this wait both changes could go out in one request, and the two saves expected below
  // would not come about.
  await expect.poll(saves).toHaveLength(1)
  // The dialog of the same part opens at once, and shows its data when they are saved.
  await openPart(page, 'Front door')
  // The price is typed in German notation: 1.234,5 is stored as the number 1234.5, and the summary
  // writes it as 1.234,50.
  await page.getByLabel('Price, net (EUR)').fill('1.234,5')
  await confirm(page)

  await expect.poll(stored).toEqual([['E', 1234.5]])
  // The poll above has seen the price, which only the second save carries, so both saves have
  // arrived by now. The check belongs to the new part alone: one check against two saves.
  expect(system.control.received('checkEquipmentForProcesses')).toHaveLength(1)
  expect(saves()).toHaveLength(2)
  await page.locator('#zidAdCalcResultSummaryData').getByText('1.234,50').first().waitFor()
})

test('the drawing is still there after a reload, also when its data come only at the second try', async () => {
  const page = await openDoors()
  await page.locator('#zidAdMainSvg [data-trans="Front door"]').first().waitFor()
  // Set only once the drawing has been seen, so that the failure meets the reload and not the
  // first opening. The request behind "Try again" then goes through.
  system.control.disturb('getInitialData', { kind: 'fail', status: 500 })
  await page.reload()
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.locator('#zidAdMainSvg [data-trans="Front door"]').first().waitFor()
})

test('what the server could not save is kept, and goes with the next change', async () => {
  const page = await openDoors()
  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Out of order').waitFor()
  // The error text has already been shown, so the answer is in and no polling is needed to see
  // that nothing was stored.
  expect(stored()).toEqual([])

  await openPart(page, 'Front door')
  await tick(page, 'Remove and refit')
  await confirm(page)
  // Only the second kind of work was ticked after the failure, yet both arrive: E from the refused
  // save first, then A from the new change.
  await expect.poll(stored).toEqual([
    ['E', null],
    ['A', null],
  ])
})

test('a part is found by its name in another language, and comes with its number and price', async () => {
  const page = await openDoors()
  await page.locator('#zidAdExtSearch').click()
  // The search word is German while the labels of the page are English, so the hit cannot come
  // from the language of the page.
  await page.getByLabel('Part to find').fill('türgriff')
  await page.getByLabel('Part to find').press('Enter')
  await page.getByRole('row', { name: '505 107 00' }).click()
  await page.getByRole('button', { name: 'Add manual position' }).click()
  await page.getByRole('combobox', { name: 'Part number' }).click()
  await page.getByRole('option', { name: '505 107 01' }).click()
  // The value is read once and not polled, so the price of 505 107 01 has to be in the field as
  // soon as the number is chosen.
  expect(await page.getByLabel('Price, net (EUR)').inputValue()).toBe('72,30')
})

test('a menu entry saves the work, then the page, then leaves; while that fails the page stays and can be worked on', async () => {
  const page = await openDoors()
  // No part has been changed yet, so it is the save of the page itself that fails here and keeps
  // the user on it.
  system.control.disturb('save', { kind: 'fail', status: 500, body: 'Out of order' })
  await page.getByRole('link', { name: 'Contracts' }).click()
  await page.getByText('Out of order. (500)').waitFor()
  await page.locator('#svCloseBtn').click()

  // Now the earlier step fails, the save of the work. The position exists only on the page until
  // the menu entry is used again.
  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Not now' })
  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Not now. (500)').waitFor()

  // Drops what the failed attempts left in the record, so that the order checked below is that of
  // the last departure alone.
  system.control.requests.length = 0
  await page.getByRole('link', { name: 'Contracts' }).click()
  // "1 position" shows that the refused replacement was saved on the way out. Waiting for the list
  // also makes sure that the requests leading to it are recorded.
  await page.getByRole('row', { name: 'Empty contract' }).getByText('1 position').waitFor()
  const steps = ['saveAndRecalculate', 'save', 'menu']
  // Other operations may lie in between and are filtered out. The three that remain must come in
  // this order and once each; a second save would make the list longer and fail.
  expect(system.control.requests.map(({ operation }) => operation).filter((name) => steps.includes(name))).toEqual(
    steps,
  )
})

test('when another user has taken the case, the page can be left without the work that it refuses', async () => {
  const page = await openDoors('HH-4090')
  const { caseId } = listContracts(system.world.store, 'nordlicht').find(({ name }) => name === 'HH-4090')!
  // The lock is written straight into the store after the page has opened, so the page learns of
  // the other user only from the answer to its next save.
  system.world.store.collection('caseLock').set(caseId!, { userId: 'user-ben' })
  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Ben Okafor is working on this case').waitFor()
  await page.getByRole('link', { name: 'Contracts' }).click()
  // Registered before the click that raises the question, because Playwright dismisses a dialog by
  // itself when nobody listens, and the page would then not be left.
  page.once('dialog', (question) => void question.accept())
  await page.getByRole('button', { name: 'Leave without saving' }).click()
  await page.locator('#contracts').waitFor()
})

test('after the end of the session the user signs in beside the page, and its work is saved', async () => {
  const page = await openDoors()
  // Only the session cookie goes; the page itself keeps running, and the save of the next change
  // is the first to miss it.
  await page.context().clearCookies({ name: 'webSession' })
  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  // The wait has to begin before the click, or the event could be over already. It is awaited only
  // afterwards, since nothing opens until the click.
  const opening = page.context().waitForEvent('page')
  await page.getByRole('link', { name: 'Sign in in a new window' }).click()
  const beside = await opening
  // The new window belongs to the same browser context and shares its cookies, so signing in there
  // gives the first page a session again.
  await submitSignIn(beside, 'anna@example.org')
  await beside.locator('#contracts').waitFor()
  await goToPage(page, 'contractListPage')
  expect(stored()).toEqual([['E', null]])
})

test('the app finds what was marked on the web with the same total, and what it saved meanwhile stays', async () => {
  const page = await openDoors('HH-4102')
  const app = await (await openDevice()).newPage()
  // Both sides have the contract open before either changes it, so each later saves without having
  // loaded the other's part.
  await openCalculation(app, system.address, 'HH-4102')
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  // A frame locator is resolved anew at each use, so it still serves after the app has been
  // reloaded further down.
  const parts = app.frameLocator('#zidadIframe')
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.locator('#zidAdMainSvg text[data-trans="Door handle"]').first().click()
  await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await parts.getByRole('button', { name: 'OK', exact: true }).click()
  await parts.getByRole('button', { name: 'Done' }).click()
  await expect.poll(() => system.control.received('saveOfflineModifications')).toHaveLength(1)
  await app.locator('#zidadIframe').waitFor({ state: 'hidden' })

  await openPart(page, 'Front door')
  await tick(page, 'Replace')
  await confirm(page)
  await goToPage(page, 'contractListPage')
  // A row with "1.234,50 EUR" gives the total 1.234,50. The pattern below turns it into
  // 1[.,]234[.,]50, which also finds 1,234.50.
  const [, total] = /([\d.]+,\d\d) EUR/.exec(await page.getByRole('row', { name: 'HH-4102' }).first().innerText())!

  await app.reload()
  // The app may write numbers in another way.
  await app
    .getByText(new RegExp(total!.replaceAll(/\D/g, '[.,]')))
    .first()
    .waitFor()
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  await parts.locator('#btnDamageScope').click()
  // Both rows must be there, which shows that neither side's save replaced the other's. waitFor
  // also fails if a number matches more than one row.
  for (const dvn of ['5010', '5070']) await parts.locator('#materialPosTable tr', { hasText: dvn }).waitFor()
})

test('rims and construction time are chosen from the menu, by keyboard too, and the footer names the vehicle', async () => {
  const page = await openDoors()
  await page.locator('#btnZidadMainMenu, #btnZidadTitleMainMenu').click()
  // Keys go to the element that has the focus, so pressing them before the open menu has taken it
  // would lose them.
  await page.locator('#zidAdMainMenuvehicleData[aria-expanded="true"]:focus').waitFor()
  for (const key of ['ArrowUp', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
  await page.getByLabel('Month').selectOption('December')
  await page.getByLabel('Year').fill('2020')
  system.control.disturb('updateConstructionTime', { kind: 'fail', status: 500, body: 'Out of order' })
  await confirm(page)
  await page.getByText('Out of order. (500)').waitFor()
  // The dialog has stayed open with its entries after the failure, so a second OK is enough to
  // send December 2020 again, stored as 6120.
  await confirm(page)
  await expect.poll(() => findContract(system.world.store, 1).constructionTime).toBe(6120)

  await chooseInMenu(page, 'Vehicle', 'Select rims')
  await page.getByLabel('Alloy wheels, 18 inch').check()
  await confirm(page)
  await expect.poll(() => findContract(system.world.store, 1).equipment).toEqual([502])

  // Leaving and opening the contract again makes the footer show what was stored, not what the
  // dialogs left on the page.
  await goToPage(page, 'contractListPage')
  await openContract(page, 'Empty contract')
  await page.locator('#txt_zav_e_code').getByText('01 910 042').tap()
  // The pattern is anchored at both ends, so the tooltip may name no equipment besides the chosen
  // rims. \s+ accepts any white space between vehicle and rims.
  await expect
    .poll(() => page.locator('#tooltipZavECode:visible').innerText())
    .toMatch(/^Passenger car\nNorvan Alva 1.5 Comfort, 110 kW\s+Alloy wheels, 18 inch$/)
})

test('the predefined positions of the company are kept', async () => {
  const page = await openDoors()
  await chooseInMenu(page, 'Settings', 'Predefined positions')
  await page.getByRole('button', { name: 'Remove', exact: true }).first().click()
  await page.getByRole('button', { name: 'Add position' }).click()
  await page.getByLabel('Description').last().fill('Blend <sill>')
  // Hours and kind of work are still open, so this OK must not save: OK is pressed twice in this
  // dialog, but a single savePositions is expected. The angle brackets in the description have to
  // come back as plain text.
  await confirm(page)
  await page.getByLabel('Hours').last().fill('0.25')
  await page.getByLabel('Kind of work').last().selectOption('Paint')
  await page.getByLabel('Paint material').last().fill('12.5')
  await confirm(page)
  await expect.poll(() => system.control.received('reloadManualPositions')).toHaveLength(1)
  expect(system.control.received('savePositions')).toHaveLength(1)

  await chooseInMenu(page, 'Settings', 'Predefined positions')
  expect(await page.getByLabel('Description').last().inputValue()).toBe('Blend <sill>')
  expect(await page.getByLabel('Paint material').last().inputValue()).toBe('12.5')
  // One position was removed and one added, so five at the end means that there were five at the
  // start.
  expect(await page.getByLabel('Description').count()).toBe(5)
})

test('in full screen the panel has its title toolbar, and afterwards its old size', async () => {
  const page = await openDoors()
  const size = () => page.locator('#zidAdMainPanel').boundingBox()
  const before = await size()
  await page.locator('#zidAdFullscreen').click()
  // The viewport supplies width and height, so the panel has to fill it from the corner at 0, 0.
  await expect.poll(size).toMatchObject({ x: 0, y: 0, ...page.viewportSize() })
  await page.locator('#btnZidadTitleMainMenu').waitFor()
  // The title is part of the selector, so the click waits until the button has changed its meaning
  // and cannot switch to full screen a second time.
  await page.locator('#zidAdFullscreen[data-title="Leave full screen"]').click()
  await expect.poll(size).toEqual(before)
})

test('a start that fails says so, and the page can be left', async () => {
  const page = await signInOnWeb(system)
  // openDoors is no use here: it goes on to click the front door, which a failed start does not
  // offer. The failure is set after signing in, just before the opening it is meant for.
  system.control.disturb('getInitialData', { kind: 'fail', status: 500, body: 'Out of order' })
  await openContract(page, 'Empty contract')
  await page.getByRole('heading', { name: 'The page cannot be shown' }).waitFor()
  await goToPage(page, 'contractListPage')
})

test.each([
  ['newer', openContract],
  ['older', openInOlderPages],
] as const)(
  'the %s page asks which windscreen a car has on whose sketch a new one was marked, and once',
  async (name, open) => {
    const { store } = system.world
    const windscreen = { ...drawn([44_910, 'E']), fastTrack: 'BROKEN', lnr: 1 }
    // One contract for each answer: 2 gets the heated windscreen, 3 does not. The open question is
    // written as part number and kind of work joined, 44910 and E giving 44910E. The names differ
    // between the two runs, "newer 2" and "older 2", though the numbers repeat.
    for (const number of ['2', '3'])
      createContract(store, number, { name: `${name} ${number}`, positions: [windscreen], unaskedRepairs: ['44910E'] })
    const page = await signInOnWeb(system)
    const question = page.getByLabel('Heated windscreen')
    await open(page, `${name} 2`, 'graphicalPartSelectionPage')
    await question.check()
    await page.locator('#btnEqOK').click()
    await expect.poll(() => findContract(store, '2')).toMatchObject({ equipment: [250], unaskedRepairs: [] })

    await goToPage(page, 'contractListPage')
    await open(page, `${name} 3`, 'graphicalPartSelectionPage')
    await question.waitFor()
    await page.locator('#btnEqOK').click()
    // OK without a tick is an answer as well: no equipment is added, but the repair leaves
    // unaskedRepairs just as it does after a yes.
    await expect.poll(() => findContract(store, '3')).toMatchObject({ equipment: [], unaskedRepairs: [] })
  },
)
