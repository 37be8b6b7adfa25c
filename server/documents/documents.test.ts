/*
 * Prints letters, declarations, assessment reports, valuations and condition reports of a sample
 * case to PDF, reads the words back and checks them. Most tests go through `print`, which copies
 * the case out of the store, builds an order around it, lets the test change that order and only
 * then builds the sections. Record changes therefore stay within one call, while contracts,
 * companies, files and condition reports live in the store of one server shared by the tests.
 * Tests that change contracts, companies or condition reports there register a clean-up with
 * `onTestFinished`, so that later tests find the sample data as they expect it.
 */
import { priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import { calculatedAmounts, printFlags } from '../../www/app/results/resultsFormula.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { door } from '../calculation/testing/testContract.ts'
import { newReport, reportsIn } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { withRates } from '../costRates/rates.ts'
import type { Job } from '../handlers/distribution/jobs.ts'
import { printSections, sectionsOf } from '../handlers/distribution/printing.ts'
import { entriesOf } from '../results/bids.ts'
import { templateDocument } from '../handlers/distribution/documents.ts'
import { documentTemplates, templateOf } from '../handlers/distribution/templates.ts'
import type { Insurance } from '../contracts/contract.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { partyIn } from '../contracts/fromCase.ts'
import { selectedCalculation } from '../contracts/toCase.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { selectedContract } from '../results/amounts.ts'
import { doubtsAboutCalculation } from '../results/doubts.ts'
import { followResults } from '../results/follow.ts'
import { writeAmounts } from '../results/takeCalculation.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { frozenGoodsBody } from '../samples/bodies.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { Calculation, CaseRecord, Participant } from '../samples/caseRecord.ts'
import { changeCompany } from '../testing/changeCompany.ts'
import { workingDaysIn } from '../results/vehicleFigures.ts'
import { caseField } from '../textBlocks/caseFields.ts'
import { estimate, writeCaseResults } from '../valuation/caseResults.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { valuate } from '../valuation/valuate.ts'
import { newBody } from '../vehicleCatalogue/bodies.ts'
import { inLanguage } from '../vehicleCatalogue/wordings.ts'
import { resultsOf } from './results.ts'
import type { PrintOrder } from './template.ts'
import { valuationDocumentsForJobs } from './valuation.ts'

/**
 * One server serves the whole file, so whatever a test leaves in its store is seen by the tests
 * after it. It is assigned in `beforeAll`, which is why nothing at module level may read it
 * directly.
 */
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/** The words of a document for the insurer of a wrecked van, after the test has changed the order. */
async function print(key: string, change: (order: PrintOrder) => unknown = () => {}): Promise<string> {
  const { world } = server
  // The copy lets a test change the record freely without touching the stored case. It covers the
  // record alone: the contract behind its calculation is still looked up in the store, and a
  // change to that one has to be undone by the test.
  const record = structuredClone(world.store.collection<CaseRecord>('case').get(sampleCaseId(5))!)
  const [template, job] = [templateOf(key)!, {} as Job]
  // The date is fixed so that expected texts can name it: 2031-03-04 comes out as 04.03.2031.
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
  // The change must come before `template.sections`, which reads the order to build the content.
  // Its return value is ignored and not awaited, so a change has to do its work synchronously.
  change(order)
  // The text is taken from the finished PDF, not from the sections, so that layout and page breaks
  // are tested too. The pages are joined by a space, which lets a pattern run across a page break,
  // where the words of the page's edge may then stand in between.
  return (await readPdf(await printSections(order, await template.sections(order)))).join(' ')
}

test('the report tells the whole case, with one repair cost everywhere and the tagged photos in their order', async () => {
  const text = await print('assessment-report', ({ record }) => {
    // The order number 9 moves the first file to the end, the second file loses its tag and the
    // third leads. The expected captions "Photo 1: First one" and "Photo 5: Last one" show that
    // photos are numbered by their place among the printed ones, not by the 9.
    const [first, second, third] = record.media.files
    Object.assign(first!, { order_assessment: 9, description: 'Last one' })
    Object.assign(second!, { assessment: false, description: 'Untagged' })
    third!.description = 'First one'
    Object.assign(entriesOf(record).bids![1]!, { date_valid_until: '2031-04-05', bidder_phone: '040 7007' })
    record.vehicle_data.vehicle_damage_description = 'Bonnet folded'
    // A participant with nothing but an id stands for one whose form was just opened. The last
    // check of the test makes sure that its empty members don't reach the paper as "undefined" or
    // "null".
    record.participants.participants.push({ id: 'just begun' } as Participant)
  })
  const expected = [
    'Seeadler Direkt Kaiserkai 1',
    '04.03.2031',
    'HH-EL 7003',
    'Karosserie Hahn',
    '214.300 km',
    'Bonnet folded',
    'Replacement value with tax 9.800,00 EUR',
    'Export-Center Süd',
    'Bid, gross Autoverwertung',
    '040 7007',
    '05.04.2031 1.980,00 EUR',
    'Repair cost with tax 9.102,54 EUR',
    'Repair cost 9.102,54',
    'Photo 1: First one',
    'Photo 5: Last one',
  ]
  // Comparing the words that were not found with an empty list makes a failure name exactly those
  // words, instead of showing the whole report.
  expect(expected.filter((words) => !text.includes(words))).toEqual([])
  expect(text).not.toMatch(/Untagged|undefined|null|NaN/)
})

/** The case that is printed, with its calculation, which the test is about to change in the store. */
function restoreAfterTest(): Contract {
  const { store } = server.world
  // Both copies are taken before the caller changes anything, as they are what gets written back.
  const record = structuredClone(store.collection<CaseRecord>('case').get(sampleCaseId(5))!)
  const contract = structuredClone(selectedContract(store, record)!)
  // The clean-up also runs when an expectation fails, so one broken test doesn't spoil the
  // contract for the tests after it.
  onTestFinished(() => {
    store.collection<Contract>('contract').set(contract.id, contract)
    store.collection<CaseRecord>('case').set(record.id, record)
  })
  return contract
}

test('a report tells the glass apart where its calculation does', async () => {
  const { store } = server.world
  const contract = restoreAfterTest()
  // The line number 99 marks the position that the test adds, so that it can be told from those of
  // the sample contract further down.
  changeContract(store, contract.id, ({ positions }) =>
    positions.push({ type: 1, processNumber: 44_910, repairCode: 'E', lnr: 99 }),
  )
  // The amounts are brought up to date after the change of positions. A contract whose positions
  // changed without this step makes the report say that its calculation is out of date, as a later
  // test shows.
  recalculateContract(store, contract.id)
  // The flag is set on the copied record, so both variants can be printed from the same stored
  // contract.
  const reportWith = (indicatorIsGlassCalculation: boolean) =>
    print('assessment-report', ({ record }) =>
      Object.assign(selectedCalculation(record)!.repair_parameters, { indicatorIsGlassCalculation }),
    )
  expect(await reportWith(false)).not.toContain('Glass calculation')
  expect(await reportWith(true)).toMatch(/Glass calculation .*already includes it.* Windscreen .*Repair cost [\d.,]+/)
  // With the glass position alone, the glass calculation covers the same work as the repair, and
  // the report has to use the other wording, "is for the same repair", instead of "already
  // includes it".
  changeContract(store, contract.id, (own) => (own.positions = own.positions.filter(({ lnr }) => lnr === 99)))
  recalculateContract(store, contract.id)
  expect(await reportWith(true), 'of nothing but glass').toMatch(/Glass calculation .*is for the same repair/)
})

test('a report says where its days of repair are without those of earlier damage', async () => {
  const { store } = server.world
  const contract = restoreAfterTest()
  // `preDamage` decides whether the added position belongs to earlier damage, and `added` is the
  // number of days by which the entered duration differs from the calculated one.
  const reportWith = (preDamage: boolean, added: number) => {
    changeContract(store, contract.id, ({ positions }) => {
      // The position of the previous call is dropped first. The helper runs three times on the
      // same stored contract, and the tailgate would otherwise be counted once more with each
      // call.
      const lines = positions.filter(({ lnr }) => lnr !== 99)
      const dented = { type: 2, processNumber: 0, processName: 'Tailgate', repairCode: 'I' } as const
      // `splice` empties the list and refills it in place, because the callback gets the
      // contract's own array and a newly assigned local variable would change nothing.
      positions.splice(0, Infinity, ...lines, { ...dented, manualWorkTime: 1, time: 20, preDamage, lnr: 99 })
    })
    recalculateContract(store, contract.id)
    return print('assessment-report', ({ record }) => {
      // With 0 added, the duration equals the calculated working days and nothing is marked as
      // entered, so the report can say how it came about. With 2 added, the figure is somebody's
      // own, and the remark on earlier damage must go.
      record.result.vehicle.duration_repair = workingDaysIn(store, record)! + added
      record.entered = added ? { duration_repair: {} } : {}
    })
  }
  expect(await reportWith(true, 0)).toMatch(/Duration of the repair, without earlier damage \d days/)
  expect(await reportWith(true, 2), 'as somebody has entered them').toMatch(/Duration of the repair \d days/)
  expect(await reportWith(false, 0)).toMatch(/Duration of the repair \d days/)
})

test('the first sheet names the value without tax for an owner who deducts it', async () => {
  const mainFiguresFor = async (tax_deduction: boolean) => {
    const text = await print('assessment-report', ({ record }) => {
      partyIn(record, 'VO')!.tax_deduction = tax_deduction
      // This is the gross value of 9,800 without 19 % tax: 9800 / 1.19 = 8235.29. The value is
      // there in both runs, so the owner's right to deduct tax alone decides whether it is named.
      record.result.valuation.replacement_value_net = 8235.29
    })
    // The text is cut to what stands between the two headings, since the same amount may also be
    // told further down in the report and would then satisfy or break the check wrongly.
    return text.slice(text.indexOf('Main figures'), text.indexOf('Parties'))
  }
  const untaxed = 'Replacement value without tax 8.235,29 EUR'
  expect(await mainFiguresFor(true)).toContain(untaxed)
  expect(await mainFiguresFor(false)).not.toContain(untaxed)
})

test.each([
  ['differential', 'Replacement value with tax 9.800,00 EUR Taxation Margin scheme'],
  ['neutral', 'Replacement value 9.800,00 EUR Taxation Tax-neutral'],
])('the first sheet says how much tax is in the value: %s', async (taxation, told) => {
  // Called without a value, it clears the gross replacement value while the tax type stays. The
  // line on taxation has to disappear then, as there is no amount that it could explain.
  const mainFigures = async (value?: number) => {
    const text = await print('assessment-report', ({ record }) =>
      Object.assign(record.result.valuation, {
        replacement_value_tax_type: taxation,
        replacement_value_gross: value,
      }),
    )
    return text.slice(text.indexOf('Main figures'), text.indexOf('Parties'))
  }
  expect(await mainFigures(9800)).toContain(told)
  expect(await mainFigures()).not.toContain('Taxation')
})

test('letters come from where the company data say, unless the office has an address of its own', async () => {
  const { store } = server.world
  const facts = ({ record }: PrintOrder): void => {
    Object.assign(record.admin_data, { policy_number: 'P-77' })
    record.vehicle_data.vehicle_plate_number_opponent = 'HH-OP 1'
  }
  // Name, street, number and postcode change but no town is given, so the "Hamburg" of the
  // expected sender line has to come from other data.
  const moved = { txtNameShort: 'Nordlicht Neu', txtStreet: 'Moorweg', txtStreetNumber: '3', txtZip: '21079' }
  changeCompany(store, 'nordlicht', moved)
  // The stored entry for the company is deleted instead of being set back, so that the following
  // tests don't get the new address.
  onTestFinished(() => void store.collection('company').delete('nordlicht'))
  const letter = await print('cover-letter', facts)
  expect(letter).toContain('Nordlicht Neu · Moorweg 3 · 21079 Hamburg')
  expect(letter).toMatch(/Policy number P-77 .*Number plate of the third party HH-OP 1/)
  expect(letter).not.toContain('Nordlicht Gutachten')
  // This office has an address of its own, which wins over the company's street and town. The name
  // is still the changed one of the company, so the two parts of the line come from different
  // places.
  expect(await print('cover-letter', ({ record }) => (record.office_id = 'office-bremen'))).toContain(
    'Nordlicht Neu · Am Wall 80 · 28195 Bremen',
  )
})

test('a German report names the choices of its case in German, in whatever language they were made', async () => {
  const { world } = server
  // The stored record is used without a copy here. That is harmless only as long as nothing below
  // writes to it, so copy it before adding a change.
  const record = world.store.collection<CaseRecord>('case').get(sampleCaseId(5))!
  // This guards the precondition of the test: if the stored choices were German already, the
  // German words further down would prove no translation.
  expect(record.vehicle_data.vehicle_color).toBe('Yellow')
  const job = {} as Job
  const run = {
    world,
    record,
    job,
    participant: partyIn(record, 'IN')!,
    language: 'de' as const,
    userLanguage: 'de' as const,
    userId: '',
    origin: '',
  }
  // The sections come from `sectionsOf` and not straight from the template as in `print`. The run
  // carries a language for the document and one for the user, both German, while the case holds
  // English words.
  const sections = await sectionsOf(run, templateDocument(job, templateOf('assessment-report')!, 'de'))
  const text = (await readPdf(await printSections(run, sections))).join(' ')
  expect(text).toMatch(/Farbe Gelb .*Sonderausstattung Klimaanlage .*Schadenart Vollkasko/)
  expect(text).not.toMatch(/Yellow|Comprehensive|Air conditioning|left/)
})

/**
 * Builds a change that lays the given members over the results. It is meant for the print flags,
 * where `false` and `null` both have to suppress a line.
 */
const flags = (set: object) => (order: PrintOrder) => Object.assign(order.record.result, set)

// A row holds the name of the case, the change to the order, a pattern that the report must match
// and one that it must not match. The second pattern keeps a row from passing merely because
// everything is printed.
test.each<[string, (order: PrintOrder) => unknown, RegExp, RegExp]>([
  [
    'in German',
    (order) => (order.language = 'de'),
    /04\.03\.2031.*Reparaturkosten mit MwSt. 9\.102,54 EUR/,
    /Repair cost/,
  ],
  ['as a copy', ({ document }) => (document.copy = true), /^Assessment report \(copy\)/, /Kopie/],
  ['without calculation', ({ job }) => (job.exclude_calculation = true), /9\.102,54.*Photo 1/, /Deformationselement/],
  ['without pictures', ({ job }) => (job.print_remove_pictures = true), /Deformationselement/, /Photo/],
  ['with a flag off', flags({ print_replacement_value_gross: false, print_costs_paint: true }), /Paintwork/, /9\.800/],
  [
    'without salvage',
    flags({ print_price_salvage_gross: null, print_price_salvage_net: null }),
    /9\.800/,
    /2,150|Bidder/,
  ],
  ['without serial equipment', () => {}, /Extras/, /airbag/],
  ['with all equipment', ({ record }) => (record.vehicle_data.vehicle_print_all_equipment = true), /airbag/, /Kopie/],
  [
    'with amounts entered by hand',
    ({ record }) => {
      // The source decides which amounts count. Without "MANUAL", the report would go on telling
      // the calculation's 9,102.54 in spite of the amounts set below.
      record.calculation_values_source = 'MANUAL'
      Object.assign(record.result.calculation, { costs_parts: 2100.5, costs_labor: 800, costs_repair_net: 4201.68 })
      // The gross amount fits the net amount of the row before it: 4201.68 × 1.19 = 5000.00 after
      // rounding.
      record.result.calculation.costs_repair_gross = 5000
    },
    /Repair cost with tax 5\.000,00/,
    /Repair cost with tax 9,102/,
  ],
  [
    'with a claim without tax',
    ({ record }) => {
      record.calculation_values_source = 'MANUAL'
      // The claim has no tax, so net and gross are both 4,000, whereas the repair costs 4000 + 760
      // = 4760. The report should then tell the claim once, without tax, and leave out the lines
      // for tax and gross.
      const claim = { claims_amount_net: 4000, claims_amount_tax: 0, claims_amount_gross: 4000 }
      const repair = { costs_repair_net: 4000, costs_repair_tax: 760, costs_repair_gross: 4760 }
      Object.assign(record.result.calculation, repair, claim)
    },
    /Repair cost with tax 4\.760,00 EUR Claim amount without tax 4\.000,00 EUR/,
    /Claim amount(, tax| with tax)/,
  ],
  [
    'of a lost vehicle whose owner deducts input tax',
    ({ world, record }) => {
      // `followResults` is given the state before the change as well as the one after it, so the
      // copy has to be taken before the total loss is set. Taken later, the two would be equal.
      const before = structuredClone(record)
      record.result.vehicle.total_loss_code = 'ECONOMIC'
      followResults(world.store, record, before)
    },
    /Claim amount without tax 7\.801,12 EUR .* Claim amount without tax 7\.801,12 EUR/,
    /Claim amount(, tax| with tax)/,
  ],
])('the report %s', async (_, change, has, lacks) => {
  const text = await print('assessment-report', change)
  expect(text).toMatch(has)
  expect(text).not.toMatch(lacks)
})

test('a report on no vehicle fails, and says what to do', async () => {
  // An empty vehicle must make the printing fail with a message that points to the page where the
  // entry belongs, instead of giving a report with gaps.
  const emptied = ({ record }: PrintOrder) =>
    (record.vehicle_data = { vehicle_last_modification_date: '', vehicle_inspection: [] })
  await expect(print('assessment-report', emptied)).rejects.toThrow('vehicle page')
})

test('the rent of an owner who deducts input tax is said to be with it', async () => {
  const rentOf = (tax_deduction: boolean) =>
    print('assessment-report', ({ record }) => {
      // The deduction is set in the results of the vehicle, not on the owner. The amount of 90
      // stays the same in both runs and only its label changes.
      Object.assign(record.result.vehicle, { costs_rental_car: 90, tax_deduction })
    })
  expect(await rentOf(false)).toContain('Rental car per day 90,00 EUR')
  expect(await rentOf(true)).toContain('Rental car per day with tax 90,00 EUR')
})

test('an enclosed calculation that comes to other amounts than the report says which of them count', async () => {
  // With an amount, the repair cost differs from the enclosed calculation. Without one, the case
  // still counts as entered by hand, but its repair cost is the calculated one.
  const withRepairCost = (gross?: number) =>
    print('assessment-report', ({ record }) => {
      record.calculation_values_source = 'MANUAL'
      const { calculation } = record.result
      // As for a lost vehicle, which is paid by its value without any entry.
      calculation.claims_amount_gross_zav = 7650
      // Starting from the calculated amounts makes the second run a real counter-check: the source
      // is "MANUAL" and the claim of a lost vehicle is set, yet no remark may appear, because the
      // amounts of calculation and report agree.
      Object.assign(calculation, calculatedAmounts(calculation))
      if (gross) calculation.costs_repair_gross = gross
    })
  const remark = 'The report goes by amounts entered by hand, not by those of this calculation.'
  expect(await withRepairCost(8000)).toContain(`Repair cost calculation ${remark}`)
  expect(await withRepairCost()).not.toContain(remark)
})

test('a letter names the country of a recipient abroad', async () => {
  const { city } = partyIn(server.world.store.collection<CaseRecord>('case').get(sampleCaseId(5))!, 'IN')!.address
  // The country has a code but an empty name, so "Austria" can only be printed if the name is
  // found by the code.
  const abroad = (order: PrintOrder) => (order.participant.address.country = { code: 'AT', value: '' })
  expect(await print('cover-letter', abroad)).toContain(`${city} Austria`)
  expect(await print('cover-letter')).not.toContain('Germany')
})

test('a letter has its fields filled in as text, and takes only photos of its own case', async () => {
  const text = await print('cover-letter', (order) => {
    const own = order.record.media.files[0]!.link
    // The link is taken from another case of the same store. It leads to a photo that exists, so
    // what keeps it off the paper has to be the case that it belongs to.
    const foreign = server.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!.media.files[0]!.link
    // The value looks like markup. It has to arrive on paper with its tags and ampersand readable,
    // and must not turn into bold text when the field is filled in.
    order.record.admin_data.claim_location = '<b>Gate</b> & Co'
    order.freeText = `<p>${caseField('result/repair_gross', 'en')} at ${caseField('case/claim_location', 'en')}</p><img src="${own}" alt="own missing"><img src="${foreign}" alt="foreign missing">`
  })
  // The words "foreign missing" follow the claim location directly. This shows both that the
  // foreign photo left its alternative text and that the own photo did not, as "own missing" would
  // stand in between.
  expect(text).toContain('9.102,54 EUR at <b>Gate</b> & Co foreign missing')
})

test('a picture that was pasted into a letter gets on paper; one that cannot be read leaves its name', async () => {
  const pixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const pictures = [pixel, 'AAAA'].map(
    (content, index) => `<img src="data:image/png;base64,${content}" alt="no ${index}">`,
  )
  // "no 1" has to follow "Seal:" at once. The name of the first picture, "no 0", would stand
  // before it if that picture had not been drawn.
  expect(await print('cover-letter', (order) => (order.freeText = `Seal: ${pictures.join('')}`))).toMatch(/Seal: no 1/)
})

test('the declaration is that of the injured party, whoever gets it', async () => {
  const declared = /Declared by Elbkurier .* vehicle HH-EL 7003\..* Signature/
  expect(await print('declaration-of-assignment')).toMatch(declared)
  const orderedByInsurer = await print('declaration-of-assignment', ({ record, participant }) => {
    // The roles are moved around: the insurer is now the one who ordered and the owner keeps
    // nothing but his ownership. The declaration must still name the same party and vehicle.
    partyIn(record, 'VO')!.type = ['VO']
    participant.type = ['CU', 'IN']
  })
  expect(orderedByInsurer).toMatch(declared)
})

test('who has his car repaired assigns to the body shop what the repair costs, not an assessment', async () => {
  const { world } = server
  // A template without `isOfferedFor` counts as offered, as does one that returns nothing. Only an
  // explicit `false` removes it.
  const offeredTo = (client_id: string) =>
    documentTemplates.filter(
      ({ key, isOfferedFor }) =>
        key.startsWith('declaration') && isOfferedFor?.(world, { client_id } as CaseRecord) !== false,
    )
  // The first template of each client is taken and the rest collected, which must be empty. If two
  // declarations were offered to one client, or the wrong one came first, this check or the
  // wording below would fail.
  const [[forAssessor, ...others], [forBodyShop, ...more]] = [offeredTo('nordlicht'), offeredTo('karosserie-hahn')]
  expect([...others, ...more]).toEqual([])
  expect(await print(forAssessor!.key)).toMatch(/Assessor Nordlicht .*the cost of this assessment/)
  const text = await print(forBodyShop!.key, ({ record }) => (record.client_id = 'karosserie-hahn'))
  expect(text).toMatch(/Body shop Karosserie Hahn .*the cost of this repair/)
  // The body shop's declaration must not mention an assessment at all. The pattern ignores case
  // and also catches "assessor".
  expect(text).not.toMatch(/assess/i)
})

test.each([
  ['nordlicht', 'This report was made impartially and to the best of our knowledge.'],
  ['karosserie-hahn', 'This report was made to the best of our knowledge.'],
])('only an assessor says that he is impartial, and no body shop: %s', async (client_id, assurance) => {
  // The two assurances don't contain one another, since "impartially and" stands in the middle of
  // the longer one. Each row therefore also rules out the wording of the other.
  expect(await print('assessment-report', ({ record }) => Object.assign(record, { client_id }))).toContain(assurance)
})

test('tread depths are printed for all twin tyres, in millimetres unless another unit was chosen', async () => {
  const text = await print('assessment-report', ({ record: { vehicle_data } }) => {
    // Without a chosen unit the depths have to be printed in millimetres.
    delete vehicle_data.vehicle_tread_depth_unit_value
    // The 0 is a measured depth and has to be printed, so code that drops falsy values would fail
    // here.
    const inner = { tread_depth_left_inner: 1.5, tread_depth_right_inner: 0 }
    Object.assign(vehicle_data.vehicle_axle!.mounted[1]!, { twins: true, ...inner })
  })
  // The depths are read across the axle from left to right: outer left 6, inner left 1.5, inner
  // right 0, outer right 6. The inner ones come from the test and the outer ones from the sample
  // case.
  expect(text).toContain('6 / 1,5 / 0 / 6 mm')
})

test('a second set of tyres, which a valuation counts, is printed, too', async () => {
  const text = await print('assessment-report', ({ record: { vehicle_data } }) => {
    const tyre = { dimension: '205/65 R16', tread_depth_left_outer: 7, tread_depth_right_outer: 7 }
    Object.assign(vehicle_data.vehicle_axle!.unmounted[0]!, tyre)
  })
  expect(text).toContain('Unmounted tyres Axle 1: 205/65 R16, 7 / 7 mm Inspect')
  // The sample case has an unmounted axle without such entries. It must not leave a heading with
  // nothing below it.
  expect(await print('assessment-report')).not.toContain('Unmounted')
})

test('what somebody has noted on mileage, registration and tyres is printed', async () => {
  const noted = {
    vehicle_mileage_comment: 'Odometer replaced at 80,000 km',
    vehicle_last_registration: '2030-05-06',
    vehicle_state_tires_value: 'Worn on one side',
  }
  const text = await print('assessment-report', ({ record }) => Object.assign(record.vehicle_data, noted))
  expect(text).toMatch(
    /Last registration 06\.05\.2030 .*On the mileage Odometer replaced at 80,000 km .*Tyres Worn on one side/,
  )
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
    // Both remarks are filled in, but the flag for the one on the salvage value is off.
    Object.assign(result, { print_price_salvage_text: false })
  })
  // "Bids" has to follow the remark on the replacement value at once. If the suppressed remark
  // were printed after it, the pattern would not match.
  expect(text).toMatch(/value with tax 2\.150,00 EUR .*On the replacement value Three dealers were asked\. Bids/)
})

