/** The paint methods with their paint types. Those of the manufacturer bring their material prices and allowances. */
import type { Language } from '../handler.ts'
import { sayIn } from '../language.ts'

type Text = [english: string, german: string]

/** With what the material costs, compared with that of plain paint. */
export const paintTypes: [code: string, name: Text, dearness: number, coats: number][] = [
  ['1', ['Solid', 'Uni'], 1, 1],
  ['2', ['Metallic', 'Metallic'], 1.25, 2],
  ['3', ['Pearl', 'Perleffekt'], 1.5, 3],
  ['4', ['Four-coat effect', 'Vierschicht-Effekt'], 1.75, 4],
]
export const isPearl = (code: unknown): boolean => String(code) === '3'
const typeWith = (code: unknown) => paintTypes.find(([own]) => own === String(code))

/** As a case keeps it. */
export function paintTypeOption(code: unknown): { code: string; value: string } | undefined {
  return code ? { code: String(code), value: typeWith(code)?.[1][0] ?? String(code) } : undefined
}

/** The sample car is metallic, whatever its VIN. */
export const paintTypeOfVin = (vin: unknown): string | undefined => (vin ? '2' : undefined)

/** The catalogue's paint is that of the sample car. */
const metallic = typeWith('2')![2]
/** What the material of a type costs, as a share of that in the catalogue. */
export const materialShareOf = (code: unknown): number => (typeWith(code)?.[2] ?? metallic) / metallic

/** 0 for an unknown type. */
export const coatsOf = (code: unknown): number => typeWith(code)?.[3] ?? 0

/** The price lists of AZT by their numbers, with what paint costs in each as a share of today's prices. */
export const aztDatasets: [name: Text, share: number][] = [
  [['Current prices', 'Aktuelle Preise'], 1],
  [['Last year’s prices', 'Preise des Vorjahres'], 0.96],
]

/** What a point of paint costs where nobody has entered another price. */
export const usualPointPrice = 4.2

/** What better paint costs more, for an hour of painting. */
export const aquaPremium = 5
/** The material costs so much for an hour, and nothing beside that. */
const [constant, barePlastic] = [0, 44]
const levels: [name: Text, pricePerHour: number][] = [
  [['Surface', 'Oberfläche'], 32],
  [['Repair up to 50 %', 'Reparatur bis 50 %'], 36],
  [['Repair over 50 %', 'Reparatur über 50 %'], 40],
  [['New part', 'Neuteil'], 40],
]
const allowances: [code: string, name: Text, field: string][] = [
  ['P', ['Aqua premium paint', 'Aqua-Premium-Lack'], 'lacquerAquaPremium'],
  ['Z', ['Second colour', 'Zweite Farbe'], 'lacquerAdditionTwoColor'],
  ['B', ['Sample sheets', 'Musterbleche'], 'lacquerAdjustmentExemplarySheets'],
]

/** The constant, and the price of an hour for each level of the catalogue. Nothing for an unknown type. */
export function listPricesOf(
  code: unknown,
  isAquaPremium: boolean,
): { constant: number; levels: number[] } | undefined {
  const dearness = typeWith(code)?.[2]
  if (!dearness) return undefined
  const prices = [...levels.map(([, price]) => price), barePlastic]
  return {
    constant: constant * dearness,
    levels: prices.map((price) => price * dearness + (isAquaPremium ? aquaPremium : 0)),
  }
}

export function paintMethodsIn(language: Language) {
  const say = sayIn(language)
  const plainTypes = paintTypes.map(([code, name]) => ({ code, value: say(...name) }))
  const manufacturersTypes = paintTypes.map(([code, name, dearness]) => ({
    code,
    value: say(...name),
    lacquer_level_data: {
      field_name: 'lacquerMaterialConstant',
      label_code: 'constant',
      constant_min: constant * dearness,
      constant_max: 28 * dearness,
      lacquer_levels: levels.map(([level, price], index) => ({
        group_code: String(index + 1),
        group_value: say(...level),
        field_name: `lacquerLevelPrice${index + 1}`,
        unit: say('h', 'Std.'),
        price_min: price * dearness,
        price_max: price * dearness + 8,
        price_aqua_premium_min: price * dearness + aquaPremium,
        price_aqua_premium_max: price * dearness + 13,
      })),
    },
    paint_allowances: allowances.map(([allowance, text, field_name]) => ({
      lacquer_allowance_code: allowance,
      lacquer_allowance_value: say(...text),
      field_name,
    })),
  }))
  return [
    { code: 'manufacturer', value: say('Manufacturer', 'Hersteller'), paintTypes: manufacturersTypes },
    { code: 'azt', value: 'AZT', paintTypes: plainTypes },
    { code: 'euro', value: 'Eurolack', paintTypes: plainTypes },
  ] as const
}
