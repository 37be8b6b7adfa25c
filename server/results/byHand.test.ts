/** What somebody enters in the results stays, all else is worked out, and a remark names what has changed since. */
import { expect, test } from 'vitest'
import { twinFields } from '../../www/app/results/resultsFormula.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { freshSampleCase } from '../testing/sampleCase.ts'
import { doubtsAboutResults } from './doubts.ts'
import { workedOut } from './workedOut.ts'

/**
 * The figures expected below rest on this excess of 500 and the rate of 19 percent: an agreed 3000
 * leaves a claim of 2500, and contains 478.99 of tax.
 */
const { store, stored, contract, edit } = freshSampleCase(({ edit }) => {
  edit({ 'admin_data/claim_type_id': 20 })
  edit({ 'result/vehicle/deductible_fullcoverage': 500 })
  edit({ 'result/vehicle/tax_percentage': 19 })
})

/**
 * Sends its members in a single edit, so amounts given together are entered together. Where the
 * order of typing matters, the tests call it several times.
 */
const enter = (members: object): unknown =>
  edit(
    Object.fromEntries(
      Object.entries(members).map(([name, value]) => [`result/calculation/${name}`, value as unknown]),
    ),
  )
const byHand = (): unknown => edit({ calculation_values_source: 'MANUAL' })
/**
 * Reads the stored case anew at each call, so it shows what the last edit or recalculation has
 * left there.
 */
const held = (name: string) => stored().result.calculation[name]
/**
 * Sets the price of the first position, which the contract must have. The recalculation belongs to
 * it, as the tests compare with the result of the new price.
 */
function repairWith(price: number): void {
  changeContract(store(), contract().id, ({ positions }) => void (positions[0]!.price = price))
  recalculateContract(store(), contract().id)
}
/**
 * Leaves out doubts that name no change since an entry.
 */
const remarks = () => doubtsAboutResults(store(), stored()).flatMap(({ since }) => since ?? [])

test('by hand copies nothing: until something is entered, all amounts are those of the calculation', () => {
  byHand()
  repairWith(900)
  const { calculation } = stored().result
  // The members ending in _zav keep the calculation's own amounts beside those that count, which
  // makes a stale copy visible after the new price.
  for (const name of ['costs_parts', 'costs_repair_gross', 'claims_amount_gross'])
    expect(calculation[name]).toBe(calculation[`${name}_zav`])
  expect(Number(calculation.claims_amount_gross)).toBeCloseTo(Number(calculation.costs_repair_gross) - 500)
})

test('an agreed repair cost takes its claim along and stays when the calculation changes, which a remark says', () => {
  byHand()
  // Has to be read before 3000 is entered, because the remark names the calculated cost at the
  // time of the entry as its "before", and not the 3000.
  const calculated = Number(held('costs_repair_gross'))
  enter({ costs_repair_gross: 3000 })
  expect(held('claims_amount_gross')).toBe(2500)
  expect(remarks()).toEqual([])
  repairWith(900)
  const now = Number(held('costs_repair_gross_zav'))
  // Only the agreed cost stays. The parts, which nobody has entered, follow the new calculation.
  expect([held('costs_repair_gross'), held('costs_parts')]).toEqual([3000, held('costs_parts_zav')])
  expect(remarks()).toEqual([{ amount: 'costs_repair_gross', figure: 'calculation', before: calculated, now }])
  edit({ still_right: 'costs_repair_gross' })
  expect(remarks(), 'still right').toEqual([])
  // Emptying withdraws the entry, and the amount is that of the present calculation again, not the
  // one from before the entry.
  enter({ costs_repair_gross: null })
  expect(held('costs_repair_gross')).toBe(now)
})

