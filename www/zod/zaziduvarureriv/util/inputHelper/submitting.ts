import type { Submitter } from '../../../global/inputFields/submitting.ts'
import type { Maybe } from '../../model/records.ts'
import type { DisplayUnits, SaveUnits } from '../formattingHelper.ts'
import { common } from './commonFields.ts'
import { formatting } from './elements.ts'
import { extendedTimeDecimals } from './problems.ts'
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

const { checkFloat, submitter } = common.submitSteps

interface TimeUnits {
  lacquer?: Maybe<boolean>
  saveUnits?: Maybe<SaveUnits>
  displayUnits?: Maybe<DisplayUnits>
}

export const submitTimeInput: Submitter<TimeUnits> = (position, inputId, targetField, label, options = {}) => {
  const { lacquer, saveUnits, displayUnits } = options
  const { decimals } = formatting()._getConversionData(lacquer, saveUnits, displayUnits)
  const submit = submitter((id) => getTimeInput(id, lacquer, saveUnits, displayUnits), checkFloat(decimals))
  return submit(position, inputId, targetField, label, options)
}

export const submitExtendedTimeInput: Submitter = submitter(getExtendedTimeInput, checkFloat(extendedTimeDecimals))
