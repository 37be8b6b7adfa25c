/*
 * Runs hail positions through calculate and checks the sums that come out, then how the rows, the
 * summary, the printed lines and the comparison show them. Many cases start from one door with 30
 * dents and vary single fields, so an expected amount can be traced back to 136 an hour. The last
 * cases start from the text of a hail file instead: readHailFile gives the positions, and
 * pressedIn fits them to the contract before calculate prices them. Every test builds its own
 * contract, so their order does not matter.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { pressedIn, readHailFile } from '../handlers/cases/hailFile.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { calculate } from './calculate.ts'
import { comparisonOf } from './comparison.ts'
import { lineTable } from './reportTables.ts'
import { positionBlocks } from './result/positions.ts'
import { summaryBlocks } from './result/summary.ts'
import { writerFor } from './result/writer.ts'
import { contractWith, door } from './testing/testContract.ts'

type Values = Partial<RepairPosition>

/** These 30 dents take 2 hours, at 136 an hour. Setting up takes 0.8 hours. */
const dents = (more: Values = {}) =>
  door('I', { type: 7, costComparision: 1, method: 2, partPosition: 'W', dentsSize: 20, dentsCount: 30, ...more })
const paint = (more: Values) => door('L', { type: 7, ...more })
/**
 * The flat position carries a time beside its price, yet the 300 alone counts; two hours at 136
 * would make 272.
 */
const [setUp, flat] = [{ isSetupTime: true }, { manualWorkTime: 2, price: 300 }]

// Two positions with set-up make 2 + 2 + 0.8 hours, and 4.8 × 136 = 652.80. When the first has a
// flat wage, the 0.8 hours count with the other: 300 + 2.8 × 136 = 680.80. Method 99 has no
// tables, so its entered hour is simply paid at the wage.
test.each<[string, RepairPosition[], Record<string, number>]>([
  ['pressing, without paint', [dents(), paint({ lacquerLevel: 0 })], { hours: 2, net: 272 }],
  ['the set-up, once', [dents(setUp), dents(setUp)], { hours: 4.8, labor: 652.8 }],
  ['a flat wage as labour, and the set-up elsewhere', [dents({ ...setUp, ...flat }), dents(setUp)], { net: 680.8 }],
  ['pre-pressing', [dents({ costComparision: 3 }), paint({ lacquerLevel: 4 })], { labor: 163.2, paint: 319.76 }],
  ['a flat price of painting', [paint({ lacquerLevel: 2, ...flat })], { paintLabor: 300, net: 300 }],
  ['the same from the ordinary fields', [paint({ manualWorkTime: 6, price: 300 })], { paintLabor: 300, net: 300 }],
  ['a replacement', [door('E', { type: 7, costComparision: 2 })], { parts: 612, labor: 322.4 }],
  ['an unknown method by its own time', [dents({ method: 99, time: 1 })], { labor: 136 }],
])('hail damage counts %s', (_, positions, costs) => {
  // Amounts that a case does not name stay unchecked, so a case about labour does not pin down the
  // paint.
  expect(calculate(contractWith(positions))).toMatchObject(costs)
})

/** Of 30 dents; the comparison of the hail panel shows the same. */
test.each<[string, RepairPosition[], Record<string, number>]>([
  ['a time', [dents()], { labor: 244.8 }],
  ['not the adhesive', [dents({ adhesiveMethod: true })], { labor: 328.24 }],
  ['not a flat wage, beside a time', [dents(flat), dents()], { labor: 544.8 }],
  ['not the amounts of HUK', [dents({ method: 16 })], { labor: 268 }],
  ['not a flat price of painting', [paint({ lacquerLevel: 2, ...flat }), paint({})], { paintLabor: 511.14 }],
])('the discounts on labour and paint lower %s', (_, positions, costs) => {
  // Mode 1 takes a percentage: 272 less 10 percent is 244.80. With adhesive, 353.60 falls to
  // 318.24 and 10.00 is added in full, which gives 328.24.
  const discount = { value: 10, mode: 1 }
  const rates = { LabourCostFactor: { discount }, EuroLacquerFactor: { discountWage: discount } }
  expect(calculate(contractWith(positions, rates))).toMatchObject(costs)
})

test('a flat price of painting is also spared by the second of two discounts', () => {
  const discount = { value: 10, mode: 1 }
  // The discounts work one after the other: 234.60 for the painting by time falls to 211.14 and
  // then to 190.03. The flat 300 is added whole.
  const rates = {
    EuroLacquerFactor: { isDiscountCombined: true, discountWage: discount, discountWageInclMaterial: discount },
  }
  expect(calculate(contractWith([paint({ lacquerLevel: 2, ...flat }), paint({})], rates)).paintLabor).toBe(490.03)
})

test('a lump sum for all labour leaves no agreed amount that a discount would spare', () => {
  const rates = { LabourCostFactor: { labourLumpSum: 1000, discount: { value: 10, mode: 1 } } }
  // The lump sum replaces the flat 300, so the tenth comes off the full 1000. If the 300 were
  // still spared, 930 would remain.
  expect(calculate(contractWith([dents(flat)], rates)).labor).toBe(900)
})

test('the rows stand in the block of their method, and dents without a time say so', () => {
  const contract = contractWith([dents(setUp), dents({ dentsSize: 25 }), door('E', { type: 7 })])
  // 2.8 hours at 136 make 380.80. The decimal comma stays although the texts are English.
  const rows = [{ description: 'Front door left (with set-up time)', total: '380,80' }, { total: 'No price' }]
  expect(positionBlocks(calculate(contract), writerFor(contract, 'en')).Work).toMatchObject({
    HailBvat: { WithDentsHours: { listData: rows } },
    HailPrePress: { WithoutDentsHours: { listData: [{ repairCode: 'E' }] } },
  })
})

