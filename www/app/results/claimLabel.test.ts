import { expect, test } from 'vitest'
import { claimLabel } from './claimLabel.ts'

const repair = { costs_repair_net: 534.43, costs_appreciation: 35.13, costs_previous_damage: 0 }

test.each<
  [string, Record<string, number>, Record<string, unknown>, 'calculation.claim' | 'calculation.claimBeforeExcess']
>([
  [
    'an excess of the results is still to come off',
    { claims_amount_net: 499.3 },
    { deductible_fullcoverage: 300 },
    'calculation.claimBeforeExcess',
  ],
  [
    'also in percent, beside betterment',
    { claims_amount_net: 449.3, appreciation_net: 50 },
    { deductible_percentage: '10' },
    'calculation.claimBeforeExcess',
  ],
  ['one of the web is off', { claims_amount_net: 199.3 }, { deductible_fullcoverage: 300 }, 'calculation.claim'],
  [
    'and so beside betterment that is only stated',
    { claims_amount_net: 199.3, appreciation_net: 50 },
    { deductible_fullcoverage: 300 },
    'calculation.claim',
  ],
  ['the results name none', { claims_amount_net: 499.3 }, { deductible_partialcoverage: 0 }, 'calculation.claim'],
])('%s', (_, claim, vehicle, label) => {
  const amounts = { ...repair, ...claim }
  const ofCalculation = Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [`result_${name}`, amount]))
  const record = { result: { vehicle } }
  expect([claimLabel(amounts, record), claimLabel(ofCalculation, record)]).toEqual([label, label])
})

test('only an excess for the cover of the claim is still to come off', () => {
  const result = { vehicle: { deductible_fullcoverage: 300 } }
  const labelFor = (claim_type_id?: string) =>
    claimLabel({ ...repair, claims_amount_net: 499.3 }, { admin_data: { claim_type_id }, result })
  expect(['10', '20', '30', undefined].map(labelFor)).toEqual([
    'calculation.claim',
    'calculation.claimBeforeExcess',
    'calculation.claim',
    'calculation.claimBeforeExcess',
  ])
})
