import type { DropdownOptions } from '../../../global/inputFields/dropdowns.ts'
import type { Markup } from '../../../global/markup.ts'
import type { DropdownEntry, FieldValue, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { createDropdown } from './dropdowns.ts'
import { isSet, type Flag } from './elements.ts'
import { row } from './entries.ts'

export type Label = Maybe<MessageString>

/** What every selection is told; some take more. */
export interface SelectionOptions {
  value?: FieldValue
  mandatory?: Flag
}

/** A selection stands in a row when it has a label, else alone. */
export function selection(id: string, label: Label, options: DropdownOptions): Markup {
  const select = createDropdown(id, options)
  return isSet(label) ? row(id, label, { mandatory: options.mandatory }, select) : select
}

/** A builder of selections that differ in nothing but what they are called with. */
export const selectionOf =
  (cssClass: string, defaultValue: number | undefined, entries: () => DropdownEntry[]) =>
  (id: string, label: Label, { value, mandatory }: SelectionOptions = {}): Markup =>
    selection(id, label, { value, mandatory, entries: entries(), cssClass, defaultValue })
