import { beforeEach, expect, test } from 'vitest'
import { withEntriesApart } from '../../www/app/calculation/doubts.ts'
import type { Costs } from '../calculation/costs.ts'
import { glassCostsOf } from '../calculation/glass.ts'
import { optimisedCostsOf } from '../calculation/optimisation.ts'
import { calcTypeIds } from '../calculation/resultTypes.ts'
import { newReport, reportsIn } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { withRates } from '../costRates/rates.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { followClaim } from '../offlineService/followClaim.ts'
import { fillWithSamples } from '../samples.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { valuate } from '../valuation/valuate.ts'
import { beginConversation, chooseResult } from '../web/conversations.ts'
import { selectedContract } from './amounts.ts'
import { renewClaim } from './claimByHand.ts'
import { doubtsAboutResults } from './doubts.ts'
import { followResults } from './follow.ts'
import { outdatedByHand } from './outdatedByHand.ts'
import { deductionNames } from './repairByHand.ts'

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

function enter(edit: Edit, more: Partial<CaseRecord> = {}): void {
  const before = structuredClone(record)
  for (const part of ['calculation', 'valuation', 'vehicle'] as const) Object.assign(record.result[part], edit[part])
  Object.assign(record, more)
  followResults(store, record, before)
}

const value = (replacement_value_net: unknown, replacement_value_tax: unknown, replacement_value_gross: unknown) =>
  ({ valuation: { replacement_value_net, replacement_value_tax, replacement_value_gross } }) as Edit
const taxed = (replacement_value_tax_type: string | null): Edit => ({ valuation: { replacement_value_tax_type } })
const disposal = (costs_disposal_net: unknown, costs_disposal_tax: unknown, costs_disposal_gross: unknown) =>
  ({ vehicle: { costs_disposal_net, costs_disposal_tax, costs_disposal_gross } }) as Edit
const rate = (tax_percentage: number | null): Edit => ({ vehicle: { tax_percentage } })
const net = (costs_disposal_net: number | null): Edit => ({ vehicle: { costs_disposal_net } })
const gross = (costs_disposal_gross: number | null): Edit => ({ vehicle: { costs_disposal_gross } })
const tax = (costs_disposal_tax: number | null): Edit => ({ vehicle: { costs_disposal_tax } })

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
    value(15_784.31, 315.69, 16_100),
  ],
  [
    'a value that was entered without tax',
    [{ valuation: { replacement_value_net: 15_000 } }, taxed('neutral')],
    value(15_000, 0, 15_000),
  ],
  ['another amount with tax', [net(100), gross(238)], disposal(200, 38, 238)],
  ['another tax than by the rate', [net(100), tax(7)], disposal(100, 7, 107)],
  ['another tax of an amount that was entered with it', [gross(107), tax(7)], disposal(100, 7, 107)],
  ['an amount whose tax was taken out before it is corrected', [net(100), tax(0), net(200)], disposal(200, 0, 200)],
  ['an amount whose tax was taken out before a new rate', [net(100), tax(0), rate(20)], disposal(100, 0, 100)],
  ['an amount that gets its tax back', [net(100), tax(0), gross(238)], disposal(200, 38, 238)],
  [
    'an amount whose tax was taken out, and that is emptied again',
    [net(100), tax(0), tax(null)],
    disposal(100, 19, 119),
  ],
  ['an amount with tax after a new rate', [gross(120), rate(20)], disposal(100, 20, 120)],
  ['an amount without tax after a new rate', [net(100), rate(20)], disposal(100, 20, 120)],
  ['an amount whose source is emptied', [gross(119), gross(null)], disposal(null, null, null)],
  ['an amount of which another side is emptied', [gross(119), net(null)], disposal(null, 19, 119)],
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
  enter(deducts(null))
  expect(told({ valuation: { replacement_value_net: 15_900 } })).toEqual([15_900, 16_218, 16_218])
  expect(told(deducts(true))).toEqual([15_900, 18_921, 18_921])
  expect(told(deducts(false))).toEqual([18_550, 18_921, 18_921])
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
    enter({ vehicle: { [group]: 'E', [amount]: ofE } })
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
const repair = (costs_repair_gross: number): Edit => ({ calculation: { costs_repair_gross } })
const amounts = () => {
  const { costs_repair_gross, claims_amount_gross, claims_amount_net } = record.result.calculation
  return [costs_repair_gross, claims_amount_gross, claims_amount_net]
}

/** As the calculation of the case has it from now on. */
function calculateWithExcess(amount: number, percent?: number): void {
  const { id } = changeContract(store, selectedContract(store, record)!.id, ({ insurance }) =>
    Object.assign(insurance, { coverType: '2', deductible: { amount, percent } }),
  )
  recalculateContract(store, id)
  const { calculation } = store.collection<CaseRecord>('case').get(record.id)!.result
  const isCalculated = ([name]: [string, unknown]): boolean => name.endsWith('_zav')
  Object.assign(record.result.calculation, Object.fromEntries(Object.entries(calculation).filter(isCalculated)))
}

test('a claim goes with the repair cost that is entered by hand, also after an excess, but one that was agreed stays', () => {
  calculateWithExcess(300)
  const total = Number(record.result.calculation.costs_repair_gross_zav)
  enter({}, byHand())
  expect([amounts()[1], record.by_hand?.excess]).toEqual([total - 300, 300])
  enter(repair(1190))
  expect(amounts()).toEqual([1190, 890, 700])
  for (const mistyped of [119, 0]) {
    enter(repair(mistyped))
    expect(amounts()).toEqual([mistyped, 0, 0])
    enter(repair(1190))
    expect(amounts()).toEqual([1190, 890, 700])
  }
  enter(rate(20))
  expect(amounts()).toEqual([1190, 890, 691.67])
  enter({ calculation: { claims_amount_gross: 600 } })
  enter(repair(1080))
  expect([amounts(), outdatedByHand(record, store)]).toEqual([[1080, 600, 500], []])
  enter(repair(590))
  expect(outdatedByHand(record, store)).toEqual(['claims_amount_net', 'claims_amount_tax', 'claims_amount_gross'])
})

