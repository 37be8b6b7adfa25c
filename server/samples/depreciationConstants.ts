/**
 * The ages of MFM, the market of BVSK and the limits of RS are the published ones. All others are made up for trying: no assessor should rely
 * on them.
 */
import type { DepreciationConstants, DepreciationFactor } from '../../www/zod/global/depreciationFormula.ts'

/** The pages look a saved number up as text, so values are written as numbers print. */
const choice = (id: string, selected: number, values: Record<string, number>): DepreciationFactor => ({
  id,
  algorithm: id.split('_')[0],
  selected: String(selected),
  options: Object.entries(values).map(([text, value]) => ({ value: String(value), text })),
})

const described = (id: string, ...names: string[]): DepreciationFactor => ({
  id,
  algorithm: id.split('_')[0],
  descriptions: names.map((description) => ({ description })),
})

const lightRepairs = ['paintOnly', 'boltedParts', 'panelsRepaired', 'weldedParts']

/** By months. Between these ages the factor falls evenly. */
const ageFactors = [
  [0, 0.25],
  [6, 0.2417],
  [12, 0.2236],
  [24, 0.1734],
  [60, 0.0638],
  [96, 0.0535],
  [114, 0.0206],
  [120, 0],
] as const
const oldestAge = 120

function ageFactorOf(months: number): number {
  const next = ageFactors.findIndex(([age]) => age > months)
  if (next < 0) return 0
  const [[from, first], [to, last]] = [ageFactors[next - 1]!, ageFactors[next]!]
  return Number((first + ((last - first) * (months - from)) / (to - from)).toFixed(4))
}

export const depreciationConstants: DepreciationConstants = {
  isSample: true,
  faktors: [
    choice('MFM_FMFAKTOR', 1, { demandHigh: 0.8, demandNormal: 1, demandLow: 1.2, demandVeryLow: 1.4 }),
    choice('MFM_FVFAKTOR', 1, { damageNone: 1, damageSlight: 0.8, damageMedium: 0.6, damageHeavy: 0.4 }),
    choice('BVSK_MWERT', 0, { demandHigh: -0.5, demandNormal: 0, demandLow: 1, demandVeryLow: 2 }),
    choice('BVSK_KFAKTOR', 1, { damageNone: 1, damageSlight: 0.8, damageMedium: 0.65, damageHeavy: 0.5 }),
    described('MFM_SUFAKTOR', ...lightRepairs, 'structure'),
    described('BVSK_SCHADEN', ...lightRepairs, 'axleParts', 'structure', 'frame'),
  ],
  correlation: Object.fromEntries(Array.from({ length: oldestAge + 1 }, (_, months) => [months, ageFactorOf(months)])),
  exclusions: [
    { algorithm: 'BVSK', exclusionFunc: '(result) => result <= 0 ? 1 : 0' },
    { algorithm: 'HW', exclusionFunc: '(NP, VW, RK, M, W, K, A, result) => M > 60 ? 1 : W < 40 ? 2 : K < 10 ? 3 : 0' },
    {
      algorithm: 'RS',
      exclusionFunc: '(NP, VW, RK) => RK < NP / 10 ? 1 : 100 * RK >= 91 * VW ? 2 : VW < 0.4 * NP ? 3 : 0',
    },
  ],
}
