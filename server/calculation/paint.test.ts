import { expect, test } from 'vitest'
import type { Factor } from '../costRates/rates.ts'
import { calculate } from './calculate.ts'
import { contractWith, door } from './testing/testContract.ts'

const indexed = { EuroLacquerFactor: { materialIndex: 120 } }

test.each([
  ['an entered amount', { lacquerMaterial: 50, isPaintedArea: false }, 50],
  ['an entered surface', { lacquerMaterial: 100, isPaintedArea: true }, 88.8],
  ['the listed material', {}, 102.19],
])('a material index of 120 raises what is listed, and no amount that was entered: %s', (_, own, cost) => {
  const part = door('L', { lacquerLevel: 4, ...own })
  expect(calculate(contractWith([part], indexed)).paintMaterial).toBe(cost)
})

test.each<[string, Factor]>([
  ['the list prices', {}],
  ['a typed price', { materialManufSt4Price: 50 }],
  ['the goodwill rate', { materialMode: 4, materialOpelManufStxPrice: { value: 50, mode: 0 } }],
])('under the manufacturer’s method a flat wage for painting leaves the paint by %s to pay', (_, factor) => {
  const rates = { CalculationFactor: { selectedLacquerMethod: 2 }, ManufacturerLacquerFactor: factor }
  const painted = door('L', { lacquerLevel: 4, manualWorkTime: 2, workFlatRate: 99 })
  expect(calculate(contractWith([painted], rates))).toMatchObject({ paintLabor: 99, paintMaterial: 85 })
})
