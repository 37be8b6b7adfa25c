/*
 * Runs the generation of report documents from the tab down to the printed text, against a test
 * server whose received requests can be counted and whose answers can be disturbed. A test opens a
 * report, edits positions or patches fields, starts the generation, and then reads the page, the
 * stored case or the text of the PDF. Where dialogs are expected, the generation is started
 * without awaiting it, because it stands still until the test has answered them. Answers must
 * therefore be given in the order in which the code asks.
 */
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { frozenGoodsBody } from '../../../../server/samples/bodies.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { readyToValue } from '../../../../server/valuation/testing/readyToValue.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { keepEntry } from '../../testing/keepEntry.ts'
import { openReport } from '../testing/openReport.ts'
import type { Amount, CreateOption } from '../types.ts'

type Opened = Awaited<ReturnType<typeof openReport>>
/**
 * Leaves out calls to the same endpoint that carry a filename, so the length of the result is the
 * number of generations asked for. Each entry is the query sent, which shows the ticked options
 * and the key of a confirmation.
 */
const requests = ({ control }: Opened) =>
  control.received('caseStateAssessmentDoc').flatMap(({ query, parameters }) => (parameters.filename ? [] : [query]))

/**
 * Counts back from today, so that the age of the valuation stays the same whenever the tests run.
 * With 90 days the server wants the date confirmed, with 0 it does not.
 */
const valuedDaysAgo = (days: number) => (record: CaseRecord) => {
  readyToValue(record).valuation.date = dayjs().subtract(days, 'day').format('YYYY-MM-DD')
}

/**
 * Call it only after the generation has been started and not awaited: it waits for the dialog to
 * appear and takes the latest one shown. Options keep their preselection unless their code is
 * passed in, so a call without codes accepts all three.
 */
async function chooseOptions({ dialogs }: Opened, ...unticked: CreateOption['code'][]): Promise<void> {
  const dialog = await vi.waitUntil(() => dialogs.shown.at(-1), { timeout: 15_000 })
  const options = dialog.parameters.list as CreateOption[]
  dialog.close(options.map((option) => ({ ...option, selected: option.selected && !unticked.includes(option.code) })))
}

test('each language gets its document with the findings, and only the amounts that are to be printed', async () => {
  const report = await openReport()
  const { tab, page, edit, textOf, dialogs } = report
  const comment = { t9n: { en_GB: 'torn', de_DE: 'eingerissen' } }
  await edit('Seats', { comment, repair_cost_total: 1234.5, value_red_there_of_above_average: 617 })
  await edit('Tyres and rims', { comment: 'kerb damage' })
  await edit('Right side', { state: 'GREEN', dealer_proc_price_considered: 40 })
  // The amount of 617 entered for the seats stays stored; only its printing is switched off, which
  // is why the text must not contain it further down.
  await tab.patch('print_red_there_of_above_average', false)
  await tab.patch('locales', [
    { key: 'en_GB', selected: true, template_code: 'condition-report-findings' },
    { key: 'de_DE', selected: true, template_code: 'condition-report', locale_default: true },
  ])
  // The second start finds the page already generating and returns at once, so one request is
  // left. Its query is empty because this user is not shown the options dialog.
  await Promise.all([tab.startDocumentGeneration(), tab.startDocumentGeneration()])
  expect(requests(report)).toEqual([{}])
  // Without a cover sheet and without a new valuation, nothing is asked about what the valuation
  // lacks.
  expect(report.control.received('caseValuationValidationResource')).toEqual([])

  // The page links the document of the default language, here German. The English one has to be
  // taken from the list of documents by its language key.
  const german = await textOf(page.documentURL)
  expect(german).toMatch(/HH-KW 214.*Seite links Nicht geprüft.*Sitze Mangel: eingerissen.*1\.234,50 EUR/)
  expect(german).not.toContain('617')
  const english = await textOf(page.caseStateAssessment.documents!.en_GB![0]!.link)
  expect(english).toMatch(/Right side All right.*Tyres and rims Not rated: kerb damage.*Defect: torn/)
  expect(english).not.toContain('Left side')

  // Documents exist by now, so a further start first asks whether they may be replaced. After the
  // refusal the count of requests is still one, and a fresh visit shows the same link as the open
  // page.
  await Promise.all([tab.startDocumentGeneration(), dialogs.answer('USER_CANCEL')])
  expect([requests(report).length, page.documentURL]).toEqual([1, (await report.visit()).page.documentURL])
})

