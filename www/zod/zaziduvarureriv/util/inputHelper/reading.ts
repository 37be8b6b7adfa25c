import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { formatting, inputElement, textOf } from './elements.ts'
import { extendedTimeDecimals } from './problems.ts'

/** Getters: null for an empty input, not-a-number for a text that can't be read, else the value. They report no error. */

const read = (text: string, pattern: string, parse: (text: string) => number | null): number | null => {
  if (text === '') return null
  return new RegExp(`^(?:${pattern})$`).test(text) ? parse(text) : Number.NaN
}

export const getFloatInput = (inputId: string, decimals: number): number | null =>
  read(textOf(inputId), formatting().getFloatPattern(decimals), (text) => formatting().parseFloat(text))

export const getIntegerInput = (inputId: string): number | null =>
  read(textOf(inputId), formatting().getIntegerPattern(), (text) => formatting().parseInteger(text))

export const getCurrencyInput = (inputId: string): number | null =>
  getFloatInput(inputId, localizationData.currencyDecimals)

/** The hours of a time that is shown in hours and units. */
export const getExtendedTimeInput = (inputId: string): number | null =>
  getFloatInput(`${inputId}Hours`, extendedTimeDecimals)

export function getTimeInput(
  inputId: string,
  lacquer?: Maybe<boolean>,
  saveUnits?: Maybe<SaveUnits>,
  displayUnits?: Maybe<DisplayUnits>,
): number | null {
  const { decimals } = formatting()._getConversionData(lacquer, saveUnits, displayUnits)
  return read(textOf(inputId), formatting().getFloatPattern(decimals), (text) =>
    formatting().parseTimeUnits(text, lacquer, saveUnits, displayUnits),
  )
}

export const getIntSel = (inputId: string): number => Number.parseInt(inputElement(inputId)?.value ?? '', 10)
