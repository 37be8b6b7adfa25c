/*
 * Edits the vehicle data of sample cases in a browser and checks that the store ends up with what
 * was typed, even when requests fail, break off or are answered late. The tests share one running
 * system but use different cases, so what one stores does not disturb the other. Disturbances are
 * switched on through the system's control and apply to the requests that follow, so they must be
 * set before the step they are meant for. Reloading the page after healing shows which entries the
 * page has kept by itself.
 */
import type { Page } from 'playwright'
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// Some disturbances are set without an end. Healing after each test keeps one that failed halfway
// from spoiling the next.
afterEach(() => system.control.heal())
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * A function, because the system does not exist until beforeAll has run.
 */
const cases = () => system.world.store.collection<CaseRecord>('case')
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })

/**
 * Each call opens its own device and signs in there, so no drafts are carried over from another
 * test's page.
 */
async function open(caseId: string): Promise<Page> {
  const page = await (await openDevice()).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-vehicle-data/${caseId}`)
  return page
}
async function enter(page: Page, label: string, text: string): Promise<void> {
  await field(page, label).fill(text)
  await field(page, label).blur()
}

test('technical data, a second inspection and the condition are stored as they are entered', async () => {
  const stored = () => cases().get(sampleCaseId(1))!.vehicle_data
  const page = await open(sampleCaseId(1))
  // 100 kW times 1.35962 gives 135.96, which the page shows rounded to 136.
  await enter(page, 'Power', '100')
  await page.getByText('Equals 136 hp').waitFor()
  await enter(page, 'First registration', '17.05.2022')
  await page.getByText('The construction time changes too').waitFor()
  // The date of first registration is stored only after the consequence for the construction time
  // has been confirmed.
  await tap(page, 'OK')
  await expect.poll(() => stored().vehicle_first_registration).toBe('2022-05-17')

  // A description that was refused is there at the next try.
  await tap(page, 'Change descriptions')
  await page.locator('.dialog').getByLabel('Engine').fill('1.5 l petrol, tuned')
  // No count is given, and the test does not heal before its second try: this failure has to be
  // used up by the first request.
  system.control.disturb('casePatch', { kind: 'fail', status: 500 })
  await tap(page, 'OK')
  await page.getByText('Your input is kept').waitFor()
  // This OK dismisses the message. The next steps reopen the dialog and confirm it without typing,
  // so the stored text can only come from the kept input.
  await tap(page, 'OK')
  await tap(page, 'Change descriptions')
  await tap(page, 'OK')
  await expect.poll(() => stored().vehicle_engine).toBe('1.5 l petrol, tuned')

  await page.getByRole('tab', { name: 'Inspection' }).click()
  // Two clicks 100 ms apart must add one inspection, not two. The comparison with the store
  // further down would fail on a third entry, as the lengths of the lists must agree.
  await page.getByRole('button', { name: 'Add inspection' }).dblclick({ delay: 100 })
  await page.getByRole('button', { name: 'Inspection 2', pressed: true }).waitFor()
  await enter(page, 'Date of inspection', '05.03.2024')
  await enter(page, 'Time', '14:30')
  await enter(page, 'Inspected by', 'Mr Holm')
  await field(page, 'Also present').tap()
  await page.getByRole('option', { name: 'Driver' }).tap()
  await field(page, 'Also present').blur()
  await field(page, 'State when inspected').selectOption('On a lift')
  await field(page, 'General condition').selectOption('Good')
  // The empty object accepts the first inspection whatever it holds. The second shows that date
  // and time, typed into two fields, are stored as one value.
  await expect.poll(stored).toMatchObject({
    vehicle_inspection: [
      {},
      { date: expect.stringMatching(/^2024-03-05T14:30:00/), inspector_value: 'Mr Holm', attendees: 'Driver' },
    ],
    vehicle_state_inspection: { ON_LIFT: 'On a lift' },
    vehicle_state_general_code: '2',
  })

  // What the server did not get outlives a reload, and goes to the inspection that it was typed into.
  system.control.disturb('casePatchInspection', { kind: 'break' }, Infinity)
  await enter(page, 'Comment', 'Seen in the rain')
  await page.getByText('Not saved').first().waitFor()
  // Heal before the reload: the break has no end of its own, and the reopened page needs a working
  // connection to send the kept comment.
  system.control.heal()
  await page.reload()
  await expect
    .poll(() => stored().vehicle_inspection.map(({ comment }) => comment))
    .toEqual([undefined, 'Seen in the rain'])
})

test('states that were added, reworded and removed without a connection outlive a reload', async () => {
  // The case starts with one state whose wording differs from the offered choice, so that a
  // removal and a rewording can be told apart by their texts.
  const record = cases().get(sampleCaseId(2))!
  record.vehicle_data.vehicle_state_inspection = { DISMANTLED: 'Bumper off' }
  cases().set(record.id, record)
  const stored = () => cases().get(record.id)!.vehicle_data.vehicle_state_inspection
  const page = await open(record.id)
  // Lists the states that can still be added. One that the case already has is left out, and it
  // returns to its old place when it is removed.
  const choices = () => field(page, 'State when inspected').locator('option').allTextContents()
  // Requests that are broken off are counted as well, which is what the helper below relies on.
  const attempts = () => system.control.received('casePatch').length
  // Runs a step and waits until the page has tried to send it. Without the wait the connection
  // could be healed before the attempt, and the test would no longer cover a refused change. The
  // count is taken before the step so that a quick attempt is not missed.
  async function refused(step: () => Promise<unknown>): Promise<void> {
    const before = attempts()
    await step()
    await expect.poll(attempts).toBeGreaterThan(before)
  }
  await page.getByRole('tab', { name: 'Inspection' }).click()

  system.control.disturb('casePatch', { kind: 'break' }, Infinity)
  await refused(() => field(page, 'State when inspected').selectOption('Assembled'))
  // It is told once.
  await tap(page, 'OK')
  // Assembled was just added and the dismantled state was there from the start, so two of the four
  // states remain.
  await expect.poll(choices).toEqual(['Add …', 'Repaired', 'On a lift'])
  await refused(() => tap(page, 'Remove “Bumper off”'))
  await expect.poll(choices).toEqual(['Add …', 'Partly dismantled', 'Repaired', 'On a lift'])
  // Only the wording changes. The entry keeps its key ASSEMBLED, as the stored object shows after
  // the reload.
  await refused(() => enter(page, 'State when inspected 1', 'Assembled, but dirty'))
  system.control.heal()
  await page.reload()
  // An exact comparison: the addition and the new wording have arrived, and the removed state is
  // gone too.
  await expect.poll(stored).toEqual({ ASSEMBLED: 'Assembled, but dirty' })

  // Slow answers bring back neither a removed entry nor an older list.
  await page.getByRole('tab', { name: 'Inspection', selected: true }).waitFor()
  // Three delayed answers for the three changes below. These follow each other without waiting, so
  // that answers to older changes can come in after newer ones were made.
  system.control.disturb('casePatch', { kind: 'delay', milliseconds: 300 }, 3)
  await field(page, 'State when inspected').selectOption('On a lift')
  await tap(page, 'Remove “Assembled, but dirty”')
  await field(page, 'State when inspected').selectOption('Repaired')
  await expect.poll(stored).toEqual({ ON_LIFT: 'On a lift', REPAIRED: 'Repaired' })
  // Read once, without polling, to see what the page shows as soon as the store is right.
  // Assembled is on offer again because it was removed.
  expect(await choices()).toEqual(['Add …', 'Assembled', 'Partly dismantled'])
})
