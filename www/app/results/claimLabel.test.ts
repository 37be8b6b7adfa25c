/*
 * Checks which label a claim gets, judged by how its amount comes about from the repair costs,
 * betterment and an excess. Each row of the first table states amounts from which exactly one
 * account of the deductions follows. The later tests add the type of claim, amounts that were
 * agreed on, and the question whether an excess is worth mentioning at all.
 */
import { expect, test } from 'vitest'
import { claimLabel, concernsExcess } from './claimLabel.ts'

/**
 * Less the 35.13 this leaves 499.30, the amount from which many rows start; `whole` has no such
 * deduction and starts from 534.43.
 */
const repair = { costs_repair_net: 534.43, costs_appreciation: 35.13, costs_previous_damage: 0 }
const whole = { ...repair, costs_appreciation: 0 }
const fullcoverage = { deductible_fullcoverage: 300 }

// The sums tell the rows apart. 499.30 still lacks the excess of 300, while 199.30 has it off.
// 34.43 is 534.43 less 500, so an excess other than the 300 was deducted. 184.43 is 534.43 less 50
// and less 300, so both are off. With an excess of 1000 the claim ends at 0 and not below.
test.each<[string, Record<string, number>, Record<string, unknown>, string]>([
  [
    'an excess of the results is still to come off',
    { ...repair, claims_amount_net: 499.3 },
    fullcoverage,
    'claimBeforeExcess',
  ],
  [
    'also in percent, beside betterment',
    { ...repair, claims_amount_net: 449.3, appreciation_net: 50 },
    { deductible_percentage: '10' },
    'claimBeforeExcess',
  ],
  ['also where nothing is deducted', { ...whole, claims_amount_net: 534.43 }, fullcoverage, 'wholeBeforeExcess'],
  ['one of the web is off', { ...repair, claims_amount_net: 199.3 }, fullcoverage, 'claim'],
  [
    'and so beside betterment that is only stated',
    { ...repair, claims_amount_net: 199.3, appreciation_net: 50 },
    fullcoverage,
    'claim',
  ],
  [
    'another than that of the results is off',
    { ...whole, claims_amount_net: 34.43 },
    fullcoverage,
    'claimAfterOtherExcess',
  ],
  [
    'also beside deductions',
    { ...repair, claims_amount_net: 49.3, appreciation_net: 50 },
    { deductible_fullcoverage: 500 },
    'claimAfterOtherExcess',
  ],
  [
    'that of the results and betterment are off',
    { ...whole, claims_amount_net: 184.43, appreciation_net: 50 },
    fullcoverage,
    'claim',
  ],
  [
    'a repair costs less than the excess',
    { ...whole, claims_amount_net: 0 },
    { deductible_fullcoverage: 1000 },
    'claimAfterExcess',
  ],
  ['it alone is off', { ...whole, claims_amount_net: 234.43 }, {}, 'claimAfterExcess'],
  ['nobody names one', { ...repair, claims_amount_net: 499.3 }, { deductible_partialcoverage: 0 }, 'afterDeductions'],
  [
    'nor is one off beside betterment',
    { ...whole, claims_amount_net: 484.43, appreciation_net: 50 },
    {},
    'afterDeductions',
  ],
])('%s', (_, amounts, vehicle, label) => {
  // The same amounts under names with 'result_' in front must lead to the same label, so each row
  // is checked in both forms.
  const ofCalculation = Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [`result_${name}`, amount]))
  const record = { result: { vehicle }, calculation_values_source: 'ZAV' }
  const key = `calculation.${label}`
  expect([claimLabel(amounts, record), claimLabel(ofCalculation, record)]).toEqual([key, key])
})

// The excess of 300 is one for full cover. It counts for type '20' and where no type is known; for
// '10' and '30' the same 499.30 is only an amount after deductions.
test('only an excess for the cover of the claim is still to come off', () => {
  const result = { vehicle: fullcoverage }
  const labelFor = (claim_type_id?: string) =>
    claimLabel({ ...repair, claims_amount_net: 499.3 }, { admin_data: { claim_type_id }, result })
  expect(['10', '20', '30', undefined].map(labelFor)).toEqual([
    'calculation.afterDeductions',
    'calculation.claimBeforeExcess',
    'calculation.afterDeductions',
    'calculation.claimBeforeExcess',
  ])
})

test('a claim that was agreed on is not said to be less by an excess, unless it is just that', () => {
  // These two differ by 150, which is the excess that the calculation itself took off.
  const calculated = { costs_repair_net_zav: 700, claims_amount_net_zav: 550 }
  const labelFor = (claims_amount_net: number) =>
    claimLabel(
      { ...whole, ...calculated, claims_amount_net },
      { result: { vehicle: fullcoverage }, calculation_values_source: 'MANUAL' },
    )
  // 400 is 134.43 below the repair costs, which is no known excess, so the label stays neutral.
  // 234.43 is 300 below them, the excess of the results, and 384.43 is 150 below, that of the
  // calculation.
  expect([400, 234.43, 384.43].map(labelFor)).toEqual([
    'results.group.claims_amount',
    'calculation.claimAfterExcess',
    'calculation.claimAfterOtherExcess',
  ])
})

// Type '10' alone rules an excess out, but one that was entered overrides this; an unknown type is
// treated as if there could be one.
test.each([
  ['10', {}, false],
  ['10', { deductible_fullcoverage: 300 }, true],
  ['20', {}, true],
  [undefined, {}, true],
])(
  'what becomes of an excess is said where there can be one, or somebody has entered it: %s %o',
  (type, vehicle, isSaid) => {
    expect(concernsExcess({ admin_data: { claim_type_id: type }, result: { vehicle } })).toBe(isSaid)
  },
)
