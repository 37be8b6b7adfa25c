/*
 * Checks the second result that optimisedCostsOf works out when a contract names another
 * supplier's part in chosenAlternatives. Each test builds a contract from positions, rates and
 * further fields, then reads the parts, lines, net or claim of that result. Some compare it with
 * the maker's figures from calculate or the preview, which must stay as they were. Without an
 * alternative that applies, the result is null.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates } from '../costRates/rates.ts'
import { hourly, percent } from '../costRates/standardRates.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { calculate } from './calculate.ts'
import { cents } from './money.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { previewOf } from './preview.ts'
import { contractWith, door } from './testing/testContract.ts'

const chosen = { chosenAlternatives: ['RK-50510100'] }

test('a chosen alternative makes a result of its own, and leaves the total alone', () => {
  const { spo, stickyParts } = previewOf(contractWith([door('E')], {}, chosen))
  expect(spo).toMatchObject({ Parts: { Common: { listData: [{ partNo: 'RK-50510100', total: '336,60' }] } } })
  expect(stickyParts).toBe(612)
})

test('another supplier’s part comes without the discount of the maker’s', () => {
  // The discount leaves 367.2 of the maker's 612, while the alternative keeps its full 336.6.
  const contract = contractWith([door('E', { discountPercentage: 40 })], {}, chosen)
  expect([calculate(contract).parts, optimisedCostsOf(contract)!.parts]).toEqual([367.2, 336.6])
})

test.each([
  ['by the rates for glass, like the maker’s, where nothing else is repaired', [], 98],
  ['by the other rates beside further damage', [door('E')], 124],
])('another supplier’s windscreen is fitted %s', (_name, others, wage) => {
  const windscreen = door('E', { processNumber: windscreenDvn })
  // Disposal costs stand in the glass rates alone, so a disposal line shows, besides the wage,
  // which rates were used.
  const rates = { GlassFactor: { wage: hourly(98), disposalCosts: 12.5 } }
  const own = { chosenAlternatives: ['TW-54419100'] }
  const { lines } = optimisedCostsOf(contractWith([windscreen, ...others], rates, own))!
  expect(lines[0]).toMatchObject({ parts: 303.42, wage })
  expect(lines.some(({ name }) => name.en === 'Disposal')).toBe(others.length === 0)
})

// All rows expect the same deduction, a fifth of the new part's price, whichever way it is
// entered.
test.each<[string, RepairPosition, CostRates, deducted: number]>([
  ['new for old of the part', door('E', { nfaPercentage: 20 }), {}, 95.47],
  ['new for old of one ticked as used', door('E', { nfaPercentage: 20, signUsedPart: true }), {}, 95.47],
  ['wear of the part', door('E', { wearAge: 5, wearMileage: 0 }), {}, 95.47],
  ['more wear of the part', door('E', { wearAge: 0, wearMileage: 0, wearAdditional: 20 }), {}, 95.47],
  ['new for old of all parts', door('E'), { SparePartFactor: { newForOld: percent(20) } }, 95.47],
])('nobody pays for a used part what a new one takes off the claim: %s', (_name, position, rates, deducted) => {
  // Wear is deducted only with this set; a position with neither previous damage nor new for old
  // would otherwise keep its lines unchanged.
  const order = { hasWearCalculation: true }
  const deductedWith = (partNumber: string): number => {
    const { net, claim } = optimisedCostsOf(
      contractWith([position], rates, { chosenAlternatives: [partNumber], order }),
    )!
    return cents(net - claim.net)
  }
  // The first number stands for a new part and keeps the deduction; the second is the used one and
  // must lose it.
  expect([deductedWith('TW-50510100'), deductedWith('RK-50510100')]).toEqual([deducted, 0])
})

test('new for old of the whole repair leaves out its used part', () => {
  const rates = { CalculationFactor: { newForOld: percent(10), discount: percent(50) } }
  const { net, claim } = optimisedCostsOf(contractWith([door('E')], rates, chosen))!
  // The discount halves the used part too, so 168.3 of the net is left out before the 10 percent:
  // a net of 1000 would give 83.17.
  expect(cents(net - claim.net)).toBeCloseTo((net - 336.6 / 2) / 10, 2)
})

// In the last three rows an alternative is still chosen, so it is the work, the typed price or the
// profile that rules the result out.
test.each([
  ['nothing is chosen', door('E'), {}],
  ['the part is no longer replaced', door('I'), chosen],
  ['the user has set its price', door('E', { price: 500 }), chosen],
  ['the contract is Italian, where the total has it already', door('E'), { ...chosen, profile: 'italy' as const }],
])('there is no such result when %s', (_name, position, known) => {
  expect(optimisedCostsOf(contractWith([position], {}, known))).toBeNull()
})
