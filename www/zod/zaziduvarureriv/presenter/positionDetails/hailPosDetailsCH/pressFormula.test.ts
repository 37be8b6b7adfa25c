/*
 * Checks the Swiss press times and amounts on small tables and rates, without a page or a server.
 */
import { expect, test } from 'vitest'
import type { HailRates } from '../hailPosDetails/wageFormula.ts'
import { swissWork, vffsTime } from './pressFormula.ts'

const tables = { B: { 25: { 4: 0.5, 6: 0.8, 10: 1 }, 50: { 4: 1, 6: 1.5, 10: 2 } } }

// 7 smaller dents take the entry for 10: 1 + 0.7 × 1.5 = 2.05. With micro dents they count as 5.6,
// fewer than the 6 larger ones, which then lead: 1.5 + 0.7 × 0.8 = 2.06.
test.each([
  [10, 4, false, 1.7],
  [4, 10, false, 2.35],
  [6, 6, false, 2.06],
  [7, 6, false, 2.05],
  [7, 6, true, 2.06],
  [null, null, false, 0],
])('%s smaller and %s larger dents, micro dents %s, take %s hours', (smaller, larger, containMicroDents, hours) => {
  expect(vffsTime({ dentNumberLess: smaller, dentNumberMore: larger, containMicroDents }, tables)).toBe(hours)
})

test('dents of a size without a table are not done for nothing', () => {
  const ofSmaller = { B: { 25: tables.B[25] } }
  expect(vffsTime({ dentNumberLess: 10 }, ofSmaller)).toBe(1)
  // The time of the smaller dents alone would be too low, so there is none.
  expect(vffsTime({ dentNumberLess: 10, dentNumberMore: 4 }, ofSmaller)).toBeNull()
})

const dentDataSwitzerland = { 11: '0.25;0.5;0.75;1;10;0;0;15', 12: '0;0;0;0;10;0.3', 13: '0;0;0;0;10;0.3' }
const rates: HailRates = {
  labour: { dentWage: { value: 100, mode: 1 } },
  unitsPerHour: 1,
  lacquer: null,
  currencyDecimals: 2,
}

// In the first case 2 hours, 0.5 for set-up class 2 and 0.2 for light metal make 2.7, so 270, and
// 278.1 with 3 percent of small parts.
test.each<[object, unknown, object | null]>([
  [{ method: 11, worktime: 2, setupTime: 2, alloyLM: true }, 3, { hours: 2.7, wage: 270, amount: 278.1 }],
  [{ method: 11, worktime: 1.25, setupTime: -1, adhesiveTechnologyScale: true }, 0, { hours: 1.44, amount: 144 }],
  [{ method: 12, worktime: 1.25, additionLM: true, finishing: true }, 0, { hours: 1.68 }],
  [{ method: 13, worktime: 1, finishing: true }, 0, { hours: 1 }],
  [{ method: 11, worktime: 2, blockWageFlatPrice: 100 }, '3', { hours: 0, amount: 103 }],
  [{ method: 11, blockWageFlatPrice: 100 }, null, { amount: 105 }],
  [{ method: 11, worktime: 2, blockWageFlatPrice: 0 }, 3, { amount: 0 }],
  [{ method: 11, worktime: 2, blockWageFlatPrice: Number.NaN }, 3, null],
  [{ method: 11, worktime: 0, setupTime: 2 }, 3, null],
])('%j with %j percent of small parts comes to %j', (entries, smallSparePartPercentOfWage, work) => {
  const result = swissWork(entries, { dentDataSwitzerland, smallSparePartPercentOfWage }, rates)
  // Wrapped because toMatchObject needs an object, and the work can be null.
  expect({ result }).toMatchObject({ result: work })
})
