/** The conditions under which a part number fits, as texts and marks. */
import { markup, type Markup } from '../../../global/markup.ts'
import { findMessage, message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'

export interface Condition {
  /** Codes of construction times. */
  ctFrom?: Maybe<number>
  ctTo?: Maybe<number>
  /** The equipment that the vehicle must have. */
  avs?: Maybe<number[]>
  /** Terms, joined by "&" for and, "," or "/" for or, and brackets. */
  minusAvs?: Maybe<string>
  codes?: Maybe<string>
  vin?: Maybe<string>
}

/** Descriptions by equipment number. */
export type EquipmentNames = Maybe<Record<number, string>>

/** Codes at these limits and beyond stand for an open start or end. */
const CONST_TIME_FROM_LIMIT = 10
const CONST_TIME_TO_LIMIT = 9990

/** These codes count from January 1970; those of a vehicle's own construction time lie one month off. */
function formatConstTime(code: Maybe<number>): string {
  // Both limits are exclusive, so 10 and 9990 themselves give no date, just like a missing code or
  // 0.
  if (!code || code <= CONST_TIME_FROM_LIMIT || code >= CONST_TIME_TO_LIMIT) return ''
  // The last digit does not count: 4921 gives 492 months, which is 41 years and 0 months, so
  // January 2011.
  const months = Math.floor(code / 10)
  const [year, month] = [String(1970 + Math.floor(months / 12)), String((months % 12) + 1)]
  const pattern = findMessage('mervalo.lbl.sparepartPriceInfoConstTime.format') ?? ''
  // A pattern that lacks the month or the year is not used. The double letters must be replaced
  // before the single ones, or MM would become the month twice.
  return (pattern.includes('M') && pattern.includes('Y') ? pattern : 'MM/YYYY')
    .replace(/mm/gi, month.padStart(2, '0'))
    .replace(/m/gi, month)
    .replace(/yyyy/gi, year)
    .replace(/yy/gi, year.slice(2))
}

/**
 * Gives a range, a single limit with its word, or an empty text if both ends are open.
 */
export function renderConstTime({ ctFrom, ctTo }: Condition): string {
  const [from, to] = [formatConstTime(ctFrom), formatConstTime(ctTo)]
  if (from && to) return `${from} - ${to}`
  if (from) return `${message('mervalo.lbl.sparepartPriceInfoConstTime.from')} ${from}`
  return to && `${message('mervalo.lbl.sparepartPriceInfoConstTime.to')} ${to}`
}

function drawMark(text: string, isFitted: boolean): Markup {
  const [look, title] = isFitted
    ? ['zidAdEquipmentSelected', message('zozavarudu.lbl.equipment.selected')]
    : ['zidAdEquipmentMissing', message('zozavarudu.lbl.equipment.missing')]
  return markup`<span class="zidAdEquipment ${look}" title="${title}">${text}</span>`
}

/**
 * A number without a description is still shown, with the general text for internal equipment.
 */
const formatSingleEquipment = (av: number, names: EquipmentNames): Markup =>
  drawMark(
    `${av} ${names?.[av] ?? message('mervalo.lbl.internalEquipment')}`,
    vehicleDependentData.equipment.includes(av),
  )

const formatSingleManufacturerCode = (code: string): Markup =>
  drawMark(code, vehicleDependentData.vinEquipmentCodes.includes(code))

/**
 * Draws the operators as words or brackets and leaves each term to drawTerm. The text is only
 * displayed: whether the vehicle meets the whole condition is not worked out.
 */
function prepareCondition(text: Maybe<string>, drawTerm: (term: string) => Markup | string): Markup {
  const word = (key: string) => markup`<b> ${message(key)} </b><br>`
  const or = word('mervalo.lbl.sparepartPriceInfo.or')
  const operators: Record<string, Markup> = {
    '(': markup`<b>( </b>`,
    ')': markup`<b> )</b>`,
    ',': or,
    '/': or,
    '&': word('mervalo.lbl.sparepartPriceInfo.and'),
  }
  // Letters and digits in a row form one term, and each other character stands alone: "(1, 2)&<X"
  // gives ( 1 , 2 ) & < X. A missing text gives no tokens.
  const tokens = (text ?? '').replaceAll(' ', '').match(/[a-z\d]+|./gi) ?? []
  // Characters that are no known operator, such as <, are shown as they are.
  return markup`${tokens.map((token) => (/^[a-z\d]/i.test(token) ? drawTerm(token) : (operators[token] ?? token)))}`
}

/**
 * An empty list reads the same as a missing one: there is no condition.
 */
export const renderAvs = ({ avs }: Condition, names: EquipmentNames): Markup =>
  avs?.length
    ? markup`${avs.map((av) => markup`<div>${formatSingleEquipment(av, names)}</div>`)}`
    : markup`${message('printSrv.lbl.layouts.cond.none')}`

/**
 * Only terms made of digits alone are equipment numbers that can be looked up and marked. Others
 * appear in square brackets, X as [X].
 */
export const renderMinusAvs = ({ minusAvs }: Condition, names: EquipmentNames): Markup =>
  prepareCondition(minusAvs, (term) => (/^\d+$/.test(term) ? formatSingleEquipment(Number(term), names) : `[${term}]`))

/**
 * The terms here are compared with the codes from the vehicle's vinEquipmentCodes, not with its
 * equipment numbers.
 */
export const renderManufCodes = ({ codes }: Condition): Markup => prepareCondition(codes, formatSingleManufacturerCode)
