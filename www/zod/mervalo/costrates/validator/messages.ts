/** What the user is told of each error, in plain text. */
import { colon, findMessage } from '../../../global/zavInstance.ts'
import { msgPrefix } from '../base/constants.ts'
import { fieldId, fieldOf } from '../base/names.ts'
import { ratePage } from '../base/page/types.ts'
import { labelText } from '../base/rows/elements.ts'
import type { FieldError, RateError } from './errors.ts'

const textIn = (element: Element | null | undefined): string => element?.textContent.replace(/ \*$/, '').trim() ?? ''

/** That of the rows above it which stands nearest, else that of its panel. */
function headingOver(row: Element | null | undefined): Element | null {
  for (let above = row?.previousElementSibling; above; above = above.previousElementSibling) {
    const heading = above.querySelector(':scope > .rateHeading > label')
    if (heading) return heading
  }
  const panel = row?.closest('.ui-accordion-content')
  return document.getElementById(panel?.getAttribute('aria-labelledby') ?? '')
}

/** With its chapter, heading and row, since many have a "Discount" or an "at most". */
function nameOf({ prefix, property }: FieldError): string {
  const field = fieldOf(prefix, property)
  const chapter = textIn(field?.closest('.chapter')?.querySelector('.chapterToggle'))
  const row = field?.closest('.rateRow')
  const labels = [row?.querySelector('.rateLabel > label'), field?.labels?.[0]].map(textIn)
  const names = field?.ariaLabel ? [field.ariaLabel] : labels
  return [...new Set([chapter, textIn(headingOver(row)), ...names])].filter(Boolean).join(', ') || labelText(property)
}

/** For a field without a message of its own. */
function usualMessage(error: FieldError): string {
  const { fault, useMaxMin } = error
  return `${nameOf(error)}${colon()} ${labelText(`costrates.error.${useMaxMin?.max === undefined ? fault : 'range'}`)}`
}

/** A bound may be a wage by the time unit. */
function formatBound(bound: number): string {
  const decimalPlaces = Number.isInteger(bound) ? 0 : Number(bound.toFixed(2)) === bound ? 2 : 4
  const withGrouping = Boolean(zavInstance.data?.isSpecialFormatter)
  return zavInstance.formatNumber(bound, null, { decimalPlaces, withGrouping })
}

function messageOf(error: FieldError): string {
  if (error.reason) return `${nameOf(error)}${colon()} ${error.reason}`
  const text = ratePage().setupPlaceholder(findMessage(`${msgPrefix}${error.msgKey}Vm`) ?? usualMessage(error))
  if (!error.useMaxMin) return text
  const { min, max, customMinMax, paintMethod = '' } = error.useMaxMin
  if (customMinMax) {
    const limit = findMessage(msgPrefix + (min === undefined ? 'validateMax' : 'validateMin')) ?? '{3}'
    return `${text.slice(0, text.indexOf(':') + 1)} ${limit.replace('{3}', formatBound(min ?? max ?? 0))}`
  }
  return text
    .replace('{5}', formatBound(min ?? 0))
    .replace('{6}', formatBound(max ?? 0))
    .replace('{4}', paintMethod)
}

/** One line for each error. Appends the ids of their fields to `fields.elements`. */
export function createErrorMessages(errors: readonly RateError[], fields: { elements: string[] }): string[] {
  const ofFields = errors.filter((error) => error !== 'technicalError')
  fields.elements.push(...ofFields.map(({ prefix, property }) => fieldId(prefix, property)))
  return ofFields.map(messageOf)
}
