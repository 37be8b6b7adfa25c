/*
 * Asks a CaseValuation questions on bare records, then drives whole valuations against the server
 * side that openValuation sets up. The first two tests build the valuation with valuationOf and
 * need no requests; the later ones store edits and run valuations, then compare what the valuation
 * holds with what stored() or the services give back. Order inside a test matters: documents and
 * results need a run, an edit outdates that run, and late work stays unfinished while it is
 * paused.
 */
import { describe, expect, test } from 'vitest'
import { readPdf } from '../../../server/pdf/testing/readPdf.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import type { DataRecord } from '../entities/paths.ts'
import { mileageHelperService } from '../vehicle/mileage/mileageHelperService.ts'
import type { CaseValuation } from './caseValuation.ts'
import { VALUATION_ZAV_PRODUCT_VARIANTS as variants } from './constants.ts'
import { openValuation } from './testing/openValuation.ts'
import { valuationOf } from './testing/valuationOf.ts'
import type { ValuationAnswer } from './types.ts'
import { ValuationDocument } from './valuationDocument.ts'

describe('questions', () => {
  // Four different numbers, so that the one returned tells which field was read. With gross_values
  // null the price type is gross, because only false means net: the margin read is margin_gross,
  // 2. With false and the source ASSESSOR it is margin_assessor, 3.
  const results = { margin: 1, margin_gross: 2, margin_assessor: 3, margin_assessor_gross: 4 }
  const manualOnly = { services_possible: ['ZAV_MANUAL'] }
  const isExpert = (each: CaseValuation) => each.hasMinimumZAVProduct(variants.EXPERT)
  const isUnavailable = (each: CaseValuation) => each.unavailableDocTypeForRefDateValuation()
  const offered = { document_type: 'EXPERTISE', document_types: [{ key: 'DOCUMENT' }] }

  // Every row holds the valuation's record, the question and the answer. An external margin comes
  // back as given, here 7 out of 7 and 8 because the price type is net. A valuated that is there
  // but null still counts as valuated.
  test.each<[DataRecord, (valuation: CaseValuation) => unknown, unknown]>([
    [{ gross_values: null, results }, (each) => each.getTradeMarginValue(), 2],
    [{ gross_values: false, results }, (each) => each.getTradeMarginValue(false, 0, 0, 'ASSESSOR'), 3],
    [{ gross_values: false, results }, (each) => each.getTradeMarginValue(true, 7, 8), 7],
    [{ zav_product_variant: 'corvane.expertPlusPartner' }, isExpert, true],
    [{ zav_product_variant: 'corvane.pro' }, isExpert, false],
    [{ zav_product_variant: 'corvane.expertPartner' }, isExpert, false],
    [{ ...manualOnly, product: 'ZAV' }, (each) => each.isOnlyManualPossible(), true],
    [{ ...manualOnly, product: 'ZAV_BAFA' }, (each) => each.isOnlyManualPossible(), false],
    [{ ...offered, product: 'ZAV' }, isUnavailable, true],
    [{ ...offered, product: 'ZAV_BAFA' }, isUnavailable, false],
    [{ zav_valueindication: 'Other' }, (each) => each.getResultsSalesPriceLabelKey(), ''],
    [{ valuated: null }, (each) => each.isValuated(), true],
  ])('%j, %#', (record, ask, expected) => expect(ask(valuationOf(record))).toBe(expected))
})

test('documents of the chosen type come first, and a refresh only replaces', () => {
  // The chosen type is DOCUMENT, which addDocuments compares with the requested type in capitals;
  // this alone puts the second batch at the front.
  const valuation = valuationOf({ document_type: 'DOCUMENT' })
  const documents = (state: 'NONE' | 'PENDING', ...ids: string[]) =>
    ids.map((id) => new ValuationDocument({ id, state, category: id }))
  valuation.addDocuments('protocol', true, documents('PENDING', 'PROTOCOL'))
  valuation.addDocuments('document', true, documents('PENDING', 'DOCUMENT'))
  // Without create the list keeps its length: PROTOCOL takes the place of the pending one with the
  // same id, and STRANGER, whose id is not listed, is dropped.
  valuation.addDocuments('protocol', false, documents('NONE', 'PROTOCOL', 'STRANGER'))
  expect(valuation.listDocuments().map((each) => [each.order, each.getId(), each.isInError()])).toEqual([
    [0, 'DOCUMENT', false],
    [1, 'PROTOCOL', true],
  ])
  expect([valuation.hasPendingDocuments(), valuation.hasPendingDocuments('PROTOCOL')]).toEqual([true, false])
})

