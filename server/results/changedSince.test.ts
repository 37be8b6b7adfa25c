/** A remark says what has changed since somebody entered an amount, also where its figures were known only later. */
import { expect, test } from 'vitest'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { freshSampleCase } from '../testing/sampleCase.ts'
import { doubtsAboutResults } from './doubts.ts'

const { id, store, stored, contract, request, edit } = freshSampleCase()

/**
 * Reduces a remark to the amount and the figure that has changed, and skips doubts without such a
 * change.
 */
const remarks = () =>
  doubtsAboutResults(store(), stored()).flatMap(({ since }) => (since ? [[since.amount, since.figure]] : []))
function repairAt(price: number): void {
  changeContract(store(), contract().id, ({ positions }) => void (positions[0]!.price = price))
  recalculateContract(store(), contract().id)
}

// The last column is the figure that the entry depends on: a claim on the loss, a diminution on
// the repair cost, and the decision on a total loss on whether the repair is dearer than the
// vehicle.
test.each([
  ['calculation/claims_amount_gross', 900, 'loss'],
  ['calculation/reduced_market_value', 250, 'repairCost'],
  ['vehicle/total_loss_code', 'NONE', 'isDearer'],
])('%s, entered before the first calculation, goes by what that finds', (entry, value, figure) => {
  const { selected } = stored().calculations
  // Without a selected calculation these figures are not known while the amount is entered.
  edit({ 'calculations/selected': null })
  edit({ calculation_values_source: 'MANUAL' })
  edit({ [`result/${entry}`]: value })
  edit({ 'calculations/selected': selected })
  // A figure that becomes known for the first time has not changed. From here on it is the one to
  // compare with, so the dearer repair below is noticed.
  expect(remarks()).toEqual([])
  repairAt(30_000)
  expect(remarks()).toEqual([[entry.split('/')[1], figure]])
  edit({ still_right: entry.split('/')[1] })
  expect(remarks()).toEqual([])
})

test('an excess is no other by the first calculation, nor while there is none', () => {
  const { selected } = stored().calculations
  changeContract(store(), contract().id, ({ insurance }) => void (insurance.coverType = '2'))
  edit({ 'result/vehicle/deductible_fullcoverage': 300 })
  edit({ 'calculations/selected': null })
  edit({ calculation_values_source: 'MANUAL' })
  edit({ 'result/calculation/claims_amount_gross': 900 })
  // Selecting the calculation makes the excess known, and deselecting it takes it away again.
  // Neither is a change of the excess.
  for (const calculation of [selected, null]) {
    edit({ 'calculations/selected': calculation })
    expect(remarks()).toEqual([])
  }
  edit({ 'calculations/selected': selected })
  // Now there is a figure on both sides, 300 and 500, and the remark is due.
  edit({ 'result/vehicle/deductible_fullcoverage': 500 })
  expect(remarks()).toEqual([['claims_amount_gross', 'excess']])
})

// Only a decision against a total loss is questioned by the first calculation, when that finds the
// repair dearer. An "ECONOMIC" with cheap parts passes, since no dearer repair has become a
// cheaper one.
test.each([
  ['NONE', 30_000, [['total_loss_code', 'isDearer']]],
  ['NONE', 100, []],
  ['ECONOMIC', 30_000, []],
  ['ECONOMIC', 100, []],
])(
  'who has decided "%s" before the first calculation is asked if that says otherwise: parts at %d',
  (code, price, expected) => {
    const { selected } = stored().calculations
    // The price is calculated before the calculation is deselected, so selecting it again reveals
    // the finished result at once.
    repairAt(price)
    edit({ 'calculations/selected': null })
    edit({ 'result/vehicle/total_loss_code': code })
    edit({ 'calculations/selected': selected })
    expect(remarks()).toEqual(expected)
  },
)

