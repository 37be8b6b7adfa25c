import type { Labelled } from '../../../global/inputFields/inputs.ts'
import type { Markup } from '../../../global/markup.ts'
import type { MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { common } from './commonFields.ts'
import { timeInput, type TimeInput } from './controls.ts'
import { row } from './entries.ts'
import { createDefaultLabel } from './rows.ts'

export { percentageDecimalPlaces } from './commonFields.ts'

export const {
  createButton,
  createCheckbox,
  createCheckboxButton,
  createIntCheckbox,
  createIntCheckboxButton,
  createTextInput,
  createIntegerInput,
  createFloatInput,
  createCurrencyInput,
  createPercInput,
} = common.inputs

interface TimeOptions extends Labelled<TimeInput> {
  /** Adds the empty text that is filled later, when there is a label. */
  defaultLabel?: Maybe<boolean>
}

/** One time in the units that the user works with. */
export function createTimeInput(
  id: string,
  label: Maybe<MessageString>,
  { defaultLabel, ...options }: TimeOptions = {},
): Markup {
  const appendix = label && defaultLabel === true && createDefaultLabel(id)
  return row(id, label, options, timeInput({ id, ...options }), appendix)
}
