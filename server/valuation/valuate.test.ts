/*
 * Checks the valuation on sample cases held in memory, without a server. A test takes a deep copy
 * of a sample, overwrites a few fields and compares the outcome with fixed amounts, with the
 * unchanged sample or with a second copy that reaches the same state another way. Besides full
 * valuations it covers estimates made before the first one, the notice that stored values are
 * outdated, the choice of taxation and the list of missing entries. The samples are dated today,
 * so most expectations are ratios, directions or equalities that hold on whatever day the tests
 * run.
 */
import dayjs from 'dayjs'
import { describe, expect, test } from 'vitest'
import { cents } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { createCases } from '../sampleCases/cases.ts'
import type { BodyRecord } from '../vehicleCatalogue/bodies.ts'
import type { Fields } from './amounts.ts'
import { estimate, outdatedValuesIn, priceWhenNew, writeCaseResults } from './caseResults.ts'
import { detailsOf, followDetails } from './entries.ts'
import { noteSource } from './repairCosts.ts'
import { requirementsOf } from './requirements.ts'
import { readyToValue } from './testing/readyToValue.ts'
import { tradeMarginOf, valuate } from './valuate.ts'

const samples = createCases().map(readyToValue)
/**
 * A negative number leads into the future: daysAgo(-9) is nine days from now.
 */
const daysAgo = (days: number): string => dayjs().subtract(days, 'day').format('YYYY-MM-DD')

/**
 * The copy keeps the shared samples unchanged from test to test. Object.assign is shallow, so a
 * nested entry such as vehicle_equipment: {} replaces the whole list of the sample and is not
 * merged into it.
 */
function caseWith(valuation: Fields = {}, vehicle: Fields = {}, number = 'HH-4102'): CaseRecord {
  const record = structuredClone(samples.find(({ admin_data }) => admin_data.case_no === number)!)
  Object.assign(record.valuation, valuation)
  Object.assign(record.vehicle_data, vehicle)
  return record
}
const totalOf = (record: CaseRecord): number => valuate(record).total_gross
const usual = totalOf(caseWith())
/**
 * Returns the item inside the record, not a copy, so that a test can select it or take its price
 * away.
 */
const itemOf = ({ vehicle_data }: CaseRecord, id: number) =>
  vehicle_data.vehicle_equipment!.optional!.find(({ zav_id }) => zav_id === id)!

test('the sample cases come out near their replacement values', () => {
  const valued = samples.filter(({ result }) => result.valuation.replacement_value_gross)
  // A loop over an empty list would pass, so at least six samples must have a value to compare
  // with.
  expect(valued.length).toBeGreaterThan(5)
  for (const record of valued) {
    const ratio = valuate(record).sales_price_gross / Number(record.result.valuation.replacement_value_gross)
    // Less than 20 percent off in either direction: for a stored 20,000 the outcome has to lie
    // between 16,000 and 24,000.
    expect(Math.abs(ratio - 1), record.admin_data.case_no).toBeLessThan(0.2)
  }
})

test.each<[string, Fields, Fields, number]>([
  ['more kilometres', {}, { vehicle_mileage_read: 90_000 }, -1],
  ['more owners', {}, { vehicle_count_owner: 3 }, -1],
  [
    'previous owners, before the owners are entered',
    {},
    { vehicle_count_owner: null, vehicle_count_previous_owner: 2 },
    -1,
  ],
  ['owners that nobody knows', {}, { vehicle_count_owner_unknown: true }, -1],
  ['a very good condition', {}, { vehicle_state_zav_code: '1' }, 1],
  ['an accident', { accident_damage_code: 'REPAIRED' }, {}, -1],
  ['an earlier valuation date', { date: daysAgo(200) }, {}, 1],
  ['a decrease, entered with a minus', { decrease_in_value_gross: -300 }, {}, -1],
  ['a correction that the assessor has not taken over', { mileage_correction: -900 }, {}, 0],
  ['a correction that he has', { mileage_correction: -900, mileage_correction_sel: 'ASSESSOR' }, {}, -1],
])('%s', (_, valuation, vehicle, direction) => {
  // Just the direction is compared, so the tables may be adjusted without touching these rows. The
  // decrease of -300 still lowers the total, because its amount is taken without sign and then
  // subtracted.
  expect(Math.sign(totalOf(caseWith(valuation, vehicle)) - usual)).toBe(direction)
})