test('a photo that cannot be read is named as the reason', async () => {
  const printing = print('assessment-report', ({ world, record }) => {
    Object.assign(record.media.files[1]!, { id: 'torn', filename: 'torn.jpg' })
    // Three arbitrary bytes under an image type give a file that exists but cannot be decoded. The
    // printing has to fail and name the file, so that the user knows which photo to replace.
    world.store.setFile('torn', 'image/jpeg', Uint8Array.of(1, 2, 3))
  })
  await expect(printing).rejects.toThrow('The photo "torn.jpg" cannot be read')
})

/**
 * Shared entries for the settlement. The 0 and the `false` values are deliberate parts of it: the
 * report has to print them as "0,00 EUR" and "No" rather than treat them as not entered.
 */
const settlement = {
  total_loss_code: 'ECONOMIC',
  deductible_fullcoverage: 500,
  deductible_partialcoverage: 0,
  deductible_percentage: 2.5,
  repair_approval: false,
  repair_approval_date: '2031-02-01',
  tax_deduction: false,
  notice_of_assignment: true,
}

test('a finished document of the valuation can be sent, until its entries change', async () => {
  const finished =
    (change = {}) =>
    ({ record }: PrintOrder) => {
      // The order of these steps matters. The case is made ready and valued first, and `change` is
      // applied afterwards, so that it meets a finished valuation and can show whether that one
      // still holds.
      readyToValue(record)
      record.valuation.results = valuate(record)
      record.valuation.documents = [{ id: '1', category: 'EXPERTISE', state: 'READY' }]
      Object.assign(record.vehicle_data, change)
      const offered = valuationDocumentsForJobs.filter(({ isOfferedFor }) => isOfferedFor!(server.world, record))
      // Of the valuation's documents, exactly the finished one may be offered. As the check stands
      // in the change itself, it is repeated for each printing that uses `finished`.
      expect(offered.map(({ name }) => name.en)).toEqual(['Valuation report'])
    }
  expect(await print('valuation-expertise', finished())).toMatch(/^Valuation report .*How the value comes about/)
  // This body has no valuation of its own. Adding it after the valuing doesn't make the document
  // outdated, but the document has to say that the value lacks the body.
  const box = { id: 'b1', locked: true, body_type: 'Deep-freeze box', valuation: null, aggregate: {}, equipment: {} }
  const lorry = await print('valuation-expertise', finished({ vehicle_truck_bodies: [box] }))
  expect(lorry).toContain('Not included in the value Deep-freeze box')
  const valuedInGerman = await print('valuation-expertise', (order) => {
    // Here the body is marked as valued and is set before `finished` runs, so that the valuation
    // includes it and the document gives it an amount.
    const body = { ...box, body_type: 'Tiefkühlkoffer', body_type_code: 21, valuation: { valuate: true } }
    order.record.vehicle_data.vehicle_truck_bodies = [body]
    const damage = { accident_damage_code: 'REPAIRED', accident_damage: 'Reparierter Unfallschaden' }
    Object.assign(order.record.valuation, damage)
    Object.assign(order.record.vehicle_data.vehicle_axle!.mounted[0]!, {
      manufacturer_code: '4',
      manufacturer: 'Andere',
    })
    finished()(order)
    // The language is switched after the valuing. The document must still count as up to date and
    // print English names, although the entries were German when they were valued.
    inLanguage(order.record, 'en')
  })
  expect(valuedInGerman).toMatch(
    /Axle 1: Other.* Accident damage Repaired accident damage.* Deep-freeze box [\d.]+,\d\d EUR/,
  )
  // The number of owners goes into the value. Changing it after the valuing makes the finished
  // document stale, and printing has to be refused.
  const outdated = print('valuation-expertise', finished({ vehicle_count_owner: 7 }))
  await expect(outdated).rejects.toThrow('The valuation has changed since')
})

