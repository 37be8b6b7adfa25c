/*
 * Checks that typed text is not lost when a session ends, a colleague takes the case over, the
 * network breaks, the storage is full or the page reloads. The tests hold, drop or cut requests in
 * the browser, or disturb the server, and then compare the page with the server's store. They
 * share one server, so each works on a case number of its own, apart from the last test, which
 * writes other fields. Where the lock matters, it is awaited before typing starts.
 */
import type { Page } from 'playwright'
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import type { Session } from '../server/handler.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// The server outlives the single test, so a disturbance left over from one would meet the next.
afterEach(() => system.control.heal())
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Looks the record up at each call, so a poll sees what has been saved meanwhile.
 */
const stored = (number: number) =>
  system.world.store.collection<CaseRecord>('case').get(sampleCaseId(number))!.admin_data
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const addressOf = (number: number): string => `${system.address}/inner/case/edit-admin-data/${sampleCaseId(number)}`

async function open(number: number, email = 'anna@example.org'): Promise<Page> {
  const page = await (await openDevice()).newPage()
  await signIn(page, system.address, email)
  await page.goto(addressOf(number))
  await page.getByLabel('Policy number').waitFor()
  return page
}
/**
 * Gives a function, not a result, so that `expect.poll` can ask again until a lock request for
 * this case has come in.
 */
const isLocked = (number: number) => () =>
  system.control.received('caseLock', 'PUT').some(({ parameters }) => parameters.id === sampleCaseId(number))

test('what was typed when the sign-in ended is named, and saved after the next one', async () => {
  const anna = await open(1)
  await expect.poll(isLocked(1)).toBe(true)
  // The braces and the @ sign must come out of the message and the store exactly as typed.
  await anna.getByLabel('Policy number').fill('P-{1}@x')
  const sessions = system.world.store.collection<Session>('session')
  // Anna alone has locked a case so far, so the last lock request carries her token. Deleting that
  // session signs her out on the server while her page knows nothing of it.
  sessions.delete(system.control.received('caseLock', 'PUT').at(-1)!.token!)
  // Leaving the field triggers the save, which now meets an ended session.
  await anna.getByLabel('Policy number').blur()
  await anna.getByText(/signed out.*has not reached the server:\s+Policy number: “P-\{1\}@x”/s).waitFor()
  await signIn(anna, system.address, 'anna@example.org')
  await anna.goto(addressOf(1))
  await expect.poll(() => stored(1).policy_number).toBe('P-{1}@x')
})

test('an entry that a take-over kept from the server is named after the page was left', async () => {
  const anna = await open(2)
  await expect.poll(isLocked(2)).toBe(true)
  const ben = await open(2, 'ben@example.org')
  const takeOver = Promise.withResolvers<void>()
  // Holds Anna's save back in the browser until the promise is resolved. Ben can thus take the
  // case over while her entry is still on its way.
  await anna.route('**/*storeZAVFields*', (route) => takeOver.promise.then(() => route.continue()))
  await anna.getByLabel('Policy number').fill('P-2')
  await tap(anna, 'Pages of this case')
  await tap(anna, 'Case overview')
  await tap(ben, 'Take over')
  await anna.getByText('The case was taken over by Ben Okafor').waitFor()
  // Only now does the save go on to the server, where the case already belongs to Ben. Anna has
  // left the page by then, so the message has to reach her elsewhere.
  takeOver.resolve()
  await anna.getByText(/has not reached the server:\s+Policy number: “P-2”/).waitFor()
})

