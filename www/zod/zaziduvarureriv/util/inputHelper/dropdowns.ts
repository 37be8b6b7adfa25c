import { separator } from '../../../global/inputFields/dropdowns.ts'
import type { Markup } from '../../../global/markup.ts'
import type { DropdownEntry, FieldValue, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { common } from './commonFields.ts'
import { isSet, type Flag } from './elements.ts'
import { row } from './entries.ts'

export const { createDropdown, createDropdownInput, createTextDropdown } = common.dropdowns

/** A select of plain values, each its own label; null stands for nothing chosen. */
export function createDropdownMeasures(
  id: string,
  cssClass: Maybe<string>,
  value: FieldValue,
  entries: readonly Maybe<string | number>[],
  mandatory?: Flag,
  disabled?: Flag,
  defaultValue?: Maybe<string | number>,
  suppressDefault?: Flag,
): Markup {
  const pairs = entries.map((entry): DropdownEntry => {
    if (!isSet(entry)) return [defaultValue ?? '', null]
    return [entry, entry === separator ? 20 : entry]
  })
  return createDropdown(id, cssClass, value, pairs, mandatory, disabled, defaultValue, suppressDefault)
}

export function createDropdownInputMeasures(
  id: string,
  label: Maybe<MessageString>,
  entries: readonly Maybe<string | number>[],
  nullValue: Maybe<string | number>,
  value: FieldValue,
  mandatory?: Flag,
  disabled?: Flag,
  addCss?: Maybe<string>,
  suppressDefault?: Flag,
): Markup {
  const dropdown = createDropdownMeasures(id, addCss, value, entries, mandatory, disabled, nullValue, suppressDefault)
  return row(id, label, mandatory, disabled, null, dropdown)
}
