import type { Markup } from '../../../global/markup.ts'
import type { MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { common } from './commonFields.ts'
import { timeInput } from './controls.ts'
import type { Flag } from './elements.ts'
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

type Label = Maybe<MessageString>
type Text = Maybe<string>

/** One time in the units that the user works with. */
export function createTimeInput(
  id: string,
  label: Label,
  value?: Maybe<number>,
  mandatory?: Flag,
  unit?: Text,
  _inputPrefix?: Text,
  disabled?: Flag,
  defaultLabel?: Maybe<boolean>,
  addCss?: Text,
): Markup {
  const control = timeInput({ id, value, mandatory, disabled, cssClass: addCss })
  const appendix = label && defaultLabel === true && createDefaultLabel(id)
  return row(id, label, mandatory, disabled, unit, control, appendix)
}
