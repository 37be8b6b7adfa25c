/** What the forms of all hail panels do with their fields. */
import { inputElement, rowOf } from '../../../../global/inputFields/elements.ts'
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { activityRelatedData, type FactorValue } from '../../../model/activityRelatedData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { localizationData } from '../../../model/localizationData.ts'
import type { Maybe } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { italianRates, numberOf, type HailRates } from './wageFormula.ts'

/** With the time units of the cost rates, unless others are given. */
export function currentRates(unitsPerHour = activityRelatedData.CalculationFactor?.timeUnitsPerHour): HailRates {
  const { LabourCostFactor: labour, VevavCalculationFactor: italian } = activityRelatedData
  const lacquer = activityRelatedData.getSelectedLacquerFactor()
  const rates = { labour, unitsPerHour, lacquer, currencyDecimals: localizationData.currencyDecimals }
  return configurationData.isSolvenra() ? italianRates(rates, italian?.discountTotalAmountBody as FactorValue) : rates
}

/** Of a time of painting, as the server gives it. */
export function lacquerHours(units: Maybe<number>): number | null {
  const time = numberOf(units)
  return time === null ? null : time / (vehicleDependentData.timeUnitsPerHourInCalculationLacquer || 1)
}

/** Marks a field that only shows what was worked out. Selecting the panel doesn't enable it. */
export const displayClass = 'zidAdHailDisplay'

export const createTimeDisplay = (id: string, label: string, lacquer = false): Markup =>
  inputHelper.createExtendedTimeInput(id, label, { lacquer, disabled: true, cssClass: displayClass })

export const createAmountDisplay = (id: string, label: string): Markup =>
  inputHelper.createCurrencyInput(id, label, { disabled: true, cssClass: displayClass })

export const createHint = (id: string, key: string): Markup =>
  markup`${inputHelper.startInputRow(id)}<span id="${id}" class="zidAdInputHint">${message(key)}</span>${inputHelper.endInputRow()}`

/** Hidden while it has no text; `showWarning` changes that. */
export const createWarning = (id: string, text = ''): Markup =>
  markup`<div id="${id}Row" class="zidAdWarning" role="status"${!text && markup` hidden`}><span id="${id}">${text}</span></div>`

export const createSubTitle = (key: string): Markup => markup`<div class="zidAdExtSelSubTitle">${message(key)}</div>`

export function showRow(id: string, isShown: boolean): void {
  const row = rowOf(id)
  if (row) row.hidden = !isShown
}

export function showWarning(id: string, text: Maybe<string>): void {
  document.getElementById(id)?.replaceChildren(text ?? '')
  showRow(id, Boolean(text))
}

export function showText(id: string, text: string): void {
  const input = inputElement(id)
  if (input) input.value = text
}

/** Writes hours into both inputs of a time, and tells nobody. */
export function showTime(id: string, hours: Maybe<number>, lacquer = false): void {
  showText(`${id}Units`, formattingHelper.formatTimeUnits(hours, lacquer, 'hours', 'manufacturer'))
  showText(`${id}Hours`, formattingHelper.formatTimeUnits(hours, lacquer, 'hours', 'hours'))
}

export const isChecked = (id: string): boolean => Boolean((inputElement(id) as HTMLInputElement | null)?.checked)

/** Copies the fields that both forms have, and tells nobody. */
export function copyInputs(names: readonly string[], fromPrefix: string, toPrefix: string): void {
  for (const name of names) {
    const [from, to] = [inputElement(fromPrefix + name), inputElement(toPrefix + name)]
    if (!from || !to) continue
    if (from.type === 'checkbox') (to as HTMLInputElement).checked = isChecked(from.id)
    else to.value = from.value
    to.classList.toggle('zidAdInputInvalid', from.classList.contains('zidAdInputInvalid'))
  }
}

/** Follows every field inside the element, also those drawn later. The two inputs of a time agree by then. */
export function onEdit(element: HTMLElement, handler: (fieldId: string) => void): void {
  for (const type of inputHelper.anyInputModification.split(' ')) {
    element.addEventListener(type, ({ target }) => handler((target as Element).id))
  }
}

/** Runs submitters and gives their errors. */
export function collectErrors(submit: () => void): string[] {
  inputHelper.startBatchValidation()
  submit()
  return inputHelper.endBatchValidation()
}
