/** Getters: null for an empty input, not-a-number for a text that can't be read, else the value. They report no error. */
import { hasMistakenPoint } from '../digits.ts'
import { inputElement, textOf } from './elements.ts'
import type { FieldHost, FieldNotation } from './host.ts'

const read = (text: string, pattern: string, parse: (text: string) => number | null): number | null => {
  if (text === '') return null
  return new RegExp(`^(?:${pattern})$`).test(text) ? parse(text) : Number.NaN
}

export const readDecimal = (notation: FieldNotation, ...[text, ...rest]: Parameters<typeof read>): number | null =>
  hasMistakenPoint(text, notation.thousandsSeparator) ? Number.NaN : read(text, ...rest)

export function gettersOf(host: FieldHost) {
  const { formatting } = host

  const getFloatInput = (inputId: string, decimals: number): number | null =>
    readDecimal(host.notation, textOf(inputId), formatting().getFloatPattern(decimals), (text) =>
      formatting().parseFloat(text),
    )

  const getIntegerInput = (inputId: string): number | null =>
    read(textOf(inputId), formatting().getIntegerPattern(), (text) => formatting().parseInteger(text))

  const getCurrencyInput = (inputId: string): number | null => getFloatInput(inputId, host.notation.currencyDecimals)

  const getIntSel = (inputId: string): number => Number.parseInt(inputElement(inputId)?.value ?? '', 10)

  return { getFloatInput, getIntegerInput, getCurrencyInput, getIntSel }
}
