/** The road that the system is there for: from a click on the damaged part to the repair cost in the case. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

/**
 * The tests share this server and its store. The first one expects the untouched cost of its case,
 * and a later test works on that same case, so their order matters.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Clicks in spite of its name, which works on devices with and without touch. The full name must
 * match, so "OK" or "Done" hits no longer name.
 */
const tap = (page: Page | FrameLocator, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click()

/** Opens the part selection on the drawing of the front doors. */
async function openDoors(page: Page): Promise<FrameLocator> {
  await tap(page, 'Mark damage on the car')
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  // Phones have no room for the list beside the drawing.
  if (page.viewportSize()!.width < 600) await parts.locator('#zidAdConstructionGroupsDropdown').click()
  // Waits by itself for the entry, whether the list stood beside the drawing or was just unfolded.
  await tap(parts, 'Front door')
  return parts
}

/**
 * Clicks the name written on the drawing and not the outline of the part.
 */
const touchDoor = (parts: FrameLocator): Promise<void> =>
  parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
/**
 * For the list whose checkboxes carry the work followed by "select". A part of the name is enough
 * to match, so the first hit is taken.
 */
const tick = (parts: FrameLocator, work: string): Promise<void> =>
  parts
    .getByRole('checkbox', { name: `${work}: select` })
    .first()
    .click()

/**
 * Takes the number of the sample case, not its reference: 1 is HH-4102, 3 is HB-2087, 4 is
 * HH-4098, 7 is HH-4090 and 8 is HH-4086. It reads the store at each call, so it can be polled.
 */
const storedCase = (number: number) => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(number))!
/**
 * Gives the repair codes of the front door in the first calculation of the case, in stored order.
 * A work that was stored twice would show up twice, which is how the tests below notice double
 * counting.
 */
const doorsOf = (record: CaseRecord): unknown[] =>
  findContract(system.world.store, record.calculations.calculations[0]!.zav_contract_number)
    .positions.filter(({ processNumber }) => processNumber === 5010)
    .map(({ repairCode }) => repairCode)

test('a damaged door is replaced and painted, and the case tells what that costs', async () => {
  const page = await (await openDevice(tablet)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByText('3.516,19').first().waitFor()

  const parts = await openDoors(page)
  await touchDoor(parts)
  await tick(parts, 'Replace')
  await parts.getByText('505 101 00').waitFor()
  await parts.getByText('612,00').waitFor()
  await tick(parts, 'Paint')
  await tap(parts, 'OK')
  await tap(parts, 'Done')

  // A door for 612, 2.6 hours of work at 124, 319.76 for its paint, 2 % of small parts, and the tax on all that.
  await page.getByText('5.023,20').first().waitFor()
  // The additions make 612 + 322.40 + 319.76 + 12.24 = 1,266.40 net. On top of the former 2,954.78
  // that gives 4,221.18, and with 19 % tax 5,023.20. The store needs no polling, as the page
  // already shows the new sum.
  expect(storedCase(1).result.calculation.costs_repair_gross_zav).toBe(5023.2)
  expect(doorsOf(storedCase(1))).toEqual(['E', 'L'])
})

test('who touches the right side of the car repairs that side, with a tap for each work', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4090')
  await tap(page, 'Mark damage on the car')
  const parts = page.frameLocator('#zidadIframe')
  const door = (await parts.locator('#zidAdZoneGraphics #ZAVID_002007').boundingBox())!
  // Both the measured box and the touch count from the page's viewport, so the frame needs no
  // offset. A box at 100, 200 that is 80 wide and 50 high is touched at 140, 235, below its
  // middle.
  await page.touchscreen.tap(door.x + door.width / 2, door.y + door.height * 0.7)
  await parts.locator('#zidAdMainSvg text[data-trans="Rear door"]').first().tap()
  // The loop waits for each tap, so the replacement comes before the paint, the order in which the
  // positions are expected.
  for (const work of ['Replace', 'Paint']) await parts.getByRole('checkbox', { name: work, exact: true }).tap()
  await tap(parts, 'OK')
  await tap(parts, 'Done')
  const contract = storedCase(7).calculations.calculations[0]!.zav_contract_number
  await expect
    .poll(() =>
      findContract(system.world.store, contract).positions.filter(({ processNumber }) => processNumber === 6011),
    )
    .toMatchObject([{ repairCode: 'E' }, { repairCode: 'L' }])
})

