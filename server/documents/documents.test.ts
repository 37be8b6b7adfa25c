import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import type { Job } from '../handlers/distribution/jobs.ts'
import { printSections } from '../handlers/distribution/printing.ts'
import { templateDocument } from '../handlers/distribution/documents.ts'
import { templateOf, type PrintOrder } from '../handlers/distribution/templates.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord, Participant } from '../samples/caseRecord.ts'
import { caseField } from '../textBlocks/caseFields.ts'
import { partyIn } from './caseFacts.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/** The words of a document for the insurer of a wrecked van, after the test has changed the order. */
async function print(key: string, change: (order: PrintOrder) => unknown = () => {}): Promise<string> {
  const { world } = server
  const record = structuredClone(world.store.collection<CaseRecord>('case').get(sampleCaseId(5))!)
  const [template, job] = [templateOf(key)!, {} as Job]
  const document = { ...templateDocument(job, template, 'en'), document_date: '2031-03-04' }
  const order: PrintOrder = {
    world,
    record,
    job,
    document,
    participant: partyIn(record, 'IN')!,
    freeText: template.freeText?.en ?? '',
    language: 'en',
    userId: '',
  }
  change(order)
  return (await readPdf(await printSections({ ...order, origin: '' }, await template.sections(order)))).join(' ')
}

test('the report tells the whole case, with one repair cost everywhere and the tagged photos in their order', async () => {
  const text = await print('assessment-report', ({ record }) => {
    const [first, second, third] = record.media.files
    Object.assign(first!, { order_assessment: 9, description: 'Last one' })
    Object.assign(second!, { assessment: false, description: 'Untagged' })
    third!.description = 'First one'
    record.vehicle_data.vehicle_damage_description = 'Bonnet folded'
    record.participants.participants.push({ id: 'just begun' } as Participant)
  })
  const expected = [
    'Seeadler Direct Kaiserkai 1',
    '04/03/2031',
    'HH-EL 7003',
    'Karosserie Hahn',
    '214,300 km',
    'Bonnet folded',
    'Replacement value with tax 9,800.00 EUR',
    'Export-Center Süd',
    'Repair cost with tax 9,115.39 EUR',
    'Repair cost 9,115.39',
    'Photo 1: First one',
    'Photo 5: Last one',
  ]
  expect(expected.filter((words) => !text.includes(words))).toEqual([])
  expect(text).not.toMatch(/Untagged|undefined|null|NaN/)
})

const flags = (set: object) => (order: PrintOrder) => Object.assign(order.record.result, set)

test.each<[string, (order: PrintOrder) => unknown, RegExp, RegExp]>([
  [
    'in German',
    (order) => (order.language = 'de'),
    /04\.03\.2031.*Reparaturkosten mit Steuer 9\.115,39 EUR/,
    /Repair cost/,
  ],
  ['as a copy', ({ document }) => (document.copy = true), /^Assessment report \(copy\)/, /Kopie/],
  ['without calculation', ({ job }) => (job.exclude_calculation = true), /9,115\.39.*Photo 1/, /Crash box/],
  ['without pictures', ({ job }) => (job.print_remove_pictures = true), /Crash box/, /Photo/],
  ['with a flag off', flags({ print_replacement_value_gross: false, print_costs_paint: true }), /Paintwork/, /9,800/],
  [
    'without salvage',
    flags({ print_price_salvage_gross: null, print_price_salvage_net: null }),
    /9,800/,
    /2,150|Bidder/,
  ],
  ['without serial equipment', () => {}, /Extras/, /airbag/],
  ['with all equipment', ({ record }) => (record.vehicle_data.vehicle_print_all_equipment = true), /airbag/, /Kopie/],
  [
    'with amounts entered by hand',
    ({ record }) => {
      record.calculation_values_source = 'MANUAL'
      record.result.calculation.costs_repair_gross = 5000
    },
    /Repair cost with tax 5,000\.00/,
    /Repair cost with tax 9,115/,
  ],
])('the report %s', async (_, change, has, lacks) => {
  const text = await print('assessment-report', change)
  expect(text).toMatch(has)
  expect(text).not.toMatch(lacks)
})

test('a report on no vehicle fails, and says what to do', async () => {
  const emptied = ({ record }: PrintOrder) =>
    (record.vehicle_data = { vehicle_last_modification_date: '', vehicle_inspection: [] })
  await expect(print('assessment-report', emptied)).rejects.toThrow('vehicle page')
})

test('a letter has its fields filled in as text, and takes only photos of its own case', async () => {
  const text = await print('cover-letter', (order) => {
    const own = order.record.media.files[0]!.link
    const foreign = server.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!.media.files[0]!.link
    order.record.admin_data.claim_location = '<b>Gate</b> & Co'
    order.freeText = `<p>${caseField('result/repair_gross', 'en')} at ${caseField('case/claim_location', 'en')}</p><img src="${own}" alt="own missing"><img src="${foreign}" alt="foreign missing">`
  })
  expect(text).toContain('9,115.39 EUR at <b>Gate</b> & Co foreign missing')
})

test('the declaration is that of the injured party, whoever gets it', async () => {
  expect(await print('declaration-of-assignment')).toMatch(/Declared by Elbkurier .* vehicle HH-EL 7003\..* Signature/)
})

test('tread depths are printed for all twin tyres, in millimetres unless another unit was chosen', async () => {
  const text = await print('assessment-report', ({ record: { vehicle_data } }) => {
    delete vehicle_data.vehicle_tread_depth_unit_value
    const inner = { tread_depth_left_inner: 1.5, tread_depth_right_inner: 0 }
    Object.assign(vehicle_data.vehicle_axle!.mounted[1]!, { twins: true, ...inner })
  })
  expect(text).toContain('6 / 1.5 / 0 / 6 mm')
})

test('a power whose unit nobody chose is printed in kilowatts, as the vehicle page shows it', async () => {
  const text = await print('assessment-report', ({ record }) =>
    Object.assign(record.vehicle_data, { vehicle_power: 77, vehicle_power_unit_value: null }),
  )
  expect(text).toContain('77 kW')
})

test('remarks on the values follow their table, and go by their print flags', async () => {
  const text = await print('assessment-report', ({ record: { result } }) => {
    Object.assign(result.valuation!, { replacement_value_text: 'Three dealers were asked.' })
    Object.assign(result.vehicle!, { price_salvage_text: 'For us only.' })
    Object.assign(result, { print_price_salvage_text: false })
  })
  expect(text).toContain('2,150.00 EUR On the replacement value Three dealers were asked. Bids')
})

test('a photo that cannot be read is named as the reason', async () => {
  const printing = print('assessment-report', ({ world, record }) => {
    Object.assign(record.media.files[1]!, { id: 'torn', filename: 'torn.jpg' })
    world.store.setFile('torn', 'image/jpeg', Uint8Array.of(1, 2, 3))
  })
  await expect(printing).rejects.toThrow('The photo "torn.jpg" cannot be read')
})