test('a deduction that came from the calculation, maybe rounded, is named as out of date once that deducts another amount', () => {
  const old = () => outdatedByHand(record, store).filter((name) => deductionNames.includes(name))
  const calculated = (costs_previous_damage_zav: number): Edit => ({ calculation: { costs_previous_damage_zav } })
  enter(calculated(250))
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 1200 } })
  expect(old()).toEqual([])
  for (const corrected of [0, 180]) {
    enter(calculated(corrected))
    expect(old(), String(corrected)).toEqual(['costs_previous_damage'])
    enter({ calculation: { claims_amount_gross: 1400 + corrected } })
    expect(old(), 'beside a new claim').toEqual(['costs_previous_damage'])
  }
  enter({ calculation: { costs_previous_damage: 200 } })
  expect(old(), 'rounded').toEqual([])
  enter(calculated(90))
  expect(old(), 'rounded').toEqual(['costs_previous_damage'])
  enter({ calculation: { costs_previous_damage: 400 } })
  enter(calculated(0))
  expect(old(), 'of somebody’s own').toEqual([])
})

test('who corrects a deduction has not looked at a claim that was agreed, and stays out of date', () => {
  const calculated = (deducted: number): Edit => ({
    calculation: {
      costs_previous_damage_zav: deducted,
      claims_amount_gross_zav: Number(record.result.calculation.costs_repair_gross_zav) - deducted * 1.19,
    },
  })
  const isOld = () => outdatedByHand(record, store).includes('claims_amount_gross')
  enter(calculated(420))
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 1170 } })
  enter(calculated(0))
  expect(isOld()).toBe(true)
  enter({ calculation: { costs_previous_damage: 0 } })
  expect([amounts()[1], isOld()]).toEqual([1170, true])
  enter({ calculation: { claims_amount_gross: 1500 } })
  expect(isOld()).toBe(false)
})

test('a claim that is left of what was entered need not be entered, unless the calculation deducts something new', () => {
  const told = () => doubtsAboutResults(store, record).flatMap((doubt) => doubt.amounts)
  const named = (): string[] =>
    doubtsAboutResults(store, record)
      .flatMap(withEntriesApart)
      .flatMap((doubt) => doubt.amounts ?? [])
      .filter((name) => !/_(net|tax)$/.test(name))
  const calculated = (gross: number, deducted: number): Edit => ({
    calculation: {
      costs_repair_gross_zav: gross,
      costs_previous_damage_zav: deducted,
      claims_amount_gross_zav: gross - deducted * 1.19,
    },
  })
  enter(calculated(2380, 100))
  enter({}, byHand())
  enter(repair(2300))
  enter(calculated(3570, 200))
  expect(told()).toContain('claims_amount_gross')
  expect(named()).toEqual(['costs_repair_gross', 'costs_previous_damage'])
  enter({ calculation: { costs_repair_gross: 3570, costs_previous_damage: 200 } })
  expect([amounts()[1], told()]).toEqual([3332, []])
  enter({ calculation: { costs_previous_damage: 0 } })
  enter(calculated(4760, 300))
  expect(named()).toEqual(['costs_repair_gross', 'claims_amount_gross'])
})

test('a claim that was rounded stays out of date when only the repair cost is entered anew', () => {
  const calculated = (gross: number): Edit => ({
    calculation: { costs_repair_gross_zav: gross, claims_amount_gross_zav: gross },
  })
  const old = () => outdatedByHand(record, store).filter((name) => name.endsWith('_gross'))
  enter(calculated(1184.26))
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 1180 } })
  enter(calculated(2063.53))
  expect(old()).toEqual(['costs_repair_gross', 'claims_amount_gross'])
  enter(repair(2063.53))
  expect([amounts()[1], ...old()]).toEqual([1180, 'claims_amount_gross'])
  enter({ calculation: { claims_amount_gross: 2060 } })
  expect(old()).toEqual([])
  // In the other order, and rounded up.
  enter(calculated(2488.17))
  enter({ calculation: { claims_amount_gross: 2490 } })
  expect(old()).toEqual(['costs_repair_gross'])
  enter(repair(2488.17))
  expect(old()).toEqual([])
})

test.each([
  [0, [1190, 1000, 1000], [2380, 1900, 1900]],
  [300, [1190, 700, 700], [2380, 1600, 1600]],
])('a claim that is paid without tax goes with the repair cost, too, after an excess of %d', (excess, paid, later) => {
  calculateWithExcess(excess)
  enter({}, byHand())
  enter(repair(1190))
  enter({ calculation: { claims_amount_tax: 0 } })
  expect(amounts()).toEqual(paid)
  enter(repair(2380))
  for (const claims_amount_tax of [null, 0]) {
    enter({ calculation: { claims_amount_tax } })
    expect(amounts(), 'repaired after all').toEqual([
      2380,
      claims_amount_tax === 0 ? 2000 - excess : 2380 - excess,
      2000 - excess,
    ])
  }
  enter({ calculation: { costs_previous_damage: 100 } })
  expect(amounts()).toEqual(later)
  enter({ calculation: { claims_amount_tax: 361 } })
  enter({ calculation: { costs_previous_damage: 0 } })
  expect(amounts()).toEqual([2380, 2380 - excess, 2000 - excess])
  for (const agreed of [600, 0]) {
    enter({ calculation: { claims_amount_net: agreed } })
    enter({ calculation: { claims_amount_tax: 0 } })
    enter(repair(1190 + agreed))
    expect(amounts().slice(1), 'as agreed').toEqual([agreed, agreed])
  }
})

