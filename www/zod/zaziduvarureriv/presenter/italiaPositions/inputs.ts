/** The inputs alone hold the user's edits. A field that can't be edited has a hidden one. */
import { numberOrNaN, readTypedHours, readTypedNumber } from '../../../../shared/typedNumber.ts'
import { localizationData } from '../../model/localizationData.ts'
import { notation } from '../../util/formattingHelper/numbers.ts'
import { calcResultPositions } from '../calcResultPositions/types.ts'
import { inputId } from './cells.ts'
import { columns, type Field } from './columns.ts'

type Input = HTMLInputElement | HTMLSelectElement

/**
 * Rows are found by their place in the table body, so the index of a row must equal its place
 * there.
 */
export const inputOf = (field: Field, index: number): Input =>
  calcResultPositions.table.body!.rows[index]!.querySelector<Input>(`#${inputId(field, index)}`)!

const isBox = (input: Input): input is HTMLInputElement => input.type === 'checkbox'

/**
 * An unticked box reads as empty text and a ticked one as its value attribute, so boxes compare
 * like text fields.
 */
export function typedText(field: Field, index: number): string {
  const input = inputOf(field, index)
  return isBox(input) && !input.checked ? '' : input.value.trim()
}

/** Null for an empty text, not-a-number for one that the field refuses. */
export function numberFrom(field: Field, text: string): number | null {
  const { kind } = columns[field]
  // Any kind but time is read as a plain number; currency allows the decimals of the currency, the
  // rest two.
  const read = kind === 'time' ? readTypedHours : readTypedNumber
  return numberOrNaN(read(text, notation(), { decimals: kind === 'currency' ? localizationData.currencyDecimals : 2 }))
}

export const typedNumber = (field: Field, index: number): number | null => numberFrom(field, typedText(field, index))

export function setText(field: Field, index: number, text: string): void {
  const input = inputOf(field, index)
  // Any text but the empty one ticks the box. Its value attribute stays as it was.
  if (isBox(input)) input.checked = text !== ''
  else input.value = text
  // A hidden input shows nothing, so the element right after it carries the visible text and has
  // to follow.
  if (input.type === 'hidden') input.nextElementSibling!.textContent = text
}
