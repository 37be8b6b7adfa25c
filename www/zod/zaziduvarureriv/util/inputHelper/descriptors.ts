import { use } from '../../../modules.ts'
import type { FieldContext, FieldDescriptor, FieldValue, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'

/** The catalogue also holds operations; they are no fields. */
export function descriptorOf(fieldName: string): FieldDescriptor | null {
  const catalogue: object = use('zod.model.commonFieldData')
  const entry: unknown = Object.hasOwn(catalogue, fieldName) ? catalogue[fieldName as keyof typeof catalogue] : null
  return typeof entry === 'object' ? (entry as FieldDescriptor | null) : null
}

/** The name of the field at this position. */
export const labelOf = (context: FieldContext): Maybe<MessageString> =>
  context.fieldData.getLabel?.(context) ?? context.fieldData.label

const storedValue = ({ pos, fieldData }: FieldContext): FieldValue =>
  fieldData.field === undefined ? null : (pos[fieldData.field] as FieldValue)

/** The value that a field starts with. */
export const initialValue = (context: FieldContext): FieldValue =>
  context.fieldData.getValue ? context.fieldData.getValue(context) : storedValue(context)

export const hasInfo = (context: FieldContext): boolean => {
  const { showInfo } = context.fieldData
  return showInfo === true || Boolean(showInfo?.(context))
}
