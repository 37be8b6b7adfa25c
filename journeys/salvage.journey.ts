/** Offering a damaged vehicle, and choosing among the bids. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { offerPhotosOf } from '../server/handlers/salvage/offer.ts'
import { outboxOf } from '../server/outbox.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem, tablet } from './support.ts'

/**
 * Both tests share this one server and its store, so what the first leaves behind is still there
 * for the second. They stay apart by working on different cases, samples 1 and 7.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// The browser goes first, because a server that is shutting down would wait for pages that are
// still open.
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
/**
 * Reads the record straight from the server's store and not from the page, so it shows what was
 * really saved. Each call looks it up afresh, which is what lets the polls below notice a save
 * that arrives late.
 */
const stored = (id = caseId) => system.world.store.collection<CaseRecord>('case').get(id)!

test('an assessor offers a vehicle, and the bid that she chooses becomes its salvage value', async () => {
  system.world.lateWork.longestWait = 50
  const page = await (await openDevice(tablet)).newPage()
  // Without exact, a name also matches as a part of a longer label. The action sheet's choices are
  // matched loosely instead, but only inside the sheet.
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const choose = (name: string) => page.locator('ion-action-sheet').getByRole('button', { name }).click()
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').first().click()
  await page.locator('.app-page__pages').click()
  await choose('Salvage value')

  for (const name of ['CarTV', 'Carcasion', 'Regional buyers']) await page.getByRole('switch', { name }).click()
  await tap('Choose groups')
  await page.getByLabel('Buyers nationwide').check()
  await tap('OK')
  await page.locator('ion-modal').waitFor({ state: 'detached' })
  await page.getByLabel('Letter to attach').selectOption('Cover letter')
  await page.getByLabel('Postcode').fill('EC1A 1BB')
  await page.getByLabel('Country').selectOption('GB')
  // These hours are entered only to be displaced: the date and time that follow set a fixed
  // deadline, and the stored valid_for_hours is expected to be null further down, not 24.
  await page.getByLabel('Hours after sending').fill('24')
  await page.getByLabel('Date', { exact: true }).click()
  await page.getByRole('textbox', { name: 'Bids until' }).fill('03/02/2099')
  const time = page.getByLabel('Time', { exact: true })
  // Focusing the empty field makes the page propose 23:59. The proposal has to be there before
  // 14:30 is typed, or it could still arrive on top of the typed time.
  await time.focus()
  await expect.poll(() => time.inputValue()).toBe('23:59')
  await time.fill('14:30')

  // What was typed without a connection is sent when the page opens again.
  await page.getByLabel('Comment', { exact: true }).fill('Still rolls')
  // Waits until 14:30 has reached the server, so that the failure set up next hits the comment and
  // not the time. The proposed 23:59 would give 59 minutes, and a missing deadline gives NaN, so
  // in both cases the poll goes on.
  await expect.poll(() => new Date(String(stored().salvage.valid_until)).getMinutes()).toBe(30)
  // Has to be in place before the field loses focus, since leaving it is what sends the comment.
  // The dialog then shows that the save has failed, and only after that does the reload make
  // sense.
  system.control.disturb('caseSalvage', { kind: 'fail', status: 500 })
  await page.getByLabel('Comment', { exact: true }).blur()
  await page.getByRole('dialog').waitFor()
  await page.reload()
  await expect
    .poll(() => stored().salvage)
    .toMatchObject({
      comment: 'Still rolls',
      location_postalcode: 'EC1A 1BB',
      location_country: { code: 'GB' },
      valid_for_hours: null,
      rr_template_code: 'cover-letter',
    })

  await tap('Prepare request')
  await page.locator('.salvage-preview').getByText('EC1A 1BB').waitFor()
  await tap('Send request')
  // This exchange fails at first, and its bids come from asking again through the action sheet.
  // Waiting for the message first makes sure that the second request follows a finished failure.
  const failing = page.getByRole('group', { name: 'Carcasion' })
  await failing.getByText('The exchange did not answer.').waitFor()
  await tap('Request to Carcasion')
  await choose('Fetch bids')
  await failing.getByRole('button', { name: 'List of bids' }).waitFor()
  await page.getByRole('group', { name: 'CarTV' }).getByText('Bids received').waitFor()

  // The name is a claim that the comparison with Math.max below puts to the test: the first bid in
  // the list must be the one with the largest amount.
  const highest = page.locator('.salvage-bid').first()
  await highest.getByRole('heading').click()
  await highest.getByLabel('Favourite').check()
  const amount = await page.locator('.salvage-bids__value strong').innerText()
  const amounts = (stored().salvage.bids as { amount: number }[]).map((bid) => bid.amount)
  expect(stored().result.vehicle.price_salvage_gross).toBe(Math.max(...amounts))
  // Dropping everything but digits makes the check independent of separators and currency. A
  // highest bid of 4250, shown with two decimals, leaves 425000, which is the amount followed by
  // 00. This works for whole amounts only.
  expect(amount.replaceAll(/\D/g, '')).toBe(`${Math.max(...amounts)}00`)

  // The search narrows the list of bids but must not touch the chosen value, which still shows the
  // same amount when no bid is left in the list.
  await page.getByLabel('Search by bidder').fill('nobody')
  await page.keyboard.press('Enter')
  await page.getByText('No bid fits the search.').waitFor()
  expect(await page.locator('.salvage-bids__value strong').innerText()).toBe(amount)
})

