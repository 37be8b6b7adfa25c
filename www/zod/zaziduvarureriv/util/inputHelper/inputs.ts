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
  type Checkbox,
  type Info,
} from './controls.ts'
import { classNames, flagAttribute, formatting, sameValue, type Flag } from './elements.ts'
import { row } from './entries.ts'
import { createDefaultLabel } from './rows.ts'

/** Decimals of every percentage input. */
export const percentageDecimalPlaces = 2

type Label = Maybe<MessageString>
type Text = Maybe<string>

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
  return row(id, label, false, false, null, button)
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
  return inline ? checkbox : row(id, label, false, disabled, null, checkbox)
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
  return inline ? button : row(id, label, false, disabled, null, button)
}

const intCheckbox =
  (draw: (checkbox: Checkbox) => Markup) =>
  (
    id: string,
    label: Label,
    value?: FieldValue,
    disabled?: Flag,
    info?: Info,
    _off?: Maybe<number>,
    on?: Maybe<number>,
  ): Markup =>
    row(id, label, false, false, null, draw({ id, ticked: sameValue(value, on ?? 1), disabled, info }))

export const createIntCheckbox = intCheckbox(nativeCheckbox)
export const createIntCheckboxButton = intCheckbox(checkboxButton)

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
  return row(id, label, mandatory, disabled, unit, control)
}

type NumberBuilder = (
  id: string,
  label: Label,
  value?: Maybe<number | string>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Text,
  addCss?: Text,
  min?: Maybe<number>,
  max?: Maybe<number>,
) => Markup

export const createIntegerInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, cssClass, min, max) => {
  const control = integerInput({ id, value, mandatory, disabled, cssClass, min, max })
  return row(id, label, mandatory, disabled, unit, control)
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
  return row(id, label, mandatory, disabled, unit, control, appendix)
}

export const createCurrencyInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, ...more) => {
  const { currency, currencyDecimals } = localizationData
  return createFloatInput(id, label, currencyDecimals, value, mandatory, disabled, unit ?? currency, ...more)
}

export const createPercInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, addCss, ...limits) => {
  const cssClass = classNames('zidAdExtSelPercentage', addCss)
  return createFloatInput(id, label, percentageDecimalPlaces, value, mandatory, disabled, unit, cssClass, ...limits)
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
  return row(id, label, mandatory, disabled, unit, control, appendix)
}
