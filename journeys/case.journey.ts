/*
 * Plays the work on a case in the browser: opening, editing, taking over, losing the connection,
 * and reading without the right to change. Each step on the screen is compared with the record
 * that stored() reads from the server's store. One server is started for all tests, so a later
 * test meets the entries and locks that an earlier one left behind. A disturbance of the server
 * must therefore be healed within the test that caused it.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const stored = (id = caseId) => system.world.store.collection<CaseRecord>('case').get(id)!
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/**
 * Each call makes a device of its own, so two people can have the same case open side by side
 * without sharing a sign-in.
 */
async function open(email: string, size: typeof tablet, path: string, id = caseId): Promise<Page> {
  const page = await (await openDevice(size)).newPage()
  await signIn(page, system.address, email)
  await page.goto(`${system.address}/inner/case/${path}/${id}`)
  return page
}

test('a case is opened, photographed and described, and a colleague takes it over', async () => {
  const anna = await open('anna@example.org', phone, 'view')
  await anna.getByText('HH-KW 214').waitFor()
  expect(await anna.getByRole('link', { name: 'Call Katharina Weidmann' }).getAttribute('href')).toMatch(/^tel:\+49/)
  const photos = anna.locator('.photo-strip img')
  await photos.first().waitFor()
  const before = await photos.count()
  // A screenshot of the page serves as the photo, so no picture file is needed.
  const picture = { name: 'dent.png', mimeType: 'image/png', buffer: await anna.screenshot() }
  await anna.getByLabel('Add photos').setInputFiles(picture)
  await expect.poll(() => photos.count()).toBe(before + 1)
  // The number of photos alone would also be right while the new one is still shown faintly, so
  // its full opacity is awaited separately.
  await expect.poll(() => photos.first().evaluate((photo) => getComputedStyle(photo).opacity)).toBe('1')

  await anna.locator('main').getByRole('button', { name: 'Case information' }).click()
  await anna.getByLabel('Policy number').fill('P-77')
  // Leaving the page at once loses nothing.
  await tap(anna, 'Pages of this case')
  await tap(anna, 'Case overview')
  await anna.getByText('HH-KW 214').waitFor()
  // Read once and not polled: when the overview appears, the entry must already be stored.
  expect(stored().admin_data.policy_number).toBe('P-77')

  await anna.locator('main').getByRole('button', { name: 'Case information' }).click()
  const field = anna.getByLabel('Policy number')
  // Anna must really hold the case before Ben comes. Otherwise the field locked at the end could
  // simply be one that had not been released yet.
  await expect.poll(() => field.isEditable()).toBe(true)
  const ben = await open('ben@example.org', tablet, 'edit-admin-data')
  await expect.poll(() => ben.getByLabel('Policy number').isEditable()).toBe(false)
  await tap(ben, 'Take over')
  await expect.poll(() => ben.getByLabel('Policy number').isEditable()).toBe(true)
  // Once this message is there, the field must be locked already, so the next line does not poll.
  await anna.getByText('The case was taken over by Ben Okafor. You can read it, but no longer change it.').waitFor()
  expect(await field.isEditable()).toBe(false)
})

test('an entry that the server refused is not lost without a word', async () => {
  const id = sampleCaseId(2)
  const anna = await open('anna@example.org', tablet, 'edit-admin-data', id)
  const field = anna.getByLabel('Policy number')
  system.control.disturb('casePatch', { kind: 'break' }, Infinity)
  await field.fill('P-78')
  await field.blur()
  await tap(anna, 'OK')
  await tap(anna, 'Pages of this case')
  await tap(anna, 'Case overview')
  // The page asks before it is left with an unsaved entry. Staying keeps the entry until the
  // server answers again.
  await tap(anna, 'Stay here')
  system.control.heal()
  // Nobody types or taps after the heal; the message goes away when the page has got through by
  // itself. After that it can be left without a question.
  await anna.getByText('The server could not be reached').waitFor({ state: 'hidden' })
  await tap(anna, 'Pages of this case')
  await tap(anna, 'Case overview')
  await anna.getByText('HH-DO 330').waitFor()
  expect(stored(id).admin_data.policy_number).toBe('P-78')
})

