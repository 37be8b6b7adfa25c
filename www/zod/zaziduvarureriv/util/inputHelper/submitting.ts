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
