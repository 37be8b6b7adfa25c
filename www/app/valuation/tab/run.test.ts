/*
 * Runs valuations on a page from `openValuationPage` and compares three views of the outcome: the
 * page, the requests in `runs()` and the record in `stored()`. A run that opens a dialog stays
 * pending until it is answered, so these tests start the run first, answer through `dialogs`, and
 * only then await the result. Faults come from `control.disturb` or from spies on the services.
 * Each test opens its own page, so runs, dialogs and stored values do not carry over.
 */
import type { Doubt } from '../../calculation/doubts.ts'
import dayjs from 'dayjs'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../../server/control.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { keepEntry } from '../../testing/keepEntry.ts'
import type { ValuationResults } from '../types.ts'
import { openValuationPage, until } from './testing/openValuationPage.ts'

// The `void` matters: Vitest calls a function returned from `beforeEach` as a cleanup, and a spy
// is itself a function.
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}))

/**
 * Replaces the whole list, so the record has exactly one document, and it is ready.
 */
const withDocument = (record: CaseRecord) =>
  (record.valuation.documents = [{ id: 'old', state: 'READY', category: 'PROTOCOL' }])

test('the first valuation shows its results, a later one stays on its slide; a double tap runs once', async () => {
  const { page, runs, stored } = await openValuationPage()
  expect(page.slideNames).toEqual(['general', 'vehicle', 'results'])
  // Starts on `vehicle`, so that the move to `results` after the first run can be seen.
  page.slideIndex = 1
  // The second call begins while the first is still under way. It gives false at once instead of
  // waiting for the other's result.
  expect(await Promise.all([page.valuateVehicle(), page.valuateVehicle()])).toEqual([true, false])
  expect(runs()).toHaveLength(1)
  expect(page.slideNames[page.slideIndex]).toBe('results')
  expect(page.valuation2.getResultsSalesPrice()).toBe(stored().result.valuation.replacement_value_gross)

  await page.showSlide('vehicle')
  expect(await page.valuateVehicle()).toBe(true)
  expect([page.slideNames, page.slideIndex]).toEqual([['general', 'vehicle', 'results'], 1])
})

test('a value that somebody has entered in the case is replaced only when he agrees, and asked for once', async () => {
  const { page, dialogs, runs, stored } = await openValuationPage({
    prepare: ({ result }) => (result.valuation.replacement_value_gross = 20_123),
  })
  // A function, because the stored value has to be read anew after each run.
  const entered = () => stored().result.valuation.replacement_value_gross
  const [isDone, question] = await Promise.all([page.valuateVehicle(), dialogs.answer('USER_CANCEL')])
  // The amount appears in the dialog with the thousands separator of the locale, not as the raw
  // 20123.
  expect(question.text).toContain('20.123')
  expect([isDone, runs(), entered()]).toEqual([false, [], 20_123])

  await Promise.all([page.valuateVehicle(), dialogs.answer('USER_OK')])
  // No answer is prepared here, so a second question would leave this run pending and the test
  // would time out.
  expect(await page.valuateVehicle()).toBe(true)
  expect(entered()).toBe(page.valuation2.getResultsSalesPrice())
})

test('an own selling price that was entered for another mileage counts, and is named until its user stands by it', async () => {
  const { page, stored } = await openValuationPage()
  const told = () => page.valuation2.getProperty<Doubt[]>('valuation.doubts')!.map(({ since }) => since?.amount)
  await page.patch({ 'valuation/sales_price_other': 17_000, 'valuation/values_source': 'ASSESSOR' })
  // The confirmation has to follow the price: storing another price clears it, as the end of this
  // test shows.
  await page.patch('valuation/sales_price_assessor_confirmation', true)
  expect(await page.valuateVehicle()).toBe(true)
  expect(told()).toEqual([])

  // The mileage changes after the price was confirmed. The run still succeeds with 17,000, but the
  // price is now reported as a doubt.
  await page.patch('vehicle/mileage_read', 190_000)
  expect(await page.valuateVehicle()).toBe(true)
  expect(told()).toEqual(['sales_price_other'])
  const { replacement_value_net, replacement_value_gross } = stored().result.valuation
  // The entered 17,000 is the net value; the gross one has to match what the page shows.
  expect([replacement_value_net, replacement_value_gross]).toEqual([17_000, page.valuation2.getResultsSalesPrice()])
  await page.stillRight('sales_price_other')
  expect(told()).toEqual([])

  await page.patch('valuation/sales_price_other', 12_000)
  expect(page.valuation2.getProperty('valuation.sales_price_assessor_confirmation')).toBeFalsy()
})

