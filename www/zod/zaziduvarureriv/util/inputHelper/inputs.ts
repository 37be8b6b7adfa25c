import { markup, type Markup } from '../../../global/markup.ts'
import type { FieldValue, MessageString } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import {
  checkboxButton,
  floatInput,
  integerInput,
  isTicked,
  nativeCheckbox,
  textInput,
  timeInput,
  type Info,
} from './controls.ts'
import { classNames, flagAttribute, formatting, sameValue, type Flag } from './elements.ts'
import { createDefaultLabel, endInputRow, startInputRow } from './rows.ts'

/** Decimals of every percentage input. */
export const percentageDecimalPlaces = 2

type Label = Maybe<MessageString>
type Text = Maybe<string>

const checkboxRow = (id: string, label: Label, disabled: Flag, content: Markup): Markup =>
  markup`${startInputRow(id, label, false, disabled)}${content}${endInputRow()}`

/** The caller binds the click; there is no script to hand in. */
export function createButton(
  id: string,
  label: Label,
  btnLabel: MessageString,
  _onclick?: null,
  disabled?: Flag,
): Markup {
  const text = formatting().formatMessageEscaped(btnLabel)
  const button = markup`<button type="button" id="${id}" class="zidAdExtSelBtn"${flagAttribute('disabled', disabled)}>${text}</button>`
  return checkboxRow(id, label, false, button)
}

export function createCheckbox(
  id: string,
  label: Label,
  checked?: FieldValue,
  disabled?: Flag,
  info?: Info,
  inline?: Flag,
): Markup {
  const checkbox = nativeCheckbox({ id, ticked: isTicked(checked), disabled, info })
  return inline ? checkbox : checkboxRow(id, label, disabled, checkbox)
}

export function createIntCheckbox(
  id: string,
  label: Label,
  value?: FieldValue,
  disabled?: Flag,
  info?: Info,
  _off?: Maybe<number>,
  on?: Maybe<number>,
): Markup {
  return checkboxRow(id, label, false, nativeCheckbox({ id, ticked: sameValue(value, on ?? 1), disabled, info }))
}

export function createCheckboxButton(
  id: string,
  label: Label,
  checked?: FieldValue,
  disabled?: Flag,
  info?: Info,
  inline?: Flag,
  addClass?: Text,
): Markup {
  const button = checkboxButton({ id, ticked: isTicked(checked), disabled, info, cssClass: addClass })
  return inline ? button : checkboxRow(id, label, disabled, button)
}

export function createIntCheckboxButton(
  id: string,
  label: Label,
  value?: FieldValue,
  disabled?: Flag,
  info?: Info,
  _off?: Maybe<number>,
  on?: Maybe<number>,
): Markup {
  return checkboxRow(id, label, false, checkboxButton({ id, ticked: sameValue(value, on ?? 1), disabled, info }))
}

export function createTextInput(
  id: string,
  label: Label,
  value?: FieldValue,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addClass?: Text,
  maxLength?: Maybe<number>,
): Markup {
  const control = textInput({ id, value, mandatory, disabled, cssClass: addClass, maxLength })
  return markup`${startInputRow(id, label, mandatory, disabled, unit)}${control}${endInputRow()}`
}

export function createIntegerInput(
  id: string,
  label: Label,
  value?: Maybe<number | string>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addCss?: Text,
  min?: Maybe<number>,
  max?: Maybe<number>,
): Markup {
  const control = integerInput({ id, value, mandatory, disabled, cssClass: addCss, min, max })
  return markup`${startInputRow(id, label, mandatory, disabled, unit)}${control}${endInputRow()}`
}

export function createFloatInput(
  id: string,
  label: Label,
  decimals: number,
  value?: Maybe<number | string>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addCss?: Text,
  min?: Maybe<number>,
  max?: Maybe<number>,
  step?: Maybe<number>,
  appendix?: Maybe<Markup>,
): Markup {
  const control = floatInput({ id, decimals, value, mandatory, disabled, cssClass: addCss, min, max, step })
  return markup`${startInputRow(id, label, mandatory, disabled, unit)}${control}${appendix}${endInputRow()}`
}

export function createCurrencyInput(
  id: string,
  label: Label,
  value?: Maybe<number | string>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addCss?: Text,
  min?: Maybe<number>,
  max?: Maybe<number>,
): Markup {
  const { currency, currencyDecimals } = localizationData
  return createFloatInput(id, label, currencyDecimals, value, mandatory, disabled, unit ?? currency, addCss, min, max)
}

export function createPercInput(
  id: string,
  label: Label,
  value?: Maybe<number | string>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addCss?: Text,
  min?: Maybe<number>,
  max?: Maybe<number>,
): Markup {
  const cssClass = classNames('zidAdExtSelPercentage', addCss)
  return createFloatInput(id, label, percentageDecimalPlaces, value, mandatory, disabled, unit, cssClass, min, max)
}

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
  return markup`${startInputRow(id, label, mandatory, disabled, unit)}${control}${appendix}${endInputRow()}`
}