test.each([0, 300])(
  'a company is paid the repair cost without tax that was entered as its claim, after an excess of %d',
  (excess) => {
    calculateWithExcess(excess)
    enter({ vehicle: { tax_deduction: true } }, byHand())
    enter(repair(1190))
    enter({ calculation: { claims_amount_gross: 1000 - excess } })
    expect(amounts()).toEqual([1190, 1000 - excess, 1000 - excess])
    enter(repair(2380))
    expect(amounts()).toEqual([2380, 2000 - excess, 2000 - excess])
    enter({ vehicle: { tax_deduction: false } })
    expect(amounts()).toEqual([2380, 2380 - excess, 2000 - excess])
    enter({ vehicle: { tax_deduction: true }, calculation: { claims_amount_gross: 1900 } })
    expect(amounts(), 'as agreed').toEqual([2380, 1900, 1596.64])
  },
)

test.each([0, 300])(
  'whoever takes the money and has nothing repaired is paid the cost without tax that was entered as his claim, after an excess of %d',
  (excess) => {
    calculateWithExcess(excess)
    enter({ vehicle: { tax_deduction: false } }, byHand())
    enter(repair(1190))
    enter({ calculation: { claims_amount_gross: 1000 - excess } })
    expect(amounts()).toEqual([1190, 1000 - excess, 1000 - excess])
    enter(repair(2380))
    expect(amounts()).toEqual([2380, 2000 - excess, 2000 - excess])
  },
)

test('a claim that is paid without tax stays so when another one is agreed, and goes with the repair cost again afterwards', () => {
  enter({}, byHand())
  enter(repair(2380))
  enter({ calculation: { claims_amount_tax: 0 } })
  enter({ calculation: { claims_amount_net: 1800 } })
  expect(amounts()).toEqual([2380, 1800, 1800])
  enter({ calculation: { claims_amount_net: 2000 } })
  enter(repair(1190))
  expect(amounts()).toEqual([1190, 1000, 1000])
  // As copied from the calculation.
  enter({ calculation: { claims_amount_tax: 190, claims_amount_gross: 1190 } })
  enter({ calculation: { claims_amount_tax: 0 } })
  expect(amounts()).toEqual([1190, 1000, 1000])
})

test('a claim that was entered before the tax rate is paid with tax once that is known', () => {
  enter({}, byHand())
  enter(rate(0))
  enter(repair(1000))
  for (const claims_amount_gross of [900, 1000]) enter({ calculation: { claims_amount_gross } })
  enter(rate(19))
  enter(repair(2380))
  expect(amounts()).toEqual([2380, 2380, 2000])
})

test('an excess in percent goes with the repair cost that is entered by hand, but not below its least amount', () => {
  calculateWithExcess(300, 10)
  enter({}, byHand())
  for (const [edit, claim, excess] of [
    [{ calculation: { costs_repair_net: 5000 } }, 5355, 595],
    [rate(20), 5400, 600],
    [repair(0), 0, 0],
    [repair(1190), 890, 300],
  ] satisfies [Edit, number, number][]) {
    enter(edit)
    expect([amounts()[1], record.by_hand?.excess]).toEqual([claim, excess])
  }
})

test('a repair cost entered by hand goes with its parts, labour, paint and extras, and the claim with the deductions, too', () => {
  calculateWithExcess(300)
  enter({}, byHand())
  const share = (costs_parts: number | null): Edit => ({ calculation: { costs_parts } })
  // All by 19 percent: 2954.78 without tax are 3516.19 with it.
  for (const [edit, expected] of [
    [share(1540), [3635.19, 3335.19, 2754.78]],
    [{ calculation: { costs_appreciation: 100 } }, [3635.19, 3216.19, 2654.78]],
    [{ calculation: { appreciation_net: 50, costs_previous_damage: 50 } }, [3635.19, 3097.19, 2554.78]],
    [share(null), [1802.59, 1264.59, 1014.78]],
    [share(1440), [3516.19, 2978.19, 2454.78]],
    [{ calculation: { costs_appreciation: null, appreciation_net: null } }, [3516.19, 3156.69, 2604.78]],
    // An agreed cost is no sum.
    [repair(1190), [1190, 830.5, 650]],
    [share(1000), [1190, 830.5, 650]],
    // Whoever takes it back has the sum again.
    [{ calculation: { costs_repair_gross: null, costs_repair_net: null } }, [null, 830.5, 650]],
    [share(1440), [3516.19, 3156.69, 2604.78]],
    [repair(1190), [1190, 830.5, 650]],
  ] satisfies [Edit, (number | null)[]][]) {
    enter(edit)
    expect(amounts()).toEqual(expected)
  }
  expect(outdatedByHand(record, store)).toEqual([])
  changeContract(store, selectedContract(store, record)!.id, ({ costRateFactors }) => {
    costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, appreciationUse: 1 }
  })
  enter({ calculation: { appreciation_net: 50 } })
  expect(amounts()[1], 'a betterment that is only stated').toBe(830.5)
  const { calculations } = record
  calculations.calculations.push({ ...calculations.calculations[0]!, id: 'new', zav_contract_number: null })
  Object.assign(calculations, { selected: 'new' })
  enter(repair(2380))
  expect(amounts()[1], 'also beside a new calculation').toBe(2020.5)
})

test('a repair cost that goes with its parts keeps the tax of its calculation, which can be another than the case’s', () => {
  const { id } = changeContract(store, selectedContract(store, record)!.id, ({ costRateFactors }) => {
    costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, vatRate: 0 }
  })
  recalculateContract(store, id)
  record = store.collection<CaseRecord>('case').get(record.id)!
  enter({}, byHand())
  enter({ calculation: { costs_parts: 1540 } })
  enter({ calculation: { costs_previous_damage: 54.78 } })
  expect(amounts()).toEqual([3054.78, 3000, 3000])
})

test('parts and a tax rate that come together, as from a device, are both in the repair cost', () => {
  enter({}, byHand())
  enter({ calculation: { costs_parts: 1540 }, ...rate(20) })
  expect(amounts()).toEqual([3665.74, 3665.74, 3054.78])
})