test('the report names the bodies of a lorry, and which of them its value lacks', async () => {
  const valued =
    (isIncluded: boolean, entered?: number) =>
    ({ record }: PrintOrder) => {
      // `isIncluded` decides whether the value is to cover the body, and `entered` is a
      // replacement value typed over the calculated one.
      const body = { ...frozenGoodsBody(record.id, '2023-05-01'), valuation: { valuate: isIncluded } }
      body.equipment.optionalPossible![0]!.selected = true
      readyToValue(record).vehicle_data.vehicle_truck_bodies = [body]
      const results = valuate(record)
      record.valuation.results = results
      writeCaseResults(record, results)
      if (!entered) return
      // The typed value has to come after `writeCaseResults`, which would otherwise put the
      // calculated one over it. The mark in `entered` tells the report that the amount is the
      // user's own.
      record.result.valuation.replacement_value_gross = entered
      record.entered = { replacement_value: {} }
    }
  const lacksBox = 'Not included in the value Deep-freeze box'
  const alone = await print('assessment-report', valued(false))
  const whole = 'Deep-freeze box, Hollvik, Polar: Frigara FG 850, Tail lift, 1500 kg'
  expect(alone).toContain(`Bodies ${whole}`)
  expect(alone).toContain(lacksBox)
  expect(await print('assessment-report', valued(true))).not.toContain(lacksBox)
  const report = await print('valuation-expertise', (order) => {
    valued(true)(order)
    order.record.valuation.documents = [{ id: '1', category: 'EXPERTISE', state: 'READY' }]
  })
  expect(report, 'one value for all of it').toMatch(new RegExp(`in detail .*${whole} [\\d.]+,\\d\\d EUR`))
  // Nobody can tell whether a value typed by hand includes the body, so the report must not claim
  // that it doesn't.
  expect(await print('assessment-report', valued(false, 30_000)), 'may mean it, too').not.toContain(lacksBox)
  const withUnknownUnit = (order: PrintOrder): void => {
    valued(true)(order)
    // Body and unit are looked at separately. Without a model the unit cannot be valued, so the
    // report names the unit alone as not included, although the body itself is marked as valued.
    order.record.vehicle_data.vehicle_truck_bodies![0]!.aggregate.model_code = null
  }
  expect(await print('assessment-report', withUnknownUnit)).toContain(
    'Not included in the value Auxiliary unit Frigara',
  )
  const withUnknown = (order: PrintOrder): void => {
    valued(false)(order)
    const { id } = order.record
    // The bodies are replaced after the valuing by one that has a type but no maker. It cannot be
    // in the value, and the report has to say so even though nobody has decided to leave it out.
    order.record.vehicle_data.vehicle_truck_bodies = [{ ...newBody(id), body_type: 'Deep-freeze box' }]
  }
  expect(await print('assessment-report', withUnknown), 'of a maker that the catalogue lacks').toContain(lacksBox)
  const withOwnAmount = (valuation: object) => (order: PrintOrder) => {
    // The amounts must be set before `withUnknown`, since that one runs the valuation, which has
    // to see them.
    Object.assign(order.record.valuation, valuation)
    withUnknown(order)
  }
  // The user has entered an increase in value that could be meant for the body. The remark
  // therefore stays but is qualified, as a flat statement might be untrue.
  expect(await print('assessment-report', withOwnAmount({ increase_in_value_gross: 18_000 }))).toContain(
    `${lacksBox} (unless the increase in value means it)`,
  )
  expect(await print('assessment-report', withOwnAmount({ service: 'ZAV_MANUAL', base_price: 60_000 }))).toContain(
    `${lacksBox} (unless the base value means it)`,
  )
  const estimated = await print('assessment-report', (order) => {
    withUnknown(order)
    // Without the results of a valuation, the value comes from `estimate` alone. The remark on the
    // body must not depend on a full valuation having been made.
    delete order.record.valuation.results
    writeCaseResults(order.record, estimate(order.record))
  })
  expect(estimated, 'in a value that was only looked up').toContain(lacksBox)
})

