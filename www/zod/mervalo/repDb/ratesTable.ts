/*
 * Turns one or two sets of rates into the content of a table. The names of the rates are fixed
 * here and grouped under headings; drawRates looks up their labels and sends each value through
 * getValueFormatted. A rate that a set lacks leaves an empty cell, and one that is not named here
 * is not shown.
 */
import { markup, type Markup, type MarkupValue } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import type { Rates } from './repDbFormula.ts'

export const text = (name: string): string => message(`vehicleRepair.lbl.repDb.${name}`)

/**
 * The two loops give nine names, from rateMech1 to rateElek3; the dent rates follow, and rateLack
 * ends the group.
 */
const wages = (dentRates: string[]): string[] => [
  ...['Mech', 'Carr', 'Elek'].flatMap((kind) => [1, 2, 3].map((level) => `rate${kind}${level}`)),
  ...dentRates,
  'rateLack',
]
const otherGroups = {
  miscellaneous: ['smallMatPCT', 'maxSmallMat', 'waterbase', 'matIndexLackPCT', 'lackDisposalPCT'],
  discounts: ['surUnderChargeParts', 'discParts', 'discWork', 'discLackSalary', 'discLackMat', 'discSum'],
  ancillary: ['vehicleDelivery', 'replacementCar', 'hailTable'],
}

/** A garage names two rates for dents, of which the user takes one. */
const dentRates = ['rateDDStandard', 'rateDDRep']

export function getValueFormatted(rate: string, rates: Rates | null | undefined): string {
  const value = rates?.[rate] ?? ''
  if (typeof value === 'boolean') return message(value ? 'vehicleRepair.lbl.yes' : 'vehicleRepair.lbl.no')
  // Text stays as it came, and a missing value is empty text by now. Zero is a number and is
  // shown.
  if (typeof value !== 'number') return value
  return zavInstance.formatNumber(value, null, { withGrouping: true }) + (rate.endsWith('PCT') ? ' %' : '')
}

/** One or two columns of values. */
export function drawRates(columns: (Rates | null | undefined)[], hasDentChoice = false): Markup {
  // With rates in the first column the first radio button is checked, so there is a choice from
  // the start; without them both are disabled.
  const label = (rate: string): MarkupValue =>
    dentRates.includes(rate)
      ? markup`<label><input type="radio" name="rateDD" value="${rate}"${
          columns[0] ? rate === dentRates[0] && markup` checked` : markup` disabled`
        }>${text(rate)}</label>`
      : text(rate)
  const row = (rate: string): Markup =>
    markup`<tr data-rate="${rate}"><th scope="row">${label(rate)}</th>${columns.map(
      (rates) => markup`<td>${getValueFormatted(rate, rates)}</td>`,
    )}</tr>`
  const groups = { wages: wages(hasDentChoice ? dentRates : ['rateDDChosen']), ...otherGroups }
  const titles = ['value', 'currentValue'].slice(0, columns.length)
  return markup`<thead><tr><td></td>${titles.map((title) => markup`<th>${text(title)}</th>`)}</tr></thead>${Object.entries(
    groups,
  ).map(
    ([group, rates]) =>
      markup`<tbody><tr><th scope="rowgroup" colspan="${columns.length + 1}">${text(group)}</th></tr>${rates.map(row)}</tbody>`,
  )}`
}
