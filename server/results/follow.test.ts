/*
 * Tests how a case's results settle after edits: amounts that somebody has typed stay, while those
 * that depend on them are recalculated. `enter` changes one shared record in place and hands it,
 * with a copy from before, to `followResults`; small builders make the edits and often the
 * expected outcome too. Edits run one after the other on the same record, so their order is part
 * of what is tested. The last test stores the case instead and goes through `followTaxation`.
 */
import { beforeEach, expect, test } from 'vitest'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { valuate } from '../valuation/valuate.ts'
import { followResults, followTaxation } from './follow.ts'
import { lookUp } from './workedOut.ts'

type Result = CaseRecord['result']
type Edit = { [Part in keyof Result]?: Partial<Result[Part]> }

let store: Store
let record: CaseRecord
beforeEach(() => {
  store = new Store(':memory:')
  fillWithSamples(store)
  record = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  return () => store.close()
})

/**
 * The copy has to be taken before the edit, since `followResults` finds what was entered by
 * comparing the two. Typing a value that is already there therefore counts as no entry. For a part
 * that the edit lacks, `Object.assign` gets undefined and does nothing.
 */
function enter(edit: Edit, more: Partial<CaseRecord> = {}): void {
  const before = structuredClone(record)
  for (const part of ['calculation', 'valuation', 'vehicle'] as const) Object.assign(record.result[part], edit[part])
  Object.assign(record, more)
  followResults(store, record, before)
}

const value = (replacement_value_net: unknown, replacement_value_tax: unknown, replacement_value_gross: unknown) =>
  ({ valuation: { replacement_value_net, replacement_value_tax, replacement_value_gross } }) as Edit
/**
 * With a gross value of 16,100 held, the taxation decides the net one: 16,100 / 1.02 = 15,784.31
 * at first, 16,100 / 1.19 = 13,529.41 for 'regular', and 16,100 / 1.024 = 15,722.66 once null
 * leaves it to the usual taxation.
 */
const taxed = (replacement_value_tax_type: string | null): Edit => ({ valuation: { replacement_value_tax_type } })
const disposal = (costs_disposal_net: unknown, costs_disposal_tax: unknown, costs_disposal_gross: unknown) =>
  ({ vehicle: { costs_disposal_net, costs_disposal_tax, costs_disposal_gross } }) as Edit
/**
 * A new rate keeps the side that was typed and moves the other: at 20 percent, a typed gross of
 * 120 gives net 100, and a typed net of 100 gives gross 120. Without a rate, net 100 and gross 110
 * leave 10 as tax.
 */
const rate = (tax_percentage: number | null): Edit => ({ vehicle: { tax_percentage } })
/**
 * Net disposal costs above the gross ones cannot stand, so the side typed last wins: net 200 and
 * then gross 150 gives 150 / 1.19 = 126.05 net, the other order 200 * 1.19 = 238 gross.
 */
const net = (costs_disposal_net: number | null): Edit => ({ vehicle: { costs_disposal_net } })
const gross = (costs_disposal_gross: number | null): Edit => ({ vehicle: { costs_disposal_gross } })
/**
 * A typed tax of 0 outlasts a corrected amount and a new rate, so net 200 after it is also 200
 * gross. Null takes that entry back, and net 100 has its tax of 19 again.
 */
const tax = (costs_disposal_tax: number | null): Edit => ({ vehicle: { costs_disposal_tax } })
/**
 * Unlike disposal costs, a claim may be higher net than gross, so 200 net beside 150 gross keeps
 * both.
 */
const claim = (sides: object): Edit => ({
  calculation: Object.fromEntries(Object.entries(sides).map(([side, amount]) => [`claims_amount_${side}`, amount])),
})

