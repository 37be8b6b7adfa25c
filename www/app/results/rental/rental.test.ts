/*
 * Follows rental prices and the loss of use from a click on the results tab to the figures in the
 * case. `openDialog` starts the click without awaiting it, since it ends only when the dialog is
 * closed; a test therefore closes the dialog first and awaits `ended` after that. In the dialog,
 * the first `ok` looks for offers and the next one takes the chosen offer. The later tests need no
 * rental dialog for `downtimeClick`, but may have to answer a question. Most figures are checked
 * both on the page and in the stored case.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import type { Doubt } from '../../calculation/doubts.ts'
import { openResults } from '../testing/openResults.ts'
import { rentalCarModalController, type RentalChoice } from './rentalCarModalController.ts'

/** Taps "Get rental prices". */
async function openDialog(opening?: Parameters<typeof openResults>[0]) {
  const page = await openResults(opening)
  const ended = page.tab.rentalCarClick()
  const shown = await vi.waitUntil(() => page.dialogs.shown[0], 15_000)
  // Closing without a choice is cancelling.
  const close = (choice?: RentalChoice) => shown.close(choice)
  // The controller is driven directly, with the postcode that the page has handed to the dialog.
  return { ...page, ended, dialog: rentalCarModalController(page.services, shown.parameters.zip as string, close) }
}

test('the chosen offer goes into the case, and the document shows where it comes from', async () => {
  const { dialog, dialogs, ended, tab, stored, services, control } = await openDialog()
  expect(dialog.zip).toMatch(/^\d{5}$/)
  dialog.zip = '40210'
  dialog.setRadius(20)
  await dialog.ok()
  // The search itself is stored in the case, ahead of any offer.
  expect(control.received('case', 'PATCH')[0]!.body).toEqual([
    { op: 'replace', path: 'result/vehicle/rental_car_zip', value: '40210' },
    { op: 'replace', path: 'result/vehicle/rental_car_radius', value: 20 },
  ])
  // Lowest, average and highest price. The average is chosen unless somebody changes it, so the
  // next `ok` brings 70.73 into the case.
  expect(dialog.offers.map(({ label }) => label)).toEqual(['60,03', '70,73', '83,49'])
  await dialog.ok()
  await ended
  const figures = { costs_rental_car: 70.73, rental_car_group: '5' }
  await vi.waitFor(() => expect([stored().vehicle, tab.results.vehicle]).toMatchObject([figures, figures]), 15_000)
  const shown = async () => {
    const file = await services.server.getFile(tab.rentalCarDocumentLink.value!)
    return (await readPdf(await file.arrayBuffer()))[0]
  }
  expect(await shown()).toMatch(/20 km around 40210.*Average 70,73 EUR/)

  // A second search, near 20095, is cancelled. The document must go on showing the search that the
  // accepted price came from.
  const lookingAgain = tab.rentalCarClick()
  const again = await vi.waitUntil(() => dialogs.shown[0], 15_000)
  const other = rentalCarModalController(services, '20095', again.close)
  await other.ok()
  other.close()
  await lookingAgain
  expect(await shown(), 'after a look at other offers').toMatch(/20 km around 40210.*Average 70,73 EUR/)
})

test('German offers have a comma and two decimals; cancelling keeps the search, and the class that was entered', async () => {
  const { dialog, ended, stored, control, tab } = await openDialog({
    device: { language: 'de' },
    prepare(record) {
      // Marks the class as entered by somebody. Without the mark the search would put the class it
      // finds in place of the 7, as in the test before.
      record.entered = { rental_car_group: {} }
      record.result.vehicle.rental_car_group = '7'
    },
  })
  const data = { offer_min: 12.5, offer_average: 150, offer_max: 180.257 }
  // With status 200 this is no failure but an answer made to measure, with a whole number and one
  // of three decimals: 150 becomes "150,00" and 180.257 becomes "180,26".
  control.disturb('rentalPricesOffers', { kind: 'fail', status: 200, body: { status: 'SUCCESS', data } })
  await dialog.ok()
  expect([dialog.offers.map(({ label }) => label), dialog.chosen]).toEqual([['12,50', '150,00', '180,26'], 'average'])
  dialog.close()
  await ended
  // The radius of 10 was never set here, so it is the one the dialog starts with. It is kept
  // although no price was taken.
  expect([stored().vehicle.rental_car_radius, stored().vehicle.costs_rental_car]).toEqual([10, undefined])
  expect([stored().vehicle.rental_car_group, tab.results.vehicle.rental_car_group]).toEqual(['7', '7'])
})

