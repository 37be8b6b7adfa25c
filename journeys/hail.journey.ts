/** Hail damage: from a tap on the hail drawing to the amount in the result. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { withRates } from '../server/costRates/rates.ts'
import { createContract, findContract, listContracts, newContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'
import { amountIn, openContract, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Takes a page or a frame, because the phone shows the drawing inside an iframe.
 */
const panel = (page: Page | FrameLocator, name: string) => page.locator(`#zidAdHailSvg [data-trans="${name}"]`).first()
const choose = async (page: Page, label: string) => {
  await page.locator('#zidAdHailMethod').selectOption({ label })
}
/**
 * Positions of type 7 are those of hail; the others, such as ordinary replacements, are left out.
 */
const hailOf = (id: string) => findContract(store, id).positions.filter(({ type }) => type === 7)

test('on the web each way of repairing costs what the comparison said', async () => {
  const { id } = createContract(store, '1', { name: 'Hail storm' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Hail storm')
  // Writes the amount as the panel does, so that the two texts can be compared: 540.4 becomes
  // "540,40", where without the two fixed digits it would be "540,4".
  const costs = () => {
    const { net, additional } = calculate(findContract(store, id))
    return (net - additional).toLocaleString('de', { minimumFractionDigits: 2 })
  }
  // Reads the amount before OK closes the panel, then waits until the calculation of the stored
  // contract comes to the same. The filter on a digit waits for a cell that is still empty.
  async function confirm(cell: string): Promise<void> {
    const amount = await page.locator(cell).filter({ hasText: /\d/ }).innerText()
    await page.locator('#btnExtSelOK').click()
    await expect.poll(costs).toBe(amount)
  }

  await page.locator('#btnHailGraphics').click()
  await panel(page, 'Roof panel').click()
  await page.locator('#pressDentsCount').fill('30')
  await page.locator('#pressAdhesiveTechnology').check()
  const paint = page.locator('#vorAzUveRc8010L')
  expect(await paint.getAttribute('aria-checked')).toBe('false')
  await confirm('#zidAdHailPress')
  // A fixed amount besides the comparison, which would also hold if panel and calculation were
  // wrong in the same way.
  expect(costs()).toBe('540,40')

  await page.locator('#btnDamageScope').click()
  // The action may also be in the page where it can't be seen, so the first visible one is taken.
  const edit = () => page.locator('[data-action="damageScope.editPosition"]:visible').first().click()
  await page.getByRole('row', { name: /Roof panel.*30/ }).waitFor()
  await edit()
  expect(await paint.getAttribute('aria-checked')).toBe('false')
  await page.locator('#hailTab-prepressTab').click()
  // Pressing alone leaves the paint as it is, so its box is empty. Changing to this tab ticks it
  // without a click on the box.
  expect(await paint.getAttribute('aria-checked')).toBe('true')
  await confirm('#zidAdHailPrepress')
  // CIVD has a field of its own for the dents, while the other two methods share one.
  const otherMethods = [
    ['CIVD', '#civdDentsCount'],
    ['German Commission', '#prePressDentsCount'],
    ['HUK', '#prePressDentsCount'],
  ] as const
  for (const [label, dents] of otherMethods) {
    // Each round changes the position that the round before has saved, so the methods must also
    // replace each other's values.
    await edit()
    await page.locator('#zidAdHailMethod').selectOption({ label })
    await page.locator(dents).fill('40')
    await confirm('#zidAdHailPrepress')
  }
  await edit()
  await page.locator('#hailTab-replaceTab').click()
  await confirm('#zidAdHailReplace')
  // Changing the way of repairing must not leave earlier positions behind: after four changes
  // there are just these two.
  expect(hailOf(id).map(({ repairCode }) => repairCode)).toEqual(['E', 'L'])
})

test('paint that is chosen or given up later costs what the comparison said before', async () => {
  const { id } = createContract(store, '4', { name: 'Hail and paint' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Hail and paint')
  const costs = () => {
    const { net, additional } = calculate(findContract(store, id))
    // Rounded to cents, since sums of fractions can end in something like 540.4000000001 and
    // `toBe` wants the exact number.
    return Math.round((net - additional) * 100) / 100
  }
  await page.locator('#btnHailGraphics').click()
  await panel(page, 'Roof panel').click()
  await page.locator('#pressDentsCount').fill('60')
  // Both amounts are read before anything is saved. The first is what pressing costs, the second
  // what the same dents must cost once paint is added.
  const [pressed, painted] = [
    amountIn(await page.locator('#zidAdHailPress').filter({ hasText: /\d/ }).innerText()),
    amountIn(await page.locator('#zidAdHailPrepress').filter({ hasText: /\d/ }).innerText()),
  ]
  await page.locator('#btnExtSelOK').click()
  await expect.poll(costs).toBe(pressed)

  await page.locator('#btnDamageScope').click()
  // Paint is added in the table of paint positions, not in the hail panel, and must still lead to
  // the panel's second amount.
  await page.locator('#lacquerPosTable').getByLabel('Paint level', { exact: true }).selectOption('2')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect.poll(costs).toBe(painted)

  await page.locator('[data-action="damageScope.editPosition"]:visible').first().click()
  // Because the position has paint now, it must open on this tab by itself.
  await page.locator('#hailTab-prepressTab[aria-selected="true"]').waitFor()
  await page.locator('#zidAdLabelActRc8010L').click()
  // Level 0 gives the paint up, and the costs must return to the first amount exactly.
  await page.locator('#extSellacquerLevel').selectOption('0')
  await page.locator('#btnExtSelOK').click()
  await expect.poll(costs).toBe(pressed)
})

test('the second part by HUK adds what its comparison said, and shares its ticks with the first', async () => {
  // A new contract is made only to take its usual rates, on which the discount is then set.
  const rates = newContract('').costRateFactors
  const costRateFactors = withRates(rates, { LabourCostFactor: { discount: { value: 10, mode: 1 } } })
  const { id } = createContract(store, '2', { name: 'Hail and discount', costRateFactors })
  const labour = () => calculate(findContract(store, id)).labor
  const page = await signInOnWeb(system)
  await openContract(page, 'Hail and discount')
  // Saves one part and checks that the labour grows by what the panel said. `before` must be read
  // first, as the labour of earlier parts is in the sum too.
  async function mark(part: string, change: () => Promise<void>): Promise<number> {
    const before = labour()
    await page.locator('#btnHailGraphics').click()
    await panel(page, part).click()
    // Runs before the dents are filled in, so a method chosen here already applies to the amount
    // that is read.
    await change()
    await page.locator('#pressDentsCount').fill('30')
    const amount = amountIn(await page.locator('#zidAdHailPress').filter({ hasText: /\d/ }).innerText())
    await page.locator('#btnExtSelOK').click()
    await expect.poll(() => Math.round((labour() - before) * 100) / 100).toBe(amount)
    return amount
  }
  expect(await mark('Roof panel', () => choose(page, 'HUK'))).toBe(500)
  // HUK is not chosen again: the second part takes it over. What is charged once for the vehicle
  // is already in the first part, so 30 dents add 335 here instead of 500.
  expect(
    await mark('Bonnet', () => page.getByText('For the whole vehicle, charged with: Roof panel').first().waitFor()),
  ).toBe(335)

  await page.locator('#btnHailGraphics').click()
  await panel(page, 'Bonnet').click()
  // The box is unticked in the second part, though the first one carries the charge. The labour of
  // both falls from 500 + 335 = 835 to 697, so the tick is shared.
  await page.locator('#pressIsSetupTime').uncheck()
  await page.locator('#btnExtSelOK').click()
  await expect.poll(labour).toBe(697)
})

test('where two panels share their place in the drawing, a list has a button for each side of both', async () => {
  const { id } = createContract(store, '3', { name: 'Hail on the side' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Hail on the side')
  await page.locator('#btnHailGraphics').click()
  await panel(page, 'Quarter panel').click()
  // The click on the drawing can't tell which panel or side is meant, so the list asks. The button
  // chosen here must lead to process 7021.
  await page.getByRole('button', { name: 'Hail damage: Quarter panel, arch right' }).click()
  await page.locator('#pressDentsCount').fill('20')
  await page.locator('#btnExtSelOK').click()
  await expect.poll(() => hailOf(id)[0]).toMatchObject({ processNumber: 7021, repairCode: 'I', dentsCount: 20 })
})

test('on a phone a drawn panel and one that is named by hand get their dents', async () => {
  // The phone's case and the contract in the store share this name, which gives the id for the
  // check at the end.
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === 'HH-4102')!
  const app = await (await openDevice(phone)).newPage()
  await signIn(app, system.address, 'anna@example.org')
  await app.getByText('HH-4102').first().tap()
  await app.locator('main').getByRole('button', { name: 'Calculation 1' }).first().tap()
  await app.getByRole('button', { name: 'Mark damage on the car' }).tap()
  // The drawing runs in an iframe, so its elements are searched through this locator and those of
  // the app around it through `app`.
  const parts = app.frameLocator('#zidadIframe')
  // Opening a group makes the phone forget the parts of others.
  await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  // The group must be drawn before the hail drawing is opened, so that the change of group has
  // really happened.
  await parts.locator('#zidAdMainSvg [data-trans="Door lock"]').first().waitFor()

  await parts.locator('#btnHailGraphics').tap()
  await panel(parts, 'Roof panel').tap()
  await parts.locator('#pressDentsCount').fill('30')
  await parts.locator('#btnExtSelOK').tap()

  await parts.locator('#btnHailGraphics').tap()
  // This entry has no panel of its own: the part is named first, then added, and only then asked
  // for its dents.
  await panel(parts, 'Further parts').tap()
  await parts.locator('#manDesc').fill('Roof box')
  await parts.locator('#manPosAdd').tap()
  await parts.locator('#pressDentsCount').fill('5')
  await parts.locator('#btnExtSelOK').tap()
  // Closes the list of further parts, after the OK of the dents before it.
  await parts.locator('#btnAddPosOK').tap()

  await parts.getByRole('button', { name: 'Done' }).tap()
  await expect
    .poll(() => hailOf(id).filter(({ repairCode }) => repairCode === 'I'))
    .toMatchObject([
      { processNumber: 8010, dentsCount: 30, partPosition: 'W' },
      { processName: 'Roof box', dentsCount: 5 },
    ])
})

test('a refused file of hail positions can be corrected and chosen again', async () => {
  const app = await (await openDevice(phone)).newPage()
  await signIn(app, system.address, 'anna@example.org')
  await app.getByText('HH-4098').first().tap()
  const file = app.locator('#input-hast-upload')
  // Builds the file in memory, with the same name and heading line each time. The same name
  // matters for the second choice.
  const choose = (lines: string) =>
    file.setInputFiles({ name: 'hail.csv', mimeType: 'text/csv', buffer: Buffer.from(`part;dents;size\n${lines}`) })
  // "none" is no number of dents, so the only line is unusable and the file is refused as a whole.
  await choose('8010;none;30')
  await app.getByText('holds no hail positions').waitFor()
  // A browser tells of no change when the field still holds a file of this name.
  expect(await file.inputValue()).toBe('')
  await app.getByRole('button', { name: 'OK', exact: true }).tap()
  // Same file name, corrected content: this is taken only if the field was emptied after the
  // refusal.
  await choose('8010;60;30')
  await app.getByText('The hail positions are in the case now').waitFor()
})
