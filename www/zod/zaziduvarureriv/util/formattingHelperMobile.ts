import { fixedDecimals } from '../../global/digits.ts'
import { isAbsent } from '../../global/values.ts'
import type { Maybe } from '../model/records.ts'
import { formattingHelper, type FormattingHelper } from './formattingHelper.ts'
import { isBlank } from './formattingHelper/numbers.ts'

type Value = Maybe<number | string>

const plain = {
  formatInteger: (value: Value): string =>
    isAbsent(value) ? '' : fixedDecimals(typeof value === 'string' ? Number.parseInt(value, 10) : value, 0),
  formatFloat(value: Value, decimals: number): string {
    if (decimals === 0) return plain.formatInteger(value)
    return isAbsent(value) ? '' : fixedDecimals(Number.parseFloat(String(value)), decimals)
  },
  parseInteger: (text: Maybe<string>): number | null => (isBlank(text) ? null : Number.parseInt(text, 10)),
  parseFloat: (text: Maybe<string>): number | null => (isBlank(text) ? null : Number.parseFloat(text)),
}

/**
 * Makes the whole helper write and read numbers as the program does: a point, no groups. No page does so, since the patterns of
 * the inputs keep the separators of the locale: "1,5" would pass the check and then be read as 1.
 */
export const formattingHelperMobile = (): FormattingHelper => Object.assign(formattingHelper, plain as object)
