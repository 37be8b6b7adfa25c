/** The bare controls, without their rows. */
import { attribute, markup, type Markup } from '../markup.ts'
import { classNames, flagAttribute, isSet, type Flag } from './elements.ts'
import type { FieldHost, FieldValue, Maybe } from './host.ts'

/** Text behind a checkbox; a plain text is never read as markup. */
type Info = Maybe<Markup | string>

export interface Control {
  id: string
  mandatory?: Flag
  disabled?: Flag
  cssClass?: Maybe<string>
}

export interface Checkbox extends Control {
  ticked: boolean
  info?: Info
}

interface Input extends Control {
  /** Marked as required while it has no value. */
  isMissing: boolean
  value: Markup | string
  /** Attributes of the kind of input. */
  extras: Markup
}

export interface TextInput extends Control {
  value?: FieldValue
  maxLength?: Maybe<number>
}

export interface NumberInput extends Control {
  value?: Maybe<number | string>
  min?: Maybe<number>
  max?: Maybe<number>
}

export interface FloatInput extends NumberInput {
  decimals: number
  step?: Maybe<number>
}

/** How many decimals an input takes. Its calculator writes as many. */
export const drawnWith = (decimals: number): Markup => attribute('data-decimals', decimals)

export const isTicked = (checked: FieldValue): boolean => Number(checked) === 1

export function controlsOf(host: FieldHost) {
  const { classOf, formatting, hasDecimalSign } = host

  const nativeCheckbox = ({ id, ticked, disabled, info }: Checkbox): Markup =>
    markup`<input type="checkbox" id="${id}" class="${classOf('ExtSelCheckbox')}"${flagAttribute('checked', ticked)}${flagAttribute(
      'disabled',
      disabled,
    )}><label for="${id}" class="${classOf('ExtSelCheckbox')}">\u00a0</label>${
      isSet(info) && markup`<label id="${id}info" for="${id}">${info}</label>`
    }`

  /** A button that stands for a checkbox. Whoever binds its click flips `data-checked`, and `aria-checked` for screen readers. */
  const checkboxButton = ({ id, ticked, disabled, info, cssClass }: Checkbox): Markup =>
    markup`<button type="button" id="${id}" class="${classNames(classOf('ExtSelCheckbox'), cssClass)}" data-checked="${
      ticked ? 1 : 0
    }" role="checkbox" aria-checked="${String(ticked)}"${flagAttribute('disabled', disabled)}></button>${
      isSet(info) && markup` <label id="${id}info" for="${id}" class="${classOf('CheckboxLabel')}">${info}</label>`
    }`

  /** An input that has a value is read-only instead of disabled, so that its text can still be selected and copied. */
  const input = ({ id, isMissing, value, mandatory, disabled, cssClass, extras }: Input): Markup =>
    markup`<input type="text" id="${id}" class="${classNames(
      classOf('DialogInput'),
      cssClass,
      mandatory && isMissing && classOf('InputRequired'),
    )}" value="${value}"${flagAttribute(String(value) === '' ? 'disabled' : 'readonly', disabled)} autocomplete="off"${extras}>`

  const textInput = ({ value, maxLength, cssClass, ...control }: TextInput): Markup =>
    input({
      ...control,
      isMissing: !isSet(value),
      // The browser drops line feeds from a one-line input, which would join the words around them.
      value: String(value ?? '').replace(/\r?\n/g, ' '),
      cssClass: classNames(classOf('ExtSelText'), cssClass),
      extras: attribute('maxlength', maxLength),
    })

  /** The keyboard that a phone opens; the one for decimal numbers has no minus sign everywhere. */
  function keyboard(kind: 'numeric' | 'decimal', min?: Maybe<number>): Markup {
    const isComplete = (!isSet(min) || min >= 0) && (kind === 'numeric' || hasDecimalSign())
    return attribute('inputmode', isComplete ? kind : 'text')
  }

  // Both are text inputs: a number input takes the separators of the browser's language, and drops a comma without a word.
  const integerInput = ({ value, min, max, cssClass, ...control }: NumberInput): Markup =>
    input({
      ...control,
      isMissing: !isSet(value),
      value: formatting().formatInteger(value, false, true),
      cssClass: classNames(classOf('ExtSelInteger'), cssClass),
      extras: markup`${attribute('pattern', formatting().getIntegerPattern())}${drawnWith(0)}${attribute('min', min)}${attribute(
        'max',
        max,
      )}${keyboard('numeric', min)}`,
    })

  const floatInput = ({ value, decimals, min, max, step, cssClass, ...control }: FloatInput): Markup =>
    input({
      ...control,
      isMissing: !isSet(value),
      value: formatting().formatFloat(value, decimals),
      cssClass: classNames(classOf('ExtSelCurrency'), cssClass),
      extras: markup`${attribute('pattern', formatting().getFloatPattern(decimals))}${drawnWith(decimals)}${attribute('min', min)}${attribute(
        'max',
        max,
      )}${attribute('step', step ?? (10 ** -decimals).toFixed(decimals))}${keyboard('decimal', min)}`,
    })

  return { nativeCheckbox, checkboxButton, input, textInput, keyboard, integerInput, floatInput }
}
