/*
 * Turns search tree fields into the replace operations that store them: the code and text of a
 * chosen option, but only the text for a flat field.
 */
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { OptionField } from './optionField.ts'

export const getPatchArrayFromFieldModel = (field: OptionField): PatchOperation[] => [
  ...(field.isFlat() ? [] : [replaceOperation(field.getCodePath(), field.getSelectedKey())]),
  replaceOperation(field.getValuePath(), field.getStoredText()),
]

export const getPatchArrayFromFieldsModel = (fields: OptionField[]): PatchOperation[] =>
  fields.flatMap(getPatchArrayFromFieldModel)
