import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates } from '../costRates/rates.ts'
import { drawn } from '../samples/repairs.ts'
import { calculate } from './calculate.ts'
import { inputTypes } from './inputTypes.ts'
import { contractWith } from './testing/testContract.ts'
import { unpaintedParts } from './unpainted.ts'

const [door, paint] = [drawn([5010, 'E']), drawn([5010, 'L', 4])]
const byHand = {
  type: inputTypes.MANUAL,
  processName: 'Painting',
  repairCode: 'L',
  manualWorkTime: 1,
  time: 6,
} as const
const atOneWage = { EuroLacquerFactor: { wageMode: 1, wageFlatRate: 800 } }

test.each<[string, RepairPosition[], string[], rates?: CostRates]>([
  ['a new door', [door], ['Front door left']],
  [
    'one beside a painted door of the other side',
    [door, drawn([5011, 'E']), drawn([5011, 'L', 4])],
    ['Front door left'],
  ],
  ['a painted one', [door, paint], []],
  ['one that needs no paint, as somebody has said', [door, { ...paint, type: inputTypes.REMOVED }], []],
  ['a used one, which can have the colour of the car', [{ ...door, signUsedPart: true }], []],
  ['one that is painted by a line without a part', [door, byHand], []],
  ['one that is painted for a lump sum', [door], [], atOneWage],
  [
    'a repaired door, a headlamp and a hidden beam',
    [drawn([5010, 'I', 2]), drawn([2010, 'E']), drawn([1090, 'E'])],
    [],
  ],
])('names new panels that nobody has had painted: %s', (_, positions, expected, rates) => {
  const contract = contractWith(positions, rates)
  expect(unpaintedParts(calculate(contract), contract, 'en')).toEqual(expected)
})
