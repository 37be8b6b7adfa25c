import type { Problem } from '../../../global/inputFields/problems.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { common } from './commonFields.ts'
import { formatting, inputElement, textOf } from './elements.ts'

export { limitProblem, missingValue, type Problem } from '../../../global/inputFields/problems.ts'

export const { errorText, report, floatProblem, hoursProblem } = common.problems

/** Decimals of the hours of a time that is shown in hours and units. */
export const extendedTimeDecimals = 2

/** The input in which the user has typed tells what is wrong. The other one shows a "?". */
export function extendedTimeProblem(inputId: string): Problem | null {
  const units = inputElement(`${inputId}Units`)
  return textOf(`${inputId}Hours`) === '?' && units
    ? floatProblem(units.id, Number(units.dataset.decimals))
    : hoursProblem(`${inputId}Hours`, extendedTimeDecimals)
}

/** Of a time in one input. */
export function timeProblem(
  inputId: string,
  ...units: [lacquer?: Maybe<boolean>, save?: Maybe<SaveUnits>, display?: Maybe<DisplayUnits>]
): Problem | null {
  const { decimals, displayUnitsPerHour } = formatting()._getConversionData(...units)
  return (displayUnitsPerHour === 1 ? hoursProblem : floatProblem)(inputId, decimals)
}
