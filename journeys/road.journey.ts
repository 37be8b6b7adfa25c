/** The whole of an assessor's work on one vehicle: from a new case to the report in the owner's mail. */
import type { Page } from 'playwright'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { outboxOf } from '../server/outbox.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'
import { amountIn } from './webSupport.ts'

/**
 * One server and one page serve the whole journey, and the helpers below work on them without
 * being handed either. Each helper does one stage and leaves the page where the next can begin, so
 * their order matters. Two of them return an amount read from the page, which the test later looks
 * for in the sent report.
 */
let system: RunningServer
let page: Page
beforeAll(async () => {
  system = await startSystem()
  system.world.lateWork.longestWait = 50
  page = await (await openDevice()).newPage()
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * The address is typed into the case and later picks the right mail out of the outbox.
 */
const owner = { name: 'Ottilie Brandes', email: 'ottilie@brandes.example' }
const [vin, plate] = ['WNVAL15C7N2055301', 'HB-OB 77']

/**
 * Hidden matches are dropped before one is chosen. With a pattern as the name, Playwright ignores
 * exact, so a pattern may fit just a part of the name.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
/**
 * Of several visible matches the last in the document is taken, which favours a dialog added
 * behind the page's own content.
 */
const tap = (name: string | RegExp) => button(name).last().click()
const field = (label: string | RegExp) => page.getByLabel(label, { exact: true }).filter({ visible: true }).last()

async function choose(entry: string): Promise<void> {
  const menu = page.locator('ion-action-sheet')
  await menu.getByRole('button', { name: entry, exact: true }).click()
  // Until the menu has left the document it could still catch the next tap.
  await menu.waitFor({ state: 'detached' })
}

async function goTo(title: string): Promise<void> {
  // Noted before the tap, because the wait below ends when the address differs from it. Asking for
  // the page that is already open would therefore run into the timeout.
  const before = page.url()
  await tap('Pages of this case')
  await choose(title)
  await page.waitForURL((address) => address.href !== before)
}

async function closeDialog(name: string): Promise<void> {
  await page.locator('.dialog').getByRole('button', { name, exact: true }).click()
  // Waits for the dialog to be gone, so the next step finds the fields of the page and not those
  // of the dialog.
  await page.locator('ion-modal').waitFor({ state: 'detached' })
}

async function openCase(): Promise<void> {
  await signIn(page, system.address, 'anna@example.org')
  await tap('New case')
  await page.getByLabel('Office').selectOption('Bremen')
  await tap('Create')
}

async function recordOwner(): Promise<void> {
  await tap('Parties')
  await field('Vehicle owner').check()
  await closeDialog('OK')
  await tap(/Enter name and address/)
  await field('Name').fill(owner.name)
  await field('Town').fill('Bremen')
  await field('E-mail').fill(owner.email)
}

async function identifyVehicle(): Promise<void> {
  await goTo('Vehicle')
  await field('Plate number').fill(plate)
  // Typed in small letters on purpose: the salvage preview and the report are later expected to
  // show it in capitals.
  await field('VIN').fill(vin.toLowerCase())
  await tap('Look up: VIN')
  // The name of the vehicle appears only from the lookup, as nobody has typed it.
  await page.getByRole('heading', { name: 'Norvan Alva' }).waitFor()
}

async function takePhoto(): Promise<void> {
  await goTo('Photos and files')
  // The wait is set up before the tap. Started afterwards, it could miss the event.
  const camera = page.waitForEvent('filechooser')
  await tap('Take photo')
  const buffer = Buffer.from(await (await testPhoto('door.jpg', { width: 640, height: 480 })).bytes())
  await (await camera).setFiles({ name: 'door.jpg', mimeType: 'image/jpeg', buffer })
  await page.locator('.sortable .photo-tile').waitFor()
}

async function calculateDoor(): Promise<void> {
  await goTo('Case overview')
  await tap('New')
  await tap('Mark damage on the car')
  const parts = page.frameLocator('#zidadIframe')
  const tapPart = (name: string) => parts.getByRole('button', { name, exact: true }).click()
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await tapPart('Front door')
  await parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
  await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  // The amount for the door has to be there before the dialog is confirmed.
  await parts.getByText('612,00').waitFor()
  await tapPart('OK')
  await tapPart('Done')
  // The same total is expected in the report as the repair cost with tax.
  await page.getByText('1.126,50').first().waitFor()
}

/** Gives the replacement value that the page shows. */
async function valueVehicle(): Promise<number> {
  await goTo('Valuation')
  const day = (name: string) => page.locator('.dialog').getByRole('textbox', { name })
  // Today in German notation, without leading zeros: the third of February is typed as 3.2. and
  // the year.
  await day('Valuation date').fill(new Date().toLocaleDateString('de-DE'))
  await day('First registration').fill('17.11.2022')
  await page.locator('.dialog').getByRole('textbox', { name: 'Mileage' }).fill('48000')
  await field('Number of owners').fill('1')
  await closeDialog('Continue')
  await tap('Value the vehicle')
  return amountIn(await page.locator('.run-bar__value strong').innerText())
}

/** Gives the amount of the chosen bid. */
async function chooseSalvageBid(): Promise<number> {
  await goTo('Salvage value')
  await page.getByRole('tab', { name: 'Photos' }).click()
  await page.locator('#availablePhotosEnumerator .photo-tile').click()
  // The photo is marked before the request is written, and "Photos: 1" further down confirms that
  // the request has picked it up.
  await choose('Use for salvage')
  await page.getByRole('tab', { name: 'Request' }).click()
  await page.getByRole('switch', { name: 'CarTV' }).click()
  await page.getByLabel('Postcode').fill('28195')
  await page.getByLabel('Hours after sending').fill('24')
  await button('Photos: 1').waitFor()
  await tap('Prepare request')
  await page.locator('.salvage-preview').getByText(vin).waitFor()
  await closeDialog('Send request')

  const highest = page.locator('.salvage-bid').first()
  // The bid is opened by its heading first, then marked as favourite. The value read afterwards is
  // the one the report has to carry.
  await highest.getByRole('heading').click()
  await highest.getByLabel('Favourite').check()
  return amountIn(await page.locator('.salvage-bids__value strong').innerText())
}

async function completeResults(): Promise<void> {
  await goTo('Results')
  await field('Total loss').selectOption('No total loss')
  await field('Comprehensive').fill('300')
}

async function sendReport(): Promise<void> {
  await goTo('Documents')
  await page.getByRole('link', { name: 'Send', exact: true }).click()
  // The button's name holds more than the owner's name, hence a pattern.
  await tap(new RegExp(owner.name))
  await tap('New dispatch')
  await tap('E-mail')
  await tap('Attachments')
  await tap('Add attachments')
  await tap(/^Reports/)
  await field('Assessment report').check()
  await closeDialog('OK')
  await tap('Generate documents')
  // The document has to be finished before the dispatch is sent, or there would be nothing to
  // attach.
  await button(/\.pdf$/).waitFor()
  await tap('Send now')
  // The outbox is read right after this, so the dispatch must be marked as finished first.
  await page.getByText(/Finished on .* by Anna Lindner/).waitFor()
}

/** Red, green and blue of each photo, on average. A PDF holds a JPEG as it is. */
async function photoColoursIn(pdf: Buffer): Promise<number[][]> {
  // In latin1 each byte becomes one character, so a position in the text is also the position in
  // the bytes. The lookahead finds the start of a JPEG without taking it into the match: a keyword
  // at 500 with "\r\n" is 8 characters long, and the picture begins at 508.
  const starts = [...pdf.toString('latin1').matchAll(/stream\r?\n(?=\xFF\xD8\xFF)/g)]
  return Promise.all(
    starts.map(async ({ index, 0: keyword }) => {
      const picture = sharp(pdf.subarray(index + keyword.length, pdf.indexOf('endstream', index)))
      return (await picture.stats()).channels.map(({ mean }) => mean)
    }),
  )
}

// The stages run in the order an assessor needs them: the report can only show what was entered
// before it is generated. Because of their number the test gets four minutes.
test('a new case is identified, photographed, calculated, valued and offered, and its report is sent', async () => {
  await openCase()
  await recordOwner()
  await identifyVehicle()
  await takePhoto()
  await calculateDoor()
  const replacementValue = await valueVehicle()
  const salvageValue = await chooseSalvageBid()
  await completeResults()
  await sendReport()

  const { store } = system.world
  // The case created last is the one from this journey, and its client_id leads to the right
  // outbox.
  const { client_id } = store.collection<CaseRecord>('case').all().at(-1)!
  const mails = outboxOf(store, client_id).filter(({ recipients }) => recipients.includes(owner.email))
  // An array must match in length too, so exactly one mail with one attachment may have gone to
  // the owner.
  expect(mails).toMatchObject([{ attachments: [{ filename: 'Assessment report.pdf' }] }])
  const { bytes } = store.getFile(mails[0]!.attachments[0]!.id)!
  const report = (await readPdf(bytes)).join(' ')
  // 1126.5 becomes "1.126,50 EUR", the form in which the report prints amounts.
  const printed = (amount: number): string => `${amount.toLocaleString('de', { minimumFractionDigits: 2 })} EUR`

  expect(salvageValue).toBeGreaterThan(0)
  expect(salvageValue).toBeLessThan(replacementValue)
  for (const words of [
    owner.name,
    vin,
    `Number plate ${plate}`,
    'Front door',
    `Repair cost with tax ${printed(1126.5)}`,
    `Replacement value with tax ${printed(replacementValue)}`,
    `Salvage value with tax ${printed(salvageValue)}`,
    `Excess, comprehensive ${printed(300)}`,
    'No total loss',
  ])
    expect(report).toContain(words)
  // The test's photo is teal all over.
  const teal = [0, 128, 128].map((part) => expect.closeTo(part, -1) as unknown)
  // A precision of -1 allows a difference of less than 5, so 128 accepts a mean of 125 but not
  // 135, which leaves room for the losses of JPEG. The outer array also demands that the report
  // holds exactly one photo.
  expect(await photoColoursIn(Buffer.from(bytes))).toEqual([teal])
}, 240_000)
