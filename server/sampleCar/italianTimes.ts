/** The Italian insurers' data for the sample car, in hours. They cover its painted panels; all other parts are "not included". */
import type { RepairPosition, SelectablePart } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Language } from '../handler.ts'
import type { CarPart } from './parts.ts'
import { textIn, sayIn, inAllLanguages } from '../language.ts'

/** Square decimetres. */
const smallestPanel = 10

/** Both sides of a pair have the same one. */
export const italianCodeOf = (part: CarPart | undefined): number | undefined =>
  part && part.paint >= smallestPanel ? 20_000 + part.dvn : undefined

const tenths = (hours: number): number => Math.max(0.1, Math.round(hours * 10) / 10)

/** The averages at medium difficulty. */
export const italianTimesOf = ({ hours, refit, paint }: CarPart) => ({
  repair: tenths(0.6 + paint * 0.008),
  removal: refit || tenths(hours * 0.15),
  painting: tenths(0.35 + paint * 0.0115),
})

const footnotes = {
  bolted: {
    en: 'Removal and refitting includes trim and seals. Glass and electrical parts are not included.',
    de: 'Aus- und Einbau enthält Verkleidungen und Dichtungen. Glas und Elektrik sind nicht enthalten.',
  },
  welded: {
    en: 'Replacement includes cutting, welding and sealing. The straightening bench is not included.',
    de: 'Erneuern enthält Trennen, Schweißen und Abdichten. Die Richtbank ist nicht enthalten.',
  },
}

export function italianFacts(part: CarPart, language: Language): Partial<SelectablePart> {
  const etCodeItalia = italianCodeOf(part)
  if (!etCodeItalia) return {}
  const { repair, removal, painting } = italianTimesOf(part)
  const range = (hours: number, spread: number): number[] => [1 - spread, 1, 1 + spread].map((by) => tenths(hours * by))
  const level = (ofRepair: number, ofOthers: number): number[] => [
    ...range(repair * ofRepair, 0.25),
    ...range(removal * ofOthers, 0.1),
    ...range(painting * ofOthers, 0.1),
  ]
  return {
    etCodeItalia,
    footnotesItalia: textIn(language, footnotes[part.welded ? 'welded' : 'bolted']),
    timesItaliaEasy: level(0.55, 0.75),
    timesItaliaMedium: level(1, 1),
    timesItaliaHard: level(2, 1.3),
    // The maker's time for a new part has its removal and fitting in it.
    timesItaliaReplace: [tenths(part.hours - removal), removal, painting],
  }
}

export const italiaWorkbench = {
  defaultPriceTrad: 95,
  defaultPriceUniv: 140,
  defaultWorkFront: 2.5,
  defaultWorkBack: 2,
  defaultWorkTotal: 4,
  defaultWorkStrips: 1.2,
}

/** English, German, hours for one, and how many there can be. */
const additionalWork = [
  ['Remove and refit a wheel', 'Rad ab- und anbauen', 0.2, 4],
  ['Aim a headlamp', 'Scheinwerfer einstellen', 0.3, 2],
  ['Seal a seam, per metre', 'Naht abdichten, je Meter', 0.5, null],
  ['Replace a decorative film', 'Dekorfolie ersetzen', 0.4, 6],
  ['Clean the interior', 'Innenraum reinigen', 0.8, 1],
] as const

/** An item is found by its description, so one that was entered in another language keeps that. */
export const italiaAddWork = (language: Language, positions: readonly RepairPosition[]) =>
  additionalWork.map(([english, german, time, max], index) => {
    const names = inAllLanguages({ en: english, de: german })
    const entered = names.find((name) => positions.some(({ processName }) => processName === name))
    return { id: index + 1, desc: entered ?? sayIn(language)(english, german), time, max }
  })
