import { readDecimal } from '../../../global/inputFields/reading.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { common } from './commonFields.ts'
import { formatting, textOf } from './elements.ts'
import { extendedTimeDecimals } from './problems.ts'

export const { getFloatInput, getIntegerInput, getCurrencyInput, getIntSel } = common.getters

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
  return readDecimal(localizationData, textOf(inputId), formatting().getFloatPattern(decimals), (text) =>
    formatting().parseTimeUnits(text, lacquer, saveUnits, displayUnits),
  )
}