test('a reload in the middle of a word keeps the word', async () => {
  const id = sampleCaseId(3)
  const anna = await open('anna@example.org', tablet, 'edit-admin-data', id)
  const field = anna.getByLabel('Policy number')
  await field.fill('P-80')
  // The field was not left before, so the page has to keep the entry while it is being unloaded.
  await anna.reload()
  await expect.poll(() => field.isEditable()).toBe(true)
  // Field and store are read in the same round, so both must be right at once.
  await expect
    .poll(async () => [await field.inputValue(), stored(id).admin_data.policy_number])
    .toEqual(['P-80', 'P-80'])
  // The case stays hers as long as any of her devices shows it.
  await anna.goto('about:blank')
})

test('a reload keeps the case, and who closes the window gives it free', async () => {
  const id = sampleCaseId(3)
  // Returns an unfinished check: the caller has to add the expected value and await it, or nothing
  // is tested.
  const isEditable = (page: Page) => expect.poll(() => page.getByLabel('Policy number').isEditable())
  const anna = await open('anna@example.org', tablet, 'edit-admin-data', id)
  await isEditable(anna).toBe(true)
  await anna.reload()
  await isEditable(anna).toBe(true)
  const ben = await open('ben@example.org', tablet, 'edit-admin-data', id)
  // The offer to take over shows that the reload did not cost Anna the case.
  await ben.getByRole('button', { name: 'Take over' }).waitFor()

  await anna.getByLabel('Policy number').fill('P-80')
  // Leaving for an empty page stands for closing the window. The entry was not finished with a
  // blur and must still arrive.
  await anna.goto('about:blank')
  await expect.poll(() => stored(id).admin_data.policy_number).toBe('P-80')
  // A missing lock and a lock without a user both give undefined, and both mean that the case is
  // free.
  await expect
    .poll(() => system.world.store.collection<{ userId?: string }>('caseLock').get(id)?.userId)
    .toBeUndefined()
  await ben.reload()
  // Ben may edit after a mere reload, without having to take anything over.
  await isEditable(ben).toBe(true)
})

test('a body shop is offered what it may do; another page of the case says that it is not open to it', async () => {
  const id = sampleCaseId(1)
  const dana = await open('dana@example.org', phone, 'edit-valuation', id)
  await dana.getByText('no right to the page “Valuation”').waitFor()
  await tap(dana, 'OK')
  // Also makes sure that the overview is there, because the counts below do not wait: on an empty
  // page they would all be 0.
  await dana.getByText('3.516,19').first().waitFor()
  expect(dana.url()).toBe(`${system.address}/inner/case/view/${id}`)
  const offered = (name: string) => dana.locator('main').getByRole('button', { name, exact: true }).count()
  expect([await offered('Vehicle'), await offered('New'), await offered('Parties')]).toEqual([1, 0, 0])
})

test('very long names stay within a phone', async () => {
  const id = sampleCaseId(4)
  // 200 letters without a gap, then 200 short words, 1200 characters in all. The first part has no
  // place to break, the second has many.
  const long = `${'W'.repeat(200)}${' word'.repeat(200)}`
  system.world.store.collection<CaseRecord>('case').update(id, ({ vehicle_data }) => {
    Object.assign(vehicle_data, { vehicle_plate_number: long, vehicle_model: long })
  })
  const anna = await open('anna@example.org', phone, 'view', id)
  // The text must be on the screen before it is measured, since an empty page has no overhang
  // either. The result is the width in pixels that sticks out sideways.
  const overhang = async () => {
    await anna.getByText(long).first().waitFor()
    return anna.locator('main').evaluate((main) => main.scrollWidth - main.clientWidth)
  }
  expect(await overhang()).toBe(0)
  await anna.goto(`${system.address}/inner/dashboard`)
  expect(await overhang()).toBe(0)
})

test('a pasted case number with unseen signs counts as the number that it looks like', async () => {
  const cases = system.world.store.collection<CaseRecord>('case').all()
  // He has it open already when the journeys above have run.
  const { id } = cases.find(({ admin_data }) => admin_data.case_no === 'HB-2087')!
  const ben = await open('ben@example.org', phone, 'view', id)
  await ben.locator('main').getByRole('button', { name: 'Case information' }).click()
  await tap(ben, 'Change the case number')
  const field = ben.locator('#reportNumber')
  // Holds a direction mark, a non-breaking hyphen, a zero-width space and a tab. Without them, and
  // with a plain hyphen, it reads HH-4102, a number that is already in use.
  await field.fill('\u202AHH\u20114102\u200B\t')
  await field.blur()
  await ben.getByText('HH-4102 belongs to another case').waitFor()
  expect(stored(id).admin_data.case_no).toBe('HB-2087')
})
