/*
 * Passes on the shared dropdown builders and adds two variants for plain values, which are first
 * turned into pairs of value and label.
 */
import { separator, type DropdownOptions } from '../../../global/inputFields/dropdowns.ts'
import type { Markup } from '../../../global/markup.ts'
import type { DropdownEntry, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { common } from './commonFields.ts'
import { isSet } from './elements.ts'

export const { createDropdown, createDropdownInput, createTextDropdown } = common.dropdowns

/** Each value is its own label; null stands for nothing chosen. */
interface MeasuresOptions extends Omit<DropdownOptions, 'entries'> {
  entries: readonly Maybe<string | number>[]
}

const withLabels = ({ entries, ...choice }: MeasuresOptions): DropdownOptions => ({
  ...choice,
  entries: entries.map((entry): DropdownEntry => {
    // The empty entry carries the default as its value: with a default of -1, null and 5 become
    // [-1, null] and [5, 5].
    if (!isSet(entry)) return [choice.defaultValue ?? '', null]
    // A separator keeps its value but gets the label 20 instead of itself.
    return [entry, entry === separator ? 20 : entry]
  }),
})

/** A select of plain values. */
export const createDropdownMeasures = (id: string, choice: MeasuresOptions): Markup =>
  createDropdown(id, withLabels(choice))

export const createDropdownInputMeasures = (id: string, label: Maybe<MessageString>, choice: MeasuresOptions): Markup =>
  createDropdownInput(id, label, withLabels(choice))
