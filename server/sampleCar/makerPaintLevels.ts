import type { LacquerLayer } from '../../www/zod/zaziduvarureriv/model/vehicleDependentData.ts'
import type { Language } from './records.ts'
import { textIn, type Text } from '../language.ts'

/** What the car's maker calls the levels of the catalogue, from 1 up. */
const levels: { metal: Text; plastic: Text }[] = [
  {
    metal: { en: 'Outer skin, undamaged', de: 'Außenhaut, unbeschädigt' },
    plastic: { en: 'Old part, undamaged', de: 'Altteil, unbeschädigt' },
  },
  {
    metal: { en: 'Filled on less than half', de: 'Unter der Hälfte gespachtelt' },
    plastic: { en: 'Scratches smoothed', de: 'Kratzer geglättet' },
  },
  {
    metal: { en: 'Filled on half or more', de: 'Ab der Hälfte gespachtelt' },
    plastic: { en: 'Cracks glued', de: 'Risse geklebt' },
  },
  { metal: { en: 'New, primed', de: 'Neu, grundiert' }, plastic: { en: 'New, unprimed', de: 'Neu, ohne Grundierung' } },
]

/** `numbers` says how the contract numbers a level of the catalogue. */
export const makerPaintLevels = (numbers: Record<number, number>, language: Language): Record<number, LacquerLayer> =>
  Object.fromEntries(
    levels.map(({ metal, plastic }, index) => [
      index + 1,
      {
        zavLacquerLayer: numbers[index + 1] ?? index + 1,
        desc: `NL ${index + 1}0`,
        descMetal: textIn(language, metal),
        descPlastic: textIn(language, plastic),
      },
    ]),
  )