const typeValue = (name: string) => edit({ [`result/valuation/${name}`]: 14_000 })
test.each([
  ['replacement_value_gross', typeValue],
  ['purchase_price_gross', typeValue],
  ['accident_damage_code', () => request('getValuationResults', 'POST', { parameters: { caseID: id } })],
])(
  'a value, typed or found, is that of a vehicle without the earlier damage that is entered after it: %s',
  (name, enter) => {
    enter(name)
    expect(remarks()).toEqual([])
    edit({ 'vehicle_data/vehicle_damage_unrepaired': 'Scratched door' })
    // Looks for this remark among possible others, since earlier damage may concern more than one
    // amount.
    expect(remarks()).toContainEqual([name, 'earlierDamage'])
    // This text says that none is known, and it counts like an empty entry, so the remark goes.
    edit({ 'vehicle_data/vehicle_damage_unrepaired': 'Keine bekannt' })
    expect(remarks()).toEqual([])
  },
)

// The agreed amount may be meant before or after the excess. The claim of 1400 fits an agreed
// 1400, and with an excess of 300 also 1700.
test.each([
  ['what is paid', null, 1400],
  ['the damage, before the excess', 300, 1700],
])(
  'a claim that is what the insurer has agreed to needs no remark when that is named after it: %s',
  (_, excess, agreed) => {
    // Merges into the insurance that is there, so the cover type set first stays when the
    // commitment follows.
    const insure = (more: object): unknown =>
      changeContract(store(), contract().id, ({ insurance }) => void Object.assign(insurance, more))
    insure({ coverType: '2' })
    edit({ 'result/vehicle/deductible_fullcoverage': excess })
    edit({ calculation_values_source: 'MANUAL' })
    edit({ 'result/calculation/claims_amount_gross': 1400 })
    insure({ commitmentToPay: agreed })
    expect(remarks()).toEqual([])
    // Neither 2000 nor 2000 less 300 is the claimed 1400, so both rows get the remark.
    insure({ commitmentToPay: 2000 })
    expect(remarks()).toEqual([['claims_amount_gross', 'agreed']])
  },
)

// In the first and third row the new price comes round to the decision, which needs no question.
// In the second a repair that was dearer no longer is, and that speaks against "ECONOMIC".
test.each([
  ['ECONOMIC', 100, 30_000, []],
  ['ECONOMIC', 30_000, 100, [['total_loss_code', 'isDearer']]],
  ['NONE', 30_000, 100, []],
])(
  'whoever has decided "%s" is asked only once the repair says otherwise: parts at %d, then at %d',
  (code, before, after, expected) => {
    // The first price must be in place before the decision, as it is the state that the second is
    // compared with.
    repairAt(before)
    edit({ 'result/vehicle/total_loss_code': code })
    repairAt(after)
    expect(remarks()).toEqual(expected)
  },
)

test('a claim goes by the parts that somebody has entered only until he enters the repair cost as a whole', () => {
  // Asks whether a doubt of whatever kind concerns the gross claim, not only one that names a
  // change.
  const toldOfClaim = (): boolean =>
    doubtsAboutResults(store(), stored()).some(({ amounts }) => amounts.includes('claims_amount_gross'))
  edit({ calculation_values_source: 'MANUAL' })
  edit({ 'result/calculation/costs_parts': 500 })
  repairAt(4000)
  expect(toldOfClaim()).toBe(true)
  // The whole cost takes the place of the entered parts, so their doubt no longer reaches the
  // claim.
  edit({ 'result/calculation/costs_repair_gross': 3000 })
  expect(toldOfClaim()).toBe(false)
})

test('whoever stands by a diminution that was worked out from older figures has entered it by that', () => {
  // The 720 were worked out from a repair cost of 100, which is not that of the calculation, hence
  // the "oldFigure" below.
  const depreciation = { selectedAlgorithm: 'RS', result: 720, rs_rkFaktor: 100, repairCost: 100 } as const
  changeContract(store(), contract().id, (own) => void Object.assign(own, { depreciation }))
  recalculateContract(store(), contract().id)
  const told = () => doubtsAboutResults(store(), stored()).map(({ kind }) => kind)
  expect([stored().result.calculation.reduced_market_value, told()]).toEqual([720, ['oldFigure']])
  // The amount stays 720, but from now on it counts as entered at the present repair cost. The
  // next change of price is therefore reported against that, and not against the old 100.
  edit({ still_right: 'reduced_market_value' })
  expect([stored().result.calculation.reduced_market_value, told()]).toEqual([720, []])
  repairAt(4000)
  expect(remarks()).toEqual([['reduced_market_value', 'repairCost']])
})
