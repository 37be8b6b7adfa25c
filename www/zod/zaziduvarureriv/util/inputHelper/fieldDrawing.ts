/*
 * Turns a field name and a position into the markup of a row. The descriptor decides whether the
 * field applies, its type draws the control, and label, unit, info button and hint are put around
 * it. The ids given here are the ones by which the event code later finds the row, the hint and
 * the button, so both have to change together.
 */
import { markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { browserData } from '../../model/browserData.ts'
import type { FieldContext, FieldOptions } from '../../model/fields.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { descriptorOf, hasInfo, initialValue, labelOf } from './descriptors.ts'
import { formatting } from './elements.ts'
import { getContext } from './fieldContext.ts'
import { fieldTypes, isMessageField } from './fieldTypes.ts'
import { idleHint } from './idleFields.ts'
import { endInputRow, startInputRow } from './rows.ts'

/**
 * Clicks are attached in initField, which finds the button by the "_info" ending.
 */
const infoButton = (id: string, tooltip: Maybe<string>): Markup =>
  formatting().getSvgImage('buttons', 'btnInfo', {
    id: `${id}_info`,
    title: tooltip,
    cssClass: browserData.touch ? 'btnFlat32' : 'btnFlat24',
  })

/**
 * The descriptor's own hint comes first; the idle hint steps in only when that is null or
 * undefined.
 */
function hintRow(id: string, context: FieldContext): Markup {
  // Cells of tables have no room for more.
  const hint = context.fieldData.getHint?.(context) ?? (!context.isInTable && idleHint(context.fieldName, context.pos))
  // The comparison as text also catches an object that is truthy but prints as nothing.
  if (!hint || String(hint) === '') return noMarkup
  const cssClass = context.isInTable ? 'zidAdTableInputHint' : 'zidAdInputHint'
  return markup`${startInputRow(`${id}hint`, null)}<span class="${cssClass}">${hint}</span>${endInputRow()}`
}

/**
 * Draws a field: its row and, when it has one, the row of its hint. Nothing for a name that is no field, and for a field that doesn't
 * apply here. Once it is on the page, `initField` makes it work.
 */
export function createFieldHtml(
  fieldName: string,
  prefix: string,
  pos: RepairPosition,
  { appendUnits, ...options }: FieldOptions & { appendUnits?: Maybe<boolean> } = {},
): Markup {
  const { mandatory, disabled, unit, isInTable } = options
  const descriptor = descriptorOf(fieldName)
  if (!descriptor) return noMarkup
  const context = getContext(fieldName, prefix, pos, options)
  // initField makes the same check, so a field that isn't drawn isn't wired either.
  if (descriptor.checkRender && !descriptor.checkRender(context)) return noMarkup

  const id = prefix + fieldName
  const tableClass = appendUnits ? 'zidAdInputTableCellWithUnit' : 'zidAdInputTableCell'
  // Hints and warnings take no input, so they are never drawn as mandatory or disabled.
  const marks = isMessageField(descriptor) ? {} : { mandatory, disabled }
  const knownUnit = unit ?? descriptor.getUnit?.(context)
  const drawn = fieldTypes[descriptor.type]?.draw({
    id,
    value: initialValue(context),
    ...marks,
    unit: knownUnit,
    cssClass: isInTable ? tableClass : descriptor.cssClass,
    descriptor,
    context,
  })
  if (!drawn) return noMarkup

  const label = isInTable ? null : labelOf(context)
  // A control that changes on click gets the mandatory mark itself, but its row doesn't show it.
  const isMarkedMandatory = fieldTypes[descriptor.type].changesOn !== 'click' && marks.mandatory
  // Defaults replace only undefined: a type that returns null for one of the units leaves the unit
  // out at that place.
  const { control, labelUnit = knownUnit, cellUnit = knownUnit, inputId } = drawn
  const row = startInputRow(id, label, {
    mandatory: isMarkedMandatory,
    disabled: marks.disabled,
    unit: labelUnit,
    inputId,
  })
  const shownUnit = appendUnits && cellUnit && markup` <span class="zidAdTableUnit">${cellUnit}</span>`
  const info = hasInfo(context) && infoButton(id, descriptor.showInfoTooltip)
  return markup`${row}${control}${shownUnit}${info}${endInputRow()}${hintRow(id, context)}`
}