test('the paper names who inspected the vehicle and when, and adds up no loss of value that nobody has stated', async () => {
  const { tab, page, edit, storedCase, textOf } = await openReport({
    prepare: ({ vehicle_data: vehicle }) => {
      // Half past eleven at night in UTC on 13 December is already 00:30 on the 14th in Central
      // European Time. The paper has to print the local day, 14.12.2026.
      vehicle.vehicle_inspection = [{ id: '1', date: '2026-12-13T23:30:00.000Z', inspector_value: 'Ina Prüfer' }]
    },
  })
  // Only the seats state a loss of value, so the sum is 504,00, and the left side is named as
  // having none instead of being counted as zero unnoticed.
  await edit('Seats', { repair_cost_total: 1000, value_red_there_of_above_average: 504 })
  await edit('Left side', { repair_cost_total: 1123.81 })
  await tab.startDocumentGeneration()
  const printed = await textOf(page.documentURL)
  expect(printed).toContain('Loss of value, net 504,00 EUR')
  expect(printed).not.toContain('purchase price')
  expect(printed).toMatch(/Without a stated loss of value: Left side.*Inspected on 14\.12\.2026.*Ina Prüfer/)
  // Printing must not write a sum into the valuation either.
  expect(storedCase().valuation.dealer_proc_price_considered).toBeNull()
})

// The seats bring 120 off the price in both rows. In the first the left side adds its 60, which
// makes 180,00. In the second it has only a loss of value of 50, which is no part of this sum, so
// 120,00 remains; yet no position is listed as lacking a loss of value.
test.each<[string, Partial<Record<Amount, number>>, string]>([
  ['names what is off its price', { repair_cost_total: 60, dealer_proc_price_considered: 60 }, '180,00'],
  ['misses a loss of value only where nothing is', { value_red_there_of_above_average: 50 }, '120,00'],
])('a paper for a purchase %s', async (_, other, price) => {
  const { tab, page, edit, textOf } = await openReport()
  await edit('Seats', { repair_cost_total: 190, dealer_proc_price_considered: 120 })
  await edit('Left side', other)
  await tab.startDocumentGeneration()
  const printed = await textOf(page.documentURL)
  expect(printed).toContain(`Off the purchase price, net ${price} EUR`)
  expect(printed).not.toMatch(/not stated|Without a stated loss/)
})

test('documents are marked once they would say something else, and not for readers of another language', async () => {
  const { tab, page, edit, visit, services } = await openReport()
  // Pairs the flag of the open page with that of a fresh visit, so that a mark held in only one of
  // the two places shows up.
  const isMarked = async () => [page.areDocumentsOutdated, (await visit()).page.areDocumentsOutdated]
  await tab.startDocumentGeneration()
  // The language changes after the documents were made. That alone must not mark them.
  services.storage.getStorage().language = 'de'
  expect(await isMarked()).toEqual([false, false])
  await edit('Seats', { repair_cost_total: 1000 })
  page.slider.pagerClicked(Infinity)
  // The open page learns of the mark some time after the pager click, so the flag has to be waited
  // for.
  await vi.waitFor(() => expect(page.areDocumentsOutdated).toBe(true))
  // The cost is taken back, but another setting now differs, so the mark stays. Once that is
  // undone as well, the content is what was printed and the mark goes: it depends on the
  // difference, not on the number of edits.
  await edit('Seats', { repair_cost_total: null })
  await tab.patch('print_condition_certificate', true)
  expect(await isMarked()).toEqual([true, true])
  await tab.patch('print_condition_certificate', false)
  expect(await isMarked()).toEqual([false, false])
})