test('a mileage that still waits on the vehicle page is named before the vehicle is valued without it', async () => {
  const { page, services, dialogs, runs } = await openValuationPage()
  // An entry waiting on the results page does not hold up the run, which therefore passes without
  // a dialog.
  keepEntry(services, `/inner/case/edit-results-data/${page.caseId}`, 'Comment')
  expect(await page.valuateVehicle()).toBe(true)

  keepEntry(services, `/inner/case/edit-vehicle-data/${page.caseId}`, 'Mileage')
  const [isDone, { text }] = await Promise.all([page.valuateVehicle(), dialogs.answer()])
  // The one match proves that the waiting comment is not named beside the mileage. The count of 1
  // is the earlier run, so this one sent nothing.
  expect([isDone, text.match(/Mileage|Comment/g), runs().length]).toEqual([false, ['Mileage'], 1])
})

test('prices that the answer to a run lacks are read, and are not taken for the user’s own', async () => {
  const { page, services, stored } = await openValuationPage()
  // Taken before the spy is set, since the mock would otherwise call itself without end.
  const { valuate } = services.valuationService
  vi.spyOn(services.valuationService, 'valuate').mockImplementation(async (...run) => {
    const answer = await valuate(...run)
    const { sales_price, sales_price_gross } = answer.content!.valuation.results!
    // Cuts the answer down to two prices, so that the purchase price can only come from another
    // read.
    answer.content!.valuation.results = { sales_price, sales_price_gross } as ValuationResults
    return answer
  })
  // The second round meets the prices stored by the first. If they passed for entered ones, the
  // run would ask and wait for an answer that nobody gives.
  for (const _run of [1, 2]) {
    expect(await page.valuateVehicle()).toBe(true)
    const { purchase_price_gross } = stored().result.valuation
    expect([page.valuation2.getResult('purchase_price'), page.valuation2.getResult('total')]).toEqual([
      purchase_price_gross,
      undefined,
    ])
  }
})

test('what is missing is asked for at the start and named by the run, which works once it is there', async () => {
  const { page, dialogs, runs, settled } = await openValuationPage({
    prepare: ({ vehicle_data }) =>
      Object.assign(vehicle_data, { vehicle_count_owner: null, vehicle_count_previous_owner: null }),
  })
  // The check at the start is not mandatory: cancelling it still lets the page read its equipment.
  expect((await dialogs.answer('USER_CANCEL')).parameters.parameters).toMatchObject({ mandatory: false })
  await settled()
  expect(page.valuationEquipment?.hasValuationEquipments()).toBe(true)

  expect(await page.valuateVehicle()).toBe(false)
  expect(page.missingEntries.map(({ key }) => key)).toEqual(['vehicle.count_owner'])
  // The refused run leads to the slide of the missing entry and sends no request.
  expect([page.showsMissing, page.slideNames[page.slideIndex], runs()]).toEqual([true, 'vehicle', []])
  await page.patch('vehicle/count_owner', 2)
  expect(await page.valuateVehicle()).toBe(true)
})

test('what only the server misses opens the dialog, and cancelling it values nothing', async () => {
  const { page, dialogs, runs } = await openValuationPage()
  // Stored directly on the valuation. The page's own check does not object to it, so the run gets
  // as far as the requirements dialog, now a mandatory one.
  await page.valuation2.storeProperty('vehicle.mileage_read_unit_code', 'mi')
  const run = page.valuateVehicle()
  expect((await dialogs.answer('USER_CANCEL')).parameters.parameters).toMatchObject({ mandatory: true })
  expect([await run, runs()]).toEqual([false, []])
})

