import { numberOrNaN, readTypedNumber } from '../../../shared/typedNumber.ts'
import { fixedDecimals } from '../../global/digits.ts'
import { isAbsent } from '../../global/values.ts'
import type { Maybe } from '../model/records.ts'
import { formattingHelper, type FormattingHelper } from './formattingHelper.ts'

type Value = Maybe<number | string>

const plain = {
  formatInteger: (value: Value): string =>
    isAbsent(value) ? '' : fixedDecimals(typeof value === 'string' ? Number.parseInt(value, 10) : value, 0),
  formatFloat(value: Value, decimals: number): string {
    if (decimals === 0) return plain.formatInteger(value)
    return isAbsent(value) ? '' : fixedDecimals(Number.parseFloat(String(value)), decimals)
  },
  parseInteger: (text: Maybe<string>): number | null => plain.parseFloat(text, 0),
  parseFloat: (text: Maybe<string>, decimals?: number): number | null =>
    numberOrNaN(readTypedNumber(text ?? '', { decimal: '.', group: '' }, { decimals })),
}

/** Makes the whole helper write numbers as the program does, with a point and no groups, and read them so. No page does. */
export const formattingHelperMobile = (): FormattingHelper => Object.assign(formattingHelper, plain as object)
