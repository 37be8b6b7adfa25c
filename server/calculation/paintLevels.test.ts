import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from './calculate.ts'
import { levelConversionsOf } from './paintLevels.ts'
import { contractWith, door } from './testing/testContract.ts'

const under = (selectedLacquerMethod: number, ...positions: RepairPosition[]) =>
  contractWith(positions, { CalculationFactor: { selectedLacquerMethod } })

test.each([
  ['Cesvimap, a new part', 4, { lacquerLevel: 1 }, 4],
  ['Cesvimap, heavy damage', 4, { lacquerLevel: 5 }, 3],
  ['Centro Zaragoza, a new part', 3, { piezasOP: 'S' }, 4],
  ['Centro Zaragoza, a repaired part', 3, { piezasOP: 'R' }, 2],
])('%s costs what its level of the catalogue does', (_name, method, level, lacquerLevel) => {
  const costs = calculate(under(method, door('L', level))).paint
  expect(costs).toBe(calculate(under(1, door('L', { lacquerLevel }))).paint)
})

test('under AZT a new plastic part is proposed as primed, and one that is not as such', () => {
  const { lacquerLevelConvPlastic, lacquerLevelConvMetal } = levelConversionsOf(under(5))
  expect(lacquerLevelConvPlastic).toEqual({ 0: 0, 1: 1, 2: 2, 3: 2, 4: 3, 5: 4 })
  expect(lacquerLevelConvMetal[4]).toBe(4)
})
