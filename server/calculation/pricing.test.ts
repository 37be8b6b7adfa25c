/*
 * Checks what single positions cost and how their lines are named or remarked, by running whole
 * contracts through calculate. The tables cover windscreen material, used parts, parts of other
 * suppliers, paint material and work shared by several parts. Each row overrides a few fields of a
 * base position; the expected value is a total of the contract or comes from one of its lines.
 * Several cases run under two profiles, since the Italian result is built differently but must
 * agree.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates } from '../costRates/rates.ts'
import { hourly } from '../costRates/standardRates.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { calculate } from './calculate.ts'
import { contractWith, door } from './testing/testContract.ts'

const chip = { type: 1, processNumber: 44910, repairCode: '/', manualWorkTime: 1, time: 0.9 } as const

// Without a count one chip is assumed, hence 18 and not 0. A typed price goes before the list, and
// 0 is a typed price, too.
test.each<[ProfileName, string, Partial<RepairPosition>, number]>([
  ['austria', 'of two stone chips', { countLevelGlass: 2 }, 27],
  ['austria', 'that was typed', { countLevelGlass: 2, price: 40 }, 40],
  ['austria', 'that was agreed to be free', { countLevelGlass: 2, price: 0 }, 0],
  ['austria', 'of a repair whose stone chips nobody has counted', {}, 18],
  ['standard', 'of another country, which has no list', { countLevelGlass: 2 }, 0],
])('in %s a repaired windscreen has the material %s', (profile, _name, entered, parts) => {
  expect(calculate(contractWith([{ ...chip, ...entered }], {}, { profile })).parts).toBe(parts)
})

// The door costs 612 new, so 50 percent leaves 306. A discount counts as an entered price, which
// is why the remark is then only "Used".
test.each<[string, Partial<RepairPosition>, parts: number, remark?: string]>([
  ['without a price is charged as a new one, which its line says', {}, 612, 'Used, at the price of a new part'],
  ['with a price is charged at that, and is called used', { price: 200 }, 200, 'Used'],
  ['with a discount is charged at a share of the new one', { discountPercentage: 50 }, 306, 'Used'],
  ['that another firm offers has the price of the offer', { partNumber: 'RK-50101', price: 336.6 }, 336.6, 'Used'],
])('a used part %s, in Italy, too', (_name, entered, parts, remark) => {
  for (const profile of ['standard', 'italy'] as const) {
    const { lines } = calculate(contractWith([door('E', { signUsedPart: true, ...entered })], {}, { profile }))
    // The remark is compared as well, since the same amount can come from a typed price or from
    // falling back on the new part.
    expect([lines[0]!.parts, lines[0]!.remark?.en]).toEqual([parts, remark])
  }
})

// The offered number decides: this supplier's part is new, so signUsedPart is overruled and no
// "Used" appears. A typed 400 at 50 percent gives 200. The remark about the maker's price needs
// both an offer and no price or discount.
test.each<[string, Partial<RepairPosition>, parts: number, remark?: string]>([
  ["at the price of the maker's part, which its line says", {}, 612, "At the price of the maker's part"],
  ['at its own price', { price: 477.36 }, 477.36],
  ['as a new one, though a used one of the maker was wanted', { price: 477.36, signUsedPart: true }, 477.36],
  ['at the price that was typed, with a discount', { price: 400, discountPercentage: 50 }, 200],
  ["under the maker's number as any part", { partNumber: '505 101 00' }, 612],
])('the new part of another supplier is charged %s, in Italy, too', (_name, entered, parts, remark) => {
  for (const profile of ['standard', 'italy'] as const) {
    const { lines } = calculate(contractWith([door('E', { partNumber: 'TW-50510100', ...entered })], {}, { profile }))
    expect([lines[0]!.parts, lines[0]!.remark?.en]).toEqual([parts, remark])
  }
})

// The entry in the table must count like one on the position: 150 replaces the price, and 50
// percent of 612 leaves 306. Otherwise the remark would add that the price is that of a new part.
test.each([
  ['price', { partPrice: 150 }, 150],
  ['discount', { discount: 50, discountType: 'S' }, 306],
])('a used part whose %s is typed into the Italian table is not charged as a new one', (_, typed, parts) => {
  const italiaOverwrites = [{ processNumber: 5010, ...typed }]
  const used = door('E', { signUsedPart: true })
  const { lines } = calculate(contractWith([used], {}, { profile: 'italy', italiaOverwrites }))
  expect([lines[0]!.parts, lines[0]!.remark?.en]).toEqual([parts, 'Used'])
})

/**
 * Has neither price nor lacquerMaterial, so by itself it lacks paint material.
 */
