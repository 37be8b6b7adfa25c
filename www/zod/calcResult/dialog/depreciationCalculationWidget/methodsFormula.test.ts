/*
 * Checks the arithmetic behind the depreciation widget without a page: the four methods, the
 * descriptions of slider values, the evaluator of exclusion rules and the presetting of the
 * fields. The first table varies small sets of operands so that its rows reach the error, border
 * and clamping cases. The methods return unrounded amounts, so the test itself rounds to two
 * decimals before it compares.
 */
import { expect, test } from 'vitest'
import { getklasseDescIndex, getSUFaktorDescription } from '../../../global/depreciationFormula.ts'
import { evaluateRule } from './exclusionRule.ts'
import { startValues } from './fields.ts'
import { methods, rounded, type Operands } from './methodsFormula.ts'

const mfm = { vw: 10_000, np: 30_000, rk: 5000, su: 0.4, mfm_m: 24, fm: 1, fv: 1 }
const hw = { hw_np: 30_000, hw_vw: 15_000, hw_rk: 3000, hw_lk: 1500, hw_mk: 1000, hw_m: 24 }
const rs = (value: number, repair: number, age: number) => ({ rs_vw: value, rs_rk: repair, rs_m: age })

// The first MFM row is 100 + 10,000 / 30,000 * 5000 * 0.4 * 0.9 = 700; in the second, fv counts as
// 0.80, hence 700 * 1.2 * 0.8 = 672. The RS rows sit on the borders: a repair share of 30.99 stays
// in the first band, 31 falls in the second, and month 24 still belongs to the second year.
test.each<[keyof typeof methods, Partial<Operands>, number | string]>([
  ['MFM', mfm, 700],
  ['MFM', { ...mfm, fm: 1.2, fv: 0.804 }, 672],
  ['MFM', { ...mfm, mfm_m: 130 }, Number.NaN],
  ['MFM', { ...mfm, np: 0 }, 'newprice'],
  ['BVSK', { vbw: 20_000, kfactor: 1, pwert: 2.5, mwert: 0.5 }, 600],
  ['BVSK', { vbw: 201, kfactor: 0.5, pwert: 0, mwert: 1 }, 1.01],
  ['BVSK', { vbw: 20_000, kfactor: 1, pwert: 0, mwert: -0.5 }, 0],
  ['HW', hw, 709.2],
  ['HW', { ...hw, hw_m: 110 }, 0],
  ['HW', { ...hw, hw_np: 0, hw_vw: 0 }, 'newprice'],
  ['HW', { ...hw, hw_vw: 0, hw_mk: 0 }, 'realizableValue'],
  ['HW', { ...hw, hw_mk: 0, hw_lk: 0 }, 'materialCost'],
  ['HW', { ...hw, hw_lk: 0 }, 'workCost'],
  ['RS', rs(15_000, 3000, 24), 720],
  ['RS', rs(10_000, 5000, 6), 900],
  ['RS', rs(10_000, 3099, 12), 654.95],
  ['RS', rs(10_000, 3100, 13), 655],
  ['RS', rs(10_000, 6100, 25), 805],
  ['RS', rs(10_000, 9100, 6), 0],
  ['RS', rs(0, 500, 6), 0],
])('%s with %j gives %s', (method, operands, expected) => {
  // MFM rounds 0.90004 to 0.9. Month 130 has no factor here, which gives not-a-number.
  const outcome = methods[method](operands as Operands, { 24: 0.90004 })
  expect('error' in outcome ? outcome.error : rounded(outcome.result, 2)).toBe(expected)
})

test('the rule of HW is asked with the rounded shares', () => {
  // 100 * 15,000 / 31,000 is 48.387, passed on as 48.4. The percentages 1.52, 0.28 and 2.14 add up
  // to 3.94, which of 18,000 is 709.2.
  expect(methods.HW({ ...hw, hw_np: 31_000 } as Operands, {})).toMatchObject({
    ruleValues: [31_000, 15_000, 3000, 24, 48.4, 20, 150, expect.closeTo(709.2)],
  })
})

test('a slider’s value finds its description', () => {
  const classes = [0.5, 0.6, 6, 6.1, 8, 0.55, 8.1].map(getklasseDescIndex)
  expect(classes).toEqual([0, 1, 5, 6, 6, undefined, undefined])
  // In binary, 0.2 * 3 is slightly more than 0.6 and must still find its entry.
  expect([0.2, 0.2 * 3, '1.00', 0.5].map(getSUFaktorDescription)).toEqual([0, 2, 4, 0])
})

// A true comparison counts as 1. A missing operand, member access, a call, an assignment or
// incomplete syntax gives not-a-number instead of an exception.
test.each([
  ['(a, b) => a > 5 ? 1 : b <= 2 ? 2 : 0', 2],
  ['(a,b)=>a-b-1+a*b/.5', 12],
  ['(a, b) => (a - b) * -2', -2],
  ['(a, b) => a == 3 || b == 1 && a != 3 ? 7 : 0', 7],
  ['(a, b) => !(a < b) && b >= 2 && 4', 4],
  ['a => a === 3', 1],
  ['(a, b, c) => c', Number.NaN],
  ['(a) => a.constructor', Number.NaN],
  ['(a) => Math.abs(a)', Number.NaN],
  ['(a) => a = 1', Number.NaN],
  ['(a) => a ? 1', Number.NaN],
  ['function (a) { return 1 }', Number.NaN],
])('the rule %s gives %d for 3 and 2', (rule, expected) => {
  expect(evaluateRule(rule, [3, 2])).toBe(expected)
})

test('figures preset the fields until a result is saved', () => {
  const figures = { ageInMonths: 24, totalGross: 5000, salePrice: 10_000, labourCost: 0, originalPrice: null }
  const valued = { ...figures, evaluationResultGross: 12_000, dealerSalesPriceNet: 9000 }
  const common = { mfm_m: 24, hw_m: 24, rs_m: 24, rk: 5000, hw_rk: 5000, rs_rk: 5000, hw_lk: 0 }
  // A labour cost of zero is preset like any figure, while the null original price leaves np out.
  expect(startValues(null, figures)).toEqual({ ...common, vw: 10_000, hw_vw: 10_000, rs_vw: 10_000 })
  expect(startValues(null, valued)).toEqual({ ...common, vw: 10_800, vbw: 12_000, hw_vw: 9000, rs_vw: 9000 })
  const saved = { npFaktor: 1, rkFaktor: 2, akFaktor: 3 }
  expect(startValues({ ...saved, selectedAlgorithm: '' }, figures)).toMatchObject({ np: 1, rk: 5000, hw_m: 24 })
  // With RS saved, the saved factors win over the figures: rk is 2 instead of 5000, hw_m 3 instead
  // of 24.
  expect(startValues({ ...saved, selectedAlgorithm: 'RS' }, figures)).toMatchObject({ np: 1, rk: 2, hw_m: 3 })
})
