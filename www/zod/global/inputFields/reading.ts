/** Getters: null for an empty input, not-a-number for a text that can't be read, else the value. They report no error. */
import {
  numberOrNaN,
  readTypedHours,
  readTypedNumber,
  type Notation,
  type TypedNumber,
} from '../../../shared/typedNumber.ts'
import { unitFor } from '../typedField.ts'
import { inputElement, textOf } from './elements.ts'
import type { FieldHost, FieldNotation } from './host.ts'

/**
 * Only the two separators matter for reading; the currency and its decimals stay behind.
 */
export const notationOf = ({ decimalSeparator, thousandsSeparator }: FieldNotation): Notation => ({
  decimal: decimalSeparator,
  group: thousandsSeparator,
})

/** The typed number, or why it is none. */
export function readInput(
  notation: FieldNotation,
  inputId: string,
  decimals: number,
  read = readTypedNumber,
): TypedNumber {
  const text = textOf(inputId)
  const unit = unitFor(text, inputElement(inputId))
  // Without a unit the spread adds no key at all, so the reader never sees a `unit` that is
  // undefined.
  return read(text, notationOf(notation), { decimals, ...(unit && { unit }) })
}

/**
 * Nothing is remembered between calls: each getter reads the input and the host's notation anew.
 */
export function gettersOf(host: FieldHost) {
  const getFloatInput = (inputId: string, decimals: number): number | null =>
    numberOrNaN(readInput(host.notation, inputId, decimals))

  const getHoursInput = (inputId: string, decimals: number): number | null =>
    numberOrNaN(readInput(host.notation, inputId, decimals, readTypedHours))

  const getIntegerInput = (inputId: string): number | null => getFloatInput(inputId, 0)

  const getCurrencyInput = (inputId: string): number | null => getFloatInput(inputId, host.notation.currencyDecimals)

  // Unlike the other getters it never gives null: a missing or empty input gives not-a-number,
  // which `chosen` in `submittersOf` turns into null. Text behind leading digits is dropped, so
  // "12 x" gives 12.
  const getIntSel = (inputId: string): number => Number.parseInt(inputElement(inputId)?.value ?? '', 10)

  return { getFloatInput, getHoursInput, getIntegerInput, getCurrencyInput, getIntSel }
}
