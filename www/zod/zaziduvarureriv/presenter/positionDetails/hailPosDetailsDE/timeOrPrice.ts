/** The fields in which the user puts a time or a flat amount in place of what is worked out: for the work, and for the paint. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { errorText, limitProblem, report } from '../../../util/inputHelper/problems.ts'
import { showRow } from '../hailPosDetails/inputs.ts'
import { round } from '../hailPosDetails/wageFormula.ts'
import { enteredOf, timeTypes } from './enteredFormula.ts'
import type { DentsTab } from './types.ts'

export interface TimeOrPrice {
  typeId: string
  timeId: string
  priceId: string
  timeLabel: string
  priceLabel: string
  isLacquer: boolean
}

export const workFields = ({ prefix }: DentsTab, timeLabel: string, priceLabel: string): TimeOrPrice => ({
  typeId: `${prefix}WorkTimeType`,
  timeId: `${prefix}Time`,
  priceId: `${prefix}Price`,
  timeLabel,
  priceLabel,
  isLacquer: false,
})

/** Those of the work, for the list of what both tabs hold alike. */
export const mirroredWorkFields = ['WorkTimeType', 'TimeUnits', 'TimeHours', 'Price']

/** Older positions hold the table's time as if it had been typed; with `defaultTime` that one is not shown. */
export function createTimeOrPrice(fields: TimeOrPrice, position: RepairPosition, defaultTime?: Maybe<number>): Markup {
  const { time, flatWage } = enteredOf(position)
  const isOlder = (position.manualWorkTime ?? null) === null && defaultTime !== undefined
  const isOwnTime = !isOlder || (time !== null && defaultTime !== null && round(time, 2) !== round(defaultTime, 2))
  const types: [number, string][] = [
    [timeTypes.time, `⊙ ${message('zozavarudu.lbl.timeType.total')}`],
    [timeTypes.flat, `⚒ ${message('zozavarudu.lbl.timeType.flatWage')}`],
  ]
  const type = flatWage === null ? timeTypes.time : timeTypes.flat
  return markup`${[
    inputHelper.createDropdownInput(fields.typeId, 'zozavarudu.lbl.timeType', { entries: types, value: type }),
    inputHelper.createExtendedTimeInput(fields.timeId, fields.timeLabel, {
      lacquer: fields.isLacquer,
      value: isOwnTime ? time : null,
    }),
    inputHelper.createCurrencyInput(fields.priceId, fields.priceLabel, { value: flatWage }),
  ]}`
}

const isFlatChosen = ({ typeId }: Pick<TimeOrPrice, 'typeId'>): boolean =>
  inputHelper.getIntSel(typeId) === timeTypes.flat

/** Shows the input of the chosen kind and writes it into the position. False, and marked, when it is unreadable or negative. */
export function readTimeOrPrice(fields: TimeOrPrice, position: RepairPosition): boolean {
  const { timeId, priceId } = fields
  const isFlat = isFlatChosen(fields)
  showRow(timeId, !isFlat)
  showRow(priceId, isFlat)
  const value = isFlat ? inputHelper.getCurrencyInput(priceId) : inputHelper.getExtendedTimeInput(timeId)
  const isValid = value === null || value >= 0
  inputHelper.setInvalid(isFlat ? priceId : timeId, !isValid)
  if (!isValid) return false
  position.time = isFlat ? null : value
  position.price = isFlat ? value : null
  position.manualWorkTime = value === null ? timeTypes.computed : isFlat ? timeTypes.flat : timeTypes.time
  return true
}

/** Tells why a time or an amount was refused. */
export function reportInvalid(submit: typeof inputHelper.submitCurrencyInput, id: string, label: string): void {
  const entered = { value: 0 }
  // The submitters tell what is unreadable, but take a negative value.
  if (!submit(entered, id, 'value', label, { mandatory: false }))
    report(errorText(label, limitProblem(entered.value, 0, null)!))
}

export function submitTimeOrPrice(fields: TimeOrPrice, position: RepairPosition): void {
  if (readTimeOrPrice(fields, position)) return
  if (isFlatChosen(fields)) reportInvalid(inputHelper.submitCurrencyInput, fields.priceId, fields.priceLabel)
  else reportInvalid(inputHelper.submitExtendedTimeInput, fields.timeId, fields.timeLabel)
}

/** The displays that go with the chosen kind of work: times beside a time, amounts beside a flat wage. */
export function updateDisplay({ prefix, prePress }: DentsTab): void {
  const isFlat = isFlatChosen({ typeId: `${prefix}WorkTimeType` })
  for (const name of prePress ? ['PressTime'] : ['PressTime', 'PressTimeTotal']) showRow(prefix + name, !isFlat)
  for (const name of ['PressWageTotal', 'PressWageInfo']) showRow(prefix + name, isFlat)
}