// Both cases end before the request is sent, so the dialog is the only effect and the list of
// requests stays empty.
test.each([
  [{ scheme: 'lease-return' }, 'Mandatory positions are open'],
  [{ areEntriesSaved: false }, 'An entry is not saved'],
] as const)('nothing is asked for with %o', async (opening, title) => {
  const report = await openReport(opening)
  await report.tab.startDocumentGeneration()
  expect([(await report.dialogs.answer()).title, requests(report)]).toEqual([title, []])
})

test('the server has its own eye on the mandatory positions: a light that was taken back is none, and neither are blanks', async () => {
  const { tab, position, edit, dialogs } = await openReport({ scheme: 'lease-return' })
  for (const [title, state] of [
    ['Tyres and rims', 'GREEN'],
    ['Keys', 'NONE'],
    ['Papers and service record', 'RED'],
  ] as const) {
    // The comment is a single blank, which must not count as text for a mandatory position.
    await edit(title, { edited: true, state, comment: { t9n: { en_GB: ' ' } } })
    // Changes the copy in the page only. The check in the page then lets the generation through,
    // and the refusal has to come from the server, which still holds what was sent before.
    Object.assign(position(title).data, { edited: true, state: 'GREEN' })
  }
  await tab.startDocumentGeneration()
  expect((await dialogs.answer()).text).toContain('The server still misses')
})

// The first two rows have a message of their own: one is found by the message of an error answer,
// the other by the error of a file. The last two are unknown faults, where any title will do as
// long as the user is told something.
test.each([
  [413, { status: 'ERROR', message: 'payload_too_large' }, /too large/],
  [200, { status: 'PARTIAL', data: { files: [{ error: 'stateasessment.template.not-assigned' }] } }, /no template/],
  [200, { status: 'FAIL', additional_code: 'other' }, /./],
  [502, undefined, /./],
])('HTTP %i with %o is told, and can be tried again', async (status, body, title) => {
  const { tab, page, control, dialogs, services } = await openReport()
  // Keeps the expected failures out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  control.disturb('caseStateAssessmentDoc', { kind: 'fail', status, body })
  await tab.startDocumentGeneration()
  expect((await dialogs.answer()).title).toMatch(title)
  // The old link is cleared before the request, so a failure leaves null, and the loading state
  // must have been released. The second start then succeeds, as only one answer was disturbed.
  expect([page.documentURL, services.state.loading]).toEqual([null, false])
  await tab.startDocumentGeneration()
  expect(page.documentURL).toMatch(/\.pdf$/)
})

test('a language without a template is marked in the list, without a dialog', async () => {
  const { tab, page, dialogs } = await openReport()
  await tab.patch('locales', [{ key: 'en_GB', selected: true, locale_default: true }])
  await tab.startDocumentGeneration()
  // The fault stands with its language in the list and no link comes with it, so the page has
  // nothing to open and nothing more to tell.
  expect(page.caseStateAssessment.documents).toMatchObject({
    en_GB: [{ error: 'stateasessment.template.not-assigned' }],
  })
  expect([page.documentURL, dialogs.shown]).toEqual([null, []])
})

test('with all options the valuation takes the amount, is run after a confirmation of its date, and is linked', async () => {
  const report = await openReport({ isExpertPlusPartner: true, prepare: valuedDaysAgo(90) })
  const { tab, page, dialogs, edit, storedCase, textOf } = report
  await edit('Seats', { repair_cost_total: 900, dealer_proc_price_considered: 450 })
  // Not awaited here, since the dialogs below have to be answered while it runs.
  const generating = tab.startDocumentGeneration()
  await chooseOptions(report)
  // This question about the values comes before the request. The next answer confirms the date of
  // 90 days ago, which the server refuses at first.
  expect((await dialogs.answer('USER_OK')).text).toContain('Replacement value 18.900,00 EUR')
  await dialogs.answer('USER_OK')
  await generating
  // The first request has no key and is turned down because of the date. The confirmation repeats
  // it with a key, so there are two requests for one start.
  expect(requests(report).map(({ key }) => Boolean(key))).toEqual([false, true])
  // The 450 considered for the seats has arrived in the valuation as its repair costs, and the
  // page shows the result without being opened again.
  expect(storedCase().valuation.results).toMatchObject({ repair_costs: 450 })
  expect(page.assessmentData.result_dealer_proc_price_considered).toBe(450)
  const links = page.scheme!.valuation.link_condition_report!
  expect(links).toHaveLength(2)
  expect(await textOf(links[0])).toContain('Vehicle valuation')
})

