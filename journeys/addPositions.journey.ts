/** Positions that are not picked in a drawing: by hand, by number, from lists, and tyres. */
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { changeContract, createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * Started while the file loads, not in a hook, so that `store` can be taken out of it here and
 * used by all tests.
 */
const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('on the web a part is added by its number and a tyre by its size, and both are paid for', async () => {
  // The position carries neither a name nor a price, so the "Bonnet" awaited below has to be found
  // from its number. `lastNumber` matches its `lnr`, which keeps that number taken for the
  // positions added later.
  const unnamed = { lnr: 1, type: 1, processNumber: 3010, repairCode: 'I', constructionGroupKey: 3 } as const
  const { id } = createContract(store, '1', { name: 'Kerb damage', positions: [unnamed], lastNumber: 1 })
  // Calculates anew from the stored contract at each poll, so the sums below prove what reached
  // the server and not what the page shows.
  const parts = () => calculate(findContract(store, id)).parts
  const page = await signInOnWeb(system)
  await openContract(page, 'Kerb damage')
  await page.locator('#zidAdTitleAddPosBtn').click()
  await page.locator('#addTabHeader-manDvn').click()
  await page.locator('#manDvnExistingTable').getByText('Bonnet').waitFor()
  await page.locator('#manDvn').fill('5011')
  await page.locator('#manDvn').press('Enter')
  await page.locator('#manDvnEdit').click()
  await page.locator('#btnExtSelOK').click()
  await page.locator('#manDvnExistingTable').getByText('Front door right').waitFor()
  // This total is the base of the tyre sums that follow.
  await expect.poll(parts).toBe(612)

  await page.locator('#addTabHeader-tires').click()
  await page.locator('#selTireBtn1').click()
  await page.locator('#tireSearchSize').fill('205')
  await page.locator('#tireApplyFilter').click()
  await page.locator('#zidAdTiresTable').getByText('205/55 R16').first().click()
  await page.locator('#btnTiresOK').click()
  await page.locator('#tireSelManuf2').selectOption({ label: 'Nordgrip' })
  await page.locator('#tireSelBrand2').selectOption({ label: 'Fjell 3' })
  await page.locator('#tireRcE2r').check()
  await page.locator('#btnAddPosOK').click()
  // One tyre at its list price: 612 + 115.50 = 727.50.
  await expect.poll(parts).toBe(612 + 115.5)

  await page.reload()
  await page.locator('#zidAdTitleAddPosBtn').click()
  await page.locator('#addTabHeader-tires').click()
  // After the reload the price can come only from what was stored, and it is shown with a decimal
  // comma.
  expect(await page.locator('#tirePriceInfo2').innerText()).toBe('115,50')
  // A price typed by hand replaces the list price: 612 + 100 = 712.
  await page.locator('#tirePrice2').fill('100')
  // Until the page knows that its own price is stored, it takes no other one.
  const saved = page.waitForResponse((answer) => Boolean(answer.request().postData()?.includes('saveAndRecalculate')))
  await page.locator('#btnAddPosOK').click()
  // The wait was set up before the click, since an answer that came in between would be missed.
  // `finished` also waits for the body to arrive.
  await (await saved).finished()
  await expect.poll(parts).toBe(712)

  // Somebody enters another price at the car, while the page stays open.
  changeContract(store, id, ({ tires }) => (tires[1]!.priceMan = 90))
  await page.locator('#zidAdTitleAddPosBtn').click()
  await page.locator('#addTabHeader-tires').click()
  await page.locator('#tireRcE2l').check()
  await page.locator('#btnAddPosOK').click()
  // Ticking the second tyre must not send back the 100 that this page showed earlier. With the
  // newer price for both tyres the sum is 612 + 2 * 90 = 792; one old and one new price would give
  // 802, two old ones 812.
  await expect.poll(parts).toBe(612 + 2 * 90)
})

test('on the web an item of each list is added and paid for, and oil keeps its name when it is edited later', async () => {
  const { id } = createContract(store, '1', { name: 'Delivery' })
  // One pair for each calculated line: the money for parts and additional costs, then the hours.
  // `toEqual` also holds the lines to their order.
  const amounts = () =>
    calculate(findContract(store, id)).lines.map(({ parts, additional, hours }) => [parts + additional, hours])
  const page = await signInOnWeb(system)
  await openContract(page, 'Delivery')
  await page.locator('#zidAdTitleAddPosBtn').click()
  // Adds one item: opens the tab, then the row, lets `enter` fill in what that row needs, and
  // confirms. The button for removing the row appears only for an item that was taken, so waiting
  // for it keeps the next call from starting too early.
  async function add(tab: string, row: string, enter?: () => Promise<unknown>): Promise<void> {
    await page.locator(`#addTabHeader-${tab}`).click()
    await page.locator(`#addPos${row}`).click()
    await enter?.()
    await page.locator('#btnExtSelOK').click()
    await page.locator(`#removePos${row}`).waitFor()
  }
  await add('manSel', 'MaS0')
  // `enter` confirms once too early on purpose and closes the notice. The editor is still open
  // after that, so the template and the filling quantity can be entered, and `add` then confirms a
  // second time.
  await add('add', 'Add0', async () => {
    // Without a price nobody would pay for the oil.
    await page.locator('#btnExtSelOK').click()
    const reason = page.getByRole('dialog', { name: 'Please note' })
    await reason.getByText('Price').waitFor()
    await reason.getByRole('button', { name: 'OK' }).click()
    await page.locator('#editTemplate').selectOption('Engine oil 5W-30')
    await page.locator('#editFillingQuantities').click()
    await page.locator('#btnFillingQuantitiesOK').click()
  })
  await add('ifl', 'Ifl3', () => page.locator('#editAmount').fill('2'))
  await add('refurbish', 'Ref2')
  await add('ext', 'Ext0')
  await add('ext', 'Ext2')
  // Six items were added, so six lines are expected; the second is the oil, which has a price only
  // because the template and its quantity were chosen.
  await expect.poll(amounts).toEqual([
    [0, 0.3],
    [53.55, 0.4],
    [15.8, 0.4],
    [15, 1],
    [95, 0],
    [220, 0],
  ])

  await page.reload()
  await page.locator('#zidAdTitleAddPosBtn').click()
  await page.locator('#addTabHeader-add').click()
  await page.locator('#editPosAdd0').click()
  // The page has been reloaded, so the selected template must have been found again from the
  // stored position.
  expect(await page.locator('#editTemplate :checked').innerText()).toBe('Engine oil 5W-30')
})

test('on a phone a position is added by hand, and one from a list', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdTitleAddPosBtn').click()
  await parts.locator('#manDesc').fill('Roof box')
  await parts.locator('#manPosAdd').click()
  // Ids are case-sensitive: this field is `editprice`, while the list item further down uses
  // `editPrice`.
  await parts.locator('#editprice').fill('249')
  await parts.locator('#btnExtSelOK').click()
  await expect.poll(() => parts.locator('#manPosExistingTable').innerText()).toContain('Roof box')
  await parts.locator('#addTabHeader-add').click()
  await parts.locator('#addPosAdd1').click()
  await parts.locator('#editTemplate').selectOption('Gear oil 75W')
  // Read once, without polling, so the price has to be in the field by the time `selectOption`
  // returns.
  expect(await parts.locator('#editPrice').inputValue()).toBe('30,78')
  await parts.locator('#btnExtSelOK').click()
  await parts.locator('#removePosAdd1').waitFor()
})