test('until a valuation date is entered, a vehicle is valued as on the day of its loss, however late', () => {
  const record = caseWith({ date: null })
  record.admin_data.claim_date = daysAgo(200)
  expect(valuate(record)).toEqual(valuate(caseWith({ date: daysAgo(200) })))
})

test('who enters that nothing is deducted for repairs deducts nothing, whatever a calculation comes to', () => {
  const record = caseWith({ repair_costs: 0 })
  const { calculation } = record.result
  calculation.costs_repair_net_zav = 0
  // The source is noted while entry and calculation both stand at 0. The later rise to 2600 must
  // not push the typed 0 aside, which shows that 0 counts as an entry and not as an empty field.
  noteSource(record)
  calculation.costs_repair_net_zav = 2600
  expect(valuate(record).repair_costs).toBe(0)
})

test('a manual valuation adds up what was entered, then margin and taxation follow', () => {
  const entries = { service: 'ZAV_MANUAL', base_price: 10_000, mileage_correction_gross: -400, repair_costs: 500 }
  const record = caseWith({ ...entries, increase_in_value_gross: 730 }, { vehicle_equipment: {}, vehicle_axle: {} })
  // The net base price becomes 11,900 with 19 percent; less 400 and plus 730 that makes 12,230,
  // rounded to 12,250. The net price is 12,250 / 1.02, as this case is taxed differentially. The
  // repair costs of 500 net take off 595.
  expect(valuate(record)).toMatchObject({
    total_gross: 12_230,
    sales_price_gross: 12_250,
    sales_price: 12_009.8,
    margin_gross: 1950,
    purchase_price_gross: 12_250 - 1950 - 595,
  })

  Object.assign(record.valuation, { values_source: 'ASSESSOR', sales_price_other: 10_000, tax_type_doc: 'regular' })
  Object.assign(record.valuation, { margin_sel: 'ASSESSOR', margin_assessor: 1000, gross_values: false })
  // Now the entries are net under regular taxation: 10,000 becomes 11,900 and the margin of 1000
  // becomes 1190. With repair costs of 595 the purchase price is 10,115 gross, which is 8500 net.
  expect(valuate(record)).toMatchObject({ sales_price_gross: 11_900, purchase_price: 8500 })
  const margin = { margin_percentage: 10, margin_assessor: 1000, margin_assessor_gross: 1190 }
  // Both directions have to meet: 1190 of 11,900 is 10 percent, and 10 percent of 11,900 is 1190,
  // or 1000 net.
  expect(tradeMarginOf(record, { margin: 1000 })).toEqual(margin)
  expect(tradeMarginOf(record, { percentage: 10 })).toEqual(margin)
})

test.each([
  ['net', false, 5800],
  ['gross', true, 5000],
] as const)(
  'a %s line of an increase in value stays what it is under another tax rate',
  (side, gross_values, gross) => {
    // The computed key comes last so that it overwrites the null of its side; the other side stays
    // empty until followDetails has run.
    const line = { description: 'Battery', net: null, gross: null, [side]: 5000 }
    const record = caseWith({ gross_values, increase_in_details: [line] })
    record.result.vehicle.tax_percentage = 19
    followDetails(record, ['increase_in_details'])
    // The rate changes after the line was followed up at 19 percent. The net line then gives 5000
    // × 1.16 = 5800, while the gross one keeps its 5000.
    record.result.vehicle.tax_percentage = 16
    expect(detailsOf(record, 'increase')).toMatchObject([{ gross }])
    expect(valuate(record).increase_in_value_gross).toBe(gross)
  },
)

test('without a tax rate in the case the country’s holds, and zero is a rate', () => {
  const netNewPrice = (tax_percentage: number | null): number => {
    const record = caseWith()
    record.result.vehicle.tax_percentage = tax_percentage
    const { original_price, original_price_gross } = valuate(record)
    return original_price / original_price_gross
  }
  // Without a rate the ratio is 1 / 1.19, so multiplying by 1.19 gives 1; at a rate of 0 net
  // equals gross. Rounding to four places removes what the cents leave over.
  expect([netNewPrice(null) * 1.19, netNewPrice(0)].map((part) => Math.round(part * 1e4) / 1e4)).toEqual([1, 1])
})