// Where three sides are typed in turn, the oldest gives way: net 100, tax 0, gross 238 ends as
// 238, 0, 238. Emptying the typed side empties all three, whereas emptying a derived one only
// brings it back.
test.each<[string, Edit[], Edit]>([
  ['a value by its taxation', [{ valuation: { replacement_value_gross: 16_100 } }], value(15_784.31, 315.69, 16_100)],
  [
    'a value after another taxation',
    [{ valuation: { replacement_value_gross: 16_100 } }, taxed('regular')],
    value(13_529.41, 2570.59, 16_100),
  ],
  [
    'a value whose taxation is emptied, so that the usual one holds again',
    [{ valuation: { replacement_value_gross: 16_100 } }, taxed('regular'), taxed(null)],
    value(15_722.66, 377.34, 16_100),
  ],
  [
    'a value that was entered without tax',
    [
      { valuation: { replacement_value_gross: null } },
      { valuation: { replacement_value_net: 15_000 } },
      taxed('neutral'),
    ],
    value(15_000, 0, 15_000),
  ],
  ['both sides, of which none replaces the other', [net(100), gross(238)], disposal(100, 138, 238)],
  ['the last two of all three', [net(100), tax(0), gross(238)], disposal(238, 0, 238)],
  ['a side that cannot be right beside the one typed after it', [net(200), gross(150)], disposal(126.05, 23.95, 150)],
  ['the same with tax first', [gross(150), net(200)], disposal(200, 38, 238)],
  ['the same beside a tax that was taken out', [tax(0), net(200), gross(150)], disposal(150, 0, 150)],
  ['sides that came together, until one is corrected', [disposal(200, null, 150), tax(0)], disposal(150, 0, 150)],
  [
    'a claim, of which what is taken off can have more tax',
    [claim({ net: 200 }), claim({ gross: 150 })],
    claim({ net: 200, gross: 150 }),
  ],
  ['another tax than by the rate', [net(100), tax(7)], disposal(100, 7, 107)],
  ['another tax of an amount that was entered with it', [gross(107), tax(7)], disposal(100, 7, 107)],
  ['an amount whose tax was taken out before it is corrected', [net(100), tax(0), net(200)], disposal(200, 0, 200)],
  ['an amount whose tax was taken out before a new rate', [net(100), tax(0), rate(20)], disposal(100, 0, 100)],
  [
    'an amount whose tax was taken out, and that is emptied again',
    [net(100), tax(0), tax(null)],
    disposal(100, 19, 119),
  ],
  ['an amount with tax after a new rate', [gross(120), rate(20)], disposal(100, 20, 120)],
  ['an amount without tax after a new rate', [net(100), rate(20)], disposal(100, 20, 120)],
  ['an amount whose source is emptied', [gross(119), gross(null)], disposal(null, null, null)],
  ['an amount of which another side is emptied', [gross(119), net(null)], disposal(100, 19, 119)],
  ['amounts without a rate', [rate(null), net(100), gross(110)], disposal(100, 10, 110)],
  ['a rate that comes last', [rate(null), gross(119), rate(19)], disposal(100, 19, 119)],
])('net, tax and gross keep together: %s', (_, edits, expected) => {
  for (const edit of edits) enter(edit)
  expect(record.result).toMatchObject(expected)
  expect(valuate(record).tax_type).toBe(record.result.valuation.replacement_value_tax_type)
})

test('a van costs as much with its tax once its owner proves to deduct none', () => {
  delete record.result.valuation.replacement_value_tax_type
  record.vehicle_data.vehicle_type_code = '2'
  Object.assign(record.valuation, { tax_type_doc: null, values_source: 'ASSESSOR', gross_values: false })
  const deducts = (tax_deduction: boolean | null): Edit => ({ vehicle: { tax_deduction } })
  const told = (edit: Edit) => {
    enter(edit)
    const { replacement_value_net: net, replacement_value_gross: gross } = record.result.valuation
    return [net, gross, valuate(record).sales_price_gross]
  }
  record.valuation.sales_price_other = 15_900
  enter({ valuation: { replacement_value_gross: null } })
  enter(deducts(null))
  // The net price is held at first: 15,900 * 1.024 = 16,281.60, then 15,900 * 1.19 = 18,921 once
  // the owner deducts tax. When he turns out not to, the gross price stays and the net one becomes
  // 18,921 / 1.024 = 18,477.54.
  expect(told({ valuation: { replacement_value_net: 15_900 } })).toEqual([15_900, 16_281.6, 16_281.6])
  expect(told(deducts(true))).toEqual([15_900, 18_921, 18_921])
  expect(told(deducts(false))).toEqual([18_477.54, 18_921, 18_921])
  expect(told(deducts(true))).toEqual([15_900, 18_921, 18_921])
})

