/** A typed number is written anew with the decimals of its field. */
import type { TypedNumber } from '../../../../../shared/typedNumber.ts'
import { format } from '../../../../global/format.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { notationOf, readPageNumber } from '../../../../global/numbers.ts'
import { numberProblem } from '../../../../global/typedField.ts'
import { message } from '../../../../global/zavInstance.ts'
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
  hint.textContent = typeof numberIn(field) === 'string' ? '' : _calculatePriceProWorkUnit(field.value, field.id)
}

/** Small rates and those by the maker's time unit have more decimals than their rule says. */
function decimalsFor(field: HTMLInputElement): number {
  const page = ratePage()
  const own = getDecimalPlaces(field.id)
  const number = readPageNumber(field.value, field)
  if (typeof number === 'number' && number > 0 && number < 0.01) return 4
  if (field.getAttribute('timesystem') === 'manufacturer') {
    const isInHours =
      !page.isAETimeUnitSystem && page.isAztLacquerInHours && field.id.startsWith('AztLacquerFactor_wage')
    return page.hasVehicleManufTimeUnit && !isInHours ? 4 : own
  }
  return page.isVehicleOpel && manufMaterials.includes(splitId(field.id)[1]) ? 3 : own
}

/** The number in a field, or why it holds none. */
export const numberIn = (field: HTMLInputElement): TypedNumber =>
  readPageNumber(field.value, field, { decimalPlaces: decimalsFor(field) })

/** Why a field holds no number, as a text for the user. */
export function problemIn(field: HTMLInputElement): string | null {
  const problem = numberProblem(numberIn(field), notationOf(), decimalsFor(field))
  return problem && format(message(problem[0]), problem[1])
}

/** A text that is no number stays for the user to mend, and is marked. */
export function handleTextChange(field: HTMLInputElement): void {
  field.classList.remove('error')
  if (field.matches('.plainText') || !field.id) return
  const number = numberIn(field)
  if (typeof number === 'string') field.classList.add('error')
  else {
    const options = { ...ratePage().formatOptions, decimalPlaces: decimalsFor(field), withGrouping: undefined }
    field.value = number === null ? '' : zavInstance.formatNumber(number, null, options)
  }
  showConvertedWage(field)
  notifyChangeToPartsSelection()
}