// The excess that is off is the gap between repair and claim, but at most 500, and null where
// there is no gap. It is added back before the tax is worked out: a gross claim of 2400 gives
// 2900, which contains 463.03 of tax, and 2400 less that is 1936.97 net. From 1900 net, 19 percent
// of 2400 are 456. At 2800 only 200 are missing from the 3000, so the tax is that of the whole
// repair.
test.each([
  ['with tax', { claims_amount_gross: 2400 }, [1936.97, 463.03, 2400], 500],
  ['without tax', { claims_amount_net: 1900 }, [1900, 456, 2356], 500],
  ['refused', { claims_amount_net: 0 }, [0, 0, 0], 500],
  ['by less than the excess', { claims_amount_gross: 2800 }, [2321.01, 478.99, 2800], 200],
  ['by nothing, since the excess was waived', { claims_amount_gross: 3000 }, [2521.01, 478.99, 3000], null],
  [
    'by nothing, since the insurer pays more than the damage',
    { claims_amount_gross: 3500 },
    [2941.18, 558.82, 3500],
    null,
  ],
  ['by nothing without tax', { claims_amount_net: 2521.01 }, [2521.01, 478.99, 3000], null],
])('there is no tax in the excess that is off a claim which somebody has cut: %s', (_, entered, expected, off) => {
  byHand()
  // The repair cost comes first, since the claim entered next is measured against it.
  enter({ costs_repair_gross: 3000 })
  enter(entered)
  expect(['net', 'tax', 'gross'].map((side) => held(`claims_amount_${side}`))).toEqual(expected)
  expect(held('deductible')).toBe(off)
})

test('whatever is worked out stays once somebody has entered it', () => {
  byHand()
  // Goes through the members of workedOut itself, so one that is added there is tested here
  // without a change.
  const entries = Object.entries(workedOut).map(([name, own]) => [own!.part, name] as const)
  for (const [part, name] of entries) edit({ [`result/${part}/${name}`]: 7 })
  repairWith(900)
  // The new price and the new registration date both give reason to work amounts out again, which
  // must not overwrite a 7.
  edit({ 'vehicle_data/vehicle_first_registration': '2009-05-01' })
  // Compares a list of names with an empty one, so that a failure shows which entries were lost.
  expect(entries.filter(([part, name]) => stored().result[part][name] !== 7)).toEqual([])
})

test('emptied parts follow the calculation again, and a 0 is none', () => {
  byHand()
  enter({ costs_parts: 100 })
  enter({ costs_parts: null })
  repairWith(900)
  const { costs_parts, costs_repair_gross, costs_repair_gross_zav } = stored().result.calculation
  expect([costs_parts, costs_repair_gross]).toEqual([contract().result!.parts, costs_repair_gross_zav])
  // Unlike null, 0 is an amount that somebody has entered, and no calculation replaces it.
  enter({ costs_parts: 0 })
  repairWith(1000)
  expect(held('costs_parts')).toBe(0)
})

test('repair and claim by hand have the tax rate of their calculation until another is entered, and the vehicle’s value that of the case', () => {
  // The calculation's 10 percent differ from the case's 19, so the results show which of the two
  // was used.
  changeContract(store(), contract().id, ({ costRateFactors }) => {
    costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, vatRate: 10 }
  })
  recalculateContract(store(), contract().id)
  edit({ 'result/valuation/replacement_value_tax_type': 'regular', 'result/valuation/replacement_value_gross': 11_900 })
  byHand()
  const amounts = () => [held('costs_repair_gross'), held('claims_amount_gross')]
  enter({ costs_parts: 1000, costs_labor: 500, costs_paint: 500, costs_additional: 0 })
  // The four parts make 2000 net, with 10 percent 2200, and less the excess 1700.
  expect(amounts()).toEqual([2200, 1700])
  enter({ claims_amount_net: 1000 })
  // The tax is that of claim and excess together: 10 percent of 1500 are 150, on top of the 1000.
  expect(amounts()).toEqual([2200, 1150])
  edit({ 'result/vehicle/tax_percentage': 20 })
  expect(amounts()).toEqual([2400, 1300])
  edit({ 'result/vehicle/tax_percentage': 19 })
  // The 19 from the set-up left the calculation's 10 percent in force, but typed after the 20 it
  // counts: 2000 become 2380, and 19 percent of 1500 are 285.
  expect(amounts()).toEqual([2380, 1285])
  expect(stored().result.valuation.replacement_value_net).toBe(10_000)
  edit({ 'result/vehicle/tax_percentage': null })
  expect(amounts()).toEqual([2200, 1150])
})

// The betterment of 150 is net and goes off with its tax: 3000 less 178.50 and the excess of 500
// is 2321.50. Where it is only stated, the claim stays at 2500.
test.each([
  ['off the claim', 0, 2321.5],
  ['only stated', 1, 2500],
])('beside a repair cost by hand, a betterment is %s', (_, appreciationUse, claim) => {
  changeContract(store(), contract().id, ({ costRateFactors }) =>
    Object.assign(costRateFactors.CalculationFactor!, { appreciation: { value: 150, mode: 4 }, appreciationUse }),
  )
  recalculateContract(store(), contract().id)
  byHand()
  enter({ costs_repair_gross: 3000 })
  expect([held('appreciation_net'), held('claims_amount_gross')]).toEqual([150, claim])
})

