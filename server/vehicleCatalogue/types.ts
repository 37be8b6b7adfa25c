import { sayIn } from '../language.ts'
import { languages, type Language } from '../handler.ts'

/** A name that reads alike everywhere, or one for each language. */
export type Wording = string | readonly [english: string, german: string]
export const wordingIn = (language: Language, wording: Wording): string =>
  typeof wording === 'string' ? wording : sayIn(language)(...wording)
/** In all languages, as somebody may have read and stored it. */
export const allWordingsOf = (wording: Wording): string[] => languages.map((language) => wordingIn(language, wording))

/** One answer to a question of the identification. */
export interface Choice<Code = number> {
  code: Code
  name: Wording
}

/** The steps of the search tree, each of which narrows the one before. */
export const levels = ['vehicle_type', 'vehicle_manufacturer', 'vehicle_model', 'vehicle_submodel'] as const
export type Level = (typeof levels)[number]

/** What else tells the vehicles of a submodel apart, with the number of each group. */
export const groupNumbers = {
  vehicle_engine: 1,
  vehicle_body: 2,
  vehicle_wheelbase: 3,
  vehicle_type_of_drive: 4,
  vehicle_drivers_cab: 5,
  vehicle_tonnage: 6,
  vehicle_construction: 7,
  vehicle_suspension: 8,
  vehicle_number_of_axles: 9,
  vehicle_equipment_line: 10,
  vehicle_gear: 11,
} as const
export type Group = keyof typeof groupNumbers
export const groups = Object.keys(groupNumbers) as Group[]

export interface CatalogueVehicle extends Record<Level, Choice> {
  /** The first choice of each group is the usual one. */
  classification: Partial<Record<Group, Choice[]>>
  markets: Choice<string>[]
  /** First and last month of production, as "YYYY-MM"; without an end it is still built. */
  built: { from: string; to?: string }
  /** How its VINs begin. */
  vinStart: string
  /** Its type-approval number, which other vehicles may have too. */
  kba: string
  /** In kW. */
  power: number
  /** Codes of the option lists "fuel_type", "engine_type" and "emission_type". */
  fuel: string
  engineType: string
  emission: string
  tyres: { dimension: string; axles: number; driven: number }
  equipment: 'car' | 'commercial'
  /** List price with tax. */
  newPrice: number
  /** From 1 (small car) to 11; none for what nobody rents as a replacement. */
  rentalClass?: number
}