test('the case takes over no value that the vehicle no longer has', async () => {
  const { valuation, services, caseId } = await openValuation()
  await valuation.valuate()
  const owners = { op: 'replace', path: 'vehicle_data/vehicle_count_owner', value: 7 } as const
  await services.caseService.patch(caseId, [owners])
  await expect(services.valuationService.getValuationResults(caseId)).rejects.toMatchObject({ status: 422 })
  await valuation.valuate()
  expect((await services.valuationService.getValuationResults(caseId)).content?.valuation).toBeDefined()
})

test.each<[string, (record: CaseRecord) => unknown, string]>([
  [
    'the catalogue has no market',
    ({ vehicle_data }) => (vehicle_data.vehicle_model_code = null),
    'Value the vehicle first',
  ],
  [
    'the assessor gives the price',
    ({ valuation }) => (valuation.values_source = 'ASSESSOR'),
    'Value the vehicle first',
  ],
  ['it is not identified', ({ vehicle_data }) => (vehicle_data.vehicle_locked = false), 'Identify the vehicle'],
])('who asks for the values of a vehicle is told where to enter what they lack, when %s', async (_, prepare, way) => {
  const { services, caseId } = await openValuation(prepare)
  const message = expect.stringContaining(way)
  await expect(services.valuationService.getValuationResults(caseId)).rejects.toMatchObject({ data: { message } })
})

test('a run reaches the results of the case and its documents; deleting takes all of that back', async () => {
  const { valuation, services, stored, world, caseId } = await openValuation()
  // A loaded record is not yet a valuated one. Until a run has been made, a document request gives
  // an answer with FAIL instead of rejecting.
  expect([valuation.hasState('LOADED'), valuation.isValuated()]).toEqual([true, false])
  expect(await valuation.requestValuationDocumentOfType('protocol', true)).toMatchObject({ status: 'FAIL' })
  await valuation.storeProperties({
    'valuation.document_type': 'EXPERTISE',
    'valuation.condition_comment': 'Smells of dog',
  })

  expect(await valuation.valuate()).toBe(valuation)
  const price = valuation.getResultsSalesPrice()!
  expect(stored().result.valuation.replacement_value_gross).toBe(price)
  const { content } = await services.valuationService.getValuationResults(caseId)
  expect(content?.valuation?.replacement_value_net).toBe(valuation.getProperty('valuation.results.sales_price'))

  world.lateWork.isPaused = true
  const types = ['protocol', 'expertise']
  for (const type of types) await valuation.requestValuationDocumentOfType(type, true)
  expect(valuation.hasPendingDocuments('EXPERTISE')).toBe(true)
  await world.lateWork.finish()
  for (const type of types) await valuation.requestValuationDocumentOfType(type)
  const links = valuation.listDocuments().map(({ data }) => data.link!)
  // The report comes first although the protocol was requested first, because EXPERTISE is the
  // chosen document type. The names on the left rely on that order.
  const [report, protocol] = await Promise.all(
    links.map(async (link) => (await readPdf(await (await services.server.getFile(link)).arrayBuffer())).join(' ')),
  )
  // German grouping with fixed zero cents, such as 16.500,00, which holds as long as the price is
  // a whole number of euros.
  const amount = `Replacement value, gross ${price.toLocaleString('de')},00 EUR`
  for (const words of ['Valuation report', 'HH-KW 214', 'Smells of dog', amount]) expect(report).toContain(words)
  for (const words of ['Valuation protocol', 'Metallic paint', 'Base value', amount]) expect(protocol).toContain(words)

  await valuation.reset()
  await valuation.init()
  expect([valuation.isValuated(), valuation.hasDocuments(), valuation.isDateSet()]).toEqual([false, false, false])
  expect(stored().result.valuation.replacement_value_gross).toBeNull()
  expect(stored().vehicle_data.vehicle_count_owner).toBe(1)
  await expect(services.server.getFile(links[0]!)).rejects.toMatchObject({ status: 404 })
})