test('a valuation that the dialog has made a manual one is run once its own prices are there', async () => {
  const { page, dialogs, runs } = await openValuationPage()
  await page.valuation2.storeProperty('vehicle.mileage_read_unit_code', 'mi')
  const run = page.valuateVehicle()
  await until(() => dialogs.shown.length > 0)
  // The switch has to happen while the dialog is open, because `askForRequirements` compares
  // `isManual()` from before and after it and then loads the page anew.
  await page.valuation2.setManual()
  // The dialog is accepted, yet the run ends with false, since a manual valuation needs two prices
  // that are not there yet.
  await dialogs.answer(true)
  expect([await run, runs()]).toEqual([false, []])
  const missing = ['valuation.original_price_without_equipment', 'valuation.base_price']
  expect(page.missingEntries.map(({ key }) => key)).toEqual(missing)
  // `replace` with a string changes the first dot only, which is enough here:
  // `valuation.base_price` becomes `valuation/base_price`.
  for (const path of missing) await page.patch(path.replace('.', '/'), 20_000)
  expect(await page.valuateVehicle()).toBe(true)
})

test('no run without the tyres, without the right to edit, or with an entry that is not saved', async () => {
  const { page, services, dialogs, runs } = await openValuationPage({ areEntriesSaved: false })
  page.tiresAPI.dataLoaded = false
  expect(page.canValuate).toBe(false)
  page.tiresAPI.dataLoaded = true
  expect(await page.valuateVehicle()).toBe(false)
  expect((await dialogs.answer()).text).toContain('not saved')
  // Replaced after the page has opened, so `canValuate` must ask for the right on each read rather
  // than keep an early answer.
  vi.spyOn(services.caseService, 'getCanIEditTheCase').mockReturnValue(false)
  expect([page.canValuate, runs()]).toEqual([false, []])
})

test('a back-dated valuation keeps its documents until it is confirmed, and asks about them once', async () => {
  const { page, dialogs, runs, control } = await openValuationPage({
    prepare(record) {
      withDocument(record)
      record.valuation.date = dayjs().subtract(60, 'day').format('YYYY-MM-DD')
    },
  })
  // Three attempts follow. The first is declined at the question about the documents, which comes
  // before any request.
  const declined = page.checkValuationDocumentsAvailability()
  await dialogs.answer('USER_CANCEL')
  await declined
  expect(runs()).toEqual([])

  const aborted = page.checkValuationDocumentsAvailability()
  // The first answer accepts the loss of the documents, the second declines the past date. The
  // documents must survive this, and no new ones may be ordered.
  await dialogs.answer('USER_OK')
  expect((await dialogs.answer('USER_CANCEL')).text).toContain('in the past')
  await aborted
  expect([page.valuation2.hasDocuments(), control.received('caseValuationDocumentForType')]).toEqual([true, []])

  const confirmed = page.valuateVehicle()
  await dialogs.answer('USER_OK')
  await dialogs.answer('USER_OK')
  expect([await confirmed, page.valuation2.hasDocuments()]).toEqual([true, false])
  // The aborted attempt sent one request without a key. The confirmed one sent another without,
  // then repeated it with the key from the answer, hence false, false, true.
  expect(runs().map(({ query }) => Boolean(query.key))).toEqual([false, false, true])
})

test('a valuation date in the past is confirmed once, and again when it is another', async () => {
  const daysAgo = (days: number): string => dayjs().subtract(days, 'day').format('YYYY-MM-DD')
  const { page, dialogs } = await openValuationPage({ prepare: (record) => (record.valuation.date = daysAgo(60)) })
  async function valuateAsked(): Promise<void> {
    const run = page.valuateVehicle()
    expect((await dialogs.answer('USER_OK')).text).toContain('in the past')
    expect(await run).toBe(true)
  }
  await valuateAsked()
  const asked = dialogs.shown.length
  // An unchanged count of dialogs shows that the confirmed date is not asked about again.
  expect([await page.valuateVehicle(), dialogs.shown.length]).toEqual([true, asked])
  await page.valuation2.storeProperty('valuation.date', daysAgo(90))
  await valuateAsked()
})

test('a contract that is gone is forgotten, and the documents follow the repeated run', async () => {
  const { page, dialogs, stored } = await openValuationPage({
    prepare: (record) => Object.assign(record.valuation, { dossier_id: '4711', document_type: 'EXPERTISE' }),
  })
  const run = page.checkValuationDocumentsAvailability()
  // Even with this answer the contract number is cleared, the run is repeated and the documents
  // are ordered.
  expect((await dialogs.answer('USER_CANCEL')).text).toContain('4711')
  await run
  expect(stored().valuation.dossier_id).toBeNull()
  expect(page.valuation2.listDocuments().map(({ data }) => data.category)).toEqual(['EXPERTISE', 'PROTOCOL'])
})

