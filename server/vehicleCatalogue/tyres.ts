import type { Language } from '../handler.ts'
import { allWordingsOf, wordingIn, type Wording } from './types.ts'

export interface Tyre {
  id: string
  description: string
  dimension: string
  manufacturer: string
  load_index: string
  speed_index: string
  tire_type: string
  price: number
  /** Of the new tyre, in millimetres. */
  tread_depth: number
  /** What the EU label says: two classes, and decibels. */
  fuel_efficiency: string
  wet_grip: string
  noise: number
}

type Season = 'summer' | 'winter' | 'allSeason'
const seasons: Record<Season, Wording> = {
  summer: ['Summer tyre', 'Sommerreifen'],
  winter: ['Winter tyre', 'Winterreifen'],
  allSeason: ['All-season tyre', 'Ganzjahresreifen'],
}

/** An axle keeps only the text. One that a user has worded stays as it is. */
export function tyreTypeIn(language: Language, text: unknown): unknown {
  const season = Object.values(seasons).find((name) => allWordingsOf(name).includes(String(text)))
  return season ? wordingIn(language, season) : text
}

/** The series sizes of the catalogue's vehicles are among them. */
const sizes: [dimension: string, indices: string[], price: number][] = [
  ['185/60 R15', ['84H', '88T'], 68],
  ['195/65 R15', ['91H', '95T'], 74],
  ['205/55 R16', ['91V', '94H'], 92],
  ['215/65 R16', ['109T'], 128],
  ['225/45 R17', ['94W', '91H'], 118],
  ['215/55 R18', ['95T', '99V'], 152],
  ['225/40 R18', ['92Y'], 139],
  ['315/80 R22.5', ['156L'], 520],
]

const ranges: [maker: string, name: string, season: Season, priceFactor: number, label: string][] = [
  ['Nordgrip', 'Solara 4', 'summer', 1.15, 'BA'],
  ['Nordgrip', 'Fjell 3', 'winter', 1.25, 'CB'],
  ['Rollano', 'Strada Eco', 'summer', 0.9, 'AB'],
  ['Rollano', 'Quattro Tempi', 'allSeason', 1, 'CB'],
  ['Terravia', 'Longway', 'summer', 0.8, 'CC'],
  ['Terravia', 'Nivalis', 'winter', 0.88, 'DC'],
]

/** What all ways to write a size have in common: "225/40 ZR18" or "RF18" stands on the tyre itself, "225/40-18" is quicker to type. */
export const bareSize = (written: unknown): string =>
  String(written ?? '')
    .toUpperCase()
    .replaceAll(/Z?RF?(?=\W*\d)|[^\dA-Z]/g, '')

/** Of the rim that a tyre of this size fits, in inches. */
export const rimSizeFor = (dimension: unknown): number => Number(/^\d{5}(\d\d)/.exec(bareSize(dimension))?.[1])

/** In millimetres. Only lorries and buses have rims in half inches. */
export const newTreadOf = (dimension: unknown): number => (/(17|19|22|24)[.,]5/.test(String(dimension)) ? 16 : 8)

export const tyresIn = (language: Language): Tyre[] =>
  sizes.flatMap(([dimension, indices, price], size) =>
    ranges.flatMap(([manufacturer, name, season, priceFactor, label], range) =>
      indices.map((index, variant) => ({
        id: `7${size + 1}${range + 1}${variant + 1}`,
        description: `${name} ${dimension} ${index}`,
        dimension,
        manufacturer,
        load_index: index.slice(0, -1),
        speed_index: index.slice(-1),
        tire_type: wordingIn(language, seasons[season]),
        price: Math.round(price * priceFactor) + 4 * variant + 0.5,
        tread_depth: newTreadOf(dimension) + (season === 'summer' ? 0 : 1),
        fuel_efficiency: label[0]!,
        wet_grip: label[1]!,
        noise: 68 + (range % 4),
      })),
    ),
  )

/** For summer, winter or both. */
export function tyreTypeOf(id: unknown): { en: string; de: string } | undefined {
  const [en, de] = (['en', 'de'] as const).map((language) => findTyre(language, id)?.tire_type)
  return en && de ? { en, de } : undefined
}

export const findTyre = (language: Language, id: unknown): Tyre | undefined =>
  tyresIn(language).find((tyre) => tyre.id === String(id))

/** In millimetres. */
export const wornTread = 1.6
