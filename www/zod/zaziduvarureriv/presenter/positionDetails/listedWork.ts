/** What the panels for work from a list share: an amount with its price per unit and its total, and a working time. */
import '../../css/details.css'
import { markup, setMarkup, type MarkupValue } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'

export const labels = {
  amount: 'zozavarudu.lbl.operatingSupplyTitle',
  price: 'zozavarudu.lbl.partDetailInfoPrice',
  time: 'zozavarudu.lbl.workingTime',
  unit: 'vehicleRepair.lbl.calculationResultPageSummaryBlockWagePerUnit.unit.desc',
}

export const currencyPer = (unitText = message(labels.unit)): string => `${localizationData.currency}/${unitText}`

export const inputOf = (id: string) => document.getElementById(id) as HTMLInputElement | null

/** Neither empty nor unreadable. */
export const isNumber = (value: Maybe<number>): value is number => Number.isFinite(value)

export function onInput(id: string, handler: () => void): void {
  for (const name of inputHelper.anyInputModification.split(' ')) inputOf(id)?.addEventListener(name, handler)
}

/** For the processor 2.5 × 1.23 lies just below 3.075. */
export const roundedAsOnPaper = (value: number, decimals: number): number =>
  formattingHelper.round(Number(value.toPrecision(14)), decimals)

const toMoney = (value: number): number => roundedAsOnPaper(value, localizationData.currencyDecimals)

export const totalOf = (amount: Maybe<number>, unitPrice: Maybe<number>): number | null =>
  isNumber(amount) && isNumber(unitPrice) ? toMoney(amount * unitPrice) : null

export const unitPriceOf = (amount: Maybe<number>, total: Maybe<number>): number | null =>
  amount && isNumber(total) ? toMoney(total / amount) : null

export function showPrice(id: string, price: number | null): void {
  inputOf(id)!.value = formattingHelper.formatCurrency(price)
}

/** Without an amount the total is that of one unit. Where the price can't be told, it stays. */
export function showUnitPrice(unitPriceId: string, amount: number | null, totalId: string): void {
  const unitPrice = unitPriceOf(amount ?? 1, inputHelper.getCurrencyInput(totalId))
  if (unitPrice !== null) showPrice(unitPriceId, unitPrice)
}

/** The other input of the pair follows. */
export function showHours(timeId: string, hours: number | null): void {
  const input = inputOf(`${timeId}Hours`)!
  input.value = formattingHelper.formatTimeUnits(hours, false, 'hours', 'hours')
  input.dispatchEvent(new Event('change', { bubbles: true }))
}

/** Turns "1:30" into the number of hours. */
function settleTime(timeId: string): void {
  const text = inputOf(`${timeId}Hours`)?.value.trim() ?? ''
  const hours = text.includes(':') ? formattingHelper.parseTimeUnits(text, false, 'hours', 'hours') : null
  if (isNumber(hours)) showHours(timeId, hours)
}

export function bindTime(timeId: string): void {
  inputHelper.addExtendedTimeInputEvents(timeId, false)
  inputOf(`${timeId}Hours`)?.addEventListener('blur', () => settleTime(timeId))
}

function markUnreadable(form: Element): void {
  for (const { id, dataset } of form.querySelectorAll<HTMLInputElement>('input[pattern]'))
    inputHelper.setInvalid(id, Number.isNaN(inputHelper.getFloatInput(id, Number(dataset.decimals))))
}

/** Draws the rows. In a calculation that may only be viewed none of them can be changed. */
export function showRows(element: HTMLElement, rows: MarkupValue[]): void {
  setMarkup(element, markup`<div class="zidAdListedWork">${rows}</div>`)
  const form = element.firstElementChild!
  inputHelper.addInputHelpers(form)
  for (const name of inputHelper.anyInputModification.split(' '))
    form.addEventListener(name, () => markUnreadable(form))
  if (!configurationData.readOnly) return
  for (const control of form.querySelectorAll<HTMLElement>('input, select, button'))
    inputHelper._setFieldDisabled([control], true, false)
}

/** Runs the submitters and gives their errors. Enter confirms a dialog without leaving the field, so the times are settled here too. */
export function submitRows(timeIds: string[], submit: () => void): string[] {
  if (configurationData.readOnly) return []
  timeIds.forEach(settleTime)
  inputHelper.startBatchValidation()
  submit()
  // Two fields may have the same label.
  return [...new Set(inputHelper.endBatchValidation())]
}
