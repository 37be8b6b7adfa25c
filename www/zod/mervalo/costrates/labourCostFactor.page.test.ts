/*
 * Shows the labour cost chapter on a real page and checks layout, conversion of wages and what is
 * gathered for saving. Each test passes its factors to showRates, then reads the rendered fields
 * or calls fulfillFactors on the page. Some tests change the page between two checks, by entering
 * a value, narrowing the body or adding a field that the chapter depends on.
 */
import { expect, test } from 'vitest'
import { manageBiwFields, ratePage } from './costratesBase.ts'
import { enter, field, showRates } from './testing/ratesPage.ts'

/**
 * A null value stands for a wage field left empty.
 */
const hourly = (value: number | null) => ({ value, mode: 1 })
const id = (property: string): string => `LabourCostFactor_${property}`
const leftOf = (property: string): number => field(id(property)).getBoundingClientRect().left

// No kind has a wage of level 3, so no column stands for it. The body wage has no level 2 either,
// yet its level 4 must line up with that of the mechanic.
test('wages stand under their levels, each with its price per unit', async () => {
  const wages = { mechanicWage1: 60, mechanicWage2: 66, mechanicWage4: 72, bodyWage1: 90, bodyWage4: 96 }
  const LabourCostFactor = Object.fromEntries(Object.entries(wages).map(([name, value]) => [name, hourly(value)]))
  // The heading row appears only because typeSpecificCdData has an entry.
  await showRates({ LabourCostFactor }, { additionalData: { typeSpecificCdData: { workTimeUnitsPerHour: 12 } } })
  expect([...document.querySelectorAll('.rateText')].map((cell) => cell.textContent)).toEqual([
    'Level 1',
    'Level 2',
    'Level 4',
  ])
  expect(leftOf('bodyWage4')).toBe(leftOf('mechanicWage4'))
  // 96 per hour at 12 units per hour makes 96 / 12 = 8 per unit, shown with four decimals.
  expect(field(id('bodyWage4')).parentElement!.textContent).toBe('8,0000')
  // Only the first level of a kind is mandatory. The electric wage is not in the factor, so its
  // field is not expected here.
  expect([...document.querySelectorAll('.mandatory')].map((input) => input.id)).toEqual([
    id('mechanicWage1'),
    id('bodyWage1'),
  ])
})

test('on a phone, where no heading tells it, a converted wage has its unit beside it', async () => {
  const typeSpecificCdData = { workTimeUnitsPerHour: 12 }
  await showRates({ LabourCostFactor: { mechanicWage1: hourly(60) } }, { additionalData: { typeSpecificCdData } })
  const converted = field(id('mechanicWage1')).parentElement!.querySelector('.inputSpanText')!
  const unit = () => getComputedStyle(converted, '::after').content
  expect(unit()).toBe('none')
  // Narrow enough for the phone styles, which show the unit through the ::after content.
  document.body.style.width = '390px'
  expect(unit()).toBe('" EUR/WU"')
  // The tests share one document, so the width must not stay for the next one.
  document.body.style.width = ''
})

// Only the empty body wage follows the mechanic to 45; the electric wage keeps its own 50.
test('empty wages take that of the mechanic where the set says so', async () => {
  const wages = { mechanicWage1: hourly(40), bodyWage1: hourly(null), electricWage1: hourly(50) }
  await showRates({ LabourCostFactor: { ...wages, copyWageFromMechanic: true } })
  enter(id('mechanicWage1'), '45,00')
  expect(ratePage().fulfillFactors().LabourCostFactor).toEqual({
    ...wages,
    mechanicWage1: hourly(45),
    bodyWage1: hourly(45),
    copyWageFromMechanic: true,
  })
  expect(field(id('bodyWage1')).value).toBe('45,00')
})

test('rows that do not apply are hidden; the discount on a body in white comes back with them', async () => {
  await showRates({ LabourCostFactor: { discountBiw: { value: 5, mode: 1 }, preparationAndSetupTimePercent: 3 } })
  // The chapter of this field is not among the factors shown, so the test adds the field itself.
  document.body.insertAdjacentHTML('beforeend', '<input id="CalculationFactor_biwOptimizationMode" value="0">')
  manageBiwFields()
  expect(ratePage().fulfillFactors(true).LabourCostFactor!.discountBiw).toEqual({ value: null, mode: 1 })
  // The preparation time is hidden as well, since additionalData carries no flag that allows it.
  expect([...document.querySelectorAll('.rateRow')].filter((row) => row.checkVisibility())).toEqual([])
  enter('CalculationFactor_biwOptimizationMode', '1')
  manageBiwFields()
  expect(field(id('discountBiw')).checkVisibility()).toBe(true)
  // Hiding clears neither value for good: the discount is 5 again, and the preparation time is
  // still gathered although its row stays hidden.
  expect(ratePage().fulfillFactors().LabourCostFactor).toEqual({
    discountBiw: { value: 5, mode: 1 },
    preparationAndSetupTimePercent: 3,
  })
})