test('an edit after a run marks it as outdated, and a document that was under way goes with the next run', async () => {
  const { valuation, world, stored } = await openValuation()
  world.lateWork.isPaused = true
  await valuation.valuate()
  await valuation.requestValuationDocumentOfType('protocol', true)
  await valuation.storeProperty('vehicle.mileage_read', 99_000)
  expect(valuation.getProperty('valuation.outdated')).toBe(true)
  expect(valuation.listDocuments()[0]!.isPending()).toBe(true)
  expect(await valuation.requestValuationDocumentOfType('document', true)).toMatchObject({ status: 'FAIL' })

  // The second run comes before the late work is finished, so the protocol of the first run is
  // completed when it is no longer listed, and must not find its way back.
  await valuation.valuate()
  await world.lateWork.finish()
  expect(valuation.getProperty('valuation.outdated')).toBe(false)
  expect(stored().valuation.documents).toEqual([])
})

test('a back-dated run needs its key, and offers fewer documents', async () => {
  const { valuation, control } = await openValuation()
  await valuation.storeProperty('valuation.date', new Date(Date.now() - 90 * 86_400_000).toISOString().slice(0, 10))
  expect(valuation.getAvailableDocuments()).toEqual([{ key: 'DOCUMENT' }, { key: 'EXPERTISE' }])
  // A run that is refused for want of the key resolves with the answer and does not reject. The
  // answer carries the key that the next call passes on.
  const answer = (await valuation.valuate('')) as ValuationAnswer
  expect(answer).toMatchObject({ status: 'FAIL', additional_code: 'valuation.back-dated' })
  expect(control.received('caseValuation').at(-1)!.query).toEqual({ valuate: 'true', valuationType: 'VALUATION' })
  expect(await valuation.valuate((answer.additional_data as { key: string }).key)).toBe(valuation)
})

test('the vehicle of the valuation is that of the case', async () => {
  const { valuation, stored } = await openValuation()
  // Choosing another source fills that source and empties the read one, so a single source is
  // left, both in the held record and in the one that init reads.
  await mileageHelperService.storeSource(valuation, 'vehicle.mileage', 'estimated')
  expect(stored().vehicle_data).toMatchObject({ vehicle_mileage_read: null, vehicle_mileage_estimated: 41_280 })
  expect(mileageHelperService.isMultiSource(valuation, 'vehicle.mileage')).toBe(false)
  expect(mileageHelperService.isMultiSource(await valuation.init(), 'vehicle.mileage')).toBe(false)
})

test('the other side of an amount follows the one that was entered last, and the lines of a change give its amount', async () => {
  const { valuation } = await openValuation()
  const sides = (name: string) => [name, `${name}_gross`].map((side) => valuation.getProperty(`valuation.${side}`))
  // At 19 percent 100 net gives 119 gross, and 238 gross then gives 200 net: the side that was
  // stored last leads. Deleting the net amount leaves no gross amount behind.
  await valuation.storeProperty('valuation.repair_costs', 100)
  expect(sides('repair_costs')).toEqual([100, 119])
  await valuation.storeProperty('valuation.repair_costs_gross', 238)
  expect(sides('repair_costs')).toEqual([200, 238])
  await valuation.deleteProperty('valuation.repair_costs')
  expect(sides('repair_costs')).toEqual([undefined, null])

  const lines = [
    { description: 'New engine', net: 1000, gross: null },
    { description: 'Service', net: null, gross: 119 },
  ]
  // The lines may have either side: 1000 net, and 119 gross, which is 100 net. Their sum of 1100
  // net gives 1309 gross.
  await valuation.storeProperty('valuation.increase_in_details', lines)
  expect(sides('increase_in_value')).toEqual([1100, 1309])
})

