/*
 * Ticks extras and types own equipment for one case, then checks in the server's store what counts
 * as fitted. Both tests use the same signed-in page and the same case, and each opens the vehicle
 * page anew. The second one drops requests in the browser, once after the server has handled them
 * and otherwise before, and expects a reload to bring in the missing rows without doubling the one
 * already stored.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
let page: Page
const caseId = sampleCaseId(1)
beforeAll(async () => {
  system = await startSystem()
  page = await (await openDevice()).newPage()
  await signIn(page, system.address, 'anna@example.org')
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Gives the descriptions of the selected entries of one kind, in stored order, read afresh at each
 * call.
 */
const fitted = (kind: string) =>
  system.world.store
    .collection<CaseRecord>('case')
    .get(caseId)!
    .vehicle_data.vehicle_equipment![kind]!.filter(({ selected }) => selected)
    .map(({ description }) => description)
const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click()
const open = () => page.goto(`${system.address}/inner/case/edit-vehicle-data/${caseId}`)
const showEquipment = () => page.getByRole('tab', { name: 'Equipment' }).click()

test('pictures are looked at, extras ticked and own entries added in the dialog', async () => {
  await open()
  await tap('Catalogue picture 2')
  await page.getByText('2 / 4').waitFor()
  await tap('Close')

  await showEquipment()
  await page.getByRole('checkbox', { name: 'Heated front seats' }).check()
  await page.getByRole('checkbox', { name: 'Winter package' }).check()
  // The button appears because a ticked extra is also part of a ticked package.
  await tap('Selected twice')
  await page.getByText('Already part of these selected packages:').waitFor()
  await tap('OK')
  // `arrayContaining` ignores the order and any extras that were already fitted.
  await expect.poll(() => fitted('optional')).toEqual(expect.arrayContaining(['Heated front seats', 'Winter package']))

  await tap('Add or remove own entries')
  await page.getByRole('textbox', { name: 'Description', exact: true }).fill('Sport seats')
  await page.keyboard.press('Enter')
  await tap('Save')
  await page.getByRole('checkbox', { name: 'Remove Sport seats' }).waitFor()
  expect(fitted('optional')).toContain('Sport seats')
  // `click` does not check the state of the box afterwards, as `check` would; the entry is about
  // to be removed.
  await page.getByRole('checkbox', { name: 'Remove Sport seats' }).click()
  await expect.poll(() => fitted('optional')).not.toContain('Sport seats')
})

test('typed rows that the server did not get outlive a reload, and none is created twice', async () => {
  await open()
  await showEquipment()
  await tap(/^Additional equipment/)
  const rows = page.getByRole('textbox', { name: 'Own entry' })
  async function enter(text: string): Promise<void> {
    // The last row is the one for a new entry, and Enter finishes it.
    await rows.last().fill(text)
    await page.keyboard.press('Enter')
  }
  await enter('Roof box')
  await expect.poll(() => fitted('additional')).toEqual(['Roof box'])

  // Collects the descriptions of the requests that got no answer, so the test can tell when the
  // last row has been tried.
  const lost: string[] = []
  await page.route('**/equipment/additional*', async (route) => {
    const { description } = route.request().postDataJSON()
    // Of the first only the answer is lost.
    if (description === 'Dog guard') await route.fetch()
    await route.abort()
    lost.push(description)
  })
  await enter('Dog guard')
  // It is told once.
  await tap('OK')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  for (const text of ['Snow chains', 'Dash cam']) await enter(text)
  // The requests must have failed before the route is removed, or a late one would get through and
  // the reload would have nothing to make up for.
  await expect.poll(() => lost).toContain('Dash cam')
  await page.unrouteAll()
  await page.reload()
  // `toEqual` checks the order and the number as well: "Dog guard" was stored although its answer
  // was lost, and sending it again must not add a second one.
  await expect.poll(() => fitted('additional')).toEqual(['Roof box', 'Dog guard', 'Snow chains', 'Dash cam'])
})