test('a look at the amounts by hand leaves none there, but what was entered returns', () => {
  for (const source of ['MANUAL', 'ZAV']) enter({}, byHand(source))
  changeContract(store, selectedContract(store, record)!.id, ({ costRateFactors }) => {
    costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, preDamageTotal: 200 }
  })
  calculateWithExcess(300)
  enter({}, byHand())
  expect(outdatedByHand(record, store)).toEqual([])
  enter(repair(1190))
  for (const source of ['ZAV', 'MANUAL']) enter({}, byHand(source))
  expect(amounts()).toEqual([1190, 652, 500])
})

test('a claim that was agreed in spite of a deduction stays when the deduction goes', () => {
  enter({}, byHand())
  const [, agreed] = amounts()
  enter({ calculation: { costs_appreciation: 100 } })
  enter({ calculation: { claims_amount_gross: agreed } })
  enter({ calculation: { costs_appreciation: 0 } })
  expect(amounts()[1]).toBe(agreed)
})

test('a claim that was refused stays refused, also while more than the whole repair cost is deducted by mistake', () => {
  calculateWithExcess(300)
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 0 } })
  for (const costs_previous_damage of [25_000, 250]) enter({ calculation: { costs_previous_damage } })
  for (const cost of [0, 1190]) enter(repair(cost))
  expect(amounts()).toEqual([1190, 0, 0])
})

test('a claim that nobody has entered goes with the repair cost, also without a calculation and after an agreed one was taken back', () => {
  calculateWithExcess(300)
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 600 } })
  enter({ calculation: { claims_amount_net: null, claims_amount_gross: null } })
  enter(disposal(100, 19, 119))
  expect(amounts()[1]).toBeNull()
  enter(repair(1190))
  expect(amounts()).toEqual([1190, 890, 700])

  Object.assign(record, { by_hand: undefined, calculations: { selected: null, calculations: [] } })
  for (const name of Object.keys(record.result.calculation)) delete record.result.calculation[name]
  enter(repair(1190))
  enter({ calculation: { costs_previous_damage: 100 } })
  expect(amounts()).toEqual([1190, 1071, 900])
})

test.each([
  ['gross', 890],
  ['net', 700],
])('who returns from an agreed claim to what the excess leaves has both sides of it again: %s', (side, amount) => {
  calculateWithExcess(300)
  enter({}, byHand())
  enter(repair(1190))
  enter({ calculation: { [`claims_amount_${side}`]: 600 } })
  enter({ calculation: { [`claims_amount_${side}`]: amount } })
  expect(amounts()).toEqual([1190, 890, 700])
  enter(repair(2380))
  expect(amounts()).toEqual([2380, 2080, 1700])
})

test('a claim that was typed after the excess that only the results name has no tax off that either, and goes with both', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const excess = (deductible_fullcoverage: number | null): Edit => ({ vehicle: { deductible_fullcoverage } })
  enter(excess(300))
  enter(repair(1190), byHand())
  expect(amounts(), 'before the excess').toEqual([1190, 1190, 1000])
  enter({ calculation: { claims_amount_gross: 890 } })
  expect(amounts()).toEqual([1190, 890, 700])
  enter(excess(null))
  expect(amounts()).toEqual([1190, 1190, 1000])
  enter(excess(500))
  expect(amounts()).toEqual([1190, 690, 500])
  enter(repair(2380))
  expect(amounts()).toEqual([2380, 1880, 1500])
  enter({ calculation: { claims_amount_tax: 0 } })
  expect(amounts()).toEqual([2380, 1500, 1500])
  enter({ calculation: { claims_amount_tax: 190 } })
  expect(amounts(), 'the tax of a cheaper repair').toEqual([2380, 1690, 1500])
  enter(excess(300))
  enter(repair(3570))
  expect(amounts()).toEqual([3570, 2890, 2700])
  enter(excess(500))
  enter(repair(2380))
  enter({ calculation: { claims_amount_gross: 2380 } })
  enter(repair(1190))
  expect(amounts(), 'before the excess again').toEqual([1190, 1190, 1000])
})

test('before the first calculation, too, a claim that was typed after the excess of the results goes with the repair cost', () => {
  record = store.collection<CaseRecord>('case').get(sampleCaseId(2))!
  record.admin_data.claim_type_id = '20'
  enter({ vehicle: { deductible_fullcoverage: 300 } })
  enter({ calculation: { costs_repair_gross: 1190 } }, byHand())
  expect(amounts()).toEqual([1190, 1190, 1000])
  enter({ calculation: { claims_amount_gross: 890 } })
  expect(amounts()).toEqual([1190, 890, 700])
  enter({ calculation: { costs_repair_gross: 2380 } })
  expect(amounts()).toEqual([2380, 2080, 1700])
})

test('who goes on with a new calculation, and enters its repair cost by hand, still has the excess', () => {
  calculateWithExcess(300)
  const { calculations } = record
  calculations.calculations.push({ ...calculations.calculations[0]!, id: 'new', zav_contract_number: null })
  Object.assign(calculations, { selected: 'new' })
  record.result.calculation = {}
  enter(repair(1190), byHand())
  expect(amounts()).toEqual([1190, 890, 700])
})

test.each([
  ['of a repair cost of one’s own', repair(3570)],
  ['of a calculated one', {}],
])('a claim that is entered while the tax rate is missing stays when that is back: %s', (_, edit) => {
  enter({}, byHand())
  enter(edit)
  enter(rate(null))
  enter({ calculation: { claims_amount_net: 2000 } })
  enter(rate(19))
  expect(amounts().slice(1)).toEqual([2380, 2000])
})

test('a claim that is entered before the repair cost goes with it once both are the same', () => {
  for (const name of Object.keys(record.result.calculation)) delete record.result.calculation[name]
  enter({ calculation: { claims_amount_gross: 1190 } }, byHand())
  for (const cost of [119, 1190, 1200]) enter(repair(cost))
  expect(amounts()).toEqual([1200, 1200, 1008.4])
})

