/** Decides whether the rates may leave the page. The caller has read the form back into the record. */
import { message } from '../../global/zavInstance.ts'
import type { CostRateData } from './base/records.ts'
import { collectErrors } from './validator/errors.ts'
import { findErrorField, handleErrorField, resetInputFields } from './validator/marks.ts'
import { createErrorMessages } from './validator/messages.ts'

/** `noRules` asks only for the mandatory values; `silent` marks nothing; `showInfoBox` also lists the messages. */
function validate(data: CostRateData, noRules = false, silent = false, showInfoBox = false): boolean {
  const chapters: string[] = []
  const errors = collectErrors(data, chapters, noRules)
  if (errors.length > 0 && silent) return false
  resetInputFields(chapters)
  if (errors.length === 0) return true
  const elements: string[] = []
  const messages = createErrorMessages(errors, { elements })
  handleErrorField(elements, messages)
  findErrorField(elements)
  if (showInfoBox) {
    zavInstance.showExceptions([], message('common.lbl.statusBarHeaderValidationError'))
    const fields = elements.map((id) => document.getElementById(id) ?? undefined)
    zavInstance.formatErrorMessages(
      null,
      messages.map((text, index) => ({ message: text, element: fields[index] })),
    )
  }
  return false
}

export const validator = { validate, collectErrors, createErrorMessages }

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.validator': typeof validator
  }
}
