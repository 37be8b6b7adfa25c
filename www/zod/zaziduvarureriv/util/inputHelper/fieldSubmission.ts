import { configurationData } from '../../model/configurationData.ts'
import type { FieldContext, FieldDescriptor, FieldOptions, FieldValue } from '../../model/fields.ts'
import type { RepairPosition } from '../../model/records.ts'
import { descriptorOf, labelOf } from './descriptors.ts'
import { isSet, rowOf } from './elements.ts'
import { getContext, getFieldValue } from './fieldContext.ts'
import { fieldTypes } from './fieldTypes.ts'
import { isDisabled, isMandatory, setInvalid } from './marks.ts'
import { errorText, limitProblem, missingValue, report, type Problem } from './problems.ts'

function findProblem(value: FieldValue, fieldData: FieldDescriptor, context: FieldContext): Problem | string | null {
  if (typeof value === 'number') {
    if (Number.isNaN(value))
      return fieldTypes[fieldData.type]?.unreadable?.(context.prefix + context.fieldName, fieldData, context) ?? null
    return limitProblem(
      value,
      fieldData.min ?? fieldData.getMin?.(context),
      fieldData.max ?? fieldData.getMax?.(context),
    )
  }
  const { maxLen } = fieldData
  const isTooLong = typeof value === 'string' && isSet(maxLen) && value.length > maxLen
  return isTooLong ? ['zozavarudu.lbl.msgErrorTooLong', [maxLen]] : null
}

/** What is wrong with a value, as a text for the user; a missing value is no error here. */
export function validateField(value: FieldValue, fieldData: FieldDescriptor, context: FieldContext): string | null {
  const problem = findProblem(value, fieldData, context)
  if (!problem) return null
  return errorText(labelOf(context), typeof problem === 'string' ? [`*${problem}`] : problem)
}

/**
 * Checks a field and stores its value. A disabled field stores null, unless it stores by itself. The result is the error text, which
 * also joins an open batch; the position keeps its value then.
 */
export function submitField(
  fieldName: string,
  prefix: string,
  pos: RepairPosition,
  { part, relatedPositions }: Pick<FieldOptions, 'part' | 'relatedPositions'> = {},
): string | null {
  const descriptor = descriptorOf(fieldName)
  // In a read-only calculation every field is disabled, and would be emptied.
  if (!descriptor || configurationData.readOnly) return null
  const id = prefix + fieldName
  const disabled = isDisabled(id)
  const mandatory = isMandatory(id)
  const context = getContext(fieldName, prefix, pos, { part, relatedPositions, mandatory, disabled })
  const isMissing = descriptor.checkRender && !descriptor.checkRender(context)
  if (isMissing && !descriptor.submit) return null

  const row = rowOf(id)
  context.hidden = row !== null && getComputedStyle(row).display === 'none'
  if (descriptor.checkSubmit && !descriptor.checkSubmit(context)) return null

  const isIgnored = isMissing || (disabled && !descriptor.submit)
  context.value = isIgnored ? null : getFieldValue(prefix, fieldName, descriptor, context)
  context.error = disabled ? null : findError(context)
  if (context.error) report(context.error)
  setInvalid(id, Boolean(context.error))
  if (context.error) return context.error

  if (descriptor.submit) descriptor.submit(context)
  else if (descriptor.field !== undefined) pos[descriptor.field] = context.value
  return null
}

function findError(context: FieldContext): string | null {
  const { value, mandatory, fieldData } = context
  if (mandatory && !isSet(value))
    return fieldData.getMissingText?.(context) ?? errorText(labelOf(context), missingValue)
  return validateField(value, fieldData, context)
}