test('a claim follows a repair cost whose field was emptied first, and is older than an excess that changes afterwards', () => {
  calculateWithExcess(300)
  enter({}, byHand())
  enter({ calculation: { costs_repair_net: null } })
  enter({ calculation: { costs_repair_net: 1000 } })
  expect(amounts()).toEqual([1190, 890, 700])
  expect(outdatedByHand(record, store)).toEqual([])
  calculateWithExcess(500)
  expect(outdatedByHand(record, store)).toContain('claims_amount_gross')
})

test.each<[string, () => void, number]>([
  ['the repair cost is corrected', () => enter(repair(2380)), 1880],
  ['a deduction is entered', () => enter({ calculation: { costs_previous_damage: 100 } }), 571],
  ['it is worked out again', () => void renewClaim(store, record), 690],
])('an excess that was entered after the repair cost is off the claim as soon as %s', (_, edit, claim) => {
  enter({}, byHand())
  enter(repair(1190))
  calculateWithExcess(500)
  expect(outdatedByHand(record, store)).toContain('claims_amount_gross')
  edit()
  expect([amounts()[1], outdatedByHand(record, store)]).toEqual([claim, []])
})

test('a claim by hand has no excess any more once the case is one of liability, and has it again with the other cover', () => {
  const cases = store.collection<CaseRecord>('case')
  const { id } = selectedContract(store, record)!
  const cover = (claim_type_id: string): unknown => {
    const before = cases.get(record.id)!
    const after = cases.update(record.id, ({ admin_data }) => void Object.assign(admin_data, { claim_type_id }))!
    followClaim(store, before, after)
    expect(outdatedByHand(cases.get(record.id)!, store)).toEqual([])
    recalculateContract(store, id)
    const known = cases.get(record.id)!
    expect(outdatedByHand(known, store), 'beside the new calculation').toEqual([])
    return known.result.calculation.claims_amount_gross
  }
  record.admin_data.claim_type_id = '20'
  calculateWithExcess(300)
  enter(repair(1190), byHand())
  cases.set(record.id, record)
  expect(['10', '30'].map(cover)).toEqual([1190, 890])
})

test('a claim that was entered without tax and without its excess stays so after another edit', () => {
  calculateWithExcess(300)
  enter(repair(1190), byHand())
  enter({ calculation: { claims_amount_net: 1000 } })
  enter({ calculation: { claims_amount_tax: 0 } })
  enter({ vehicle: { duration_repair: 4 } })
  expect(amounts()).toEqual([1190, 1000, 1000])
  enter(repair(2380))
  expect(amounts()).toEqual([2380, 2000, 2000])
})

test('an excess is whole again for a higher repair cost than the one that it took up', () => {
  calculateWithExcess(10_000)
  enter({}, byHand())
  enter(repair(11_900))
  expect(amounts()).toEqual([11_900, 1900, 0])
})

test('a repair cost that is older than the calculation beside it stays so until it is entered anew itself', () => {
  enter({}, byHand())
  enter(repair(1190))
  const [costs, claims] = ['costs_repair', 'claims_amount'].map((name) =>
    ['net', 'tax', 'gross'].map((side) => `${name}_${side}`),
  )
  calculateWithExcess(300)
  Object.assign(record.result.calculation, { costs_repair_gross_zav: 4000 })
  expect(outdatedByHand(record, store)).toEqual([...costs!, ...claims!])
  enter({ calculation: { costs_parts: 500 } })
  expect(outdatedByHand(record, store)).toEqual([...costs!, ...claims!])
  enter({ calculation: { claims_amount_gross: 960 } })
  expect(outdatedByHand(record, store)).toEqual(costs)
  enter(repair(1200))
  expect(outdatedByHand(record, store)).toEqual([])
})

test('a repair cost by hand that was emptied is not named as old beside a claim that is', () => {
  enter({}, byHand())
  for (const name of ['costs_repair_net', 'costs_repair_tax', 'costs_repair_gross'])
    enter({ calculation: { [name]: null } })
  enter({ calculation: { claims_amount_gross: 900 } })
  Object.assign(record.result.calculation, { costs_repair_gross_zav: 4000, claims_amount_gross_zav: 4000 })
  expect(outdatedByHand(record, store)).toEqual(['claims_amount_net', 'claims_amount_tax', 'claims_amount_gross'])
})

test.each<[string, Record<string, number>, then: number, now: number | null, isOlder: boolean]>([
  ['its total', { costs_repair_net: 805 }, 805, 940, true],
  ['its total, where one enters amounts with tax', { costs_repair_gross: 805 }, 805, 940, true],
  ['its total with tax', { costs_repair_gross: 957.95 }, 805, 940, true],
  ['its total, rounded', { costs_repair_net: 800 }, 805, 940, true],
  ['its total, rounded to what it still is', { costs_repair_net: 800 }, 805, 803, false],
  ['its total with tax, rounded', { costs_repair_gross: 960 }, 805, 940, true],
  ['its total, which is gone', { costs_repair_net: 805 }, 805, null, true],
  ['an agreed amount', { costs_repair_net: 700 }, 805, 940, false],
  ['an agreed amount that the report comes to later', { costs_repair_net: 940 }, 805, 940, false],
  ['what the calculation comes to, too', { costs_repair_gross: 3516.19 }, 2954.78, 940, false],
])(
  'a repair cost taken from the condition report is older than another total of that: %s',
  (_, typed, then, now, isOlder) => {
    const reportTotal = (repair_cost_total: number | null) => {
      const report = newReport(schemes[0]!, 'en', 50)
      Object.assign(report.positions[0]!, { repair_cost_total })
      reportsIn(store).set(record.id, report)
    }
    const told = () => outdatedByHand(record, store).includes('costs_repair_gross')
    reportTotal(then)
    enter({}, byHand())
    enter({ calculation: typed })
    enter({ calculation: { claims_amount_gross: 100 } })
    expect(told()).toBe(false)
    reportTotal(now)
    expect(told()).toBe(isOlder)
    reportTotal(then)
    expect(told()).toBe(false)
    reportTotal(now)
    enter({ calculation: { costs_repair_net: now ?? 600 } })
    expect(told(), 'typed anew').toBe(false)
  },
)