test('values from which a valuation has deducted repair costs say so, so that nobody deducts them again', async () => {
  const valued =
    (change: object = {}) =>
    ({ record }: PrintOrder) => {
      Object.assign(readyToValue(record).valuation, { repair_costs_gross: 1190 }, change)
      // The repair costs have to be in the case before it is valued, as the deduction is part of
      // what the valuation works out.
      record.valuation.results = valuate(record)
      record.valuation.documents = [{ id: '1', category: 'DOCUMENT', state: 'READY' }]
      writeCaseResults(record, valuate(record))
    }
  const deducted = 'Repair costs deducted 1.190,00 EUR with tax are off purchase price'
  expect(await print('assessment-report', valued())).toContain(deducted)
  // With costs of 0 nothing was deducted, and the remark would only confuse.
  expect(await print('assessment-report', valued({ repair_costs_gross: 0 }))).not.toContain('deducted')
  // The same costs are told or not told depending on the kind of value that the document states:
  // the actual cash value has them deducted, the replacement value does not.
  expect(await print('valuation-document', valued({ zav_valueindication: 'ActualCashValue' }))).toContain(deducted)
  expect(await print('valuation-document', valued()), 'of a replacement value').not.toContain('deducted')
})

test('whoever buys by a valuation or a condition report learns of earlier damage', async () => {
  const { id } = server.world.store.collection<CaseRecord>('case').get(sampleCaseId(5))!
  // The condition report is stored under the id of the case, which is how the document for the
  // case finds it. It has no positions, so nothing but the earlier damage needs checking.
  reportsIn(server.world.store).set(id, { ...newReport(schemes[0]!, 'en', 50), positions: [] })
  onTestFinished(() => void reportsIn(server.world.store).delete(id))
  const damaged = ({ record }: PrintOrder): void => {
    Object.assign(record.vehicle_data, { vehicle_damage_previous: 'Tail in 2029', vehicle_damage_unrepaired: 'Dent' })
    // The damage is entered before the valuing. Entered afterwards, it could make the valuation
    // documents count as outdated and their printing fail.
    record.valuation.results = valuate(readyToValue(record))
    record.valuation.documents = ['EXPERTISE', 'ESTIMATION_CERTIFICATE'].map((category) => ({
      id: category,
      category,
      state: 'READY',
    }))
  }
  const papers = ['valuation-expertise', 'valuation-estimation_certificate', 'condition-report-of-case']
  for (const key of [...papers, 'assessment-report']) {
    // The global flag makes `match` return the full list of hits, so the length below counts how
    // often the damage is told. Without a hit the result is `null`, which fails the check as well.
    const told = (await print(key, damaged)).match(
      /Earlier damage, repaired Tail in 2029 Earlier damage, not repaired Dent/g,
    )
    expect(told, key).toHaveLength(1)
  }
})

