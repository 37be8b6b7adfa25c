/** The part selection loads some of its script after it has opened. The connection may be bad by then. */
import type { FrameLocator, Page, Request } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { changeContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, openCalculation, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Leaves open what stands between the name and the ending. One test uses it to notice the script,
 * another to block it.
 */
const searchScript = /partSearchDialog-.*\.js/

/**
 * Returns once the first drawing is there, so a caller may use the part selection at once.
 */
async function openPartSelection(page: Page, caseNumber: string): Promise<FrameLocator> {
  await openCalculation(page, system.address, caseNumber)
  await page.getByRole('button', { name: 'Mark damage on the car', exact: true }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  return parts
}

/**
 * Does not wait for the dialog, because in one of the tests it never comes and a message appears
 * in its place.
 */
async function tapSearch(parts: FrameLocator): Promise<void> {
  await parts.locator('#zidAdMainSearchInput').tap()
  await parts.locator('#zidAdSearchPanelDialog').click()
}

test('the script of the part selection comes while the overview of the case is read, and does not run yet', async () => {
  const page = await (await openDevice(phone)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  // Begins to listen before the click; a request that finished in between would otherwise be
  // missed.
  const fetched = page.waitForEvent('requestfinished', (sent) => /partSelection-.*\.js/.test(sent.url()))
  await page.getByText('HH-4102').first().click()
  await fetched
  // Without the frame there is nothing in which the part selection could run, so the script has
  // only been fetched.
  expect(await page.locator('#zidadIframe').count()).toBe(0)
})

test('the part selection starts while the page of a calculation waits for its data, and fetches no drawings for who only reads it', async () => {
  const page = await (await openDevice(phone)).newPage()
  // A gate for the answer: the route below holds the request until `letAnswer` is called. Its
  // pattern ends with the id, so requests to longer paths under a calculation are not held up.
  const { promise: started, resolve: letAnswer } = Promise.withResolvers<void>()
  await page.route(/\/calculations\/[\w-]+$/, (route) => started.then(() => route.continue()))
  await openCalculation(page, system.address, 'HH-4102')
  await page.locator('#zidadIframe').waitFor({ state: 'attached' })
  const button = page.getByRole('button', { name: 'Mark damage on the car', exact: true })
  // The frame is already there while the button is still missing, which shows that the part
  // selection did not wait for the held answer.
  expect(await button.count()).toBe(0)
  letAnswer()
  await button.waitFor()
  // That something is not requested can be judged only after the traffic has come to rest.
  await page.waitForLoadState('networkidle')
  expect(system.control.received('getZidAdOfflineData')).toEqual([])
})

test('the first damage does not wait for the drawings of all groups, and one that did not come can be asked for again', async () => {
  changeContract(system.world.store, 700010, (contract) => void (contract.positions = []))
  const page = await (await openDevice(phone)).newPage()
  let isLineBad = true
  let refused = 0
  // While the line is bad, only the request for the group "all" is aborted; those for single
  // groups pass. The flag is read at each request, so setting it to false mends the line without a
  // new route.
  await page.route(/getZidAdOfflineData/, (route) => {
    if (!isLineBad || (route.request().postDataJSON() as { group: string }).group !== 'all') return route.continue()
    refused += 1
    return route.abort()
  })
  const parts = await openPartSelection(page, 'HH-4102')
  // The first drawing is already on the screen at this point although the request for all groups
  // was refused, so the one does not depend on the other.
  await expect.poll(() => refused).toBe(1)
  await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.getByText('The drawing could not be loaded.').waitFor()
  // Has to come before the tap on "Try again", or the repeated request would be refused too.
  isLineBad = false
  await parts.getByRole('button', { name: 'Try again' }).tap()
  await parts.locator('#zidAdMainSvg [data-trans="Front door"]').first().waitFor()
})

test('the search and the pictures of the damage list are fetched unasked, before the connection can be gone', async () => {
  const device = await openDevice(phone)
  const page = await device.newPage()
  // Registered before the part selection opens. A timeout of 0 sets no limit of its own for this
  // wait, so the limit of the test applies.
  const fetched = page.waitForEvent('requestfinished', {
    predicate: (sent) => searchScript.test(sent.url()),
    timeout: 0,
  })
  // Holds the requests for scripts and pictures that are still under way. Only finished ones are
  // taken out, so one that failed would keep the size above 0 and the poll below would not pass.
  const coming = new Set<Request>()
  page.on('request', (sent) => /\/(assets|img)\//.test(sent.url()) && coming.add(sent))
  page.on('requestfinished', (sent) => coming.delete(sent))
  const parts = await openPartSelection(page, 'HB-2087')
  await fetched
  // What it needs was asked for together with it.
  await expect.poll(() => coming.size).toBe(0)
  // From here on nothing can be fetched, so the search dialog and the pictures have to come from
  // what was loaded before.
  await device.setOffline(true)
  await tapSearch(parts)
  await parts.getByLabel('Part to find').waitFor()
  await parts.getByRole('button', { name: 'Cancel' }).tap()
  await parts.locator('#btnDamageScope').tap()
  const pictures = parts.locator('td img')
  await pictures.first().waitFor()
  // A picture that has not loaded has a natural width of 0, so a list without a 0 means that each
  // of them can be seen.
  const widths = () => pictures.evaluateAll((all) => all.map((picture) => (picture as HTMLImageElement).naturalWidth))
  await expect.poll(widths).not.toContain(0)
})

test('a dialog whose script can not be loaded says so', async () => {
  const page = await (await openDevice(phone)).newPage()
  // Set before the part selection opens, because the script is fetched without anyone asking for
  // the search.
  await page.route(searchScript, (route) => route.abort())
  const parts = await openPartSelection(page, 'HH-4102')
  await tapSearch(parts)
  await parts.getByRole('alert').getByText('That did not work. Please try again.').waitFor()
})