test('the claim for a lost vehicle is older than another excess, where one is off it', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const excess = (deductible_fullcoverage: number | null): Edit => ({ vehicle: { deductible_fullcoverage } })
  const claim = (claims_amount_gross: number): Edit => ({ calculation: { claims_amount_gross } })
  const isOlder = () => outdatedByHand(record, store).includes('claims_amount_gross')
  enter({ vehicle: { total_loss_code: 'ECONOMIC' }, valuation: { replacement_value_gross: 9800 } })
  enter({ vehicle: { price_salvage_gross: 1980 } }, byHand())
  enter(excess(500))
  enter(claim(7320))
  const afterExcess = [1000, 500, null].map((amount) => (enter(excess(amount)), isOlder()))
  expect(afterExcess).toEqual([true, false, true])
  // Who has named the excess last has taken it off, too.
  enter(claim(7520))
  enter(excess(300))
  expect(isOlder()).toBe(false)
  enter({ vehicle: { price_salvage_gross: 2150 } })
  expect(isOlder(), 'another bid').toBe(true)
  for (const agreed of [7650, 5000]) {
    enter(claim(agreed))
    enter(excess(1000))
    expect(isOlder(), `${agreed}, with no excess off`).toBe(false)
  }
  enter(excess(500))
  enter({ vehicle: { price_salvage_gross: 1990 } })
  enter(claim(7300))
  enter({ vehicle: { price_salvage_gross: 2490 } })
  expect(isOlder(), 'a bid that is more by just the excess').toBe(true)
})

test('a claim that was rounded from what an excess of the results leaves is older than another excess, but not an agreed one', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const excess = (deductible_fullcoverage: number | null): Edit => ({ vehicle: { deductible_fullcoverage } })
  enter(excess(500))
  enter(repair(1352.08), byHand())
  const olderAfter = (claim: number, ...amounts: (number | null)[]) => {
    enter(excess(500))
    enter({ calculation: { claims_amount_gross: claim } })
    return amounts.map(
      (amount) => (enter(excess(amount)), outdatedByHand(record, store).includes('claims_amount_gross')),
    )
  }
  expect(olderAfter(850, 500, 300, null, 500)).toEqual([false, true, true, false])
  expect(olderAfter(676, 300), 'half of the repair').toEqual([false])
  expect(olderAfter(1350, 300), 'with no excess off').toEqual([false])
})

test('a claim that was rounded from what an excess in percent leaves holds as long as it would be rounded to the same', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => {
    Object.assign(insurance, { coverType: '2', deductible: { percent: 10 } })
  })
  enter(repair(2352.08), byHand())
  enter({ calculation: { claims_amount_gross: 2100 } })
  const isOlderAt = (cost: number) => (enter(repair(cost)), outdatedByHand(record, store).length > 0)
  expect([2360, 2600, 2352.08].map(isOlderAt)).toEqual([false, true, false])
})

test('amounts that were rounded from the calculation hold as long as they would be rounded to the same, also after an excess', () => {
  calculateWithExcess(300)
  const {
    costs_repair_net_zav: net,
    costs_repair_gross_zav: gross,
    claims_amount_gross_zav: claim,
  } = record.result.calculation
  const olderAfter = (more: number): string[] => {
    const calculated = {
      costs_repair_net_zav: Number(net) + more / 1.19,
      costs_repair_gross_zav: Number(gross) + more,
      claims_amount_gross_zav: Number(claim) + more,
    }
    enter({ calculation: calculated })
    return outdatedByHand(record, store).filter((name) => name.endsWith('gross'))
  }
  enter({}, byHand())
  const roundedUp = (amount: unknown) => Math.ceil((Number(amount) + 2) / 50) * 50
  for (const typed of [{ costs_repair_gross: roundedUp(gross) }, { costs_repair_net: roundedUp(net) }]) {
    olderAfter(0)
    enter({ calculation: typed })
    expect(olderAfter(1.19)).toEqual([])
    expect(olderAfter(119)).toEqual(['costs_repair_gross', 'claims_amount_gross'])
  }
  olderAfter(0)
  enter({ calculation: { claims_amount_gross: roundedUp(claim) - 50 } })
  expect(olderAfter(1.19)).toEqual([])
  expect(olderAfter(119)).toEqual(['costs_repair_gross', 'claims_amount_gross'])
  olderAfter(0)
  enter(repair(roundedUp(gross)))
  enter({ calculation: { claims_amount_gross: 100 } })
  expect(olderAfter(1.19), 'agreed for a repair cost that holds').toEqual([])
  expect(olderAfter(119)).toEqual(['costs_repair_gross', 'claims_amount_gross'])
})

test.each<[string, excess: number | null, claim: number, cost: number, isOlder: boolean]>([
  ['rounded from it', null, 3520, 4000, true],
  ['rounded, of a cost that would be rounded to the same', null, 3520, 3525, false],
  ['rounded from that without tax, for who takes the money', null, 2955, 4000, true],
  ['rounded from that without tax, less an excess', 500, 2455, 4000, true],
  ['what the excess will leave of the next cost', 500, 3500, 4000, false],
  ['agreed', null, 1900, 4000, false],
])(
  'a claim typed after a repair cost by hand is older than another one, or not: %s',
  (_, excess, claim, cost, isOlder) => {
    changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
    enter({ vehicle: { deductible_fullcoverage: excess } })
    enter(repair(3516.19), byHand())
    enter({ calculation: { claims_amount_gross: claim } })
    expect(outdatedByHand(record, store)).toEqual([])
    enter(repair(cost))
    expect(outdatedByHand(record, store).includes('claims_amount_gross')).toBe(isOlder)
    enter({ calculation: { costs_repair_net: null, costs_repair_gross: null } })
    expect(outdatedByHand(record, store), 'beside an empty field').toEqual([])
    enter(repair(3516.19))
    expect(outdatedByHand(record, store)).toEqual([])
  },
)