test('the taxation by which a value was worked out stands beside it', () => {
  delete record.result.valuation.replacement_value_tax_type
  record.valuation.tax_type_doc = 'neutral'
  enter({ vehicle: { price_market_gross: 9000 } })
  expect(record.result.vehicle.price_market_nett).toBe(9000)
  enter({ valuation: { purchase_price_gross: 8000 } })
  expect(record.result.valuation).toMatchObject({ purchase_price_net: 8000, replacement_value_tax_type: 'neutral' })
})

test.each([
  ['loss of use', 'downtime_group', 'costs_downtime', [43, 38, 35, 40]],
  ['standby costs', 'downtime_group_excluding_age', 'costs_contingency', [16.34, 14.44, 13.3, 40]],
] as const)(
  'what a day costs goes with a corrected class, but an amount of one’s own stays: %s',
  (_, group, amount, perDay) => {
    const [ofE, ofD, ofC, own] = perDay
    // The amount equals what its class costs, so it counts as worked out and not as an entry. Only
    // therefore can it follow the class afterwards.
    enter({ vehicle: { [group]: 'E', [amount]: ofE } })
    // The steps build on each other. A lower-case letter counts as its class, and null or 'V'
    // leaves the last amount. Once 40 is typed, neither null nor 'D' moves it.
    for (const [edit, expected] of [
      [{ [group]: 'd' }, ofD],
      [{ [group]: null }, ofD],
      [{ [group]: 'V' }, ofD],
      [{ [group]: 'C' }, ofC],
      [{ [amount]: own }, own],
      [{ [group]: null }, own],
      [{ [group]: 'D' }, own],
    ] as const) {
      enter({ vehicle: edit })
      expect(record.result.vehicle[amount]).toBe(expected)
    }
  },
)

const byHand = (calculation_values_source = 'MANUAL') => ({ calculation_values_source })
const amounts = () => {
  const { costs_repair_gross, claims_amount_gross, claims_amount_net } = record.result.calculation
  return [costs_repair_gross, claims_amount_gross, claims_amount_net]
}

test('parts and a tax rate that come together, as from a device, are both in the repair cost', () => {
  enter({}, byHand())
  enter({ calculation: { costs_parts: 1540 }, ...rate(20) })
  expect(amounts()).toEqual([3665.74, 3665.74, 3054.78])
})

test('a claim and a day without the car go by owner and vehicle as soon as these are stored, also where the taxation stays', () => {
  const cases = store.collection<CaseRecord>('case')
  enter({ ...taxed('regular'), vehicle: { total_loss_code: 'ECONOMIC', price_salvage_gross: 4760 } })
  enter({ valuation: { replacement_value_gross: 11_900 } })
  lookUp(record, { downtime_group: 'E', costs_downtime: 43 })
  // `followTaxation` takes just the id of the case and reads the rest from the store, so what was
  // entered must be stored first.
  const before = cases.set(record.id, record)
  const after = cases.update(record.id, ({ participants, vehicle_data }) => {
    for (const party of participants.participants) party.tax_deduction = true
    vehicle_data.vehicle_first_registration = '2001-05-01'
  })!
  followTaxation(store, before, after)
  const { calculation, vehicle } = cases.get(record.id)!.result
  // 11,900 / 1.19 less 4,760 / 1.19 is 10,000 - 4,000 = 6,000, without tax because the owner now
  // deducts it. The early registration lowers a day from 43 to 35, the amount of class C in the
  // table above.
  expect([calculation.claims_amount_net_zav, vehicle.costs_downtime]).toEqual([6000, 35])
})
