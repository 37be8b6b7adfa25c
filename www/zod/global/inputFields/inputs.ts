/*
 * Builds form controls as markup, mostly wrapped in a row with label, unit and marks. `inputsOf`
 * is given a host, gets the bare controls from `controlsOf` and the row writer from `rowWriterOf`,
 * and joins both in functions that take an id, a label and the remaining options. Currency and
 * percentage inputs go through the float input. The checkbox builders come from two factories,
 * each of which is handed the way to draw.
 */
import { markup, type Markup } from '../markup.ts'
import {
  controlsOf,
  isTicked,
  type Checkbox,
  type Control,
  type FloatInput,
  type NumberInput,
  type TextInput,
} from './controls.ts'
import { classNames, flagAttribute, sameValue, type Flag } from './elements.ts'
import type { FieldHost, FieldValue, Maybe, MessageString } from './host.ts'
import { rowWriterOf } from './rows.ts'

type Label = Maybe<MessageString>

/** What the builder of a labelled input is told besides id and label: all that its control takes, and the unit. */
export type Labelled<Input extends Control> = Omit<Input, 'id'> & { unit?: Maybe<string> }

interface ButtonOptions {
  text: MessageString
  /** What `action` gives; without it the caller binds the click. */
  onclick?: Maybe<Markup>
  disabled?: Flag
}

type CheckboxLook = Pick<Checkbox, 'disabled' | 'info' | 'cssClass'>

interface CheckboxOptions extends CheckboxLook {
  checked?: FieldValue
  /** Without a row. */
  inline?: Flag
}

interface IntCheckboxOptions extends CheckboxLook {
  value?: FieldValue
  /** The value that ticks it. */
  on?: Maybe<number>
}

/** Controls in their rows: each is given its id, its label and an object with the rest. */
export function inputsOf(host: FieldHost) {
  // Both are called without `this`, so a host can't rely on it in them. `host.notation` is read at
  // each call instead, so a currency input follows a notation that was replaced.
  const { classOf, formatting } = host
  const { checkboxButton, floatInput, integerInput, nativeCheckbox, textInput } = controlsOf(host)
  const row = rowWriterOf(host)

  function createButton(id: string, label: Label, { text, onclick, disabled }: ButtonOptions): Markup {
    const content = formatting().formatMessageEscaped(text)
    // `onclick` stands directly behind the class because the markup of `action` brings its own
    // leading blank; null adds nothing.
    const button = markup`<button type="button" id="${id}" class="${classOf('ExtSelBtn')}"${onclick}${flagAttribute('disabled', disabled)}>${content}</button>`
    return row(id, label, {}, button)
  }

  const checkbox =
    (draw: (checkbox: Checkbox) => Markup) =>
    (id: string, label: Label, { checked, inline, ...look }: CheckboxOptions = {}): Markup => {
      const control = draw({ id, ticked: isTicked(checked), ...look })
      // Inline, the label goes unused. In a row, `disabled` is passed on so that the indicator
      // starts with the mark that `marksOf` reads later.
      return inline ? control : row(id, label, { disabled: look.disabled }, control)
    }

  // `on` falls back to 1 only when it is null or undefined, so a box with `on: 0` is compared with
  // 0.
  const intCheckbox =
    (draw: (checkbox: Checkbox) => Markup) =>
    (id: string, label: Label, { value, on, ...look }: IntCheckboxOptions = {}): Markup =>
      row(id, label, {}, draw({ id, ticked: sameValue(value, on ?? 1), ...look }))

  const createTextInput = (id: string, label: Label, options: Labelled<TextInput> = {}): Markup =>
    row(id, label, options, textInput({ id, ...options }))

  const createIntegerInput = (id: string, label: Label, options: Labelled<NumberInput> = {}): Markup =>
    row(id, label, options, integerInput({ id, ...options }))

  /** The appendix follows the input. */
  const createFloatInput = (
    id: string,
    label: Label,
    { appendix, ...options }: Labelled<FloatInput> & { appendix?: Maybe<Markup> },
  ): Markup => row(id, label, options, floatInput({ id, ...options }), appendix)

  function createCurrencyInput(id: string, label: Label, options: Labelled<NumberInput> = {}): Markup {
    const { currency, currencyDecimals: decimals } = host.notation
    // `decimals` stands behind the spread, so options can't override it. A missing unit becomes
    // the currency: with EUR the label ends in "(EUR)".
    return createFloatInput(id, label, { ...options, decimals, unit: options.unit ?? currency })
  }

  function createPercInput(id: string, label: Label, options: Labelled<NumberInput> = {}): Markup {
    // The caller's class is added to the percentage class and doesn't replace it.
    const cssClass = classNames(classOf('ExtSelPercentage'), options.cssClass)
    return createFloatInput(id, label, { ...options, decimals: host.percentageDecimals(), cssClass })
  }

  return {
    createButton,
    createCheckbox: checkbox(nativeCheckbox),
    createCheckboxButton: checkbox(checkboxButton),
    createIntCheckbox: intCheckbox(nativeCheckbox),
    createIntCheckboxButton: intCheckbox(checkboxButton),
    createTextInput,
    createIntegerInput,
    createFloatInput,
    createCurrencyInput,
    createPercInput,
  }
}
