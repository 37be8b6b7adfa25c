/*
 * Checks the warnings about parts of which a car has one version only, and what becomes of a
 * listed price once the equipment is known. The first two tables calculate a contract directly and
 * compare names. The last one goes through a store, as the price has to follow a change made in a
 * later step. It runs each row in both orders, the part before the equipment and after it.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { changeContract, createContract, recalculateContract } from '../offlineService/contracts.ts'
import { doubtsAboutParts } from '../results/repairDoubts.ts'
import { Store } from '../store.ts'
import { calculate } from './calculate.ts'
import { contractWith, door } from './testing/testContract.ts'
import { chargedVersionsOf, wheelsOfOtherRims } from './versions.ts'

const replaced = (...numbers: number[]): RepairPosition[] =>
  numbers.map((processNumber) => door('E', { processNumber }))

/**
 * With process number 0 a typed part gets a place of its own, whatever its name says.
 */
const typed = (processName: string): RepairPosition => ({
  type: 2,
  processNumber: 0,
  processName,
  repairCode: 'E',
  price: 400,
})

// Charged lines are grouped by place, and within a place by process number. 12010 and 12021 are of
// two sides and so of two places; 2010 twice is one number in one place, hence no second version.
// Repaired parts and those that cost 0 drop out before the grouping.
test.each<[string, RepairPosition[], string[]]>([
  ['alloy and steel wheel of one side', replaced(12010, 12020), ['Alloy wheel left / Steel wheel 16 inch left']],
  ['an alloy wheel left, a steel wheel right', replaced(12010, 12021), []],
  [
    'both on the right, beside one on the left',
    replaced(12020, 12011, 12021),
    ['Alloy wheel right / Steel wheel 16 inch right'],
  ],
  ['a whole quarter panel and its arch', replaced(7010, 7020), ['Quarter panel left / Quarter panel, arch left']],
  ['plain and heated windscreen', replaced(9020, 44910), ['Windscreen, heated / Windscreen']],
  ['a pane that was typed beside the marked one', [typed('Frontscheibe'), ...replaced(44910)], []],
  ['a headlamp that is repaired beside the other', [...replaced(2010), door('I', { processNumber: 2020 })], []],
  ['one that costs nothing', [...replaced(2010), door('E', { processNumber: 2020, price: 0 })], []],
  ['all tyres, which share a place on the drawing', replaced(12030, 12031, 12230, 12231, 12240), []],
  ['one part twice', replaced(2010, 2010), []],
])('tells when two versions of one part are charged: %s', (_, positions, expected) => {
  expect(chargedVersionsOf(calculate(contractWith(positions)), 'en')).toEqual(expected)
})

test.each<[string, number, number[], string[]]>([
  ['steel rims, chosen after an alloy wheel was marked', 12011, [500], ['Alloy wheel right']],
  ['alloy rims', 12011, [501], []],
  ['rims that nobody has chosen', 12011, [], []],
  ['the steel wheel itself', 12021, [500], []],
])('names an alloy wheel that the car does not have: %s', (_, processNumber, equipment, expected) => {
  const contract = { ...contractWith(replaced(processNumber)), equipment }
  expect(wheelsOfOtherRims(calculate(contract), contract, 'en')).toEqual(expected)
})

const listedWheel = { processNumber: 12_010, partNumber: '512 101 00', price: 286 }
const listedPane = { processNumber: 44_910, partNumber: '544 191 00', price: 389 }

// A price counts as that of the list only together with its part number: 389 with the number turns
// into 512, 389 without it stays and is named.
test.each<[string, Partial<RepairPosition>, av: number, price: number, isNamed: boolean]>([
  ['a wheel from the list', listedWheel, 502, 342, false],
  ['a pane from the list', listedPane, 250, 512, false],
  ['a typed price', { ...listedPane, price: 400 }, 250, 400, true],
  ['the price of the list, typed', { ...listedPane, partNumber: null }, 250, 389, true],
])(
  'number and price of the list are those of the version that the car turns out to have, a typed price stays: %s',
  (_, chosen, av, price, isNamed) => {
    const cases = new Store(':memory:')
    const answer = () => changeContract(cases, 1, ({ equipment }) => void equipment.push(av))
    const mark = () =>
      changeContract(cases, 1, ({ positions }) => void positions.push(door('E', { lnr: 1, ...chosen })))
    // This is a function because the contract has to be calculated afresh after each change.
    const costs = () => recalculateContract(cases, 1)
    createContract(cases, '1')
    mark()
    answer()
    const doubts = doubtsAboutParts(costs(), 'en').map(({ kind }) => kind)
    expect([costs().result.parts, doubts.includes('priceOfOther')]).toEqual([price, isNamed])
    // Creating the contract again drops the mark and the answer. Otherwise the part would be
    // charged twice below.
    createContract(cases, '1')
    answer()
    mark()
    expect(costs().result.parts, 'answered before').toBe(price)
  },
)
