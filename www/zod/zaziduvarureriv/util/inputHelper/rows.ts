import { message } from '../../../global/zavInstance.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import type { MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { classNames, flagAttribute, formatting, isSet, type Flag } from './elements.ts'

/**
 * The asterisk of a field. Its attributes are the one record of whether the field is mandatory, disabled or invalid; the classes on
 * label and input follow from them.
 */
export function createMandatoryIndicator(id: string, mandatory?: Flag, disabled?: Flag): Markup {
  const shown = mandatory && !disabled
  return markup`<sup id="${id}Mandatory" class="zidAdRequired" data-title="${message('zozavarudu.lbl.requiredField')}"${flagAttribute(
    'hidden',
    !shown,
  )} data-ismandatory="${String(Boolean(mandatory))}" data-isdisabled="${String(
    Boolean(disabled),
  )}" data-isinvalid="false"> *</sup>`
}

/** Opens a row. A label of null makes a row without visible label, as in tables; its marks work all the same. */
export function startInputRow(
  id: string,
  label?: Maybe<MessageString>,
  mandatory?: Flag,
  disabled?: Flag,
  unit?: Maybe<string>,
  cssClass?: Maybe<string>,
  inputId: string = id,
): Markup {
  const hasLabel = isSet(label)
  const labelClass = classNames(
    'zidAdExtSelLabel',
    label && 'zidAdDotLeader',
    label && mandatory && !disabled && 'zidAdLabelRequired',
    cssClass,
  )
  const text = hasLabel && markup`${formatting().formatMessageEscaped(label)}${unit && ` (${unit})`}`
  return markup`<div id="${id}Row" class="${
    hasLabel ? 'zidAdExtSelInputRow' : 'zidAdExtSelInputRowNoLabel'
  }"><label for="${inputId}" class="${labelClass}"${flagAttribute('hidden', !hasLabel)}>${text}${createMandatoryIndicator(
    id,
    mandatory,
    disabled,
  )}</label>`
}

export const endInputRow = (): Markup => markup`</div>`

/** An empty text beside an input, filled later with a default value or a warning. */
export const createDefaultLabel = (id: string, cssClass?: Maybe<string>): Markup =>
  markup`<span id="${id}Default" class="${cssClass || 'zidAdLabelDefault'}"></span>`
