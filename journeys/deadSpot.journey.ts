/** What was entered in a dead spot goes to the server when the connection is back, although its page is not open any more. */
import type { BrowserContext, Page, Route } from 'playwright'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { newReport, reportsIn } from '../server/conditionReport/report.ts'
import { schemes } from '../server/conditionReport/schemes.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { readPath } from '../www/app/entities/paths.ts'
import type { PatchOperation } from '../www/app/shell/types.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

/**
 * The server lives as long as all the tests here, and its store keeps what they change. The device
 * and its page are made anew for each test, so entries still waiting in one device's storage
 * cannot be sent during the next test.
 */
let system: RunningServer
let device: BrowserContext
let anna: Page
beforeAll(async () => void (system = await startSystem()))
beforeEach(async () => {
  device = await openDevice()
  anna = await device.newPage()
  await signIn(anna, system.address, 'anna@example.org')
})
// Closing the context closes its pages too, including one that a test has opened in place of the
// first.
afterEach(() => device.close())
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Reads the server's store directly, past any page. It looks the record up at each call, so a poll
 * sees later changes.
 */
const onServer = (number: number) => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(number))!
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Ionic can keep a page that was left in the DOM, so the same label may exist twice; only the
 * visible field counts.
 */
const field = (page: Page, name: string) => page.getByLabel(name, { exact: true }).filter({ visible: true })
const row = (number: string) => anna.locator('.case-list__row', { hasText: number })

/** Resolves when nobody else can edit the case. */
async function open(page: string, number: number): Promise<void> {
  await anna.goto(`${system.address}/inner/case/${page}/${sampleCaseId(number)}`)
  const locks = () => system.control.received('caseLock', 'PUT').map(({ parameters }) => parameters.id)
  await expect.poll(locks).toContain(sampleCaseId(number))
}
/**
 * The notice is confirmed and must be gone from the DOM before the test goes on, because an open
 * dialog would cover the fields and the menu.
 */
async function loseConnection(): Promise<void> {
  await device.setOffline(true)
  await anna.getByText('The connection was lost').waitFor()
  await anna.locator('ion-modal').getByRole('button', { name: 'OK' }).click()
  await anna.locator('ion-modal').waitFor({ state: 'detached' })
}
/**
 * `fill` alone leaves the cursor in the field. Tab moves it on, so the entry counts as finished.
 */
async function enter(page: Page, name: string, text: string): Promise<void> {
  await field(page, name).fill(text)
  await page.keyboard.press('Tab')
}
async function goToDashboard(page: Page): Promise<void> {
  await tap(page, 'Menu')
  await page.locator('.side-menu').getByText('Dashboard').click()
  await page.waitForURL('**/inner/dashboard')
}

// Each row gives the page, the case, the label of the field, the typed text and the path of the
// value in the stored record. The cases differ, so no row finds the entry of another.
test.each([
  ['edit-results-data', 1, 'Comprehensive', '333', 'result.vehicle.deductible_fullcoverage'],
  ['edit-vehicle-data', 2, 'Power', '101', 'vehicle_data.vehicle_power'],
  ['edit-calculation', 4, 'Paint rate', '141', 'calculations.calculations.0.repair_wages.lacquer'],
])('what was typed is saved while its user is elsewhere: %s', async (page, number, name, text, stored) => {
  await open(page, number)
  if (page === 'edit-calculation') await anna.getByRole('tab', { name: 'Labour and paint' }).click()
  await loseConnection()
  await enter(anna, name, text)
  await goToDashboard(anna)
  await device.setOffline(false)
  // The stored value may be a number while the typed one is text, hence `String`: 333 and "333"
  // count as equal.
  await expect.poll(() => String(readPath(onServer(number), stored))).toBe(text)
})

