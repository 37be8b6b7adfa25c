/** Made up for trying: no assessor should rely on these factors and limits. */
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
const oldestAge = 120

export const depreciationConstants: DepreciationConstants = {
  isSample: true,
  faktors: [
    choice('MFM_FMFAKTOR', 1, { demandHigh: 0.8, demandNormal: 1, demandLow: 1.2, demandVeryLow: 1.4 }),
    choice('MFM_FVFAKTOR', 1, { damageNone: 1, damageSlight: 0.8, damageMedium: 0.6, damageHeavy: 0.4 }),
    choice('BVSK_MWERT', 0, { demandHigh: -0.5, demandNormal: 0, demandLow: 0.5, demandVeryLow: 1.5 }),
    choice('BVSK_KFAKTOR', 1, { damageNone: 1, damageSlight: 0.8, damageMedium: 0.65, damageHeavy: 0.5 }),
    described('MFM_SUFAKTOR', ...lightRepairs, 'structure'),
    described('BVSK_SCHADEN', ...lightRepairs, 'axleParts', 'structure', 'frame'),
  ],
  correlation: Object.fromEntries(
    Array.from({ length: oldestAge + 1 }, (_, months) => [months, Number((1 - months / oldestAge).toFixed(4))]),
  ),
  exclusions: [
    { algorithm: 'BVSK', exclusionFunc: '(result) => result <= 0 ? 1 : 0' },
    { algorithm: 'HW', exclusionFunc: '(NP, VW, RK, M, W, K, A, result) => M > 60 ? 1 : W < 40 ? 2 : K < 10 ? 3 : 0' },
    { algorithm: 'RS', exclusionFunc: '(NP, VW, RK) => RK < VW / 10 ? 1 : 100 * RK >= 91 * VW ? 2 : 0' },
  ],
}