test('all that is marked is checked in one list before it is done', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HB-2087', 'ben@example.org')
  const contract = storedCase(3).calculations.calculations[0]!.zav_contract_number
  // Leaves out the paint and shows for each position its price, else its time, else null. The door
  // 5011 therefore goes from null to 600, and 6011 from 3.5 to 2.5.
  const positions = (): unknown[] =>
    findContract(system.world.store, contract)
      .positions.filter(({ repairCode }) => repairCode !== 'L')
      .map(({ processNumber, price, time }) => [processNumber, price ?? time ?? null])
  expect(positions()).toEqual([
    [5011, null],
    [6011, 3.5],
    [7011, 4],
    [7121, null],
  ])

  await tap(page, 'Mark damage on the car')
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#btnDamageScope').tap()
  // Finds a row by its number anywhere in its text, in the table of work unless the table of
  // materials is named.
  const rowOf = (part: number, table = 'work') => parts.locator(`#${table}PosTable tr`, { hasText: String(part) })
  await rowOf(5011, 'material').getByLabel('Price, net / EUR').fill('600')
  await rowOf(7121).getByRole('checkbox').tap()
  await tap(parts, 'Delete')
  // Waits until the row is gone before the next one is edited, so the list does not change under
  // the following taps.
  await rowOf(7121).waitFor({ state: 'detached' })
  await rowOf(6011).getByRole('button', { name: 'Edit position' }).tap()
  await parts.getByRole('dialog').getByLabel('Working time').fill('2,5')
  await tap(parts, 'OK')
  // The typed 2,5 comes back as 2,50. Waiting for it makes sure that the edit has reached the list
  // before all is finished.
  await rowOf(6011).locator('input[value="2,50"]').first().waitFor()
  await tap(parts, 'Done')
  await expect.poll(positions).toEqual([
    [5011, 600],
    [6011, 2.5],
    [7011, 4],
  ])
})

test('the damage of a van without drawings is typed by hand', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4095')
  await page.getByText('9.102,54').first().waitFor()

  await tap(page, 'Enter damage by hand')
  const parts = page.frameLocator('#zidadIframe')
  // A locator is looked up anew at each use, so `lines.last()` means the newest line after each
  // new position.
  const lines = parts.locator('#minimalTable tbody tr')
  await parts.getByRole('checkbox', { name: 'Kühler: select or deselect' }).tap()
  await tap(parts, 'Delete')
  await tap(parts, 'New position')
  // Types into whatever has the focus, so this also checks that a new position puts the cursor
  // into its description.
  await page.keyboard.type('Sliding door')
  await lines.last().getByLabel('Working time').fill('2,5')
  await lines.last().getByLabel('Price').fill('480')
  await tap(parts, 'New position')
  await page.keyboard.type('Step')
  // The full name is required, as "Work" would also match the field for the working time.
  await lines.last().getByLabel('Work', { exact: true }).selectOption('I')
  await lines.last().getByLabel('Working time').fill('1')
  // The hours make 434.00 in place of 165.20, so 268.80 more. With 249 and 4.98 that is 522.78
  // net: 7,649.19 becomes 8,171.97, and with 19 % tax 9,724.64.
  await tap(parts, 'Done')

  // 249 more for parts, 2 % of that for small parts, 3.5 hours at 124 in place of 1.4 at 118, and the tax.
  await page.getByText('9.724,64').first().waitFor()
})

test('work that ends without a connection is finished later, and counts once', async () => {
  // The device is kept at hand because the connection is cut for it as a whole and not for a
  // single page.
  const device = await openDevice(phone)
  const page = await device.newPage()
  await openCalculation(page, system.address, 'HH-4098')
  const parts = await openDoors(page)
  await touchDoor(parts)
  await tap(parts, 'left')
  await parts.getByRole('checkbox', { name: 'Replace', exact: true }).click()
  await tap(parts, 'OK')
  // Cut only now, after the drawing and the parts have been loaded, so that just the sending
  // fails.
  await device.setOffline(true)
  await tap(parts, 'Done')
  await parts.getByText('Your changes are kept on this device').waitFor()
  await tap(parts, 'OK')
  await page.getByText('Marked damage is kept on this device.').waitFor()
  expect(doorsOf(storedCase(4))).toEqual([])
  // Taken while the device is offline, as the sum to compare with once the work has arrived.
  const cost = storedCase(4).result.calculation.costs_repair_gross_zav as number

  // The next morning.
  await device.setOffline(false)
  // Nothing is marked or confirmed again after this reload, so the new cost can only come from
  // what the device kept.
  await page.reload()
  await expect.poll(() => storedCase(4).result.calculation.costs_repair_gross_zav).toBeGreaterThan(cost)
  // Exactly one entry: the work has been sent, and not twice.
  expect(doorsOf(storedCase(4))).toEqual(['E'])
  await page.getByText('Marked damage is kept on this device.').waitFor({ state: 'detached' })
})

