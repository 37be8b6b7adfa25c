/** How a stored value is written in a field of the form, and read back. */
import dayjs from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat.js'
import { withPlainSigns } from '../../../www/shared/plainSignsFormula.ts'
import type { Country } from '../../samples/profiles.ts'

dayjs.extend(customParseFormat)

export type Separators = Country['separators']
/** The texts of fields by their names. */
export type Form = Record<string, string>

export interface Kind<Value> {
  show(value: Value | undefined, separators: Separators): string
  /** Nothing for an empty field. Throws `UnreadableEntry`. */
  parse(text: string, separators: Separators): Value | undefined
}

/** The page lets no such entry pass. */
export class UnreadableEntry extends Error {}

function kind<Value>(
  show: (value: Value, separators: Separators) => string,
  parse: (text: string, separators: Separators) => Value | undefined,
): Kind<Value> {
  return {
    show: (value, separators) => (value === undefined ? '' : show(value, separators)),
    parse(text, separators) {
      if (text.trim() === '') return undefined
      const value = parse(text.trim(), separators)
      if (value === undefined) throw new UnreadableEntry(text)
      return value
    },
  }
}

export const text = (most = 200) => kind<string>(String, (typed) => (typed.length <= most ? typed : undefined))

/** A number or plate that others will look for. */
export const code = (most?: number): Kind<string> => {
  const { show, parse } = text(most)
  return { show, parse: (typed, separators) => parse(withPlainSigns(typed), separators) }
}

export const oneOf = (values: readonly string[]) => kind<string>(String, (typed) => values.find((one) => one === typed))

export const count = kind<number>(String, (typed) => (/^\d{1,9}$/.test(typed) ? Number(typed) : undefined))

export const mostAmount = 9_999_999

export const amount = (most = mostAmount) =>
  kind<number>(
    (value, { decimalSeparator }) => value.toFixed(2).replace('.', decimalSeparator),
    (typed, { decimalSeparator, thousandsSeparator }) => {
      // Only before three digits does it part thousands: "150.50" is no 15050.
      const plain = typed
        .replaceAll(thousandsSeparator, (found, place: number) =>
          /^\d{3}/.test(typed.slice(place + found.length)) ? '' : found,
        )
        .replace(decimalSeparator, '.')
      return /^\d+(\.\d+)?$/.test(plain) && Number(plain) <= most ? Number(plain) : undefined
    },
  )

/** Two radio buttons. With `unset` one of them is checked also while nobody has answered. */
export function answer({ yes = '1', no = '0', unset = '' } = {}): Kind<boolean> {
  const { parse } = kind<boolean>(String, (typed) => (typed === yes || typed === no ? typed === yes : undefined))
  return { parse, show: (value) => (value === undefined ? unset : value ? yes : no) }
}

function reformatted(typed: string, shown: string, stored: string): string | undefined {
  const date = dayjs(typed.replaceAll(/\b\d\b/g, '0$&'), shown, true)
  return date.isValid() ? date.format(stored) : undefined
}

export const day = kind<string>(
  (value) => dayjs(value).format('DD.MM.YYYY'),
  (typed) => reformatted(typed, 'DD.MM.YYYY', 'YYYY-MM-DD'),
)

export const month = kind<string>(
  (value) => dayjs(value).format('MM/YYYY'),
  (typed) => reformatted(typed, 'MM/YYYY', 'YYYY-MM'),
)