test('regional buyers get a mail with the photos that were dragged into the offer, and their bid is entered by hand', async () => {
  system.world.lateWork.longestWait = 50
  const id = sampleCaseId(7)
  // Prepared in the store before the page opens: no photo is in the offer, hence the label
  // "Photos: 0" later, and the stored 24 hours are the older value that a refused entry must not
  // fall back to.
  system.world.store.collection<CaseRecord>('case').update(id, ({ media, salvage }) => {
    for (const file of media.files) Object.assign(file, { salvage: false, order_salvage: null })
    Object.assign(salvage, { rr_selected: true, rr_selected_buyers: [{ code: 'REGIONAL' }], valid_for_hours: 24 })
  })
  const page = await (await openDevice(tablet)).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const dialog = page.locator('ion-modal')
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4090').first().click()
  await page.locator('.app-page__pages').click()
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Salvage value' }).click()

  await tap('Photos: 0')
  const offer = page.locator('#salvagePhotosEnumerator ul')
  // Counting starts at zero, so this is the second available photo. The drag is made of single
  // mouse steps, because the button has to stay down until the list has reacted.
  await page.locator('#availablePhotosEnumerator .photo-tile').nth(1).hover()
  await page.mouse.down()
  // The list looks for the pointer only now and then.
  await expect
    .poll(async () => {
      // The list is measured again in each round, as it may have moved or grown. Every round also
      // moves the pointer anew, which gives the list another chance to notice it.
      const { x, y } = (await offer.boundingBox())!
      await page.mouse.move(x + 60, y + 40, { steps: 5 })
      return offer.locator('li').count()
    })
    .toBe(1)
  await page.mouse.up()
  await expect.poll(() => offerPhotosOf(stored(id)).length).toBe(1)
  // The photo has to move and not be copied: a tile shown on both sides would make the count one
  // higher than the number of files.
  expect(await page.locator('.salvage-photos .photo-tile').count()).toBe(stored(id).media.files.length)

  await page.getByRole('tab', { name: 'Request' }).click()
  await tap('Edit e-mail')
  await dialog.getByText('Dear Sir or Madam,').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' it still rolls')
  await dialog.getByLabel('Copy to', { exact: true }).fill('boss@example.org file@')
  await tap('OK')
  await dialog.getByText('This is not an e-mail address.').waitFor()
  await dialog.getByLabel('Copy to', { exact: true }).fill('file@example.org')
  await tap('OK')
  await dialog.waitFor({ state: 'detached' })

  // The postcode is missing, so the request is stopped twice over: a dialog names the field, and
  // once it is closed the field itself carries a message.
  await tap('Prepare request')
  await dialog.getByText('Postcode of the vehicle’s location').waitFor()
  await tap('OK')
  await dialog.waitFor({ state: 'detached' })
  await page.getByText('The request needs this.').waitFor()
  await page.getByLabel('Postcode').fill('20457')
  // The server still has the 24 hours, which must not go out in place of these.
  await page.getByLabel('Hours after sending').fill('1000')
  await tap('Prepare request')
  await dialog.getByText('Not everything is saved').waitFor()
  await tap('OK')
  await dialog.waitFor({ state: 'detached' })
  // 1000 was refused and therefore never saved, while 100 is accepted, so preparing the request
  // works from here on.
  await page.getByLabel('Hours after sending').fill('100')
  await tap('Prepare request')
  await tap('Send request')
  await page.getByRole('group', { name: 'Regional buyers' }).getByText('Waiting for bids').waitFor()
  const mail = outboxOf(system.world.store, stored(id).client_id).find(({ subject }) => subject.includes('HH-4090'))!
  // The copies come last among the recipients, in the order in which they were entered.
  expect(mail.recipients.slice(-2)).toEqual(['boss@example.org', 'file@example.org'])
  expect(mail.body).toContain('it still rolls')

  await tap('Enter a regional bid')
  await dialog.getByLabel('Known buyer').selectOption('Fahrzeughandel Lorenz')
  await dialog.getByLabel('Amount').fill('0')
  await dialog.getByText('At least 0,01').waitFor()
  await dialog.getByLabel('Amount').fill('4250')
  await dialog.getByRole('switch', { name: 'Favourite' }).click()
  // Reloads with the dialog still open and nothing confirmed. When it is opened again, OK is
  // enough without typing, so buyer, amount and favourite must have survived the reload.
  await page.reload()
  await tap('Enter a regional bid')
  await tap('OK')
  await page.locator('.salvage-bids__value').getByText('Fahrzeughandel Lorenz').waitFor()
  const { bids, bids_selected } = stored(id).salvage
  // An array is matched with its length, so exactly one bid may exist. That its id equals
  // bids_selected shows that the favourite switch made it the chosen one.
  expect(bids).toMatchObject([{ id: bids_selected, amount: 4250, provider: 'regional', local_bid: true }])
})
