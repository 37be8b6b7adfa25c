/*
 * Fills the shared activityRelatedData with cost rates and checks which lacquer method and which
 * rates object come out. A stored id counts first, as a number or as text. Without one the first
 * rates present in the model's fixed order win, which puts manufacturer before azt.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { activityRelatedData } from './activityRelatedData.ts'

afterEach(() => activityRelatedData.resetToDefaults())

const euro = { type: 1 }
const azt = { type: 5 }
const manufacturer = { type: 2 }

test.each([
  { rates: { CalculationFactor: { selectedLacquerMethod: 5 }, EuroLacquerFactor: euro }, method: 'azt', factor: null },
  {
    rates: { CalculationFactor: { selectedLacquerMethod: '1' }, EuroLacquerFactor: euro },
    method: 'euro',
    factor: euro,
  },
  { rates: { CalculationFactor: {}, AztLacquerFactor: azt }, method: 'azt', factor: azt },
  {
    rates: { AztLacquerFactor: azt, ManufacturerLacquerFactor: manufacturer },
    method: 'manufacturer',
    factor: manufacturer,
  },
  { rates: {}, method: 'unknown', factor: null },
])('the cost rates $rates select the lacquer method $method', ({ rates, method, factor }) => {
  activityRelatedData.initializeData(rates)
  expect(activityRelatedData.getLacquerMethod()).toBe(method)
  expect(activityRelatedData.getSelectedLacquerFactor()).toBe(factor)
})

test('a method that nobody knows is reported', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  // Id 0 is neither null nor undefined, so the euro rates don't step in: the lookup finds nothing,
  // warns and leaves 'unknown'.
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 0 }, EuroLacquerFactor: euro })
  expect(activityRelatedData.getLacquerMethod()).toBe('unknown')
  expect(warn).toHaveBeenCalledWith('Unknown lacquer method id 0')
})