// Anna writes two fields offline and Ben then changes one of them. In the end her claim number is
// stored, while for the policy number the server keeps "of Ben" and her own text waits for her
// decision.
test('an entry waits while somebody else has the case, and goes over nothing that he has written', async () => {
  const address = `${system.address}/inner/case/edit-admin-data/${sampleCaseId(3)}`
  const ben = await (await openDevice()).newPage()
  await signIn(ben, system.address, 'ben@example.org')
  await open('edit-admin-data', 3)
  await loseConnection()
  await enter(anna, 'Claim number', 'of Anna')
  await enter(anna, 'Policy number', 'of Anna')
  await goToDashboard(anna)

  await ben.goto(address)
  await tap(ben, 'Take over')
  await ben.getByRole('button', { name: 'Take over' }).waitFor({ state: 'detached' })
  await device.setOffline(false)
  await anna.getByRole('tab', { name: 'Online' }).click()
  // Anna is online again, but Ben has the case. This mark shows that her entries are still
  // waiting, so the check below that her claim number is missing means something.
  await row(onServer(3).admin_data.case_no).getByText('Not sent yet').waitFor()
  await enter(ben, 'Policy number', 'of Ben')
  await expect.poll(() => onServer(3).admin_data.policy_number).toBe('of Ben')
  expect(onServer(3).admin_data.claim_number).not.toBe('of Anna')
  // Ben has to leave the case first; as long as he has it, Anna's entries wait.
  await goToDashboard(ben)

  await anna.reload()
  await expect.poll(() => onServer(3).admin_data.claim_number).toBe('of Anna')
  // One of the two entries has been stored by now, so the mark can only remain for the policy
  // number, which both of them wrote.
  await row(onServer(3).admin_data.case_no).getByText('Not sent yet').waitFor()
  await anna.goto(address)
  await anna.getByText('The server has: of Ben').waitFor()
  // Compares both sides at once: the field shows Anna's text while the record still holds Ben's.
  expect([await field(anna, 'Policy number').inputValue(), onServer(3).admin_data.policy_number]).toEqual([
    'of Anna',
    'of Ben',
  ])
})

test('an entry that the server has refused waits at its case, and no message about it meets its user elsewhere', async () => {
  await open('edit-results-data', 5)
  await loseConnection()
  await enter(anna, 'Comprehensive', '334')
  await goToDashboard(anna)
  const tries = () => system.control.received('casePatch').length
  // Counted before the connection returns, so that the poll below sees the one new attempt, which
  // is refused.
  const before = tries()
  system.control.disturb('casePatch', { kind: 'fail', status: 400 })
  await device.setOffline(false)
  await expect.poll(tries).toBe(before + 1)
  await anna.getByRole('tab', { name: 'Online' }).click()
  const ownRow = row(onServer(5).admin_data.case_no)
  await ownRow.getByText('Not sent yet').waitFor()
  // `tap` sends touch events and works only in a browser context that has touch turned on.
  await ownRow.tap()
  await anna.waitForURL('**/case/view/**')
  await open('edit-results-data', 5)
  // Nothing is typed again after the refusal: 334 comes from the entry that was kept, and opening
  // its page sends it.
  await expect.poll(() => readPath(onServer(5), 'result.vehicle.deductible_fullcoverage')).toBe(334)
})

/** Enters an excess in a dead spot and goes on until it is being sent. Gives that save, which gets no answer before the test lets it go on. */
async function sendSlowly(number: number, amount: string): Promise<Route> {
  await open('edit-results-data', number)
  await loseConnection()
  await enter(anna, 'Comprehensive', amount)
  await goToDashboard(anna)
  // The handler only hands over the route and neither answers nor forwards it, so the request
  // hangs until the test calls `continue` or `abort`. It must be in place before the connection
  // returns, or the save would slip past. With `times: 1` a later save goes straight to the
  // server.
  const save = Promise.withResolvers<Route>()
  await anna.route('**/patch?**', save.resolve, { times: 1 })
  await device.setOffline(false)
  return save.promise
}
const excess = (number: number) => readPath(onServer(number), 'result.vehicle.deductible_fullcoverage')