test.each([
  ['cover-letter', /Kind regards Ada Prüf/],
  ['assessment-report', /best of our knowledge\. .* Ada Prüf/],
  ['condition-report-of-case', /without taking it apart\. Ada Prüf/],
])('%s names the owner, and the assessor where he signs', async (key, signature) => {
  const text = await print(key, ({ world, record }) => {
    const report = newReport(schemes[0]!, 'en', 50)
    report.settings.print_condition_certificate = true
    // A condition report is stored for the other two documents as well, since one function
    // prepares the order for all three keys. They simply don't need it.
    reportsIn(world.store).set(record.id, { ...report, positions: [] })
    onTestFinished(() => void reportsIn(world.store).delete(record.id))
    record.admin_data.assessor = 'Ada Prüf'
    partyIn(record, 'VO')!.name1 = 'Olaf Eigen'
  })
  expect(text).toMatch(signature)
  expect(text).toContain('Owner Olaf Eigen')
})

test('a condition report says that the amounts of its positions are without tax, where it has any', async () => {
  // `null` means that no cost was entered for the position. A note on tax would then refer to
  // amounts that are nowhere on the paper.
  const withCost = (repair_cost_total: number | null) => (order: PrintOrder) => {
    const report = newReport(schemes[0]!, 'en', 50)
    // The first position of the new report serves as a template, so that the test names just the
    // members that matter to it.
    const [position] = report.positions
    report.positions = [{ ...position!, repair_cost_total, edited: true, state: 'RED' }]
    report.settings.print_repair_cost_total = true
    reportsIn(order.world.store).set(order.record.id, report)
    onTestFinished(() => void reportsIn(order.world.store).delete(order.record.id))
  }
  const note = 'The amounts of the positions are without tax.'
  expect(await print('condition-report-of-case', withCost(500))).toMatch(
    new RegExp(`${note}.* Repair costs 500,00 EUR`),
  )
  expect(await print('condition-report-of-case', withCost(null))).not.toContain(note)
})

