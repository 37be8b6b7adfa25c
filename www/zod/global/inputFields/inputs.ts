import { markup, type Markup } from '../markup.ts'
import { controlsOf, isTicked, type Checkbox, type Info } from './controls.ts'
import { classNames, flagAttribute, sameValue, type Flag } from './elements.ts'
import type { FieldHost, FieldValue, Maybe, MessageString } from './host.ts'
import { rowWriterOf } from './rows.ts'

type Label = Maybe<MessageString>
type Text = Maybe<string>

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

/** Controls in their rows. */
export function inputsOf(host: FieldHost) {
  const { classOf, formatting } = host
  const { checkboxButton, floatInput, integerInput, nativeCheckbox, textInput } = controlsOf(host)
  const row = rowWriterOf(host)

  /** `onclick` is what `action` gives; without it the caller binds the click. */
  function createButton(
    id: string,
    label: Label,
    btnLabel: MessageString,
    onclick?: Maybe<Markup>,
    disabled?: Flag,
  ): Markup {
    const text = formatting().formatMessageEscaped(btnLabel)
    const button = markup`<button type="button" id="${id}" class="${classOf('ExtSelBtn')}"${onclick}${flagAttribute('disabled', disabled)}>${text}</button>`
    return row(id, label, false, false, null, button)
  }

  function createCheckbox(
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

  function createCheckboxButton(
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

  const createIntCheckbox = intCheckbox(nativeCheckbox)
  const createIntCheckboxButton = intCheckbox(checkboxButton)

  function createTextInput(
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

  const createIntegerInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, cssClass, min, max) => {
    const control = integerInput({ id, value, mandatory, disabled, cssClass, min, max })
    return row(id, label, mandatory, disabled, unit, control)
  }

  function createFloatInput(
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

  const createCurrencyInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, ...more) => {
    const { currency, currencyDecimals } = host.notation
    return createFloatInput(id, label, currencyDecimals, value, mandatory, disabled, unit ?? currency, ...more)
  }

  const createPercInput: NumberBuilder = (id, label, value, mandatory, disabled, unit, addCss, ...limits) => {
    const cssClass = classNames(classOf('ExtSelPercentage'), addCss)
    return createFloatInput(id, label, host.percentageDecimals(), value, mandatory, disabled, unit, cssClass, ...limits)
  }

  return {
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
  }
}
