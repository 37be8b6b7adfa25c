import { readTypedNumber, type NumberForm, type TypedNumber } from '../../shared/typedNumber.ts'

/** How a number is read and written in a field. */
export interface NumberStyle {
  /** Language tag: "de-DE". */
  locale: string
  decimalSeparator: string
  groupSeparator: string
  /** Number of decimal places. */
  fraction: number
  unit?: string
}

const format = (value: number | undefined, { locale, fraction }: NumberStyle, useGrouping: boolean): string =>
  value === undefined
    ? ''
    : new Intl.NumberFormat(locale, {
        minimumFractionDigits: fraction,
        maximumFractionDigits: fraction,
        useGrouping,
      }).format(value)

export function readNumber(typed: string, style: NumberStyle): TypedNumber {
  const form: NumberForm = { decimals: style.fraction, unit: style.unit }
  return readTypedNumber(typed, { decimal: style.decimalSeparator, group: style.groupSeparator }, form)
}

export const writeNumber = (value: number | undefined, style: NumberStyle): string => format(value, style, true)

/** While it is edited, a number has no groups. */
export const writeForEditing = (value: number | undefined, style: NumberStyle): string => format(value, style, false)
