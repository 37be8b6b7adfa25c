/** The fields of the settings page, on their way to the page and back. */
import type { ColumnRow } from '../../../www/zod/global/templates/chapterCol.ts'
import type { CustomerSettings } from '../../customerSettings.ts'
import { Refusal } from '../../handler.ts'
import { sayIn, filled } from '../../language.ts'
import { countries, type Country } from '../../samples/profiles.ts'
import type { WebCall } from '../call.ts'
import { separatorsOf } from '../separators.ts'

/** A chapter that holds for the whole company. */
export interface CustomerChapter {
  title: string
  /** Those that the page doesn't make itself. */
  rows?(call: WebCall, settings: CustomerSettings): ColumnRow[]
  /** The settings as the request wants them. What it doesn't name is as it is in `present`. */
  read(call: WebCall, present: CustomerSettings): Partial<CustomerSettings>
}

export const allCountries: Country[] = Object.values(countries)

export const codeOf = ({ code }: Country): string => code.trim()

export const countryRow = ({ language }: WebCall, country: Country) => ({
  countryName: new Intl.DisplayNames(language, { type: 'region' }).of(country.iso)!,
  countryCode: codeOf(country),
})

export const numberText = (call: WebCall, value: number | null): string =>
  value?.toFixed(2).replace('.', separatorsOf(call).decimalSeparator) ?? ''

export const invalid = ({ language }: WebCall, value: string): Refusal =>
  new Refusal(
    422,
    filled(
      sayIn(language)(
        '"{0}" is not allowed here. Nothing was saved',
        '„{0}“ ist hier nicht zulässig. Es wurde nichts gespeichert',
      ),
      value.slice(0, 60),
    ),
  )

/** Null for an emptied field. No number here is large enough for a grouping separator, so either sign is the decimal one. */
export function numberIn(call: WebCall, name: string, max: number, present: number | null): number | null {
  const text = call.parameters.get(name)?.trim()
  if (text === undefined) return present
  if (text === '') return null
  const value = Number(text.replace(',', '.'))
  if (!/^\d+([.,]\d{1,2})?$/.test(text) || value > max) throw invalid(call, text)
  return value
}

/** A picture in a text, such as a logo, takes far more signs than the words. */
const mostWithPictures = 1_000_000
const pictures = /data:image\/[\w.+-]+;base64,[\w+/=]+/g

export function textIn(call: WebCall, name: string, maxLength: number, present: string): string {
  const text = call.parameters.get(name) ?? present
  if (text.length <= mostWithPictures && text.replaceAll(pictures, '').length <= maxLength) return text
  throw new Refusal(
    422,
    sayIn(call.language)(
      'A text is too long. Shorten it, or take out a pasted picture. Nothing was saved',
      'Ein Text ist zu lang. Kürzen Sie ihn oder entfernen Sie ein eingefügtes Bild. Es wurde nichts gespeichert',
    ),
  )
}

export const boxIn = ({ parameters }: WebCall, name: string, present: boolean): boolean =>
  parameters.has(name) ? parameters.get(name) === 'true' : present
