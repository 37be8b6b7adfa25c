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
type Mandatory = Maybe<boolean>

interface Submission {
  position: TargetRecord
  inputId: string
  targetField: string
  label: MessageString
  mandatory: Mandatory
  /** Null for an empty input. */
  value: FieldValue
  check?: (value: number) => Problem | null
}

function store({ position, inputId, targetField, label, mandatory, value, check }: Submission): string | null {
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

export function submitTimeInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
  lacquer?: Maybe<boolean>,
  saveUnits?: Maybe<SaveUnits>,
  displayUnits?: Maybe<DisplayUnits>,
): string | null {
  const { decimals } = formatting()._getConversionData(lacquer, saveUnits, displayUnits)
  const value = getTimeInput(inputId, lacquer, saveUnits, displayUnits)
  return store({ position, inputId, targetField, label, mandatory, value, check: checkFloat(decimals) })
}

export function submitExtendedTimeInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
  _lacquer?: Maybe<boolean>,
): string | null {
  const value = getExtendedTimeInput(inputId)
  return store({ position, inputId, targetField, label, mandatory, value, check: checkFloat(extendedTimeDecimals) })
}

export function submitFloatInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  decimals: number,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  const value = getFloatInput(inputId, decimals)
  return store({ position, inputId, targetField, label, mandatory, value, check: checkFloat(decimals) })
}

export function submitCurrencyInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  return submitFloatInput(position, inputId, targetField, localizationData.currencyDecimals, label, mandatory)
}

export function submitIntegerInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
  min?: Maybe<number>,
  max?: Maybe<number>,
): string | null {
  const check = (value: number) => (Number.isNaN(value) ? invalidInteger() : limitProblem(value, min, max))
  return store({ position, inputId, targetField, label, mandatory, value: getIntegerInput(inputId), check })
}

export function submitTextInput(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  return store({ position, inputId, targetField, label, mandatory, value: textOf(inputId) || null })
}

/** The chosen text as it is, with its blanks. */
export function submitStringSel(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  return store({ position, inputId, targetField, label, mandatory, value: inputElement(inputId)?.value || null })
}

/** The number of an option; -1 is no choice. */
const chosen = (value: number): number | null => (Number.isNaN(value) || value === -1 ? null : value)

export function submitIntSel(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  return store({ position, inputId, targetField, label, mandatory, value: chosen(getIntSel(inputId)) })
}

export function submitFloatSel(
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  mandatory?: Mandatory,
): string | null {
  const value = chosen(Number.parseFloat(inputElement(inputId)?.value ?? ''))
  return store({ position, inputId, targetField, label, mandatory, value })
}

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