test('documents of the valuation are marked, too, once it would find another value or has been run again', async () => {
  // A valuation of today needs no confirmation of its date, so one answer fewer is due than with
  // 90 days.
  const report = await openReport({ isExpertPlusPartner: true, prepare: valuedDaysAgo(0) })
  const { tab, edit, visit, dialogs, services, caseId } = report
  const isMarked = async () => (await visit()).page.areDocumentsOutdated
  await edit('Seats', { repair_cost_total: 900, dealer_proc_price_considered: 450 })
  const generating = tab.startDocumentGeneration()
  await chooseOptions(report)
  await dialogs.answer('USER_OK')
  await generating
  expect(await isMarked()).toBe(false)
  // Going from 450 to 100 would change the value found and marks the documents; going back to 450
  // clears the mark again.
  await edit('Seats', { dealer_proc_price_considered: 100 })
  expect(await isMarked()).toBe(true)
  await edit('Seats', { dealer_proc_price_considered: 450 })
  expect(await isMarked()).toBe(false)
  await tab.patchValuation('valuation/decrease_in_value', 500)
  expect(await isMarked()).toBe(true)
  // A new run does not clear the mark, as the documents still show the run before it.
  await services.valuationService.valuate(caseId, 'VALUATION')
  expect(await isMarked()).toBe(true)
})

test('what the valuation lacks is asked for, unless neither it nor a cover sheet is wanted', async () => {
  const report = await openReport({ isExpertPlusPartner: true, prepare: (record) => (record.valuation.date = null) })
  const { tab, page, dialogs } = report
  const cancelled = tab.startDocumentGeneration()
  await chooseOptions(report)
  expect((await dialogs.answer('USER_CANCEL')).title).toBe('Data for the valuation are missing')
  await cancelled
  // The dialogs are all closed and no request went out: the refusal ended the generation.
  expect([requests(report), dialogs.shown]).toEqual([[], []])

  // The date is still missing, but with the valuation and the copying unticked and no cover sheet
  // there is no need for it.
  await Promise.all([
    tab.startDocumentGeneration(),
    chooseOptions(report, 'refresh_valuation_documents', 'copy_considered_price'),
  ])
  expect(requests(report)).toEqual([
    { copy_considered_price: 'false', refresh_valuation_documents: 'false', create_state_assessment: 'true' },
  ])
  // The answer has no links for a valuation, which gives an empty list rather than null.
  expect([Boolean(page.documentURL), page.scheme!.valuation.link_condition_report]).toEqual([true, []])
})

test('the repair of an accident that the valuation deducts gives way to the defects of a report only when its user agrees', async () => {
  const report = await openReport({ isExpertPlusPartner: true, prepare: valuedDaysAgo(0) })
  const { tab, edit, dialogs, services, caseId, storedCase } = report
  await edit('Seats', { repair_cost_total: 300, dealer_proc_price_considered: 300 })
  // Puts in an amount that differs from the 300 of the report, so the two compete for the one
  // deduction.
  await services.valuationService.patch(caseId, [replaceOperation('valuation/repair_costs', 2954.78)])
  for (const [answer, deducted] of [
    ['USER_CANCEL', 2954.78],
    ['USER_OK', 300],
  ] as const) {
    const generating = tab.startDocumentGeneration()
    // The new valuation is unticked so that the question about the costs is the only one after the
    // options. Copying stays ticked, since it is what would overwrite the amount.
    await chooseOptions(report, 'refresh_valuation_documents')
    expect((await dialogs.answer(answer)).text).toMatch(
      /costs of 2[.,]954[.,]78 EUR, net.* 300[.,]00 EUR in their place/,
    )
    await generating
    // Refusing keeps 2954.78 and makes no documents, so the second round is not asked about
    // replacing any. Agreeing stores 300.
    expect(storedCase().valuation.repair_costs).toBe(deducted)
  }
})

