/*
 * Values one sample case before and after something is added that raises its sales price, and
 * expects the share of the price when new to stay about the same.
 */
import { expect, test } from 'vitest'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { createCases } from '../sampleCases/cases.ts'
import type { BodyRecord } from '../vehicleCatalogue/bodies.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { valuate } from '../valuation/valuate.ts'
import { relativeValueOf } from './relativeValue.ts'

test.each<[string, string, (record: CaseRecord) => void]>([
  [
    'dear extras',
    'HH-4102',
    ({ vehicle_data }) =>
      Object.values(vehicle_data.vehicle_equipment!)
        .flat()
        .forEach((item) => (item.valuation_original_price_gross = 9000)),
  ],
  [
    'a body',
    'W-0298',
    ({ vehicle_data }) => ((vehicle_data.vehicle_truck_bodies as BodyRecord[])[0]!.valuation = { valuate: true }),
  ],
  [
    'winter tyres',
    'HH-4102',
    ({ vehicle_data: { vehicle_axle: axles } }) =>
      (axles!.unmounted = axles!.mounted!.map((axle) => ({ ...axle, price: 1500 }))),
  ],
])('%s of a vehicle make no repair a greater loss of value', (_name, number, add) => {
  const record = createCases()
    .map(readyToValue)
    .find(({ admin_data }) => admin_data.case_no === number)!
  // Both have to be read before `add`, which changes this very record in place.
  const [share, price] = [relativeValueOf(record)!, valuate(record).sales_price_gross]
  add(record)
  // Without this, an addition that the valuation ignores would pass the next check for nothing.
  expect(valuate(record).sales_price_gross).toBeGreaterThan(price * 1.1)
  // Shares are whole percents, so 61 after 60 passes and 62 does not.
  expect(Math.abs(relativeValueOf(record)! - share)).toBeLessThan(2)
})
