/** A page of the app stays open on the tablet while its user changes the case in another window. */
import type { Page, Request } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { newReport, reportsIn } from '../server/conditionReport/report.ts'
import { schemes } from '../server/conditionReport/schemes.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
/**
 * One page, signed in once, serves all tests here, so changes to the case and its report carry
 * over from one test to the next.
 */
let page: Page
/** Requests since this list was last emptied, and how many have no answer yet. */
let asked: string[] = []
let running = 0
/** Warnings and errors. */
const complaints: string[] = []
// The request listeners come before the sign-in, so that no request ends without having been
// counted. The console listener comes after it, so that messages from signing in don't count as
// complaints.
beforeAll(async () => {
  system = await startSystem()
  page = await (await openDevice()).newPage()
  const toServer = (request: Request) => request.url().includes('/api/')
  page.on('request', (request) => toServer(request) && (running += 1) && asked.push(request.method() + request.url()))
  // A request ends with one of these two events, so both have to lower the count. The cast is for
  // the types alone, which declare each event separately.
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', (request) => toServer(request) && (running -= 1))
  await signIn(page, system.address, 'anna@example.org')
  page.on('console', (entry) => ['error', 'warning'].includes(entry.type()) && complaints.push(entry.text()))
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const cases = () => system.world.store.collection<CaseRecord>('case')
/**
 * Looks the party up on each call, as the store exists only after beforeAll has run.
 */
const party = () =>
  cases()
    .get(caseId)!
    .participants.participants.find((each) => each.contact_person.length > 0)!

const report = newReport(schemes[1]!, 'en', 50)
/**
 * Changes the one shared report and stores it again, so a later call replaces the amount of an
 * earlier one.
 */
function reportWith(cost: number): void {
  report.positions.find(({ key }) => key === 'seats')!.repair_cost_total = cost
  reportsIn(system.world.store).set(caseId, report)
}

const open = (name: string) => page.goto(`${system.address}/inner/case/${name}`)
const field = (name: string) => page.getByLabel(name, { exact: true }).filter({ visible: true })
const show = (name: string) => page.getByRole('tab', { name }).click()
const scroller = () => page.locator('ion-content .inner-scroll')

/** The page has all answers, and asks nothing because of them. */
async function settled(): Promise<void> {
  // An answer can lead to another request a moment later. So when the count has reached 0, the
  // page gets three timer turns, and if a request has started in them, the loop waits again. The
  // body runs at least once, even when nothing is under way.
  for (let isOver = false; !isOver; isOver = running === 0) {
    await expect.poll(() => running).toBe(0)
    await page.evaluate(async () => {
      for (let turn = 0; turn < 3; turn += 1) await new Promise((next) => setTimeout(next))
    })
  }
}
/**
 * Pretends that the screen was locked or unlocked, since a test can't do so itself. The clock is
 * moved only while the event is dispatched: its listeners run synchronously and see the later
 * time, and afterwards Date.now is as before. The visibility stays overridden, and configurable
 * lets the next call define it again. The list of requests is emptied first, so that it then holds
 * what the switch has caused.
 */
async function switchScreen(state: 'hidden' | 'visible', later = 0): Promise<void> {
  asked = []
  await page.evaluate(
    ([value, delay]) => {
      const { now } = Date
      Date.now = () => now() + delay
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
      Date.now = now
    },
    [state, later] as const,
  )
  await settled()
}
const lockScreen = () => switchScreen('hidden')
/**
 * The listeners see a time 60 seconds ahead, so the app takes the absence for more than a minute
 * without the test waiting that long.
 */
const unlockAMinuteLater = () => switchScreen('visible', 60_000)

// The paths are functions because this table is built before beforeAll has started the system, and
// some need an id from the store. The one for the condition report also stores a report first, so
// that the page has something to show.
test.each([
  ['overview', () => `view/${caseId}`],
  ['case information', () => `edit-admin-data/${caseId}`],
  ['parties', () => `edit-participants-data/${caseId}`],
  ['party', () => `edit-participant-details-data/${caseId}/${party().id}`],
  ['new contact person', () => `add-participant-contact/${caseId}/${party().id}`],
  ['contact person', () => `edit-participant-contact/${caseId}/${party().id}/${party().contact_person[0]!.id}`],
  ['new body shop', () => `add-participant-body-shop/${caseId}/${party().id}`],
  ['address book', () => `participant-from-address-book/${caseId}/${party().id}`],
  ['signing', () => `edit-documents-data/${caseId}`],
  ['dispatches', () => `edit-documents-data-participants/${caseId}`],
  ['vehicle', () => `edit-vehicle-data/${caseId}`],
  ['photos', () => `edit-media-data/${caseId}`],
  ['calculation', () => `edit-calculation/${caseId}`],
  ['valuation', () => `edit-valuation/${caseId}`],
  ['salvage', () => `edit-salvage-data/${caseId}`],
  ['condition report', () => (reportWith(400), `edit-state-assessment/${caseId}`)],
  ['results', () => `edit-results-data/${caseId}`],
])('who was away for a while finds his page as he left it: %s', async (_, path) => {
  await open(path())
  await page.locator('main > :nth-child(2), main > *').first().waitFor()
  await settled()
  // Picks text fields that can be edited. A page without a visible one skips the typing and is
  // only checked for staying as it is.
  const texts = page.locator('main .field:not(.field--read-only) :is(input:not([type]), input[type="text"]):enabled')
  const first = texts.filter({ visible: true }).first()
  if (await first.isVisible()) {
    await first.fill('12')
    await page.keyboard.press('Tab')
    await settled()
  }
  // Emptied in place, as the listener keeps writing to this same array. The requests are emptied
  // by switchScreen. Their check below compares the list with its own distinct GET requests, so it
  // fails on a repeated address or on anything that writes, and passes when nothing was asked.
  complaints.length = 0
  await lockScreen()
  // These handles point to the very elements. If the app drew the page anew, they would no longer
  // be connected, even if equal ones stood in their place.
  const before = await page.locator('main, main :is(section, .field, input, button)').elementHandles()
  await unlockAMinuteLater()
  const areThere = await page.evaluate((elements) => elements.every(({ isConnected }) => isConnected), before)
  expect(areThere).toBe(true)
  // It has looked once.
  expect(asked).toEqual([...new Set(asked)].filter((request) => request.startsWith('GET')))
  expect(complaints).toEqual([])
})

test('the overview has the amounts that were changed in another window', async () => {
  await open(`view/${caseId}`)
  // The old amount must be on the page first, or the new one could come from the first load and
  // not from the return.
  await page.getByText('18.900,00 EUR').waitFor()
  await lockScreen()
  cases().update(caseId, ({ result }) => (result.valuation.replacement_value_gross = 21_000))
  await unlockAMinuteLater()
  await page.getByText('21.000,00 EUR').waitFor()
})

test('a calculation has the wage of the web pages, and what was typed before', async () => {
  await open(`edit-calculation/${caseId}`)
  await show('Labour and paint')
  await page.getByRole('button', { name: 'Show one rate per group' }).click()
  // The field isn't left before the screen is locked, so this entry is still fresh when the new
  // wages arrive.
  await field('Pushing dents 1').fill('77')
  await lockScreen()

  const web = await signInOnWeb(system)
  await openContract(web, 'HH-4102', 'activityRelatedDataPage')
  await web.getByLabel('Bodywork, Level 1').fill('180,5')
  await goToPage(web, 'contractListPage')
  await unlockAMinuteLater()
  // The wage from the web shows that the new data is in, so the typed value can then be checked
  // without waiting. Both appear with two decimals: 180,5 as 180,50 and 77 as 77,00.
  await expect.poll(() => field('Body work 1').inputValue()).toBe('180,50')
  expect(await field('Pushing dents 1').inputValue()).toBe('77,00')
})

test('a condition report has the defect that was corrected on another device', async () => {
  reportWith(400)
  await open(`edit-state-assessment/${caseId}`)
  await show('Inside')
  const tile = page.getByRole('button', { name: /^Seats/ })
  await tile.getByText('400,00 EUR').waitFor()
  await settled()
  await lockScreen()
  // Changes the stored report behind the page's back while the screen is locked, from 400 to 250.
  reportWith(250)
  await unlockAMinuteLater()
  await tile.getByText('250,00 EUR').waitFor()
})

test('results have the excess that was typed in another window, at the place where their user was', async () => {
  await open(`edit-results-data/${caseId}`)
  await field('Comprehensive').waitFor()
  await settled()
  // The chart is still in view, whose bars grow again.
  await scroller().evaluate((element) => element.scrollTo(0, 240))
  await lockScreen()

  // A device of its own shares no storage or session with the first, so the change can reach that
  // one only through the server.
  const other = await (await openDevice()).newPage()
  await signIn(other, system.address, 'anna@example.org')
  await other.goto(`${system.address}/inner/case/edit-results-data/${caseId}`)
  await other.getByLabel('Comprehensive', { exact: true }).fill('333')
  await other.keyboard.press('Tab')
  // The first page may return only after the server has the new excess, or its single look could
  // come too early.
  await expect.poll(() => cases().get(caseId)!.result.vehicle.deductible_fullcoverage).toBe(333)
  await unlockAMinuteLater()
  await expect.poll(() => field('Comprehensive').inputValue()).toBe('333,00')
  // Waits until the bars have grown to the end. At least one must have a height, because every()
  // is also true for an empty list.
  await page.waitForFunction(() => {
    const bars = [...document.querySelectorAll<HTMLElement>('.chart-column .fill')]
    return bars.some((bar) => bar.offsetHeight > 0) && bars.every((bar) => bar.getAnimations().length === 0)
  })
  await expect.poll(() => scroller().evaluate(({ scrollTop }) => scrollTop)).toBe(240)
})

test('a valuation from before the first calculation can take its repair costs, and asks nothing again', async () => {
  const { calculations, result } = cases().get(caseId)!
  // Taken out before the update, which puts other values in their place. The last part of the test
  // restores the case from them.
  const [{ selected }, { calculation }] = [calculations, result]
  cases().update(caseId, (record) => {
    record.calculations = { ...calculations, selected: null, calculations: [] }
    record.result.calculation = {}
    Object.assign(record.valuation, { valuated: new Date().toISOString() })
  })
  await open(`edit-valuation/${caseId}`)
  const cancel = page.locator('.dialog').getByRole('button', { name: 'Cancel' })
  await cancel.click()
  // The dialog has to be gone here, so that the count at the end shows that it wasn't opened a
  // second time.
  await cancel.waitFor({ state: 'detached' })
  const takeOver = page.getByRole('button', { name: 'Take from the calculation' })
  await show('Result')
  await page.getByLabel('Repair costs').first().waitFor()
  // Without a calculation there is nothing to take over. The field above is awaited first, since
  // count() looks only once.
  expect(await takeOver.count()).toBe(0)
  await lockScreen()

  cases().update(caseId, (record) => {
    record.calculations = { ...calculations, selected }
    record.result.calculation = calculation
  })
  await unlockAMinuteLater()
  await takeOver.waitFor()
  expect(await cancel.count()).toBe(0)
})
