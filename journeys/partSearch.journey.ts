/** The search of the toolbar, and the vehicles of the parts-information edition. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('on the web a part of two groups is opened in the chosen one, and a part of none becomes a manual position', async () => {
  createContract(system.world.store, '1', { name: 'Empty contract' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Empty contract')
  // A click on the field in the toolbar opens the panel, and the text is typed into the panel's
  // own field.
  const search = async (text: string): Promise<void> => {
    await page.locator('#zidAdMainSearchInput').click()
    await page.locator('#zidAdSearchPanelText').fill(text)
    await page.keyboard.press('Enter')
  }
  await search('door')
  // A part that belongs to several groups has a select box in the third column of its row, and
  // that is how the row is found.
  const inTwoGroups = page.locator('#zidAdSearchAllGrps tr:has(td:nth-child(3) select)').first()
  // Taking the last option shows that the group chosen in the menu counts, and not simply the
  // first one offered.
  const group = await inTwoGroups.locator('td:nth-child(3) option').last().textContent()
  await inTwoGroups.locator('td').nth(1).dblclick()
  await page.getByRole('menuitem', { name: group! }).click()
  // Choosing the group also opens the dialog of the part, which has to be closed before the title
  // is read. The title must name the chosen group, and the toolbar must still hold the searched
  // word.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  expect(await page.locator('#zidAdMainTitleText').textContent()).toContain(group)
  expect(await page.locator('#zidAdMainSearchInput').inputValue()).toBe('door')

  await search('clips')
  await page.locator('#zidAdSearchExt').getByRole('button', { name: 'Name' }).click()
  await page.getByRole('row', { name: 'Door trim clips' }).click()
  await page.locator('#btnSearchPanelAddManual').click()
  // The full description is longer than the name clicked in the row. It is polled, because the
  // field may be there before it is filled.
  await expect.poll(() => page.getByLabel('Description').inputValue()).toBe('Door trim clips, set')
})

test('a group is opened and a part is found and entered by keys alone, which never start again at the menu', async () => {
  createContract(system.world.store, '1', { name: 'By keys' })
  const page = await signInOnWeb(system)
  await openContract(page, 'By keys')
  // From here on no mouse is used. The focus is therefore part of what is tested: after each step
  // the test waits until the expected element has it.
  await page.getByRole('button', { name: 'Front door', exact: true }).press('Enter')
  await page.locator('#zidAdMainTitleDDArrow:focus').waitFor()

  // Focus alone, without a click, must lead on to the field of the panel, because the keyboard
  // types into whatever has the focus.
  await page.locator('#zidAdMainSearchInput').focus()
  await page.locator('#zidAdSearchPanelText:focus').waitFor()
  await page.keyboard.type('interior mirror')
  await page.keyboard.press('Enter')
  await page.locator('#zidAdSearchAllGrpsTable:focus').waitFor()
  // With the focus on the table of results, Enter takes the part found, and the tick box and the
  // price field of its dialog are then used by keys as well.
  await page.keyboard.press('Enter')
  await page.getByRole('checkbox', { name: 'Replace: select' }).press('Space')
  await page.getByLabel('Price, net (EUR)').press('Enter')
  await page.locator('#zidAdExtSearch:focus').waitFor()
  await page.locator('#zidAdCalcResultSummaryData').getByText('As listed').waitFor()

  // The second time there are results already, so the focus goes to their table. Typing there must
  // start a new search: the field holds just bonnet, with nothing left of interior mirror.
  await page.locator('#zidAdMainSearchInput').focus()
  await page.locator('#zidAdSearchAllGrpsTable:focus').waitFor()
  await page.keyboard.type('bonnet')
  expect(await page.locator('#zidAdSearchPanelText').inputValue()).toBe('bonnet')
})

test('a phone finds a part by its name in all groups, but without a connection not by its part number', async () => {
  const device = await openDevice(phone)
  const app = await device.newPage()
  await signIn(app, system.address, 'anna@example.org')
  await app.getByText('HH-4102').first().click()
  await app.locator('main').getByRole('button', { name: 'Calculation 1' }).first().click()
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = app.frameLocator('#zidadIframe')
  await parts.locator('#zidAdMainSearchInput').tap()
  // The blank at the end is intended, as the search has to find the part in spite of it.
  await parts.locator('#zidAdSearchPanelText').fill('door handle ')
  await parts.locator('#zidAdSearchPanelBtn').tap()
  // The rows are told apart by their group: the row of the rear door leads to the door handle in
  // that group.
  await parts.getByRole('row', { name: 'Rear door' }).tap()
  await parts.getByRole('button', { name: 'Choose work' }).tap()
  await parts.getByRole('heading', { name: 'Door handle' }).waitFor()
  await parts.getByRole('button', { name: 'Cancel' }).click()

  // From here the whole device has no connection, while the part selection stays open. A search by
  // part number must then be refused with a message.
  await device.setOffline(true)
  await parts.locator('#zidAdMainSearchInput').click()
  await parts.locator('#zidAdSearchExt').getByRole('button', { name: 'Part number' }).tap()
  await parts.getByText('ETN search cannot be invoked in offline mode.').waitFor()
})

test('a position under another vehicle leads to that vehicle and its part, but not while saving fails', async () => {
  const { store } = system.world
  const positions = [{ lnr: 1, type: 1, processNumber: 5070, repairCode: 'E' } as const]
  createContract(store, '2', { name: 'Three vehicles', profile: 'partsInfo', positions, lastNumber: 1 })
  const page = await signInOnWeb(system)
  // Two calls of saveZOD will fail. This is set after signing in and before the contract is
  // opened, so that the first attempt to change the vehicle cannot be saved.
  system.control.disturb('saveZOD', { kind: 'fail', status: 500, body: 'Out of order' }, 2)
  await openContract(page, 'Three vehicles')
  const vehicles = page.locator('#partInfo section')
  // The position stands under the last vehicle listed. The locator is evaluated anew at each use,
  // so it serves for both clicks.
  const position = vehicles.last().getByRole('button', { name: '5070, Door handle' })
  await page.locator('#partInfoFlap').click()
  await position.click()
  await page.getByText('The vehicle was not changed').waitFor()
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  // After the failed save the contract must still have its earlier vehicle.
  expect(findContract(store, '2').eCode).toBe('01 910 042')

  // Waiting for the load begins together with the click. If it began afterwards, a quick reload
  // could be over before anyone listened.
  await Promise.all([page.waitForEvent('load'), position.click()])
  await page.locator('#zidAdMainTitleText', { hasText: 'Front door' }).waitFor()
  // The vehicle that was changed to now stands first, ahead of 01 910 042, which the contract had
  // before.
  expect(await vehicles.locator('h3').allTextContents()).toEqual(['01 910 044', '01 910 042', '01 910 043'])
  // A missing key gives null, so two nulls show that neither note outlives the reload.
  expect(await page.evaluate(() => ['reloading', 'dvn'].map((key) => sessionStorage.getItem(key)))).toEqual([
    null,
    null,
  ])
})
