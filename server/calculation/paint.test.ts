import { expect, test } from 'vitest'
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
