import type { FieldValue, MessageString } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { formatting, inputElement, isSet, textOf } from './elements.ts'
import { isMandatory } from './marks.ts'
import {
  errorText,
  extendedTimeDecimals,
  invalidFloat,
  invalidInteger,
  limitProblem,
  missingValue,
  report,
  type Problem,
} from './problems.ts'
import { getExtendedTimeInput, getFloatInput, getIntegerInput, getIntSel, getTimeInput } from './reading.ts'

/**
 * Submitters: check an input and write its value into a member of a record. The result is the error text, which also joins an open
 * batch, or null. After an error the member keeps its value.
 */
export type TargetRecord = Record<string, unknown>

/** How submitters are called; some take more behind the common arguments. */
type Submitter<More extends unknown[] = []> = (
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Maybe<boolean>,
  ...more: More
) => string | null

/** Stores what `read` gives: null for an empty input. */
const submitter =
  (read: (inputId: string) => FieldValue, check?: (value: number) => Problem | null): Submitter =>
  (position, inputId, targetField, label, mandatory) => {
    const value = read(inputId)
    const isMissing = !isSet(value) && (mandatory ?? isMandatory(inputId))
    const problem = isMissing ? missingValue : typeof value === 'number' && check ? check(value) : null
    if (problem) return report(errorText(label, problem))
    position[targetField] = value
    return null
  }

const checkFloat =
  (decimals: number) =>
  (value: number): Problem | null =>
    Number.isNaN(value) ? invalidFloat(decimals) : null

type TimeUnits = [lacquer?: Maybe<boolean>, saveUnits?: Maybe<SaveUnits>, displayUnits?: Maybe<DisplayUnits>]

export const submitTimeInput: Submitter<TimeUnits> = (position, inputId, targetField, label, mandatory, ...units) => {
  const { decimals } = formatting()._getConversionData(...units)
  const submit = submitter((id) => getTimeInput(id, ...units), checkFloat(decimals))
  return submit(position, inputId, targetField, label, mandatory)
}

export const submitExtendedTimeInput: Submitter<[lacquer?: Maybe<boolean>]> = submitter(
  getExtendedTimeInput,
  checkFloat(extendedTimeDecimals),
)

export function submitFloatInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  decimals: number,
  label: MessageString,
  mandatory?: Maybe<boolean>,
): string | null {
  const submit = submitter((id) => getFloatInput(id, decimals), checkFloat(decimals))
  return submit(position, inputId, targetField, label, mandatory)
}

export const submitCurrencyInput: Submitter = (position, inputId, targetField, label, mandatory) =>
  submitFloatInput(position, inputId, targetField, localizationData.currencyDecimals, label, mandatory)

type Limits = [min?: Maybe<number>, max?: Maybe<number>]

export const submitIntegerInput: Submitter<Limits> = (position, inputId, targetField, label, mandatory, min, max) => {
  const check = (value: number) => (Number.isNaN(value) ? invalidInteger() : limitProblem(value, min, max))
  return submitter(getIntegerInput, check)(position, inputId, targetField, label, mandatory)
}

export const submitTextInput: Submitter = submitter((id) => textOf(id) || null)

/** The chosen text as it is, with its blanks. */
export const submitStringSel: Submitter = submitter((id) => inputElement(id)?.value || null)

/** The number of an option; -1 is no choice. */
const chosen = (value: number): number | null => (Number.isNaN(value) || value === -1 ? null : value)

export const submitIntSel: Submitter = submitter((id) => chosen(getIntSel(id)))
export const submitFloatSel: Submitter = submitter((id) => chosen(Number.parseFloat(inputElement(id)?.value ?? '')))

const isTicked = (inputId: string): boolean | undefined =>
  (document.getElementById(inputId) as HTMLInputElement | null)?.checked

/** A checkbox that isn't on the page leaves the member without a value. */
export function submitCheckbox(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  _label?: MessageString,
): null {
  position[targetField] = isTicked(inputId)
  return null
}

export function submitIntCheckbox(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  _label: MessageString,
  off: number,
  on: number,
): null {
  position[targetField] = isTicked(inputId) ? on : off
  return null
}