test('who writes on in a dead spot loses no letter, and hears of the failed save when he has ended', async () => {
  const anna = await open(4)
  await expect.poll(isLocked(4)).toBe(true)
  const breaks = Promise.withResolvers<void>()
  // The save hangs until `breaks` is resolved and then fails, so the failure falls into the middle
  // of typing in the next field.
  await anna.route('**/*storeZAVFields*', (route) => breaks.promise.then(() => route.abort()))
  await anna.getByLabel('Policy number').fill('P-4')
  const next = anna.getByLabel('Claim number')
  await next.fill('')
  // Types key by key, unlike `fill`, so a field that is redrawn or loses the cursor would show a
  // missing letter.
  await next.pressSequentially('KL-')
  breaks.resolve()
  await anna.getByText('Not saved', { exact: true }).waitFor()
  await next.pressSequentially('2077')
  // While the cursor is in the field, the failure shows only as "Not saved". A dialog would take
  // the cursor away, so it has to wait for the blur below.
  expect([await next.inputValue(), await anna.locator('ion-modal').count()]).toEqual(['KL-2077', 0])
  await next.blur()
  await anna.getByText('The server could not be reached').waitFor()
})

test('text in the larger window outlives a reload, and waits for the user', async () => {
  const anna = await open(3)
  async function openText(): Promise<void> {
    await anna.getByRole('tab', { name: 'Texts' }).click()
    await anna.getByRole('button', { name: 'Course of events' }).click()
  }
  await openText()
  await tap(anna, 'Edit in a larger window')
  await anna.locator('.app-dialog textarea').fill('Slipped at the harbour')
  await anna.reload()
  await openText()
  await anna.getByText('Not saved').waitFor()
  // The text came back from the device and has not been sent by itself; only the button below
  // sends it.
  expect(stored(3).course_of_damage).not.toBe('Slipped at the harbour')
  await tap(anna, 'Save my entry')
  await expect.poll(() => stored(3).course_of_damage).toBe('Slipped at the harbour')
})

test('a note outlives a reload, and is stored once although the browser repeats its request', async () => {
  const anna = await open(5)
  await anna.goto(`${system.address}/inner/case/view/${sampleCaseId(5)}`)
  await anna.getByRole('button', { name: /^Notes/ }).click()
  await tap(anna, 'Add a note')
  const editor = anna.getByLabel('Note', { exact: true })
  await editor.fill('Key is with the porter')
  await anna.reload()
  await expect.poll(() => editor.inputValue()).toBe('Key is with the porter')
  system.control.disturb('vehicleNotes', { kind: 'break', after: true })
  await tap(anna, 'Save')
  await anna.getByRole('button', { name: 'Add a note' }).waitFor()
  // The form is closed by now, so the one match is the stored note. A repeated request that was
  // stored again would make it two.
  expect(await anna.getByText('Key is with the porter').count()).toBe(1)
})

test('a new case whose answer was lost shows in the list, and the user is not told to try again', async () => {
  const anna = await (await openDevice()).newPage()
  await signIn(anna, system.address, 'anna@example.org')
  await anna.getByText('10 of 12 cases').waitFor()
  await anna.route('**/api/**', async (route) => {
    if (route.request().method() !== 'POST') return route.continue()
    // `fetch` carries the request to the server, which creates the case; the `abort` after it
    // throws the answer away. The total of 13 instead of 12 below proves that the case exists.
    await route.fetch()
    await route.abort()
  })
  await tap(anna, 'New case')
  await anna.getByLabel('Office').selectOption('Bremen')
  await tap(anna, 'Create')
  await anna.getByText('The case may have been created all the same.').waitFor()
  await anna.getByText('10 of 13 cases').waitFor()
})

test('who types on a device without room is told so once, and asked before he closes the app', async () => {
  const anna = await open(6)
  // Replaces the method in the open page only, so each later write to the storage throws. A reload
  // would undo this, which is why the test goes without one.
  await anna.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('No room', 'QuotaExceededError')
    }
  })
  // With the storage full and the network cut, the typed text exists only in the page itself.
  await anna.route('**/api/**', (route) => route.abort())
  await anna.getByLabel('Policy number').fill('P-6')
  await anna.getByLabel('Policy number').blur()
  const notice = anna.getByText('This device has no room left')
  await notice.waitFor()
  // The failed save is told, too.
  await anna.getByText('The server could not be reached').waitFor()
  const dialogs = anna.locator('ion-modal')
  // Two dialogs are open, one for the storage and one for the failed save. They are closed from
  // the top, and the count must fall to 1 and then to 0 before the next click.
  for (const left of [1, 0]) {
    await dialogs.last().getByRole('button', { name: 'OK', exact: true }).click()
    await expect.poll(() => dialogs.count()).toBe(left)
  }
  // The wait starts before the closing, or the event could be missed. `runBeforeUnload` makes the
  // browser ask the page first, and dismissing the question keeps the page open for the steps
  // below.
  const question = anna.waitForEvent('dialog')
  await anna.close({ runBeforeUnload: true })
  expect((await question).type()).toBe('beforeunload')
  await (await question).dismiss()

  await anna.unroute('**/api/**')
  await tap(anna, 'Try again')
  await expect.poll(() => stored(6).policy_number).toBe('P-6')
  expect(await notice.count()).toBe(0)
})

