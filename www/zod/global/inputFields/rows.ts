import { attribute, markup, type Markup, type MarkupValue } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { classNames, flagAttribute, isSet, type Flag } from './elements.ts'
import type { FieldHost, Maybe, MessageString } from './host.ts'

/** How a row marks and labels its field. */
interface RowOptions {
  mandatory?: Flag
  disabled?: Flag
  /** In parentheses behind the label. */
  unit?: Maybe<string>
  labelClass?: Maybe<string>
  /** Of the input that the label belongs to, when it isn't the row's. */
  inputId?: string
}

export function rowsOf(host: FieldHost) {
  const { classOf, formatting } = host

  /**
   * The asterisk of a field. Its attributes are the one record of whether the field is mandatory, disabled or invalid; the classes on
   * label and input follow from them.
   */
  function createMandatoryIndicator(id: string, mandatory?: Flag, disabled?: Flag): Markup {
    const shown = mandatory && !disabled
    return markup`<sup id="${id}Mandatory" class="${classOf('Required')}"${attribute(host.tooltipAttribute, message('zozavarudu.lbl.requiredField'))}${flagAttribute(
      'hidden',
      !shown,
    )} data-ismandatory="${String(Boolean(mandatory))}" data-isdisabled="${String(
      Boolean(disabled),
    )}" data-isinvalid="false"> *</sup>`
  }

  /**
   * Opens a row. A label of null makes a row without visible label, as in tables; its marks work all the same. Without a text it belongs to
   * no control, or that would lose its own name.
   */
  function startInputRow(id: string, label?: Maybe<MessageString>, options: RowOptions = {}): Markup {
    const { mandatory, disabled, unit, labelClass, inputId = id } = options
    const hasLabel = isSet(label)
    const labelClasses = classNames(
      classOf('ExtSelLabel'),
      label && classOf('DotLeader'),
      label && mandatory && !disabled && classOf('LabelRequired'),
      labelClass,
    )
    const text = hasLabel && markup`${formatting().formatMessageEscaped(label)}${unit && ` (${unit})`}`
    return markup`<div id="${id}Row" class="${
      hasLabel ? classOf('ExtSelInputRow') : classOf('ExtSelInputRowNoLabel')
    }"><label${attribute('for', label ? inputId : null)} class="${labelClasses}"${flagAttribute('hidden', !hasLabel)}>${text}${createMandatoryIndicator(
      id,
      mandatory,
      disabled,
    )}</label>`
  }

  const endInputRow = (): Markup => markup`</div>`

  /** An empty text beside an input, filled later with a default value or a warning. */
  const createDefaultLabel = (id: Maybe<string>, cssClass?: Maybe<string>): Markup =>
    markup`<span${attribute('id', id ? `${id}Default` : null)} class="${cssClass || classOf('LabelDefault')}"></span>`

  return { createMandatoryIndicator, startInputRow, endInputRow, createDefaultLabel }
}

/** A whole row around a control. */
export function rowWriterOf(host: FieldHost) {
  const { startInputRow, endInputRow } = rowsOf(host)
  return (id: string, label: Maybe<MessageString>, options: RowOptions, ...content: MarkupValue[]): Markup =>
    markup`${startInputRow(id, label, options)}${content}${endInputRow()}`
}
