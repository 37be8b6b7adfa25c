import type { MessageString } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import type { TextValue } from '../formattingHelper.ts'
import { collectedErrors } from './batch.ts'
import { formatting, isSet } from './elements.ts'

/** Decimals of the hours of a time that is shown in hours and units. */
export const extendedTimeDecimals = 2

/** A message key with its parameters. */
export type Problem = readonly [message: MessageString, parameters?: readonly TextValue[]]

export const errorText = (label: Maybe<MessageString>, [message, parameters]: Problem): string =>
  `${formatting().formatMessage(label) ?? ''}: ${formatting().formatMessage(message, parameters) ?? ''}`

/** Adds the error to the open batch. */
export function report(error: string): string {
  collectedErrors()?.push(error)
  return error
}

export const missingValue: Problem = ['zozavarudu.lbl.msgErrorMandatoryFieldMissing']
export const invalidInteger = (): Problem => [
  'zozavarudu.lbl.msgErrorInvalidInt',
  [localizationData.thousandsSeparator],
]
export const invalidFloat = (decimals: number): Problem => [
  'zozavarudu.lbl.msgErrorInvalidFloat',
  [localizationData.thousandsSeparator, localizationData.decimalSeparator, decimals],
]

/** What is wrong with a number outside its limits, which belong to the range. */
export function limitProblem(value: number, min: Maybe<number>, max: Maybe<number>): Problem | null {
  if (isSet(min) && value < min) {
    return min === 0
      ? ['zozavarudu.lbl.msgErrorNumberValidatorNegative']
      : ['zozavarudu.lbl.msgErrorNumberValidatorLowerThanMin', [min]]
  }
  return isSet(max) && value > max ? ['zozavarudu.lbl.msgErrorNumberValidatorExceedsMax', [max]] : null
}