test('a date, a time and a number that nobody can read are told when their page is left, and stand there again on return', async () => {
  const anna = await open(7)
  const pageOf = async (name: string) => {
    await tap(anna, 'Pages of this case')
    await anna.locator('ion-action-sheet').getByRole('button', { name }).click()
  }
  const isTold = async (text: string) => {
    await anna.getByText(text).waitFor()
    await tap(anna, 'OK')
    // Until it is gone, a dialog takes the cursor back.
    await expect.poll(() => anna.locator('ion-modal').count()).toBe(0)
  }
  const { claim_date } = stored(7)
  const date = anna.locator('#claimDate')
  // April has 30 days, so this date does not exist. The time below stops after "12", and the tax
  // rate further down has two commas.
  await date.fill('31/04/2024')
  await anna.locator('#claimDateTime').pressSequentially('12')
  await pageOf('Results')
  await isTold('“31/04/2024”')
  const taxRate = anna.getByLabel('Tax rate', { exact: true })
  await taxRate.fill('1,2,3')
  await anna.getByRole('tab', { name: 'Repair' }).click()
  await anna.getByRole('tab', { name: /Overview.*Entry to correct/ }).waitFor()
  await pageOf('Case information')
  await isTold('Tax rate: “1,2,3”')
  expect(await date.inputValue()).toBe('31/04/2024')
  // The two are the date and the time; both are still marked after the return to their page.
  expect(await anna.locator('[aria-invalid="true"]').count()).toBe(2)
  expect(await anna.getByText('Saved', { exact: true }).count()).toBe(0)
  // The unreadable date must not have changed or emptied the stored one.
  expect(stored(7).claim_date).toBe(claim_date)
  await pageOf('Results')
  expect(await taxRate.inputValue()).toBe('1,2,3')
})

test.each([
  ['the vehicle', `edit-vehicle-data/${sampleCaseId(1)}`, 'Previous owners', '3'],
  [
    'a party',
    `edit-participant-details-data/${sampleCaseId(1)}/5a3c0de0-0003-4000-8002-000000000001`,
    'Street',
    'Ringstraße',
  ],
])(
  'when the connection returns, the page of %s sends what was typed and stays as it is',
  async (_, path, label, text) => {
    const device = await openDevice()
    const page = await device.newPage()
    await signIn(page, system.address, 'anna@example.org')
    // A break between page and lock would have the page built anew.
    await page.goto(`${system.address}/inner/case/${path}`, { waitUntil: 'networkidle' })
    const field = page.getByLabel(label, { exact: true }).first()
    // A handle stays with this very DOM node, whereas a locator would find a rebuilt field too.
    // `isConnected` at the end is therefore true only if the page was not built anew.
    const before = await field.elementHandle()
    // The notice of a break takes the cursor from who has not typed yet.
    await field.fill(text)
    // The connection goes before the field is left, so the save that the blur triggers is sure to
    // fail.
    await device.setOffline(true)
    await field.blur()
    await page.getByText('Not saved', { exact: true }).first().waitFor()
    await device.setOffline(false)
    await page.getByText('Saved', { exact: true }).first().waitFor()
    expect(await before!.evaluate((input) => input.isConnected)).toBe(true)
  },
)
