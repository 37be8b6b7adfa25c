/** The bare controls, without their rows. The builders put them into rows, and so does the field engine with extras behind them. */
import { drawnWith, type Control } from '../../../global/inputFields/controls.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import type { Maybe } from '../../model/records.ts'
import type { TimeConversion } from '../formattingHelper/helper.ts'
import { common } from './commonFields.ts'
import { classNames, formatting, isSet } from './elements.ts'

export { isTicked, type Control } from '../../../global/inputFields/controls.ts'

const { input, keyboard } = common.controls
export const { checkboxButton, textInput, integerInput, floatInput } = common.controls

/**
 * The value is in hours whatever unit is displayed; timeInput converts it for the field.
 */
export interface TimeInput extends Control {
  /** Hours. */
  value?: Maybe<number>
  lacquer?: Maybe<boolean>
  displayUnits?: 'hours' | 'manufacturer' | 'default'
}

/**
 * The data-hours mark depends on the resolved unit, so it also appears when a manufacturer's own
 * unit is the hour.
 */
const timeAttributes = ({ decimals, displayUnitsPerHour }: TimeConversion): Markup =>
  markup`${drawnWith(decimals)}${displayUnitsPerHour === 1 && markup` data-hours`}`

/**
 * The text and the attributes must be derived from the same lacquer and displayUnits, or the field
 * would announce other decimals than its value has. The caller's remaining settings are spread
 * first, so they cannot replace the ones computed here.
 */
export const timeInput = ({ value, lacquer, displayUnits, cssClass, ...control }: TimeInput): Markup =>
  input({
    ...control,
    isMissing: !isSet(value),
    value: formatting().formatTimeUnits(value, lacquer, 'hours', displayUnits, true),
    cssClass: classNames('zidAdExtSelTime', cssClass),
    extras: markup`${timeAttributes(formatting()._getConversionData(lacquer, 'hours', displayUnits))}${keyboard('decimal')}`,
  })
