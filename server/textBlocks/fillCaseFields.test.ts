/*
 * Puts placeholders from `caseField` into markup, fills them for a case and compares the whole
 * text. The first tests share one record, built when the module loads. Tests that need other
 * figures change a clone of it, so none depends on what another has left behind. The last test
 * instead takes a sample case from a store in memory, because its claim has to follow a change of
 * the contract.
 */
import { expect, onTestFinished, test } from 'vitest'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { selectedContract } from '../results/amounts.ts'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import { newCaseRecord, type CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { caseField } from './caseFields.ts'
import { fillCaseFields } from './fillCaseFields.ts'

const record = newCaseRecord('1', { id: 'client' })
// The plate tries three things at once: "<" and ">" must be escaped, "$&" must not act as a
// replacement pattern, and the blank at the end must go. "Meilen" must not become the unit of the
// specified mileage, which is expected in km.
Object.assign(record.vehicle_data, {
  vehicle_plate_number: '<HH> $& 1 ',
  vehicle_first_registration: '2020-03-01',
  vehicle_mileage_read_unit_value: 'Meilen',
  vehicle_mileage_specified: 48200,
})
// The 0 is there to show that an amount of nothing is quoted as "0,00 EUR" and not as a gap.
Object.assign(record.result.calculation, {
  costs_repair_gross_zav: 1234.5,
  claims_amount_gross_zav: 934.5,
  reduced_market_value: 0,
})

// A unit is added only where the letter doesn't have it beside the value. In "1.234,50 Euro 0,00
// EUR" the "Euro" belongs to the amount before it, so the second amount still gets its own.
test.each([
  [caseField('vehicle/plate', 'en'), '&#60;HH&#62; $&#38; 1'],
  [caseField('vehicle/first_registration', 'de'), '01.03.2020'],
  [caseField('vehicle/mileage', 'de'), '48.200 km'],
  [`${caseField('vehicle/mileage', 'de')}&nbsp;${caseField('vehicle/mileage_unit', 'de')}`, '48.200&nbsp;km'],
  [`${caseField('vehicle/mileage', 'de')} km`, '48.200 km'],
  [`<strong>${caseField('vehicle/mileage', 'de')}</strong> km`, '<strong>48.200</strong> km'],
  [caseField('vehicle/mileage_unit', 'de'), 'km'],
  [caseField('result/repair_gross', 'de'), '1.234,50 EUR'],
  [caseField('result/claim_gross', 'de'), '934,50 EUR'],
  [caseField('result/reduced_value', 'de'), '0,00 EUR'],
  [`${caseField('result/repair_gross', 'de')}&nbsp;€,`, '1.234,50&nbsp;€,'],
  [`<strong>${caseField('result/repair_gross', 'de')}</strong> EUR,`, '<strong>1.234,50</strong> EUR,'],
  [
    `${caseField('result/repair_gross', 'de')} Euro ${caseField('result/reduced_value', 'de')}`,
    '1.234,50 Euro 0,00 EUR',
  ],
  [`von 5,- EUR ${caseField('result/repair_gross', 'de')}`, 'von 5,- EUR 1.234,50 EUR'],
  [`zu <b>€</b>&nbsp;${caseField('result/repair_gross', 'de')}`, 'zu <b>€</b>&nbsp;1.234,50'],
  [caseField('parties/owner', 'de'), '–'],
  ['<var title="a > b" data-xpath="gone" class="qv-case-data">Gone</var>', '–'],
  ['<var>x</var>', '<var>x</var>'],
])('%s becomes %s', (markup, value) => {
  // Twice in one paragraph, so that each placeholder is replaced and has a neighbour whose unit it
  // must not take for its own.
  expect(fillCaseFields(`<p>${markup} ${markup}</p>`, { record, language: 'de' })).toBe(`<p>${value} ${value}</p>`)
})

test('in a Swiss letter the currency stands in front of an amount, if its writer has put it there', () => {
  const amount = caseField('result/repair_gross', 'de')
  const letter = { record, language: 'de', currency: 'CHF' } as const
  // The first two amounts find "CHF" and "Fr." directly in front and add nothing. Before the third
  // stands only a comma, so it gets the code behind it.
  expect(fillCaseFields(`CHF ${amount}, Fr. ${amount}, ${amount}`, letter)).toBe(
    "CHF 1'234.50, Fr. 1'234.50, 1'234.50 CHF",
  )
})

test('a letter on a total loss quotes its claim, worked out or agreed, and no diminution in value', () => {
  const lost = structuredClone(record)
  lost.result.vehicle.total_loss_code = 'ECONOMIC'
  const claim = caseField('result/claim_gross', 'de')
  lost.result.calculation.claims_amount_gross_zav = 800
  expect(fillCaseFields(claim, { record: lost, language: 'de' })).toBe('800,00 EUR')
  const diminution = caseField('result/reduced_value', 'de')
  lost.result.calculation.reduced_market_value = 300
  // The record has 300, but the letter shows a gap.
  expect(fillCaseFields(diminution, { record: lost, language: 'de' }), 'of a repair').toBe('–')
  // From here on the agreed 700 counts, although the 800 worked out before is still in the record.
  lost.calculation_values_source = 'MANUAL'
  lost.result.calculation.claims_amount_gross = 700
  expect(fillCaseFields(claim, { record: lost, language: 'de' })).toBe('700,00 EUR')
})

test('the value of a vehicle is quoted without tax, too, where its owner deducts it', () => {
  const lost = structuredClone(record)
  // The salvage value brings its net amount along. The replacement value has none, so its 10,000
  // must be worked out: 11,900 / 1.19.
  Object.assign(lost.result.vehicle, { tax_percentage: 19, price_salvage_gross: 1190, price_salvage_net: 1000 })
  Object.assign(lost.result.valuation, { replacement_value_tax_type: 'regular', replacement_value_gross: 11_900 })
  const markup = `${caseField('result/replacement_value', 'de')}, ${caseField('result/salvage_value', 'de')}`
  const quoted = () => fillCaseFields(markup, { record: lost, language: 'de' })
  expect(quoted()).toBe('11.900,00 EUR, 1.190,00 EUR')
  lost.result.vehicle.tax_deduction = true
  expect(quoted()).toBe('11.900,00 EUR (10.000,00 EUR ohne MwSt.), 1.190,00 EUR (1.000,00 EUR ohne MwSt.)')
  lost.result.valuation.replacement_value_tax_type = 'neutral'
  // The comma right behind "EUR" proves that the replacement value has lost its remark; what
  // follows for the salvage value is left open.
  expect(quoted()).toMatch(/^11\.900,00 EUR, /)
})

test('a claim that is quoted says after which excess it is', () => {
  const store = new Store(':memory:')
  // Registered before the first expectation, so the store is closed even if one fails.
  onTestFinished(() => store.close())
  fillWithSamples(store)
  const quoted = (): string => {
    // Read afresh at each call, since a record fetched earlier is a copy that wouldn't show the
    // recalculated claim.
    const vans = store.collection<CaseRecord>('case').get(sampleCaseId(5))!
    return fillCaseFields(caseField('result/claim_gross', 'de'), { record: vans, language: 'de' })
  }
  expect(quoted()).toBe('9.102,54 EUR')
  const { id } = selectedContract(store, store.collection<CaseRecord>('case').get(sampleCaseId(5))!)!
  changeContract(store, id, ({ insurance }) =>
    Object.assign(insurance, { coverType: '2', deductible: { amount: 300 } }),
  )
  recalculateContract(store, id)
  // 9,102.54 less the excess of 300.
  expect(quoted()).toBe('8.802,54 EUR (nach 300,00 EUR Selbstbeteiligung)')
})
