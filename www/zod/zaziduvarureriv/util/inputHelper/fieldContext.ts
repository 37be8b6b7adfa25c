/*
 * Builds the context that the callbacks of field descriptors work with: the position, the shared
 * data and a way to ask for other fields. A field asked for by name is read from the page if it
 * has a row there, otherwise its starting value is worked out from the position.
 */
import { use } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { FieldContext, FieldDescriptor, FieldOptions, FieldValue } from '../../model/fields.ts'
import { layoutData } from '../../model/layoutData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { descriptorOf, initialValue } from './descriptors.ts'
import { formatting } from './elements.ts'
import { fieldTypes } from './fieldTypes.ts'

/** The typed value of a field that is on the page. */
export const getFieldValue = (
  prefix: string,
  fieldName: string,
  fieldData: FieldDescriptor,
  context: FieldContext,
): FieldValue => fieldTypes[fieldData.type]?.read(prefix + fieldName, fieldData, context) ?? null

export function getContext(
  fieldName: string,
  prefix: string,
  pos: RepairPosition,
  options: FieldOptions = {},
): FieldContext {
  const { part, relatedPositions } = options
  // An unknown name is treated as a hint, so callbacks find fieldData in any case. The shared data
  // stand behind the options and can't be replaced by them.
  const context: FieldContext = {
    fieldName,
    fieldData: descriptorOf(fieldName) ?? { type: 'hint' },
    prefix,
    pos,
    ...options,
    value: pos[fieldName] as FieldValue,
    vehicleDependentData,
    configurationData,
    activityRelatedData,
    positionsData,
    localizationData,
    layoutData,
    inputHelper: use('zod.util.inputHelper'),
    formattingHelper: formatting(),
    // Looked up anew at each call. A hidden row still counts as rendered.
    isFieldRendered: (name) => document.getElementById(`${prefix}${name}Row`) !== null,
    getFieldValue(name) {
      const descriptor = descriptorOf(name)
      if (!descriptor) return null
      if (context.isFieldRendered(name)) return getFieldValue(prefix, name, descriptor, context)
      // Another field gets a context of its own with the same part and related positions, but
      // without marks such as mandatory or disabled, which belong to the asking field.
      const asked = name === fieldName ? context : getContext(name, prefix, pos, { part, relatedPositions })
      return initialValue(asked) ?? null
    },
  }
  return context
}