test('a report that values the vehicle asks whether its body counts, too', async () => {
  function withBody(record: CaseRecord): void {
    const vehicle_truck_bodies = [frozenGoodsBody(record.id, '2024-05-17')]
    Object.assign(readyToValue(record).vehicle_data, { vehicle_type_code: 2, vehicle_truck_bodies })
    Object.assign(record.valuation, { service: 'ZAV_MANUAL', original_price_without_equipment: 1, base_price: 1 })
  }
  const report = await openReport({ isExpertPlusPartner: true, prepare: withBody })
  const { tab, dialogs, storedCase } = report
  const cancelled = tab.startDocumentGeneration()
  await chooseOptions(report)
  // An answer without a choice does not agree, so the generation ends here without a request.
  expect((await dialogs.answer()).text).toContain('Deep-freeze box')
  await cancelled
  expect(requests(report)).toEqual([])

  const generating = tab.startDocumentGeneration()
  await chooseOptions(report)
  // The first agreement is for the body, the second for the question that follows before the
  // request.
  await dialogs.answer('USER_OK')
  await dialogs.answer('USER_OK')
  await generating
  expect(storedCase().valuation.results).toMatchObject({ bodies: [{ title: expect.stringContaining('Deep-freeze') }] })
})

test('a report that values the vehicle asks whether earlier damage lowers the value', async () => {
  const report = await openReport({
    isExpertPlusPartner: true,
    prepare: (record) => (readyToValue(record).vehicle_data.vehicle_damage_previous = 'Door repaired'),
  })
  const { tab, dialogs, storedCase } = report
  const cancelled = tab.startDocumentGeneration()
  await chooseOptions(report)
  expect((await dialogs.answer('USER_CANCEL')).title).toBe('Does earlier damage lower the value?')
  await cancelled
  // No result in the stored case shows that no valuation was run either.
  expect([requests(report), storedCase().valuation.results]).toEqual([[], undefined])
})

test('a report that values the vehicle asks for the price of an extra that would add nothing', async () => {
  function withRoofBox(record: CaseRecord): void {
    // Copies an existing extra but takes away its price. Being selected, it would enter the
    // valuation without adding to it.
    const box = { ...record.vehicle_data.vehicle_equipment!.optional![0]!, zav_id: 1, new_price: undefined }
    const additional = [{ ...box, kind: 'additional', description: 'Roof box', selected: true, user_input: true }]
    Object.assign(readyToValue(record).vehicle_data.vehicle_equipment!, { additional })
  }
  const report = await openReport({ isExpertPlusPartner: true, prepare: withRoofBox })
  const generating = report.tab.startDocumentGeneration()
  await chooseOptions(report)
  expect((await report.dialogs.answer('USER_CANCEL')).title).toBe('Data for the equipment')
  await generating
  expect(requests(report)).toEqual([])
})

test('a mileage that only the device has is named before a report is made without it', async () => {
  const report = await openReport()
  const { tab, dialogs, services, caseId } = report
  // Leaves an entry for another page of the same case on the device only. The report must ask
  // before it goes on without it.
  keepEntry(services, `/inner/case/edit-vehicle-data/${caseId}`, 'Mileage')
  await Promise.all([tab.startDocumentGeneration(), dialogs.answer('USER_CANCEL')])
  expect(requests(report)).toEqual([])
})

test('a missing contract is mended once; missed again, it ends the generation', async () => {
  const report = await openReport()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Five failures are more than are needed, so a loop of mending and asking again would show as
  // more than two requests.
  report.control.disturb(
    'caseStateAssessmentDoc',
    { kind: 'fail', status: 409, body: { resultCode: 'ContractNotAvailable' } },
    5,
  )
  await Promise.all([report.tab.startDocumentGeneration(), report.dialogs.answer('USER_OK')])
  // Closes the message about the second failure, which is reported and not mended.
  await report.dialogs.answer()
  expect(requests(report)).toHaveLength(2)
})
