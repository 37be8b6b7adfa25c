/*
 * Draws the rates page with given factors and checks the age range and the fixed prices as a user
 * meets them. Each test awaits showRates, then types or clicks, and reads the fields or what
 * fulfillFactors collects from them. The age tests follow values between the two fields and the
 * slider handles. The tests of fixed prices look at wages in other chapters, which have to be
 * locked, remembered and given back.
 */
import { expect, test } from 'vitest'
import '../../testing/englishPage.ts'
import { ratePage } from './costratesBase.ts'
import { enter, field, showRates } from './testing/ratesPage.ts'

const vehicleAgeOrigins = [
  { key: '', value: 'Any' },
  { key: 1, value: 'Since first registration' },
]
const showAges = () =>
  showRates(
    { MetadataFactor: { vehicleAgeOrigin: 1, vehicleAgeMin: null, vehicleAgeMax: null } },
    { additionalData: { vehicleAgeOrigins } },
  )
const ages = () => ['Min', 'Max'].map((end) => field(`MetadataFactor_vehicleAge${end}`).value)
const handles = () => [...document.querySelectorAll<HTMLInputElement>('[type="range"]')]

// In the first row 12 and 5 are swapped. In the second -3 is raised to 0, while 30 stays in its
// field although the handle ends at 25. In the third the empty field stays empty and its handle
// rests at 0.
test.each([
  ['12', '5', ['5,00', '12,00'], [5, 12]],
  ['-3', '30', ['0,00', '30,00'], [0, 25]],
  ['', '8', ['', '8,00'], [0, 8]],
])('the ages "%s" and "%s"', async (least, most, shown, onSlider) => {
  await showAges()
  enter('MetadataFactor_vehicleAgeMin', least)
  enter('MetadataFactor_vehicleAgeMax', most)
  expect([ages(), handles().map(({ valueAsNumber }) => valueAsNumber)]).toEqual([shown, onSlider])
})

test('a handle stops at the other, and without a basis there is no range', async () => {
  await showAges()
  enter('MetadataFactor_vehicleAgeMax', '8')
  // The other handle stands at 8, so 20 is cut to min(20, 8) = 8, and that is what the field gets.
  Object.assign(handles()[0]!, { value: '20' }).dispatchEvent(new Event('input'))
  expect(ages()).toEqual(['8,00', '8,00'])
  enter('MetadataFactor_vehicleAgeOrigin', '')
  expect(handles()[0]!.checkVisibility()).toBe(false)
  // Without a basis both ages are collected as null, yet the page still remembers them: choosing
  // the basis again brings back 8,00 twice.
  expect(ratePage().fulfillFactors().MetadataFactor).toMatchObject({ vehicleAgeMin: null, vehicleAgeMax: null })
  enter('MetadataFactor_vehicleAgeOrigin', '1')
  expect(ages()).toEqual(['8,00', '8,00'])
})

test('fixed prices lock the wages of a chapter that is drawn later, and give them back as they were', async () => {
  await showRates({ MetadataFactor: { fixedPrice: true }, LabourCostFactor: { mechanicWage1: { value: 90, mode: 1 } } })
  const wage = field('LabourCostFactor_mechanicWage1')
  const state = () => [wage.value, wage.disabled, wage.matches('.mandatory')]
  // Polled, because the wage chapter may be built after showRates and the lock follows in a
  // microtask after that. Unlocking below happens within the click, so it is checked at once.
  await expect.poll(state).toEqual(['', true, false])
  field('MetadataFactor_fixedPrice').click()
  expect(state()).toEqual(['90,00', false, true])
})

test('fixed prices that were ticked by mistake delete no wage', async () => {
  const wages = { mechanicWage2: { value: 95, mode: 1 }, bodyWage2: { value: 99.5, mode: 1 }, dentWage: 80 }
  await showRates({ MetadataFactor: { fixedPrice: false }, LabourCostFactor: wages })
  const stored = () => ratePage().fulfillFactors(true).LabourCostFactor
  const before = stored()
  field('MetadataFactor_fixedPrice').click()
  expect(stored()).toMatchObject({ dentWage: { value: null } })
  // A click anywhere runs the lock again over fields that are already empty. The remembered 95,
  // 99.5 and 80 must not be replaced by that emptiness.
  document.body.click()
  field('MetadataFactor_fixedPrice').click()
  expect(stored()).toEqual(before)
})

test('with fixed prices, choosing a lacquer wage by time asks for no value that can not be typed', async () => {
  const EuroLacquerFactor = { calculationType: 0, wageMode: 1, wage: { value: null, mode: 1 }, wageFlatRate: 300 }
  const lacquerMethods = {
    1: { intKey: 1, msgKey: 'Euro', jsFactor: 'euroLacquerFactor', selected: true, activeIndex: 0 },
  }
  await showRates(
    { MetadataFactor: { fixedPrice: true }, CalculationFactor: { selectedLacquerMethod: 1 }, EuroLacquerFactor },
    { additionalData: { lacquerMethods } },
  )
  const wage = field('EuroLacquerFactor_wage')
  wage.closest('li')!.querySelector<HTMLElement>('[type="radio"]')!.click()
  expect([wage.disabled, wage.matches('.mandatory')]).toEqual([true, false])
  field('MetadataFactor_fixedPrice').click()
  // The radio made the wage mandatory while it was locked. That demand was noted, and holds once
  // the field can be typed in.
  expect([wage.disabled, wage.matches('.readOnly'), wage.matches('.mandatory')]).toEqual([false, false, true])
})
