/** A typed number is written anew with the decimals of its field. */
import { createElement, markup } from '../../../../global/markup.ts'
import { manufMaterials } from '../constants.ts'
import { splitId, unCapitalize } from '../names.ts'
import { ratePage } from '../page/types.ts'
import { getWageProXxxx } from '../tab/wagePrices.ts'
import type { Descriptor } from '../types.ts'
import { notifyChangeToPartsSelection } from './hostEvent.ts'

export function descriptorOf(id: string): Descriptor | undefined {
  const [factorName, property] = splitId(id)
  return ratePage().vMap[unCapitalize(factorName)]?.find((descriptor) => descriptor.id === property)
}

export const getDecimalPlaces = (id: string): number => descriptorOf(id)?.rules?.decimalPlaces ?? 2

export function _calculatePriceProWorkUnit(text: string, id: string): string {
  const [prefix, property] = splitId(id)
  const factor = { ...ratePage().data.costRateFactors[prefix], [property]: zavInstance.strToNumber(text) }
  return getWageProXxxx({ prefix, factor }, property)
}

export function showConvertedWage(field: HTMLInputElement): void {
  const cell = field.closest('.rateInput')
  if (!cell || !field.hasAttribute('timesystem') || !ratePage().hasVehicleManufTimeUnit) return
  const hint =
    cell.querySelector('.inputSpanText') ?? cell.appendChild(createElement(markup`<span class="inputSpanText"></span>`))
  hint.textContent = hasSlip(field.value) ? '' : _calculatePriceProWorkUnit(field.value, field.id)
}

const format = (text: string, decimalPlaces: number): string =>
  zavInstance.formatNumber(text, null, { ...ratePage().formatOptions, decimalPlaces, withGrouping: undefined })

function decimalsFor(field: HTMLInputElement): number {
  const page = ratePage()
  const own = getDecimalPlaces(field.id)
  const rounded = Number(zavInstance.strToNumber(format(field.value, own)))
  if (rounded > 0 && rounded < 0.01) return 4
  if (field.getAttribute('timesystem') === 'manufacturer') {
    const isInHours =
      !page.isAETimeUnitSystem && page.isAztLacquerInHours && field.id.startsWith('AztLacquerFactor_wage')
    return page.hasVehicleManufTimeUnit && !isInHours ? 4 : own
  }
  return page.isVehicleOpel && manufMaterials.includes(splitId(field.id)[1]) ? 3 : own
}

/** Digits, perhaps in groups of three, at most one mark before the decimals, and perhaps a unit. */
const number = /^[+-]?(\d{1,3}(?<grouping>[.,'\s])\d{3}(\k<grouping>\d{3}){0,4}|\d{0,15})(?<decimals>[.,]\d*)?\D*$/

/** "5 %" is a number, but "1o0", "1 200" or "1,234.50" must not pass for the number that they begin with. */
function hasSlip(text: string): boolean {
  const { groupingSeparator, decimalSeparator } = ratePage()
  const found = number.exec(text.trim())
  if (!found) return true
  const { grouping, decimals } = found.groups!
  if (grouping === decimalSeparator) return decimals !== undefined
  return grouping !== undefined && grouping.trim() !== groupingSeparator.trim()
}

/** The typed number as its field writes it; empty for what is none. */
export const tidied = (field: HTMLInputElement): string =>
  hasSlip(field.value) ? '' : format(field.value, decimalsFor(field))

/** A text that is no number stays for the user to mend, and is marked. */
export function handleTextChange(field: HTMLInputElement): void {
  field.classList.remove('error')
  if (field.matches('.plainText') || !field.id) return
  const text = tidied(field)
  if (text || field.value.trim() === '') field.value = text
  else field.classList.add('error')
  showConvertedWage(field)
  notifyChangeToPartsSelection()
}
