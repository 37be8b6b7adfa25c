/** Preparation of the painting that takes a share of its time. */
import { lacquerFactorName, valueOf, type CostRates, type Factor } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import type { CostLine } from './costs.ts'
import { sum } from './money.ts'
import { materialModes, paintRatesOf } from './paint.ts'
import { isPlastic } from './paintLevels.ts'

type Share = [rate: string, isMeant: (line: CostLine) => boolean, name: CostLine['name']]

const preparation: CostLine['name'] = { en: 'Preparation', de: 'Vorbereitung' }

/** In percent of the time that the painting of these parts takes. */
export const shares: Share[] = [
  ['preparationTimePercent', ({ position }) => !isPlastic(position), preparation],
  [
    'preparationTimePlasticPercent',
    ({ position }) => isPlastic(position),
    { en: 'Preparation, plastic', de: 'Vorbereitung Kunststoff' },
  ],
  ['otherPreparationTimePercent', () => true, { en: 'Other preparation', de: 'Sonstige Vorbereitung' }],
]

/** The maker's method has one for all parts. */
const makersShares: Share[] = [['preparationTimePercent', () => true, preparation]]

export const sharesIn = (rates: CostRates): Share[] =>
  lacquerFactorName(rates) === 'ManufacturerLacquerFactor' ? makersShares : shares

const reducedShare = 0.5

export const percentIn = (factor: Factor, rate: string): number =>
  (valueOf(factor[rate]) ?? 0) * (factor.isReducedPreparationTime === true ? reducedShare : 1)

/** What the preparation adds to one euro that the painting of a part costs. Only some materials are reckoned from time or wage. */
export function preparationAlong(line: CostLine, { costRateFactors }: Contract): { labor: number; material: number } {
  const { factor, materialMode = materialModes.byCatalogue } = paintRatesOf(costRateFactors)
  const meant = line.paintHours > 0 ? sharesIn(costRateFactors).filter(([, isMeant]) => isMeant(line)) : []
  const labor = sum(meant.map(([rate]) => percentIn(factor, rate))) / 100
  return { labor, material: materialMode === materialModes.byCatalogue ? 0 : labor }
}
