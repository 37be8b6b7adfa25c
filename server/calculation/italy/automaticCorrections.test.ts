import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { withRates, type Factor } from '../../costRates/rates.ts'
import type { Contract } from '../../offlineService/contract.ts'
import { calculate } from '../calculate.ts'
import { contractWith, door } from '../testing/testContract.ts'
import { followWorkLogic } from './automaticCorrections.ts'

const doors = [5010, 5011].flatMap((processNumber) => [...'EAL'].map((code) => door(code, { processNumber })))

function switched(contract: Contract, VevavCalculationFactor: Factor): Contract {
  const changed = structuredClone(contract)
  changed.costRateFactors = withRates(changed.costRateFactors, { VevavCalculationFactor })
  followWorkLogic(contract, changed)
  return changed
}

const codesIn = ({ positions }: Contract) =>
  positions.flatMap(({ type, partNumber }) => (type === 10 ? partNumber : []))

/** All layers add a tenth to the time for painting. */
test.each<[string, string[], Partial<Record<'hours' | 'paintHours' | 'additional', number>>]>([
  ['isSurchargePaintingNeighbouringParts', ['99991'], { paintHours: 1.5 }],
  ['isSurchargeDifferingColourShades', ['SHADE'], { paintHours: 0.44 }],
  ['isSurchargeWasteDisposalCosts', ['WASTE'], { additional: 18 }],
  ['isDeductionIdenticalParts', ['B0003'], { hours: -0.2 }],
  ['isDeductionNeighbouringMetalParts', ['B0002', 'B0002'], { hours: -0.2 }],
  ['isDeductionCommonWork', ['B0001', 'B0001'], { hours: -0.48 }],
])('%s in the rates adds its corrections, once, and takes them away again', (flag, codes, expected) => {
  const contract = contractWith(doors, {}, { profile: 'italy' })
  const on = switched(contract, { [flag]: true })
  expect(codesIn(on)).toEqual(codes)
  const [before, after] = [calculate(contract), calculate(on)]
  for (const [name, value] of Object.entries(expected))
    expect(after[name as 'hours'] - before[name as 'hours'], name).toBeCloseTo(value)
  expect(switched(on, {}).positions).toEqual(on.positions)
  expect(switched(on, { [flag]: false }).positions).toEqual(contract.positions)
})

test('parts that the user has chosen or deselected stay as they are', () => {
  const chosen: RepairPosition = {
    type: 10,
    processNumber: 0,
    repairCode: 'N',
    partNumber: 'B0002',
    processName: '25010L',
    italiaWorkLogicPositionType: 2,
  }
  const contract = contractWith([...doors, chosen], {}, { profile: 'italy' })
  expect(switched(contract, { isDeductionNeighbouringMetalParts: true }).positions).toEqual(contract.positions)
})

test.each([
  [{ wasteDisposalCostsPercValue: 3 }, 36.72],
  [{ wasteDisposalCostsPercValue: 10 }, 122.4],
  [{ wasteDisposalCostsPercValue: 10, wasteDisposalCostsMaxValue: 50 }, 50],
])('waste disposal by %j', (rates, expected) => {
  const on = switched(contractWith(doors, {}, { profile: 'italy' }), { isSurchargeWasteDisposalCosts: true })
  const costs = calculate(switched(on, rates))
  expect(costs.lines.find(({ position }) => position.partNumber === 'WASTE')!.additional).toBe(expected)
})
