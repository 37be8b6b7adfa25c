/*
 * Checks that switching a rule of the Italian work logic on or off in the rates adds or removes
 * the right positions. The helper switched plays the part of saving the rates: it changes a copy
 * and lets followWorkLogic compare the contract before with the one after. Tests chain such steps,
 * because what a user has chosen must survive later ones. Some then run the calculation, to see
 * that the positions also have their effect on hours and amounts.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { withRates, type Factor } from '../../costRates/rates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { calculate } from '../calculate.ts'
import { contractWith, door } from '../testing/testContract.ts'
import { followWorkLogic } from './automaticCorrections.ts'

/**
 * Replacement, removal and painting of the same door on both sides, so that rules about equal or
 * neighbouring parts find a pair.
 */
const doors = [5010, 5011].flatMap((processNumber) => [...'EAL'].map((code) => door(code, { processNumber })))

function switched(contract: Contract, VevavCalculationFactor: Factor): Contract {
  // followWorkLogic changes the positions of its second argument and reads the first as the state
  // before. Without a copy both would be the same contract, and no switch could be noticed.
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
  // Saving again without a change must neither double the corrections nor drop them.
  expect(switched(on, {}).positions).toEqual(on.positions)
  // Switched off, the rule has to leave exactly the positions that were there at first.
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
  // The right door would be offered as well. As the user has chosen the left one, and both were on
  // offer before, the right one counts as decided against and is not added.
  const contract = contractWith([...doors, chosen], {}, { profile: 'italy' })
  expect(switched(contract, { isDeductionNeighbouringMetalParts: true }).positions).toEqual(contract.positions)
})

/** Those that come by themselves are of kind 1. The dialog stores what was chosen as 2, and what was deselected as 3. */
const common = (processName: string, italiaWorkLogicPositionType: 1 | 2 | 3): RepairPosition => ({
  type: 10,
  processNumber: 0,
  repairCode: 'N',
  partNumber: 'B0001',
  processName,
  italiaWorkLogicPositionType,
})
const [left, right, bonnet] = ['25010L', '25010R', '23010C']
const newBonnet = [...'EAL'].map((code) => door(code, { processNumber: 3010 }))
/**
 * It has another part number but belongs to the same rule as the common times. So it counts as a
 * choice of the user there, without standing for any of the parts.
 */
const indirect = { ...common('solvenra.lbl.commonTimes.indirect', 2), partNumber: 'B0004', time: 0.5 }

test.each<[string, stored: RepairPosition[], saved: RepairPosition[], counting: string[]]>([
  ['one is deselected', [common(left, 1), common(right, 1)], [common(left, 1), common(right, 3)], [left]],
  [
    'an indirect time is entered',
    [common(left, 1), common(right, 1)],
    [common(left, 1), common(right, 1), indirect],
    [left, right],
  ],
  [
    'a part comes later',
    [common(left, 2), common(right, 2)],
    [common(left, 2), common(right, 2), ...newBonnet],
    [left, right, bonnet],
  ],
  ['one was left out from the start', [common(left, 2)], [common(left, 2), ...newBonnet], [left, bonnet]],
])('the other parts that share work keep their deduction when %s', (_, stored, saved, counting) => {
  const rates = { VevavCalculationFactor: { isDeductionCommonWork: true } }
  // The rule is in use both before and after, so the difference lies in the positions alone: what
  // was stored, and what the user then saves.
  const [before, after] = [stored, saved].map((own) => contractWith([...doors, ...own], rates, { profile: 'italy' }))
  followWorkLogic(before!, after!)
  // A second run without changes shows that the outcome is stable and does not bring back what was
  // left out.
  const later = switched(after!, {})
  const names = later.positions.flatMap((own) =>
    own.partNumber === 'B0001' && own.italiaWorkLogicPositionType !== 3 ? own.processName : [],
  )
  expect(names).toEqual(counting)
})

test.each([
  [{ wasteDisposalCostsPercValue: 3 }, 36.72],
  [{ wasteDisposalCostsPercValue: 10 }, 122.4],
  [{ wasteDisposalCostsPercValue: 10, wasteDisposalCostsMaxValue: 50 }, 50],
])('waste disposal by %j', (rates, expected) => {
  // The rule is switched on first and the percentage changed afterwards. The position stays as it
  // is, and its amount follows the new rates: 3 percent of two doors at 612 is 36.72, and 10
  // percent would be 122.40 if the maximum did not hold it at 50.
  const on = switched(contractWith(doors, {}, { profile: 'italy' }), { isSurchargeWasteDisposalCosts: true })
  const costs = calculate(switched(on, rates))
  expect(costs.lines.find(({ position }) => position.partNumber === 'WASTE')!.additional).toBe(expected)
})
