/*
 * Follows a lump sum for painting through successive changes of one stored contract and checks
 * which parts paintedOtherwise names. A new amount ties the sum to the parts painted at that
 * moment; later calls are compared with those until the amount changes again. The order of the
 * calls therefore matters, as each builds on the rates and parts left by the one before.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { withRates, type Factor } from '../costRates/rates.ts'
import { changeContract, createContract, recalculateContract } from '../offlineService/contracts.ts'
import { Store } from '../store.ts'
import { paintedOtherwise } from './paintLumpSum.ts'
import { door, newDoor } from './testing/testContract.ts'

const newBonnet = ['E', 'L'].map((code) => door(code, { processNumber: 3010 }))

test.each<[string, Factor, (amount: number) => Factor]>([
  ['the work', { wageMode: 1 }, (wageFlatRate) => ({ wageFlatRate })],
  ['the material', { materialMode: 2 }, (materialFlatRateAbsolute) => ({ materialFlatRateAbsolute })],
])('a lump sum for %s of painting is named once other parts are painted, until another is entered', (_, mode, rate) => {
  const store = new Store(':memory:')
  createContract(store, '1')
  // Rates are merged into the stored ones, so a call without any keeps the lump sum as it was.
  const named = (positions: RepairPosition[], rates: Factor = {}): string[] => {
    changeContract(store, '1', (own) => {
      own.positions = positions
      own.costRateFactors = withRates(own.costRateFactors, { EuroLacquerFactor: rates })
    })
    const contract = recalculateContract(store, '1')
    return paintedOtherwise(contract.result, contract, 'en')
  }
  expect(named([], { ...mode, ...rate(300) }), 'before any work').toEqual([])
  // The 300 was entered before any painting and is tied to no part. Only the 400 below ties it to
  // the door.
  expect(named(newDoor)).toEqual([])
  expect(named(newDoor, rate(400))).toEqual([])
  expect(named([...newDoor, door('E', { processNumber: 44_910 })]), 'with a part that is not painted').toEqual([])
  expect(named([...newDoor, ...newBonnet])).toEqual(['Bonnet'])
  expect(named(newDoor)).toEqual([])
  expect(named(newBonnet)).toEqual(['Bonnet', 'Front door left'])
  const onTheRight = newDoor.map((own) => ({ ...own, processNumber: 5011 }))
  // The right door is added and the left one gone, so the two cancel out. Below, the left one
  // stays, and the right one is named.
  expect(named(onTheRight), 'the same part of the other side').toEqual([])
  expect(named([...newDoor, ...onTheRight])).toEqual(['Front door right'])
  expect(named([door('E', { processNumber: 44_910 })]), 'while nothing is painted').toEqual([])
  expect(named(newBonnet, rate(500))).toEqual([])
  // With both modes at 0 no lump sum is left, and its parts are forgotten. Otherwise the door
  // would be named against the bonnet.
  expect(named(newDoor, { ...mode, wageMode: 0, materialMode: 0 })).toEqual([])
  store.close()
})

test('a defect of a condition report has the lump sum of the case, which is for none of its parts alone', () => {
  const store = new Store(':memory:')
  // paidElsewhere alone keeps the sum from being tied to parts. Without it the step from 0 to 300
  // would tie it to the door, and the bonnet would be named at the end.
  createContract(store, '1', { paidElsewhere: {} })
  const namedWith = (positions: RepairPosition[], wageFlatRate: number): string[] => {
    changeContract(store, '1', (own) => {
      own.positions = positions
      own.costRateFactors = withRates(own.costRateFactors, { EuroLacquerFactor: { wageMode: 1, wageFlatRate } })
    })
    const contract = recalculateContract(store, '1')
    return paintedOtherwise(contract.result, contract, 'en')
  }
  // Another defect has paid it until that was taken out.
  for (const lumpSum of [0, 300]) expect(namedWith(newDoor, lumpSum)).toEqual([])
  expect(namedWith([...newDoor, ...newBonnet], 300)).toEqual([])
  store.close()
})
