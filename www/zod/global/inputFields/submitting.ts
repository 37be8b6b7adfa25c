import { inputElement, isSet, textOf } from './elements.ts'
import type { FieldHost, FieldValue, Maybe, MessageString } from './host.ts'
import { marksOf } from './marks.ts'
import { limitProblem, missingValue, problemsOf, type Problem } from './problems.ts'
import { gettersOf } from './reading.ts'

/**
 * Submitters: check an input and write its value into a member of a record. The result is the error text, which also joins an open
 * batch, or null. After an error the member keeps its value.
 */
export type TargetRecord = Record<string, unknown>

interface SubmitOptions {
  /** Without it the field's own mark counts. */
  mandatory?: Maybe<boolean>
}

/** How submitters are called; some take more options. */
export type Submitter<Options = unknown> = (
  position: TargetRecord,
  inputId: string,
  targetField: string,
  label: MessageString,
  options?: SubmitOptions & Options,
) => string | null

interface Limits {
  min?: Maybe<number>
  max?: Maybe<number>
}

/** What submitters are made of. */
export function submitStepsOf(host: FieldHost) {
  const { errorText, report } = problemsOf(host)
  const { isMandatory } = marksOf(host)

  /** Stores what `read` gives: null for an empty input. */
  const submitter =
    (read: (inputId: string) => FieldValue, check?: (value: number, inputId: string) => Problem | null): Submitter =>
    (position, inputId, targetField, label, { mandatory } = {}) => {
      const value = read(inputId)
      const isMissing = !isSet(value) && (mandatory ?? isMandatory(inputId))
      const problem = isMissing ? missingValue : typeof value === 'number' && check ? check(value, inputId) : null
      if (problem) return report(errorText(label, problem))
      position[targetField] = value
      return null
    }

  return { submitter }
}

export function submittersOf(host: FieldHost) {
  const { submitter } = submitStepsOf(host)
  const { getFloatInput, getIntegerInput, getIntSel } = gettersOf(host)
  const { floatProblem } = problemsOf(host)

  function submitFloatInput(
    position: TargetRecord,
    inputId: string,
    targetField: string,
    label: MessageString,
    { decimals, min, max, ...options }: SubmitOptions & Limits & { decimals: number },
  ): string | null {
    const submit = submitter(
      (id) => getFloatInput(id, decimals),
      (value, id) => floatProblem(id, decimals) ?? limitProblem(value, min, max),
    )
    return submit(position, inputId, targetField, label, options)
  }

  const submitCurrencyInput: Submitter<Limits> = (position, inputId, targetField, label, options) =>
    submitFloatInput(position, inputId, targetField, label, { ...options, decimals: host.notation.currencyDecimals })

  const submitIntegerInput: Submitter<Limits> = (position, inputId, targetField, label, options = {}) => {
    const { min, max } = options
    const check = (value: number) => floatProblem(inputId, 0) ?? limitProblem(value, min, max)
    return submitter(getIntegerInput, check)(position, inputId, targetField, label, options)
  }

  const submitTextInput: Submitter = submitter((id) => textOf(id) || null)

  /** The chosen text as it is, with its blanks. */
  const submitStringSel: Submitter = submitter((id) => inputElement(id)?.value || null)

  /** The number of an option; -1 is no choice. */
  const chosen = (value: number): number | null => (Number.isNaN(value) || value === -1 ? null : value)

  const submitIntSel: Submitter = submitter((id) => chosen(getIntSel(id)))
  const submitFloatSel: Submitter = submitter((id) => chosen(Number.parseFloat(inputElement(id)?.value ?? '')))

  const isTicked = (inputId: string): boolean | undefined =>
    (document.getElementById(inputId) as HTMLInputElement | null)?.checked

  /** A checkbox that isn't on the page leaves the member without a value. */
  function submitCheckbox(position: TargetRecord, inputId: string, targetField: string, _label?: MessageString): null {
    position[targetField] = isTicked(inputId)
    return null
  }

  function submitIntCheckbox(
    position: TargetRecord,
    inputId: string,
    targetField: string,
    _label: MessageString,
    { off, on }: { off: number; on: number },
  ): null {
    position[targetField] = isTicked(inputId) ? on : off
    return null
  }

  return {
    submitFloatInput,
    submitCurrencyInput,
    submitIntegerInput,
    submitTextInput,
    submitStringSel,
    submitIntSel,
    submitFloatSel,
    submitCheckbox,
    submitIntCheckbox,
  }
}
