/** Wages, paint and options of a calculation, and the total that follows them. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const show = (page: Page, name: string) => page.getByRole('tab', { name }).click()
const field = (page: Page, name: string) => page.getByLabel(name, { exact: true })
/**
 * Reads the record anew at each call, so that a poll sees changes. The index goes to Array.at: 0
 * is the first calculation, -1 the last, which is the new one after showNewCalculation. Sample 1
 * belongs to the case HH-4102, sample 5 to HH-4095.
 */
const stored = (index = 0, sample = 1) =>
  system.world.store.collection<CaseRecord>('case').get(sampleCaseId(sample))!.calculations.calculations.at(index)!

/** Shows its rates. The calculation before stays on the screen until the new one has come. */
async function showNewCalculation(page: Page): Promise<void> {
  await tap(page, 'Calculations of this case')
  await tap(page, 'New calculation')
  // Has to be read before the confirmation, because a changed address is the only sign that the
  // new calculation is there. Without that wait the tab of the former one would be tapped.
  const former = page.url()
  await tap(page, 'Yes')
  await page.waitForURL(({ href }) => href !== former)
  await show(page, 'Labour and paint')
}

test('the total follows wages, paint and a discount, also one that is still being typed', async () => {
  const page = await (await openDevice(tablet)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await show(page, 'Labour and paint')
  // From here one entry stands for its whole group: the 130,50 typed into the first field is
  // expected below in carBody1 and carBody2 alike.
  await tap(page, 'Show one rate per group')
  await field(page, 'Body work 1').fill('130,50')
  await field(page, 'Paint method').selectOption('azt')
  // Nobody typed this rate; it follows from the chosen paint method, so it is polled.
  await expect.poll(() => field(page, 'Paint rate').inputValue()).toBe('141,00')
  await field(page, 'Material is charged').selectOption('As a lump sum')
  await field(page, 'Kind of lump sum').selectOption('Amount')
  await field(page, 'Lump sum for material').fill('200')
  await page.getByRole('slider', { name: 'Sample sheets' }).fill('3')
  await page.getByText('Before your changes').waitFor()
  await tap(page, 'Calculate')
  await page.getByRole('tab', { name: 'Repair cost', selected: true }).waitFor()
  expect(stored().repair_wages).toMatchObject({ carBody1: 130.5, carBody2: 130.5 })
  expect(stored().repair_parameters).toMatchObject({
    lacquerMaterialFlatrate: 200,
    lacquerAdjustmentExemplarySheets: 3,
  })
  // Kept so that the discount can be checked against this very result instead of a fixed sum.
  const net = stored().result_costs_repair_net as number

  await show(page, 'Options')
  await field(page, 'On the total').selectOption('Amount')
  // There is no blur here: the field still has the focus when Calculate is tapped, and the 100
  // must count nevertheless.
  await field(page, 'Amount without tax').fill('100')
  await tap(page, 'Calculate')
  await page.getByRole('row', { name: 'Discount on the total -100,00' }).waitFor()
  // Compares to within half a cent, so that floating-point remainders do not matter.
  expect(stored().result_costs_repair_net).toBeCloseTo(net - 100)
  await page.getByText('Changed since this calculation').waitFor({ state: 'detached' })

  await showNewCalculation(page)
  // Who typed wages although the body shop has its own is not asked about those again.
  await expect.poll(() => field(page, 'Body work 1').inputValue()).toBe('130,50')
  await field(page, 'Paint type').selectOption('Pearl')
  await page.getByText('No paint type is chosen yet').waitFor({ state: 'detached' })
  await tap(page, 'Use body shop’s rates')
  await tap(page, 'Use these rates')
  await show(page, 'Labour and paint')
  // This label with its range appears with the rates of the body shop. Waiting for it allows the
  // next field to be read once, without a poll.
  await field(page, 'New part (60,00 - 68,00)').waitFor()
  expect(await field(page, 'Body work 1').inputValue()).not.toBe('')
  expect(stored(-1).repair_parameters.lacquerType).toEqual({ code: '3', value: 'Pearl' })

  // Who took the rates once wants them for the next calculation, too, and is not asked again.
  const ofShop = await field(page, 'Body work 1').inputValue()
  await showNewCalculation(page)
  await expect.poll(() => field(page, 'Body work 1').inputValue()).toBe(ofShop)
  await field(page, 'Body work 1').fill('99')
  await field(page, 'Body work 1').blur()
  // The 99 must be stored first; only then does the return to the shop's rate at the end show that
  // the rates were really replaced.
  await expect.poll(() => stored(-1).repair_wages.carBody1).toBe(99)
  await tap(page, 'Use body shop’s rates')
  await page.getByRole('button', { name: 'Use these rates' }).waitFor()
  // Set only when the question is already on the screen, so that the delay meets the request that
  // the next tap sends.
  system.control.disturb('caseCalculationsPatch', { kind: 'delay', milliseconds: 1500 })
  await tap(page, 'Use these rates')
  await page.goBack()
  await show(page, 'Labour and paint')
  // The page is built anew for them, but not under the hands of who is typing.
  await field(page, 'Pushing dents 1').fill('')
  // Four keys with 600 ms each take about 2.4 seconds, longer than the delay of 1.5 seconds, so
  // the late answer comes in the middle of the typing.
  await field(page, 'Pushing dents 1').pressSequentially('71,5', { delay: 600 })
  await field(page, 'Pushing dents 1').blur()
  // The shop's rates have arrived, and the 71.5 typed meanwhile must still stand beside them.
  await expect.poll(() => field(page, 'Body work 1').inputValue()).toBe(ofShop)
  expect(stored(-1).repair_wages.dents).toBe(71.5)
})

test('a rate that has not reached the server holds up the calculation, and is not lost', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4095')
  await show(page, 'Labour and paint')
  // Answers inside the browser, so these requests do not get to the server at all.
  await page.route('**/calculations/*/patch*', (route) => route.fulfill({ status: 500, json: {} }))
  await field(page, 'Body work 1').fill('77')
  await field(page, 'Body work 1').blur()
  await tap(page, 'OK')
  // The count is taken after the failed save and before the tap. It is compared only once the
  // message is there, when the page has already decided not to calculate.
  const calculated = system.control.received('caseCalculationsCalculate').length
  await tap(page, 'Calculate')
  await page.getByText('A rate or an option was not saved').waitFor()
  expect(system.control.received('caseCalculationsCalculate')).toHaveLength(calculated)

  await page.unrouteAll()
  await page.reload()
  // The entry has to outlive the reload, and comes back in the usual form with two decimals.
  await expect.poll(() => field(page, 'Body work 1').inputValue()).toBe('77,00')
  await show(page, 'Repair cost')
  await page.getByText('Changed since this calculation').waitFor()
  await show(page, 'Labour and paint')

  await field(page, 'Paint method').selectOption('euro')
  const frames = page.getByRole('slider', { name: 'Matt black window frames' })
  // The 2 makes the following 0 a real change. A zero is a choice of its own and must be stored as
  // such, not dropped like an empty field.
  for (const count of ['2', '0']) await frames.fill(count)
  await expect.poll(() => stored(0, 5).repair_parameters.lacquerMattBlackWindowFrames).toBe(0)
  await page.reload()
  await show(page, 'Labour and paint')
  expect(await frames.inputValue()).toBe('0')

  await show(page, 'Repair cost')
  await tap(page, 'Choose a reference vehicle')
  // Gives undefined while the panel is not laid out; the comparison then fails and the poll tries
  // again. In the end the panel must begin in the upper half of the screen.
  const panelTop = async () => (await page.locator('#referenceVehicle').boundingBox())?.y
  await expect.poll(panelTop).toBeLessThan(phone.height / 2)
})