test('condition report and assessment name one vehicle value, also after somebody has corrected it', async () => {
  const corrected = ({ world, record }: PrintOrder): void => {
    const results = valuate(readyToValue(record))
    record.valuation.results = results
    writeCaseResults(record, results)
    // The correction is made last, because `writeCaseResults` sets this member from the valuation.
    // Both documents have to take the value from the results of the case, 12,345, not from the
    // valuation.
    record.result.valuation.replacement_value_gross = 12_345
    const report = newReport(schemes[0]!, 'en', 50)
    report.settings.cover_sheet = 'REPAIR_COST_REPORT'
    report.positions = []
    reportsIn(world.store).set(record.id, report)
  }
  // The clean-up is registered here and not in `corrected`, which runs twice and stores a report
  // under the same id both times.
  onTestFinished(() => void reportsIn(server.world.store).delete(sampleCaseId(5)))
  expect(await print('assessment-report', corrected)).toContain('Replacement value with tax 12.345,00 EUR')
  expect(await print('condition-report-of-case', corrected)).toContain('Replacement value, gross 12.345,00 EUR')
})

test('a condition report that tells the vehicle’s value names the body that it lacks', async () => {
  // The body is in the case before it is valued, but marked as not to be included. The cover sheet
  // that is chosen below is the one that tells the value of the vehicle.
  const text = await print('condition-report-of-case', ({ world, record }) => {
    readyToValue(record).vehicle_data.vehicle_truck_bodies = [
      { ...frozenGoodsBody(record.id, '2023-05-01'), valuation: { valuate: false } },
    ]
    record.valuation.results = valuate(record)
    writeCaseResults(record, valuate(record))
    const report = { ...newReport(schemes[0]!, 'en', 50), positions: [] }
    report.settings.cover_sheet = 'REPAIR_COST_REPORT'
    reportsIn(world.store).set(record.id, report)
    onTestFinished(() => void reportsIn(world.store).delete(record.id))
  })
  expect(text).toMatch(/Replacement value, gross [\d.,]+ EUR Not included in the value Deep-freeze box/)
})

test('the report states total loss, deductibles, approval, tax deduction and assignment', async () => {
  const text = await print('assessment-report', ({ record }) => Object.assign(record.result.vehicle, settlement))
  // The assessment has to appear twice: among the main figures on the first sheet and again, with
  // its details, under the settlement.
  expect(text).toContain('Main figures Assessment Economic total loss')
  expect(text).toContain(
    'Settlement Assessment Economic total loss Excess, comprehensive 500,00 EUR Excess, partial cover 0,00 EUR ' +
      'Excess in percent 2,5 % Repair approved No Date of the approval 01.02.2031 Entitled to deduct input tax No ' +
      'Declaration of assignment given Yes',
  )
})

test('the report names no excess of a claim that has become one on liability', async () => {
  const text = await print('assessment-report', ({ world, record }) => {
    Object.assign(record.result.vehicle, settlement)
    const contract = structuredClone(selectedContract(world.store, record)!)
    // The kind of cover is changed in the stored contract, while the excess entries stay in the
    // results of the case. The report has to go by the contract and ignore what is left over.
    changeContract(world.store, contract.id, ({ insurance }) => void (insurance.coverType = '0'))
    onTestFinished(() => void world.store.collection<Contract>('contract').set(contract.id, contract))
  })
  // "Repair approved" follows the assessment directly, where the excess lines of 500, 0 and 2.5 %
  // would otherwise stand.
  expect(text).toContain('Settlement Assessment Economic total loss Repair approved No')
})

test('the first sheet tells what is claimed of a repair where that is less than it costs, and of a total loss', async () => {
  // The amounts belong together: 7000 × 1.19 = 8330. Both are below the repair cost of 9,102.54,
  // so the first sheet has to name the claim beside it.
  const claim = { claims_amount_net_zav: 7000, claims_amount_gross_zav: 8330 }
  const claimed = 'Claim amount without tax 7.000,00 EUR Claim amount with tax 8.330,00 EUR Replacement value'
  const text = await print('assessment-report', ({ record }) => Object.assign(record.result.calculation, claim))
  expect(text).toContain(claimed)
  const lost = await print('assessment-report', ({ record: { result } }) => {
    // A diminution of 300 is set as well. For a total loss it must not be printed, as the vehicle
    // is not repaired.
    Object.assign(result.calculation, { claims_amount_gross_zav: 7350, reduced_market_value: 300 })
    Object.assign(result.vehicle, { total_loss_code: 'ECONOMIC', tax_deduction: false })
  })
  expect(lost).toMatch(/Claim amount with tax 7\.350,00 EUR Replacement value/)
  expect(lost).not.toContain('Diminution')
  const agreed = await print('assessment-report', ({ record }) => {
    record.calculation_values_source = 'MANUAL'
    // By hand, the claim is held in `claims_amount_gross` instead of the member ending in `_zav`.
    // It has to be told twice, on the first sheet and in the results further down.
    Object.assign(record.result.calculation, { claims_amount_gross: 7350 })
    Object.assign(record.result.vehicle, { total_loss_code: 'ECONOMIC', tax_deduction: false })
  })
  expect(agreed).toMatch(/Claim amount with tax 7\.350,00 EUR Replacement value .* Claim amount with tax 7\.350,00 EUR/)
})

test('a valuation says so where the results of the case have another value by now', async () => {
  const valued = (corrected?: number) =>
    print('valuation-document', ({ record }) => {
      readyToValue(record)
      record.valuation.results = valuate(record)
      record.valuation.documents = [{ id: '1', category: 'DOCUMENT', state: 'READY' }]
      writeCaseResults(record, valuate(record))
      // The correction follows `writeCaseResults`, so the valuation keeps its own value while the
      // case goes by 10,500. Without a correction both are equal and no remark is printed.
      if (corrected) record.result.valuation.replacement_value_gross = corrected
    })
  expect(await valued(10_500)).toMatch(
    /Replacement value, gross [\d.,]+ EUR .*The case goes by another amount: 10\.500,00 EUR gross/,
  )
  expect(await valued()).not.toContain('another amount')
})

test('a claim by hand is told to be after the excess, also one that was entered', async () => {
  const claimWith = (members: object) =>
    print('assessment-report', ({ record }) => {
      // The state is kept before the amounts are set, so that `followResults` can tell what is new
      // from what was there already.
      const before = structuredClone(record)
      record.calculation_values_source = 'MANUAL'
      // Without a calculation there is nothing that could supply the amounts, so the claim has to
      // be derived from the entries alone.
      record.calculations.calculations = []
      record.result.vehicle.deductible_fullcoverage = 500
      record.result.calculation = { costs_repair_gross: 2380, ...members }
      followResults(server.world.store, record, before)
    })
  const named = 'Claim amount with tax, after the excess of 500,00 EUR'
  // The claim follows from the repair cost and the excess: 2380 − 500 = 1880.
  expect(await claimWith({})).toContain(`${named} 1.880,00 EUR`)
  // A claim that somebody entered is taken to be after the excess already. It stays 1,700 and is
  // not lowered to 1,200.
  expect(await claimWith({ claims_amount_gross: 1700 })).toContain(`${named} 1.700,00 EUR`)
})