test('the assessor sets what is left of an extra by percentage or by amount', async () => {
  const { services, caseId, valuation } = await openValuation()
  const { getEquipment, equipmentPatch } = services.valuationService
  const edit = async (path: string, value: unknown) =>
    (await equipmentPatch({ id: caseId, kind: 'optional', equipmentId: 101 }, [{ op: 'replace', path, value }])).content
  expect((await getEquipment(caseId)).content?.optional?.map(({ zav_id }) => zav_id)).toEqual([101, 205])
  await edit('valuation_residual_value_sel', 'ASSESSOR')
  // Half of the original price is left, 345 gross, which makes that price 690 gross. The 50
  // percent then stay when the price becomes 1000, giving 500, and an entered 900 turns the share
  // into 90 percent.
  expect(await edit('valuation_residual_value_percentage', 50)).toMatchObject({ valuation_residual_value_gross: 345 })
  expect(await edit('valuation_original_price', 1000)).toMatchObject({ valuation_residual_value: 500 })
  expect(await edit('valuation_residual_value', 900)).toMatchObject({ valuation_residual_value_percentage: 90 })
  await valuation.valuate()
  // The extra's 900 net are 1071 gross at 19 percent, so a larger result shows that the other
  // equipment counts as well.
  expect(valuation.getResult('equipment')).toBeGreaterThan(1071)
})

test('results cannot be edited, a refusal inside an answer rejects, and a held case is not valued', async () => {
  const { valuation, control, signIn, caseId } = await openValuation()
  await expect(valuation.storeProperty('valuation.results.sales_price', 1)).rejects.toMatchObject({ status: 400 })
  // The request succeeds with status 200 and the refusal is in the body alone, so the update has
  // to throw it; otherwise the edit would pass for stored.
  control.disturb('caseValuation', { kind: 'fail', status: 200, body: { resultCode: 'NotAllowed' } })
  await expect(valuation.storeProperties({ 'valuation.date': null })).rejects.toBeDefined()
  expect(valuation.isDateSet()).toBe(true)

  // Another user enters the case and thereby holds it. The run then rejects with 423, unlike a
  // back-dated one without its key, which resolves with an answer.
  await (await signIn('ben@example.org')).services.caseService.enterCase(caseId)
  await expect(valuation.valuate()).rejects.toMatchObject({ status: 423 })
})

test('an edit that is sent again after a lost answer still brings what follows from it', async () => {
  const { valuation, control } = await openValuation()
  await valuation.valuate()
  const edit = () => valuation.storeProperty('valuation.repair_costs_gross', 238)
  // The connection breaks after the edit has been carried out, so the second sending finds 238
  // already stored. Its answer must still tell the net amount of 200 and that the run is outdated.
  control.disturb('caseValuation', { kind: 'break', after: true })
  await expect(edit()).rejects.toThrow('No connection')
  await edit()
  expect(valuation.getProperty('valuation')).toMatchObject({ repair_costs: 200, outdated: true })
})

test('the margin stays as the user saw it when the taxation changes', async () => {
  const { valuation } = await openValuation((record) =>
    Object.assign(record.valuation, { gross_values: false, tax_type_doc: 'regular', margin_sel: 'ASSESSOR' }),
  )
  await valuation.storeProperties({ 'valuation.margin_assessor': 2000, 'valuation.margin_assessor_gross': 2380 })
  // Under the new taxation net and gross have to be equal. The net 2000 is what the user sees, as
  // gross_values is false, so the gross 2380 comes down to it.
  await valuation.storeProperty('valuation.tax_type_doc', 'neutral')
  await valuation.valuate()
  expect([valuation.getResult('margin_assessor'), valuation.getProperty('valuation.margin_assessor_gross')]).toEqual([
    2000, 2000,
  ])
})

test('a vehicle that gets no grant is not held in the valuation for it', async () => {
  // The record still names ZAV_BAFA, but opening it gives a valuation whose products and product
  // are ZAV.
  const { valuation } = await openValuation((record) => (record.valuation.product = 'ZAV_BAFA'))
  expect([valuation.getProducts(), valuation.hasProduct_ZAV()]).toEqual([['ZAV'], true])
})

test('the corrections of the catalogue show while the own value is still to be entered', async () => {
  const { valuation } = await openValuation((record) => (record.valuation.values_source = 'ASSESSOR'))
  expect(valuation.getProperty('valuation.original_mileage_correction')).toBeTypeOf('number')
})
