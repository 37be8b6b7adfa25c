/** The older page of the part selection, from the list of contracts. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openInOlderPages, openOlderPartSelection, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('work is marked and timed; neither a missing nor a wrong time nor a failed save lets the user leave without it', async () => {
  const { store } = system.world
  const { id } = createContract(store, '1', { name: 'Bumper' })
  // Looks the contract up again at each call; a copy kept from the start would not show later
  // saves.
  const stored = () => findContract(store, id)
  const page = await signInOnWeb(system)
  // The first start of the page fails, and trying again has to bring up the parts without a
  // reload.
  system.control.disturb('getAllDataForStart', { kind: 'fail', status: 500 })
  await openInOlderPages(page, 'Bumper', 'graphicalPartSelectionPage')
  await page.getByText('Try again', { exact: true }).click()
  await page.locator('#componentPart').selectOption('1010')
  const labels = await page.locator('#componentSheet text').allTextContents()
  // With the g flag match returns every hit, so a label drawn twice would fail here, as would a
  // missing one.
  expect(labels.join(' ').match(/Bumper beam/g)).toHaveLength(1)
  await page.locator('#componentWork1010L').check()
  await page.locator('#componentWork1010E').check()
  const time = page.locator('.componentTime')
  await time.fill('x')
  // An entry that is no number is refused with the allowed range, before anything else is tried.
  await page.locator('#btnSave').click()
  await page.getByText('enter hours from 0 to 999').waitFor()
  // Repair takes the place of the replacement that was ticked before, while the painting stays.
  await page.locator('#componentWork1010I').check()
  // Joins code and paint level, so painting at level 2 reads L2, and a repair without a level just
  // I. Sorting below makes the order of the positions irrelevant.
  const work = () => stored().positions.map(({ repairCode, lacquerLevel }) => `${repairCode}${lacquerLevel ?? ''}`)
  await expect.poll(() => work().toSorted()).toEqual(['I', 'L2'])

  // The new part has a listed time, and the repair none.
  for (const button of ['#btnSave', '#btnActualize']) {
    // Saving and calculating must both refuse while the repair has no hours, and the message has
    // to be closed before the other button can be tried.
    await page.locator(button).click()
    await page.getByText('enter how many hours it takes').waitFor()
    await page.getByRole('button', { name: 'Close' }).click()
  }
  await time.fill('2.5')
  const hours = () => stored().positions.find(({ repairCode }) => repairCode === 'I')?.time
  await expect.poll(hours).toBe(2.5)
  // Switching to a replacement removes the repair and its time. Switching back must bring the 2.5
  // hours back without typing them again.
  await page.locator('#componentWork1010E').check()
  await expect.poll(hours).toBeUndefined()
  await page.locator('#componentWork1010I').check()
  await expect.poll(hours).toBe(2.5)
  // Only the first request for the total fails; the second click on the same button has to
  // succeed.
  system.control.disturb('getResult', { kind: 'fail', status: 500, body: 'No total' })
  await page.locator('#btnActualize').click()
  await page.getByText('No total').waitFor()
  await page.locator('#btnActualize').click()
  await page.locator('#componentTotal').getByText('EUR').waitFor()
  // Writes the stored amount as the page does, so 1234.5 would become 1.234,50.
  const net = stored().result!.net.toLocaleString('de', { minimumFractionDigits: 2 })
  await expect.poll(() => page.locator('#componentTotal').innerText()).toBe(`${net} EUR`)

  // The row is found by the field for hours that it contains, which only the repair has.
  await page.locator('#componentRows tr').filter({ has: time }).getByRole('button', { name: 'Remove' }).click()
  await page.getByText('This position will be removed').waitFor()
  await page.locator('#btnDelConfOk').click()
  // With the repair gone the painting remains, but its level falls from 2 to 1.
  await expect.poll(work).toEqual(['L1'])

  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  // This save fails, so the removal exists only in the page. Leaving has to save it first, which
  // is why the store is then read without polling.
  await page.locator('#componentWork1010L').uncheck()
  await page.getByText('Out of order').waitFor()
  await goToPage(page, 'contractListPage')
  expect(work()).toEqual([])
  expect(stored().isResultObsolete).toBe(false)
})

test('who begins on a slow line as soon as the page lets him keeps his part in sight, and can calculate', async () => {
  createContract(system.world.store, '5', { name: 'Slow line' })
  const page = await signInOnWeb(system)
  system.control.disturb('getAllDataForStart', { kind: 'delay', milliseconds: 1500 })
  const started = () => system.control.received('readVisualInfoFlag').length
  // The server is shared with the other tests, so only the rise above this count tells that this
  // page has asked.
  const before = started()
  await openInOlderPages(page, 'Slow line', 'graphicalPartSelectionPage')
  await page.locator('#componentGroup').selectOption({ label: 'Front wing' })
  await page.locator('#componentPart').selectOption('4010')
  await page.locator('#componentWork4010L').check()
  // The work was ticked while the start data were still delayed. Once this request has come in,
  // the tick must not have been wiped out by the data that arrived late.
  await expect.poll(started).toBe(before + 1)
  expect(await page.locator('#componentWork4010L').isChecked()).toBe(true)
  expect(await page.locator('#btnActualize').isEnabled()).toBe(true)
})

test('who ticks the next work while the page asks about a new part on a slow line has ticked both', async () => {
  const { store } = system.world
  const { id } = createContract(store, '6', { name: 'Quick hand' })
  const page = await signInOnWeb(system)
  // Lets the test decide when the server answers, so the second tick surely falls into the wait.
  const answer = Promise.withResolvers<void>()
  await page.route('**/dispatcher--/call*', async (route) => {
    // Address and body are searched together, so the name of the call is found in either.
    const asked = `${route.request().url()} ${route.request().postData()}`
    // Which parts have photos is of no matter for the first tap: that is never answered.
    if (asked.includes('readVisualInfoFlag')) return
    // Holds back this one question until both works are ticked; the others go straight through.
    if (asked.includes('checkEquipmentForProcesses')) await answer.promise
    await route.continue()
  })
  await openInOlderPages(page, 'Quick hand', 'graphicalPartSelectionPage')
  await page.locator('#componentPart').selectOption('1010')
  // The overlay of the start has to be gone first, or the wait after the tick could mistake it for
  // the one that covers the page during the question.
  await page.locator('.busyOverlay').waitFor({ state: 'detached' })
  await page.locator('#componentWork1010E').check()
  await page.locator('.busyOverlay').waitFor()
  // A finger doesn't see that the page is covered.
  await page.locator('#componentWork1010L').click({ force: true })
  // The forced click skipped the check for a covering element. Both works must now be stored,
  // though the second was ticked before the first was settled.
  answer.resolve()
  const work = () => findContract(store, id).positions.map(({ repairCode }) => repairCode)
  await expect.poll(() => work().toSorted()).toEqual(['E', 'L'])
})

