/*
 * Checks the BVAT price and the choice of method as pure functions, with small tables in place of
 * the real configuration. The helpers build positions that differ from a standard one only in the
 * values a case names.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../model/records.ts'
import { bvatWork } from './bvatFormula.ts'
import { chooseMethod } from './methodFormula.ts'

type Values = Partial<RepairPosition>
const press = (method: number, more?: Values): RepairPosition => ({ type: 7, costComparision: 1, method, ...more })
const prePress = (method: number, costComparision = 3) => press(method, { costComparision })

/**
 * The constants are strings, so the cases also cover their conversion to numbers. The standard 30
 * dents lie between two rows and are expected to take the 2 hours of row 50.
 */
const data = {
  hailDamageWorkTimes: { W: { 20: { 10: 1.5, 50: 2 } } },
  xlkoConstants: { hailSupplementLA: '0.25', hailFinishing: '0.5', hailSetupTime: '0.8' },
}
const rates = { labour: { dentWage: { value: 100, mode: 1 } }, unitsPerHour: 1, lacquer: null, currencyDecimals: 2 }
const dents = (more: Values) => press(2, { partPosition: 'W', dentsSize: 20, dentsCount: 30, ...more })

// Gluing adds 30% and 10 for material: 1.5 + 0.45 = 1.95 hours, so 195 + 10 = 205. Before the
// paint the share is divided by 0.6, so 1.3 + 0.65 gives the same.
test.each<[Values, hours: number | null, amount: number | null]>([
  [{}, 2, 200],
  [{ costComparision: 3, finishing: true }, 1.2, 120],
  [{ dentsCount: 10, adhesiveMethod: true }, 1.95, 205],
  [{ costComparision: 3, manualWorkTime: 1, time: 1.3, adhesiveMethod: true }, 1.95, 205],
  [{ dentsCount: 10, isAdditionLM: true }, 1.88, 188],
  [{ isOutOfReach: true, finishing: true, isSetupTime: true }, 4.2, 420],
  [{ manualWorkTime: 2, price: 150, time: 9 }, 2, 150],
  [{ manualWorkTime: 2, price: 0 }, 2, 200],
  [{ manualWorkTime: 0, price: 150, time: 9 }, 2, 200],
  [{ time: 3 }, 3, 300],
  [{ dentsSize: 30, isSetupTime: true }, null, null],
  [{ dentsCount: null, isSetupTime: true }, null, null],
])('BVAT with %j takes %s hours and costs %s', (more, totalTime, amount) => {
  expect(bvatWork(dents(more), data, rates)).toMatchObject({ totalTime, amount })
})

// Without a rate there is no wage, but the flat price still counts. As `manualWorkTime` is absent,
// the price alone marks it as flat.
test('a flat wage needs no rate', () => {
  expect(bvatWork(dents({ price: 150 }), data, { ...rates, labour: null }).amount).toBe(150)
})

test.each<[RepairPosition[], number]>([
  [[], 16],
  [[press(2)], 2],
  [[prePress(3)], 1],
  [[press(2), prePress(3)], 3],
  [[press(1), prePress(2)], 1],
  [[prePress(15, 15)], 15],
  [[press(11)], 2],
])('after %j and with HUK as default, the method is %s', (others, selectedMethod) => {
  expect(chooseMethod(others, null, 16)).toMatchObject({ selectedMethod, firstHailPosition: others.length === 0 })
})

test('a shared flag holds when all repairs have it, and the opened one decides alone', () => {
  const [ticked, unticked] = [press(2, { isSetupTime: true }), press(2)]
  // Neither repair uses HUK, so nothing speaks against its flag and it is expected to be true.
  expect(chooseMethod([ticked, unticked], null)).toMatchObject({ bvatWithSetup: false, hukWithSetup: true })
  expect(chooseMethod([unticked], ticked).bvatWithSetup).toBe(true)
  expect(chooseMethod([ticked], unticked).bvatWithSetup).toBe(false)
  // The opened repair is not counted among the others, so it can still be the first.
  expect(chooseMethod([], unticked).firstHailPosition).toBe(true)
})