test.each([
  ['leases the car from a company far away', '20259', '20259'],
  ['has no address yet, near the owner', '', '81379'],
])('prices are first looked for near a driver who %s', async (_, postalcode, expected) => {
  // The owner lives at 81379 in both cases. The driver's own postcode goes first, and an empty one
  // gives way to the owner's.
  const { dialog, ended } = await openDialog({
    prepare({ participants: { participants } }) {
      const [driver] = participants
      const at = (own: string) => ({ ...driver!.address, postalcode: own })
      participants.push({ ...driver!, id: 'owner', type: ['VO'], address: at('81379') })
      Object.assign(driver!, { type: ['CU', 'DR'], address: at(postalcode) })
    },
  })
  expect(dialog.zip).toBe(expected)
  dialog.close()
  await ended
})

test('the dialog says why there are no offers, and stays for another try', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  onTestFinished(() => warning.mockRestore())
  const { dialog, control, services, dialogs } = await openDialog({ sample: 12 })
  // Changes add up from one try to the next: the last one, which changes nothing, still searches
  // 10 km around 20095.
  const errorAfter = async (change: object) => (await Object.assign(dialog, change).ok(), dialog.error)
  expect(await errorAfter({ zip: '2' })).toBe('A postcode has four or five digits.')
  expect(await errorAfter({ zip: '20095', radius: 0 })).toBe('rental.prices.request.invalid.radius')
  expect(await errorAfter({ radius: 10 })).toBe('rental.prices.validation.error')
  control.disturb('case', { kind: 'fail', status: 500 })
  expect(await errorAfter({})).toBe('errors.request.Text')
  // After the last failure no offers are shown, nothing is left loading and the dialog is still
  // open.
  expect([dialog.showRentalCosts, services.state.loading, dialogs.shown.length]).toEqual([false, false, 1])
})

test('rental prices are for those who have booked them', async () => {
  const { tab, services } = await openResults()
  expect(tab.rentAvailable('rentalprice')).toBe(true)
  // The page isn't opened again, so the booking must be looked up at each call.
  services.userService.getUser()!.services = {}
  expect(tab.rentAvailable('rentalprice')).toBe(false)
})

// The age counts on the day of the loss. A car of 7 years is in group D for 38 a day, but if the
// loss was 4 years ago it was 3 years old then, and stays in E for 43.
test.each([
  [2, 'E', 43, 0],
  [7, 'D', 38, 0],
  [22, 'C', 35, 0],
  [7, 'E', 43, 4],
])('a car of %i years is in group %s for %i a day, %i years after the loss', async (...expected) => {
  const [years, downtime_group, costs_downtime, sinceLoss] = expected
  const yearsAgo = (count: number) => `${new Date().getFullYear() - count}-06-01`
  const { tab, stored } = await openResults({
    prepare(record) {
      record.vehicle_data.vehicle_first_registration = yearsAgo(years)
      // Without years since the loss, the case keeps the claim date it has.
      if (sinceLoss) record.admin_data.claim_date = yearsAgo(sinceLoss)
    },
  })
  await tab.downtimeClick()
  // The group without regard to age is E in each row; only `downtime_group` goes down with the
  // years.
  const figures = { downtime_group, costs_downtime, downtime_group_excluding_age: 'E', costs_contingency: 16.34 }
  expect([tab.results.vehicle, stored().vehicle]).toMatchObject([figures, figures])
})