test('a server that keeps missing the contract ends the run', async () => {
  const { page, dialogs, runs, services } = await openValuationPage({
    prepare: (record) => (record.valuation.dossier_id = '4711'),
  })
  // The server seems to accept the change but stores nothing, so the repeated run meets the same
  // missing contract. It has to stop after two requests and one dialog instead of looping.
  vi.spyOn(services.server, 'patch').mockResolvedValue({ resultCode: 'OK' })
  const run = page.valuateVehicle()
  await dialogs.answer('USER_OK')
  expect([await run, runs().length, dialogs.shown.length]).toEqual([false, 2, 1])
})

test('a failed run is told, orders no documents and ends its wait', async () => {
  const { page, dialogs, control, services } = await openValuationPage()
  control.disturb('caseValuation', { kind: 'fail', status: 500 })
  await page.checkValuationDocumentsAvailability()
  await dialogs.answer()
  // A loading state left on would keep the page waiting after the failure.
  expect([control.received('caseValuationDocumentForType'), services.state.loading]).toEqual([[], false])
})

test('equipment that could not be read can be asked for again; a back-dated answer is repeated with its key', async () => {
  const { page, dialogs, control } = await openValuationPage()
  // The refusal comes with HTTP status 200, so it can be recognised only by the `FAIL` in the
  // body.
  const refuse = (body: object) =>
    control.disturb('caseValuationEquipment', { kind: 'fail', status: 200, body: { status: 'FAIL', ...body } })
  refuse({ message: 'No prices today' })
  expect([await page.reloadEquipment(), page.hasEquipmentFailed]).toEqual([false, true])
  expect((await dialogs.answer()).text).toBe('No prices today')

  refuse({ additional_code: 'valuation.back-dated', additional_data: { key: 'k1' } })
  const read = page.reloadEquipment()
  // `shown` still holds the earlier dialog, so the wait looks at the last one before answering it.
  await until(() => dialogs.shown.at(-1)?.text.includes('in the past'))
  await dialogs.answer('USER_OK')
  expect([await read, control.received('caseValuationEquipment').at(-1)!.query.key]).toEqual([true, 'k1'])
})

// In both cases the server has finished the run and only something later fails. The page must then
// show the stored value without an error dialog or a second run, and still get its two documents.
test.each<[string, string, Fault]>([
  ['its answer is lost', 'caseValuation', { kind: 'break', after: true }],
  ['the bodies cannot be read after it', 'vehicleBodies', { kind: 'fail', status: 500 }],
])('a run counts and gets its documents although %s', async (_, operation, fault) => {
  const { page, dialogs, control, stored, runs } = await openValuationPage()
  control.disturb(operation, fault)
  await page.checkValuationDocumentsAvailability()
  expect(page.valuation2.getResultsSalesPrice()).toBe(stored().result.valuation.replacement_value_gross)
  expect([dialogs.shown, runs().length, page.valuation2.listDocuments().length]).toEqual([[], 1, 2])
})

test('a run that never arrived is told, and the earlier one stays', async () => {
  const { page, dialogs, control } = await openValuationPage()
  await page.checkValuationDocumentsAvailability()
  // Unlike a lost answer, this failure leaves no new result on the server, so the run has to count
  // as failed.
  control.disturb('caseValuation', { kind: 'fail', status: 504 })
  const run = page.valuateVehicle()
  await dialogs.answer('USER_OK')
  expect([await run, page.valuation2.hasDocuments()]).toEqual([false, true])
  // The run has already ended by now; this closes the message about its failure.
  await dialogs.answer()
})

test('the question about the date is not asked on another page', async () => {
  const { page, dialogs, services } = await openValuationPage()
  vi.spyOn(services.valuationService, 'valuate').mockImplementation(async () => {
    // The user leaves while the request is under way, so its back-dated answer finds the page
    // gone. The run must end with false and open no dialog over whatever is shown by then.
    page.isLeft = true
    return { resultCode: 'ValuationFailed', status: 'FAIL', additional_code: 'valuation.back-dated' }
  })
  expect([await page.valuateVehicle(), dialogs.shown]).toEqual([false, []])
})
