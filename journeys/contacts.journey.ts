/*
 * Drives the page of one party on a phone and compares what it shows with what the server has
 * stored. A helper opens the party and hands back its page, short ways to tap and fill, and a
 * reader of the stored record. The first test goes through adding, changing, copying and deleting.
 * The second has the server refuse changes, restarts the page and expects the entries to come back
 * or to be sent late. The tests share one server but use different cases, and a disturbance must
 * be healed before the next step that has to succeed.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Picks the participant whose type includes "VO" and opens its page by address. The returned
 * `stored` looks the record up at each call, so it shows changes made after the page was opened.
 */
async function openOwner(caseNumber: number) {
  const caseId = sampleCaseId(caseNumber)
  const stored = () =>
    system.world.store
      .collection<CaseRecord>('case')
      .get(caseId)!
      .participants.participants.find(({ type }) => type.includes('VO'))!
  const page = await (await openDevice(phone)).newPage()
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  // Fields out of sight are dropped, which ties a label such as "Name" to the panel in view.
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-participant-details-data/${caseId}/${stored().id}`)
  return { page, tap, field, stored }
}

/** Ends the app once the device holds the text. */
async function restartWith(page: Page, text: string): Promise<void> {
  // Reloading earlier could lose the text before it is written. The search runs over storage as
  // JSON, where quotes and backslashes are escaped, so the text must contain neither.
  await page.waitForFunction((typed) => JSON.stringify(localStorage).includes(typed), text)
  await page.reload()
}

test('a party gets contact persons and a body shop, which are changed, copied and deleted', async () => {
  const { page, tap, field, stored } = await openOwner(1)

  await page.getByRole('tab', { name: 'Contact persons' }).click()
  await tap('Add contact person')
  // The button with the party's name leads out of the form. Left empty, the form closes without a
  // question; with a name and phone typed, the same tap brings up "Stay here".
  await tap('Katharina Weidmann')
  await tap('Add contact person')
  await field('Name').fill('Jo Berg')
  await field('Phone').fill('040 55')
  await tap('Katharina Weidmann')
  await tap('Stay here')
  // A double click must add one person only. The comparison further down would fail on a second
  // one, because `toMatchObject` also compares the length of arrays.
  await page.getByRole('button', { name: 'Add', exact: true }).dblclick()
  await tap('Open')
  // An emptied name is stored as null, and the list then names the person by "Without a name" and
  // the phone number.
  await field('Name').fill('')
  await tap('Katharina Weidmann')
  await tap(/Without a name.*040 55/)
  await field('Comment').fill('Mornings')
  await tap('Close')
  // It closes once the comment is saved.
  await page.getByRole('button', { name: 'Close', exact: true }).waitFor({ state: 'detached' })
  await tap('Quick entry')
  await field('Name').fill('Kim')
  await tap('Add')
  await page.getByRole('button', { name: 'Delete Kim' }).waitFor()
  expect(stored().contact_person).toMatchObject([{ name1: null, comment: 'Mornings' }, { name1: 'Kim' }])

  await page.getByRole('tab', { name: 'Body shops' }).click()
  await tap('Add body shop')
  await field('Name of the rates').fill('Fleet')
  await field('Paint rate').fill('140')
  await tap('Add')
  // From here on the fields belong to the copy, which is entry 1 of the stored list. Its title
  // becomes "Fleet (2)".
  await tap('Copy')
  await field('Material by manufacturer').click()
  expect(await field('Rate includes material').isDisabled()).toBe(true)
  await field('AZT').click()
  await field('Material by AZT index').click()
  await field('Material index').fill('110')
  // `fill` leaves the cursor in the field, so the test leaves it explicitly, as a user would by
  // going on.
  await field('Material index').blur()
  // The rate of 140 was typed for the original before it was copied. It must survive both the
  // copying and the change of the paint method to AZT.
  await expect
    .poll(() => stored().bodyshop_details[1])
    .toMatchObject({
      paint_method: 'azt',
      paint_method_man_rate_value: 140,
      paint_method_azt_material_index_value: 110,
    })

  // With `Infinity` the operation stays broken until `heal`, so no repeated attempt can get the
  // 120 through in the meantime.
  system.control.disturb('caseParticipantsBodyShop', { kind: 'break' }, Infinity)
  await field('Mechanical work 1').fill('120')
  await field('Mechanical work 1').blur()
  await page.getByText('The server could not be reached').waitFor()
  system.control.heal()
  await page.reload()
  // Nobody types the 120 again. It can reach the server only from what the device kept over the
  // reload.
  await expect.poll(() => stored().bodyshop_details[1]!.repair_wage_mecanic).toBe(120)

  await tap('Katharina Weidmann')
  // The exact name spares "Delete Fleet (2)". The second tap confirms the question.
  await tap('Delete Fleet')
  await tap('Delete')
  await expect.poll(() => stored().bodyshop_details.map(({ title }) => title)).toEqual(['Fleet (2)'])
})

test('what the server has not got outlasts a restart: contact rows, fields in a panel, and entries not yet added', async () => {
  const { page, tap, field, stored } = await openOwner(2)
  const contacts = () => stored().address.contacts.map(({ name, value }) => `${name}: ${value}`)
  // The server answers here, but with an error. The page reports that differently from a broken
  // connection: the change was not saved.
  const refuse = (operation: string) => system.control.disturb(operation, { kind: 'fail', status: 500 }, Infinity)
  async function closeFailure(): Promise<void> {
    await page.getByText('The change was not saved').waitFor()
    await tap('OK')
    // If the old message were still there, the wait for the next failure would take it for the new
    // one.
    await page.getByText('The change was not saved').waitFor({ state: 'detached' })
  }
  // Expects the operation to be refused already, since it waits for the failure message. `last()`
  // picks the newest row when several have the same label.
  async function leaveUnsaved(label: string, text: string): Promise<void> {
    await field(label).last().fill(text)
    await field(label).last().blur()
    await closeFailure()
  }

  // The rows below a removed one move up, and must not take over its place on the device.
  await tap('Remove E-mail')
  await tap('Delete')
  // The removal must be stored before refusing begins, or it would be refused along with the rest.
  await expect.poll(contacts).toHaveLength(3)
  refuse('caseParticipantsPatch')
  await leaveUnsaved('Mobile', '0171 22')
  await field('Add a contact').click()
  await page.getByRole('option', { name: 'Phone', exact: true }).click()
  // Adding the empty row is a change of its own and fails by itself, before a number is typed into
  // it.
  await closeFailure()
  await leaveUnsaved('Phone', '040 33')
  // The first row is remembered as it is stored, to show later that the new phone number did not
  // land in it. Three rows were left and one is added, so four are expected.
  const [phoneRow] = contacts()
  system.control.heal()
  await restartWith(page, '040 33')
  await expect.poll(contacts).toEqual([phoneRow, 'Fax: ', 'Mobil: 0171 22', 'Telefon: 040 33'])

  await page.getByRole('tab', { name: 'Contact persons' }).click()
  await tap('Quick entry')
  await field('Name').fill('Jo Berg')
  await restartWith(page, 'Jo Berg')
  // The name is not typed again: adding works with what came back after the restart.
  await tap('Add')
  await tap('Jo Berg')
  refuse('caseParticipantsContactPerson')
  await leaveUnsaved('Comment', 'Mornings')
  system.control.heal()
  await restartWith(page, 'Mornings')
  await expect.poll(() => stored().contact_person).toMatchObject([{ name1: 'Jo Berg', comment: 'Mornings' }])

  refuse('caseParticipantsContactPerson')
  await leaveUnsaved('Comment', 'Evenings')
  system.control.heal()
  await tap('Delete Jo Berg')
  await tap('Delete')
  // With the person gone, the refused comment must leave the device too, or it would remain
  // without an owner.
  await page.waitForFunction(() => !JSON.stringify(localStorage).includes('Evenings'))

  await page.getByRole('tab', { name: 'Body shops' }).click()
  await tap('Add body shop')
  await field('Paint rate').fill('140')
  // The name goes in last because the restart waits for it; by then the rate has been typed as
  // well.
  await field('Name of the rates').fill('Fleet rates')
  await restartWith(page, 'Fleet rates')
  await tap('Add')
  await tap('Add body shop')
  // Once the body shop is added, its kept entries are used up, and the next form starts empty.
  expect(await field('Name of the rates').inputValue()).toBe('')
  expect(stored().bodyshop_details).toMatchObject([{ title: 'Fleet rates', paint_method_man_rate_value: 140 }])
})
