/*
 * Checks how the context sent with a set becomes settings on the page object, and how numbers,
 * placeholders and wage hints then read. Each test calls startRates first and then looks at the
 * page or at a text made with its settings. Expected texts have a decimal comma and a grouping
 * point unless the case brings other separators.
 */
import { expect, test } from 'vitest'
import { setOf, startRates } from '../../testing/ratesPage.ts'
import type { AdditionalData } from '../records.ts'
import { getWageProXxxx } from '../tab/wagePrices.ts'
import { getTextValue, type TextParameters } from '../values.ts'
import { ratePage } from './types.ts'

const twelve = { typeSpecificCdData: { workTimeUnitsPerHour: 12 } }
const inUnits = { ...twelve, isManufacturerTimeUnitSystem: true }

// Falsy and missing values take the defaults, so 0 decimal places become 2. Units per hour of
// exactly 1 mean no unit of the manufacturer's own, while a missing number still means one,
// counted as 1 per hour.
test.each<[AdditionalData, object]>([
  [{ decimalPlaces: 0 }, { decimalPlaces: 2 }],
  [{ typeSpecificCdData: { workTimeUnitsPerHour: 1 } }, { hasVehicleManufTimeUnit: false }],
  [{ typeSpecificCdData: {} }, { hasVehicleManufTimeUnit: true, manufacturerUnitsPerHour: 1 }],
  [{ isAETimeUnitSystem: true }, { AEUnitsPerHour: 10 }],
  [
    {
      isCzechSlovakeiProcess: true,
      materialCategoryList: ['Alone', 'Aqua;;Base;AQUA'].map((valueSep) => ({ key: 1, value: '', valueSep })),
    },
    { wordsNotAllowed2Overwrite: ['aqua', 'base'] },
  ],
])('the settings that %j gives', (additionalData, settings) => {
  // The stored 0 counts as no number, which is why the AE case expects 10.
  startRates({ CalculationFactor: { timeUnitsPerHour: 0 } }, { additionalData })
  expect(ratePage()).toMatchObject(settings)
})

test.each([
  [{ decimalSeparator: '.', groupingSeparator: "'" }, '45.50'],
  [{ decimalSeparator: '.' }, '45.50'],
  [undefined, '45,50'],
])('with %j a German page reads the number that it has written', (additionalData, text) => {
  startRates({})
  // Set before the update, because numberFormatOf keeps a pair that is already there. In the
  // second case the own point is taken as decimal separator, so grouping falls to the comma.
  Object.assign(ratePage(), { ownSeparators: { decimalSeparator: ',', thousandsSeparator: '.' } })
  ratePage().updateAddtionalData({ additionalData })
  expect([getTextValue({ value: 45.5 }), zavInstance.strToNumber(text)]).toEqual([text, 45.5])
})

test('placeholders follow the latest set, and those of the validator stay', () => {
  startRates({})
  const page = ratePage()
  // A currency that looks like a replacement pattern and holds a placeholder must come out
  // literally.
  page.updateAddtionalData(setOf({}, { dataCurrency: '$&{1}', dataLacquerTimeUnitName: 'LU' }))
  expect(page.setupPlaceholder('{0}/{1} {3}{7} {5}')).toBe('$&{1}/h LU {5}')
  expect(page.setupPlaceholder('{3}', 2)).toBe('hour')
  expect(page.data.additionalData?.dataCurrency).toBe('EUR')
})

test.each<[TextParameters, AdditionalData, string]>([
  [{ value: 0.005, rules: { decimalPlaces: 2 } }, {}, '0,0050'],
  [{ value: { value: 0 }, rules: { decimalPlaces: 0 } }, {}, '0'],
  [{ value: '1234.5' }, {}, '1234,50'],
  [{ value: 'none' }, {}, 'none'],
  [{ value: { value: null } }, {}, ''],
  [{ value: 12, id: 'materialManufSt1Price' }, { isVehicleOpel: true }, '12,000'],
  [{ value: 5, timeSystem: 'manufacturer' }, inUnits, '5,0000'],
  [{ value: 5 }, inUnits, '5,00'],
  [{ value: 5, timeSystem: 'hour', prefix: 'AztLacquerFactor' }, { ...inUnits, isAztEuroLacquerInHours: true }, '5,00'],
])('%j is shown with %j as "%s"', (parameters, additionalData, text) => {
  startRates({}, { additionalData })
  expect(getTextValue(parameters)).toBe(text)
})

// With 12 units per hour, 60 gives 60 / 12 = 5; entered in units, 100 gives 100 * 12 = 1200.
test.each<[string, number, AdditionalData, string]>([
  ['LabourCostFactor', 60, twelve, '5,0000'],
  ['LabourCostFactor', 100, inUnits, '1.200,00'],
  ['LabourCostFactor', 6, { isAETimeUnitSystem: true }, '60,00'],
  ['LabourCostFactor', 60, {}, ''],
  ['EuroLacquerFactor', 0, twelve, ''],
  ['EuroLacquerFactor', 60, twelve, '5,0000 (EUR/WU)'],
  ['AztLacquerFactor', 60, { ...inUnits, isAztEuroLacquerInHours: true }, '5,0000 (EUR/h)'],
])('the hint behind a wage of %s of %d with %j', (prefix, value, additionalData, hint) => {
  // The empty factor matters: with it the AE system counts 10 units per hour, hence 6 * 10 = 60,
  // and without it only 1.
  startRates({ CalculationFactor: {} }, { additionalData })
  expect(getWageProXxxx({ prefix, factor: { timeUnit: 'STD', wage: { value } } }, 'wage')).toBe(hint)
})
