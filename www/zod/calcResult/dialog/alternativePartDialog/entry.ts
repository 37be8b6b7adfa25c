/** The part number and the price that the user has chosen or typed. */
import { inputHelper } from '../../util/inputHelper.ts'
import { classOf, common } from '../../util/inputHelper/commonFields.ts'
import { limitProblem, missingValue, type Problem } from '../../../global/inputFields/problems.ts'
import type { PartData } from './records.ts'

interface Entry {
  partNo: string
  /** Null while empty, not a number while it can't be read. */
  price: number | null
}

const maxLength = 18

export const inputOf = (id: string) => document.getElementById(id) as HTMLInputElement

export const readEntry = (): Entry => ({
  partNo: inputOf('partNo').value.trim(),
  price: inputHelper.getCurrencyInput('price'),
})

/** An empty price is none of them. */
const priceProblemOf = ({ price }: Entry): Problem | null =>
  common.problems.floatProblem('price', inputHelper.currencyDecimals) ?? limitProblem(price ?? 0, 0, null)

/** Only marks the fields, and warns already at the greatest length; OK checks again. */
export function updateOKButton(): void {
  const entry = readEntry()
  const { partNo, price } = entry
  inputOf('partNo').classList.toggle(classOf('InputInvalid'), !partNo || partNo.length >= maxLength)
  inputOf('price').classList.toggle(classOf('InputInvalid'), price === null || priceProblemOf(entry) !== null)
}

export function fillEntry(partNo: string | null | undefined, price: number | string | null | undefined): void {
  inputOf('partNo').value = partNo?.trim() ?? ''
  inputOf('price').value = inputHelper.formatCurrency(price)
  updateOKButton()
}

/** At the price that the result shows, which the user may have typed; where it shows none, at that of the offer. */
export function fillCurrent(
  { partNo, price }: { partNo: string; price: number | null },
  shownPrice: string | null | undefined,
): void {
  inputOf('price').value = shownPrice ?? ''
  fillEntry(partNo, readEntry().price || price)
}

export function errorsOf(entry: Entry): string[] {
  const { partNo, price } = entry
  const priceProblem = priceProblemOf(entry)
  const checks: [isWrong: boolean, label: string, Problem | null][] = [
    [!partNo, 'vehicleRepair.lbl.sparePartNumber', missingValue],
    [partNo.length > maxLength, 'vehicleRepair.lbl.sparePartNumber', ['zozavarudu.lbl.msgErrorTooLong', [maxLength]]],
    [price === null, 'vehicleRepair.lbl.sparePartsPrice', missingValue],
    [priceProblem !== null, 'vehicleRepair.lbl.sparePartsPrice', priceProblem],
  ]
  return checks.filter(([isWrong]) => isWrong).map(([, label, problem]) => common.problems.errorText(label, problem!))
}

/** Part numbers are written with and without blanks. */
export const isSameNumber = (one: string | null | undefined, other: string | null | undefined): boolean =>
  Boolean(one?.trim()) && one!.replaceAll(' ', '') === other?.replaceAll(' ', '')

/** The catalogue's price may have more decimals than can be typed. */
export function isDefaultPart({ partNo, price }: Entry, { defaultPartNo, defaultPrice }: PartData): boolean {
  if (price === null || typeof defaultPrice !== 'number' || !isSameNumber(partNo, defaultPartNo)) return false
  const cents = Math.abs(price - defaultPrice) * 10 ** inputHelper.currencyDecimals
  // Or binary fractions would make a whole cent look like less.
  return inputHelper.roundFloat(cents, 6) < 1
}
