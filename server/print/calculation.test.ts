/*
 * Prints calculations in German and searches the JSON text of the paper for wording. One table
 * checks when the note on a reference vehicle appears, the other when the deductions are worded as
 * deductions from a claim.
 */
import { expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import type { Contract } from '../offlineService/contracts.ts'
import { calculationContent } from './calculation.ts'

/**
 * Carries its own name and price, so the note must stay away although the contract knows a second
 * ECode.
 */
const typed = [{ type: 2 as const, processName: 'Schiebetür', repairCode: 'E', price: 845 }]

test.each<[string, typeof newDoor, Partial<Contract>, boolean]>([
  ['by the drawings of a car', newDoor, { ownECode: '02 910 060' }, true],
  ['by hand, although a car has lent it its drawings', typed, { ownECode: '02 910 060' }, false],
  ['by its own drawings', newDoor, {}, false],
])('who pays for a vehicle that was calculated %s reads whose parts these are', (_, positions, known, isTold) => {
  const contract = contractWith(positions, {}, { eCode: '01 910 042', ...known })
  const paper = JSON.stringify(calculationContent({ contract, costs: calculate(contract), language: 'de' }, false))
  expect(paper.includes('Teile und Arbeitszeiten des Referenzfahrzeugs Norvan Alva.')).toBe(isTold)
})

test.each([
  [undefined, true],
  [false, false],
])(
  'new for old is off a claim, and off no repair that its owner pays himself: insured event %s',
  (isInsuredEvent, isOff) => {
    const rates = { CalculationFactor: { newForOld: { value: 10, mode: 1 } } }
    const contract = contractWith(newDoor, rates, { insurance: { isInsuredEvent } })
    const paper = JSON.stringify(calculationContent({ contract, costs: calculate(contract), language: 'de' }, false))
    // Both wordings have to agree. An event that is left undefined counts as insured; only an
    // explicit false takes them away.
    expect([/Nach Abzügen/, /Abzüge vom Anspruch/].map((words) => words.test(paper))).toEqual([isOff, isOff])
  },
)
