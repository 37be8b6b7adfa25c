/*
 * Tests how wages convert between hours and time units, and how a set of rates inherits from its
 * parent. A time system changes the value and mode of a wage but not its worth by the hour, which
 * is what repairWages gives and withWages takes. The lock tests share one parent: brokenLocks
 * names what a set may not have, and inherit puts the parent's value in its place.
 */
import { expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { repairWages, withWages } from './caseWages.ts'
import { blockTypes, brokenLocks, inherit } from './inheritance.ts'
import { withRates, type Factor } from './rates.ts'
import { hourly, percent, standardRates } from './standardRates.ts'
import { fromForm, inTimeSystem } from './timeUnits.ts'

test('wages travel between the case and its contract', () => {
  expect(repairWages(standardRates())).toMatchObject({ mechanic2: 126, carBody1: 124, dents: 136, lacquer: 138 })
  // The emptied paint wage falls back to 138, and carBody2 keeps its own 132 though the level
  // below it changes.
  const rates = withWages(standardRates(), { carBody1: 100, lacquer: null })
  expect(repairWages(rates)).toMatchObject({ carBody1: 100, carBody2: 132, lacquer: 138 })
})

test('the case has the wage of the chosen lacquer method, by the hour', () => {
  const chosen = withRates(standardRates(), { CalculationFactor: { selectedLacquerMethod: 2 } })
  const rates = inTimeSystem(chosen, 'M', 12)
  expect(repairWages(rates)).toMatchObject({ carBody1: 124, lacquer: 144 })
  // Entered by the hour, but stored in the time system of the rates: 150 / 12 = 12.5 a unit.
  const changed = withWages(rates, { lacquer: 150 })
  expect(changed.ManufacturerLacquerFactor?.wage).toEqual({ value: 12.5, mode: 2 })
  expect(changed.EuroLacquerFactor).toEqual(rates.EuroLacquerFactor)
})

test.each(['M', 'AE'] as const)('the time system %s changes no total, there and back', (system) => {
  const rates = inTimeSystem(standardRates(), system, 12)
  // An hourly 132 becomes 132 / 12 = 11 under M, but a tenth, 13.2, under AE, although 12 is
  // passed in for both.
  expect(rates.LabourCostFactor?.bodyWage2).toEqual(system === 'M' ? { value: 11, mode: 2 } : { value: 13.2, mode: 3 })
  expect(calculate(contractWith(newDoor, rates)).net).toBe(1266.4)
  expect(inTimeSystem(rates, 'H', 12)).toEqual(standardRates())
})

test('a wage that a form shows by the unit stays one by the unit', () => {
  // The 13 arrives marked as hourly in a set that counts ten units an hour, so fromForm has to
  // make it worth 130.
  const typed = withRates(inTimeSystem(standardRates(), 'M', 10), { LabourCostFactor: { bodyWage1: hourly(13) } })
  expect(repairWages(fromForm(typed)).carBody1).toBe(130)
})

const { ALWAYS, MIN, MAX } = blockTypes
const parent = withRates(standardRates(), {
  LabourCostFactor: {
    discount: percent(10),
    blockedPositions: { mechanicWage1: ALWAYS, bodyWage1: MIN, discount: MAX, dentsCountInProtocol: ALWAYS },
  },
})

// ALWAYS compares the worth, not the form: 11.8 for a tenth of an hour equals 118. MIN refuses
// 123.99 and an emptied wage. MAX refuses 11 percent, and also a 5 in another mode.
test.each<[Factor, boolean]>([
  [{ mechanicWage1: hourly(118) }, true],
  [{ mechanicWage1: { value: 11.8, mode: 3 } }, true],
  [{ mechanicWage1: hourly(119) }, false],
  [{ bodyWage1: hourly(124) }, true],
  [{ bodyWage1: hourly(123.99) }, false],
  [{ bodyWage1: hourly(null) }, false],
  [{ discount: percent(10) }, true],
  [{ discount: percent(11) }, false],
  [{ discount: { value: 5, mode: 0 } }, false],
  [{ dentsCountInProtocol: true }, false],
  [{ electricWage1: hourly(1) }, true],
])('a set below may have %j: %s', (own, isAllowed) => {
  const [name] = Object.keys(own) as [string]
  expect(brokenLocks(parent, { LabourCostFactor: own })).toEqual(
    isAllowed ? [] : [{ factor: 'LabourCostFactor', name }],
  )
  const rates = inherit(parent, { LabourCostFactor: own }).LabourCostFactor!
  expect(rates[name]).toEqual((isAllowed ? own : parent.LabourCostFactor!)[name])
})

test('a set adds locks to those of its parent, and lifts none', () => {
  // Asking for MIN where the parent has ALWAYS does not loosen the lock.
  const rates = inherit(parent, { LabourCostFactor: { blockedPositions: { mechanicWage1: MIN, dentWage: MAX } } })
  expect(rates.LabourCostFactor?.blockedPositions).toMatchObject({
    mechanicWage1: ALWAYS,
    bodyWage1: MIN,
    dentWage: MAX,
  })
})