const sidewall = { type: 2, repairCode: 'L', processName: 'Side wall', manualWorkTime: 1, time: 5 } as const
const wage = { calculationType: 1, wageInclMaterial: hourly(180) }

// An entered 0 is a decision and removes the note, while an absent value keeps it. The note
// depends on the position and the rates alone, so a separate line for the material does not remove
// it.
test.each<[string, Partial<RepairPosition>, CostRates, RepairPosition[], string]>([
  ['says that it has none', {}, {}, [], 'Side wall (without paint material)'],
  ['has what was entered', { lacquerMaterial: 200 }, {}, [], 'Side wall'],
  ['goes without where somebody has said so', { lacquerMaterial: 0 }, {}, [], 'Side wall'],
  ['has it in the wage', {}, { EuroLacquerFactor: wage }, [], 'Side wall'],
  ['has it by the hour', {}, { CalculationFactor: { selectedLacquerMethod: 2 } }, [], 'Side wall'],
  [
    'says so beside a line of its own for it',
    {},
    {},
    [{ type: 2, repairCode: 'N', processName: 'Lackmaterial', price: 250 }],
    'Side wall (without paint material)',
  ],
])('the paint material of a line for no part: it %s', (_name, entered, rates, others, name) => {
  const { lines } = calculate(contractWith([{ ...sidewall, ...entered }, ...others], rates))
  // Looks for the line with paint hours, because the other position may add a line of its own.
  expect(lines.find(({ paintHours }) => paintHours)!.name.en).toBe(name)
})

// Here the material is reckoned by the hour, so the name stays without a note although nothing was
// entered.
test('an Italian result has the paint material of a line for no part', () => {
  const { lines } = calculate(contractWith([sidewall], {}, { profile: 'italy' }))
  expect(lines.map(({ name }) => name.en)).toEqual(['Side wall'])
})

/**
 * The entered fields come last, so that they can replace the code "E".
 */
const axlePart = (processNumber: number, entered = {}) => ({
  type: 1 as const,
  processNumber,
  repairCode: 'E',
  ...entered,
})
const [strut, spring, mount] = [12140, 12150, 12160]

// The sums show what is shared. A new strut alone takes 1.4 hours and a refitted one 1.1. With the
// spring of the other side nothing is shared: 1.4 + 1.4 = 2.8, or 1.1 + 1.4 = 2.5. A typed time is
// added in full: 1.4 + 0.5 = 1.9, or 1.1 + 0.5 = 1.6. The first two rows give the strut and the
// mount in different places, so the order of entry must not matter.
test.each<[string, RepairPosition[], hours: number]>([
  ['a strut with its spring and mount', [spring, strut, mount].map((part) => axlePart(part)), 1.4],
  ['the strut for a new spring and mount', [mount, spring].map((part) => axlePart(part)), 1.4],
  ['a knuckle with the hub, shield and disc on it', [12070, 12110, 12120, 12130].map((part) => axlePart(part)), 1.6],
  ['a window regulator with its motor', [5140, 5150].map((part) => axlePart(part)), 1.2],
  ['a strut that is refitted with its new spring', [axlePart(strut, { repairCode: 'A' }), axlePart(spring)], 1.4],
  ['a strut, but not with the other spring', [axlePart(strut, { repairCode: 'A' }), axlePart(spring + 1)], 2.5],
  [
    'a strut, beside the time that was typed for its new spring alone',
    [axlePart(strut, { repairCode: 'A' }), axlePart(spring, { manualWorkTime: 1, time: 0.5 })],
    1.6,
  ],
  ['a strut, but not for the spring of the other side', [axlePart(strut), axlePart(spring + 1)], 2.8],
  [
    'a strut, beside the time that was typed for its spring',
    [axlePart(strut), axlePart(spring, { manualWorkTime: 1, time: 0.5 })],
    1.9,
  ],
])('what is taken apart for several new parts is paid for once: %s', (_, positions, hours) => {
  // Sums of decimal fractions are not exact in floating point, so the hours are compared with a
  // tolerance.
  expect(calculate(contractWith(positions)).hours).toBeCloseTo(hours)
})
