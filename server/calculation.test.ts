/*
 * Checks the calculation against the sample car and its cost rates, with sums that can be redone
 * by hand. One table runs single positions through calculate, a further test follows two positions
 * to the gross total, and the last one reads wages out of the rates and puts changed ones back.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../www/zod/zaziduvarureriv/model/records.ts'
import { calculate, repairWages, withWages } from './calculation.ts'
import { sampleCostRates } from './sampleCar/costRates.ts'

/** The front door costs 612 and takes 2.6 hours; painting it new takes 1.7 hours and 85.16 of paint. */
const door = (repairCode: string, more: Partial<RepairPosition> = {}): RepairPosition => ({
  type: 1,
  processNumber: 5010,
  repairCode,
  ...more,
})
/**
 * Paint is wages and material together: 1.7 hours at 138 are 234.6, and 85.16 of paint makes
 * 319.76.
 */
const amounts = (position: RepairPosition) => {
  const { parts, labor, paint } = calculate([position], sampleCostRates)
  return [parts, labor, paint]
}

// Without a work type or level, the body wage of level 1 holds, so the new door's labour is 2.6 ×
// 124 = 322.4. Added time gives 3.6 × 124 = 446.4, while taking 5 hours off stops at 0. Three
// typed pieces cost 3 × 20 but keep their half hour, whereas type 14 multiplies the time too: 2 ×
// 0.5 × 124 = 124. The price 1.005 is slightly less in binary and must still round up to 1.01.
test.each<[string, RepairPosition, number[]]>([
  ['a new part with its work', door('E'), [612, 322.4, 0]],
  ['a price of its own', door('E', { price: 500 }), [500, 322.4, 0]],
  ['work by time', door('I', { manualWorkTime: 1, time: 2 }), [0, 248, 0]],
  ['a mechanic of the second level', door('I', { manualWorkTime: 1, time: 2, workType: 1, workLevel: 2 }), [0, 252, 0]],
  [
    'a level without a wage of its own',
    door('I', { manualWorkTime: 1, time: 1, workType: 3, workLevel: 3 }),
    [0, 128, 0],
  ],
  ['unpaid work', door('I', { manualWorkTime: 1, time: 1, workLevel: 0 }), [0, 0, 0]],
  ['pressed dents', door('I', { manualWorkTime: 1, time: 1, workType: 60 }), [0, 136, 0]],
  ['a flat wage', door('E', { manualWorkTime: 2, workFlatRate: 80 }), [612, 80, 0]],
  ['added time', door('E', { manualWorkTime: 3, time: 1 }), [612, 446.4, 0]],
  ['less time', door('E', { manualWorkTime: 4, time: 5 }), [612, 0, 0]],
  ['a hardship allowance', door('E', { manualWorkTime: 5, supplementDifficulty: 0.4 }), [612, 372, 0]],
  ['a flat price with everything', door('I', { manualWorkTime: 6, price: 300 }), [300, 0, 0]],
  ['paint on a new part', door('L', { lacquerLevel: 4 }), [0, 0, 319.76]],
  ['a part that needs no paint', door('L', { lacquerLevel: 0 }), [0, 0, 0]],
  ['paint material of its own', door('L', { lacquerLevel: 4, lacquerMaterial: 50 }), [0, 0, 284.6]],
  ['a typed line', { type: 2, repairCode: 'E', price: 20, amount: 3, time: 0.5, manualWorkTime: 1 }, [60, 62, 0]],
  ['a typed repair', { type: 2, repairCode: 'I', price: 20, time: 0.5, manualWorkTime: 1 }, [0, 62, 0]],
  ['half a litre', { type: 3, repairCode: 'A', price: 9.8, amount: 0.5 }, [4.9, 0, 0]],
  ['a treatment of two seats', { type: 14, repairCode: 'A', price: 12, amount: 2, time: 0.5 }, [24, 124, 0]],
  ['half a cent', { type: 2, repairCode: 'E', price: 1.005 }, [1.01, 0, 0]],
  ['work from the list', { type: 3, processNumber: 99041, repairCode: 'A' }, [38, 111.6, 0]],
  ['a position that is not calculated', door('E', { type: 4 }), [0, 0, 0]],
])('%s', (_name, position, expected) => {
  expect(amounts(position)).toEqual(expected)
})

test('the amounts on paper add up', () => {
  const costs = calculate([door('E'), door('L', { lacquerLevel: 4 })], sampleCostRates)
  expect(costs).toMatchObject({ parts: 612, smallParts: 12.24, labor: 322.4, paint: 319.76 })
  // 612 + 12.24 + 322.4 + 319.76 = 1266.4, and 19 percent of it, 240.616, is rounded before it is
  // added.
  expect(costs).toMatchObject({ net: 1266.4, tax: 240.62, gross: 1507.02 })
})

test('wages travel between the case and its contract', () => {
  expect(repairWages(sampleCostRates)).toMatchObject({ mechanic2: 126, carBody1: 124, dents: 136, lacquer: 138 })
  // A wage of null counts as 0 and leaves the contract's 138 in place. The rates are cloned first,
  // so the shared sample keeps its 124.
  const rates = withWages(sampleCostRates, { carBody1: 100, lacquer: null })
  expect(repairWages(rates)).toMatchObject({ carBody1: 100, carBody2: 132, lacquer: 138 })
})