test('report and letter tell after which excess a stolen vehicle is paid, whose repair nobody has calculated', async () => {
  const stolen = ({ world, record }: PrintOrder): void => {
    const before = structuredClone(record)
    // With neither a calculation nor a salvage value, the claim rests on the value of the vehicle
    // and the excess: 12000 − 0 − 500 = 11500.
    record.calculations.calculations = []
    Object.assign(record.result.vehicle, {
      total_loss_code: 'TECHNICAL',
      price_salvage_gross: 0,
      deductible_fullcoverage: 500,
      tax_deduction: false,
    })
    record.result.valuation.replacement_value_gross = 12_000
    followResults(world.store, record, before)
  }
  expect(await print('assessment-report', stolen)).toContain(
    'Claim amount with tax, after the excess of 500,00 EUR 11.500,00 EUR',
  )
  const letter = await print('cover-letter', (order) => {
    stolen(order)
    // The free text consists of nothing but the field, so the note on the excess in the letter has
    // to come from filling in the field itself.
    order.freeText = caseField('result/claim_gross', 'en')
  })
  expect(letter).toContain('11.500,00 EUR (after the excess of 500,00 EUR)')
  const ofPartialCover = await print('assessment-report', (order) => {
    // The kind of claim is set before `stolen` takes its copy, so it is not seen as a change. The
    // excess of 500 is for comprehensive cover and doesn't apply here, which leaves the full
    // 12,000 and a remark that explains why.
    order.record.admin_data.claim_type_id = '30'
    stolen(order)
  })
  expect(ofPartialCover).toMatch(/An excess is entered, but none for this kind of cover\. .* with tax 12\.000,00 EUR/)
})

test('the report says that more than the excess is off the claim, and names no deduction of 0', async () => {
  const { store } = server.world
  const { id } = restoreAfterTest()
  // Each call changes the same stored contract, so the percentage is written to every position
  // even when it is undefined. That clears what the previous call left behind.
  const claimWith = async (nfaPercentage?: number, change?: (order: PrintOrder) => void) => {
    changeContract(store, id, (contract) => {
      Object.assign(contract.insurance, { coverType: '2', deductible: { amount: 300 } })
      contract.positions = contract.positions.map((own) => ({ ...own, nfaPercentage }))
    })
    recalculateContract(store, id)
    return print('assessment-report', change)
  }
  const named = /Claim amount with tax, after the excess of 300,00 EUR .* New-for-old deduction/
  expect(await claimWith(10)).toMatch(named)
  const byHand = ({ record }: PrintOrder): void => {
    const before = structuredClone(record)
    record.calculation_values_source = 'MANUAL'
    // The amounts now count as entered by hand, but nobody has altered them. The report must still
    // explain the new-for-old deduction that is in them.
    followResults(store, record, before)
  }
  expect(await claimWith(10, byHand)).toMatch(named)
  const whole = await claimWith()
  expect(whole).toContain('Claim amount with tax, after the excess of 300,00 EUR')
  // Deductions that come to nothing must not be named, or the reader would look for an amount that
  // isn't there.
  expect(whole).not.toMatch(/New-for-old|Betterment|Deduction for earlier damage/)
})

test('where the results are silent on the input tax, the owner’s entry counts', async () => {
  // The entry is made on the owner and the results are left as they are, so the answer can only
  // come from the owner's own data.
  const text = await print('assessment-report', ({ record }) => (partyIn(record, 'VO')!.tax_deduction = true))
  expect(text).toContain('Settlement Entitled to deduct input tax Yes Repair')
})

function orderFor(record: CaseRecord): PrintOrder {
  // The order is incomplete on purpose and the cast hides that: it has no job, participant or
  // document. It is enough for `resultsOf` as used below, but would not do for printing a whole
  // document.
  return { world: server.world, record: structuredClone(record), language: 'en' } as PrintOrder
}
/**
 * A function, not a constant, because the server is started in `beforeAll` and doesn't exist yet
 * when this line is read.
 */
const cases = () => server.world.store.collection<CaseRecord>('case')

test('every flag of a result takes something out of the report', () => {
  const { record, ...order } = orderFor(cases().get(sampleCaseId(5))!)
  // The member that a flag controls is found by cutting off the prefix, so that
  // `print_costs_paint` gives `costs_paint`. `price_market_nett` is added by hand because no flag
  // yields that name.
  const members = [...printFlags.map((flag) => flag.slice('print_'.length)), 'price_market_nett']
  // Every member gets the same amount other than 0, so that each line has something to print and a
  // flag that is switched off can make a difference.
  const filled = Object.fromEntries(members.map((member) => [member, 7]))
  record.calculation_values_source = 'MANUAL'
  record.result = {
    calculation: filled,
    valuation: { ...filled, replacement_value_tax_type: 'regular' },
    vehicle: { ...filled, ...settlement, total_loss_code: 'NONE' },
  }
  // The flags are laid over the results, and the output is turned into a string so that two
  // versions can be compared as a whole.
  const printed = (set: object) =>
    JSON.stringify(resultsOf({ ...order, record: { ...record, result: { ...record.result, ...set } } }))
  // A flag is idle if switching it off alone leaves the output as it was. The `print_all_` flags
  // are left out of this comparison and take part only in the last check, where everything is off.
  const idle = printFlags.filter((flag) => !flag.startsWith('print_all_') && printed({ [flag]: false }) === printed({}))
  // One flag is known to have no effect of its own here. A new flag that isn't wired up would
  // lengthen this list and fail the test.
  expect(idle).toEqual(['print_ctc_market_value'])
  expect(printed(Object.fromEntries(printFlags.map((flag) => [flag, false])))).toBe('[]')
})

test('a table of results stands on one sheet, right below its heading; one that is higher than a sheet loses nothing', async () => {
  // A longer description pushes the tables down the sheet, so that the page break falls at a
  // different place in each round.
  for (const lines of [0, 10, 20]) {
    const text = await print('assessment-report', ({ record, job }) => {
      Object.assign(job, { print_remove_pictures: true, exclude_calculation: true })
      record.vehicle_data.vehicle_damage_description = 'line\n'.repeat(lines)
      Object.assign(record.result, { print_tax_deduction: false })
    })
    // The page number on each sheet separates the text, so one element holds the words of one
    // sheet. A pattern that matches within an element proves that heading and last line of a table
    // are not torn apart.
    const sheets = text.split(/ Page \d of /)
    expect(sheets).toContainEqual(expect.stringMatching(/ Result Repair Spare parts .* Claim amount with tax /))
    expect(sheets).toContainEqual(expect.stringMatching(/ Value of the vehicle Replacement .* Salvage value with tax /))
  }
  const long = await print('assessment-report', ({ record }) => {
    // Ninety lines in one cell don't fit on a sheet, so this table has to be split. The word "end"
    // shows that the last line has still been printed.
    record.result.vehicle.rental_car_group = `${'line\n'.repeat(90)}end`
    Object.assign(record.result, { print_rental_car_group: true })
  })
  expect(long).toMatch(/ Rental car class line .* line end /)
})

test('an amount that is out of date is named once in the report, not for each line of its tax', async () => {
  const text = await print('assessment-report', ({ record }) => {
    // The three amounts are one salvage value: 756.30 + 143.70 = 900. If each were judged for
    // itself, the notice would list the value three times.
    const salvage = { price_salvage_net: 756.3, price_salvage_tax: 143.7, price_salvage_gross: 900 }
    Object.assign(record.result.vehicle, salvage)
    // The entered value is that of the chosen bid, which has been withdrawn since. This is what
    // puts the value out of date.
    record.salvage = { bids_selected: 'of Krause', bids: [{ id: 'of Krause', amount: 900, withdrawn: true }] }
    record.entered = { price_salvage: { bidHolds: true } }
  })
  // The full stop right after "Salvage value" ensures that it is the last item named, and the
  // colon before it that it is the first.
  expect(text).toMatch(/changed since this was entered: Salvage value\./)
})