test('marked damage outlives a second tab and a reload, and is told in the overview and before the sign-out', async () => {
  const device = await openDevice()
  const page = await device.newPage()
  await openCalculation(page, system.address, 'HH-4102')
  const parts = await openDoors(page)
  // Opened on the same device, so both tabs share the browser's storage and sign-in. That is
  // different from the second person further down, who gets a device of his own.
  const second = await device.newPage()
  await second.goto(page.url())
  await tap(second, 'Mark damage on the car')
  await second.getByText('This calculation is open in another tab').waitFor()
  await tap(second, 'Cancel')
  // The first tab goes on with its open selection, which the refused second one must not have
  // disturbed.
  await second.close()

  await parts.locator('#zidAdMainSvg').getByText('Door lock', { exact: true }).click()
  await tick(parts, 'Replace')
  await tap(parts, 'OK')
  await device.setOffline(true)
  await tap(parts, 'Done')
  await parts.getByText('Your changes are kept on this device').waitFor()
  await tap(parts, 'OK')
  await page.getByText('Marked damage is kept on this device.').waitFor()
  // It waits while somebody else has the case.
  const ben = await (await openDevice()).newPage()
  await openCalculation(ben, system.address, 'HH-4102', 'ben@example.org')
  await tap(ben, 'Take over')
  // The button disappears when the case has changed hands. Going on earlier could bring the first
  // device back online while the case is still its own.
  await ben.getByRole('button', { name: 'Take over' }).waitFor({ state: 'detached' })
  // Leaves the app before the connection returns, so the open calculation page cannot send the
  // damage. What the overview tells afterwards must come from what the device kept.
  await page.goto('about:blank')
  await device.setOffline(false)
  await page.goto(`${system.address}/inner/dashboard`)
  await page.getByText('HH-4102').first().click()
  await page.getByText('Marked damage on this device is not sent yet').waitFor()

  // Cancelling leads back to the overview and must keep the damage, as the second round expects
  // the same case to be named again.
  for (const way of ['logout', 'switch-client']) {
    await page.goto(`${system.address}/auth/${way}`)
    await page.getByText(/sends it:\s+HH-4102/).waitFor()
    await tap(page, 'Cancel')
    await page.waitForURL('**/inner/dashboard')
  }
})

test('what two people mark after one took the case over from the other counts once', async () => {
  // Two devices, so that each person has a separate sign-in and storage.
  const [anna, ben] = [await (await openDevice()).newPage(), await (await openDevice()).newPage()]
  await openCalculation(anna, system.address, 'HH-4086')
  const first = await openDoors(anna)
  await touchDoor(first)
  await tick(first, 'Replace')
  // Closes the selection only. The marked work is not finished yet when the case is taken over.
  await tap(first, 'OK')

  await openCalculation(ben, system.address, 'HH-4086', 'ben@example.org')
  await tap(ben, 'Take over')
  await anna.getByText('The case was taken over by Ben Okafor.').waitFor()
  await tap(anna, 'OK')
  // Finishing without having the case does not store the work: it stays on the device, and the
  // message about that is confirmed next.
  await tap(first, 'Done')
  await tap(first, 'OK')
  await anna.getByText('Marked damage is kept on this device.').waitFor()
  const second = await openDoors(ben)
  await touchDoor(second)
  await tick(second, 'Remove and refit')
  await tap(second, 'OK')
  await tap(second, 'Done')
  // Only the second person's work is in the store, a removal and refit. The kept replacement of
  // the first has not slipped in.
  await expect.poll(() => doorsOf(storedCase(8))).toEqual(['A'])

  await tap(anna, 'Take over')
  await anna.getByText('Somebody else worked on these parts').waitFor()
  await anna.getByText('Front door left').waitFor()
  // Taking the case back must not add the kept work on top. The door is named in a message, and by
  // the time that is shown the store still holds the one position.
  expect(doorsOf(storedCase(8))).toEqual(['A'])
})

test('an address without a calculation leads to the one that counts for the case', async () => {
  const page = await (await openDevice(tablet)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  // The address names the case but no calculation, unlike the way that the other tests take
  // through `openCalculation`.
  await page.goto(`${system.address}/inner/case/edit-calculation/${sampleCaseId(1)}`)
  await page.getByText('Calculation 1').waitFor()
})