test('the summary shows the adhesive apart, so that hours times wage give their amount', () => {
  const contract = contractWith([dents({ adhesiveMethod: true })])
  const summary = JSON.stringify(summaryBlocks(calculate(contract), writerFor(contract, 'en')))
  // The pattern also fixes the order, with the supplies after the wage of 2.6 hours.
  expect(summary).toMatch(/"Dent removal","total":"353,60".*"Supplies for pressing dents","total":"10,00"/)
})

test.each<ProfileName>(['standard', 'italy'])(
  'on paper a line says that it is hail damage, how many dents it has, and that a price is missing: %s',
  (profile) => {
    // The size of 25 gets no price, but its line must still appear with the count of dents.
    const positions = [dents({ ...setUp, adhesiveMethod: true }), dents({ dentsSize: 25 })]
    const costs = calculate(contractWith(positions, {}, { profile }))
    expect(lineTable(costs, 'en', false).rows.map(([text]) => text)).toEqual([
      'Front door left (with set-up time and adhesive)\nHail damage, 30 dents',
      'Front door left\nHail damage, 30 dents, no price',
    ])
  },
)

test('a comparison has the shares that are taken off its own sums, and no fixed amounts of the whole calculation', () => {
  // Only the 50 percent and the 20 of paint material reach the comparison: 612 / 2 + 322.40 +
  // 319.76 = 948.16, and 968.16 with the 20. The 30 for procurement and the fixed 100 off labour
  // belong to the whole calculation.
  const contract = contractWith([dents()], {
    SparePartFactor: { discount: { value: 50, mode: 1 }, procurementCost: 30 },
    LabourCostFactor: { discount: { value: 100, mode: 0 } },
    EuroLacquerFactor: { materialSpecialLacquer: 20 },
  })
  expect(comparisonOf(contract, [door('E', { type: 7 }), paint({ lacquerLevel: 4 })])).toMatchObject({
    laquerTime: 1.7,
    laquerMaterial: 85.16,
    laquerPrepareMaterial: 20,
    withoutLaquerPrepTime: 948.16,
    withLaquerPrepTime: 968.16,
  })
})

test('previous damage counts after the discount on labour, which leaves an agreed price of dents alone', () => {
  const rates = { LabourCostFactor: { discount: { value: 10, mode: 1 } } }
  const claimOf = (...positions: RepairPosition[]): number => calculate(contractWith(positions, rates)).claim.net
  const [agreed, welded] = [dents({ method: 16 }), 11080]
  for (const processNumber of [5010, welded]) {
    const damaged = door('I', { processNumber, manualWorkTime: 1, time: 2, preDamage: true })
    // The damaged position must cancel itself out. Taking it off at its value before the discount
    // would lower the claim by more than the position had added.
    expect(claimOf(agreed, damaged)).toBe(claimOf(agreed))
  }
})

test.each<[ProfileName, size: number, labor: number]>([
  ['austria', 20, 371.8],
  ['austria', 40, 579.88],
  ['austria', 50, 0],
  ['switzerland', 20, 319.06],
  ['switzerland', 40, 471.65],
])('30 dents from a file are priced by the method of %s, of %i mm', (profile, size, labor) => {
  const contract = contractWith([], {}, { profile })
  // The contract exists before its positions because pressedIn needs it to choose the method. In
  // Austria a size of 50 mm ends without a price, so the labour is 0.
  contract.positions = readHailFile(`part;dents;size\n8010;30;${size}`)!.map((own) => pressedIn(contract, own))
  expect(calculate(contract).labor).toBe(labor)
})

test.each<[ProfileName, Values]>([
  ['standard', { isAdditionLM: false }],
  ['austria', { hasAluminium: 0 }],
  ['switzerland', { alloyLM: false }],
])('dents from a file have the supplement for an aluminium bonnet by the method of %s', (profile, without) => {
  const contract = contractWith([], {}, { profile })
  const positions = readHailFile('part;dents;size\n3010;30;20')!.map((own) => pressedIn(contract, own))
  const dentsWith = (more: Values) =>
    calculate({ ...contract, positions: positions.map((own) => ({ ...own, ...more })) }).lines[0]!
  // Switching off the profile's own supplement member must lower the labour, and that difference
  // is also what puts the light metal into the remark.
  const [paid, plain] = [dentsWith({}), dentsWith(without)]
  expect(paid.labor).toBeGreaterThan(plain.labor)
  expect([paid, plain].map(({ remark }) => remark!.de)).toEqual([
    'Hagelschaden, 30 Dellen, Leichtmetall',
    'Hagelschaden, 30 Dellen',
  ])
})

test.each([
  ['commas', 'part,dents,size\r\n8010,30,40\r\n'],
  ['tabs, quotes and empty cells', '\uFEFF"part"\t"dents"\t"size"\t\n"8010"\t"30"\t"40"\t\n\t\t\t\n'],
])('a hail file that a spreadsheet program has saved with %s is read as before', (_, text) => {
  // The byte order mark, the quotes, the trailing tabs and the row of empty cells must leave no
  // trace in the positions.
  expect(readHailFile(text)).toEqual(readHailFile('part;dents;size\n8010;30;40'))
})