test('a loss of use that somebody has entered is replaced only when he agrees', async () => {
  const { tab, stored, dialogs } = await openResults({
    prepare(record) {
      // The mark in `entered` is what makes the click ask first. The test after this one has the
      // same 50 without it.
      record.entered = { costs_downtime: {} }
      record.result.vehicle.costs_downtime = 50
    },
  })
  const get = async (choice: 'USER_OK' | 'USER_CANCEL') => {
    // Not awaited yet, because the click waits for the answer to its question.
    const ended = tab.downtimeClick()
    await dialogs.answer(choice)
    await ended
    return [tab.results.vehicle.costs_downtime, stored().vehicle.costs_downtime]
  }
  expect(await get('USER_CANCEL')).toEqual([50, 50])
  const [shown, kept] = await get('USER_OK')
  expect([shown, kept]).toEqual([43, 43])
  // Agreeing has put a found figure in place of the entered one, so there is nothing left to ask
  // about.
  await tab.downtimeClick()
  expect(dialogs.shown, 'what was found is looked up again unasked').toEqual([])
})

test('a loss of use that was found on another day is replaced unasked, too', async () => {
  // No mark in `entered`, so the 50 counts as found and may give way to 43 without a question.
  const found = { costs_downtime: 50, costs_contingency: 16.34 }
  const { tab, dialogs } = await openResults({ prepare: ({ result }) => Object.assign(result.vehicle, found) })
  await tab.downtimeClick()
  expect([tab.results.vehicle.costs_downtime, dialogs.shown]).toEqual([43, []])
})

// Missing vehicle data are explained in a text of the page's own, while the other two refusals
// pass on the server's message.
test.each([
  ['rental.prices.validation.error', 'Vehicle data are missing', /^Identify the vehicle/],
  ['rental.prices.request.authorization.exception', 'No access to the prices', /^In its own words$/],
  ['rental.prices.request.exception', 'The prices could not be fetched', /^In its own words$/],
])('a downtime refused with %s is told', async (additional_code, title, text) => {
  const { tab, control, dialogs } = await openResults()
  control.disturb('downtimeCosts', {
    kind: 'fail',
    status: 400,
    body: { additional_code, message: 'In its own words' },
  })
  await tab.downtimeClick()
  expect(await dialogs.answer()).toMatchObject({ title, text: expect.stringMatching(text) as string })
  // A refusal leaves the figure unset, not zero.
  expect(tab.results.vehicle.costs_downtime).toBeUndefined()
})

test('a rent that was found for another class says so until somebody takes another, or stands by it', async () => {
  const { dialog, ended, services, caseId, tab, stored } = await openDialog({
    prepare(record) {
      // The rent of 90 is recorded together with the class it was found for, 7.
      record.entered = { costs_rental_car: { rentalClass: 7 } }
      record.result.vehicle.costs_rental_car = 90
    },
  })
  // Searching alone stores the class that was found, 5, and cancelling then leaves the rent at 90.
  // Rent and class no longer belong together, which is the doubt expected below.
  await dialog.ok()
  dialog.close()
  await ended
  expect(stored().vehicle).toMatchObject({ rental_car_group: '5', costs_rental_car: 90 })
  const sayings = async () => {
    // Doubts are read from the server each time, as the page might still hold earlier ones.
    const doubts = (await services.caseService.get(caseId)).casedata!.doubts as Doubt[]
    return doubts.flatMap(({ since }) => since ?? [])
  }
  expect(await sayings()).toEqual([{ amount: 'costs_rental_car', figure: 'rentalClass', before: 7, now: 5 }])
  // Standing by the rent is enough to end the doubt; no new search is needed.
  await tab.stillRight('costs_rental_car')
  expect(await sayings()).toEqual([])
})