test('who replaces a tyre is asked for its size, once for each axle, and pays for that', async () => {
  const { store } = system.world
  const { id } = createContract(store, '2', { name: 'Kerb' })
  const page = await openOlderPartSelection(system, 'Kerb')
  // The hours of a repair may be entered last.
  await page.locator('#componentPart').selectOption('1010')
  await page.locator('#componentWork1010I').check()
  await page.locator('#componentGroup').selectOption({ label: 'Wheels and front axle' })
  await page.locator('#componentPart').selectOption({ label: 'Tyre left' })
  await page.locator('#componentWork12030E').check()
  // Indexes start at 0, so this takes the second entry of the list.
  await page.getByLabel('Axle 1').selectOption({ index: 1 })
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  // With the size settled, the page returns to the repair begun earlier, which still lacks its
  // hours.
  await page.getByText('enter how many hours it takes').waitFor()
  await page.getByRole('button', { name: 'Close' }).click()

  // No size is chosen this time: the right tyre sits on the same axle and takes over the answer
  // for the left one.
  await page.locator('#componentWork12031E').check()
  // The label names part and work, so the hours can be entered while another component is shown.
  await page.getByLabel('Front bumper cover, Repair').fill('1')
  await page.locator('#btnActualize').click()
  const average = findContract(store, id).tires[0]!.priceAvg!
  // Both tyres are charged at the average price of the chosen size, and the repair adds nothing to
  // the parts.
  await expect.poll(() => findContract(store, id).result?.parts).toBe(2 * average)
})