test('a claim that was agreed on with the insurer is not taken for a rounded repair cost', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.flatRateGross = 3500))
  enter(repair(3516.19), byHand())
  enter({ calculation: { claims_amount_gross: 3500 } })
  enter(repair(4000))
  expect(outdatedByHand(record, store)).toEqual([])
})

test('what an excess in percent leaves of a rounded repair cost holds with it', () => {
  calculateWithExcess(150, 10)
  const gross = Number(record.result.calculation.costs_repair_gross_zav)
  enter({}, byHand())
  enter(repair(Math.ceil((gross + 2) / 50) * 50))
  const olderAt = (costs_repair_gross_zav: number, less = 0): string[] => {
    enter({ calculation: { costs_repair_gross_zav, claims_amount_gross_zav: costs_repair_gross_zav * 0.9 - less } })
    return outdatedByHand(record, store).filter((name) => name.endsWith('gross'))
  }
  expect(olderAt(gross + 1.1)).toEqual([])
  expect(olderAt(gross + 1.1, 200), 'a new deduction').toEqual(['claims_amount_gross'])
  expect(olderAt(gross + 110)).toEqual(['costs_repair_gross', 'claims_amount_gross'])
})

test('the claim for a lost vehicle does not go by what its repair would cost', () => {
  enter({
    vehicle: { total_loss_code: 'ECONOMIC', price_salvage_gross: 700 },
    valuation: { replacement_value_gross: 2700 },
  })
  enter({}, byHand())
  enter({ calculation: { claims_amount_gross: 2000 } })
  const { costs_repair_gross_zav: gross, claims_amount_gross_zav: claim } = record.result.calculation
  enter({
    calculation: { costs_repair_gross_zav: Number(gross) + 357, claims_amount_gross_zav: Number(claim) + 357 },
  })
  expect(outdatedByHand(record, store)).toEqual(['costs_repair_net', 'costs_repair_tax', 'costs_repair_gross'])
  enter({ calculation: { costs_repair_gross: 1500 } })
  expect(outdatedByHand(record, store), 'a repair that would cost less').toEqual([])
})

test('amounts that came from a calculation are older than its deletion', () => {
  enter({}, byHand())
  expect(outdatedByHand(record, store)).toEqual([])
  for (const name of Object.keys(record.result.calculation))
    if (name.endsWith('_zav')) delete record.result.calculation[name]
  expect(outdatedByHand(record, store)).toContain('costs_repair_gross')
})

test('the claim for a lost vehicle is older than another value of what is left of it, unless it was agreed', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const salvage = (price_salvage_gross: number): Edit => ({ vehicle: { price_salvage_gross } })
  const claim = (claims_amount_gross: number): Edit => ({ calculation: { claims_amount_gross } })
  enter({ vehicle: { total_loss_code: 'ECONOMIC' }, valuation: { replacement_value_gross: 9800 } })
  enter(salvage(2150), byHand())
  for (const excess of [0, 500]) {
    enter({ vehicle: { deductible_fullcoverage: excess } })
    enter(claim(7650 - excess))
    expect(outdatedByHand(record, store)).toEqual([])
    enter(salvage(3100))
    expect(outdatedByHand(record, store)).toContain('claims_amount_gross')
    enter(claim(6700 - excess))
    expect(outdatedByHand(record, store)).toEqual([])
    enter({ vehicle: { repair_approval: true } })
    expect(outdatedByHand(record, store), 'it is repaired after all').toContain('claims_amount_gross')
    enter({ vehicle: { repair_approval: false } })
    expect(outdatedByHand(record, store)).toEqual([])
    enter(salvage(2150))
  }
  enter(claim(5000))
  enter(salvage(3100))
  expect(outdatedByHand(record, store)).toEqual([])
  // Without tax, while nobody has entered the values so.
  Object.assign(record.result.valuation, { replacement_value_net: null })
  for (const claimed of [7002.8, 7003, 7000]) {
    enter(salvage(3100))
    enter({ calculation: { claims_amount_net: claimed } })
    expect(outdatedByHand(record, store)).toEqual([])
    enter(salvage(2150))
    expect(outdatedByHand(record, store), `${claimed} without tax`).toContain('claims_amount_gross')
  }
  for (const [sold, isOlder] of [
    [2185, false],
    [2200, true],
  ] as const) {
    enter(salvage(sold))
    enter(claim(7600))
    enter(salvage(2210))
    expect(outdatedByHand(record, store).length > 0, `7600 for 7590 in place of ${9800 - sold}`).toBe(isOlder)
    enter(claim(5000))
  }
  enter({ vehicle: { total_loss_code: 'NONE' } })
  enter(claim(400))
  expect(outdatedByHand(record, store)).toEqual([])
  enter({ vehicle: { total_loss_code: 'ECONOMIC' } })
  expect(outdatedByHand(record, store), 'agreed for the repair').toContain('claims_amount_gross')
})