test('copied from the calculation, the claim for a lost vehicle is what is lost, and never its repair', () => {
  const claim = () => ['net', 'gross'].map((side) => held(`claims_amount_${side}`))
  const names = twinFields.filter((name) => name.startsWith('claims'))
  const repair = claim()
  edit({ 'result/vehicle/total_loss_code': 'ECONOMIC', 'result/vehicle/price_salvage_gross': 4000 })
  const loss = claim()
  expect(loss[1]).toBe(Number(stored().result.valuation.replacement_value_gross) - 4000 - 500)
  byHand()
  // An entry of its own comes first, to show that copying the calculated amounts over it withdraws
  // it.
  enter({ claims_amount_tax: 0 })
  enter(Object.fromEntries(names.map((name) => [name, held(`${name}_zav`)])))
  // The copied amounts do not count as entered. That is why the claim can return to the repair
  // once the loss is taken back.
  expect([claim(), stored().entered?.claims_amount]).toEqual([loss, undefined])
  edit({ 'result/vehicle/total_loss_code': 'NONE' })
  expect(claim()).toEqual(repair)
})

test('a cut claim for a lost vehicle has no more tax than what is lost', () => {
  edit({ 'result/vehicle/total_loss_code': 'ECONOMIC', 'result/vehicle/price_salvage_gross': 4000 })
  byHand()
  const lost = Number(held('claims_amount_tax'))
  // A precision of -1 allows a difference of less than 5, as the cut claim's tax need only be near
  // that of the loss.
  enter({ claims_amount_gross: Number(held('claims_amount_gross')) - 100 })
  expect(Number(held('claims_amount_tax'))).toBeCloseTo(lost, -1)
})

test('whoever stands by his decision on a total loss is not asked about it again', () => {
  // The decision falls while the vehicle is worth more than its repair. Only the later value of
  // 1000 turns that round and gives reason to ask.
  edit({ 'result/valuation/replacement_value_gross': 20_000 })
  edit({ 'result/vehicle/total_loss_code': 'NONE' })
  edit({ 'result/valuation/replacement_value_gross': 1000 })
  expect(remarks()).toMatchObject([{ amount: 'total_loss_code', figure: 'isDearer', now: true }])
  edit({ still_right: 'total_loss_code' })
  expect(remarks()).toEqual([])
})

// The claims contain the excess of 500: 2380 gross and 500 are 2880, of which 459.83 are tax. A
// net cost of 11,764.71 fits the 14,000 typed before it, so both stay. A tax entered as 0 still
// holds when the repair cost changes: 3100 less 500 is 2600, net and gross alike.
test.each<[string, object[], object]>([
  ['one side', [{ claims_amount_gross: 2380 }], { claims_amount_net: 1920.17, claims_amount_tax: 459.83 }],
  [
    'with tax and then without',
    [{ costs_repair_gross: 14_000 }, { costs_repair_net: 11_764.71 }],
    { costs_repair_gross: 14_000, costs_repair_tax: 2235.29 },
  ],
  [
    'no tax, for money in place of the repair',
    [{ costs_repair_net: 3000 }, { claims_amount_tax: 0 }, { costs_repair_net: 3100 }],
    { claims_amount_net: 2600, claims_amount_gross: 2600 },
  ],
  [
    'parts alone',
    [{ costs_parts: 1000, costs_labor: 500, costs_paint: 0, costs_additional: 0 }],
    { costs_repair_net: 1500, costs_repair_gross: 1785, claims_amount_gross: 1285 },
  ],
  [
    'a claim, and then another repair cost',
    [{ claims_amount_gross: 2900 }, { costs_repair_gross: 5000 }],
    { claims_amount_gross: 2900 },
  ],
])('what was typed stays, and the rest is worked out from it: %s', (_, entries, expected) => {
  byHand()
  // One edit for each entry, in the order of the row, because a later one must not undo what was
  // typed before.
  for (const entry of entries) enter(entry)
  expect(stored().result.calculation).toMatchObject(expected)
})