test('a part that is replaced after another paint method was chosen is painted by the levels of that method', async () => {
  const { store } = system.world
  const { id } = createContract(store, '3', { name: 'Other method' })
  const levels = () => findContract(store, id).positions.map(({ lacquerLevel }) => lacquerLevel)
  const page = await openOlderPartSelection(system, 'Other method')
  await page.locator('#componentPart').selectOption('1010')
  // The order matters: the repair is ticked last and replaces the new part, so the part is
  // repaired and painted when the method changes.
  for (const code of ['E', 'L', 'I']) await page.locator(`#componentWork1010${code}`).check()
  await page.getByLabel('Front bumper cover, Repair').fill('2')
  await page.getByText('Paint method', { exact: true }).click()
  await page.getByRole('radio', { name: 'AZT' }).check()
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await page.getByText('The paint method has changed').waitFor()
  // Replacing the part again must work out its level by the new method, not bring back the old
  // one.
  await page.locator('#componentWork1010E').check()
  // A new part of primed plastic, which was level 4 before.
  await expect.poll(levels).toContain(3)
})

/** The question which one the car has is left open. */
async function replaceUnknownWindscreen(number: string, name: string) {
  // Gives back a page where the windscreen is marked for replacement but its question was
  // cancelled. The contracts share one store, so each caller passes a number of its own.
  const { store } = system.world
  const { id } = createContract(store, number, { name })
  const page = await openOlderPartSelection(system, name)
  await page.locator('#componentGroup').selectOption({ label: 'Glass' })
  await page.locator('#componentPart').selectOption('44910')
  await page.locator('#componentWork44910E').check()
  await page.locator('#btnEqCancel').click()
  return { page, partsCost: () => findContract(store, id).result?.parts }
}

test('who leaves open which windscreen the car has is asked again before he gets an amount, and pays for that one', async () => {
  const { page, partsCost } = await replaceUnknownWindscreen('4', 'Stone chip')
  // Calculating has to repeat the question that was cancelled. The answer decides the price, here
  // 512 for the heated windscreen.
  await page.locator('#btnActualize').click()
  await page.getByLabel('Heated windscreen').check()
  await page.locator('#btnEqOK').click()
  await expect.poll(partsCost).toBe(512)
})

test('who goes on to the result and has to say first which windscreen the car has gets there with his answer', async () => {
  const { page, partsCost } = await replaceUnknownWindscreen('7', 'In a hurry')
  // The question interrupts the way to the result page, and answering it has to continue there
  // without a second click.
  await page.locator('#menu_calculationResultPage').click()
  await page.getByLabel('Heated windscreen').check()
  await page.locator('#btnEqOK').click()
  // Attached is enough, since the menu entry may be out of sight. The cost is then read once, so
  // it must be stored on arrival.
  await page.locator('#menu_calculationResultPage[aria-current]').waitFor({ state: 'attached' })
  expect(partsCost()).toBe(512)
})

test('a vehicle without drawings has no component, and its page can be saved and left', async () => {
  // This contract is not created here, so it has to be among those the server starts with.
  const page = await openOlderPartSelection(system, 'HH-4095')
  await page.getByText('There are no drawings of this vehicle').waitFor()
  await page.locator('#btnSave').click()
  await page.locator('#svTitleLabel').getByText('Saved').waitFor({ state: 'attached' })
  await goToPage(page, 'contractListPage')
})