test('an extra counts once, also when its package is fitted', () => {
  const [both, onlyPackage] = [caseWith(), caseWith()]
  for (const record of [both, onlyPackage]) itemOf(record, 302).selected = true
  itemOf(onlyPackage, 205).selected = false
  // Item 205 is deselected in one record only, so equal totals mean that it adds nothing of its
  // own beside 302. The next check rules out that 302 is simply ignored.
  expect(totalOf(both)).toBe(totalOf(onlyPackage))
  expect(totalOf(both)).toBeGreaterThan(usual)
})

test('mounted tyres count against half-worn ones, a second set in full', () => {
  const axle = (depth: number, dimension = '205/55 R16') => ({
    dimension,
    price: 100,
    tread_depth_left_outer: depth,
    tread_depth_right_outer: depth,
  })
  const tyres = (vehicle_axle: object) => valuate(caseWith({}, { vehicle_axle })).tires_correction_gross
  // Their prices are without tax.
  expect(tyres({ mounted: [axle(1)] })).toBe(-119)
  // From 8 mm new to 1.6 mm worn, 4.8 mm is exactly half and adds nothing. The unmounted pair is
  // new and counts in full: 200 net, so 238.
  expect(tyres({ mounted: [axle(4.8)], unmounted: [axle(8)] })).toBe(238)
  // Those of a lorry have twice the tread when they are new.
  for (const size of ['315/80 R22.5 156L', '385/65-22,5']) expect(tyres({ mounted: [axle(8.8, size)] })).toBe(0)
  // The catalogue's winter tyre begins with 9 mm.
  expect(tyres({ unmounted: [{ ...axle(5.3), tire_id: '7321' }] })).toBe(119)
})

test('before its first valuation a lorry is worth what it is with its body, unless that is left out', () => {
  const record = caseWith({}, {}, 'W-0298')
  const whole = estimate(record)
  // The estimate has to be written first, since outdatedValuesIn judges the values stored in the
  // case. Right after writing, none may be outdated.
  writeCaseResults(record, whole)
  expect(outdatedValuesIn(record)).toEqual([])
  record.vehicle_data.vehicle_truck_bodies![0]!.valuation = { valuate: false }
  expect(outdatedValuesIn(record)).toContain('replacement_value_gross')
  expect(whole.total_gross - estimate(record).total_gross).toBeGreaterThan(15_000)
})

test('before its first valuation a vehicle is worth what it was on the day of the loss, unless another day is chosen', () => {
  const valueOf = (claim_date: string | null, date: string | null = null): number => {
    const record = caseWith({ date })
    record.admin_data.claim_date = claim_date
    return estimate(record).total_gross
  }
  // The day of the loss and the same day chosen by hand give one value. Where both are set the
  // chosen day wins, and without either it is today.
  expect(valueOf(daysAgo(60))).toBe(valueOf(null, daysAgo(60)))
  expect(valueOf(daysAgo(60))).toBeGreaterThan(valueOf(daysAgo(60), daysAgo(0)))
  expect(valueOf(null)).toBe(valueOf(null, daysAgo(0)))

  const record = caseWith({ date: null })
  record.admin_data.claim_date = daysAgo(60)
  writeCaseResults(record, estimate(record))
  expect(outdatedValuesIn(record)).toEqual([])
  record.admin_data.claim_date = daysAgo(160)
  expect(outdatedValuesIn(record)).toContain('replacement_value_gross')
})

test('the price when new has the extras and bodies that the value has, and in a manual valuation what was entered', () => {
  const record = caseWith({}, {}, 'W-0298')
  const body = record.vehicle_data.vehicle_truck_bodies![0]!
  const [box, aggregate] = [36_500, 15_800]
  const whole = priceWhenNew(record)!
  body.valuation = { valuate: true, original_price_gross: 40_000 }
  // Only the price of the box is replaced, so the whole rises by 3500; its aggregate still counts.
  // Leaving the body out below takes off both, 52,300 together.
  expect(priceWhenNew(record)).toBe(whole - box + 40_000)
  body.valuation = { valuate: false }
  expect(priceWhenNew(record)).toBe(whole - box - aggregate)

  const entries = { service: 'ZAV_MANUAL', original_price_without_equipment_gross: 71_500 }
  expect(priceWhenNew(caseWith(entries, { vehicle_locked: false, vehicle_equipment: {} }))).toBe(71_500)
})

