/*
 * Checks the formulas of the hail methods without a page: work and price by the Commission and
 * HUK, effort and surface by CIVD, and the conversion of a position from one method to another.
 * Each table lists what differs from one common repair, together with the expected result. The
 * wage is 100 an hour throughout, so hours and amounts can be compared at a glance.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../model/records.ts'
import { findCivdEffort, hasCivdRates, surfaceOf } from './civdFormula.ts'
import { commissionWork } from './commissionFormula.ts'
import { hukPrice } from './hukFormula.ts'
import { migrationOf, type MigrationTarget } from './migrationFormula.ts'

type Values = Partial<RepairPosition>

/**
 * A repair by pressing with 30 dents of size 20, unless the case says otherwise.
 */
const dents = (more: Values): RepairPosition => ({
  type: 7,
  repairCode: 'I',
  costComparision: 1,
  dentsCount: 30,
  dentsSize: 20,
  ...more,
})
const wage = { value: 100, mode: 1 }
const lacquer = { calculationType: 0, wageMode: 0, wage }
const rates = { labour: { dentWage: wage }, unitsPerHour: 1, lacquer, currencyDecimals: 2 }

test.each<[Values, hours: number | null, amount: number | null]>([
  [{ isSetupTime: true, adhesiveMethod: true }, 2, 200],
  [{ costComparision: 3, dents20Count: 5 }, 0.7, 70],
  [{ dentsCount: 300 }, 2, 200],
  [{ dentsCount: 301 }, null, null],
  [{ dentsCount: null }, null, null],
  [{ manualWorkTime: 1, time: 3 }, 3, 300],
  [{ manualWorkTime: 2, price: 150 }, 2, 150],
  [{ manualWorkTime: 2, price: 0 }, 2, 200],
])('by the Commission %j takes %s hours and costs %s', (more, time, amount) => {
  // 30 dents fall under the step up to 50 in table A: 2 hours, so 200. Five dents before painting
  // take 0.7 hours from V. 300 dents lie beyond the last step and still get its 2 hours, while 301
  // exceed the limit and get none. A flat price of 0 doesn't count here, unlike with HUK.
  const hailDamageWorkTimes = { A: { 0: { 10: 1.5, 50: 2 } }, V: { 999: { 10: 0.7, 50: 1.1 } } }
  expect(commissionWork(dents(more), { hailDamageWorkTimes, maxDentsKommission: 300 }, rates)).toEqual({ time, amount })
})

const huk = {
  hailHUKWages: { 20: { 10: 100, 50: 300, 100: 500 } },
  labelRustzeit: '1',
  labelFinish: 0.5,
  labelFehleruausles: 25,
}
const extras = { isSetupTime: true, finishing: true, readError: true }

// With aluminium, 300 × 1.25 = 375; the extras add 100 for setup, 50 for finishing and 25 for
// reading errors, which makes 550. Before painting, the dents cost 375 × 0.6 = 225, but the extras
// stay whole: 400.
test.each<[Values, number | null]>([
  [{ dentsCount: 10 }, 100],
  [{ dentsCount: 11 }, 300],
  [{ dentsCount: 101 }, 500],
  [{ ...extras, hasAluminium: 1 }, 550],
  [{ ...extras, hasAluminium: 1, costComparision: 3 }, 400],
  [{ ...extras, costComparision: 3, price: 250 }, 250],
  [{ price: 0 }, 0],
  [{ ...extras, dentsSize: 40 }, null],
  [{ ...extras, dentsCount: null }, null],
])('by HUK %j costs %s', (more, price) => {
  expect(hukPrice(dents(more), huk, rates)).toBe(price)
})

test('an extra of HUK adds nothing without its time, or without a paint wage', () => {
  // 300 + 50 + 25, without the setup.
  expect(hukPrice(dents(extras), { ...huk, labelRustzeit: '' }, rates)).toBe(375)
  // Both extras counted in hours drop out, which leaves 300 + 25.
  expect(hukPrice(dents(extras), huk, { ...rates, lacquer: null })).toBe(325)
})

test.each<[Values, hours: number | undefined]>([
  [{}, 2],
  [{ dentsCount: 39 }, 2],
  [{ dentsCount: 40 }, 3],
  [{ dentsCount: 29 }, undefined],
  [{ dentsSize: 10 }, undefined],
  [{ length: 5000 }, undefined],
])('CIVD with %j takes %s hours', (more, hours) => {
  // Number and size of the dents lead to a reference number, and that with the surface to the
  // effort. From 40 dents on the number is 9, which has no row of its own; the expected 3 hours
  // are those of 7. 29 dents lie below the first step, and 5 square metres have no entry.
  const data = {
    hailDamageCivdRefNumbers: { '40#20': 9, '30#20': 5, '1#120': 5 },
    hailDamageCivdEffort: { '5#4': { time: 2, material: 50 }, '7#4': { time: 3, material: 60 } },
  }
  expect(findCivdEffort(dents({ length: 4000, width: 1000, ...more }), data)?.time).toBe(hours)
})

// Rounded to whole square metres, but at least 1 and at most 8: 2.4 gives 2, 2.5 gives 3, and 12
// gives 8.
test.each([
  [null, 1],
  [2400, 2],
  [2500, 3],
  [12_000, 8],
])('a strip of %s mm counts as %s square metres', (length, surface) => {
  expect(surfaceOf(dents({ length, width: 1000 }))).toBe(surface)
})

test.each([null, {}, { ...lacquer, calculationType: 1 }, { ...lacquer, wageMode: 1 }])(
  'CIVD cannot go by the paint rates %j',
  (unusable) => {
    // The usable rates are checked beside the others, so the test can't pass by refusing
    // everything.
    expect([hasCivdRates(rates), hasCivdRates({ ...rates, lacquer: unusable })]).toEqual([true, false])
  },
)

const pulled = { method: 3, costComparision: 3, dentsCount: null, dents20Count: 90 }

// The last column is null where nothing is to be changed: the repair already goes by the target
// method, or it is a replacement. The setup follows the flags passed below, so it is off for BVAT
// and on for HUK.
test.each<[Values, MigrationTarget, Values | null]>([
  [
    pulled,
    2,
    { method: 2, dentsCount: 90, dents20Count: null, partPosition: 'W', finishing: true, isSetupTime: false },
  ],
  [{ ...pulled, dentsSize: null }, 16, { method: 16, dentsCount: 90, dentsSize: 20, isSetupTime: true }],
  [pulled, 1, { method: 1, dents20Count: 90 }],
  [{ method: 2, costComparision: 3 }, 1, { dentsCount: null, dents20Count: 30 }],
  [{ method: 16, costComparision: 15, ...extras }, 1, { dents20Count: 30, finishing: null, readError: null }],
  [{ method: 2, time: 4, manualWorkTime: 1 }, 1, { dentsCount: 30, time: null, manualWorkTime: 0 }],
  [{ method: 2, isAdditionLM: true }, 16, { hasAluminium: 1 }],
  [{ method: 2, time: 4, price: 0 }, 16, { price: 0, time: null, manualWorkTime: 2 }],
  [{ method: 3, repairCode: 'L', dentsSize: null }, 2, { method: 2, dentsSize: null }],
  [{ method: 2, time: 4 }, 2, null],
  [{ costComparision: 2, repairCode: 'E' }, 2, null],
])('%j, changed to the method %s, has %j', (more, target, after) => {
  const change = migrationOf(dents(more), target, { bvatWithSetup: false, hukWithSetup: true })
  // Wrapped in an object, because `toMatchObject` can't take a bare null.
  expect({ after: change && { ...dents(more), ...change } }).toMatchObject({ after })
})
