/** Damage captured on the sketch, and the amount that it gives. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'

/**
 * Set by `beforeAll` before the test starts, so `stored` may only be called from within a test.
 */
let system: RunningServer
// The `void` keeps the server object from being the hook's result, since vitest treats a function
// returned here as clean-up.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Looks up the last calculation anew at each call, so after "New calculation" it means the new
 * one.
 */
const stored = () =>
  system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!.calculations.calculations.at(-1)!

test('a damage on the sketch survives a reload while it is typed, gives an amount, and can be taken back', async () => {
  const page = await (await openDevice(phone)).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()
  const marks = () => page.locator('.element.selected').count()
  await openCalculation(page, system.address, 'HH-4102')
  await tap('Fast track')
  await page.getByText('captured in another way').waitFor()
  await tap('OK')
  // The case starts with a calculation captured in another way. Declining must happen before
  // anything has been set up on the server.
  expect(system.control.received('fastTrackInit')).toEqual([])

  await tap('Calculations of this case')
  await tap('New calculation')
  await tap('Yes')
  await tap('Fast track')
  await tap('Bonnet')
  await tap('Large dent')
  await page.getByLabel('Comment').fill('A branch fell on it')
  // The reload throws the page's memory away, so the typed comment must have reached localStorage
  // first.
  await page.waitForFunction(() => JSON.stringify(localStorage).includes('A branch fell on it'))

  await page.reload()
  await tap('Fast track')
  await page.getByRole('alert').getByRole('button', { name: 'Bonnet' }).tap()
  expect(await page.getByLabel('Comment').inputValue()).toBe('A branch fell on it')
  // The save of this damage is refused with 503, so closing leaves it unsaved and the screen must
  // name it.
  system.control.disturb('fastTrackDamagePositions', { kind: 'fail', status: 503 })
  await tap('OK')
  await page.locator('ion-modal').last().getByRole('button', { name: 'OK' }).tap()
  await tap('Close')
  // Whoever calculates now would miss it.
  await page.getByText('Fast track – Not saved yet: Bonnet').waitFor()
  await tap('Fast track')
  await page.getByRole('alert').getByRole('button', { name: 'Bonnet' }).tap()
  await tap('OK')
  // The second OK goes through. Marks and store are polled because both change some time after the
  // tap.
  await expect.poll(marks).toBe(3)
  await expect.poll(() => stored().capture_tool).toBe('FAST_TRACK')
  await tap('Close')
  await page.getByText('The marked damage is saved').waitFor()
  await tap('Calculate')
  await page.getByRole('row', { name: /^Painting/ }).waitFor()
  expect(stored().result_costs_repair_net).toBeGreaterThan(400)

  await tap('Fast track')
  await tap('From above')
  await page.locator('ion-popover').getByRole('button', { name: 'Front' }).tap()
  // The same damage shows three marks in the first view and one in this one.
  await expect.poll(marks).toBe(1)
  await tap('Bonnet')
  await tap('Scratch')
  // Cancel must drop the switch to Scratch: the next opening finds Large dent still pressed.
  await tap('Cancel')
  await page.getByLabel('Comment').waitFor({ state: 'detached' })
  await tap('Bonnet')
  // Tapping the pressed button releases it, and OK without a kind of damage takes the damage back.
  await page.getByRole('button', { name: 'Large dent', pressed: true }).tap()
  await tap('OK')
  await expect.poll(marks).toBe(0)
  // An absent, null or empty tool passes here alike.
  await expect.poll(() => stored().capture_tool).toBeFalsy()
  await tap('Close')
  await page.getByText('Changed since this calculation: damage').waitFor()
})
