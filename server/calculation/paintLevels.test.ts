/*
 * Checks how a paint level is read, proposed and carried over between paint methods that number
 * levels differently. The first tests compare costs: a level under one method must cost what the
 * matching catalogue level does. The later ones move positions from one method to another and back
 * with followPaintMethod, or bring in a device's work with fromScaleOf, and look at the levels
 * themselves.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from './calculate.ts'
import { paintMethodOf } from '../costRates/rates.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { followPaintMethod, fromScaleOf, levelConversionsOf, partsWithoutLevel } from './paintLevels.ts'
import { contractWith, door } from './testing/testContract.ts'

/**
 * Method 1 is the yardstick in the cost comparisons below, where its levels stand for those of the
 * catalogue.
 */
const under = (selectedLacquerMethod: number, ...positions: RepairPosition[]) =>
  contractWith(positions, { CalculationFactor: { selectedLacquerMethod } })

test.each([
  ['Cesvimap, a new part', 4, { lacquerLevel: 1 }, 4],
  ['Cesvimap, heavy damage', 4, { lacquerLevel: 5 }, 3],
  ['Centro Zaragoza, a new part', 3, { piezasOP: 'S' }, 4],
  ['Centro Zaragoza, a repaired part', 3, { piezasOP: 'R' }, 2],
])('%s costs what its level of the catalogue does', (_name, method, level, lacquerLevel) => {
  // Only equality with the yardstick is checked, so a change of wages or prices in the sample data
  // does not break this test.
  const costs = calculate(under(method, door('L', level))).paint
  expect(costs).toBe(calculate(under(1, door('L', { lacquerLevel }))).paint)
})

test.each<[string, ProfileName, RepairPosition[], lacquerLevel: number]>([
  ['a repaired part', 'standard', [door('I', { time: 1 })], 2],
  ['a new part', 'standard', [door('E')], 4],
  ['a part in Switzerland', 'switzerland', [], 2],
])('without a level the paint of %s costs what the proposed one does', (_, profile, others, lacquerLevel) => {
  // Both sides of the comparison use the same profile, so the expected level is in the contract's
  // own numbering. In Switzerland paint on the surface, level 1 of the catalogue, therefore
  // appears as 2.
  const paintAt = (level: Partial<RepairPosition>): number =>
    calculate(contractWith([...others, door('L', level)], {}, { profile })).paint
  expect(paintAt({})).toBe(paintAt({ lacquerLevel }))
})

test.each<[string, RepairPosition[], levels: number[]]>([
  ['a new part', [door('E')], [4, 4, 4]],
  ['a repaired part', [door('I', { time: 1 })], [2, 2, 2]],
  ['a part that is repaired by its damage', [door('/', { time: 1 })], [2, 2, 2]],
  // Centro Zaragoza knows no paint on the surface alone.
  ['a part without other work', [], [2, 1, 1]],
])('paint without a level suits %s under the Spanish methods, too', (_, others, levels) => {
  // The three expected levels follow the order of these methods: 3, 4, 6.
  const paint = [3, 4, 6].map((method) => calculate(under(method, ...others, door('L'))).paint)
  expect(paint).toEqual(levels.map((lacquerLevel) => calculate(under(1, door('L', { lacquerLevel }))).paint))
})

test('paint at level 0 is none, but under the Spanish methods what is entered by hand', () => {
  const byHand = door('L', { lacquerLevel: 0, manualWorkTime: 1, time: 2, lacquerMaterial: 50 })
  // Methods without levels ignore the 0 and charge what was typed: two hours at 138 are 276, and
  // the material of 50 makes 326. Under the others isLeftUnpainted drops both.
  expect([1, 2, 3, 4, 5, 6].map((method) => calculate(under(method, byHand)).paint)).toEqual([0, 0, 326, 326, 0, 326])
})

test('under AZT a new plastic part is proposed as primed, and one that is not as such', () => {
  const { lacquerLevelConvPlastic, lacquerLevelConvMetal } = levelConversionsOf(under(5))
  // Levels 2 and 3 both end at 2, so this conversion alone cannot be reversed.
  expect(lacquerLevelConvPlastic).toEqual({ 0: 0, 1: 1, 2: 2, 3: 2, 4: 3, 5: 4 })
  expect(lacquerLevelConvMetal[4]).toBe(4)
})

/**
 * The catalogue has this part as plastic, which picks the conversion. followPaintMethod finds the
 * stored position by its lnr.
 */
const bumper = (level: Partial<RepairPosition>): RepairPosition => ({
  type: 1,
  processNumber: 1010,
  repairCode: 'L',
  lnr: 1,
  ...level,
})

test.each<
  [string, ProfileName, from: number, to: number, Partial<RepairPosition>, Partial<RepairPosition>, lost: number]
>([
  ['a new bumper', 'standard', 1, 5, { lacquerLevel: 4 }, { lacquerLevel: 3 }, 0],
  ['a new bumper in Austria', 'austria', 1, 2, { lacquerLevel: 5 }, { lacquerLevel: 1 }, 0],
  ['a bumper that was repaired on most of it', 'standard', 1, 5, { lacquerLevel: 3 }, { lacquerLevel: 2 }, 1],
  ['a textured bumper', 'standard', 5, 1, { lacquerLevel: 5 }, { lacquerLevel: 4 }, 0],
  ['a repaired bumper', 'romania', 1, 3, { lacquerLevel: 3 }, { piezasOP: 'RP' }, 1],
  ['an unprimed bumper', 'romania', 3, 4, { piezasOP: 'SN' }, { lacquerLevel: 1 }, 1],
])(
  '%s keeps its paint under another method, and gets its level back (%s, %d to %d)',
  (...[, profile, from, to, chosen, expected, lost]) => {
    const first = { ...under(from, bumper(chosen)), profile }
    expect(partsWithoutLevel(first, paintMethodOf(under(to).costRateFactors), 'en')).toHaveLength(lost)
    // The positions must equal those of the contract before, since followPaintMethod takes a
    // changed one to be on the new scale already and leaves it.
    const other = followPaintMethod(first, { ...under(to), profile, positions: first.positions })
    expect(other.positions[0]).toMatchObject(expected)
    const back = followPaintMethod(other, { ...under(from), profile, positions: other.positions })
    // Holds for lossy moves as well: level 3 becomes 2 under AZT and returns as 3, which the
    // number 2 alone could not tell.
    expect(back.positions).toEqual(first.positions)
  },
)

test('a level that was chosen since counts on the way back', () => {
  const positions = [{ ...bumper({ lacquerLevel: 3 }) }]
  const azt = followPaintMethod(under(1, ...positions), { ...under(5), positions })
  // The rest of the moved position stays, so what it remembers of the old level 3 must give way to
  // the level 1 chosen now.
  const changed = { ...azt, positions: [{ ...azt.positions[0]!, lacquerLevel: 1 }] }
  expect(followPaintMethod(changed, { ...under(1), positions: changed.positions }).positions[0]!.lacquerLevel).toBe(1)
})

test('work that waited on a device is painted as it was meant there', () => {
  const work = {
    removed: [],
    modified: [],
    italiaOverwritesAdded: [],
    italiaOverwritesModified: [],
    italiaOverwritesRemoved: [],
  }
  const sent = { ...work, added: [bumper({ lacquerLevel: 4 })] }
  expect(fromScaleOf('euro', under(5), sent).added[0]!.lacquerLevel).toBe(3)
  // An unknown method counts as the contract's own, and the very same object comes back, hence
  // toBe.
  expect(fromScaleOf(undefined, under(5), sent)).toBe(sent)
})
