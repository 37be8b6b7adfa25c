import type { Markup } from '../../../global/markup.ts'
import type { DropdownEntry, FieldValue, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { createDropdown } from './dropdowns.ts'
import type { Flag } from './elements.ts'
import { inRow } from './entries.ts'

export type Label = Maybe<MessageString>

export interface Selection {
  id: string
  label: Label
  value: FieldValue
  entries: DropdownEntry[]
  cssClass: string
  mandatory?: Flag
  disabled?: Flag
  defaultValue?: Maybe<string | number>
}

export const selection = ({ id, label, value, entries, cssClass, ...options }: Selection): Markup => {
  const { mandatory, disabled, defaultValue } = options
  return inRow(id, label, mandatory, createDropdown(id, cssClass, value, entries, mandatory, disabled, defaultValue))
}

/** A builder of selections that differ in nothing but what they are called with. */
export const selectionOf =
  (cssClass: string, defaultValue: number | undefined, entries: () => DropdownEntry[]) =>
  (id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup =>
    selection({ id, label, value, entries: entries(), cssClass, mandatory, defaultValue })