test('the base value that an assessor gives a body counts as it is, whatever he says of its condition', () => {
  const record = caseWith({ service: 'ZAV_MANUAL' }, {}, 'W-0298')
  const body = record.vehicle_data.vehicle_truck_bodies![0]!
  const part = { state_zav_code: '4', accident_damage_code: 'REPAIRED' }
  // The empty equipment keeps extras from adding to the 20,000. Condition and repaired damage are
  // set on body and aggregate alike, and neither may reduce the sum of 25,000.
  Object.assign(body, { equipment: {}, valuation: { ...part, valuate: true, base_price_gross: 20_000 } })
  body.aggregate.valuation = { ...part, base_price_gross: 5000 }
  expect(valuate(record).bodies_value_gross).toBe(25_000)
})

test('a haulier is paid a lorry without its full tax, unless another taxation is chosen', () => {
  const lorry = valuate(caseWith({}, {}, 'W-0298'))
  expect(lorry).toMatchObject({ tax_type: 'regular', sales_price: cents(lorry.sales_price_gross / 1.2) })
  const bySecondHand = valuate(caseWith({ tax_type_doc: 'differential' }, {}, 'W-0298'))
  // Dividing the first lorry's gross price shows that the taxation changes the net side alone:
  // 12,240 gross would be 10,200 net at 20 percent and 12,000 at 2 percent.
  expect(bySecondHand.sales_price).toBe(cents(lorry.sales_price_gross / 1.02))
})

/**
 * Without a day of loss the day on which the case was opened decides the age. This one lies just
 * over three years after the registration used below.
 */
const isOld = { claim_date: null, creation_date: '2026-12-01' }
test.each<[string, string, Fields, Fields, string, Fields?]>([
  ['a van of a company', 'BR-77', { tax_deduction: true }, {}, 'regular'],
  ['a young car', 'HH-4102', {}, {}, 'regular'],
  ['one that was three years old at the loss', 'HH-4102', {}, { claim_date: '2026-12-01' }, 'differential24'],
  [
    'one that was that young when its case was opened',
    'HH-4102',
    {},
    { ...isOld, creation_date: '2026-03-01' },
    'regular',
  ],
  ['one of twelve years', 'HH-4102', {}, { claim_date: '2035-12-01' }, 'neutral'],
  [
    'an old car that a company sells',
    'HH-4102',
    { tax_deduction: true },
    isOld,
    'regular',
    { zav_valueindication: 'ValuesDealerProcurementPrice' },
  ],
  ['an Austrian car of a company', 'W-0298', { tax_deduction: true }, {}, 'regular'],
  ['that of a private owner', 'W-0298', { tax_deduction: false }, {}, 'differential'],
])('%s is valued with the tax by which such vehicles are sold', (_, number, owner, claim, taxation, entries = {}) => {
  // Registration and claim are fixed dates, so the ages do not move with today: about two years
  // and three months by default, three years in December 2026, twelve in December 2035.
  const [registered, type] = ['2023-11-20', number === 'W-0298' ? { vehicle_type_code: 1 } : {}]
  const record = caseWith(entries, { vehicle_first_registration: registered, ...type }, number)
  // Removed so that the expected taxation cannot come from the one the sample brings along.
  delete record.result.valuation.replacement_value_tax_type
  Object.assign(record.result.vehicle, owner)
  // The row's own dates come after the default, so that a claim_date of null takes it away again.
  Object.assign(record.admin_data, { claim_date: '2026-03-01', ...claim })
  expect(valuate(record).tax_type).toBe(taxation)
})

test('a body adds to the lorry once it is chosen', () => {
  const record = caseWith({}, {}, 'W-0298')
  const without = totalOf(record)
  record.vehicle_data.vehicle_truck_bodies![0]!.valuation = { valuate: true }
  const { bodies, total_gross } = valuate(record)
  expect(bodies).toMatchObject([{ title: expect.stringContaining('Deep-freeze box') }])
  expect(bodies[0]!.value_gross).toBeGreaterThan(15_000)
  // The difference of two totals may carry a tiny floating-point error, hence the comparison to
  // within half a cent.
  expect(total_gross - without).toBeCloseTo(bodies[0]!.value_gross)

  const { vehicle_data: data } = record
  const [{ aggregate }] = data.vehicle_truck_bodies as [BodyRecord]
  // Somebody looks whether it is another model.
  aggregate.locked = false
  expect(valuate(record).bodies).toEqual(bodies)
  const ofFlatbed = () => {
    Object.assign(data.vehicle_truck_bodies![0]!, { body_type_code: 10 })
    return valuate(record).bodies[0]!.value_gross
  }
  // Measured while the aggregate still has its model. If deleting the model changes nothing, this
  // body type takes no account of an aggregate.
  const withUnusedAggregate = ofFlatbed()
  delete aggregate.model_code
  expect(ofFlatbed()).toBe(withUnusedAggregate)
  // The body is still marked to be valued, but with this vehicle type it no longer counts.
  data.vehicle_type_code = 1
  expect(valuate(record).bodies).toEqual([])
})

