/** Reads a form into a record, and collects what is wrong in it. */
import { textOf } from '../../../global/inputFields/elements.ts'
import type { Submitter } from '../../../global/inputFields/submitting.ts'
import { common } from './commonFields.ts'
import { settings } from './settings.ts'

export function startBatchValidation(): void {
  settings.errors = []
}

export const getValidationErrors = (): string[] | null => settings.errors

export function endBatchValidation(): string[] | null {
  const { errors } = settings
  settings.errors = null
  return errors
}

/** A lone minus sign says "none", which also a mandatory field takes for an answer. */
export const submitFloatInput: typeof common.submitters.submitFloatInput = (
  position,
  inputId,
  targetField,
  label,
  options,
) => {
  const mandatory = textOf(inputId) === '-' ? false : options.mandatory
  return common.submitters.submitFloatInput(position, inputId, targetField, label, { ...options, mandatory })
}

export const submitCurrencyInput: Submitter = (position, inputId, targetField, label, options) =>
  submitFloatInput(position, inputId, targetField, label, { ...options, decimals: settings.currencyDecimals })

const acceptedPercentageDecimals = 2

export const submitPercInput: Submitter = (position, inputId, targetField, label, options) =>
  submitFloatInput(position, inputId, targetField, label, { ...options, decimals: acceptedPercentageDecimals })

export const getPercInput = (inputId: string): number | null =>
  common.getters.getFloatInput(inputId, acceptedPercentageDecimals)
