/*
 * Reads typed values back out of the inputs. Plain numbers come straight from the shared getters,
 * while a time in a single input first loses its unit text and is then parsed with the given save
 * and display units.
 */
import { unitFor } from '../../../global/typedField.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { common } from './commonFields.ts'
import { formatting, inputElement, textOf } from './elements.ts'
import { extendedTimeDecimals } from './problems.ts'

export const { getFloatInput, getIntegerInput, getCurrencyInput, getIntSel } = common.getters

/** The hours of a time that is shown in hours and units. */
export const getExtendedTimeInput = (inputId: string): number | null =>
  common.getters.getHoursInput(`${inputId}Hours`, extendedTimeDecimals)

export function getTimeInput(
  inputId: string,
  lacquer?: Maybe<boolean>,
  saveUnits?: Maybe<SaveUnits>,
  displayUnits?: Maybe<DisplayUnits>,
): number | null {
  const text = textOf(inputId)
  // Where no unit is found the text stays whole; otherwise its first occurrence is cut out before
  // parsing.
  const digits = text.replace(unitFor(text, inputElement(inputId)) ?? '', '')
  return formatting().parseTimeUnits(digits, lacquer, saveUnits, displayUnits)
}