test('wages keep their unit while the time system is refused, and an impossible discount holds up the calculation', async () => {
  const page = await (await openDevice(tablet)).newPage()
  await openCalculation(page, system.address, 'HB-2087')
  await show(page, 'Labour and paint')
  const unit = () => page.locator('.wages__unit').first().textContent()
  // Refuses one request: the later attempt gets through without a call of heal.
  system.control.disturb('caseCalculationsPatch', { kind: 'fail', status: 500 })
  await page.getByRole('combobox', { name: 'Time system' }).selectOption('true')
  await tap(page, 'OK')
  // Amount and unit are compared as a pair, because they are right only together. After the change
  // 136,00 becomes 13,60, a tenth, and the unit must change with it; otherwise the wage would be
  // wrong by a factor of ten.
  expect([await field(page, 'Pushing dents 1').inputValue(), await unit()]).toEqual(['136,00', 'EUR/h'])
  await tap(page, 'Try again')
  await expect.poll(() => field(page, 'Pushing dents 1').inputValue()).toBe('13,60')
  expect(await unit()).not.toBe('EUR/h')

  await show(page, 'Options')
  await field(page, 'Share for small parts').fill('200')
  // The message below must come from the page itself: the number of calculations that the server
  // received may not rise.
  const calculated = system.control.received('caseCalculationsCalculate').length
  await tap(page, 'Calculate')
  await page.getByText('too large or too small').waitFor()
  expect(system.control.received('caseCalculationsCalculate')).toHaveLength(calculated)
})

test('after a dead spot one tap sends the rate that was typed in it, and calculates', async () => {
  const page = await (await openDevice(tablet)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await show(page, 'Labour and paint')
  // Takes the number as it is now, before the connection is cut, to compare with it after the tap.
  const { length: calculated } = system.control.received('caseCalculationsCalculate')
  system.control.disturb('caseCalculationsPatch', { kind: 'break' }, Infinity)
  await field(page, 'Paint rate').fill('151')
  await field(page, 'Paint rate').blur()
  await tap(page, 'OK')
  system.control.heal()
  // Nothing but this one tap follows the return of the connection; there is no second entry and no
  // separate attempt to save.
  await tap(page, 'Calculate')
  await expect.poll(() => system.control.received('caseCalculationsCalculate').length).toBe(calculated + 1)
})
