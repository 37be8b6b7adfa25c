/*
 * Checks dents under the Austrian and Swiss profiles, from the single row up to the summary and
 * the comparison. In both countries the price of dents already contains small material, and in
 * Austria a fixed amount as well. The tests therefore follow these extras through the places where
 * they could be counted twice, discounted by mistake or hidden in the wage.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from '../calculate.ts'
import { comparisonOf } from '../comparison.ts'
import { positionBlocks } from '../result/positions.ts'
import { summaryBlocks } from '../result/summary.ts'
import { writerFor } from '../result/writer.ts'
import { contractWith, door } from '../testing/testContract.ts'

const dents = (more: Partial<RepairPosition>) => door('I', { type: 7, costComparision: 1, ...more })
/**
 * The two counts add up to 14 dents, and the work comes to 2.5 hours: 340.00, or 346.80 with small
 * material.
 */
const vffs = dents({ method: 11, dentNumberLess: 10, dentNumberMore: 4, worktime: 2, setupTime: 2 })

/** The wage is 136 an hour, and small material 2 percent in both countries. Austria adds 0.3 hours and 25. */
test.each<['austria' | 'switzerland', RepairPosition, object]>([
  ['austria', dents({ method: 2, dentsCount: 15, time: 2, hasAluminium: 1 }), { dentsCount: '15', total: '413,42' }],
  ['austria', dents({ method: 3, costComparision: 3, dentsCount: 15, time: 1 }), { total: '205,34' }],
  ['austria', dents({ method: 2, dentsCount: 15 }), { total: 'No price' }],
  ['switzerland', vffs, { dentsCount: '14', total: '346.80' }],
  ['switzerland', dents({ method: 13, dentsCount: 5, worktime: 2, blockWageFlatPrice: 100 }), { total: '102.00' }],
  ['switzerland', { ...vffs, method: 0 }, { total: 'No price' }],
])('in %s %j has the row %j', (profile, position, row) => {
  // The first case works out as 2.8 hours: 380.80, plus 2 percent and 25, is 413.42. A Swiss flat
  // price of 100 also gets the 2 percent. Method 0 has no price although times are entered.
  const contract = contractWith([position], {}, { profile })
  const table = profile === 'austria' ? 'WithDentsUnits' : 'WithDentsHours'
  expect(positionBlocks(calculate(contract), writerFor(contract, 'en')).Work).toMatchObject({
    HailPrePress: { [table]: { listData: [row] } },
  })
})

test('small parts by the wage are not charged again on dents that bring their own', () => {
  const rates = { SparePartFactor: { smallSparePartCalculationModel: 2 } }
  const additionalOf = (positions: RepairPosition[]) =>
    calculate(contractWith(positions, rates, { profile: 'switzerland' })).additional
  // The door alone is the base here: 2 percent of 322.40 is 6.45.
  expect([additionalOf([vffs]), additionalOf([vffs, door('E')])]).toEqual([0, 6.45])

  // 2 percent of 290.16, whatever the dents cost.
  const discounted = { ...rates, LabourCostFactor: { discount: { value: 10, mode: 1 } } }
  const positions = [dents({ method: 2, dentsCount: 15, time: 2 }), door('E')]
  expect(calculate(contractWith(positions, discounted, { profile: 'austria' })).additional).toBe(5.8)
})

test('a discount on labour leaves Austria’s additional costs in the price of dents as they are', () => {
  const rates = { LabourCostFactor: { discount: { value: 10, mode: 1 } } }
  const prePress = dents({ method: 3, costComparision: 3, dentsCount: 15, time: 1 })
  // The 25 is added after the discount: 180.34 less 10 percent is 162.31, which gives 187.31.
  // Calculation and comparison must agree on this.
  const contract = contractWith([prePress], rates, { profile: 'austria' })
  // 1.3 hours at 136 and 2 % make 180.34.
  expect([calculate(contract).labor, comparisonOf(contract, [prePress]).withoutLaquerPrepTime]).toEqual([
    187.31, 187.31,
  ])
})

test('the summary shows small material apart from the hours and from a flat price', () => {
  const contract = contractWith([vffs, { ...vffs, blockWageFlatPrice: 100 }], {}, { profile: 'switzerland' })
  // The supplies of both positions are added up, 6.80 on the hours and 2.00 on the flat 100.
  expect(JSON.stringify(summaryBlocks(calculate(contract), writerFor(contract, 'en')))).toMatch(
    /"total":"340.00".*"Flat amounts","total":"100.00".*"Supplies for pressing dents","total":"8.80"/,
  )
})
