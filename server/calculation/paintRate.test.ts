/*
 * Checks which parts are named as painted without charge when the paint rate is not entered. Each
 * row puts a paint factor and positions into a contract, calculates it and compares the English
 * names; rows without positions use newDoor.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Factor } from '../costRates/rates.ts'
import { calculate } from './calculate.ts'
import { paintedForNothing } from './paintRate.ts'
import { contractWith, door, newDoor } from './testing/testContract.ts'

const included = { calculationType: 1 }
/**
 * Mode 1 makes the check read wageInclMaterialFlatRate in place of the hourly rate.
 */
const flat = { ...included, wageInclMaterialMode: 1 }
/**
 * Its factor is that of the second row, which does name a part, so here the line itself must
 * prevent the naming.
 */
const agreed = [door('L', { manualWorkTime: 2, workFlatRate: 99 })]

// A rate of 0 counts as entered; only an undefined one is a lack.
test.each<[string, Factor, string[], RepairPosition[]?]>([
  ['material apart', {}, []],
  ['material included, without a rate', included, ['Front door left']],
  ['material included, at a rate', { ...included, wageInclMaterial: { value: 180, mode: 0 } }, []],
  [
    'at a rate of 0, since the painter sends his own invoice',
    { ...included, wageInclMaterial: { value: 0, mode: 0 } },
    [],
  ],
  ['a lump sum without an amount', flat, ['Front door left']],
  ['a lump sum', { ...flat, wageInclMaterialFlatRate: 300 }, []],
  ['without a rate, but nothing is painted', included, [], [door('E')]],
  ['without a rate, but a flat wage was agreed for the part', included, [], agreed],
])('painting that costs nothing for want of a rate is named: %s', (_, factor, named, positions = newDoor) => {
  const contract = contractWith(positions, { EuroLacquerFactor: factor })
  expect(paintedForNothing(calculate(contract), contract, 'en')).toEqual(named)
})