test('an entry that was being sent when the next dead spot came goes after that one', async () => {
  const save = await sendSlowly(6, '335')
  await device.setOffline(true)
  // Both the coming and the going of the notice are awaited, so the app has noticed the second
  // break before the first request fails.
  await anna.getByText('No connection').waitFor()
  await device.setOffline(false)
  await anna.getByText('No connection').waitFor({ state: 'detached' })
  // The held request never reached the server. The 335 found below must therefore come from
  // another attempt, which the used-up route no longer stops.
  await save.abort()
  await expect.poll(() => excess(6)).toBe(335)
})

test('who corrects an entry that is still being sent has the last word, and the case was free until he came', async () => {
  const save = await sendSlowly(7, '1500')
  const received = (operation: string) =>
    system.control.received(operation).filter(({ parameters }) => parameters.id === sampleCaseId(7))
  // Taken before going back, so the check below counts just the unlock that belongs to the return
  // to the page.
  const releases = received('caseUnlock').length
  await anna.goBack()
  await field(anna, 'Comprehensive').waitFor()
  expect(received('caseUnlock').length).toBe(releases + 1)
  await enter(anna, 'Comprehensive', '300')
  // The older save is let go only after the correction was entered, which is the order in which
  // 1500 could overwrite 300.
  await save.continue()
  // Lists the values of all patches for this case in the order of arrival. Checking for 1500 as
  // well as for a final 300 proves that the slow save did arrive and still did not win.
  const amounts = () =>
    received('casePatch').flatMap(({ body }) => (body as PatchOperation[]).map(({ value }) => value))
  await expect.poll(() => [amounts().includes(1500), amounts().at(-1)]).toEqual([true, 300])
})

const calculation = () => onServer(1).calculations.calculations[0]!
const seats = () =>
  reportsIn(system.world.store)
    .get(sampleCaseId(1))!
    .positions.find(({ key }) => key === 'seats')!
async function openDefect(): Promise<void> {
  // The report is put into the store before the page opens, so the page finds it when it loads.
  reportsIn(system.world.store).set(sampleCaseId(1), newReport(schemes[1]!, 'en', 50))
  await open('edit-state-assessment', 1)
  await anna.getByRole('tab', { name: 'Inside' }).click()
  await anna.getByRole('button', { name: /^Seats/ }).click()
  await anna.getByRole('tab', { name: 'Costs and photos' }).click()
}

// The pages and costs are given as functions because this table is built before `beforeAll` has
// started the server; reading the store here would fail.
test.each([
  ['a calculation', () => open('edit-calculation', 1), () => Number(calculation().result_costs_repair_gross)],
  ['a defect of a condition report', openDefect, () => Number(seats().repair_cost_total)],
])(
  'damage that was marked before the app was killed is sent and calculated after its start: %s',
  async (_, openPage, cost) => {
    await openPage()
    // Read after the page is open, because opening the defect replaces the whole report and with
    // it the earlier cost.
    const before = cost()
    await tap(anna, 'Mark damage on the car')
    const parts = anna.frameLocator('#zidadIframe')
    const tapPart = (name: string) => parts.getByRole('button', { name, exact: true }).click()
    await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
    await tapPart('Front door')
    await parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
    await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
    // The connection is cut only when the part is chosen, since the graphics in the frame had to
    // be loaded first.
    await device.setOffline(true)
    await tapPart('OK')
    await tapPart('Done')
    await parts.getByText('Your changes are kept on this device').waitFor()
    // The notice before this line shows that the damage is kept on the device. Closing the page
    // loses everything in its memory, but the context and its storage stay.
    await anna.close()

    await device.setOffline(false)
    // The variable is set anew because the helpers work on `anna`, and the old page is closed.
    anna = await device.newPage()
    await anna.goto(`${system.address}/inner/dashboard`)
    // Only the dashboard is open, so sending and calculating must both happen without the page of
    // the case. That takes several steps, hence the longer timeout.
    await expect.poll(() => cost() - before, { timeout: 30_000 }).toBeGreaterThan(612)
  },
)