test('no sample calculation counts as out of date', () => {
  const outdated = cases()
    .all()
    .filter((record) => doubtsAboutCalculation(record, selectedContract(server.world.store, record)).length > 0)
  // Comparing case numbers instead of a count makes a failure tell which sample needs to be
  // calculated again.
  expect(outdated.map(({ admin_data }) => admin_data.case_no)).toEqual([])
})

/**
 * Makes the amounts count as entered by the user: the source is switched, a claim is set and both
 * groups are marked in `entered`. Notices that doubt the calculation then no longer concern the
 * amounts of the report, just the enclosed calculation.
 */
function enterAmounts({ record }: PrintOrder): void {
  record.calculation_values_source = 'MANUAL'
  record.result.calculation.claims_amount_gross = 100
  record.entered = { costs_repair: {}, claims_amount: {} }
}

/**
 * Changes a wage in the copied record alone. The stored contract keeps the old one, so the amounts
 * no longer fit the wages they are said to come from.
 */
const typeWage = ({ record }: PrintOrder) => (record.calculations.calculations[0]!.repair_wages.carBody1 = 222)

test.each<[string, (order: PrintOrder) => unknown, number]>([
  ['after a wage was typed: at summary, result and calculation', typeWage, 3],
  [
    'after its positions were changed',
    ({ world, record }) => {
      const contract = selectedContract(world.store, record)!
      onTestFinished(() => void world.store.collection('contract').set(contract.id, contract))
      // The contract is deliberately not recalculated after a position is removed, since the gap
      // between positions and result is what the report has to notice.
      changeContract(world.store, contract.id, ({ positions }) => void positions.pop())
    },
    3,
  ],
  [
    'only at the calculation when the amounts were entered by hand',
    (order) => (typeWage(order), enterAmounts(order)),
    1,
  ],
])('an outdated calculation is marked %s', async (_, change, notices) => {
  // The notices are counted, not just found. They have to stand wherever the calculated amounts
  // are told, and with amounts entered by hand only at the enclosed calculation.
  expect((await print('assessment-report', change)).match(/calculation is out of date/g)).toHaveLength(notices)
})

/** On partial cover. */
function calculateWith(
  { world, record }: PrintOrder,
  deductible: Insurance['deductible'],
  change = (contract: Contract): Partial<Contract> => contract,
): void {
  const contracts = world.store.collection<Contract>('contract')
  const contract = selectedContract(world.store, record)!
  // The original contract is written back after the test, because the changed one goes into the
  // shared store and not merely into the order.
  onTestFinished(() => void contracts.set(contract.id, contract))
  const insurance = { ...contract.insurance, coverType: '1' as const, deductible }
  // The insurance comes last and so wins over whatever `change` returns. The partial cover and the
  // excess passed in therefore hold in every case.
  const changed = { ...contract, ...change(contract), insurance }
  const calculated = { ...changed, result: calculate(changed) }
  contracts.set(contract.id, calculated)
  // The new amounts are also written to the copied record. Otherwise contract and record would
  // disagree, and the report would print amounts from before the change.
  writeAmounts(world.store, record, selectedCalculation(record)!, calculated)
}

/** By its rates, nobody pays an excess for a stone chip. */
function waiveExcess(order: PrintOrder): void {
  // The sample door serves as a base and is turned into a windscreen that is repaired. It replaces
  // the other positions, so the whole claim is about glass.
  const chip = { ...door('/'), processNumber: windscreenDvn, repairType: 'glass', manualWorkTime: 1, time: 1 } as const
  // The contract has an excess of 150, but the rates switch it off for glass. The two contradict
  // each other on purpose, as this is what the notice is about.
  calculateWith(order, { amount: 150 }, ({ costRateFactors }) => ({
    positions: [chip],
    costRateFactors: withRates(costRateFactors, { GlassFactor: { disableCoPayment: 1 } }),
  }))
}
function lackExcess(order: PrintOrder): void {
  // The results name an excess for comprehensive cover, while the contract has partial cover and
  // no excess. Nothing is deducted, and the reader has to be told why.
  order.record.result.vehicle.deductible_fullcoverage = 500
  calculateWith(order, undefined)
}

// The last value of a row is the number of places at which the notice must stand when the amounts
// are calculated. With amounts by hand, a single place is expected in both rows.
test.each([
  ['the rates name another excess for glass', waiveExcess, /another excess holds for this glass/g, 3],
  // Nothing is off the claim, which the summary doesn't tell then.
  ['only comprehensive cover has an excess', lackExcess, /excess is entered, but none for this kind of cover/g, 2],
])(
  'wherever the claim is told stands that %s, but only at the calculation beside amounts by hand',
  async (_, change, notice, places) => {
    // Without a hit this gives `undefined` and not 0, which still differs from the expected number
    // and fails the test.
    const count = async (prepare: (order: PrintOrder) => unknown) =>
      (await print('assessment-report', prepare)).match(notice)?.length
    const byHand = (order: PrintOrder) => {
      change(order)
      // The amounts are entered after `change`, which writes calculated ones to the record. The
      // other way round, the calculated claim would replace the one entered by hand.
      enterAmounts(order)
    }
    expect([await count(change), await count(byHand)]).toEqual([places, 1])
  },
)

/** The paint of this case was typed by hand, and is no estimate. */
function paintDoor({ world, record }: PrintOrder): void {
  const contracts = world.store.collection<Contract>('contract')
  const contract = selectedContract(world.store, record)!
  onTestFinished(() => void contracts.set(contract.id, contract))
  // The added door gives the contract paintwork that has to be calculated. Without it, removing
  // the paint type would have no effect on the amounts.
  const painted = { ...contract, positions: [...contract.positions, door('L')] }
  contracts.set(contract.id, { ...painted, result: calculate(painted) })
}

test.each<[string, (calculation: Calculation, order: PrintOrder) => unknown, RegExp]>([
  ['a price is missing', (calculation) => (calculation.lacks_amounts = true), /lack the price or the time/g],
  [
    'the paint type is',
    ({ repair_parameters }, order) => (paintDoor(order), delete repair_parameters.lacquerType),
    /paint costs are only an/g,
  ],
])('the report says that %s, as the app does', async (_, change, notice) => {
  // The unchanged report is checked first, so that the notice can be put down to the change and
  // not to the sample data.
  expect(await print('assessment-report')).not.toMatch(notice)
  // The change gets the first calculation of the copied record as well as the order, since one row
  // needs the record alone and the other also changes the contract in the store.
  const text = await print('assessment-report', (order) => change(order.record.calculations.calculations[0]!, order))
  expect(text.match(notice)).toHaveLength(3)
})

test.each<[string, number, (record: CaseRecord) => unknown]>([
  ['holds', 0, () => {}],
  ['is of another vehicle by now', 2, ({ vehicle_data }) => Object.assign(vehicle_data, { vehicle_submodel_code: 1 })],
  [
    'was replaced by amounts of the user',
    0,
    (record) => {
      record.vehicle_data.vehicle_submodel_code = 1
      // Marking every block of prices as entered says that the amounts are the user's own. The
      // valuation is then still of another vehicle, but none of its values is used, so there is
      // nothing to warn of.
      record.entered = Object.fromEntries(Object.keys(priceOfBlock).map((block) => [block, {}]))
    },
  ],
])('a valuation that %s is marked in the report at %i places', async (_, notices, change) => {
  const text = await print('assessment-report', ({ record }) => {
    const results = valuate(readyToValue(record))
    record.valuation.results = results
    writeCaseResults(record, results)
    // The change has to follow the valuing and the writing of results. Made earlier, the valuation
    // would already be of the changed vehicle and could not be out of date.
    change(record)
  })
  // `match` gives `null` when nothing is found, so the empty list is needed for the rows that
  // expect 0 places.
  expect(text.match(/valuation is out of date/g) ?? []).toHaveLength(notices)
})