describe('what is missing', () => {
  // A requirement without a message leaves a blank at the end of the joined text, which trim
  // removes.
  const named = (record: CaseRecord, target: 'VALUATION' | 'TECHNICAL_VALUATION' = 'VALUATION') =>
    requirementsOf(record, target).map(({ location, field, message }) => [location, field, message].join(' ').trim())
  const miles = { vehicle_mileage_read_unit_code: 'mi' }

  // The lists are complete, so an additional requirement fails a row as well. A mileage of 0
  // counts as missing, and '2+' previous owners cannot be counted. A manual valuation asks neither
  // for the unit nor for the registration, but for the price when new.
  test.each<[Fields, Fields, string[]]>([
    [{}, {}, []],
    [{ date: null }, { vehicle_mileage_read: 0 }, ['VALUATION valuation_date', 'VALUATION mileage']],
    [{ date: '2001-01-01' }, {}, ['VALUATION valuation_date TOO_LOW']],
    [{}, { vehicle_first_registration: daysAgo(-9) }, ['VALUATION vehicle_first_registration TOO_HIGH']],
    [{}, { vehicle_first_registration: '2001-01-01' }, ['VALUATION vehicle_first_registration TOO_LOW']],
    [{}, { vehicle_count_owner: null, vehicle_count_previous_owner: 1 }, []],
    [{}, { vehicle_count_owner: null, vehicle_count_previous_owner: '2+' }, ['VALUATION count_owner']],
    [{}, { vehicle_count_owner: null, vehicle_count_owner_follows: false }, ['VALUATION count_owner']],
    [{}, { vehicle_locked: false }, ['VALUATION vehicle_identification']],
    [{}, { vehicle_model_code: null }, ['VALUATION vehicle_identification NO_MARKET']],
    [{}, miles, ['VALUATION mileage UNIT']],
    [
      { service: 'ZAV_MANUAL', base_price_gross: 1 },
      { ...miles, vehicle_first_registration: null },
      ['VALUATION valuation_original_price_without_equipment'],
    ],
    [
      {},
      { vehicle_axle: { mounted: [{ tire_title: 'Eco', tread_depth_left_outer: 4, tread_depth_right_outer: 0 }] } },
      ['AXLE price'],
    ],
  ])('with %j and %j', (valuation, vehicle, missing) => {
    expect(named(caseWith(valuation, vehicle))).toEqual(missing)
  })

  test('of a lorry, the identification of a body that is to be valued', () => {
    expect(named(caseWith({}, { vehicle_truck_bodies: [{ valuation: { valuate: true } }] }, 'W-0298'))).toEqual([
      'HGV body_identification',
    ])
  })

  test('an extra without a price is pointed out, but stops no run', () => {
    const record = caseWith()
    // The extra is still fitted, it merely has no price. The plain valuation accepts that, and the
    // technical one names it.
    delete itemOf(record, 101).new_price
    expect(named(record)).toEqual([])
    expect(named(record, 'TECHNICAL_VALUATION')).toEqual(['EQUIPMENT valuation_original_price'])

    const lorry = caseWith({}, {}, 'W-0298')
    const [body] = lorry.vehicle_data.vehicle_truck_bodies as [BodyRecord]
    // The extra belongs to the body, so its missing price matters only once that body is to be
    // valued, as the two checks below show.
    Object.assign(body.equipment.optional![0]!, { selected: true, new_price: undefined })
    expect(named(lorry, 'TECHNICAL_VALUATION')).toEqual([])
    body.valuation = { valuate: true }
    expect(named(lorry, 'TECHNICAL_VALUATION')).toEqual(['EQUIPMENT valuation_original_price'])
  })
})
