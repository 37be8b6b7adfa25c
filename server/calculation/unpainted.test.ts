/*
 * Checks which new panels unpaintedParts names, with one table of positions, expected names and,
 * where they matter, cost rates. Each row is calculated first, since the function takes new parts
 * from the lines of the costs, but looks for painting in the positions of the contract, too. An
 * empty list can therefore mean that painting was found, that the part needs none, or that the
 * whole contract was passed over early.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { paintMethods, type CostRates } from '../costRates/rates.ts'
import { drawn } from '../samples/repairs.ts'
import { calculate } from './calculate.ts'
import { inputTypes } from '../inputTypes.ts'
import { contractWith } from './testing/testContract.ts'
import { unpaintedParts } from './unpainted.ts'

const [door, paint] = [drawn([5010, 'E']), drawn([5010, 'L', 4])]
/**
 * There is no process number here, so panelOf gives NaN, which matches no door. The list is empty
 * because isOwnWork holds for such a line and ends the search for all panels.
 */
const byHand = {
  type: inputTypes.MANUAL,
  processName: 'Painting',
  repairCode: 'L',
  manualWorkTime: 1,
  time: 6,
} as const
const byPartner = {
  type: inputTypes.EXTERNAL,
  processName: 'Paint shop Weber',
  repairCode: 'A',
  manualWorkTime: 3,
  workFlatRate: 600,
} as const
/**
 * The setting counts from 1, hence the one added to the index.
 */
const byZaragoza = { CalculationFactor: { selectedLacquerMethod: paintMethods.indexOf('cz') + 1 } }
const atOneWage = { EuroLacquerFactor: { wageMode: 1, wageFlatRate: 800 } }

// The arch 7020 counts as panel 7010, so painting 7010 covers it, while painting 7011 is for the
// other side.
test.each<[string, RepairPosition[], string[], rates?: CostRates]>([
  ['a new door', [door], ['Front door left']],
  [
    'one beside a painted door of the other side',
    [door, drawn([5011, 'E']), drawn([5011, 'L', 4])],
    ['Front door left'],
  ],
  ['a painted one', [door, paint], []],
  ['one that needs no paint, as somebody has said', [door, { ...paint, type: inputTypes.REMOVED }], []],
  ['one of level 0', [door, drawn([5010, 'L', 0])], []],
  ['a used one, which can have the colour of the car', [{ ...door, signUsedPart: true }], []],
  ['one that is painted by a line without a part', [door, byHand], []],
  ['one that another firm paints, as somebody has typed', [door, byPartner], []],
  [
    'one beside a colour sample',
    [door, { type: inputTypes.ADDITIONAL, processNumber: 99_072, repairCode: 'L' }],
    ['Front door left'],
  ],
  ['the arch of a quarter panel that is painted as a whole', [drawn([7020, 'E']), drawn([7010, 'L', 3])], []],
  ['the arch of the other side', [drawn([7020, 'E']), drawn([7011, 'L', 3])], ['Quarter panel, arch left']],
  ['a bumper', [drawn([1010, 'E'])], ['Front bumper cover']],
  ['a bumper where nobody can say that it is black', [drawn([1010, 'E'])], [], byZaragoza],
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
