/** A form stores each entry where it reads it from: what is typed into any field stands in the same field after a reload. */
import type { Page, Request } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import type { PatchOperation } from '../www/app/shell/types.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
let page: Page
/** What was sent with each request that has its answer. */
const answered: string[] = []
const unanswered = new Set<Request>()
beforeAll(async () => {
  system = await startSystem()
  page = await (await openDevice()).newPage()
  page.on('request', (request) => request.url().includes('/api/') && unanswered.add(request))
  page.on('requestfailed', (request) => unanswered.delete(request))
  page.on('requestfinished', (request) => {
    unanswered.delete(request)
    answered.push(request.postData() ?? '')
  })
  await signIn(page, system.address, 'anna@example.org')
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const partyId = () => system.world.store.collection<CaseRecord>('case').get(caseId)!.participants.participants[0]!.id

/** All but dates and switches. */
const fields = () =>
  page
    .locator('main .field:not(.field--read-only) :is(select, textarea, input:not([type]), input[type="text"]):enabled')
    .filter({ visible: true })

/** Without empty fields: the one for a new kind of contact comes back only when the server had the time to store it. */
const entries = () =>
  fields().evaluateAll((inputs) =>
    (inputs as (HTMLInputElement | HTMLSelectElement)[]).flatMap((input) => {
      const name = input.labels?.[0]?.textContent.trim() ?? input.ariaLabel
      const value = 'options' in input ? input.selectedOptions[0]?.text : input.value
      return value ? [`${name}: ${value}`] : []
    }),
  )

/** Where the page opens with other fields until the server has a certain entry, the last column names it. */
test.each<[string, () => string, string[], string?]>([
  ['the case information', () => `edit-admin-data/${caseId}`, []],
  ['a party', () => `edit-participant-details-data/${caseId}/${partyId()}`, []],
  ['a body shop', () => `add-participant-body-shop/${caseId}/${partyId()}`, ['Add', 'Open']],
  ['the vehicle', () => `edit-vehicle-data/${caseId}`, []],
  [
    'the inspection',
    () => `edit-vehicle-data/${caseId}`,
    ['Inspection', 'Paint thickness'],
    'vehicle_paint_thickness_',
  ],
  ['the results', () => `edit-results-data/${caseId}`, [], 'result/print_'],
  ['the salvage request', () => `edit-salvage-data/${caseId}`, ['Request']],
])('on the page of %s', async (_, path, taps, awaited) => {
  system.control.requests.length = 0
  answered.length = 0
  unanswered.clear()
  await page.goto(`${system.address}/inner/case/${path()}`)
  for (const name of taps) {
    const button = page.locator(`button:text-is("${name}"), button:has(:text-is("${name}"))`)
    await button.click()
    await expect.poll(() => button.and(page.locator('[aria-expanded="false"]')).count()).toBe(0)
  }
  await fields().nth(3).waitFor()
  // The last entry of a list can only be chosen once the list is there.
  await expect.poll(() => unanswered.size).toBe(0)
  for (const [index, field] of (await fields().elementHandles()).entries()) {
    const isNumber = /numeric|decimal|text/.test((await field.getAttribute('inputmode')) ?? '')
    const options = await field.$$('option')
    if (options.length > 0) await field.selectOption({ index: options.length - 1 })
    else await field.fill(isNumber ? `${index + 11}` : `T${index}`)
    await page.keyboard.press('Tab')
  }
  const entered = await entries()
  if (awaited) await expect.poll(() => answered.some((sent) => sent.includes(awaited))).toBe(true)
  await page.reload()
  await expect.poll(entries).toEqual(entered)

  const edits = system.control.requests.flatMap(({ body }) => (Array.isArray(body) ? (body as PatchOperation[]) : []))
  const valuesByMember = Map.groupBy(edits, (edit) => edit.path)
  const storedTwice = [...valuesByMember].filter(([, sent]) => new Set(sent.map(({ value }) => value)).size > 1)
  expect(storedTwice, 'two fields store the same member').toEqual([])
})
