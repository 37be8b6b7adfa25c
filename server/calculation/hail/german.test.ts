/*
 * Checks the prices of the German hail methods through the whole calculation, and the rows that
 * the result makes of them. Small builders make a repair for one method each, with defaults that a
 * test can override. The tests then look either at the sums of calculate or, through blocksOf, at
 * the blocks written for the result. Several cases need two repairs in one contract, because
 * extras and discounts must be counted once over all of them.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from '../calculate.ts'
import { positionBlocks } from '../result/positions.ts'
import { writerFor } from '../result/writer.ts'
import { contractWith, door } from '../testing/testContract.ts'

type Values = Partial<RepairPosition>

const repair = (more: Values) => door('I', { type: 7, costComparision: 1, dentsCount: 30, dentsSize: 20, ...more })
/** 2.3 hours of pressing or 1.6 of pulling, at 136 an hour. */
const commission = (more?: Values) => repair({ method: 1, ...more })
/**
 * The count stands in dents20Count here, and dentsCount is emptied so that the default of 30 does
 * not count instead.
 */
const pulled = commission({ method: 3, costComparision: 3, dentsCount: null, dents20Count: 30 })
/** 268 by the table. The extras are 138, 69 and 25. */
const huk = (more?: Values) => repair({ method: 16, isSetupTime: true, finishing: true, readError: true, ...more })
/** 5.6 hours at 138, and 124 of material. */
const civd = (more?: Values) => repair({ method: 15, costComparision: 3, length: 2000, width: 1000, ...more })

const blocksOf = (...given: Parameters<typeof contractWith>) => {
  const contract = contractWith(...given)
  return positionBlocks(calculate(contract), writerFor(contract, 'en'))
}

// For HUK, 835 is 268, then 335 for the aluminium part, and 232 for the extras of one repair. A
// flat price of 100 takes no extras, so the second repair still brings its full 500.
test.each<[string, RepairPosition[], Record<string, number>]>([
  ['the Commission, also under its old key', [commission(), pulled], { hours: 3.9, labor: 530.4 }],
  ['the extras of HUK once', [huk(), huk({ hasAluminium: 1 })], { hours: 0, labor: 835 }],
  ['the extras of HUK beside a flat price', [huk({ price: 100 }), huk()], { labor: 600 }],
  ['the extras of HUK beside dents without a price', [huk({ dentsSize: 30 }), huk()], { labor: 500 }],
  ['CIVD as painting', [civd()], { labor: 0, paintHours: 5.6, paintLabor: 772.8, paintMaterial: 124 }],
])('the calculation counts %s', (_, positions, costs) => {
  expect(calculate(contractWith(positions))).toMatchObject(costs)
})

test('the discount on painting is taken once, off the extras of HUK and off CIVD', () => {
  const rates = { EuroLacquerFactor: { discountWage: { value: 50, mode: 1 } } }
  // Half of 138 and of 69 is 103.50. With the read-out at 25 and the table price of 268, which
  // stay whole, that makes 396.50.
  expect(calculate(contractWith([huk(), civd()], rates))).toMatchObject({ labor: 396.5, paintLabor: 386.4 })
})

test('the Commission lists its parts, and adds up the times by the kind of work', () => {
  // The flat price and the 301 dents each get a row, but neither adds to the hours: 4.60 is twice
  // 2.30, and 60 dents are those of the first two repairs.
  const flat = commission({ manualWorkTime: 2, price: 90 })
  const totals = ['312,80', '312,80', '217,60', '90,00', 'No price'].map((total) => ({ total }))
  expect(blocksOf([commission(), commission(), pulled, flat, commission({ dentsCount: 301 })]).Work).toMatchObject({
    HailGerComm: {
      WithDents: { listData: totals },
      SumWithDentsHours: {
        listData: [
          { description: 'Pressing', dentsCount: '60', timeHours: '4,60' },
          { description: 'Pulling', dentsCount: '30', timeHours: '1,60' },
        ],
      },
    },
  })
})

test.each([
  ['too few dents', civd({ dentsCount: 4 }), {}],
  ['a flat paint wage', civd(), { EuroLacquerFactor: { wageMode: 1 } }],
])('with %s the row of CIVD says that it has no price', (_, position, rates) => {
  // The repair is still listed with the work, so that the user sees the gap, and no block for
  // painting appears.
  expect(blocksOf([position], rates)).toMatchObject({
    Work: { HailPrePress: { WithoutDentsHours: { listData: [{ total: 'No price' }] } } },
    Lacquer: undefined,
  })
})
