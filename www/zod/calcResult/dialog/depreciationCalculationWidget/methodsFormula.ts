/** The four ways to work out what a repaired vehicle has lost in value. */
import type { DepreciationMethod } from '../../../global/depreciationFormula.ts'
import type { Member } from './fields.ts'

export type Operands = Record<Member, number>

/** `error` is the end of a message key. A method with `ruleValues` has its exclusion rule asked with them. */
type Outcome = { error: string } | { result: number; ruleValues?: number[] }

/** Halves go away from zero, also where the binary fraction is a little less than what people write. */
export const rounded = (value: number, decimals: number): number =>
  (Math.sign(value) * Math.round(Number((Math.abs(value) * 10 ** decimals).toPrecision(14)))) / 10 ** decimals

/** No repair makes a vehicle worth more, whatever an old age or a high demand comes to by the formula. */
const lossOf = (amount: number): number => Math.max(0, amount)

function mfm({ np, vw, rk, su, fm, fv, mfm_m: age }: Operands, correlation: Record<string, number>): Outcome {
  if (np === 0) return { error: 'newprice' }
  const ageFactor = rounded(correlation[age] ?? Number.NaN, 4)
  return { result: (vw / 100 + (vw / np) * rk * su * ageFactor) * rounded(fm, 2) * rounded(fv, 2) }
}

function bvsk({ vbw, kfactor, pwert, mwert }: Operands): Outcome {
  const result = (vbw * kfactor * (pwert + mwert)) / 100
  return { result: lossOf(result), ruleValues: [result] }
}

function hw({ hw_np: np, hw_vw: vw, hw_rk: rk, hw_lk: labour, hw_mk: material, hw_m: age }: Operands): Outcome {
  const needed = { newprice: np, realizableValue: vw, materialCost: material, workCost: labour }
  const [error] = Object.entries(needed).find(([, value]) => value === 0) ?? []
  if (error) return { error }
  const valueShare = rounded((100 * vw) / np, 1)
  const costShare = rounded((100 * rk) / vw, 1)
  const labourShare = rounded((100 * labour) / material, 1)
  const percent = [
    -1.8311e-7 * age ** 3 + 1.954e-5 * age ** 2 - 1.051e-3 * age + 0.03175,
    -7.7828e-7 * costShare ** 2 + 2.081e-4 * costShare - 1.0722e-3,
    0.015354 * Math.log(labourShare) - 0.055549,
  ].reduce((sum, share) => sum + rounded(100 * share, 2), 0)
  const result = (percent * (vw + rk)) / 100
  return { result: lossOf(result), ruleValues: [np, vw, rk, age, valueShare, costShare, labourShare, result] }
}

/** Percent in the first year, in the second, and later, by the share of the repair in the vehicle's value. */
const rsBands = [
  { below: 31, percent: [5, 4, 3] },
  { below: 61, percent: [6, 5, 4] },
  { below: 91, percent: [7, 6, 5] },
]

function rs({ rs_np: np, rs_vw: vw, rs_rk: rk, rs_m: age }: Operands): Outcome {
  const band = vw === 0 ? undefined : rsBands.find(({ below }) => rounded((100 * rk) / vw, 9) < below)
  const percent = band?.percent[[12, 24].filter((months) => age > months).length] ?? 0
  return { result: ((vw + rk) * percent) / 100, ruleValues: [np, vw, rk] }
}

export const methods: Record<DepreciationMethod, typeof mfm> = { MFM: mfm, BVSK: bvsk, HW: hw, RS: rs }