test('the claim for a lost vehicle that was entered before its salvage value is older than another one, unless it was agreed', () => {
  changeContract(store, selectedContract(store, record)!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const salvage = (price_salvage_gross: number | null): Edit => ({ vehicle: { price_salvage_gross } })
  enter({ vehicle: { total_loss_code: 'ECONOMIC', deductible_fullcoverage: 300 } }, byHand())
  enter({ valuation: { replacement_value_gross: 9800 } })
  const older = [7658, 7358, 7350, 5000].map((claims_amount_gross) => {
    enter(salvage(null))
    enter({ calculation: { claims_amount_gross } })
    return [2142, 2442].map((sold) => {
      enter(salvage(sold))
      return outdatedByHand(record, store).includes('claims_amount_gross')
    })
  })
  expect(older).toEqual([
    [false, true],
    [false, true],
    [false, true],
    [false, false],
  ])
})

test.each([
  ['without tax', 'claims_amount_net', 12_378.15, true],
  ['with tax', 'claims_amount_gross', 14_730, false],
])(
  'a claim for a lost company car that was entered %s is older than another taxation, or not',
  (_, name, amount, isOlder) => {
    const lost: Edit = { vehicle: { total_loss_code: 'ECONOMIC', tax_deduction: true, price_salvage_gross: 3570 } }
    enter({ ...lost, valuation: { replacement_value_gross: 18_300, replacement_value_tax_type: 'regular' } }, byHand())
    enter({ calculation: { [name]: amount } })
    const told = ['differential', 'neutral', 'regular'].map((taxation) => {
      enter(taxed(taxation))
      return outdatedByHand(record, store).includes(name)
    })
    expect(told).toEqual([isOlder, isOlder, false])
  },
)

test.each([
  ['claims_amount_gross', 'for an owner who takes the money', 4745.49, false],
  ['claims_amount_net', 'for an owner who takes the money', 4745.49, false],
  ['claims_amount_gross', 'for a company', 4745.49, true],
  ['claims_amount_gross', 'for a company, less a bid without tax', 4981.79, true],
])(
  'a claim of a lost car’s value without tax is older than another value or taxation: %s, %s',
  (name, _, loss, tax_deduction) => {
    const worth = (replacement_value_gross: number): Edit => ({ valuation: { replacement_value_gross } })
    const lost = { total_loss_code: 'ECONOMIC', price_salvage_gross: 1480, tax_deduction }
    enter({ vehicle: lost }, byHand())
    for (const claimed of [loss, Math.round(loss / 5) * 5]) {
      enter(taxed('differential'))
      enter(worth(6350))
      enter({ calculation: { [name]: claimed } })
      const older = [worth(5050), worth(6350), taxed('neutral'), taxed('differential')].map((edit) => {
        enter(edit)
        return outdatedByHand(record, store).includes(name)
      })
      expect(older).toEqual([true, false, true, false])
    }
  },
)

test.each<[string, (costs: Costs) => Edit, amount?: string]>([
  ['a repair cost', ({ gross }) => repair(gross)],
  ['a repair cost, rounded', ({ gross }) => repair(Math.round(gross / 10) * 10)],
  ['its sums', ({ parts, additional }) => ({ calculation: { costs_parts: parts, costs_additional: additional } })],
  ['a claim', ({ claim }) => ({ calculation: { claims_amount_gross: claim.gross } }), 'claims_amount_gross'],
  [
    'a claim without tax',
    ({ claim }) => ({ calculation: { claims_amount_net: Math.round(claim.net) } }),
    'claims_amount_gross',
  ],
])(
  '%s that was entered with alternative parts is out of date once others are chosen, or the maker’s again',
  (_, write, amount = 'costs_repair_gross') => {
    const { id } = selectedContract(store, record)!
    function choose(alternatives: string[], result = calcTypeIds.spo): Costs {
      const contract = changeContract(store, id, (own) => void (own.chosenAlternatives = alternatives))
      const visit = beginConversation(store, { clientId: 'nordlicht', language: 'de', contractId: id })
      chooseResult(store, visit, result)
      return optimisedCostsOf(contract)!
    }
    const isNamed = () => outdatedByHand(record, store).includes(amount)
    const [headlamp, bumper] = ['TW-50210100', 'TW-50110100'] as const
    enter({}, byHand())
    enter(write(choose([headlamp])))
    const found = [
      isNamed(),
      (choose([headlamp, bumper]), isNamed()),
      (choose([headlamp]), isNamed()),
      (choose([headlamp], calcTypeIds.common), isNamed()),
    ]
    expect(found).toEqual([false, true, false, true])
    enter({ calculation: { [amount]: 1000 } })
    expect(isNamed(), 'agreed').toBe(false)
  },
)

test('a repair cost that was entered after the glass result is out of date once the rates for glass are corrected', () => {
  const { id } = selectedContract(store, record)!
  const glassAt = (wage: number) =>
    glassCostsOf(
      changeContract(store, id, (contract) => {
        contract.positions = [{ type: 1, processNumber: windscreenDvn, repairCode: 'E', lnr: 1 }]
        contract.costRateFactors = withRates(contract.costRateFactors, { GlassFactor: { wage } })
      }),
    )
  const isNamed = () => outdatedByHand(record, store).includes('costs_repair_gross')
  enter({}, byHand())
  enter(repair(glassAt(90).gross))
  expect(isNamed()).toBe(false)
  const { gross: corrected } = glassAt(140)
  expect(isNamed()).toBe(true)
  enter(repair(corrected))
  expect(isNamed()).toBe(false)
})

test('a repair cost that was entered after the glass result holds while only other parts of the calculation change', () => {
  const { id } = selectedContract(store, record)!
  const replace = (...parts: number[]) => {
    changeContract(store, id, (contract) => {
      contract.positions = parts.map((processNumber, lnr) => ({ type: 1, processNumber, repairCode: 'E', lnr }))
    })
    const contract = recalculateContract(store, id)
    record = store.collection<CaseRecord>('case').get(record.id)!
    return glassCostsOf(contract)
  }
  const { gross: costOfGlass } = replace(windscreenDvn, 5010)
  enter({}, byHand())
  enter(repair(costOfGlass))
  store.collection<CaseRecord>('case').set(record.id, record)
  replace(windscreenDvn, 5010, 4010)
  expect(outdatedByHand(record, store)).toEqual([])
  replace(5010, 4010)
  expect(outdatedByHand(record, store)).toContain('costs_repair_gross')
})
