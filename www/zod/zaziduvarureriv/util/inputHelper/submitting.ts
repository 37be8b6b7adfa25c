/*
 * Submits typed values to a target field. The plain kinds are taken ready-made from the shared
 * submitters. The two kinds of time are put together here from a reader and a check, which
 * submitter turns into a function that takes the same arguments as the exported one.
 */
import type { Submitter } from '../../../global/inputFields/submitting.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { common } from './commonFields.ts'
import { extendedTimeProblem, limitProblem, timeProblem } from './problems.ts'
import { getExtendedTimeInput, getTimeInput } from './reading.ts'

export type { TargetRecord } from '../../../global/inputFields/submitting.ts'

export const {
  submitFloatInput,
  submitCurrencyInput,
  submitIntegerInput,
  submitTextInput,
  submitStringSel,
  submitIntSel,
  submitFloatSel,
  submitCheckbox,
  submitIntCheckbox,
} = common.submitters

const { submitter } = common.submitSteps

interface TimeUnits {
  lacquer?: Maybe<boolean>
  saveUnits?: Maybe<SaveUnits>
  displayUnits?: Maybe<DisplayUnits>
}

export const submitTimeInput: Submitter<TimeUnits> = (position, inputId, targetField, label, options = {}) => {
  const { lacquer, saveUnits, displayUnits } = options
  // Built anew on each call, because reader and check must use the same units. Only NaN counts as
  // a problem here; null passes this check.
  const submit = submitter(
    (id) => getTimeInput(id, lacquer, saveUnits, displayUnits),
    (time, id) => (Number.isNaN(time) ? timeProblem(id, lacquer, saveUnits, displayUnits) : null),
  )
  return submit(position, inputId, targetField, label, options)
}

export const submitExtendedTimeInput: Submitter<{ min?: Maybe<number> }> = (
  position,
  inputId,
  targetField,
  label,
  options,
) => {
  const { min } = options ?? {}
  // The text is checked first: only when it shows no problem are the hours held against min.
  const check = (hours: number, id: string) => extendedTimeProblem(id) ?? limitProblem(hours, min, null)
  return submitter(getExtendedTimeInput, check)(position, inputId, targetField, label, options)
}
