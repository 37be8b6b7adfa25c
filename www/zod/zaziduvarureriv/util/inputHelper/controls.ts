/** The bare controls, without their rows. The builders put them into rows, and so does the field engine with extras behind them. */
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { browserData } from '../../model/browserData.ts'
import type { FieldValue } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import { classNames, flagAttribute, formatting, isSet, type Flag } from './elements.ts'

/** Text behind a checkbox; a plain text is never read as markup. */
export type Info = Maybe<Markup | string>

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

export const isTicked = (checked: FieldValue): boolean => Number(checked) === 1

export const nativeCheckbox = ({ id, ticked, disabled, info }: Checkbox): Markup =>
  markup`<input type="checkbox" id="${id}" class="zidAdExtSelCheckbox"${flagAttribute('checked', ticked)}${flagAttribute(
    'disabled',
    disabled,
  )}><label for="${id}" class="zidAdExtSelCheckbox">\u00a0</label>${
    isSet(info) && markup`<label id="${id}info" for="${id}">${info}</label>`
  }`

/** A button that stands for a checkbox. Whoever binds its click flips `data-checked`, and `aria-checked` for screen readers. */
export const checkboxButton = ({ id, ticked, disabled, info, cssClass }: Checkbox): Markup =>
  markup`<button type="button" id="${id}" class="${classNames('zidAdExtSelCheckbox', cssClass)}" data-checked="${
    ticked ? 1 : 0
  }" role="checkbox" aria-checked="${String(ticked)}"${flagAttribute('disabled', disabled)}></button>${
    isSet(info) && markup` <label id="${id}info" for="${id}" class="zidAdCheckboxLabel">${info}</label>`
  }`

interface Input extends Control {
  type: 'text' | 'number'
  /** Marked as required while it has no value. */
  isMissing: boolean
  value: Markup | string
  /** Attributes of the kind of input. */
  extras: Markup
}

/** An input that has a value is read-only instead of disabled, so that its text can still be selected and copied. */
const input = ({ id, type, isMissing, value, mandatory, disabled, cssClass, extras }: Input): Markup =>
  markup`<input type="${type}" id="${id}" class="${classNames(
    'zidAdDialogInput',
    cssClass,
    mandatory && isMissing && 'zidAdInputRequired',
  )}" value="${value}"${flagAttribute(String(value) === '' ? 'disabled' : 'readonly', disabled)} autocomplete="off"${extras}>`

export interface TextInput extends Control {
  value?: FieldValue
  maxLength?: Maybe<number>
}

export const textInput = ({ value, maxLength, cssClass, ...control }: TextInput): Markup =>
  input({
    ...control,
    type: 'text',
    isMissing: !isSet(value),
    // The browser drops line feeds from a one-line input, which would join the words around them.
    value: String(value ?? '').replace(/\r?\n/g, ' '),
    cssClass: classNames('zidAdExtSelText', cssClass),
    extras: attribute('maxlength', maxLength),
  })

export interface NumberInput extends Control {
  value?: Maybe<number | string>
  min?: Maybe<number>
  max?: Maybe<number>
}

/** An iPhone offers one decimal sign, that of its own region. Typed in place of ours, it would part thousands. */
const hasDecimalSign = (): boolean =>
  browserData.style !== 'iOS' || (0.5).toLocaleString().includes(localizationData.decimalSeparator)

/** The keyboard that a phone opens; the one for decimal numbers has no minus sign everywhere. */
function keyboard(kind: 'numeric' | 'decimal', min?: Maybe<number>): Markup {
  const isComplete = (!isSet(min) || min >= 0) && (kind === 'numeric' || hasDecimalSign())
  return attribute('inputmode', isComplete ? kind : 'text')
}

export const integerInput = ({ value, min, max, cssClass, ...control }: NumberInput): Markup =>
  input({
    ...control,
    type: 'number',
    isMissing: !isSet(value),
    value: formatting().formatInteger(value, true, true),
    cssClass: classNames('zidAdExtSelInteger', cssClass),
    extras: markup`${attribute('pattern', formatting().getIntegerPattern())}${attribute('min', min)}${attribute(
      'max',
      max,
    )}${keyboard('numeric', min)}`,
  })

export interface FloatInput extends NumberInput {
  decimals: number
  step?: Maybe<number>
}

/** A text input, because a number input would take the separators of the browser's language. */
export const floatInput = ({ value, decimals, min, max, step, cssClass, ...control }: FloatInput): Markup =>
  input({
    ...control,
    type: 'text',
    isMissing: !isSet(value),
    value: formatting().formatFloat(value, decimals, true),
    cssClass: classNames('zidAdExtSelCurrency', cssClass),
    extras: markup`${attribute('pattern', formatting().getFloatPattern(decimals))}${attribute('min', min)}${attribute(
      'max',
      max,
    )}${attribute('step', step ?? (10 ** -decimals).toFixed(decimals))}${keyboard('decimal', min)}`,
  })

export interface TimeInput extends Control {
  /** Hours. */
  value?: Maybe<number>
  lacquer?: Maybe<boolean>
  displayUnits?: 'hours' | 'manufacturer' | 'default'
}

export const timeInput = ({ value, lacquer, displayUnits, cssClass, ...control }: TimeInput): Markup =>
  input({
    ...control,
    type: 'text',
    isMissing: !isSet(value),
    value: formatting().formatTimeUnits(value, lacquer, 'hours', displayUnits, true),
    cssClass: classNames('zidAdExtSelTime', cssClass),
    extras: keyboard('decimal'),
  })
