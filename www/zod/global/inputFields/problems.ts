import { readTypedHours } from '../../../shared/typedNumber.ts'
import { numberProblem } from '../typedField.ts'
import { colon } from '../zavInstance.ts'
import { isSet } from './elements.ts'
import type { FieldHost, FieldValue, Maybe, MessageString } from './host.ts'
import { notationOf, readInput } from './reading.ts'

/** A message key with its parameters. */
export type Problem = readonly [message: MessageString, parameters?: readonly FieldValue[]]

export const missingValue: Problem = ['zozavarudu.lbl.msgErrorMandatoryFieldMissing']

/** What is wrong with a number outside its limits, which belong to the range. */
export function limitProblem(value: number, min: Maybe<number>, max: Maybe<number>): Problem | null {
  if (isSet(min) && value < min) {
    return min === 0
      ? ['zozavarudu.lbl.msgErrorNumberValidatorNegative']
      : ['zozavarudu.lbl.msgErrorNumberValidatorLowerThanMin', [min]]
  }
  return isSet(max) && value > max ? ['zozavarudu.lbl.msgErrorNumberValidatorExceedsMax', [max]] : null
}

export function problemsOf(host: FieldHost) {
  const { formatting, notation } = host

  /** A bound is written as the user types numbers. */
  const written = (value: FieldValue): FieldValue =>
    typeof value === 'number' ? String(value).replace('.', notation.decimalSeparator) : value

  const errorText = (label: Maybe<MessageString>, [message, parameters]: Problem): string =>
    `${formatting().formatMessage(label) ?? ''}${colon()} ${formatting().formatMessage(message, parameters?.map(written)) ?? ''}`

  /** Adds the error to the open batch, which tells the same thing once. */
  function report(error: string): string {
    const errors = host.errors()
    if (!errors?.includes(error)) errors?.push(error)
    return error
  }

  /** Why the input holds no number; null where it holds one, or nothing. */
  const floatProblem = (inputId: string, decimals: number): Problem | null =>
    numberProblem(readInput(notation, inputId, decimals), notationOf(notation), decimals)
  const hoursProblem = (inputId: string, decimals: number): Problem | null =>
    numberProblem(readInput(notation, inputId, decimals, readTypedHours), notationOf(notation), decimals)

  return { errorText, report, floatProblem, hoursProblem }
}
