/** Numbers as the page writes them. */
import type { NumberOptions } from '../../../global/numbers.ts'
import { rounded } from './methodsFormula.ts'

/** Two decimals with grouping, unless told otherwise; empty for what is no number. */
export function formatNumber(
  value: number | string | null | undefined,
  element?: Element | null,
  options?: NumberOptions,
): string {
  const number = typeof value === 'string' ? stringToNumber(value) : (value ?? Number.NaN)
  const shown = Number.isFinite(number) ? rounded(number, options?.decimalPlaces ?? 2) : Number.NaN
  return zavInstance.formatNumber(shown, element, { withGrouping: true, ...options })
}

/** Not-a-number unless the whole text is one. */
export const stringToNumber = (text: string, options?: NumberOptions): number =>
  Number(zavInstance.parseNumber(text, null, options))

/** A text that is no number stays, so that the user can mend it. */
function reformat(field: HTMLInputElement, withGrouping: boolean): string {
  const text = formatNumber(field.value, null, { withGrouping })
  if (text && text !== field.value) field.value = text
  return field.value
}

export const formatInput = (field: HTMLInputElement): string => reformat(field, false)
export const formatOutput = (field: HTMLInputElement): string => reformat(field, true)
