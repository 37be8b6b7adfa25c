/** Which document describes a lacquer method, by country, language and vehicle. */
import { lacquerMethods } from '../base/lacquerModel.ts'
import type { AdditionalData, CostRateData } from '../base/records.ts'
import { isBlank } from '../base/values.ts'

/**
 * 'at' is the German text for Austria; the other two are named after their language.
 */
type Variant = 'de' | 'en' | 'at'

/**
 * One row of the table. With lkz the row is found by country, without it by vehicle key.
 */
interface InfoDocument {
  /** Vehicle type and manufacturer. */
  vehicleKey: string
  filename: Record<Variant, string>
  /** The lacquer method. */
  lm: number
  extention: string
  lkz?: string
}

const { EURO_LACQUER, MANUFACTURER_SPECIFIC, AZT } = lacquerMethods

/**
 * `german` changes the 'de' file alone. The Swiss row with 'CH_DE' still has LIF_00-EUL_DE_EN as
 * its English file.
 */
const row = (vehicleKey: string, lm: number, number: string, german = 'DE_DE'): InfoDocument => ({
  vehicleKey,
  lm,
  filename: { de: `LIF_${number}_${german}`, en: `LIF_${number}_DE_EN`, at: `LIF_${number}_AT_DE` },
  extention: '.pdf',
})

/**
 * Vehicle type, hyphen, manufacturer. A vehicle whose key is not listed has no document under the
 * manufacturer's method.
 */
const vehicleKeys =
  `01-020 01-040 01-060 01-130 01-189 01-190 02-190 01-194 01-235 01-280 02-280 01-285 02-285 01-345 02-345
  01-425 02-425 01-470 02-520 04-520 01-550 01-570 02-570 04-570 01-580 01-225 01-650 02-650 01-670 02-670 01-710 01-720 02-720
  01-790 01-800 01-560 01-905 02-905 01-910`.split(/\s+/)

/** All others have the document of their manufacturer. */
const otherNumbers: Record<string, string> = {
  '01-020': '00-280',
  '01-189': '00-790',
  '02-520': '02-520',
  '04-520': '04-520',
}

/**
 * The default number drops the vehicle type, so '01-190' and '02-190' both lead to 00-190. The
 * rows with lkz carry a vehicle key that is never compared.
 */
export const lmInfoMap: readonly InfoDocument[] = [
  ...vehicleKeys.map((key) => row(key, MANUFACTURER_SPECIFIC.intKey, otherNumbers[key] ?? `00${key.slice(2)}`)),
  { ...row('00-000', AZT.intKey, '00-AZT'), lkz: 'CH' },
  { ...row('00-000', EURO_LACQUER.intKey, '00-EUL', 'CH_DE'), lkz: 'CH' },
  { ...row('00-000', AZT.intKey, '00-AZT'), lkz: 'D' },
  { ...row('00-000', EURO_LACQUER.intKey, '00-EUL'), lkz: 'D' },
]

/** None unless the vehicle is known in full. */
function vehicleKeyOf({ vehicleType, manufacturer, vtLacquerInfoUsed, mLacquerInfoUsed }: AdditionalData) {
  // A single blank value among the four is enough to leave the vehicle unknown.
  const isKnown = ![vehicleType, manufacturer, vtLacquerInfoUsed, mLacquerInfoUsed].some(isBlank)
  return isKnown ? `${vtLacquerInfoUsed}-${mLacquerInfoUsed}` : undefined
}

/**
 * The order of the checks decides. Another country or a blank language gives English before
 * languagePDF is looked at; after that, de_AT wins even over the language 'en'.
 */
function variantOf({ lkz = '', languagePDF }: AdditionalData, language: string | undefined): Variant {
  if (!['D', 'CH', 'A'].includes(lkz) || !language?.trim()) return 'en'
  if (languagePDF === 'de_AT') return 'at'
  return language.trim() === 'de' ? 'de' : 'en'
}

/**
 * Without a selected method no row passes the filter, and the result is undefined.
 */
function documentOf({ costRateFactors, additionalData = {} }: CostRateData): InfoDocument | undefined {
  const rows = lmInfoMap.filter(({ lm }) => lm === costRateFactors.CalculationFactor?.selectedLacquerMethod)
  // Every country but CH uses the rows for D, so Austria with the AZT method finds the D row and
  // differs only in the variant.
  const country = additionalData.lkz === 'CH' ? 'CH' : 'D'
  // An unknown vehicle has the key undefined, which equals no row's key.
  return rows.find(({ lkz, vehicleKey }) => (lkz ? lkz === country : vehicleKey === vehicleKeyOf(additionalData)))
}

/** For the selected method. */
export const hasLacquerInfoDocument = (data: CostRateData): boolean => documentOf(data) !== undefined

/**
 * Undefined if there is no document or the base path is missing or empty. The path is joined as it
 * stands, so it must bring its own closing slash: '/documents/' + 'LIF_00-190_DE_DE' + '.pdf'.
 */
export function lacquerInfoLink(data: CostRateData, language: string | undefined): string | undefined {
  const found = documentOf(data)
  const base = data.additionalData?.lacquerInfoBasepath
  // A base path that is filled in proves that additionalData exists, hence the assertion.
  return found && base ? base + found.filename[variantOf(data.additionalData!, language)] + found.extention : undefined
}
