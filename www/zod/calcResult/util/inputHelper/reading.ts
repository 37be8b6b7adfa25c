/** Reads a form into a record, and collects what is wrong in it. */
import type { Submitter } from '../../../global/inputFields/submitting.ts'
import { common } from './commonFields.ts'
import { settings } from './settings.ts'

/**
 * Drops whatever an earlier batch has left.
 */
export function startBatchValidation(): void {
  settings.errors = []
}

/**
 * This is the live list, not a copy, and null when no batch is running.
 */
export const getValidationErrors = (): string[] | null => settings.errors

/**
 * Collecting stops here; a second call returns null.
 */
export function endBatchValidation(): string[] | null {
  const { errors } = settings
  settings.errors = null
  return errors
}

/**
 * Fixed, whatever `percentageDecimalPlaces` the host has set.
 */
const acceptedPercentageDecimals = 2

/**
 * `decimals` follows the spread, so a caller's options can't change it.
 */
export const submitPercInput: Submitter = (position, inputId, targetField, label, options) =>
  common.submitters.submitFloatInput(position, inputId, targetField, label, {
    ...options,
    decimals: acceptedPercentageDecimals,
  })

export const getPercInput = (inputId: string): number | null =>
  common.getters.getFloatInput(inputId, acceptedPercentageDecimals)
