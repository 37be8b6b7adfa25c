import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from './calculate.ts'
import { contractWith, door } from './testing/testContract.ts'
import { chargedVersionsOf, wheelsOfOtherRims } from './versions.ts'

const replaced = (...numbers: number[]): RepairPosition[] =>
  numbers.map((processNumber) => door('E', { processNumber }))

const typed = (processName: string): RepairPosition => ({
  type: 2,
  processNumber: 0,
  processName,
  repairCode: 'E',
  price: 400,
})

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
  [
    'a windscreen that was typed before it was marked',
    [typed('Frontscheibe'), ...replaced(44910)],
    ['Frontscheibe / Windscreen'],
  ],
  ['a typed windscreen beside its typed seal', [typed('Frontscheibe'), typed('Dichtung Frontscheibe')], []],
  [
    'two typed windscreens, as the glass and its work',
    [
      typed('Frontscheibe'),
      { ...typed('Frontscheibe einkleben'), processNumber: null },
      { ...typed('WSS'), processNumber: undefined },
    ],
    [],
  ],
  ['a sticker for the windscreen', [...replaced(44910), typed('Umweltplakette Frontscheibe')], []],
  ['the freight of the windscreen', [...replaced(44910), typed('Fracht Windschutzscheibe')], []],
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
